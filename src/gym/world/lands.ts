import type { Node3D } from '@/platform/scene3d/index.ts';

/** Names of the lands in the 3D scene. Index: land id minus 1. */
export const landNodeNames = ['velmora', 'dravenne', 'solquay', 'nimrath', 'quellin', 'pervane', 'zintari', 'morvesk'];
export const getLandRoot = (scene: Node3D | null, land: number): Node3D | null => scene?.find(`Dg_dixing/Dg_${landNodeNames[land - 1]}`) ?? null;

/** Names of the groups that hold a land's gym buildings, by tier. The champion's gym is the only one of its tier and has no group. */
const GROUP_NODE_NAMES = ['', 'putong', 'jingying', 'tianwang'];
/** Returns the house of a gym. `index`: position of the gym among the land's gyms of the same tier. */
export function getHouse(scene: Node3D | null, land: number, type: number, index: number): Node3D | null {
  const root = getLandRoot(scene, land), group = GROUP_NODE_NAMES[type];
  return (group ? root?.child(group)?.children[index] : root?.child('Dg_guanjun')) ?? null;
}
