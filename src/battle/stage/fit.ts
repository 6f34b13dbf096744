import { fieldOfView, type Node3D, type SceneView, setFieldOfView } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';

interface Designed {
  angle: number;
  background: [x: number, z: number];
}
/** Original values of each scene, which are made for 640 by 1136 pixels. */
const designs = new WeakMap<Node3D, Designed>();

/** Makes the field as wide as the screen. Taller screens show more above and below it. `nearer`: extra zoom for small fights. */
export function fitToScreen(scene: SceneView, camera: Node3D, name: string, nearer = 1): void {
  const background = scene.child('beijing');
  if (!background) return console.error('没有找到战斗场景beijing ??? : ', name);
  let designed = designs.get(scene);
  if (!designed) designs.set(scene, (designed = { angle: fieldOfView(camera), background: [background.localScale.x, background.localScale.z] }));
  const { angle, background: [x, z] } = designed, r = ((stage.width / stage.height) * 16) / 9;
  const longer = Math.min(1, r);
  background.localScale.set(x * Math.max(1, r), background.localScale.y, z / longer);
  for (const curtain of ['dazhao_self', 'dazhao_enemy']) scene.child(curtain)?.localScale.setY(1 / longer);
  setFieldOfView(camera, angle / r / nearer);
}
