import { Mesh, PlaneGeometry } from 'three';
import { type MaterialOptions, UnlitMaterial } from './material.ts';
import { Node3D } from './node.ts';

/** Square without normals, like the meshes of scenes, so that all of them use the same shader. */
const unitSquare = new PlaneGeometry(1, 1).deleteAttribute('normal');

/** Creates an upright square of one world unit with its own material. It stays hidden until its `active` is set. */
export function createQuad(name: string, options: MaterialOptions): Node3D {
  const node = new Node3D(name, new Mesh(unitSquare));
  node.setMaterial(new UnlitMaterial(options));
  node.active = false;
  return node;
}
