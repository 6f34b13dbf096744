import type { Character } from '../character/character.ts';
import type { World } from '../world.ts';
import { roomKinds } from './kinds/index.ts';
import { Room } from './room.ts';
import type { Seat } from './seat.ts';

/** The open rooms of a world. They end with the server: nobody misses them. */
class Rooms {
  readonly open = new Set<Room>();
  private lastId = 0;

  constructor(private readonly world: World) {}

  create(map: number, type: number): Room {
    const room = new Room(this.world, ++this.lastId, map, type, roomKinds[type]!, (closed) => this.open.delete(closed));
    this.open.add(room);
    return room;
  }
  /** Players share a room as long as it has a seat for them. Of some kinds there is only one on each map. */
  find(map: number, type: number): Room {
    const fitting = [...this.open].filter((room) => room.map === map && room.type === type);
    return fitting.find((room) => !room.isFull || room.kind.isOnly) ?? this.create(map, type);
  }
  /** Where he is, or else where a seat is kept for him. */
  of(who: Character): { room: Room; seat: Seat } | null {
    const held = [...this.open].flatMap((room) => {
      const seat = room.seats.get(who.id);
      return seat ? [{ room, seat }] : [];
    });
    return held.find(({ seat }) => !seat.isAway) ?? held[0] ?? null;
  }
  /** Whether a room that he left waits for him until its end. */
  keepsSeatOf(who: Character): boolean {
    return [...this.open].some((room) => room.kind.keepsSeats && room.seats.has(who.id));
  }
}

const all = new WeakMap<World, Rooms>();
export function rooms(world: World): Rooms {
  let mine = all.get(world);
  if (!mine) all.set(world, (mine = new Rooms(world)));
  return mine;
}
