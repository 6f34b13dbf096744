import { type Init, type RewardItem, type S2C_BackActCommGetInfo, S2C_BackActCommStatus, S2C_BackActCommStatusList, S2C_RedPoint, S2C_RedPoint_List } from '@proto';
import { GetActivity_nameTable } from '@/config/index.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { Character } from '../character.ts';
import type { Commands, Handlers } from '../module.ts';
import type { World } from '../world.ts';

/** Red points that the server has switched for this character. */
const points = (me: Character) => me.part('redPoints', (): Record<number, S2C_RedPoint> => ({}));

export function setRedPoint(me: Character, Index: number, Value: number): void {
  const point = S2C_RedPoint.create({ Index, Value, Time: me.world.second });
  points(me)[Index] = point;
  me.push(point);
}

export const isRed = (me: Character, index: number): boolean => !!points(me)[index]?.Value;

/** When an activity runs that isn't always on, by its type. Whoever changes it calls `tellHours`. */
export const hours: Record<number, (world: World) => { StartTime: number; EndTime: number }> = {};
const always = ({ second }: World) => ({ StartTime: 0, EndTime: second + 30 * 86_400 });
const stateOf = (world: World, type: number, name: string) => S2C_BackActCommStatus.create({ ActType: type, ActName: name, ...(hours[type] ?? always)(world) });
export function tellHours(world: World, type: number): void {
  const row = GetActivity_nameTable().all().find(({ Typeid }) => Typeid === type);
  if (row) for (const me of world.online.values()) me.push(stateOf(world, type, row.Activity_name));
}

/** The other activities of the table are always on: there is something to see at any hour. */
export function load(me: Character): void {
  const states = GetActivity_nameTable().all().map((row) => stateOf(me.world, row.Typeid, row.Activity_name));
  me.push(S2C_BackActCommStatusList.create({ List: states }));
  me.push(S2C_RedPoint_List.create({ List: Object.values(points(me)) }));
}

/** What a module tells of its activity, by the type. */
export const details = new Map<number, (me: Character) => Init<S2C_BackActCommGetInfo>>();
/** Pays an activity's gift of that number, or answers why not. */
export const awards = new Map<number, (me: Character, idx: number) => RewardItem[] | number>();

export const handlers: Handlers = {
  C2S_BackActCommGetInfo: (me, { ActType }) => ({ ActType, ...details.get(ActType)?.(me) }),
  C2S_BackActCommGetAward(me, { ActType, Idx }) {
    const Items = awards.get(ActType)?.(me, Idx) ?? ErrorCode.Err_Param;
    return typeof Items === 'number' ? Items : { ActType, Items };
  },
};

export const commands: Commands = {
  redPoint: (me, index, value = 1) => setRedPoint(me, Number(index), Number(value)),
};
