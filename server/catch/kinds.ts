import { GetNormalPetGroupTable } from '@/config/index.ts';
import { getMapCfg } from '@/config/queries/lookups.ts';
import { CatchRoomType } from '@/data/enums.ts';
import { pay, type Stack } from '../bag.ts';
import type { Character } from '../character.ts';
import { progress } from '../progress.ts';
import { CatchCode } from './codes.ts';
import type { Room, RoomPet } from './room.ts';
import type { Seat } from './seat.ts';

/** A creature that may show up in a room. */
export interface Wild {
  id: number;
  weight: number;
  /** Of a plain ball, in ten thousandths. */
  chance: number;
  /** Of its shiny form to come instead, in ten thousandths. */
  shiny: number;
  /** Seconds until it is gone, milliseconds for a step. */
  life: number;
  interval: number;
}

/** What a catch brings besides the pet. */
export interface Caught {
  reward?: Stack[];
  /** Contest points. */
  score?: number;
  /** It can be caught by others too: so many times. */
  left?: number;
}

/** What differs between the kinds of rooms. Each adds itself to `roomKinds`. */
export interface RoomKind {
  wild(room: Room): Wild[];
  /** A code when the player may not come in. */
  refuses?(who: Character, map: number): number | undefined;
  /** Takes the ball of a throw; from the bag unless the kind says otherwise. */
  takeBall?(seat: Seat, ball: number): number;
  caught?(room: Room, seat: Seat, pet: RoomPet): Caught;
  /** Catches bring points alone: nobody takes the pets home. */
  forPoints?: boolean;
}

/** When nocturnal creatures sleep. */
const isDay = (now: number) => (({ hour }) => hour > 6 && hour < 18)({ hour: new Date(now).getHours() });
const LEVELS_PER_MAP = 100;

export const ordinary: RoomKind = {
  wild({ map, world }) {
    const day = isDay(world.now);
    return (GetNormalPetGroupTable().Get_group(getMapCfg(map)!.Group) ?? []).map((row) => ({
      id: row.Monsterid, weight: day ? row.DayProbability : row.NightProbability, chance: row.CatchProbability, shiny: row.ShinyCatchProbability, life: row.AliveTime, interval: row.MoveInterval,
    }));
  },
  /** The catch ground of a map opens when the main line reaches it. */
  refuses: (who, map) => (Math.floor(progress(who).CurBattleMaxLevelId / LEVELS_PER_MAP) < map ? CatchCode.closed : undefined),
};
export const fromBag = ({ who }: Seat, ball: number): number => pay(who, [[ball, 1]]);

export const roomKinds = new Map<number, RoomKind>([[CatchRoomType.普通捕捉, ordinary]]);
