/*
 * Runs a tower whose floors are passed by fighting and searched for keys as time goes by. The
 * record from `getTower` ties the two together: a won fight raises `passed`, a passed floor can be
 * chosen as `floor`, and `searchKeys` turns the time since `searched` into keys until the box is
 * full. The handlers that show, move or empty the key box call `searchKeys` first, so that elapsed
 * time is settled before the record changes. Passed floors also feed the ranking, a task and the
 * weekly mail.
 */
import { type RewardItem, S2C_SettleSkyTowerHangupReward } from '@proto';
import { GetSkyTowerMonstersTable, GetSkyTowerRankingTable, GetSkyTowerTable } from '@/config/index.ts';
import { arr2Cost, combineCost } from '@/config/queries/costs.ts';
import { creatRewardItem } from '@/config/queries/items.ts';
import { getTowerSetting } from '@/config/queries/modes/modes.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { BattleType, RankType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetHelper } from '@/net/net-helper.ts';
import { give, toStacks } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { createMonsterTeam } from '../../battle/monsters.ts';
import { teamEntry } from '../../character/record.ts';
import { getTeamPower, readTeam } from '../../character/team.ts';
import { isOpen, getPrivilege } from '../../character/progress.ts';
import { getNextRefillTime, registerRefill } from '../../character/refills.ts';
import type { World } from '../../world.ts';
import { startBattle } from '../../battle/running-battles.ts';
import { prepareFight } from '../social/lent-pets.ts';
import { sendMail } from '../../character/mail.ts';
import { getRank, scoreGetters } from '../arena/ranks.ts';
import { progressGetters, count } from '../../character/tasks.ts';

/** Number of floors ahead that the player may challenge, and whose strength the client is told. */
const FLOORS_AHEAD = 10;
const FULL_RATE = 10_000;

export const isTowerOpen = (me: Character): boolean => isOpen(me, 'btn_tower');
registerRefill(ItemId.爬塔入场券, { getInterval: () => getTowerSetting('ticketRefresh'), getLimit: () => getTowerSetting('ticketMax') });

/** `floor`: where the team looks for keys; `searched`: server time in seconds up to which it has looked there. */
const getTower = (me: Character) => me.getSaved('tower', () => ({ passed: 0, floor: 0, searched: 0, keys: [] as RewardItem[], week: 0 }));

const createGuardTeam = (world: World, floor: number) => createMonsterTeam(world, `tower${floor}`, `${floor}`, GetSkyTowerMonstersTable().Get_towerFloor(floor) ?? []);
/**
 * Keeps the summed strength by floor number, so that a guard team isn't built again for each of
 * the floors ahead or, with bots, for the whole table.
 */
const strengths = new Map<number, number>();
function strengthOf(world: World, floor: number): number {
  const known = strengths.get(floor) ?? createGuardTeam(world, floor).PetList.reduce((sum, pet) => sum + pet.Fight, 0);
  strengths.set(floor, known);
  return known;
}

/** Number of floors passed. Bots are assumed to have passed all floors that are weaker than their team. */
const getPassedFloorCount = (who: Character): number => (who.isPlayer ? getTower(who).passed : GetSkyTowerTable().all().filter(({ Id }) => strengthOf(who.world, Id) < getTeamPower(who)).length);
scoreGetters[RankType.天空之塔] = getPassedFloorCount;
progressGetters[TaskConditionType.爬塔X层] = (me) => getTower(me).passed;

/**
 * Adds up `ItemNum` because equal keys are merged: two entries with amounts 3 and 2 fill five
 * slots.
 */
const countKeys = (me: Character): number => getTower(me).keys.reduce((sum, { ItemNum }) => sum + ItemNum, 0);
const getFreeKeySlotCount = (me: Character): number => getPrivilege(me, 'SkyTowerKeyDropMax') - countKeys(me);
/**
 * Returns 0 when no floor has been chosen or the box is full, as no search is due then.
 */
const getNextKeyTime = (me: Character): number => (getTower(me).floor && getFreeKeySlotCount(me) > 0 ? getTower(me).searched + getTowerSetting('keyDropInterval') : 0);

/** Looks for keys once for each interval since the last search. Returns whether at least one interval had passed. */
function searchKeys(me: Character): boolean {
  const tower = getTower(me), row = GetSkyTowerTable().Get(tower.floor), pause = getTowerSetting('keyDropInterval');
  // With a pause of 600, `searched` at 1000 and the clock at 2500, 1500 / 600 gives 2 searches.
  // They move `searched` to 2200, so the remaining 300 seconds count towards the next one. A
  // missing row, a pause of 0 or a full box gives 0 searches.
  const searches = row && pause && getFreeKeySlotCount(me) > 0 ? Math.floor((me.world.second - tower.searched) / pause) : 0;
  if (!row || searches < 1) return false;
  for (let i = 0; i < searches && getFreeKeySlotCount(me) > 0; i++) {
    // Each key has its own roll, so one search can find several or none. A rate of 2500 succeeds
    // for rolls below 0.25, and a key without a rate is never found. The slice drops what exceeds
    // the free slots.
    const found = row.HangupKeyId.filter((_, k) => me.world.random() * FULL_RATE < (row.HangupKeyRate[k] ?? 0)).slice(0, getFreeKeySlotCount(me));
    tower.keys = NetHelper.mergeRewardItems([...tower.keys, ...found.map((id) => creatRewardItem(id, 1))]);
    tower.searched += pause;
  }
  return true;
}

export function start(world: World): void {
  world.every(1000, () => {
    for (const me of world.online.values()) if (searchKeys(me)) me.push(S2C_SettleSkyTowerHangupReward.create({ HangupBoxReward: getTower(me).keys, NextDropKeyTime: getNextKeyTime(me) }));
  });
}

/** Whether the player may challenge a floor. Floors on the way can be skipped, except those with a boss. */
function mayChallenge(me: Character, floor: number): boolean {
  // With 3 floors passed and floor 5 asked for, this holds floors 4 and 5. A floor already passed
  // gives an empty list, and one beyond the table gives a last row with another `Id`, so both are
  // refused.
  const between = GetSkyTowerTable().all().slice(getTower(me).passed, floor);
  return between.length > 0 && between.length <= FLOORS_AHEAD && between.at(-1)!.Id === floor && !between.slice(0, -1).some((row) => row.IsBoss);
}

/** Mails the weekly ranking reward, on the player's first day in a new week. */
export function newDay(me: Character): void {
  const tower = getTower(me), { week } = me.world, before = tower.week;
  tower.week = week;
  // `before` is 0 for a player without a recorded week, so the first call only notes the week.
  const place = before && before < week && tower.passed ? getRank(me, getPassedFloorCount) : 0;
  // A range of [4, 10] covers places 4 to 10; a single number is both first and last and covers
  // just that place.
  const row = place > 0 && (GetSkyTowerRankingTable().Get_serverRange(0) ?? []).find(({ RankRange }) => place >= RankRange[0]! && place <= RankRange.at(-1)!);
  if (row) sendMail(me, '天空之塔奖励', `你的天空之塔排名为第${place}名！`, toStacks(arr2Cost(row.RewardId, row.RewardNum) ?? []));
}

/** Marks a floor as passed and gives its reward, and those of skipped floors. */
function passFloor(me: Character, floor: number): RewardItem[] {
  // The rows must be taken before `passed` rises, or the list would be empty. From 3 passed
  // floors, winning floor 5 pays for floors 4 and 5.
  const tower = getTower(me), won = GetSkyTowerTable().all().slice(tower.passed, floor);
  tower.passed = Math.max(tower.passed, floor);
  return give(me, toStacks(combineCost(won.flatMap((row) => [...(arr2Cost(row.PassReward, row.PassRewardNum) ?? []), ...(arr2Cost(row.PassExtendReward, row.PassExtendRewardNum) ?? [])]))));
}

export const handlers: Handlers = {
  C2S_GetSkyTower(me) {
    if (!isTowerOpen(me)) return ErrorCode.Err_Nor_Open;
    searchKeys(me);
    const { passed, floor, keys } = getTower(me), ahead = GetSkyTowerTable().all().slice(passed, passed + FLOORS_AHEAD);
    return {
      CurPassFloor: passed, CurHangupFloor: floor, CurBattleFloorEnemyFight: ahead.map(({ Id }) => strengthOf(me.world, Id)),
      TicketNextUpdateTime: getNextRefillTime(me, ItemId.爬塔入场券), NextDropKeyTime: getNextKeyTime(me), HangupBoxReward: keys,
    };
  },
  C2S_ChallengeSkyTower(me, { Floor, HelpPetPlayerId, PetLst }) {
    const pets = readTeam(me, PetLst);
    if (!isTowerOpen(me) || !pets || !mayChallenge(me, Floor)) return ErrorCode.Err_Param;
    // Clients use these pets as the main-line team from now on, even if the challenge is refused.
    me.player.BattlePetList = pets.map(teamEntry);
    const own = prepareFight(me, { mode: 'tower', pets, friend: HelpPetPlayerId, cost: [[ItemId.爬塔入场券, 1]] });
    if (typeof own === 'number') return own;
    for (const kind of [TaskConditionType.x场爬塔战斗, TaskConditionType.爬塔挑战x次]) count(me, kind);
    // Progress changes only in this callback after a win; a lost fight gives no reward, though the
    // tasks above have already counted it.
    return { TeamList: startBattle(me, createGuardTeam(me.world, Floor), (won) => (won ? passFloor(me, Floor) : []), { type: BattleType.爬塔, own }) };
  },
  C2S_ChangeSkyTowerHangupFloor(me, { NewFloor }) {
    const tower = getTower(me);
    if (!(NewFloor > 0) || NewFloor > tower.passed) return ErrorCode.Err_Param;
    // Completed intervals are settled at the old floor's rates before the floor changes. Choosing
    // the same floor again then keeps the running interval, while a new floor starts a full one.
    searchKeys(me);
    if (NewFloor !== tower.floor) Object.assign(tower, { floor: NewFloor, searched: me.world.second });
    return { NewFloor, NextDropKeyTime: getNextKeyTime(me) };
  },
  C2S_GetSkyTowerHangupReward(me) {
    const tower = getTower(me), wasFull = getFreeKeySlotCount(me) <= 0;
    searchKeys(me);
    const HangupBoxReward = give(me, tower.keys.map(({ ItemId: id, ItemNum }) => [id, ItemNum]));
    tower.keys = [];
    // Searching stands still while the box is full, which leaves `searched` in the past. Without
    // this reset, the time spent full would turn into searches as soon as the box is empty.
    if (wasFull) tower.searched = me.world.second;
    if (HangupBoxReward.length) count(me, TaskConditionType.收取探索密钥1次);
    return { HangupBoxReward, NextDropKeyTime: getNextKeyTime(me) };
  },
};

export const commands: Commands = {
  /** Sets the number of floors that the player has passed. */
  tower: (me, floors) => void (getTower(me).passed = Math.max(0, Math.min(Number(floors), GetSkyTowerTable().all().length))),
};
