import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { getMapCfg } from '@/config/queries/catching.ts';
import { type CatchSceneTiles, Tilemap } from '@/data/catch/tilemap.ts';

export interface Cell {
  x: number;
  y: number;
}
/** Tile maps of a catch scene: `pets` for the area of the pets, `strip` for that of the players. */
export interface Field {
  pets: Tilemap;
  strip: Tilemap;
  /** `open`: cells on which pets can walk. `grass`: those of them where most pets appear. */
  open: Cell[];
  grass: Cell[];
}

const BORDER = 1, GRASS = 2, BLOCKED = 3;
let folder = '';
const fields = new Map<number, Field>();

/** Sets the folder with the tile files of the scenes, which clients load too. */
export function readFieldsFrom(path: string): void {
  folder = path;
  fields.clear();
}

export function fieldOf(map: number): Field {
  const scene = getMapCfg(map)!.Mapid;
  let field = fields.get(scene);
  if (field) return field;
  const tiles = JSON.parse(readFileSync(join(folder, `SceneData_Catch_${scene}.json`), 'utf8')) as CatchSceneTiles;
  const pets = new Tilemap(tiles.petRegion);
  const cells = pets.tileValues.map((value, i) => ({ ...pets.indexToColRow(i), value }));
  const open = cells.filter(({ value }) => value !== BORDER && value !== BLOCKED);
  field = { pets, strip: new Tilemap(tiles.playerRegion), open, grass: open.filter(({ value }) => value === GRASS) };
  fields.set(scene, field);
  return field;
}

export const isOpen = ({ pets }: Field, { x, y }: Cell): boolean => ![Tilemap.INVALID_VALUE, BORDER, BLOCKED].includes(pets.getValue(x, y));
