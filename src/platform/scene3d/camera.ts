import { type Camera, OrthographicCamera, PerspectiveCamera, Vector3 } from 'three';
import { stage } from '../stage/stage.ts';
import type { Node3D } from './node.ts';

const point = new Vector3();
const farPoint = new Vector3();

/** Fits the camera to the proportions of the picture; the visible height stays the same. */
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
export function getVerticalSize(camera: Node3D): number {
  return camera.object instanceof OrthographicCamera ? camera.object.top * 2 : 0;
}
export function setVerticalSize(camera: Node3D, size: number): void {
  if (!(camera.object instanceof OrthographicCamera)) return;
  camera.object.top = size / 2;
  camera.object.bottom = -size / 2;
  // Makes the next `fitCamera` recompute the sides and the projection.
  camera.object.right = NaN;
}

/** Vertical opening angle of a perspective camera in degrees. */
export function getFieldOfView(camera: Node3D): number {
  return camera.object instanceof PerspectiveCamera ? camera.object.fov : 0;
}
export function setFieldOfView(camera: Node3D, degrees: number): void {
  if (!(camera.object instanceof PerspectiveCamera)) return;
  camera.object.fov = degrees;
  camera.object.updateProjectionMatrix();
}

/** Position of a world point in the camera's picture: 0, 0 is its top left, 1, 1 its bottom right corner. Points beyond are out of view. */
export function worldToView(camera: Node3D, world: Vector3, out = { x: 0, y: 0 }): { x: number; y: number } {
  const eye = prepareCamera(camera);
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

/** Returns the point that lies under a stage point on the horizontal plane at `height`, or null if the camera looks past that plane. */
export function stageToGround(camera: Node3D, x: number, y: number, height = 0, out = new Vector3()): Vector3 | null {
  const eye = prepareCamera(camera);
  if (!eye) return null;
  const viewX = (x / stage.width) * 2 - 1;
  const viewY = 1 - (y / stage.height) * 2;
  out.set(viewX, viewY, -1).unproject(eye);
  farPoint.set(viewX, viewY, 1).unproject(eye).sub(out);
  const steps = (height - out.y) / farPoint.y;
  return steps >= 0 && Number.isFinite(steps) ? out.addScaledVector(farPoint, steps) : null;
}

function prepareCamera(camera: Node3D): Camera | null {
  const eye = camera.cameraObject;
  if (!eye) return null;
  fitCamera(eye, stage.width, stage.height);
  eye.updateWorldMatrix(true, false);
  return eye;
}
