import { BackActCommItem } from '@proto';
import { GetTaskTable, TaskType } from '@/config/index.ts';
import { creatRewardItem } from '@/config/queries/items.ts';
import { ActBackType, TaskStatus } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { ItemId } from '@/framework/ids.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { claimHandlers, details } from '../activity/activities.ts';
import { taskState } from '../../character/tasks.ts';

/** The trainer certificates: a gift that is given once, and lasting bonuses in percent on idle income and on the chance of finding items. */
const certificates: { gift: Stack[]; income: [item: number, percent: number][]; drops: number }[] = [
  { gift: [[101068, 1], [ItemId.水晶, 50]], income: [[ItemId.金币, 5]], drops: 0 },
  { gift: [[101027, 1], [ItemId.水晶, 80]], income: [[ItemId.金币, 5], [ItemId.精灵糖果, 5]], drops: 0 },
  { gift: [[101048, 1], [ItemId.水晶, 120]], income: [[ItemId.金币, 10], [ItemId.精灵糖果, 10]], drops: 5 },
  { gift: [[101058, 1], [ItemId.水晶, 160]], income: [[ItemId.金币, 15], [ItemId.精灵糖果, 15]], drops: 10 },
  { gift: [[101075, 1], [ItemId.水晶, 240]], income: [[ItemId.金币, 20], [ItemId.精灵糖果, 20]], drops: 20 },
];

const getClaimedCertificates = (me: Character) => me.getSaved('certificates', (): number[] => []);

/** Whether all exams of a certificate are passed and their rewards claimed. */
const hasPassedExams = (me: Character, level: number): boolean => {
  const exams = (GetTaskTable().Get_type(TaskType.训练师) ?? []).filter((row) => row.Sub_type === level);
  return exams.length > 0 && exams.every((row) => taskState(me, row).Status === TaskStatus.完成已领奖);
};

/** Factor by which the player's highest certificate raises the idle income of an item; without an item, the chance of finding items. */
export function getCertificateFactor(me: Character, item?: number): number {
  const best = certificates[Math.max(0, ...getClaimedCertificates(me)) - 1];
  const percent = item === undefined ? best?.drops : best?.income.find(([id]) => id === item)?.[1];
  return 1 + (percent ?? 0) / 100;
}

details.set(ActBackType.Act_Back_Type_训练师证, (me) => ({
  Items: certificates.map(({ gift, income, drops }, i) =>
    BackActCommItem.create({
      Idx: i, Condition: i + 1, Progress: hasPassedExams(me, i + 1) ? 1 : 0, Isget: getClaimedCertificates(me).includes(i + 1) ? 1 : 0,
      Items: gift.map(([item, count]) => creatRewardItem(item, count)), Param1: drops, Param2: income.flat().join('|'),
    }),
  ),
}));
claimHandlers.set(ActBackType.Act_Back_Type_训练师证, (me, idx) => {
  const certificate = certificates[idx], level = idx + 1;
  if (!certificate) return ErrorCode.Err_Param;
  if (getClaimedCertificates(me).includes(level)) return ErrorCode.Err_AlreadySigned;
  if (!hasPassedExams(me, level)) return ErrorCode.Err_NoComplete;
  getClaimedCertificates(me).push(level);
  return give(me, certificate.gift);
});
