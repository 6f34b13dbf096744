import { type Item, type Pet, type Player, typeOf } from '@proto';
import { type Backlog, keep } from '../backlog.ts';
import type { Link } from '../link.ts';
import type { World } from '../world.ts';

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
  since = 0;
  /** Of the link that has ended, for a reconnect. */
  missed: Backlog | null = null;

  constructor(readonly world: World, readonly state: CharacterState) {
    // A tower's boss once gave half a coin, which no message can carry.
    for (const item of state.items) item.Count = Math.floor(item.Count);
  }

  get id(): string {
    return this.state.player.Id;
  }
  get player(): Player {
    return this.state.player;
  }
  /** Nobody plays the neighbours: they have no account. */
  get isPlayer(): boolean {
    return !!this.state.account;
  }

  /** Sends a message without being asked. It waits for the reconnect while the line is down. */
  push(message: object): void {
    if (!typeOf(message)) throw new Error('only messages made by the schema can be sent');
    if (this.link) this.link.push(message);
    else this.missed?.add(keep(message));
  }

  /** What a module keeps for this character, made at first use and saved with it. */
  part<T extends object>(name: string, make: () => T): T {
    return (this.state.parts[name] ??= make()) as T;
  }
  /** The same for one day. The next day makes it anew, also for somebody who is away while others do him good. */
  today<T extends object>(name: string, make: () => T): T {
    const { day } = this.world, fresh = () => ({ ...make(), day });
    if (this.part(name, fresh).day !== day) delete this.state.parts[name];
    return this.part(name, fresh);
  }
}
