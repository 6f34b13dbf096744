import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { getMapCfg } from '@/config/queries/catching.ts';
import { type CatchSceneTiles, Tilemap } from '@/data/catch/tilemap.ts';

export interface Cell {
  x: number;
  y: number;
}
/** Where creatures and players of a scene may be. */
export interface Field {
  pets: Tilemap;
  strip: Tilemap;
  /** Cells to walk on, and those of them where creatures like to show up. */
  open: Cell[];
  grass: Cell[];
}

const BORDER = 1, GRASS = 2, BLOCKED = 3;
let folder = '';
const fields = new Map<number, Field>();

/** The folder of the tile files that clients load. */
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
