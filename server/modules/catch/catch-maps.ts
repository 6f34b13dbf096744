import { ExcellenceComeData, S2C_NotifyExcellenceComeData, S2C_SendAllMapPetCatchStatus } from '@proto';
import { GetCatchMapTable, GetExcellenceComeDateTable, GetNormalPetGroupTable } from '@/config/index.ts';
import { ActBackType, CatchMapType } from '@/data/enums.ts';
import { CatchCode } from '../../catch/codes.ts';
import type { Character } from '../../character/character.ts';
import type { World } from '../../world.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { type Stack, give } from '../../character/bag.ts';
import type { Handlers } from '../../module.ts';
import { details } from '../activity/activities.ts';
import { setPair } from '../../character/variables.ts';

/** Group of the creatures that visit in these weeks. */
const GROUP = 1;
/** How many of them can be caught on a map each day. */
const VISITORS = 20;

/** The ball that first caught a species, by map and species. */
export const caught = (me: Character) => me.part('caught', (): Record<number, Record<number, number>> => ({}));

/** Of the reward for all pets of a map. */
const REWARD = PlayerVariableId.捕捉收集奖励领取状态, WAITS = 3, TAKEN = 4;
const speciesOf = (map: number): number[] => (GetNormalPetGroupTable().Get_group(GetCatchMapTable().Get(map)?.Group) ?? []).map((row) => row.Monsterid);

export function noteCatch(me: Character, map: number, species: number, ball: number): void {
  const here = (caught(me)[map] ??= {});
  here[species] = ball;
  if (!me.state.pairs[REWARD]?.[map] && speciesOf(map).every((id) => here[id])) setPair(me, REWARD, map, WAITS);
}

export const handlers: Handlers = {
  C2S_GetCatchAllPetReward(me, { MapId }) {
    const row = GetCatchMapTable().Get(MapId);
    const state = me.state.pairs[REWARD]?.[MapId];
    if (state === TAKEN) return CatchCode.rewardTaken;
    if (!row || state !== WAITS) return ErrorCode.Err_Param;
    setPair(me, REWARD, MapId, TAKEN);
    return { RewardList: give(me, row.AllCatchRewardID.map((id, i): Stack => [id, row.AllCatchRewardCount[i] ?? 1])) };
  },
};

/** Rare creatures that come for a day, each to a map of its own. The first land comes last: new players learn to catch there. */
export function visits(world: World): ExcellenceComeData[] {
  const held = world.part('visits', () => ({ day: 0, rooms: [] as ExcellenceComeData[] }));
  if (held.day === world.day) return held.rooms;
  held.day = world.day;
  const weekday = new Date(world.now).getDay() || 7;
  const [first, ...others] = GetCatchMapTable().Get_mapType(CatchMapType.捕捉场景) ?? [], maps = first ? [...others, first] : [];
  const pets = (GetExcellenceComeDateTable().Get_petGroup(GROUP) ?? []).filter((row) => row.ShowDate.includes(weekday));
  held.rooms = pets.slice(0, maps.length).map(({ PetId }, i) => {
    const { Id: MapId, RoomMaxPlayerNum: PlayerMaxCount } = maps[i]!;
    return ExcellenceComeData.create({ MapId, PetId, PlayerMaxCount, RemainCount: VISITORS });
  });
  return held.rooms;
}
details.set(ActBackType.Act_Back_Type_超越来袭, () => ({ Param: String(GROUP) }));

export function newDay(me: Character): void {
  me.push(S2C_NotifyExcellenceComeData.create({ List: visits(me.world) }));
}

export function load(me: Character): void {
  const StatusList = GetNormalPetGroupTable().all().flatMap(({ Group, Monsterid: PetId }) => {
    const MapId = GetCatchMapTable().Get_group(Group)?.[0]?.Id;
    return MapId ? { MapId, PetId, BallId: caught(me)[MapId]?.[PetId] ?? 0 } : [];
  });
  me.push(S2C_SendAllMapPetCatchStatus.create({ StatusList }));
  newDay(me);
}
/** Clients mark a caught species themselves, when the answer has come. */
export const resume = load;
