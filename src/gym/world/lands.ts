import type { Node3D } from '@/platform/scene3d/index.ts';

/** What the scene calls the lands, by their ids from 1 on. */
export const landWords = ['velmora', 'dravenne', 'solquay', 'nimrath', 'quellin', 'pervane', 'zintari', 'morvesk'];
export const landRoot = (scene: Node3D | null, land: number): Node3D | null => scene?.find(`Dg_dixing/Dg_${landWords[land - 1]}`) ?? null;

/** Groups of a land's buildings by the tier of their gyms; there is one champion. */
const GROUPS = ['', 'putong', 'jingying', 'tianwang'];
/** The house of the land's gym number `index` (from 0) of a tier. */
export function houseOf(scene: Node3D | null, land: number, type: number, index: number): Node3D | null {
  const root = landRoot(scene, land), group = GROUPS[type];
  return (group ? root?.child(group)?.children[index] : root?.child('Dg_guanjun')) ?? null;
}
