import { GetTaskTable, TaskType } from '@/config/index.ts';
import { RankType, TaskStatus } from '@/data/enums.ts';
import { amount } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands } from '../../module.ts';
import type { World } from '../../world.ts';
import { sendMail } from '../../character/mail.ts';
import { getLeaderboard, scoreGetters } from './ranks.ts';
import { taskState } from '../../character/tasks.ts';

/** Rankings in the city whose first three players get a reward each week. */
const WEEKLY_BOARDS = [RankType.战力, RankType.图鉴, RankType.成就, RankType.鲜花];
/** Head frames (item ids) for the first three places. */
export const PRIZE_FRAMES = [871003, 871004, 871005];
/** Achievements per level that a bot is assumed to have. */
const ACHIEVEMENTS_PER_LEVEL = 0.25;

scoreGetters[RankType.成就] = (who: Character): number =>
  who.isPlayer ? (GetTaskTable().Get_type(TaskType.成就) ?? []).filter((row) => taskState(who, row).Status !== TaskStatus.未完成).length : Math.floor(who.player.Level * ACHIEVEMENTS_PER_LEVEL);

const getSavedWeek = (world: World) => world.getSaved('cityBoards', () => ({ week: world.week }));

/** Mails head frames to the first three players of each ranking. Nobody gets the same frame twice. */
function sendPrizes(world: World): void {
  for (const kind of WEEKLY_BOARDS) {
    getLeaderboard(world, scoreGetters[kind]).slice(0, PRIZE_FRAMES.length).forEach(({ who }, i) => {
      const frame = PRIZE_FRAMES[i]!;
      if (!who.isPlayer || amount(who, frame) || getMailedHeadFrames(who).includes(frame)) return;
      getMailedHeadFrames(who).push(frame);
      sendMail(who, '排行榜奖励', `恭喜你在本周排行榜中获得第${i + 1}名！`, [[frame, 1]]);
    });
  }
}
const getMailedHeadFrames = (who: Character) => who.getSaved('boardFrames', () => ({ ids: [] as number[] })).ids;

export function start(world: World): void {
  world.every(60_000, () => {
    if (getSavedWeek(world).week === world.week) return;
    getSavedWeek(world).week = world.week;
    sendPrizes(world);
  });
}
export const commands: Commands = { settleBoards: (me) => sendPrizes(me.world) };
