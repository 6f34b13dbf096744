import type { Character } from '../character/character.ts';
import type { World } from '../world.ts';
import { roomKinds } from './kinds/index.ts';
import { Room } from './room.ts';
import type { Seat } from './seat.ts';

/** The open rooms of a world. They aren't saved when the server stops. */
class Rooms {
  readonly openRooms = new Set<Room>();
  private lastId = 0;

  constructor(private readonly world: World) {}

  create(map: number, type: number): Room {
    const room = new Room(this.world, ++this.lastId, map, type, roomKinds[type]!, (closed) => this.openRooms.delete(closed));
    this.openRooms.add(room);
    return room;
  }
  /** Returns a room with a free seat, creating one if needed. If a map has only one room of this kind, returns that room even if it is full. */
  findOrCreate(map: number, type: number): Room {
    const fitting = [...this.openRooms].filter((room) => room.map === map && room.type === type);
    return fitting.find((room) => !room.isFull || room.kind.isOnly) ?? this.create(map, type);
  }
  /** Returns the room that the character is in, or one that keeps a seat for them. */
  findSeat(who: Character): { room: Room; seat: Seat } | null {
    const places = [...this.openRooms].flatMap((room) => {
      const seat = room.seats.get(who.id);
      return seat ? [{ room, seat }] : [];
    });
    return places.find(({ seat }) => !seat.isAway) ?? places[0] ?? null;
  }
  /** Whether the player has a seat in a room that keeps all seats until it closes. */
  keepsSeatOf(who: Character): boolean {
    return [...this.openRooms].some((room) => room.kind.keepsSeats && room.seats.has(who.id));
  }
}

const all = new WeakMap<World, Rooms>();
export function getRooms(world: World): Rooms {
  let rooms = all.get(world);
  if (!rooms) all.set(world, (rooms = new Rooms(world)));
  return rooms;
}
