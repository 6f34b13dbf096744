import type { Node3D } from '@/platform/scene3d/index.ts';

/** Names of the floors in the scene, by tier. They are copied for gyms whose house has no floor of its own. */
const FLOOR_TEMPLATES = ['', '', 'jingying_di', 'tianwang_di', 'guanjun_di'];
/** Floor colours of the camps 1 to 3. */
const CAMP_COLOURS = ['', '#23c5ff', '#f7888e', '#ffcd23'];
const FLOOR_ALPHA = 0.7372;

/** Colours the floor of a gym for the camp that holds the gym, or hides the floor if `colour` is 0. */
export function updateFloor(house: Node3D, type: number, colour: number): void {
  let floor = house.children.find((child) => child.name !== 'figure') ?? null;
  if (!floor && colour) {
    const template = findRoot(house).find(`di/${FLOOR_TEMPLATES[type]}`);
    floor = template && house.add(template.clone(), 0);
  }
  if (!floor) return;
  floor.active = colour > 0;
  if (!colour) return;
  for (const mesh of floor.all()) {
    const { material } = mesh;
    material?.setColor(CAMP_COLOURS[colour]!);
    if (material) material.alpha = FLOOR_ALPHA;
  }
}
function findRoot(node: Node3D): Node3D {
  return node.parent ? findRoot(node.parent) : node;
}
