import { S2C_SyncPlayerMoveInCatchRoom, Vertex3 } from '@proto';
import { catchChance, getRarityId, isShiny } from '@/config/queries/items.ts';
import { STRIP_Z } from '@/data/catch/tilemap.ts';
import { CatchPlayerStatus } from '@/data/enums.ts';
import { Definition } from '@/framework/constants.ts';
import { ItemId } from '@/framework/ids.ts';
import type { Character } from '../character/character.ts';
import { neighbours } from '../people/people.ts';
import type { Room, RoomPet } from './room.ts';
import type { Seat } from './seat.ts';
import { catches, flies } from './throws.ts';

/** Bots (characters that nobody plays) join and leave a room so that about this many catchers are in it. */
const TRAINERS = 4;
const STAYS_S = [60, 240] as const;
/**
 * How well bots catch in ordinary rooms (`CALM`) and in a contest (`KEEN`). `luck`: factor for their chance to catch.
 * `pause`: milliseconds between two throws. Bots leave shiny pets and those above the rarity `MOST_RARE` to players.
 */
const CALM = { luck: 0.4, pause: [3500, 8000] }, KEEN = { luck: 0.8, pause: [1200, 2800] };
const MOST_RARE = 3;
const BALL_SPEED = 18;
/** Bots throw only at pets that stay in place for this many milliseconds longer than the ball flies. */
const AIMS_MS = 600;
const HOP_MS = 1300;
/** Balls are aimed this far behind a pet's feet, because the pet's body is seen there. */
const BODY = 0.9;
const BALLS = [ItemId.精灵球, ItemId.精灵球, ItemId.精灵球, 201002];

/** The room that each bot entered last. */
const out = new WeakMap<Character, Room>();
const isOut = (who: Character) => !!out.get(who)?.seats.has(who.id);

/**
 * Brings a bot into a room until the room closes: a friend whom a player follows, or a member of a contest.
 * Bots that are still in another contest keep their seat there.
 */
export function bring(room: Room, who: Character): void {
  const before = out.get(who);
  if (!before?.kind.keepsSeats) before?.leave(who);
  const trainer = new Trainer(room, join(room, who), Infinity);
  room.lives.push(() => trainer.live());
}
function join(room: Room, who: Character): Seat {
  out.set(who, room);
  return room.sit(who, CatchPlayerStatus.捕捉);
}

export function company(room: Room): () => void {
  const { world } = room, here = new Map<Seat, Trainer>();
  const come = () => {
    const free = neighbours(world).filter((who) => !isOut(who));
    if (!free.length) return;
    const seat = join(room, world.pick(free));
    here.set(seat, new Trainer(room, seat, world.second + world.between(...STAYS_S)));
  };
  for (let i = world.between(2, 3); i > 0; i--) come();
  let next = world.second + 20;
  return () => {
    const surplus = room.catchers.length - TRAINERS;
    for (const [seat, trainer] of here) {
      if (world.second < trainer.until && !(surplus > 0 && [...here.keys()][0] === seat)) trainer.live();
      else if (here.delete(seat)) room.leave(seat.who);
    }
    if (world.second < next) return;
    next = world.second + world.between(8, 25);
    if (room.catchers.length < TRAINERS) come();
  };
}

/** A bot that catches pets: looks for one that stands still, walks up to it and throws. */
class Trainer {
  private busy: number;
  private way: number[] = [];
  private readonly zeal: typeof CALM;
  /** Factor for the pauses between throws: some bots are slower than others. */
  private readonly ease: number;

  constructor(private readonly room: Room, private readonly seat: Seat, readonly until: number) {
    this.busy = room.world.now + room.world.between(1000, 5000);
    this.zeal = room.kind.points ? KEEN : CALM;
    this.ease = 1 + room.world.random();
  }

  live(): void {
    const { world, seats } = this.room;
    if (world.now < this.busy || seats.get(this.seat.who.id) !== this.seat) return;
    if (this.way.length) return this.walk();
    const target = this.choose();
    if (!target) return this.stroll();
    const { pet, x, z, rests } = target, far = Math.hypot(x - this.seat.x, z - STRIP_Z);
    if (Math.abs(x - this.seat.x) > 4) this.goto(x + (world.random() - 0.5) * 3);
    else if (rests > (1000 * far) / BALL_SPEED + AIMS_MS) this.throw(pet, x, z, (1000 * far) / BALL_SPEED);
    else this.busy = world.now + 700;
  }

  private choose() {
    const { pets, world } = this.room;
    const seen = [...pets.values()].flatMap((pet) => {
      const spot = this.room.spotOf(pet), { PetId, IsExcellencePet } = pet.info;
      const mine = !IsExcellencePet && !isShiny(PetId) && (getRarityId(PetId) ?? 1) <= MOST_RARE;
      return spot && spot.rests && mine && Math.abs(spot.x - this.seat.x) < 12 ? [{ pet, ...spot }] : [];
    });
    return world.draw(seen, ({ x }) => 1 / (1 + Math.abs(x - this.seat.x)));
  }

  private stroll(): void {
    const { world } = this.room;
    if (world.random() < 0.5) this.goto(this.seat.x + world.between(-4, 4));
    else this.busy = world.now + world.between(1000, 3000);
  }
  private goto(x: number): void {
    const { strip } = this.room.field, column = this.room.columnNear(x, this.seat);
    const from = Math.floor(this.seat.x - strip.origin.x), way = Math.sign(column - from);
    for (let at = from; at !== column; ) this.way.push(strip.colRowToScenePosition((at += way), 0).x);
    this.seat.goal = strip.colRowToScenePosition(column, 0).x;
    if (way) this.walk();
    else this.busy = this.room.world.now + 500;
  }
  /** Walks for one second and reports the steps, as clients do for their players. */
  private walk(): void {
    const steps = this.way.splice(0, Math.floor(1 / Definition.Player_RunSpeed) - 1);
    this.seat.x = steps.at(-1)!;
    this.busy = this.room.world.now + 1000;
    this.room.tell(S2C_SyncPlayerMoveInCatchRoom.create({ PlayerId: this.seat.who.id, Track: steps.map((x) => Vertex3.create({ X: Math.floor(10 * x), Z: 10 * STRIP_Z })) }));
  }

  /** Throws a ball at a pet. Some throws miss on purpose. */
  private throw(pet: RoomPet, x: number, z: number, flight: number): void {
    const { room, seat } = this, { world } = room, misses = world.random() < 0.3;
    const BallId = world.pick(BALLS), off = misses ? world.pick([-1.8, 1.8]) : 0;
    const point = (px: number, py: number, pz: number) => Vertex3.create({ X: Math.floor(100 * px), Y: Math.floor(100 * py), Z: Math.floor(100 * pz) });
    flies(room, seat, BallId, point(seat.x + Definition.CATCH_PLAYER_THROW_BALL_OFFSET_X, Definition.CATCH_PLAYER_THROW_BALL_OFFSET_Y, STRIP_Z), point(x + off, 0, z - BODY + off));
    const [least, most] = this.zeal.pause as [number, number];
    this.busy = world.now + this.ease * world.between(least, most);
    if (misses || world.random() >= catchChance(pet.wild.chance, BallId) * this.zeal.luck) return;
    world.after(flight + HOP_MS, () => {
      if (room.seats.get(seat.who.id) === seat && room.pets.has(pet.info.PetIndex)) catches(room, seat, pet, BallId);
    });
  }
}
