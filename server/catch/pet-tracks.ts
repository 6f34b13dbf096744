import { PetTrack, Vertex3 } from '@proto';
import { STANDING_MS } from '@/catch/room/figures/timeline.ts';
import type { World } from '../world.ts';
import { type Cell, type CatchField, isOpen } from './field.ts';

const MAX_TRACK_CELLS = 20;
const FIRST_NEAR_ROW = 10;
const DIRECTIONS = [[1, 0], [-1, 0], [0, 1], [0, -1]] as const;

const getDuration = ({ Track }: PetTrack, interval: number): number => 2 * STANDING_MS + (Track.length - 1) * interval;

/** Makes a track over open ground. The pet moves a few cells at a time and rests in between, because a pet that stands still is a good target. */
function createTrack(world: World, field: CatchField, from: Cell): PetTrack {
  const cells = [from];
  const goal = world.randomBetween(8, MAX_TRACK_CELLS);
  while (cells.length < goal) {
    const [dx, dy] = world.pick(DIRECTIONS);
    for (let steps = world.randomBetween(1, 3); steps > 0; steps--) {
      const { x, y } = cells.at(-1)!, next = { x: x + dx, y: y + dy };
      if (!isOpen(field, next)) break;
      cells.push(next);
    }
    for (let rests = world.randomBetween(2, 4); rests > 0; rests--) cells.push(cells.at(-1)!);
  }
  return PetTrack.create({ Track: cells.map(({ x: X, y: Z }) => Vertex3.create({ X, Z })) });
}

/** Returns the open cells that a player at `x` sees without walking. If there are none within 4 units, as at the left end of the strip, looks within 8, then everywhere. */
const getCellsInView = ({ petArea, open }: CatchField, x: number): Cell[] =>
  [4, 8].map((far) => open.filter((cell) => cell.y >= FIRST_NEAR_ROW && Math.abs(petArea.colRowToScenePosition(cell.x, cell.y).x - x) < far)).find((cells) => cells.length) ?? open;

/** Makes enough tracks for a pet's whole `life`, in milliseconds. Between two tracks the pet hides and then appears again nearby. */
export function planTracks(world: World, field: CatchField, interval: number, life: number, near?: number): PetTrack[] {
  const tracks: PetTrack[] = [];
  let at = world.pick(near === undefined ? (world.random() < 0.75 ? field.grass : field.open) : getCellsInView(field, near));
  for (let left = life; left > 0; left -= getDuration(tracks.at(-1)!, interval)) {
    tracks.push(createTrack(world, field, at));
    at = world.pick(field.open.filter((cell) => Math.abs(cell.x - at.x) < 7 && Math.abs(cell.y - at.y) < 5));
  }
  return tracks;
}
