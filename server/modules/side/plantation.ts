/*
 * Keeps a garden for players and bots, in which seeds are sown, watered, harvested and partly
 * stolen by friends. Ripeness isn't stored: it follows from the sowing time, the growing time and
 * the seconds saved, so watering and ads merely change these numbers. Requests that touch a crop
 * first look at the state of the soil, then change the ground, then give the reward. Visits of
 * bots use the same `waterFor` and `stealFrom` as requests of friends. Gardens have to be read
 * through `getGarden`, which also starts a new day's counts and tends bots' gardens.
 */
import { PlantationDiary, PlantationGround, type S2C_GetPlantation, S2C_NotifyNewPlantationDiary, S2C_NotifyResetPlantationData } from '@proto';
import { AdType, GetPlantationGroundUnlockTable } from '@/config/index.ts';
import { combineCost, getReclaimCost } from '@/config/queries/costs.ts';
import { getCrop, getFriendSoilState, FriendSoilState, getGardenSetting, type GardenVisitor, isGrowing, getSoilState, SoilState } from '@/config/queries/modes/plantation.ts';
import { getSeedInfos } from '@/config/queries/items.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, pay, type Stack, toStacks } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { friendInfo } from '../../people/people.ts';
import { isOpen } from '../../character/progress.ts';
import { getNextRefillTime, registerRefill } from '../../character/refills.ts';
import type { World } from '../../world.ts';
import { adRewards } from '../activity/ads.ts';
import { getSocialState } from '../social/friends.ts';
import { count } from '../../character/tasks.ts';

const HOUR_SECONDS = 3600;
/**
 * Grades of watering go from 0 to 2. The same number is the most fruit that a request to steal may
 * ask for.
 */
const GRADE_COUNT = 3;
const MAX_DIARY_ENTRIES = 50;
const BOT_VISIT_INTERVAL_MS = 600_000;
/** Share of the fruit that can't be stolen. */
const SAFE_FRUIT_SHARE = 0.4;
/** Number of grounds in a bot's garden. */
const BOT_GROUND_COUNT = 4;
/** How long ripe fruit stays in a bot's garden. */
const RIPE_SECONDS = 2 * HOUR_SECONDS;
/** Kinds of entries in the diary. */
const DiaryEntryKind = { stolen: 1, watered: 2, seed: 3, harvest: 4 } as const;

interface Garden {
  grounds: PlantationGround[];
  diary: PlantationDiary[];
  /**
   * The day that the counts below belong to. `getGarden` compares it with the world's day.
   */
  day: number;
  /** Today's counts: `steals` and `waterings` in friends' gardens, friends who were `given` a seed, and how often fruit was `stolen` here. */
  steals: number;
  waterings: number;
  given: string[];
  stolen: number;
  /** Server time in seconds up to which visits of bots have been simulated. */
  visited: number;
}

registerRefill(ItemId.种子兑换券, { getInterval: () => getGardenSetting('种子兑换卷的间隔'), getLimit: () => getGardenSetting('种子兑换卷的上限') });

const createGround = (GroundId: number) => PlantationGround.create({ GroundId });

/** Also resets the daily counts on a new day, and tends the garden of a bot. */
function getGarden(who: Character): Garden {
  const { world } = who, { day } = world;
  const mine = who.getSaved('garden', (): Garden => {
    // A player starts with as many grounds as the table has rows without a `Count`, but with at
    // least one.
    const free = GetPlantationGroundUnlockTable().all().filter(({ Count }) => !Count).length, size = who.isPlayer ? Math.max(1, free) : BOT_GROUND_COUNT;
    return { grounds: Array.from({ length: size }, (_, i) => createGround(i + 1)), diary: [], day, steals: 0, waterings: 0, given: [], stolen: 0, visited: world.second };
  });
  if (mine.day !== day) {
    // Resets when the garden is next read, so it also works for somebody who wasn't online when
    // the day changed.
    Object.assign(mine, { day, steals: 0, waterings: 0, given: [], stolen: 0 });
    for (const one of mine.grounds) one.FriendWateringCount = 0;
  }
  if (!who.isPlayer) tendBotGarden(world, mine);
  return mine;
}

/** Updates a bot's garden when somebody looks at it: sows empty grounds, and those whose fruit has been ripe for long. */
function tendBotGarden(world: World, { grounds }: Garden): void {
  for (const one of grounds) {
    // With a growing time of 3600 and 600 seconds saved, fruit is ripe after 3000 seconds and
    // replaced after 3000 + 7200 = 10,200.
    const isOld = one.SeedId && world.second - one.SownTime > one.MatureCostTime - one.WateringShortenTime + RIPE_SECONDS;
    if (one.SeedId && !isOld) continue;
    const seed = world.pick(getSeedInfos() ?? []).Id;
    // Sown in the past, so that visitors find crops at different stages. For a crop of 7200
    // seconds the age is between 0 and 10,800, and from 7200 on it is ripe.
    sow(one, seed, world.second - world.randomBetween(0, getCrop(seed).seconds + HOUR_SECONDS));
  }
}

function sow(one: PlantationGround, SeedId: number, SownTime: number): void {
  const { fruit, seconds, count: fruits } = getCrop(SeedId);
  // Keeps the ground's number and today's `FriendWateringCount`, while the values of the old crop
  // are overwritten. Of 10 fruits, 4 are kept from thieves; 7 fruits give 2.8, rounded down to 2.
  Object.assign(one, PlantationGround.create({
    ...one, SeedId, SownTime, MatureCostTime: seconds, MatureFruitId: fruit, MatureFruitCount: fruits, MinMatureFruitCount: Math.floor(fruits * SAFE_FRUIT_SHARE),
    WateringShortenTime: 0, LastWateringTime: 0, FriendWaterDataList: [],
  }));
}

function addDiaryEntry(whose: Character, who: Character, Status: number, [ItemId, itemCount]: Stack = [0, 0], RecordTime = whose.world.second): void {
  const { diary } = getGarden(whose), Diary = PlantationDiary.create({ FriendBaseInfo: friendInfo(who), Status, ItemId, itemCount, RecordTime });
  diary.push(Diary);
  // Drops the oldest entries. With 51 entries it removes one; with 20 the number is -30, and
  // `splice` then removes nothing.
  diary.splice(0, diary.length - MAX_DIARY_ENTRIES);
  whose.push(S2C_NotifyNewPlantationDiary.create({ Diary }));
}

const visitorOf = (who: Character): GardenVisitor => ({ id: who.id, steals: getGarden(who).steals, waterings: getGarden(who).waterings });
/**
 * Passes the visitor's own counts and the host's `stolen`, so the same ground can have different
 * states for different visitors.
 */
const getSoilFor = (who: Character, host: Character, one: PlantationGround) => getFriendSoilState(one, who.world.second, visitorOf(who), getGarden(host).stolen);
/**
 * Null if the garden is closed to the player, the id isn't in the friends list or the character
 * doesn't exist. The handlers turn this into `Err_Param`.
 */
const friendOf = (me: Character, id: string) => (isOpen(me, 'btn_plant') && getSocialState(me).friends.includes(id) && me.world.character(id)) || null;
const isIntegerUpTo = (grade: number, most: number) => Number.isInteger(grade) && grade >= 0 && grade <= most;
/** Seconds saved by watering. `grade`: how close to the middle the player stopped the needle, 2 is best. */
const getWateringSeconds = (seconds: number, grade: number) => Math.round(seconds * (1 + (getGardenSetting('浇水最大倍率') / 100) * (grade / 2)));

function waterFor(who: Character, host: Character, one: PlantationGround, grade: number): number {
  // With a setting of 600 seconds and a `浇水最大倍率` of 100, the grades 0, 1 and 2 save 600, 900 and
  // 1200 seconds.
  const time = getWateringSeconds(getGardenSetting('他人每次浇水减少的时间'), grade), { second } = who.world, PlayerId = who.id;
  one.WateringShortenTime += time;
  one.FriendWateringCount++;
  // Replaces the visitor's earlier entry, so the list has one per visitor with the latest time.
  one.FriendWaterDataList = [...one.FriendWaterDataList.filter((entry) => entry.PlayerId !== PlayerId), { PlayerId, LastWateringTime: second }];
  getGarden(who).waterings++;
  addDiaryEntry(host, who, DiaryEntryKind.watered);
  return time;
}
function stealFrom(who: Character, host: Character, one: PlantationGround, wanted: number): number {
  // Example: of 10 fruits 4 are protected. If 5 are left, a request for 3 gets at most 1, and at 4
  // it gets nothing.
  const taken = Math.max(0, Math.min(wanted, getGardenSetting('偷取好友果实的最大个数'), one.MatureFruitCount - one.MinMatureFruitCount));
  one.MatureFruitCount -= taken;
  getGarden(who).steals++;
  getGarden(host).stolen++;
  if (taken) addDiaryEntry(host, who, DiaryEntryKind.stolen, [one.MatureFruitId, taken]);
  return taken;
}

/** Lets a random bot among the player's friends water the garden or steal a fruit. */
function runBotVisit(host: Character): void {
  const { world } = host, friends = getSocialState(host).friends.flatMap((id) => world.character(id) ?? []).filter(({ isPlayer }) => !isPlayer);
  const who = friends.length ? world.pick(friends) : null;
  // Leaves grounds where the bot has something to do. A ground is in one state at a time, so what
  // isn't to be watered below can be stolen from.
  const ready = who ? getGarden(host).grounds.filter((one) => ([FriendSoilState.可以浇水, FriendSoilState.可以偷取] as number[]).includes(getSoilFor(who, host, one))) : [];
  if (!who || !ready.length) return;
  const one = world.pick(ready);
  if (getSoilFor(who, host, one) === FriendSoilState.可以浇水) waterFor(who, host, one, world.randomBetween(0, 2));
  else stealFrom(who, host, one, 1);
}
function runDueBotVisits(host: Character): void {
  if (!isOpen(host, 'btn_plant')) return;
  const mine = getGarden(host), pause = BOT_VISIT_INTERVAL_MS / 1000, { second } = host.world;
  // Catches up on at most three visits. With `visited` at 1000 and a time of 4600, six pauses of
  // 600 seconds have passed, but three visits take place.
  for (let i = Math.min(3, Math.floor((second - mine.visited) / pause)); i > 0; i--) runBotVisit(host);
  // Jumps to the present, so visits beyond the three are dropped. Before a full pause is over the
  // value stays, so that the waiting time adds up.
  if (second - mine.visited >= pause) mine.visited = second;
}

export const load = runDueBotVisits;
export function start(world: World): void {
  // Looks every minute, a tenth of the pause, so a due visit is at most about a minute late.
  world.every(BOT_VISIT_INTERVAL_MS / 10, () => world.online.forEach(runDueBotVisits));
}
export function newDay(me: Character): void {
  // Just tells the client. The counts are reset by `getGarden`.
  me.push(S2C_NotifyResetPlantationData.create());
}

adRewards.set(AdType.种植园时长, (me) => {
  if (!getGarden(me).grounds.some((one) => isGrowing(one, me.world.second))) return ErrorCode.Err_NoComplete;
  // Empty grounds are changed too, which has no effect, because `sow` sets the growing time anew.
  for (const one of getGarden(me).grounds) one.MatureCostTime -= HOUR_SECONDS;
  return { Param: HOUR_SECONDS };
});

export const handlers: Handlers = {
  C2S_GetPlantation(me): Partial<S2C_GetPlantation> | number {
    if (!isOpen(me, 'btn_plant')) return ErrorCode.Err_Nor_Open;
    const { grounds, steals, waterings, given } = getGarden(me);
    return { GroundList: grounds, StealFriendTimes: steals, HelpFriendWateringTime: waterings, SendSeedToFriend: given, TicketNextUpdateTime: getNextRefillTime(me, ItemId.种子兑换券) };
  },
  C2S_OpenNewGround(me) {
    const { grounds } = getGarden(me), price = getReclaimCost(grounds.length);
    if (!isOpen(me, 'btn_plant')) return ErrorCode.Err_Nor_Open;
    if (!price) return ErrorCode.Err_Max_Time;
    const paid = pay(me, [[price.id, price.num]]);
    if (paid !== ErrorCode.Sucess) return paid;
    // Grounds are never removed, so their numbers run from 1 without gaps and the next is the
    // length plus one.
    grounds.push(createGround(grounds.length + 1));
    return { GroundId: grounds.length };
  },
  C2S_Sown(me, { GroundId, SeedId }) {
    const one = getGarden(me).grounds.find((g) => g.GroundId === GroundId);
    if (!isOpen(me, 'btn_plant') || !one || one.SeedId || !getSeedInfos()?.some(({ Id }) => Id === SeedId)) return ErrorCode.Err_Param;
    const paid = pay(me, [[SeedId, 1]]);
    if (paid !== ErrorCode.Sucess) return paid;
    sow(one, SeedId, me.world.second);
    count(me, TaskConditionType.播种x次);
    return { MatureCostTime: one.MatureCostTime };
  },
  C2S_WateringGround(me, { GroundId, IsAll, WateringRation }) {
    const dry = getGarden(me).grounds.filter((one) => (IsAll || one.GroundId === GroundId) && getSoilState(one, me.world.second) === SoilState.成长中);
    if (!dry.length || !isIntegerUpTo(WateringRation, GRADE_COUNT - 1)) return ErrorCode.Err_Param;
    const WateringShortenTime = getWateringSeconds(getGardenSetting('我每次浇水减少的时间'), WateringRation);
    for (const one of dry) {
      one.WateringShortenTime += WateringShortenTime;
      one.LastWateringTime = me.world.second;
    }
    addDiaryEntry(me, me, DiaryEntryKind.watered);
    for (const kind of [TaskConditionType.自己的种植园浇水x次, TaskConditionType.果园浇水]) count(me, kind, dry.length);
    // Three grounds watered with grade 2 give 3 * (1 + 2) = 9. The tasks count the grounds too,
    // but the diary gets a single entry.
    return { WateringShortenTime, WateringReward: give(me, [[ItemId.种植币, dry.length * (1 + WateringRation)]]) };
  },
  C2S_GetFruit(me, { GroundId, IsAll }) {
    const ripe = getGarden(me).grounds.filter((one) => (IsAll || one.GroundId === GroundId) && getSoilState(one, me.world.second) === SoilState.收获);
    if (!ripe.length) return ErrorCode.Err_Param;
    // Noted before the loop, which clears the fruit from the grounds.
    const fruits = ripe.map((one): Stack => [one.MatureFruitId, one.MatureFruitCount]);
    for (const [i, one] of ripe.entries()) {
      // Friends' waterings outlast the harvest; the daily count goes back to 0 in `getGarden`.
      Object.assign(one, { ...createGround(one.GroundId), FriendWateringCount: one.FriendWateringCount, FriendWaterDataList: one.FriendWaterDataList });
      addDiaryEntry(me, me, DiaryEntryKind.harvest, fruits[i]);
    }
    return { Fruit: give(me, toStacks(combineCost([...fruits, [ItemId.种植币, 5 * ripe.length] as const].map(([id, num]) => ({ id, num }))))) };
  },

  C2S_GetAllFriendPlantation(me) {
    if (!isOpen(me, 'btn_plant')) return ErrorCode.Err_Nor_Open;
    const list = getSocialState(me).friends.flatMap((id) => me.world.character(id) ?? []).map((host) => {
      const states = getGarden(host).grounds.map((one) => getSoilFor(me, host, one));
      // 1 means fruit to steal, 2 soil to water. A garden can have both.
      return { FriendId: host.id, Status: [...(states.includes(FriendSoilState.可以偷取) ? [1] : []), ...(states.includes(FriendSoilState.可以浇水) ? [2] : [])] };
    });
    return { List: list };
  },
  C2S_GetFriendPlantation(me, { FriendId }) {
    const host = friendOf(me, FriendId);
    return host ? { GroundList: getGarden(host).grounds, FriendStealTimes: getGarden(host).stolen } : ErrorCode.Err_Param;
  },
  C2S_HelpFriendWatering(me, { FriendId, GroundId, WateringRation }) {
    const host = friendOf(me, FriendId), one = host && getGarden(host).grounds.find((g) => g.GroundId === GroundId);
    if (!one || !isIntegerUpTo(WateringRation, GRADE_COUNT - 1) || getSoilFor(me, host, one) !== FriendSoilState.可以浇水) return ErrorCode.Err_Param;
    const WateringShortenTime = waterFor(me, host, one, WateringRation);
    for (const kind of [TaskConditionType.帮助不同好友的果园浇水x次, TaskConditionType.好友果园浇水]) count(me, kind);
    return { WateringShortenTime, WateringReward: give(me, [[ItemId.种植币, 1 + WateringRation]]) };
  },
  C2S_StealFriendFruit(me, { FriendId, GroundId, StealCount }) {
    const host = friendOf(me, FriendId), one = host && getGarden(host).grounds.find((g) => g.GroundId === GroundId);
    if (!one || !isIntegerUpTo(StealCount, GRADE_COUNT) || getSoilFor(me, host, one) !== FriendSoilState.可以偷取) return ErrorCode.Err_Param;
    const taken = stealFrom(me, host, one, StealCount);
    // The ground still holds the rest of the crop, so `MatureFruitId` is valid after the theft.
    if (taken) give(me, [[one.MatureFruitId, taken]]);
    count(me, TaskConditionType.好友种植园偷取x次);
    return { StealCount: taken };
  },

  C2S_ExchangeSeed(me, { SeedId, SeedTicketCount }) {
    if (!isOpen(me, 'btn_plant') || !(SeedTicketCount > 0) || !getSeedInfos()?.some(({ Id }) => Id === SeedId)) return ErrorCode.Err_Param;
    const paid = pay(me, [[ItemId.种子兑换券, SeedTicketCount]]);
    if (paid !== ErrorCode.Sucess) return paid;
    give(me, [[SeedId, SeedTicketCount]]);
  },
  C2S_SendFriendSeed(me, { FriendId, SeedId }) {
    const friend = friendOf(me, FriendId), { given } = getGarden(me);
    if (!friend || given.includes(FriendId) || !getSeedInfos()?.some(({ Id }) => Id === SeedId)) return ErrorCode.Err_Param;
    if (given.length >= getGardenSetting('每天能赠与种子的数量')) return ErrorCode.Err_Max_Time;
    // Pays before noting the friend, so a failed payment doesn't use up today's gift.
    const paid = pay(me, [[SeedId, 1]]);
    if (paid !== ErrorCode.Sucess) return paid;
    given.push(FriendId);
    give(friend, [[SeedId, 1]]);
    addDiaryEntry(friend, me, DiaryEntryKind.seed, [SeedId, 1]);
  },
  C2S_GetPlantationDiary: (me) => ({ DiaryList: getGarden(me).diary }),
};

export const commands: Commands = {
  /** A bot visits the player's garden at once. */
  visit: (me) => runBotVisit(me),
  /** Ripens everything in the player's garden. */
  ripen(me) {
    for (const one of getGarden(me).grounds) one.MatureCostTime = 0;
    newDay(me);
  },
};
