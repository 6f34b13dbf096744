import { type Camera, type Object3D, type RenderItem, Scene, type WebGLRenderer } from 'three';
import { loader } from '../load/loader.ts';
import { type Stage, stage, type View3D } from '../stage/stage.ts';
import { gameTimer } from '../timer.ts';
import { fitCamera } from './camera.ts';
import { flowTime } from './material.ts';
import { Model, readModel } from './model.ts';
import { Node3D } from './node.ts';

loader.parser3d = readModel;

type QueuedMaterial = { queue?: number };

/** Sorts by queue, then from far to near. */
function compareByQueue(a: RenderItem, b: RenderItem): number {
  return ((a.material as QueuedMaterial).queue ?? 3000) - ((b.material as QueuedMaterial).queue ?? 3000) || b.z - a.z || a.id - b.id;
}

/** Updates the matrices of visible objects only. three.js would update those of hidden objects too, in every frame. */
class VisibleOnlyScene extends Scene {
  override updateMatrixWorld(): void {
    updateVisibleMatrices(this);
  }
}
function updateVisibleMatrices(object: Object3D): void {
  if (object.matrixAutoUpdate) object.updateMatrix();
  if (object.parent) object.matrixWorld.multiplyMatrices(object.parent.matrixWorld, object.matrix);
  else object.matrixWorld.copy(object.matrix);
  for (const child of object.children) if (child.visible) updateVisibleMatrices(child);
}

/** Draws a tree of nodes as a camera sees it. */
export function drawScene(renderer: WebGLRenderer, scene: Scene, camera: Camera): void {
  renderer.setTransparentSort(compareByQueue);
  flowTime.value = gameTimer.now / 1000;
  // Also updates the camera's inverse matrix, which `updateVisibleMatrices` doesn't.
  camera.updateWorldMatrix(true, false);
  renderer.render(scene, camera);
}

/** A 3D scene, drawn below the windows from `show` until `hide`. Setting `active` to false hides it too, but keeps its position in the drawing order. */
export class SceneView extends Node3D implements View3D {
  /** Node of the camera that draws the scene. Default: the child named "Main Camera". */
  cameraNode: Node3D | null = null;

  constructor(name = '') {
    super(name, new VisibleOnlyScene());
  }

  camera(name = 'Main Camera'): Node3D | null {
    const found = this.child(name);
    return found?.cameraObject ? found : null;
  }

  /** Shows the scene in front of those already shown, or behind all of them if `at` is 0. */
  show(at = stage.views.length): this {
    if (stage.views.includes(this)) return this;
    stage.views.splice(at, 0, this);
    this.setShown(true);
    return this;
  }

  hide(): void {
    const i = stage.views.indexOf(this);
    if (i >= 0) stage.views.splice(i, 1);
    this.setShown(false);
  }

  render(renderer: WebGLRenderer, { width, height }: Stage): void {
    const eye = (this.cameraNode ??= this.camera())?.cameraObject;
    if (!eye || !this.active) return;
    fitCamera(eye, width, height);
    // Clears the depth only: what an earlier scene has drawn stays visible behind this one.
    renderer.clearDepth();
    drawScene(renderer, this.object as Scene, eye);
  }

  override destroy(): void {
    this.hide();
    super.destroy();
  }
}

/** Returns a new copy of a loaded scene, or null if it isn't loaded. `show` makes the copy visible. */
export function loadScene(url: string): SceneView | null {
  const model = loader.get<Model>(url);
  if (!(model instanceof Model)) return null;
  const made = model.instantiate();
  const view = new SceneView(made.name);
  view.url = url;
  for (const child of made.children.slice()) view.add(child);
  made.destroy();
  return view;
}

/** Returns a new copy of a loaded prefab, or null if it isn't loaded. */
export function loadPrefab(url: string): Node3D | null {
  const model = loader.get<Model>(url);
  return model instanceof Model ? model.instantiate() : null;
}
