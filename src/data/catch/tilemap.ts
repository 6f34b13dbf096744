interface Position {
  x: number;
  y: number;
  z: number;
}
/** A grid of cells over a 3D scene, read from the scene's tile file. Cells are numbered row by row, from the corner with the smallest x and z. */
interface TileRegion {
  origin: Position;
  width: number;
  height: number;
  /** Numbers of the cells with the value 1; `tile2` to `tile5` hold the cells with the values 2 to 5. */
  tile1: readonly number[];
  tile2: readonly number[];
  tile3: readonly number[];
  tile4: readonly number[];
  tile5: readonly number[];
}
/** The tile file of a catch scene. */
export interface CatchSceneTiles {
  petRegion: TileRegion;
  /** The players' strip: the single row of cells in which they walk. */
  playerRegion: TileRegion;
}

/** All players stand on this line, in front of the pets. */
export const PLAYER_LINE_Z = 1.5;

/** Converts between the cells that the server uses and positions in the scene. */
export class Tilemap {
  static readonly INVALID_VALUE = -1;
  static readonly MIN_TILE_VALUE = 1;
  static readonly MAX_TILE_VALUE = 5;
  static readonly POSITION_Y = 0;

  readonly cellSize = 1;
  readonly origin: Position;
  readonly width: number;
  readonly height: number;
  readonly size: { x: number; y: number };
  readonly tileValues: number[];

  constructor(region: TileRegion) {
    this.origin = { ...region.origin };
    this.width = region.width;
    this.height = region.height;
    this.size = { x: this.width * this.cellSize, y: this.height * this.cellSize };
    this.tileValues = Array.from({ length: this.width * this.height }, () => 0);
    for (let value = Tilemap.MIN_TILE_VALUE; value <= Tilemap.MAX_TILE_VALUE; value++) {
      for (const cell of region[`tile${value}` as 'tile1'] ?? []) if (cell in this.tileValues) this.tileValues[cell] = value;
    }
  }

  /** Position of the cell's centre. */
  colRowToScenePosition<P extends Position>(column: number, row: number, out = { x: 0, y: 0, z: 0 } as P): P {
    out.x = (column + 0.5) * this.cellSize + this.origin.x;
    out.y = Tilemap.POSITION_Y;
    out.z = (row + 0.5) * this.cellSize + this.origin.z;
    return out;
  }
  /** Position relative to the region's corner. Outside the region, x, y and z are -1. */
  scenePositionToTilemapPosition({ x, z }: Position): Position {
    const at = { x: x - this.origin.x, y: 0, z: z - this.origin.z };
    return at.x < 0 || at.z < 0 || at.x > this.size.x || at.z > this.size.y ? { x: -1, y: -1, z: -1 } : at;
  }
  scenePositionToColRow(place: Position): { x: number; y: number } {
    const { x, z } = this.scenePositionToTilemapPosition(place);
    return { x: Math.floor(x / this.cellSize), y: Math.floor(z / this.cellSize) };
  }
  /** Column and row with fractions: whole numbers are the centres of cells. */
  scenePositionToColRow02({ x, z }: Position): { x: number; y: number } {
    return { x: (x - this.origin.x) / this.cellSize - 0.5, y: (z - this.origin.z) / this.cellSize - 0.5 };
  }
  getValue(column: number, row: number): number {
    const inside = column >= 0 && column < this.width && row >= 0 && row < this.height;
    return inside ? this.tileValues[row * this.width + column]! : Tilemap.INVALID_VALUE;
  }
  indexToColRow(index: number): { x: number; y: number } {
    return { x: index % this.width, y: Math.floor(index / this.width) };
  }
}
