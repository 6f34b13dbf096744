import { type Camera, type Object3D, type RenderItem, Scene, type WebGLRenderer } from 'three';
import { loader } from '../load/loader.ts';
import { type Stage, stage, type View3D } from '../stage/stage.ts';
import { gameTimer } from '../timer.ts';
import { fitCamera } from './camera.ts';
import { flowTime } from './material.ts';
import { Model, readModel } from './model.ts';
import { Node3D } from './node.ts';

loader.parser3d = readModel;

type Queued = { queue?: number };

/** Queue first, then far before near. */
function byQueue(a: RenderItem, b: RenderItem): number {
  return ((a.material as Queued).queue ?? 3000) - ((b.material as Queued).queue ?? 3000) || b.z - a.z || a.id - b.id;
}

/** Places only what shows: three.js would place all that is hidden anew, too, in every frame. */
class Shown extends Scene {
  override updateMatrixWorld(): void {
    place(this);
  }
}
function place(object: Object3D): void {
  if (object.matrixAutoUpdate) object.updateMatrix();
  if (object.parent) object.matrixWorld.multiplyMatrices(object.parent.matrixWorld, object.matrix);
  else object.matrixWorld.copy(object.matrix);
  for (const child of object.children) if (child.visible) place(child);
}

/** Draws a tree of nodes as a camera sees it. */
export function drawScene(renderer: WebGLRenderer, scene: Scene, camera: Camera): void {
  renderer.setTransparentSort(byQueue);
  flowTime.value = gameTimer.now / 1000;
  // What a camera needs beyond its place.
  camera.updateWorldMatrix(true, false);
  renderer.render(scene, camera);
}

/** A 3D scene below the windows. It shows between `show` and `hide`; `active` switches it off without taking it away. */
export class SceneView extends Node3D implements View3D {
  /** The camera that the scene is seen through; "Main Camera" of a loaded scene. */
  eye: Node3D | null = null;

  constructor(name = '') {
    super(name, new Shown());
  }

  camera(name = 'Main Camera'): Node3D | null {
    const found = this.child(name);
    return found?.lens ? found : null;
  }

  /** Behind all scenes already shown with `at` 0. */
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
    const eye = (this.eye ??= this.camera())?.lens;
    if (!eye || !this.active) return;
    fitCamera(eye, width, height);
    // What an earlier scene drew stays as the background of this one.
    renderer.clearDepth();
    drawScene(renderer, this.object as Scene, eye);
  }

  override destroy(): void {
    this.hide();
    super.destroy();
  }
}

/** A new copy of a loaded scene, not shown yet; null when it isn't loaded. */
export function loadScene(url: string): SceneView | null {
  const model = loader.get<Model>(url);
  if (!(model instanceof Model)) return null;
  const made = model.make();
  const view = new SceneView(made.name);
  view.url = url;
  for (const child of made.children.slice()) view.add(child);
  made.destroy();
  return view;
}

/** A new copy of a loaded prefab; null when it isn't loaded. */
export function loadPrefab(url: string): Node3D | null {
  const model = loader.get<Model>(url);
  return model instanceof Model ? model.make() : null;
}
