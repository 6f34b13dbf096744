import {
  CatchRandomEvent, CatchRoomPetInfo, CatchRoomSkill, S2C_EnterCatchRoom, S2C_KickCatchRoom, S2C_SyncCatchRandomEvent, S2C_SyncCatchRoomPlayerInfo, S2C_SyncUpdatePet,
} from '@proto';
import { shinyForm } from '@/config/queries/items.ts';
import { getMapCfg } from '@/config/queries/lookups.ts';
import type { Character } from '../character.ts';
import type { World } from '../world.ts';
import { type Field, fieldOf } from './field.ts';
import { type RoomKind, roomKinds, type Wild } from './kinds.ts';
import { Seat } from './seat.ts';
import { APPEARS_MS, planWay, spanOf } from './ways.ts';

const STEP_MS = 500;
/** Each player brings some more creatures, up to a crowd that a phone draws with ease. */
const PETS_PER_PLAYER = 2;
const MOST_PETS = 20;
const LONGEST_LIFE = 150;
/** A ball may hit a pet on its last units before the ground. */
const REACH = 6;

export interface RoomPet {
  info: CatchRoomPetInfo;
  wild: Wild;
  /** Server milliseconds at which it is gone, freezes not counted. */
  ends: number;
}

/** A catch room: who is in it, and what lives there. Clients work out from the clock where its creatures are. */
export class Room {
  readonly seats = new Map<string, Seat>();
  readonly pets = new Map<number, RoomPet>();
  events: CatchRandomEvent[] = [];
  readonly skills: CatchRoomSkill[] = [];
  readonly field: Field;
  readonly kind: RoomKind;
  /** Second at which everybody has to leave. */
  readonly ends: number;
  /** Of things that make the room live, each step. */
  readonly lives: ((room: Room) => void)[] = [];
  private lastPet = 0;
  private refills = 0;
  private frozen = 0;
  private readonly stop: () => void;

  constructor(readonly world: World, readonly id: number, readonly map: number, readonly type: number, private readonly closed: (room: Room) => void) {
    const row = getMapCfg(map)!;
    this.kind = roomKinds.get(type)!;
    this.field = fieldOf(map);
    this.ends = world.second + 60 * row.EffectiveTime;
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
  sit(who: Character, status: number): Seat {
    const { x } = this.field.strip.colRowToScenePosition(this.world.between(2, this.field.strip.width - 3), 0);
    const seat = new Seat(who, status, who.link, x);
    this.seats.set(who.id, seat);
    this.tell(S2C_SyncCatchRoomPlayerInfo.create({ PlayerGoInOut: 0, PlayerInfo: seat.info }), seat);
    return seat;
  }
  leave(who: Character): void {
    const seat = this.seats.get(who.id);
    if (!seat) return;
    this.seats.delete(who.id);
    this.tell(S2C_SyncCatchRoomPlayerInfo.create({ PlayerGoInOut: 1, PlayerInfo: seat.info }));
    if (![...this.seats.values()].some((other) => other.isPlayer)) this.close();
  }
  tell(message: object, but?: Seat): void {
    for (const seat of this.seats.values()) if (seat !== but) seat.send(message);
  }

  /** All that a client needs to show the room from now on. */
  get state(): S2C_EnterCatchRoom {
    const seats = [...this.seats.values()];
    return S2C_EnterCatchRoom.create({
      Code: 1, RoomId: this.id, MapId: this.map, RoomType: this.type, NowTime: this.world.now, ExitRoomTime: this.ends, EventList: this.events, SkillList: this.skills,
      Catcher: seats.filter((seat) => seat.catches).map((seat) => seat.info),
      Watcher: seats.filter((seat) => !seat.catches).map((seat) => seat.info),
      PetList: [...this.pets.values()].map((pet) => pet.info),
    });
  }

  // --- what lives here ---

  private step(): void {
    const { now, second } = this.world;
    for (const seat of this.seats.values()) if (seat.isLost(now)) this.leave(seat.who);
    if (second >= this.ends) {
      this.tell(S2C_KickCatchRoom.create());
      return this.close();
    }
    for (const [index, pet] of this.pets) if (now > pet.ends) this.pets.delete(index);
    this.events = this.events.filter((event) => event.EventEndTime > second);
    if (second >= this.refills) this.refill();
    for (const live of this.lives) live(this);
  }
  close(): void {
    this.stop();
    this.closed(this);
  }

  /** New creatures take the places of those that are gone. In a new room some are at home already. */
  private refill(first = false): void {
    const { MinPetNumParam, PetUpdateTimeParam } = getMapCfg(this.map)!;
    this.refills = this.world.second + PetUpdateTimeParam;
    const missing = Math.min(MOST_PETS, MinPetNumParam + PETS_PER_PLAYER * this.catchers.length) - this.pets.size;
    const wild = this.kind.wild(this);
    const born = Array.from({ length: missing }, () => this.world.draw(wild, ({ weight }) => weight)).flatMap((one) => (one ? this.bear(one, first ? this.world.random() * 0.6 : 0) : []));
    if (born.length && !first) this.tell(S2C_SyncUpdatePet.create({ PetList: born.map(({ info }) => info) }));
  }
  /** Part of its life may lie behind it; one that has just come is seen appearing. */
  bear(wild: Wild, lived = 0, excellent = false): RoomPet {
    const { world } = this;
    const TrackList = planWay(world, this.field, wild.interval, 1000 * Math.min(wild.life, LONGEST_LIFE));
    const length = TrackList.reduce((sum, track) => sum + spanOf(track, wild.interval), 0);
    const begins = world.now + (lived ? -lived * length : world.between(500, 3000));
    const PetId = (world.random() * 10_000 < wild.shiny && shinyForm(wild.id)) || wild.id;
    const info = CatchRoomPetInfo.create({ PetIndex: ++this.lastPet, PetId, StartMoveTime: Math.floor(begins) + APPEARS_MS, MoveInterval: wild.interval, TrackList, IsExcellencePet: excellent ? 1 : 0 });
    const pet = { info, wild, ends: begins + length };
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
  /** All creatures that are there stand still; uses that overlap are one. */
  freeze(SkillId: number, ms: number): void {
    const { now } = this.world, more = now + ms - Math.max(now, this.frozen);
    this.frozen = now + ms;
    this.skills.push(CatchRoomSkill.create({ SkillId, StarTime: now }));
    for (const pet of this.pets.values()) if (pet.info.StartMoveTime - APPEARS_MS <= now) pet.ends += more;
  }
  happen(event: CatchRandomEvent): void {
    this.events = [...this.events.filter((other) => other.TableId !== event.TableId), event];
    this.tell(S2C_SyncCatchRandomEvent.create({ EventList: [event] }));
  }
}
