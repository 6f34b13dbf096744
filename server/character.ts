import { type Item, type Pet, type Player, typeOf } from '@proto';
import type { Link } from './link.ts';
import type { World } from './world.ts';

export interface CharacterState {
  player: Player;
  account: string;
  pets: Pet[];
  items: Item[];
  /** Player variables by their three kinds. */
  numbers: Record<number, number>;
  lists: Record<number, number[]>;
  pairs: Record<number, Record<number, number>>;
  /** The last day on which the daily counts were reset. */
  day: number;
  /** What modules keep for this character. */
  parts: Record<string, unknown>;
}

/** One player character; `link` is set while somebody plays it. */
export class Character {
  link: Link | null = null;
  /** Server second at which this stay began. */
  readonly since: number;

  constructor(readonly world: World, readonly state: CharacterState) {
    this.since = world.second;
  }

  get id(): string {
    return this.state.player.Id;
  }
  get player(): Player {
    return this.state.player;
  }

  /** Sends a message without being asked. Nothing happens while nobody plays. */
  push(message: object): void {
    if (!typeOf(message)) throw new Error('only messages made by the schema can be sent');
    this.link?.send(message);
  }

  /** What a module keeps for this character, made at first use and saved with it. */
  part<T extends object>(name: string, make: () => T): T {
    return (this.state.parts[name] ??= make()) as T;
  }
}
