import { S2C_EnterCatchRoom, S2C_SyncWaitingRoomPlayerInfo, S2C_WaitingRoom_Countdown } from '@proto';
import { getContestSetting, getMinContestants } from '@/config/queries/modes/contest.ts';
import { getMapCfg } from '@/config/queries/catching.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { CatchPlayerStatus, CatchRoomType, WaitingRoomChange } from '@/data/enums.ts';
import type { Character } from '../character/character.ts';
import { getEntryData } from './entry.ts';
import { count } from '../character/tasks.ts';
import { getBots } from '../people/people.ts';
import type { World } from '../world.ts';
import { addBot } from './bots.ts';
import { getRooms } from './rooms.ts';
import { toRoomPlayer } from './seat.ts';

/** Bots (characters that nobody plays) join until a room has this many members. The other slots are for players. */
const MAX_MEMBERS_WITH_BOTS = 5;
const COUNTDOWN_MS = 3000;
/** Seconds for which a slot is kept for a player who has lost the connection. */
const SEAT_TIMEOUT_SECONDS = 20;
/** Seconds for which bots wait for a first player, who may have seen their invitation in the chat. */
const MAX_BOT_WAIT_SECONDS = 120;

/** A room in which the players of a contest gather. Its first member is the owner and starts the contest. */
export class WaitingRoom {
  readonly members: Character[] = [];
  isCountingDown = false;
  private readonly stop: () => void;
  private nextBotTime: number;
  private readonly disconnectTimes = new Map<Character, number>();
  private ownerWaitingSince: number;

  constructor(private readonly world: World, readonly id: number, readonly map: number, private readonly onClosed: () => void) {
    this.nextBotTime = world.second + 2;
    this.ownerWaitingSince = world.second;
    this.stop = world.every(1000, () => this.step());
  }
  get isFull(): boolean {
    return this.members.length >= this.capacity;
  }
  get capacity(): number {
    return getMapCfg(this.map)!.RoomMaxPlayerNum;
  }
  private get players(): Character[] {
    return this.members.filter(({ isPlayer }) => isPlayer);
  }

  join(who: Character): void {
    if (this.isFull || this.isCountingDown || this.members.includes(who)) return;
    this.broadcast(S2C_SyncWaitingRoomPlayerInfo.create({ Status: WaitingRoomChange.joined, PlayerInfo: toRoomPlayer(who) }));
    // Restarts the owner's time, so that the first player has time to invite others.
    if (who.isPlayer && !this.players.length) this.ownerWaitingSince = this.world.second;
    this.members.push(who);
  }
  leave(who: Character): void {
    const at = this.members.indexOf(who);
    if (at < 0) return;
    // Sent before the member is removed, so that players who were removed because of a lost connection get it after the reconnect.
    this.broadcast(S2C_SyncWaitingRoomPlayerInfo.create({ Status: WaitingRoomChange.left, PlayerInfo: toRoomPlayer(who) }));
    this.members.splice(at, 1);
    if (at === 0) this.ownerWaitingSince = this.world.second;
    if (!this.players.length) this.close();
  }
  private broadcast(message: object): void {
    for (const who of this.players) who.push(message);
  }
  private close(): void {
    this.stop();
    this.onClosed();
  }

  private step(): void {
    const { world, members, disconnectTimes } = this, { second } = world;
    for (const who of this.players) {
      if (who.link) disconnectTimes.delete(who);
      else if (!disconnectTimes.has(who)) disconnectTimes.set(who, second);
      else if (!this.isCountingDown && second - disconnectTimes.get(who)! > SEAT_TIMEOUT_SECONDS) this.leave(who);
    }
    if (second >= this.nextBotTime) {
      this.nextBotTime = second + world.randomBetween(2, 4);
      const free = getBots(world).filter((who) => !members.includes(who));
      if (members.length < MAX_MEMBERS_WITH_BOTS && free.length) this.join(world.pick(free));
    }
    // A bot that owns the room starts the contest after a while.
    const patience = this.players.length ? (getContestSetting('waitingTime')[0] ?? 30) : MAX_BOT_WAIT_SECONDS;
    if (members[0] && !members[0].isPlayer && second - this.ownerWaitingSince > patience) this.start();
  }

  /** Starts the countdown. Returns false if it is already running or if there are too few members. */
  start(): boolean {
    if (this.isCountingDown || this.members.length < getMinContestants()) return false;
    this.isCountingDown = true;
    this.broadcast(S2C_WaitingRoom_Countdown.create());
    this.world.after(COUNTDOWN_MS, () => this.beginContest());
    return true;
  }
  private beginContest(): void {
    const { players } = this;
    this.close();
    if (!players.length) return;
    const room = getRooms(this.world).create(this.map, CatchRoomType.捉宠pk);
    const seats = players.map((who) => room.sit(who, CatchPlayerStatus.捕捉));
    for (const who of this.members) if (!who.isPlayer) addBot(room, who);
    for (const seat of seats) {
      count(seat.who, TaskConditionType.捕虫大会参加x次);
      seat.who.push(S2C_EnterCatchRoom.create(getEntryData(room, seat)));
    }
  }
}

/** The open waiting rooms of a world. */
class WaitingRooms {
  private readonly openRooms = new Set<WaitingRoom>();
  private lastId = 0;

  constructor(private readonly world: World) {}

  create(map: number): WaitingRoom {
    const room: WaitingRoom = new WaitingRoom(this.world, ++this.lastId, map, () => this.openRooms.delete(room));
    this.openRooms.add(room);
    return room;
  }
  /** Returns the room with this id. For id 0 returns any room of the map that players can still join. */
  find(map: number, id: number): WaitingRoom | undefined {
    return [...this.openRooms].find((room) => (id ? room.id === id : room.map === map && !room.isFull && !room.isCountingDown));
  }
  findByMember(who: Character): WaitingRoom | undefined {
    return [...this.openRooms].find((room) => room.members.includes(who));
  }
}
const all = new WeakMap<World, WaitingRooms>();
export function getWaitingRooms(world: World): WaitingRooms {
  let mine = all.get(world);
  if (!mine) all.set(world, (mine = new WaitingRooms(world)));
  return mine;
}
