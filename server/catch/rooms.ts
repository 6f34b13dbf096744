import type { Character } from '../character.ts';
import type { World } from '../world.ts';
import { Room } from './room.ts';
import type { Seat } from './seat.ts';

/** The open rooms of a world. They end with the server: nobody misses them. */
class Rooms {
  readonly open = new Set<Room>();
  private lastId = 0;

  constructor(private readonly world: World) {}

  create(map: number, type: number): Room {
    const room = new Room(this.world, ++this.lastId, map, type, (closed) => this.open.delete(closed));
    this.open.add(room);
    return room;
  }
  /** Players share a room as long as it has a seat for them. */
  find(map: number, type: number): Room {
    return [...this.open].find((room) => room.map === map && room.type === type && !room.isFull) ?? this.create(map, type);
  }
  of(who: Character): { room: Room; seat: Seat } | null {
    for (const room of this.open) {
      const seat = room.seats.get(who.id);
      if (seat) return { room, seat };
    }
    return null;
  }
}

const all = new WeakMap<World, Rooms>();
export function rooms(world: World): Rooms {
  let mine = all.get(world);
  if (!mine) all.set(world, (mine = new Rooms(world)));
  return mine;
}
