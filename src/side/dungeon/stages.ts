/*
 * Holds the rules that the dungeon's windows, rows and red point share: the kinds of stages, the
 * visits left and the opening limits. `isOpen` builds on `getStageLimit`, and without a level it
 * asks about the first stage, which stands for the whole kind.
 */
import { getButtonLimit } from '@/config/queries/limits.ts';
import { STAGE_VISIT_PRIVILEGES, getStageLimitName } from '@/config/queries/modes/dungeon.ts';
import { getVipPrivilege } from '@/config/queries/vip.ts';
import { data, guide } from '@/data/index.ts';
import { AdventureStageType } from '@/framework/constants.ts';
import { PlayerVariableId } from '@/framework/ids.ts';

export const stageKinds = [
  { kind: AdventureStageType.金币副本, entry: 'jinbi', name: '金币副本' },
  { kind: AdventureStageType.糖果副本, entry: 'tangguo', name: '糖果副本' },
  { kind: AdventureStageType.星星副本, entry: 'xingxing', name: '星星副本' },
] as const;

/** Returns how many visits the player has left today. */
export function getVisitsLeft(kind: number): number {
  const used = data().playerData.s2c_variablesMaps.get(PlayerVariableId.露波的宝藏)?.find(({ Key }) => Key === kind);
  if (!used) console.error(`找不到服务器发的露波数据 key = ${kind}`);
  // The allowance depends on the player's privileges: 3 visits with 1 used leave 2. A missing
  // server entry counts as none used.
  return getVipPrivilege(STAGE_VISIT_PRIVILEGES[kind] ?? '') - (used?.Value ?? 0);
}
export const getStageLimit = (kind: number, level?: number) => getButtonLimit(getStageLimitName(kind, level));
export function isOpen(kind: number, level = 1, showsReason = false): boolean {
  const row = getStageLimit(kind, level);
  // A stage without a limit row is open.
  return !row || guide.checkIsMeetLimit(row.OpenlimitType, row.OpenlimitValue, showsReason);
}
