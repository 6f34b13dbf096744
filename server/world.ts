import { S2C_SyncGameTime } from '@proto';
import { Character, type CharacterState } from './character/character.ts';
import type { Link } from './link.ts';
import type { Commands, Module } from './module.ts';
import { Store } from './store.ts';

export interface Account {
  name: string;
  /** Tokens of the latest logins, the newest last. The older ones keep other devices logged in. */
  tokens: string[];
  lastServer: number;
  /** Key: game server. Value: character id. */
  characters: Record<number, string>;
}

interface WorldState {
  accounts: Account[];
  characters: Record<string, CharacterState>;
  /** The last id that was given to a player, a pet or an item. */
  lastId: number;
  /** Milliseconds by which the world is ahead of the clock. */
  ahead: number;
  /** Whether clients show the review edition, which the app stores' reviewers see. */
  review: boolean;
  /** What modules save for the whole world. Key: name given to `getSaved`. */
  parts: Record<string, unknown>;
}

interface WorldOptions {
  folder: string;
  clock: () => number;
  random: () => number;
  /** Whether players may send operator commands, as the client's debug console does. */
  debug: boolean;
  guide?: boolean;
}

interface Task {
  due: number;
  run: () => void;
  isCancelled: boolean;
}

const DAY_MS = 86_400_000;
/** Largest number in operator commands, and largest time in seconds that messages can carry. */
const MAX_INT32 = 2 ** 31 - 1;

/** The running world: saved state, clock, random numbers, and the players who are online. */
export class World {
  readonly store: Store<WorldState>;
  readonly online = new Map<string, Character>();
  modules: Module[] = [];
  commands: Commands = {};
  /** The latest refused requests with their error codes. Tests show them when something goes wrong. */
  recentRefusals: string[] = [];
  private readonly characters = new Map<string, Character>();
  private tasks: Task[] = [];
  private lastTickTime = 0;
  private lastDay: number;

  constructor(readonly options: WorldOptions) {
    const empty = (): WorldState => ({ accounts: [], characters: {}, lastId: 100_000, ahead: 0, review: false, parts: {} });
    this.store = new Store(options.folder, 'world', empty);
    this.lastDay = this.day;
  }

  /** The world's time in milliseconds. */
  get now(): number {
    return this.options.clock() + this.state.ahead;
  }
  get second(): number {
    return Math.floor(this.now / 1000);
  }
  /** Number of the current day. Days change at the server's local midnight. */
  get day(): number {
    return Math.floor((this.now - new Date(this.now).getTimezoneOffset() * 60_000) / DAY_MS);
  }
  /** Returns the server time in seconds when the day `days` from today begins. */
  getMidnight(days = 1): number {
    // Uses the calendar, because days on which daylight saving time begins or ends are an hour shorter or longer.
    return new Date(this.now).setHours(24 * days, 0, 0, 0) / 1000;
  }
  /** Number of the current week. Weeks begin on Mondays; the first Monday was day 4. */
  get week(): number {
    return Math.floor((this.day - 4) / 7);
  }
  /** Server time in seconds when the next week begins. */
  get nextWeekStart(): number {
    return this.getMidnight(7 * (this.week + 1) + 4 - this.day);
  }
  /** Whether `since` was less than `seconds` ago. False if it lies in the future because the clock has been set back. */
  isWithin(seconds: number, since: number): boolean {
    return since <= this.second && this.second - since < seconds;
  }
  get state(): WorldState {
    return this.store.data;
  }

  random(): number {
    return this.options.random();
  }
  /** A whole number from `low` to `high`, both included. */
  randomBetween(low: number, high: number): number {
    return low + Math.floor(this.random() * (high - low + 1));
  }
  /** Returns a random entry of a list that must not be empty. */
  pick<T>(list: readonly T[]): T {
    if (!list.length) throw new RangeError('pick() needs a list with at least one entry');
    return list[Math.floor(this.random() * list.length)]!;
  }
  /** Returns a random entry, by weight if weights are given. Undefined if the list is empty or all weights are 0. */
  draw<T>(list: readonly T[], weight: (one: T) => number = () => 1): T | undefined {
    let left = this.random() * list.reduce((sum, one) => sum + weight(one), 0);
    return list.find((one) => (left -= weight(one)) < 0);
  }

  newId(): string {
    return String(++this.state.lastId);
  }

  /** Returns what a module saves for the whole world. `make` creates it at first use. */
  getSaved<T extends object>(name: string, make: () => T): T {
    return (this.state.parts[name] ??= make()) as T;
  }

  /** All characters, including the bots, which nobody plays. */
  get allCharacters(): Character[] {
    return Object.keys(this.state.characters).map((id) => this.character(id)!);
  }
  /** All characters that have an account, online or not. */
  get players(): Character[] {
    return this.allCharacters.filter(({ isPlayer }) => isPlayer);
  }
  /** Returns a character, online or not. */
  character(id: string): Character | null {
    const known = this.characters.get(id);
    if (known || !Object.hasOwn(this.state.characters, id)) return known ?? null;
    const character = new Character(this, this.state.characters[id]!);
    this.characters.set(id, character);
    return character;
  }

  /** Calls `run` once, after `ms` of the world's time. Returns a function that cancels it. */
  after(ms: number, run: () => void): () => void {
    const task: Task = { due: this.now + ms, run, isCancelled: false };
    this.tasks.push(task);
    return () => void (task.isCancelled = true);
  }

  every(ms: number, run: () => void): () => void {
    let stop = () => {};
    const again = () => {
      stop = this.after(ms, again);
      run();
    };
    stop = this.after(ms, again);
    return () => stop();
  }

  /** Runs all tasks that are due. The server calls this many times a second, `jump` after it has moved the clock. */
  tick(): void {
    // When the clock is set back, tasks must not wait longer because of it.
    const back = Math.max(0, this.lastTickTime - this.now);
    if (back) for (const task of this.tasks) task.due -= back;
    this.lastTickTime = this.now;
    const due = this.tasks.filter((t) => t.due <= this.now).sort((a, b) => a.due - b.due);
    if (due.length) this.tasks = this.tasks.filter((t) => !due.includes(t) && !t.isCancelled);
    for (const task of due) {
      if (!task.isCancelled) attempt('a scheduled task', task.run);
    }
    if (this.day === this.lastDay) return;
    this.lastDay = this.day;
    for (const character of this.online.values()) this.startNewDay(character);
    // Drops the messages kept for players who haven't been online since the day before yesterday, because they would fill the memory.
    // These players have to log in anew.
    for (const character of this.characters.values()) if (character.state.day < this.day - 1) character.missed = null;
  }

  /** Moves the clock ahead and runs everything that is due by then. */
  jump(seconds: number): void {
    if (!(seconds > 0)) throw new RangeError('the clock can only be moved ahead');
    if (this.second + seconds > MAX_INT32) throw new RangeError("the clock can't go beyond the year 2038");
    this.state.ahead += Math.round(seconds * 1000);
    this.store.scheduleSave();
    // Sent first, so that clients know the new time when they receive the messages that the jump causes.
    for (const { link } of this.online.values()) link?.send(S2C_SyncGameTime.create({ Code: 1, GameTime: this.now }));
    this.tick();
  }

  /**
   * Runs an operator command that a player has sent. Without `debug` only `give` in the review edition is allowed: its client gives players
   * their first pet and balls this way.
   */
  command(me: Character, name: string, ...args: (string | number)[]): void {
    if (!this.options.debug && !(this.state.review && name === 'give')) return console.error(`server: refused the command ${name}`);
    attempt(`command ${name}`, () => this.run(name, me, args));
  }
  run(name: string, me: Character, args: readonly (string | number)[]): void {
    if (!Object.hasOwn(this.commands, name)) throw new Error(`there is no command "${name}"; there are: ${Object.keys(this.commands).join(', ')}`);
    if (args.some((value) => Math.abs(Number(value)) > MAX_INT32)) throw new RangeError(`numbers go up to ${MAX_INT32}`);
    this.commands[name]!(me, ...args);
  }

  /** Calls `newDay` of all modules for this character, at most once a day. */
  startNewDay(character: Character): void {
    if (character.state.day === this.day) return;
    character.state.day = this.day;
    for (const m of this.modules) attempt('the start of a new day', () => m.newDay?.(character));
    this.store.scheduleSave();
  }

  enter(character: Character, link: Link): void {
    Object.assign(character, { link, since: this.second, missed: null });
    this.online.set(character.id, character);
  }

  leave(character: Character, link: Link): void {
    if (character.link !== link) return;
    character.link = null;
    character.missed = link.backlog;
    this.online.delete(character.id);
    character.state.player.OnlineTime += this.second - character.since;
    this.store.scheduleSave();
  }
}

/** Runs a function and logs its errors, so that one failing module doesn't stop the server. */
export function attempt<T>(what: string, run: () => T): T | undefined {
  try {
    return run();
  } catch (error) {
    console.error(`server: ${what} failed`, error);
    return undefined;
  }
}
