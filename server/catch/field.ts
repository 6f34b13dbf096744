import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { getMapCfg } from '@/config/queries/catching.ts';
import { type CatchSceneTiles, Tilemap } from '@/data/catch/tilemap.ts';

export interface Cell {
  x: number;
  y: number;
}
/** Tile maps of a catch scene: `petArea` for the pets, `strip` for the players. */
export interface CatchField {
  petArea: Tilemap;
  strip: Tilemap;
  /** `open`: cells on which pets can walk. `grass`: those of them where most pets appear. */
  open: Cell[];
  grass: Cell[];
}

const BORDER_TILE = 1, GRASS_TILE = 2, BLOCKED_TILE = 3;
let folder = '';
const fields = new Map<number, CatchField>();

/** Sets the folder with the tile files of the scenes, which clients load too. */
export function setFieldFolder(path: string): void {
  folder = path;
  fields.clear();
}

export function fieldOf(map: number): CatchField {
  const scene = getMapCfg(map)!.Mapid;
  let field = fields.get(scene);
  if (field) return field;
  const tiles = JSON.parse(readFileSync(join(folder, `SceneData_Catch_${scene}.json`), 'utf8')) as CatchSceneTiles;
  const petArea = new Tilemap(tiles.petRegion);
  const cells = petArea.tileValues.map((value, i) => ({ ...petArea.indexToColRow(i), value }));
  const open = cells.filter(({ value }) => value !== BORDER_TILE && value !== BLOCKED_TILE);
  field = { petArea, strip: new Tilemap(tiles.playerRegion), open, grass: open.filter(({ value }) => value === GRASS_TILE) };
  fields.set(scene, field);
  return field;
}

export const isOpen = ({ petArea }: CatchField, { x, y }: Cell): boolean => ![Tilemap.INVALID_VALUE, BORDER_TILE, BLOCKED_TILE].includes(petArea.getValue(x, y));
