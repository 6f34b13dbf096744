import { PlantationDiary, PlantationGround, type S2C_GetPlantation, S2C_NotifyNewPlantationDiary, S2C_NotifyResetPlantationData } from '@proto';
import { AdType, GetPlantationGroundUnlockTable } from '@/config/index.ts';
import { combineCost, getReclaimCost } from '@/config/queries/costs.ts';
import { cropOf, friendSoilOf, FriendSoilState, gardenSetting, type GardenVisitor, isGrowing, soilOf, SoilState } from '@/config/queries/modes/plantation.ts';
import { getSeedInfos } from '@/config/queries/items.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, pay, type Stack, stacks } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { friendInfo } from '../../people/people.ts';
import { isOpen } from '../../character/progress.ts';
import { nextRefill, refill } from '../../character/refills.ts';
import type { World } from '../../world.ts';
import { adRewards } from '../activity/ads.ts';
import { ties } from '../social/friends.ts';
import { count } from '../../character/tasks.ts';

const HOUR = 3600;
const GRADES = 3;
const MOST_NEWS = 50;
const NEIGHBOUR_MS = 600_000;
/** Share of the fruit that can't be stolen. */
const LEFT = 0.4;
/** Gardens of bots: number of grounds, and how long ripe fruit stays there. */
const KEPT_GROUNDS = 4;
const RIPE_SECONDS = 2 * HOUR;
/** Kinds of entries in the diary. */
const News = { stolen: 1, watered: 2, seed: 3, harvest: 4 } as const;

interface Garden {
  grounds: PlantationGround[];
  diary: PlantationDiary[];
  day: number;
  /** Today's counts: `steals` and `waterings` in friends' gardens, friends who were `given` a seed, and how often fruit was `stolen` here. */
  steals: number;
  waterings: number;
  given: string[];
  stolen: number;
  /** Server time in seconds up to which visits of bots have been simulated. */
  visited: number;
}

refill(ItemId.种子兑换券, { every: () => gardenSetting('种子兑换卷的间隔'), most: () => gardenSetting('种子兑换卷的上限') });

const ground = (GroundId: number) => PlantationGround.create({ GroundId });

function garden(who: Character): Garden {
  const { world } = who, { day } = world;
  const mine = who.part('garden', (): Garden => {
    const free = GetPlantationGroundUnlockTable().all().filter(({ Count }) => !Count).length, size = who.isPlayer ? Math.max(1, free) : KEPT_GROUNDS;
    return { grounds: Array.from({ length: size }, (_, i) => ground(i + 1)), diary: [], day, steals: 0, waterings: 0, given: [], stolen: 0, visited: world.second };
  });
  if (mine.day !== day) {
    Object.assign(mine, { day, steals: 0, waterings: 0, given: [], stolen: 0 });
    for (const one of mine.grounds) one.FriendWateringCount = 0;
  }
  if (!who.isPlayer) tend(world, mine);
  return mine;
}

/** Updates a bot's garden when somebody looks at it: sows empty grounds, and those whose fruit has been ripe for long. */
function tend(world: World, { grounds }: Garden): void {
  for (const one of grounds) {
    const isOld = one.SeedId && world.second - one.SownTime > one.MatureCostTime - one.WateringShortenTime + RIPE_SECONDS;
    if (one.SeedId && !isOld) continue;
    const seed = world.pick(getSeedInfos() ?? []).Id;
    sow(one, seed, world.second - world.between(0, cropOf(seed).seconds + HOUR));
  }
}

function sow(one: PlantationGround, SeedId: number, SownTime: number): void {
  const { fruit, seconds, count: fruits } = cropOf(SeedId);
  Object.assign(one, PlantationGround.create({
    ...one, SeedId, SownTime, MatureCostTime: seconds, MatureFruitId: fruit, MatureFruitCount: fruits, MinMatureFruitCount: Math.floor(fruits * LEFT),
    WateringShortenTime: 0, LastWateringTime: 0, FriendWaterDataList: [],
  }));
}

function tell(whose: Character, who: Character, Status: number, [ItemId, itemCount]: Stack = [0, 0], RecordTime = whose.world.second): void {
  const { diary } = garden(whose), Diary = PlantationDiary.create({ FriendBaseInfo: friendInfo(who), Status, ItemId, itemCount, RecordTime });
  diary.push(Diary);
  diary.splice(0, diary.length - MOST_NEWS);
  whose.push(S2C_NotifyNewPlantationDiary.create({ Diary }));
}

const visitorOf = (who: Character): GardenVisitor => ({ id: who.id, steals: garden(who).steals, waterings: garden(who).waterings });
const seenBy = (who: Character, host: Character, one: PlantationGround) => friendSoilOf(one, who.world.second, visitorOf(who), garden(host).stolen);
const friendOf = (me: Character, id: string) => (isOpen(me, 'btn_plant') && ties(me).friends.includes(id) && me.world.character(id)) || null;
const isGrade = (grade: number, most: number) => Number.isInteger(grade) && grade >= 0 && grade <= most;
/** Seconds saved by watering. `grade`: how close to the middle the player stopped the needle, 2 is best. */
const shortened = (seconds: number, grade: number) => Math.round(seconds * (1 + (gardenSetting('浇水最大倍率') / 100) * (grade / 2)));

function waterFor(who: Character, host: Character, one: PlantationGround, grade: number): number {
  const time = shortened(gardenSetting('他人每次浇水减少的时间'), grade), { second } = who.world, PlayerId = who.id;
  one.WateringShortenTime += time;
  one.FriendWateringCount++;
  one.FriendWaterDataList = [...one.FriendWaterDataList.filter((entry) => entry.PlayerId !== PlayerId), { PlayerId, LastWateringTime: second }];
  garden(who).waterings++;
  tell(host, who, News.watered);
  return time;
}
function stealFrom(who: Character, host: Character, one: PlantationGround, wanted: number): number {
  const taken = Math.max(0, Math.min(wanted, gardenSetting('偷取好友果实的最大个数'), one.MatureFruitCount - one.MinMatureFruitCount));
  one.MatureFruitCount -= taken;
  garden(who).steals++;
  garden(host).stolen++;
  if (taken) tell(host, who, News.stolen, [one.MatureFruitId, taken]);
  return taken;
}

/** Lets a random bot among the player's friends water the garden or steal a fruit. */
function visit(host: Character): void {
  const { world } = host, friends = ties(host).friends.flatMap((id) => world.character(id) ?? []).filter(({ isPlayer }) => !isPlayer);
  const who = friends.length ? world.pick(friends) : null;
  const ready = who ? garden(host).grounds.filter((one) => ([FriendSoilState.可以浇水, FriendSoilState.可以偷取] as number[]).includes(seenBy(who, host, one))) : [];
  if (!who || !ready.length) return;
  const one = world.pick(ready);
  if (seenBy(who, host, one) === FriendSoilState.可以浇水) waterFor(who, host, one, world.between(0, 2));
  else stealFrom(who, host, one, 1);
}
function visitsUntilNow(host: Character): void {
  if (!isOpen(host, 'btn_plant')) return;
  const mine = garden(host), pause = NEIGHBOUR_MS / 1000, { second } = host.world;
  for (let i = Math.min(3, Math.floor((second - mine.visited) / pause)); i > 0; i--) visit(host);
  if (second - mine.visited >= pause) mine.visited = second;
}

export const load = visitsUntilNow;
export function start(world: World): void {
  world.every(NEIGHBOUR_MS / 10, () => world.online.forEach(visitsUntilNow));
}
export function newDay(me: Character): void {
  me.push(S2C_NotifyResetPlantationData.create());
}

adRewards.set(AdType.种植园时长, (me) => {
  if (!garden(me).grounds.some((one) => isGrowing(one, me.world.second))) return ErrorCode.Err_NoComplete;
  for (const one of garden(me).grounds) one.MatureCostTime -= HOUR;
  return { Param: HOUR };
});

export const handlers: Handlers = {
  C2S_GetPlantation(me): Partial<S2C_GetPlantation> | number {
    if (!isOpen(me, 'btn_plant')) return ErrorCode.Err_Nor_Open;
    const { grounds, steals, waterings, given } = garden(me);
    return { GroundList: grounds, StealFriendTimes: steals, HelpFriendWateringTime: waterings, SendSeedToFriend: given, TicketNextUpdateTime: nextRefill(me, ItemId.种子兑换券) };
  },
  C2S_OpenNewGround(me) {
    const { grounds } = garden(me), price = getReclaimCost(grounds.length);
    if (!isOpen(me, 'btn_plant')) return ErrorCode.Err_Nor_Open;
    if (!price) return ErrorCode.Err_Max_Time;
    const paid = pay(me, [[price.id, price.num]]);
    if (paid !== ErrorCode.Sucess) return paid;
    grounds.push(ground(grounds.length + 1));
    return { GroundId: grounds.length };
  },
  C2S_Sown(me, { GroundId, SeedId }) {
    const one = garden(me).grounds.find((g) => g.GroundId === GroundId);
    if (!isOpen(me, 'btn_plant') || !one || one.SeedId || !getSeedInfos()?.some(({ Id }) => Id === SeedId)) return ErrorCode.Err_Param;
    const paid = pay(me, [[SeedId, 1]]);
    if (paid !== ErrorCode.Sucess) return paid;
    sow(one, SeedId, me.world.second);
    count(me, TaskConditionType.播种x次);
    return { MatureCostTime: one.MatureCostTime };
  },
  C2S_WateringGround(me, { GroundId, IsAll, WateringRation }) {
    const dry = garden(me).grounds.filter((one) => (IsAll || one.GroundId === GroundId) && soilOf(one, me.world.second) === SoilState.成长中);
    if (!dry.length || !isGrade(WateringRation, GRADES - 1)) return ErrorCode.Err_Param;
    const WateringShortenTime = shortened(gardenSetting('我每次浇水减少的时间'), WateringRation);
    for (const one of dry) {
      one.WateringShortenTime += WateringShortenTime;
      one.LastWateringTime = me.world.second;
    }
    tell(me, me, News.watered);
    for (const kind of [TaskConditionType.自己的种植园浇水x次, TaskConditionType.果园浇水]) count(me, kind, dry.length);
    return { WateringShortenTime, WateringReward: give(me, [[ItemId.种植币, dry.length * (1 + WateringRation)]]) };
  },
  C2S_GetFruit(me, { GroundId, IsAll }) {
    const ripe = garden(me).grounds.filter((one) => (IsAll || one.GroundId === GroundId) && soilOf(one, me.world.second) === SoilState.收获);
    if (!ripe.length) return ErrorCode.Err_Param;
    const fruits = ripe.map((one): Stack => [one.MatureFruitId, one.MatureFruitCount]);
    for (const [i, one] of ripe.entries()) {
      Object.assign(one, { ...ground(one.GroundId), FriendWateringCount: one.FriendWateringCount, FriendWaterDataList: one.FriendWaterDataList });
      tell(me, me, News.harvest, fruits[i]);
    }
    return { Fruit: give(me, stacks(combineCost([...fruits, [ItemId.种植币, 5 * ripe.length] as const].map(([id, num]) => ({ id, num }))))) };
  },

  C2S_GetAllFriendPlantation(me) {
    if (!isOpen(me, 'btn_plant')) return ErrorCode.Err_Nor_Open;
    const list = ties(me).friends.flatMap((id) => me.world.character(id) ?? []).map((host) => {
      const states = garden(host).grounds.map((one) => seenBy(me, host, one));
      return { FriendId: host.id, Status: [...(states.includes(FriendSoilState.可以偷取) ? [1] : []), ...(states.includes(FriendSoilState.可以浇水) ? [2] : [])] };
    });
    return { List: list };
  },
  C2S_GetFriendPlantation(me, { FriendId }) {
    const host = friendOf(me, FriendId);
    return host ? { GroundList: garden(host).grounds, FriendStealTimes: garden(host).stolen } : ErrorCode.Err_Param;
  },
  C2S_HelpFriendWatering(me, { FriendId, GroundId, WateringRation }) {
    const host = friendOf(me, FriendId), one = host && garden(host).grounds.find((g) => g.GroundId === GroundId);
    if (!one || !isGrade(WateringRation, GRADES - 1) || seenBy(me, host, one) !== FriendSoilState.可以浇水) return ErrorCode.Err_Param;
    const WateringShortenTime = waterFor(me, host, one, WateringRation);
    for (const kind of [TaskConditionType.帮助不同好友的果园浇水x次, TaskConditionType.好友果园浇水]) count(me, kind);
    return { WateringShortenTime, WateringReward: give(me, [[ItemId.种植币, 1 + WateringRation]]) };
  },
  C2S_StealFriendFruit(me, { FriendId, GroundId, StealCount }) {
    const host = friendOf(me, FriendId), one = host && garden(host).grounds.find((g) => g.GroundId === GroundId);
    if (!one || !isGrade(StealCount, GRADES) || seenBy(me, host, one) !== FriendSoilState.可以偷取) return ErrorCode.Err_Param;
    const taken = stealFrom(me, host, one, StealCount);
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
    const friend = friendOf(me, FriendId), { given } = garden(me);
    if (!friend || given.includes(FriendId) || !getSeedInfos()?.some(({ Id }) => Id === SeedId)) return ErrorCode.Err_Param;
    if (given.length >= gardenSetting('每天能赠与种子的数量')) return ErrorCode.Err_Max_Time;
    const paid = pay(me, [[SeedId, 1]]);
    if (paid !== ErrorCode.Sucess) return paid;
    given.push(FriendId);
    give(friend, [[SeedId, 1]]);
    tell(friend, me, News.seed, [SeedId, 1]);
  },
  C2S_GetPlantationDiary: (me) => ({ DiaryList: garden(me).diary }),
};

export const commands: Commands = {
  /** A bot visits the player's garden at once. */
  visit: (me) => visit(me),
  /** Ripens everything in the player's garden. */
  ripen(me) {
    for (const one of garden(me).grounds) one.MatureCostTime = 0;
    newDay(me);
  },
};
