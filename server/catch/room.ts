import {
  CatchRandomEvent, CatchRoomPetInfo, CatchRoomSkill, S2C_EnterCatchRoom, S2C_KickCatchRoom, S2C_SyncCatchRandomEvent, S2C_SyncCatchRoomPlayerInfo, S2C_SyncUpdatePet, type ShinyPetUp, type Vertex3,
} from '@proto';
import { EFFECT_MS, Timeline, type TrackPlace } from '@/catch/room/figures/timeline.ts';
import { shinyForm } from '@/config/queries/items.ts';
import { getCatchEventInfo, getMapCfg } from '@/config/queries/catching.ts';
import type { SkillWindow } from '@/data/catch/catch-room-data.ts';
import { CatchEventType, CatchPetState } from '@/data/enums.ts';
import type { Character } from '../character/character.ts';
import type { World } from '../world.ts';
import { type Field, fieldOf } from './field.ts';
import type { RoomKind, Wild } from './kind.ts';
import { Seat } from './seat.ts';
import { shinyFactor } from './shiny.ts';
import { planWay } from './ways.ts';

const STEP_MS = 500;
/** Each player brings some more creatures, up to a crowd that a phone draws with ease. */
const PETS_PER_PLAYER = 2;
const MOST_PETS = 20;
const LONGEST_LIFE = 150;
/** Clients list creatures by their numbers: the first ones are for those whom players come for. */
const GUESTS = 10;
/** New creatures come to where a player has fewer before him, so far to both sides. */
const FEW = 3, IN_VIEW = 4;
/** A ball may hit a pet on its last units before the ground. */
const REACH = 6;

export interface RoomPet {
  info: CatchRoomPetInfo;
  wild: Wild;
  way: Timeline;
}
/** Where a pet is seen now, and for how many milliseconds it will stay there. */
export interface Spot {
  x: number;
  z: number;
  rests: number;
}

/** A catch room: who is in it, and what lives there. Clients work out from the clock where its creatures are. */
export class Room {
  readonly seats = new Map<string, Seat>();
  readonly pets = new Map<number, RoomPet>();
  events: CatchRandomEvent[] = [];
  skills: CatchRoomSkill[] = [];
  /** By players, species by species, and what that has brought about. */
  readonly caught = new Map<number, number>();
  shinyUps: ShinyPetUp[] = [];
  readonly field: Field;
  /** Second at which everybody has to leave. */
  readonly ends: number;
  /** What makes the room live, each step. */
  readonly lives: (() => void)[];
  private readonly freezes: SkillWindow[] = [];
  private lastPet = GUESTS;
  private refills = 0;
  private readonly stop: () => void;

  constructor(readonly world: World, readonly id: number, readonly map: number, readonly type: number, readonly kind: RoomKind, private readonly closed: (room: Room) => void) {
    this.field = fieldOf(map);
    this.ends = world.second + (kind.lasts?.() ?? 60 * getMapCfg(map)!.EffectiveTime);
    this.lives = (kind.lives ?? []).map((begin) => begin(this));
    this.refill(true);
    this.stop = world.every(STEP_MS, () => this.step());
  }

  // --- who is here ---

  get catchers(): Seat[] {
    return [...this.seats.values()].filter((seat) => seat.catches);
  }
  get isFull(): boolean {
    return this.catchers.length >= getMapCfg(this.map)!.RoomMaxPlayerNum;
  }
  /** Who watched and now catches has another seat: the old one goes. */
  sit(who: Character, status: number): Seat {
    const { strip } = this.field;
    this.clear(who);
    const seat = new Seat(who, status, who.link, strip.colRowToScenePosition(this.columnNear(strip.origin.x + this.world.between(3, strip.width - 4)), 0).x);
    this.seats.set(who.id, seat);
    this.kind.arrives?.(this, seat);
    this.tell(S2C_SyncCatchRoomPlayerInfo.create({ PlayerGoInOut: 0, PlayerInfo: seat.info }), seat);
    return seat;
  }
  /** The nearest cell of the strip with so much room around it that names can be read, or else what room there is. */
  columnNear(x: number, me?: Seat): number {
    const { strip } = this.field, taken = this.catchers.filter((seat) => seat !== me).map((seat) => Math.floor((seat.goal ?? seat.x) - strip.origin.x));
    const columns = Array.from({ length: strip.width - 2 }, (_, i) => i + 1), far = (column: number) => Math.abs(strip.origin.x + column + 0.5 - x);
    const free = [4, 2, 0].map((room) => columns.filter((column) => taken.every((other) => Math.abs(other - column) >= room))).find((some) => some.length)!;
    return free.reduce((best, column) => (far(column) < far(best) ? column : best));
  }
  private clear(who: Character): boolean {
    const seat = this.seats.get(who.id);
    if (!seat) return false;
    this.seats.delete(who.id);
    this.tell(S2C_SyncCatchRoomPlayerInfo.create({ PlayerGoInOut: 1, PlayerInfo: seat.info }));
    return true;
  }
  leave(who: Character): void {
    if (this.clear(who) && ![...this.seats.values()].some((other) => other.isPlayer)) this.close();
  }
  walkOut(seat: Seat): void {
    if (this.kind.keepsSeats) seat.isAway = true;
    else this.leave(seat.who);
  }
  tell(message: object, but?: Seat): void {
    for (const seat of this.seats.values()) if (seat !== but) seat.send(message);
  }

  /** All that a client needs to show the room from now on. */
  get state(): S2C_EnterCatchRoom {
    return S2C_EnterCatchRoom.create({
      Code: 1, RoomId: this.id, MapId: this.map, RoomType: this.type, NowTime: this.world.now, ExitRoomTime: this.ends, EventList: this.events, SkillList: this.skills, ShinyUpList: this.shinyUps,
      Catcher: this.catchers.map((seat) => ({ ...seat.info, BallUpList: this.raisedBalls.map((BallId) => ({ BallId, UpLevel: 1 })) })),
      Watcher: [...this.seats.values()].filter((seat) => !seat.catches).map((seat) => seat.info),
      PetList: [...this.pets.values()].map((pet) => pet.info),
    });
  }

  // --- what lives here ---

  private step(): void {
    const { now, second } = this.world;
    if (!this.kind.keepsSeats) for (const seat of this.seats.values()) if (seat.isLost(now)) this.leave(seat.who);
    if (second >= this.ends) {
      if (this.kind.over) this.kind.over(this);
      else this.tell(S2C_KickCatchRoom.create());
      return this.close();
    }
    for (const [index, { way }] of this.pets) if (this.ageOf(way) > way.length) this.pets.delete(index);
    if (second >= this.refills) this.refill();
    for (const live of this.lives) live();
  }
  close(): void {
    this.stop();
    this.seats.clear();
    this.kind.closes?.(this);
    this.closed(this);
  }

  /** New creatures take the places of those that are gone. In a new room some are at home already. */
  private refill(first = false): void {
    const { MinPetNumParam, PetUpdateTimeParam } = getMapCfg(this.map)!;
    this.refills = this.world.second + PetUpdateTimeParam;
    const missing = Math.min(MOST_PETS, MinPetNumParam + PETS_PER_PLAYER * this.catchers.length) - this.pets.size;
    const wild = this.kind.wild(this), lonely = this.lonely;
    const born = Array.from({ length: missing }, () => this.world.draw(wild, ({ weight }) => weight))
      .flatMap((one, i) => (one ? this.bear(lonely.length ? { ...one, near: lonely[i % lonely.length]!.x } : one, first ? this.world.random() * 0.6 : 0) : []));
    if (born.length && !first) this.add(born);
  }
  private get lonely(): Seat[] {
    const spots = [...this.pets.values()].flatMap((pet) => this.spotOf(pet) ?? []);
    return this.catchers.filter((seat) => seat.isPlayer && spots.filter(({ x }) => Math.abs(x - seat.x) < IN_VIEW).length < FEW);
  }
  add(pets: readonly RoomPet[]): void {
    this.tell(S2C_SyncUpdatePet.create({ PetList: pets.map(({ info }) => info) }));
  }
  /** Part of its life may lie behind it; one that has just come is seen appearing. */
  bear(wild: Wild, lived = 0, more: Partial<CatchRoomPetInfo> = {}): RoomPet {
    const { world } = this, life = 1000 * Math.min(wild.life, LONGEST_LIFE);
    const begins = Math.floor(world.now + (lived ? -lived * life : world.between(500, 3000)));
    const PetId = (world.random() * 10_000 < wild.shiny * shinyFactor(this, wild.id) && shinyForm(wild.id)) || wild.id;
    const TrackList = planWay(world, this.field, wild.interval, life, wild.near);
    const info = CatchRoomPetInfo.create({ PetIndex: ++this.lastPet, PetId, StartMoveTime: begins + EFFECT_MS, MoveInterval: wild.interval, TrackList, ...more });
    const pet = { info, wild, way: new Timeline(info) };
    this.pets.set(info.PetIndex, pet);
    return pet;
  }
  /** Whether the pet's ways lead past a place where a ball comes down. */
  isNear({ info }: RoomPet, target: { x: number; z: number }): boolean {
    return info.TrackList.some(({ Track }) => Track.some(({ X, Z }) => {
      const { x, z } = this.field.pets.colRowToScenePosition(X, Z);
      return Math.hypot(x - target.x, z - target.z) < REACH;
    }));
  }
  /** Milliseconds that a pet has lived, freezes not counted. */
  private ageOf(way: Timeline): number {
    return this.world.now - way.begin - way.frozenBy(this.freezes, this.world.now);
  }
  /** Nothing while it hides. */
  spotOf({ info, way }: RoomPet): Spot | null {
    const place: TrackPlace = { i: 0, j: 0, progress: 0, wait: 0, state: CatchPetState.preg };
    const age = this.ageOf(way);
    if (age < 0 || !way.at(age, place) || place.state !== CatchPetState.walk) return null;
    const cells = info.TrackList[place.i]!.Track.slice(place.j), [from, to = from] = cells as [Vertex3, Vertex3?];
    const moved = cells.findIndex((cell) => cell.X !== from.X || cell.Z !== from.Z);
    const steps = (moved < 0 ? cells.length : moved) - 1, part = place.progress / way.interval;
    const at = this.field.pets.colRowToScenePosition(from.X + (to.X - from.X) * part, from.Z + (to.Z - from.Z) * part);
    return { x: at.x, z: at.z - 0.5, rests: steps * way.interval - (steps ? place.progress : 0) };
  }
  /** All creatures that are there stand still; uses that overlap are one. */
  freeze(SkillId: number, ms: number): void {
    const { now } = this.world, last = this.freezes.at(-1);
    if (last && now <= last.endT) last.endT = now + ms;
    else this.freezes.push({ skillId: SkillId, starT: now, endT: now + ms });
    // Those before the oldest pet hold nobody any more.
    this.skills = [...this.skills.filter((use) => use.StarTime > now - 2000 * LONGEST_LIFE), CatchRoomSkill.create({ SkillId, StarTime: now })];
  }

  // --- what happens here ---

  happen(event: CatchRandomEvent): void {
    this.events = [...this.events.filter((other) => other.TableId !== event.TableId), event];
    this.tell(S2C_SyncCatchRandomEvent.create({ EventList: [event] }));
  }
  /** The table's rows for events of that kind that go on now. */
  eventsOf(type: number) {
    return this.events.flatMap(({ TableId }) => getCatchEventInfo(TableId) ?? []).filter((row) => row.EventType === type);
  }
  /** Balls that hold better meanwhile. */
  get raisedBalls(): number[] {
    return this.eventsOf(CatchEventType.捕捉概率up类).flatMap((row) => row.Param1);
  }
}
