import type { Stack } from '../character/bag.ts';
import type { Character } from '../character/character.ts';
import type { Room, RoomPet } from './room.ts';
import type { Seat } from './seat.ts';

/** A species that can appear in a room. */
export interface WildPet {
  id: number;
  weight: number;
  /** Chance to catch the pet with an ordinary ball, in ten thousandths. */
  chance: number;
  /** Chance that its shiny form appears instead, in ten thousandths. */
  shiny: number;
  /** `life`: seconds until the pet disappears. `interval`: milliseconds per step. */
  life: number;
  interval: number;
  /** If set, the pet appears in front of this x position of the players' strip. */
  near?: number;
}

/** What differs between the kinds of rooms. */
export interface RoomKind {
  getWildPets(room: Room): WildPet[];
  /** Activities that start with the room, such as random events. Each returns a function that the room calls at every step. */
  activities?: ((room: Room) => () => void)[];
  /** Returns an error code if the player may not enter, whether to catch or to watch. */
  getEntryError?(who: Character, map: number): number | undefined;
  /** Whether each map has only one room of this kind. When it is full, players have to wait. */
  isOnly?: boolean;
  /** Whether players who leave or lose the connection can return until the room closes. */
  keepsSeats?: boolean;
  onEnter?(room: Room, seat: Seat): void;
  /** Seconds until the room closes. Default: the time in the map's table row. */
  getDuration?: () => number;
  /** Called when the time is up, before the room closes. Default: all players are sent out. */
  onTimeUp?(room: Room): void;
  /** Called when the room closes, after its seats have been emptied. */
  onClose?(room: Room): void;
  /** Takes the ball for a throw. Returns success or an error code. Default: the ball comes from the player's bag. */
  takeBall?(seat: Seat, ball: number): number;
  /** Whether this ball can never catch this pet. */
  isImmune?(pet: RoomPet, ball: number): boolean;
  /** Returns the points for catching a pet. In rooms with points players don't keep the pets. */
  getPoints?(pet: RoomPet): number;
  /** Called after a catch. `instead`: items that the player gets in place of the pet. `left`: how many more times the pet can be caught. */
  onCatch?(room: Room, seat: Seat, pet: RoomPet): { instead: Stack[]; left: number } | undefined;
}
