import { S2C_SyncGameTime } from '@proto';
import { Character, type CharacterState } from './character/character.ts';
import type { Link } from './link.ts';
import type { Commands, Module } from './module.ts';
import { Store } from './store.ts';

export interface Account {
  name: string;
  /** The newest is the last; older ones stay valid for a while on other devices. */
  tokens: string[];
  lastServer: number;
  /** Character by game server. */
  characters: Record<number, string>;
}

interface WorldState {
  accounts: Account[];
  characters: Record<string, CharacterState>;
  /** Last number given out, for players, pets and items alike. */
  lastId: number;
  /** Milliseconds by which the world is ahead of the clock. */
  ahead: number;
  /** The review edition is shown to everybody. */
  review: boolean;
  /** What modules keep for the whole world. */
  parts: Record<string, unknown>;
}

interface WorldOptions {
  folder: string;
  clock: () => number;
  random: () => number;
  /** Players may give operator commands, as the debug console does. */
  debug: boolean;
  guide?: boolean;
}

interface Task {
  due: number;
  run: () => void;
  gone: boolean;
}

const DAY_MS = 86_400_000;
/** Of an operator's numbers, and of the seconds that messages carry. */
const LARGEST = 2 ** 31 - 1;

/** Everything that lives: the saved state, the clock, chance, and who is playing. */
export class World {
  readonly store: Store<WorldState>;
  readonly online = new Map<string, Character>();
  modules: Module[] = [];
  commands: Commands = {};
  /** The latest requests that weren't granted, and why: for tests that wonder. */
  refused: string[] = [];
  private readonly characters = new Map<string, Character>();
  private tasks: Task[] = [];
  private ticked = 0;
  private today: number;

  constructor(readonly options: WorldOptions) {
    const empty = (): WorldState => ({ accounts: [], characters: {}, lastId: 100_000, ahead: 0, review: false, parts: {} });
    this.store = new Store(options.folder, 'world', empty);
    this.today = this.day;
  }

  /** Milliseconds. */
  get now(): number {
    return this.options.clock() + this.state.ahead;
  }
  get second(): number {
    return Math.floor(this.now / 1000);
  }
  /** Days change at the server's local midnight. */
  get day(): number {
    return Math.floor((this.now - new Date(this.now).getTimezoneOffset() * 60_000) / DAY_MS);
  }
  /** The second at which a day begins: tomorrow, or so many days from today. */
  midnight(days = 1): number {
    // By the calendar: where clocks change with the season, some days are an hour longer or shorter.
    return new Date(this.now).setHours(24 * days, 0, 0, 0) / 1000;
  }
  /** Weeks begin on Mondays; the first of all was day 4. */
  get week(): number {
    return Math.floor((this.day - 4) / 7);
  }
  /** The second at which the next week begins. */
  get nextWeek(): number {
    return this.midnight(7 * (this.week + 1) + 4 - this.day);
  }
  /** Whether that second was less than so many seconds ago. One that is still to come was not: the clock has been set back since. */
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
  between(low: number, high: number): number {
    return low + Math.floor(this.random() * (high - low + 1));
  }
  /** One of a list that is never empty. */
  pick<T>(list: readonly T[]): T {
    if (!list.length) throw new RangeError('there is nothing to pick from');
    return list[Math.floor(this.random() * list.length)]!;
  }
  /** By weight, or each alike; nothing of an empty list or when all weights are 0. */
  draw<T>(list: readonly T[], weight: (one: T) => number = () => 1): T | undefined {
    let left = this.random() * list.reduce((sum, one) => sum + weight(one), 0);
    return list.find((one) => (left -= weight(one)) < 0);
  }

  newId(): string {
    return String(++this.state.lastId);
  }

  /** What a module keeps for the whole world, made at first use and saved with it. */
  part<T extends object>(name: string, make: () => T): T {
    return (this.state.parts[name] ??= make()) as T;
  }

  /** All characters, the neighbours whom nobody plays among them. */
  get everybody(): Character[] {
    return Object.keys(this.state.characters).map((id) => this.character(id)!);
  }
  /** Those who have an account, playing or not. */
  get players(): Character[] {
    return this.everybody.filter(({ isPlayer }) => isPlayer);
  }
  /** A character of this world, playing or not. */
  character(id: string): Character | null {
    const known = this.characters.get(id);
    if (known || !Object.hasOwn(this.state.characters, id)) return known ?? null;
    const character = new Character(this, this.state.characters[id]!);
    this.characters.set(id, character);
    return character;
  }

  /** Runs once after `ms` of the world's time. The result takes it back. */
  after(ms: number, run: () => void): () => void {
    const task: Task = { due: this.now + ms, run, gone: false };
    this.tasks.push(task);
    return () => void (task.gone = true);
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

  /** Runs what is due; the server calls it many times a second, tests after they moved the clock. */
  tick(): void {
    // A clock that is set back must not hold them up.
    const back = Math.max(0, this.ticked - this.now);
    if (back) for (const task of this.tasks) task.due -= back;
    this.ticked = this.now;
    const due = this.tasks.filter((t) => t.due <= this.now).sort((a, b) => a.due - b.due);
    if (due.length) this.tasks = this.tasks.filter((t) => !due.includes(t) && !t.gone);
    for (const task of due) {
      if (!task.gone) attempt('a task of the world', task.run);
    }
    if (this.day === this.today) return;
    this.today = this.day;
    for (const character of this.online.values()) this.greetDay(character);
    // Who hasn't played since the day before yesterday logs in anew: what waits for a reconnect of everybody who was ever here would fill the memory.
    for (const character of this.characters.values()) if (character.state.day < this.day - 1) character.missed = null;
  }

  /** Moves the clock ahead and lets everything happen that falls into that time. */
  jump(seconds: number): void {
    if (!(seconds > 0)) throw new RangeError('time goes only forward');
    if (this.second + seconds > LARGEST) throw new RangeError('so far no clock goes');
    this.state.ahead += Math.round(seconds * 1000);
    this.store.changed();
    // First: whatever the jump brings is told with the new time.
    for (const { link } of this.online.values()) link?.send(S2C_SyncGameTime.create({ Code: 1, GameTime: this.now }));
    this.tick();
  }

  /** An operator's command from a player. Without the debug commands only reviewers have one: the client gives them their first pet and balls. */
  command(me: Character, name: string, ...args: (string | number)[]): void {
    if (!this.options.debug && !(this.state.review && name === 'give')) return console.error(`server: refused the command ${name}`);
    attempt(`command ${name}`, () => this.run(name, me, args));
  }
  run(name: string, me: Character, args: readonly (string | number)[]): void {
    if (!Object.hasOwn(this.commands, name)) throw new Error('there is no such command');
    if (args.some((value) => Math.abs(Number(value)) > LARGEST)) throw new RangeError(`numbers go up to ${LARGEST}`);
    this.commands[name]!(me, ...args);
  }

  /** Lets modules reset what counts by day, once a day for each character. */
  greetDay(character: Character): void {
    if (character.state.day === this.day) return;
    character.state.day = this.day;
    for (const m of this.modules) attempt('a new day', () => m.newDay?.(character));
    this.store.changed();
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
    this.store.changed();
  }
}

/** One failing module must not take the server with it. */
export function attempt<T>(what: string, run: () => T): T | undefined {
  try {
    return run();
  } catch (error) {
    console.error(`server: ${what} failed`, error);
    return undefined;
  }
}
