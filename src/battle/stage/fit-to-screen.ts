import { getFieldOfView, type Node3D, type SceneView, setFieldOfView } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';

/** Nodes that darken the scene during a special move. */
const CURTAINS = ['dazhao_self', 'dazhao_enemy'];

interface OriginalView {
  angle: number;
  background: [x: number, z: number];
  /** Height of each curtain. */
  curtains: number[];
}
/** Original values of each scene, which are made for 640 by 1136 pixels. */
const originalViews = new WeakMap<Node3D, OriginalView>();

/** Makes the field as wide as the screen. Taller screens show more above and below it. `zoom`: extra zoom for small fights. */
export function fitToScreen(scene: SceneView, camera: Node3D, name: string, zoom = 1): void {
  const background = scene.child('beijing');
  if (!background) return console.error('没有找到战斗场景beijing ??? : ', name);
  let original = originalViews.get(scene);
  if (!original) {
    original = { angle: getFieldOfView(camera), background: [background.localScale.x, background.localScale.z], curtains: CURTAINS.map((curtain) => scene.child(curtain)?.localScale.y ?? 1) };
    originalViews.set(scene, original);
  }
  const { angle, background: [x, z], curtains } = original, r = ((stage.width / stage.height) * 16) / 9;
  const longer = Math.min(1, r);
  background.localScale.set(x * Math.max(1, r), background.localScale.y, z / longer);
  CURTAINS.forEach((curtain, i) => scene.child(curtain)?.localScale.setY(curtains[i]! / longer));
  setFieldOfView(camera, angle / r / zoom);
}
