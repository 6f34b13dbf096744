import { type Container, Graphics } from 'pixi.js';
import { Mesh, SphereGeometry } from 'three';
import { Node3D, UnlitMaterial } from '@/platform/scene3d/index.ts';

/** A small red ball at a node's origin, for placing figures and effects. */
export function addMarker(node: Node3D): void {
  const ball = node.add(new Node3D('marker', new Mesh(new SphereGeometry(0.1))));
  ball.setMaterial(new UnlitMaterial({ color: '#ff0000' }));
}

/** A red dot at the origin of a figure in a window. */
export function addMarker2D(root: Container): void {
  root.addChild(new Graphics().circle(0, 0, 1).fill('#ff0000'));
}
