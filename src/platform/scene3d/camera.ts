import { type Camera, OrthographicCamera, PerspectiveCamera, Vector3 } from 'three';
import { stage } from '../stage/stage.ts';
import type { Node3D } from './node.ts';

const point = new Vector3();
const far = new Vector3();

/** Fits the camera's picture to a shape; the vertical extent stays. */
export function fitCamera(camera: Camera, width: number, height: number): void {
  const aspect = width / Math.max(1, height);
  if (camera instanceof PerspectiveCamera) {
    if (camera.aspect === aspect) return;
    camera.aspect = aspect;
    camera.updateProjectionMatrix();
  } else if (camera instanceof OrthographicCamera && camera.right !== camera.top * aspect) {
    camera.right = camera.top * aspect;
    camera.left = -camera.right;
    camera.updateProjectionMatrix();
  }
}

/** World units from the lower to the upper edge of an orthographic camera's picture. */
export function verticalSize(camera: Node3D): number {
  return camera.object instanceof OrthographicCamera ? camera.object.top * 2 : 0;
}
export function setVerticalSize(camera: Node3D, size: number): void {
  if (!(camera.object instanceof OrthographicCamera)) return;
  camera.object.top = size / 2;
  camera.object.bottom = -size / 2;
  // Forces the next fit to compute the sides and the projection.
  camera.object.right = NaN;
}

/** Vertical opening angle of a perspective camera in degrees. */
export function fieldOfView(camera: Node3D): number {
  return camera.object instanceof PerspectiveCamera ? camera.object.fov : 0;
}
export function setFieldOfView(camera: Node3D, degrees: number): void {
  if (!(camera.object instanceof PerspectiveCamera)) return;
  camera.object.fov = degrees;
  camera.object.updateProjectionMatrix();
}

/** Where a world point shows, as fractions of the picture from its left top; outside 0 to 1 it is out of view. */
export function worldToView(camera: Node3D, world: Vector3, out = { x: 0, y: 0 }): { x: number; y: number } {
  const eye = ready(camera);
  if (!eye) return out;
  point.copy(world).project(eye);
  out.x = (point.x + 1) / 2;
  out.y = (1 - point.y) / 2;
  return out;
}

/** The stage point over a world point, for labels and buttons pinned to the scene. */
export function worldToStage(camera: Node3D, world: Vector3, out = { x: 0, y: 0 }): { x: number; y: number } {
  worldToView(camera, world, out);
  out.x *= stage.width;
  out.y *= stage.height;
  return out;
}

/** The world point of a plane at that height under a stage point; null where the camera looks past the plane. */
export function stageToGround(camera: Node3D, x: number, y: number, height = 0, out = new Vector3()): Vector3 | null {
  const eye = ready(camera);
  if (!eye) return null;
  const viewX = (x / stage.width) * 2 - 1;
  const viewY = 1 - (y / stage.height) * 2;
  out.set(viewX, viewY, -1).unproject(eye);
  far.set(viewX, viewY, 1).unproject(eye).sub(out);
  const steps = (height - out.y) / far.y;
  return steps >= 0 && Number.isFinite(steps) ? out.addScaledVector(far, steps) : null;
}

function ready(camera: Node3D): Camera | null {
  const eye = camera.lens;
  if (!eye) return null;
  fitCamera(eye, stage.width, stage.height);
  eye.updateWorldMatrix(true, false);
  return eye;
}
