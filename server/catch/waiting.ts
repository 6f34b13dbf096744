import { S2C_EnterCatchRoom, S2C_SyncWaitingRoomPlayerInfo, S2C_WaitingRoom_Countdown } from '@proto';
import { contestSetting, fewestContestants } from '@/config/queries/modes/contest.ts';
import { getMapCfg } from '@/config/queries/catching.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { CatchPlayerStatus, CatchRoomType, WaitingRoomNews } from '@/data/enums.ts';
import type { Character } from '../character/character.ts';
import { entry } from './entry.ts';
import { count } from '../character/tasks.ts';
import { neighbours } from '../people/people.ts';
import type { World } from '../world.ts';
import { bring } from './company.ts';
import { rooms } from './rooms.ts';
import { roomPlayer } from './seat.ts';

/** Bots (characters that nobody plays) join until a room has this many members. The other slots are for players. */
const COMPANY = 5;
const COUNTDOWN_MS = 3000;
/** Seconds for which a slot is kept for a player who has lost the connection. */
const KEPT_S = 20;
/** Seconds for which bots wait for a first player, who may have seen their invitation in the chat. */
const PATIENCE_S = 120;

/** A room in which the players of a contest gather. Its first member is the owner and starts the contest. */
export class WaitingRoom {
  readonly members: Character[] = [];
  isCounting = false;
  private readonly stop: () => void;
  private nextGuest: number;
  private readonly cut = new Map<Character, number>();
  private ownerSince: number;

  constructor(private readonly world: World, readonly id: number, readonly map: number, private readonly closed: () => void) {
    this.nextGuest = world.second + 2;
    this.ownerSince = world.second;
    this.stop = world.every(1000, () => this.step());
  }
  get isFull(): boolean {
    return this.members.length >= this.places;
  }
  get places(): number {
    return getMapCfg(this.map)!.RoomMaxPlayerNum;
  }
  private get players(): Character[] {
    return this.members.filter(({ isPlayer }) => isPlayer);
  }

  join(who: Character): void {
    if (this.isFull || this.isCounting || this.members.includes(who)) return;
    this.tell(S2C_SyncWaitingRoomPlayerInfo.create({ Status: WaitingRoomNews.joined, PlayerInfo: roomPlayer(who) }));
    // Restarts the owner's time, so that the first player has time to invite others.
    if (who.isPlayer && !this.players.length) this.ownerSince = this.world.second;
    this.members.push(who);
  }
  leave(who: Character): void {
    const at = this.members.indexOf(who);
    if (at < 0) return;
    // Sent before the member is removed, so that players who were removed because of a lost connection get it after the reconnect.
    this.tell(S2C_SyncWaitingRoomPlayerInfo.create({ Status: WaitingRoomNews.left, PlayerInfo: roomPlayer(who) }));
    this.members.splice(at, 1);
    if (at === 0) this.ownerSince = this.world.second;
    if (!this.players.length) this.close();
  }
  private tell(message: object): void {
    for (const who of this.players) who.push(message);
  }
  private close(): void {
    this.stop();
    this.closed();
  }

  private step(): void {
    const { world, members, cut } = this, { second } = world;
    for (const who of this.players) {
      if (who.link) cut.delete(who);
      else if (!cut.has(who)) cut.set(who, second);
      else if (!this.isCounting && second - cut.get(who)! > KEPT_S) this.leave(who);
    }
    if (second >= this.nextGuest) {
      this.nextGuest = second + world.between(2, 4);
      const free = neighbours(world).filter((who) => !members.includes(who));
      if (members.length < COMPANY && free.length) this.join(world.pick(free));
    }
    // A bot that owns the room starts the contest after a while.
    const patience = this.players.length ? (contestSetting('waitingTime')[0] ?? 30) : PATIENCE_S;
    if (members[0] && !members[0].isPlayer && second - this.ownerSince > patience) this.start();
  }

  /** Starts the countdown. Returns false if it is already running or if there are too few members. */
  start(): boolean {
    if (this.isCounting || this.members.length < fewestContestants()) return false;
    this.isCounting = true;
    this.tell(S2C_WaitingRoom_Countdown.create());
    this.world.after(COUNTDOWN_MS, () => this.begin());
    return true;
  }
  private begin(): void {
    const { players } = this;
    this.close();
    if (!players.length) return;
    const room = rooms(this.world).create(this.map, CatchRoomType.捉宠pk);
    const seats = players.map((who) => room.sit(who, CatchPlayerStatus.捕捉));
    for (const who of this.members) if (!who.isPlayer) bring(room, who);
    for (const seat of seats) {
      count(seat.who, TaskConditionType.捕虫大会参加x次);
      seat.who.push(S2C_EnterCatchRoom.create(entry(room, seat)));
    }
  }
}

/** The open waiting rooms of a world. */
class WaitingRooms {
  private readonly open = new Set<WaitingRoom>();
  private lastId = 0;

  constructor(private readonly world: World) {}

  create(map: number): WaitingRoom {
    const room: WaitingRoom = new WaitingRoom(this.world, ++this.lastId, map, () => this.open.delete(room));
    this.open.add(room);
    return room;
  }
  /** Returns the room with this id. For id 0 returns any room of the map that players can still join. */
  find(map: number, id: number): WaitingRoom | undefined {
    return [...this.open].find((room) => (id ? room.id === id : room.map === map && !room.isFull && !room.isCounting));
  }
  of(who: Character): WaitingRoom | undefined {
    return [...this.open].find((room) => room.members.includes(who));
  }
}
const all = new WeakMap<World, WaitingRooms>();
export function waitingRooms(world: World): WaitingRooms {
  let mine = all.get(world);
  if (!mine) all.set(world, (mine = new WaitingRooms(world)));
  return mine;
}
