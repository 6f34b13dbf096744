import { S2C_SyncPlayerMoveInCatchRoom, Vertex3 } from '@proto';
import { getCatchChance, getRarityId, isShiny } from '@/config/queries/items.ts';
import { PLAYER_LINE_Z } from '@/data/catch/tilemap.ts';
import { CatchPlayerStatus } from '@/data/enums.ts';
import { Definition } from '@/framework/constants.ts';
import { ItemId } from '@/framework/ids.ts';
import type { Character } from '../character/character.ts';
import { getBots } from '../people/people.ts';
import type { Room, RoomPet } from './room.ts';
import type { Seat } from './seat.ts';
import { catchPet, registerThrow } from './throws.ts';

/** Bots (characters that nobody plays) join and leave a room so that about this many catchers are in it. */
const TARGET_CATCHER_COUNT = 4;
const STAY_SECONDS = [60, 240] as const;
/**
 * How well bots catch in ordinary rooms (`ORDINARY_SKILL`) and in a contest (`CONTEST_SKILL`). `luck`: factor for their chance to catch.
 * `pause`: milliseconds between two throws. Bots leave shiny pets and those above the rarity `MAX_RARITY` to players.
 */
const ORDINARY_SKILL = { luck: 0.4, pause: [3500, 8000] }, CONTEST_SKILL = { luck: 0.8, pause: [1200, 2800] };
const MAX_RARITY = 3;
const BALL_SPEED = 18;
/** Bots throw only at pets that stay in place for this many milliseconds longer than the ball flies. */
const MIN_REST_MS = 600;
const HOP_MS = 1300;
/** Balls are aimed this far behind a pet's feet, because the pet's body is seen there. */
const BODY_OFFSET = 0.9;
const BOT_BALLS = [ItemId.精灵球, ItemId.精灵球, ItemId.精灵球, 201002];

/** The room that each bot entered last. */
const lastRooms = new WeakMap<Character, Room>();
const isInRoom = (who: Character) => !!lastRooms.get(who)?.seats.has(who.id);

/**
 * Brings a bot into a room until the room closes: a friend whom a player follows, or a member of a contest.
 * Bots that are still in another contest keep their seat there.
 */
export function addBot(room: Room, who: Character): void {
  const before = lastRooms.get(who);
  if (!before?.kind.keepsSeats) before?.leave(who);
  const trainer = new CatchBot(room, seatBot(room, who), Infinity);
  room.stepHandlers.push(() => trainer.step());
}
function seatBot(room: Room, who: Character): Seat {
  lastRooms.set(who, room);
  return room.sit(who, CatchPlayerStatus.捕捉);
}

/** Lets bots join and leave the room. Returns the function that the room calls at every step. */
export function startBots(room: Room): () => void {
  const { world } = room, botsBySeat = new Map<Seat, CatchBot>();
  const addRandomBot = () => {
    const free = getBots(world).filter((who) => !isInRoom(who));
    if (!free.length) return;
    const seat = seatBot(room, world.pick(free));
    botsBySeat.set(seat, new CatchBot(room, seat, world.second + world.randomBetween(...STAY_SECONDS)));
  };
  for (let i = world.randomBetween(2, 3); i > 0; i--) addRandomBot();
  let next = world.second + 20;
  return () => {
    const surplus = room.catchers.length - TARGET_CATCHER_COUNT;
    for (const [seat, trainer] of botsBySeat) {
      if (world.second < trainer.leaveTime && !(surplus > 0 && [...botsBySeat.keys()][0] === seat)) trainer.step();
      else if (botsBySeat.delete(seat)) room.leave(seat.who);
    }
    if (world.second < next) return;
    next = world.second + world.randomBetween(8, 25);
    if (room.catchers.length < TARGET_CATCHER_COUNT) addRandomBot();
  };
}

/** A bot that catches pets: looks for one that stands still, walks up to it and throws. */
class CatchBot {
  private busyUntil: number;
  private path: number[] = [];
  private readonly skill: typeof ORDINARY_SKILL;
  /** Factor for the pauses between throws: some bots are slower than others. */
  private readonly pauseFactor: number;

  constructor(private readonly room: Room, private readonly seat: Seat, readonly leaveTime: number) {
    this.busyUntil = room.world.now + room.world.randomBetween(1000, 5000);
    this.skill = room.kind.getPoints ? CONTEST_SKILL : ORDINARY_SKILL;
    this.pauseFactor = 1 + room.world.random();
  }

  step(): void {
    const { world, seats } = this.room;
    if (world.now < this.busyUntil || seats.get(this.seat.who.id) !== this.seat) return;
    if (this.path.length) return this.walk();
    const target = this.chooseTarget();
    if (!target) return this.strollOrWait();
    const { pet, x, z, rests } = target, far = Math.hypot(x - this.seat.x, z - PLAYER_LINE_Z);
    if (Math.abs(x - this.seat.x) > 4) this.walkTo(x + (world.random() - 0.5) * 3);
    else if (rests > (1000 * far) / BALL_SPEED + MIN_REST_MS) this.throw(pet, x, z, (1000 * far) / BALL_SPEED);
    else this.busyUntil = world.now + 700;
  }

  private chooseTarget() {
    const { pets, world } = this.room;
    const seen = [...pets.values()].flatMap((pet) => {
      const spot = this.room.getPetPosition(pet), { PetId, IsExcellencePet } = pet.info;
      const mine = !IsExcellencePet && !isShiny(PetId) && (getRarityId(PetId) ?? 1) <= MAX_RARITY;
      return spot && spot.rests && mine && Math.abs(spot.x - this.seat.x) < 12 ? [{ pet, ...spot }] : [];
    });
    return world.draw(seen, ({ x }) => 1 / (1 + Math.abs(x - this.seat.x)));
  }

  /** Lets a bot that sees no target walk a little or stand still for a moment. */
  private strollOrWait(): void {
    const { world } = this.room;
    if (world.random() < 0.5) this.walkTo(this.seat.x + world.randomBetween(-4, 4));
    else this.busyUntil = world.now + world.randomBetween(1000, 3000);
  }
  private walkTo(x: number): void {
    const { strip } = this.room.field, column = this.room.findFreeColumn(x, this.seat);
    const from = Math.floor(this.seat.x - strip.origin.x), way = Math.sign(column - from);
    for (let at = from; at !== column; ) this.path.push(strip.colRowToScenePosition((at += way), 0).x);
    this.seat.targetX = strip.colRowToScenePosition(column, 0).x;
    if (way) this.walk();
    else this.busyUntil = this.room.world.now + 500;
  }
  /** Walks for one second and reports the steps, as clients do for their players. */
  private walk(): void {
    const steps = this.path.splice(0, Math.floor(1 / Definition.Player_RunSpeed) - 1);
    this.seat.x = steps.at(-1)!;
    this.busyUntil = this.room.world.now + 1000;
    this.room.broadcast(S2C_SyncPlayerMoveInCatchRoom.create({ PlayerId: this.seat.who.id, Track: steps.map((x) => Vertex3.create({ X: Math.floor(10 * x), Z: 10 * PLAYER_LINE_Z })) }));
  }

  /** Throws a ball at a pet. Some throws miss on purpose. */
  private throw(pet: RoomPet, x: number, z: number, flight: number): void {
    const { room, seat } = this, { world } = room, misses = world.random() < 0.3;
    const BallId = world.pick(BOT_BALLS), off = misses ? world.pick([-1.8, 1.8]) : 0;
    const point = (px: number, py: number, pz: number) => Vertex3.create({ X: Math.floor(100 * px), Y: Math.floor(100 * py), Z: Math.floor(100 * pz) });
    registerThrow(room, seat, BallId, point(seat.x + Definition.CATCH_PLAYER_THROW_BALL_OFFSET_X, Definition.CATCH_PLAYER_THROW_BALL_OFFSET_Y, PLAYER_LINE_Z), point(x + off, 0, z - BODY_OFFSET + off));
    const [least, most] = this.skill.pause as [number, number];
    this.busyUntil = world.now + this.pauseFactor * world.randomBetween(least, most);
    if (misses || world.random() >= getCatchChance(pet.wild.chance, BallId) * this.skill.luck) return;
    world.after(flight + HOP_MS, () => {
      if (room.seats.get(seat.who.id) === seat && room.pets.has(pet.info.PetIndex)) catchPet(room, seat, pet, BallId);
    });
  }
}
