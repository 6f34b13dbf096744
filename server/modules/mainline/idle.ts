import { type RewardItem, S2C_SettleMainBoxReward } from '@proto';
import { GetFast_fight_rewardTable } from '@/config/index.ts';
import { AdType } from '@/config/enums.ts';
import { arr2Cost, combineCost, type CostEntry } from '@/config/queries/costs.ts';
import { creatRewardItem } from '@/config/queries/items.ts';
import { getQuickFightCost, getIdleDrops, getIdleIncome, getMainLevel, QuickFightKey } from '@/config/queries/mainline.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, pay, type Stack, toStacks } from '../../character/bag.ts';
import { getCardBonusPercent, getPrivilegeCards } from '../../character/cards.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { getPrivilege, progress } from '../../character/progress.ts';
import type { World } from '../../world.ts';
import { adRewards } from '../activity/ads.ts';
import { getCertificateFactor } from './certificates.ts';
import { setNumber, setPair } from '../../character/variables.ts';

const HOUR_SECONDS = 3600;
const FULL_RATE = 10_000;

/** Server times in seconds. `since`: income up to then has been calculated; `searched`: up to then the team has looked for items. */
export const getIdleTimes = (me: Character) => me.getSaved('idle', () => ({ since: me.world.second, searched: me.world.second }));

/**
 * Adds the team's income since the last call and the items found by chance to the idle box. Returns the items found. Only a certain number of hours
 * since the last call counts; VIP levels and privilege cards raise that number.
 */
export function updateIdleBox(me: Character): RewardItem[] {
  const mine = progress(me);
  const times = getIdleTimes(me);
  const { second } = me.world;
  const longest = getPrivilegeCards(me).reduce((hours, card) => hours + card.Hungup_time, getPrivilege(me, 'MainBattleFixRewardOffLineTime')) * HOUR_SECONDS;
  const income = applyBonus(me, getIdleIncome(mine.CurHangupLevelId, Math.min(second - times.since, longest)));
  if (income.length) times.since = second;
  const pause = ConfigHelper.getGlobalConfigNum('hangupRandRewardTimeCD') || HOUR_SECONDS;
  // A clock that was set back mustn't pay the same time twice.
  const searches = Math.max(0, Math.floor((second - times.searched) / pause));
  times.searched += searches * pause;
  const found = findItems(me, mine.CurHangupLevelId, Math.min(searches, Math.floor(longest / pause)));
  const before = mine.HangupBoxReward.map(({ ItemId: id, ItemNum: num }) => ({ id, num }));
  mine.HangupBoxReward = toRewardItems([...before, ...income, ...found]);
  return toRewardItems(found);
}
/** Factor by which certificates and privilege cards raise the income of an item; without an item, the chance of finding items. */
const getIncomeFactor = (me: Character, item?: number) => getCertificateFactor(me, item) + getCardBonusPercent(me, item) / 100;
const applyBonus = (me: Character, income: CostEntry[]): CostEntry[] => income.map(({ id, num }) => ({ id, num: Math.floor(num * getIncomeFactor(me, id)) }));

/** Like `updateIdleBox` for a player who was away, but returns the income together with `before` instead of putting it into the box. */
export function collectOfflineIncome(me: Character, before: readonly RewardItem[]): RewardItem[] {
  const mine = progress(me), box = mine.HangupBoxReward;
  mine.HangupBoxReward = [...before];
  updateIdleBox(me);
  const all = mine.HangupBoxReward;
  mine.HangupBoxReward = box;
  return all;
}
const toRewardItems = (entries: CostEntry[]) => combineCost(entries).map(({ id, num }) => creatRewardItem(id, num));

function findItems(me: Character, level: number, times: number): CostEntry[] {
  const { HangupRandRewardProbability: chances = [] } = getMainLevel(level) ?? {};
  const drops = getIdleDrops(level);
  return Array.from({ length: times }, () => drops.filter((_, i) => me.world.random() * FULL_RATE < (chances[i] ?? 0) * getIncomeFactor(me))).flat();
}

/** Sends only the items found by chance: the client calculates the regular income itself. */
export function start(world: World): void {
  world.every((ConfigHelper.getGlobalConfigNum('hangupRandRewardTimeCD') || HOUR_SECONDS) * 1000, () => {
    for (const me of world.online.values()) {
      const HangupBoxReward = updateIdleBox(me);
      if (HangupBoxReward.length) me.push(S2C_SettleMainBoxReward.create({ HangupBoxReward }));
    }
  });
}

const FIGHTS_VARIABLE = PlayerVariableId.kszd_战斗次数;
const WEEK_VARIABLE = PlayerVariableId.kszd_周奖励领取;

export function newDay(me: Character): void {
  setNumber(me, FIGHTS_VARIABLE, 0);
  const week = me.state.pairs[WEEK_VARIABLE] ?? {};
  if ((week[QuickFightKey.ends] ?? 0) > me.world.second) return;
  for (const key of [QuickFightKey.fought, ...GetFast_fight_rewardTable().all().map((row) => row.Num)]) setPair(me, WEEK_VARIABLE, key, 0);
  setPair(me, WEEK_VARIABLE, QuickFightKey.ends, me.world.nextWeekStart);
}

function getQuickFightReward(me: Character): Stack[] {
  const level = progress(me).CurHangupLevelId;
  return toStacks(combineCost([...getIdleDrops(level), ...applyBonus(me, getIdleIncome(level, ConfigHelper.getGlobalConfigNum('FastFightTime')))]));
}
adRewards.set(AdType.快速战斗, getQuickFightReward);

export const handlers: Handlers = {
  C2S_GetMainBoxReward(me) {
    updateIdleBox(me);
    const mine = progress(me);
    if (!mine.HangupBoxReward.length) return ErrorCode.Err_Hangup_Box_Empty;
    const BoxReward = give(me, mine.HangupBoxReward.map(({ ItemId, ItemNum }) => [ItemId, ItemNum]));
    mine.HangupBoxReward = [];
    return { BoxReward };
  },
  /** Gives the income of a fixed time at once, and all items that can be found at the level. */
  C2S_FastFight(me) {
    const fought = me.state.numbers[FIGHTS_VARIABLE] ?? 0;
    if (fought >= getPrivilege(me, 'FastFightTimes')) return ErrorCode.Err_Max_Time;
    const cost = getQuickFightCost();
    const paid = cost ? pay(me, toStacks([cost])) : ErrorCode.Err_Config;
    if (paid !== ErrorCode.Sucess) return paid;
    setNumber(me, FIGHTS_VARIABLE, fought + 1);
    setPair(me, WEEK_VARIABLE, QuickFightKey.fought, (me.state.pairs[WEEK_VARIABLE]?.[QuickFightKey.fought] ?? 0) + 1);
    return { ItemList: give(me, getQuickFightReward(me)) };
  },
  C2S_FastFight_WeekReward(me, { Num }) {
    const box = GetFast_fight_rewardTable().Get_num(Num)?.[0];
    const week = me.state.pairs[WEEK_VARIABLE] ?? {};
    if (!box || (week[QuickFightKey.fought] ?? 0) < Num) return ErrorCode.Err_NoComplete;
    if (week[Num]) return ErrorCode.Err_AlreadySigned;
    setPair(me, WEEK_VARIABLE, Num, 1);
    return { ItemList: give(me, toStacks(arr2Cost(box.Item_id, box.Item_num) ?? [])) };
  },
};
