import { getVipPrivilege } from '@/config/queries/vip.ts';
import { limitOfButton } from '@/config/queries/limits.ts';
import { GameDataMgr, guide } from '@/data/index.ts';
import { AdventureStageType } from '@/framework/constants.ts';
import { PlayerVariableId } from '@/framework/ids.ts';

export const stageKinds = [
  { kind: AdventureStageType.金币副本, entry: 'jinbi', name: '金币副本', times: 'GoldadventureTimes' },
  { kind: AdventureStageType.糖果副本, entry: 'tangguo', name: '糖果副本', times: 'ExpadventureTimes' },
  { kind: AdventureStageType.星星副本, entry: 'xingxing', name: '星星副本', times: 'StarsadventureTimes' },
] as const;

/** Visits that today still allows. */
export function timesLeft(kind: number): number {
  const used = GameDataMgr.getInstance().playerData.s2c_variablesMaps.get(PlayerVariableId.露波的宝藏)?.find(({ Key }) => Key === kind);
  if (!used) console.error(`找不到服务器发的露波数据 key = ${kind}`);
  const stage = stageKinds.find((one) => one.kind === kind);
  return (stage ? getVipPrivilege(stage.times) : 0) - (used?.Value ?? 0);
}
/** The first place is the kind's own door. */
export const limitOf = (kind: number, place = 1) => limitOfButton(`lubo_${100 * kind + place}`);
export function isOpen(kind: number, place = 1, tell = false): boolean {
  const row = limitOf(kind, place);
  return !row || guide.checkIsMeetLimit(row.OpenlimitType, row.OpenlimitValue, tell);
}
