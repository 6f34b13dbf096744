import { type Item, type Pet, type Player, typeOf } from '@proto';
import { type Backlog, encodeMessage } from '../backlog.ts';
import type { Link } from '../link.ts';
import type { World } from '../world.ts';

export interface CharacterState {
  player: Player;
  account: string;
  pets: Pet[];
  items: Item[];
  /** The player's variables of three kinds: `numbers`, `lists` and `pairs`. Key: variable id. */
  numbers: Record<number, number>;
  lists: Record<number, number[]>;
  pairs: Record<number, Record<number, number>>;
  /** The last day on which the daily counts were reset. */
  day: number;
  /** What modules save for this character. Key: name given to `getSaved`. */
  parts: Record<string, unknown>;
}

/** One player character; `link` is set while somebody plays it. */
export class Character {
  link: Link | null = null;
  /** Server time in seconds when the player came online. */
  since = 0;
  /** While the player is offline: the messages to send again after a reconnect. */
  missed: Backlog | null = null;

  constructor(readonly world: World, readonly state: CharacterState) {
    // Older saves may contain half coins, which messages can't carry.
    for (const item of state.items) item.Count = Math.floor(item.Count);
  }

  get id(): string {
    return this.state.player.Id;
  }
  get player(): Player {
    return this.state.player;
  }
  /** False for bots: characters that nobody plays. They have no account. */
  get isPlayer(): boolean {
    return !!this.state.account;
  }

  /** Sends a message to the player. While the connection is down, it is kept for the reconnect. */
  push(message: object): void {
    if (!typeOf(message)) throw new Error('only messages made by the schema can be sent');
    if (this.link) this.link.push(message);
    else this.missed?.add(encodeMessage(message));
  }

  /** Returns what a module saves for this character. `make` creates it at first use. */
  getSaved<T extends object>(name: string, make: () => T): T {
    return (this.state.parts[name] ??= make()) as T;
  }
  /** Like `getSaved`, but the data is replaced by new data each day, even if the player is offline while other players change it. */
  getSavedToday<T extends object>(name: string, make: () => T): T {
    const { day } = this.world, fresh = () => ({ ...make(), day });
    if (this.getSaved(name, fresh).day !== day) delete this.state.parts[name];
    return this.getSaved(name, fresh);
  }
}
