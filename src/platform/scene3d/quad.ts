import { Mesh, PlaneGeometry } from 'three';
import { type MaterialOptions, UnlitMaterial } from './material.ts';
import { Node3D } from './node.ts';

/** Without normals, like the meshes of scenes: they share a shader then. */
const unit = new PlaneGeometry(1, 1).deleteAttribute('normal');

/** An upright square of one world unit with a surface of its own. Whoever has a picture for it sets `active`. */
export function createQuad(name: string, options: MaterialOptions): Node3D {
  const node = new Node3D(name, new Mesh(unit));
  node.setMaterial(new UnlitMaterial(options));
  node.active = false;
  return node;
}
