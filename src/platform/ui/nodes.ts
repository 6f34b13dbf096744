import { type BoundsData, type Container, Mesh, MeshGeometry, NineSliceSprite, Sprite, Texture } from 'pixi.js';
import { type Art, parseColor, grayColor } from './art.ts';

/** Stretches a picture over a box. The node's own scale doesn't change, so the positions of its children aren't scaled. */
export class BoxSprite extends Sprite {
  boxWidth = 0;
  boxHeight = 0;
  flipX = false;
  flipY = false;
  private box: BoundsData = { minX: 0, minY: 0, maxX: 0, maxY: 0 };

  setBox(width: number, height: number): void {
    this.boxWidth = width;
    this.boxHeight = height;
    this.onViewUpdate();
  }
  /** Corners of the drawn rectangle. Minimum and maximum are swapped where the picture is mirrored. */
  override get visualBounds(): BoundsData {
    const { box, boxWidth, boxHeight, flipX, flipY } = this;
    box.minX = flipX ? boxWidth : 0;
    box.maxX = flipX ? 0 : boxWidth;
    box.minY = flipY ? boxHeight : 0;
    box.maxY = flipY ? 0 : boxHeight;
    return box;
  }
  override updateBounds(): void {
    const b = this._bounds;
    b.minX = b.minY = 0;
    b.maxX = this.boxWidth;
    b.maxY = this.boxHeight;
  }
}

export type Fill = { method: 'x' | 'y' | 'radial'; amount: number; reverse?: boolean };

/** Triangles between a centre and six points on the rim: enough for a full circle (start, four corners, end). */
const FAN_INDICES = new Uint32Array([0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6]);

/** Shows only a part of a picture: cut off from one side, or a pie slice. */
export class FillMesh extends Mesh {
  constructor(texture: Texture) {
    super({ geometry: new MeshGeometry({ positions: new Float32Array(14), uvs: new Float32Array(14), indices: FAN_INDICES }), texture });
  }

  update(width: number, height: number, fill: Fill): void {
    const { positions, uvs } = this.geometry;
    const amount = Math.max(0, Math.min(1, fill.amount));
    const rim = fill.method === 'radial' ? getPieOutline(amount, !!fill.reverse) : getFillOutline(amount, fill);
    for (let i = 0; i < 7; i++) {
      const [u, v] = rim[Math.min(i, rim.length - 1)]!;
      uvs[i * 2] = u;
      uvs[i * 2 + 1] = v;
      positions[i * 2] = u * width;
      positions[i * 2 + 1] = v * height;
    }
    this.geometry.getBuffer('aPosition').update();
    this.geometry.getBuffer('aUV').update();
    this.onViewUpdate();
  }
  override destroy(): void {
    const { geometry } = this;
    super.destroy();
    geometry.destroy(true);
  }
}

type Point = readonly [number, number];

function getFillOutline(amount: number, fill: Fill): Point[] {
  const [from, to] = fill.reverse ? [1 - amount, 1] : [0, amount];
  return fill.method === 'x' ? [[from, 0], [to, 0], [to, 1], [from, 1]] : [[0, from], [1, from], [1, to], [0, to]];
}

/** Returns the outline of a pie slice that begins at twelve o'clock and goes clockwise, or counterclockwise with `reverse`. */
function getPieOutline(amount: number, reverse: boolean): Point[] {
  const rim: Point[] = [[0.5, 0.5], [0.5, 0]];
  const corners: Point[] = [[1, 0], [1, 1], [0, 1], [0, 0]];
  for (let i = 0; i < 4; i++) if (amount > 0.125 + i * 0.25) rim.push(corners[i]!);
  const angle = amount * Math.PI * 2;
  const x = Math.sin(angle);
  const y = -Math.cos(angle);
  const reach = 0.5 / Math.max(Math.abs(x), Math.abs(y));
  rim.push([0.5 + x * reach, 0.5 + y * reach]);
  return reverse ? rim.map(([u, v]) => [1 - u, v]) : rim;
}

/** Creates the cheapest node that can show the picture: a nine-slice sprite only for pictures with fixed borders. */
export function createPictureNode(art: Art | null): BoxSprite | NineSliceSprite {
  if (!art?.nineSliceBorders) return new BoxSprite(art?.texture ?? Texture.EMPTY);
  const [leftWidth, topHeight, rightWidth, bottomHeight] = art.nineSliceBorders;
  return new NineSliceSprite({ texture: art.texture, leftWidth, topHeight, rightWidth, bottomHeight });
}

/** Tints a picture, or shows its gray version. */
export function paintNode(node: BoxSprite | NineSliceSprite, art: Art | null, color: string, gray: boolean): void {
  const tint = parseColor(color);
  node.tint = gray ? grayColor(tint) : tint;
  if (art) node.texture = gray ? art.gray : art.texture;
}

export function resizeNode(node: Container, width: number, height: number): void {
  if (node instanceof BoxSprite) node.setBox(width, height);
  else if (node instanceof NineSliceSprite) node.setSize(width, height);
}
