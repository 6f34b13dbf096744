import { PetTrack, Vertex3 } from '@proto';
import { EFFECT_MS } from '@/catch/room/figures/timeline.ts';
import type { World } from '../world.ts';
import { type Cell, type Field, isOpen } from './field.ts';

const MOST_POINTS = 20;
const NEAR_ROW = 10;
const DIRECTIONS = [[1, 0], [-1, 0], [0, 1], [0, -1]] as const;

const spanOf = ({ Track }: PetTrack, interval: number): number => 2 * EFFECT_MS + (Track.length - 1) * interval;

/** Strolls over open ground, a few cells at a time, and rests between: a pet that stands still is a good target. */
function track(world: World, field: Field, from: Cell): PetTrack {
  const cells = [from];
  const goal = world.between(8, MOST_POINTS);
  while (cells.length < goal) {
    const [dx, dy] = world.pick(DIRECTIONS);
    for (let steps = world.between(1, 3); steps > 0; steps--) {
      const { x, y } = cells.at(-1)!, next = { x: x + dx, y: y + dy };
      if (!isOpen(field, next)) break;
      cells.push(next);
    }
    for (let rests = world.between(2, 4); rests > 0; rests--) cells.push(cells.at(-1)!);
  }
  return PetTrack.create({ Track: cells.map(({ x: X, y: Z }) => Vertex3.create({ X, Z })) });
}

/** Open cells that a player there sees without walking; at the strip's left end the meadow begins further on. */
const before = ({ pets, open }: Field, x: number): Cell[] =>
  [4, 8].map((far) => open.filter((cell) => cell.y >= NEAR_ROW && Math.abs(pets.colRowToScenePosition(cell.x, cell.y).x - x) < far)).find((cells) => cells.length) ?? open;

/** Tracks for so long a life. Between two of them the pet hides, and comes up again not far away. */
export function planWay(world: World, field: Field, interval: number, life: number, near?: number): PetTrack[] {
  const tracks: PetTrack[] = [];
  let at = world.pick(near === undefined ? (world.random() < 0.75 ? field.grass : field.open) : before(field, near));
  for (let left = life; left > 0; left -= spanOf(tracks.at(-1)!, interval)) {
    tracks.push(track(world, field, at));
    const near = field.open.filter((cell) => Math.abs(cell.x - at.x) < 7 && Math.abs(cell.y - at.y) < 5);
    at = world.pick(near);
  }
  return tracks;
}
