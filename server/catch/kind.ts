import type { Stack } from '../character/bag.ts';
import type { Character } from '../character/character.ts';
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
  /** Comes up before this place of the strip. */
  near?: number;
}

/** What differs between the kinds of rooms. */
export interface RoomKind {
  wild(room: Room): Wild[];
  /** What goes on in a room from its beginning: each gives a function for the steps that follow. */
  lives?: ((room: Room) => () => void)[];
  /** A code when the player may not come in to catch or watch. */
  refuses?(who: Character, map: number): number | undefined;
  /** There is one room of the kind on each map, and who doesn't fit in has to wait. */
  isOnly?: boolean;
  /** Who walks out or is cut off can come back until the end. */
  keepsSeats?: boolean;
  arrives?(room: Room, seat: Seat): void;
  /** Seconds until the end; the map's time unless the kind says otherwise. */
  lasts?: () => number;
  /** Says good-bye before the room closes; without it everybody is sent out. */
  over?(room: Room): void;
  /** Everybody has gone. */
  closes?(room: Room): void;
  /** Takes the ball of a throw; from the bag unless the kind says otherwise. */
  takeBall?(seat: Seat, ball: number): number;
  /** Throws of that ball never hold that pet. */
  holdsNever?(pet: RoomPet, ball: number): boolean;
  /** What a catch is worth. Where there are points, nobody takes pets home. */
  points?(pet: RoomPet): number;
  /** Something in place of the pet, which others can catch too: so many times. */
  caught?(room: Room, seat: Seat, pet: RoomPet): { instead: Stack[]; left: number } | undefined;
}
