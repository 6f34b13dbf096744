import {
  CatchRandomEvent, CatchRoomPetInfo, CatchRoomSkill, S2C_EnterCatchRoom, S2C_KickCatchRoom, S2C_SyncCatchRandomEvent, S2C_SyncCatchRoomPlayerInfo, S2C_SyncUpdatePet, type ShinyPetUp, type Vertex3,
} from '@proto';
import { STANDING_MS, Timeline, type TrackPosition } from '@/catch/room/figures/timeline.ts';
import { getShinyForm } from '@/config/queries/items.ts';
import { getCatchEventInfo, getMapCfg } from '@/config/queries/catching.ts';
import type { SkillPeriod } from '@/data/catch/catch-room-data.ts';
import { CatchEventType, CatchPetState } from '@/data/enums.ts';
import type { Character } from '../character/character.ts';
import type { World } from '../world.ts';
import { type CatchField, fieldOf } from './field.ts';
import type { RoomKind, WildPet } from './kind.ts';
import { planTracks } from './pet-tracks.ts';
import { Seat } from './seat.ts';
import { shinyFactor } from './shiny.ts';

const STEP_MS = 500;
/** More pets appear for each player, up to a total that phones can draw smoothly. */
const PETS_PER_PLAYER = 2;
const MAX_PETS = 20;
const MAX_LIFE_SECONDS = 150;
/** Pet numbers up to this one are reserved for special pets, such as legendary ones, because clients list pets in the order of their numbers. */
const RESERVED_PET_NUMBERS = 10;
/** New pets appear near players who have fewer than `MIN_PETS_IN_VIEW` pets within `VIEW_DISTANCE` units to either side. */
const MIN_PETS_IN_VIEW = 3, VIEW_DISTANCE = 4;
/** Largest distance from a ball's target to the track of the pet that it hits: the ball may hit a pet shortly before it comes down. */
const MAX_HIT_DISTANCE = 6;

export interface RoomPet {
  info: CatchRoomPetInfo;
  wild: WildPet;
  way: Timeline;
}
/** Where a pet is seen now, and for how many milliseconds it will stay there. */
export interface PetPosition {
  x: number;
  z: number;
  rests: number;
}

/** A catch room with its players and pets. Clients calculate from the clock where each pet is on its track. */
export class Room {
  readonly seats = new Map<string, Seat>();
  readonly pets = new Map<number, RoomPet>();
  events: CatchRandomEvent[] = [];
  skills: CatchRoomSkill[] = [];
  /**
   * `catchCounts`: number of pets that players have caught here. Key: species.
   * `shinyUps`: species that appear more often in their shiny form, because players have caught many of them.
   */
  readonly catchCounts = new Map<number, number>();
  shinyUps: ShinyPetUp[] = [];
  readonly field: CatchField;
  /** Server time in seconds when the room closes. */
  readonly endTime: number;
  /** Functions that are called at each step of the room. */
  readonly stepHandlers: (() => void)[];
  private readonly freezePeriods: SkillPeriod[] = [];
  private lastPetIndex = RESERVED_PET_NUMBERS;
  private nextRefillTime = 0;
  private readonly stop: () => void;

  constructor(readonly world: World, readonly id: number, readonly map: number, readonly type: number, readonly kind: RoomKind, private readonly onClosed: (room: Room) => void) {
    this.field = fieldOf(map);
    this.endTime = world.second + (kind.getDuration?.() ?? 60 * getMapCfg(map)!.EffectiveTime);
    this.stepHandlers = (kind.activities ?? []).map((begin) => begin(this));
    this.refill(true);
    this.stop = world.every(STEP_MS, () => this.step());
  }

  // --- who is here ---

  get catchers(): Seat[] {
    return [...this.seats.values()].filter((seat) => seat.isCatching);
  }
  get isFull(): boolean {
    return this.catchers.length >= getMapCfg(this.map)!.RoomMaxPlayerNum;
  }
  /** Gives a character a new seat. An old one is removed, for example when a watcher starts to catch. */
  sit(who: Character, status: number): Seat {
    const { strip } = this.field;
    this.removeSeat(who);
    const seat = new Seat(who, status, who.link, strip.colRowToScenePosition(this.findFreeColumn(strip.origin.x + this.world.randomBetween(3, strip.width - 4)), 0).x);
    this.seats.set(who.id, seat);
    this.kind.onEnter?.(this, seat);
    this.broadcast(S2C_SyncCatchRoomPlayerInfo.create({ PlayerGoInOut: 0, PlayerInfo: seat.info }), seat);
    return seat;
  }
  /** Returns the nearest column with enough distance to other players that names stay readable. If there is none, a smaller distance is enough. */
  findFreeColumn(x: number, me?: Seat): number {
    const { strip } = this.field, taken = this.catchers.filter((seat) => seat !== me).map((seat) => Math.floor((seat.targetX ?? seat.x) - strip.origin.x));
    const columns = Array.from({ length: strip.width - 2 }, (_, i) => i + 1), far = (column: number) => Math.abs(strip.origin.x + column + 0.5 - x);
    const free = [4, 2, 0].map((room) => columns.filter((column) => taken.every((other) => Math.abs(other - column) >= room))).find((some) => some.length)!;
    return free.reduce((best, column) => (far(column) < far(best) ? column : best));
  }
  private removeSeat(who: Character): boolean {
    const seat = this.seats.get(who.id);
    if (!seat) return false;
    this.seats.delete(who.id);
    this.broadcast(S2C_SyncCatchRoomPlayerInfo.create({ PlayerGoInOut: 1, PlayerInfo: seat.info }));
    return true;
  }
  leave(who: Character): void {
    if (this.removeSeat(who) && ![...this.seats.values()].some((other) => other.isPlayer)) this.close();
  }
  walkOut(seat: Seat): void {
    if (this.kind.keepsSeats) seat.isAway = true;
    else this.leave(seat.who);
  }
  broadcast(message: object, but?: Seat): void {
    for (const seat of this.seats.values()) if (seat !== but) seat.send(message);
  }

  /** All that a client needs to show the room from now on. */
  get state(): S2C_EnterCatchRoom {
    return S2C_EnterCatchRoom.create({
      Code: 1, RoomId: this.id, MapId: this.map, RoomType: this.type, NowTime: this.world.now, ExitRoomTime: this.endTime, EventList: this.events, SkillList: this.skills, ShinyUpList: this.shinyUps,
      Catcher: this.catchers.map((seat) => ({ ...seat.info, BallUpList: this.boostedBalls.map((BallId) => ({ BallId, UpLevel: 1 })) })),
      Watcher: [...this.seats.values()].filter((seat) => !seat.isCatching).map((seat) => seat.info),
      PetList: [...this.pets.values()].map((pet) => pet.info),
    });
  }

  // --- what lives here ---

  private step(): void {
    const { now, second } = this.world;
    if (!this.kind.keepsSeats) for (const seat of this.seats.values()) if (seat.checkTimeout(now)) this.leave(seat.who);
    if (second >= this.endTime) {
      if (this.kind.onTimeUp) this.kind.onTimeUp(this);
      else this.broadcast(S2C_KickCatchRoom.create());
      return this.close();
    }
    for (const [index, { way }] of this.pets) if (this.ageOf(way) > way.length) this.pets.delete(index);
    if (second >= this.nextRefillTime) this.refill();
    for (const live of this.stepHandlers) live();
  }
  close(): void {
    this.stop();
    this.seats.clear();
    this.kind.onClose?.(this);
    this.onClosed(this);
  }

  /** Replaces the pets that are gone. In a new room some pets have already been there for a while. */
  private refill(first = false): void {
    const { MinPetNumParam, PetUpdateTimeParam } = getMapCfg(this.map)!;
    this.nextRefillTime = this.world.second + PetUpdateTimeParam;
    const missing = Math.min(MAX_PETS, MinPetNumParam + PETS_PER_PLAYER * this.catchers.length) - this.pets.size;
    const wild = this.kind.getWildPets(this), lonely = this.lonelyPlayers;
    const newPets = Array.from({ length: missing }, () => this.world.draw(wild, ({ weight }) => weight))
      .flatMap((one, i) => (one ? this.spawnPet(lonely.length ? { ...one, near: lonely[i % lonely.length]!.x } : one, first ? this.world.random() * 0.6 : 0) : []));
    if (newPets.length && !first) this.announcePets(newPets);
  }
  private get lonelyPlayers(): Seat[] {
    const spots = [...this.pets.values()].flatMap((pet) => this.getPetPosition(pet) ?? []);
    return this.catchers.filter((seat) => seat.isPlayer && spots.filter(({ x }) => Math.abs(x - seat.x) < VIEW_DISTANCE).length < MIN_PETS_IN_VIEW);
  }
  announcePets(pets: readonly RoomPet[]): void {
    this.broadcast(S2C_SyncUpdatePet.create({ PetList: pets.map(({ info }) => info) }));
  }
  /** Creates a pet. `lived`: part of its life that has already passed, from 0 to 1. If this is 0, players see the pet appear. */
  spawnPet(wild: WildPet, lived = 0, more: Partial<CatchRoomPetInfo> = {}): RoomPet {
    const { world } = this, life = 1000 * Math.min(wild.life, MAX_LIFE_SECONDS);
    const begins = Math.floor(world.now + (lived ? -lived * life : world.randomBetween(500, 3000)));
    const PetId = (world.random() * 10_000 < wild.shiny * shinyFactor(this, wild.id) && getShinyForm(wild.id)) || wild.id;
    const TrackList = planTracks(world, this.field, wild.interval, life, wild.near);
    const info = CatchRoomPetInfo.create({ PetIndex: ++this.lastPetIndex, PetId, StartMoveTime: begins + STANDING_MS, MoveInterval: wild.interval, TrackList, ...more });
    const pet = { info, wild, way: new Timeline(info) };
    this.pets.set(info.PetIndex, pet);
    return pet;
  }
  /** Whether the pet's track passes near the place where a ball comes down. */
  isTrackNear({ info }: RoomPet, target: { x: number; z: number }): boolean {
    return info.TrackList.some(({ Track }) => Track.some(({ X, Z }) => {
      const { x, z } = this.field.petArea.colRowToScenePosition(X, Z);
      return Math.hypot(x - target.x, z - target.z) < MAX_HIT_DISTANCE;
    }));
  }
  /** Age of a pet in milliseconds, without the time for which it was frozen. */
  private ageOf(way: Timeline): number {
    return this.world.now - way.startTime - way.getFrozenMs(this.freezePeriods, this.world.now);
  }
  /** Returns where a pet is, or null while it is hidden. */
  getPetPosition({ info, way }: RoomPet): PetPosition | null {
    const place: TrackPosition = { i: 0, j: 0, progress: 0, wait: 0, state: CatchPetState.preg };
    const age = this.ageOf(way);
    if (age < 0 || !way.locate(age, place) || place.state !== CatchPetState.walk) return null;
    const cells = info.TrackList[place.i]!.Track.slice(place.j), [from, to = from] = cells as [Vertex3, Vertex3?];
    const moved = cells.findIndex((cell) => cell.X !== from.X || cell.Z !== from.Z);
    const steps = (moved < 0 ? cells.length : moved) - 1, part = place.progress / way.stepMs;
    const at = this.field.petArea.colRowToScenePosition(from.X + (to.X - from.X) * part, from.Z + (to.Z - from.Z) * part);
    return { x: at.x, z: at.z - 0.5, rests: steps * way.stepMs - (steps ? place.progress : 0) };
  }
  /** Freezes all pets in the room. Overlapping freezes are merged into one. */
  freeze(SkillId: number, ms: number): void {
    const { now } = this.world, last = this.freezePeriods.at(-1);
    if (last && now <= last.endT) {
      last.endT = now + ms;
      (last.repeats ??= []).push(now);
    } else this.freezePeriods.push({ skillId: SkillId, starT: now, endT: now + ms });
    // Forgets old uses of the skill: they ended before the present pets appeared.
    this.skills = [...this.skills.filter((use) => use.StarTime > now - 2000 * MAX_LIFE_SECONDS), CatchRoomSkill.create({ SkillId, StarTime: now })];
  }

  // --- what happens here ---

  addEvent(event: CatchRandomEvent): void {
    this.events = [...this.events.filter((other) => other.TableId !== event.TableId), event];
    this.broadcast(S2C_SyncCatchRandomEvent.create({ EventList: [event] }));
  }
  /** Returns the table rows of all running events of this type. */
  eventsOf(type: number) {
    return this.events.flatMap(({ TableId }) => getCatchEventInfo(TableId) ?? []).filter((row) => row.EventType === type);
  }
  /** Balls that catch better because of a running event. */
  get boostedBalls(): number[] {
    return this.eventsOf(CatchEventType.捕捉概率up类).flatMap((row) => row.Param1);
  }
}
