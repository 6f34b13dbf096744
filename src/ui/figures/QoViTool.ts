import type { Vector3 } from 'three';
import { Definition } from '@/framework/constants.ts';
import { Embedded3D, loadPrefab, type Node3D, worldToStage } from '@/platform/scene3d/index.ts';
import type { UIObject } from '@/platform/ui/object.ts';
import { addMarker } from './marker.ts';

/** Helpers for 3D effects in windows, and for texts from the server. */
export const QoViTool = {
  /**
   * Shows a copy of a loaded prefab in a small 3D scene over the component. The prefab's origin lies on the component's pivot point;
   * `_position` and `_scale` are ignored. `garbageScene` ends the scene.
   */
  add3dToCom(com: UIObject, prefabUrl: string, _position?: unknown, _scale?: unknown, name?: string): Embedded3D {
    const scene = new Embedded3D(com.display, com.width, com.height);
    if (!com.parent) {
      console.error('com.parent 不存在', com);
      return scene;
    }
    const prefab = loadPrefab(prefabUrl);
    if (!prefab) return scene;
    scene.add(prefab);
    if (name) prefab.name = name;
    const { unitsPerPixel } = scene;
    prefab.localPosition.set((com.pivotX - 0.5) * com.width * unitsPerPixel, (0.5 - com.pivotY) * com.height * unitsPerPixel, 0);
    if (Definition.DEBUG_SHOW_3D_CHARACTER_CENTER_POS) addMarker(prefab);
    return scene;
  },

  /** Returns the point of the stage at which a world position is seen. */
  change3DPosInto2D: (camera: Node3D, position: Vector3): { x: number; y: number } => worldToStage(camera, position),

  /** Turns the paragraph marks of server texts into line breaks. */
  html2str: (text: string): string => text.replaceAll('<p>', '').replaceAll('<p/>', '<br>').replaceAll('\\n', '<br>'),

  garbageScene(scene: Node3D | null | undefined): void {
    scene?.destroy();
  },
};
