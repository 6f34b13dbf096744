import { GetTaskTable, TaskType } from '@/config/index.ts';
import { RankType, TaskStatus } from '@/data/enums.ts';
import { amount } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands } from '../../module.ts';
import type { World } from '../../world.ts';
import { sendMail } from '../../character/mail.ts';
import { board, scores } from './ranks.ts';
import { taskState } from '../../character/tasks.ts';

/** Rankings in the city whose first three players get a reward each week. */
const SETTLED = [RankType.战力, RankType.图鉴, RankType.成就, RankType.鲜花];
/** Head frames (item ids) for the first three places. */
export const FRAMES = [871003, 871004, 871005];
/** Achievements per level that a bot is assumed to have. */
const DONE_PER_LEVEL = 0.25;

scores[RankType.成就] = (who: Character): number =>
  who.isPlayer ? (GetTaskTable().Get_type(TaskType.成就) ?? []).filter((row) => taskState(who, row).Status !== TaskStatus.未完成).length : Math.floor(who.player.Level * DONE_PER_LEVEL);

const kept = (world: World) => world.part('cityBoards', () => ({ week: world.week }));

/** Mails head frames to the first three players of each ranking. Nobody gets the same frame twice. */
function settle(world: World): void {
  for (const kind of SETTLED) {
    board(world, scores[kind]).slice(0, FRAMES.length).forEach(({ who }, i) => {
      const frame = FRAMES[i]!;
      if (!who.isPlayer || amount(who, frame) || sent(who).includes(frame)) return;
      sent(who).push(frame);
      sendMail(who, '排行榜奖励', `恭喜你在本周排行榜中获得第${i + 1}名！`, [[frame, 1]]);
    });
  }
}
const sent = (who: Character) => who.part('boardFrames', () => ({ ids: [] as number[] })).ids;

export function start(world: World): void {
  world.every(60_000, () => {
    if (kept(world).week === world.week) return;
    kept(world).week = world.week;
    settle(world);
  });
}
export const commands: Commands = { settleBoards: (me) => settle(me.world) };
