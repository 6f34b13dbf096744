import { Bitmap, rasterise } from '../art/bitmap.ts';
import type { Tint } from '../art/color.ts';
import { createIconMarkup } from '../art/icons.ts';
import { PIXELS_PER_TEXEL, getOutlineColor, shadeEdges, addOutline, pixelise, applyTint } from '../art/pixelise.ts';
import { packFrames } from '../art/sheet.ts';
import type { SceneDocument } from './document.ts';
import { type GroundPlan, paintGround } from './ground.ts';
import { type Area, CAMERA_PITCH, type Point, Shape } from './shape.ts';

/** Pictures in their original colours, which all scenes share. */
const iconCache = new Map<string, Promise<Bitmap>>();

/** Draws something that stands on the ground: a picture of the icon set as pixel art with a dark outline, like the creatures. */
export async function drawThing(icon: string, texels: number, tint: Tint = {}): Promise<Bitmap> {
  const key = `${icon} ${texels}`;
  const size = (texels + 2) * PIXELS_PER_TEXEL;
  if (!iconCache.has(key)) iconCache.set(key, rasterise(createIconMarkup(icon, 50, 50, 100), '-4 -4 108 108', size, size).then((fine) => pixelise(fine, 14)));
  const flat = shadeEdges(applyTint(await iconCache.get(key)!, tint));
  return addOutline(flat.reframe(flat.width + 2, flat.height + 2, 1, 1), getOutlineColor(flat)).crop();
}

/** Plants, which bend in the wind. */
const PLANT_PATTERN = /tree|tulip|sunflower|hibiscus|blossom|sheaf|herb|clover/;
const PLANT_SWAY = 0.035;
/** Height of the clouds' shadows, which pass above everything that stands on the ground. */
const CLOUD_HEIGHT = 8;
/** How far the pieces of a road overlap in the game. The clouds' shadows are narrower by this, because a line would show where they overlap. */
const ROAD_OVERLAP = 0.02;

interface Thing {
  picture: Bitmap;
  x: number;
  z: number;
  isPlant?: boolean;
  /** Name of the thing's own node, if the game moves it. */
  name?: string;
}

/** A piece of land: painted ground, water in its ponds, and things that stand on it. */
export class Scenery {
  private readonly things: Thing[] = [];
  private readonly thingCache = new Map<string, Promise<Bitmap>>();
  private atlas?: ReturnType<typeof packThings>;
  private cloudShadows?: Bitmap;

  constructor(readonly plan: GroundPlan) {}

  /** Puts a drawing at (x, z). `size`: its height or width in world units, whichever is larger. */
  async put(icon: string, x: number, z: number, size: number, { shadow = 0.42, ...tint }: Tint & { shadow?: number } = {}): Promise<void> {
    const texels = Math.round(size * this.plan.density);
    const key = `${icon} ${texels} ${JSON.stringify(tint)}`;
    if (!this.thingCache.has(key)) this.thingCache.set(key, drawThing(icon, texels, tint));
    this.putPicture(await this.thingCache.get(key)!, x, z, shadow, undefined, PLANT_PATTERN.test(icon));
  }

  /** Puts a finished picture at (x, z). Its texels are as large as those of the ground. */
  putPicture(picture: Bitmap, x: number, z: number, shadow = 0.42, name?: string, isPlant = false): void {
    this.things.push({ picture, x, z, name, isPlant });
    const width = picture.width / this.plan.density;
    if (shadow) (this.plan.shadows ??= []).push({ at: [x + width * 0.06, z - width * 0.03], size: [width * shadow, width * shadow * 0.55] });
  }

  /** Adds everything to the document, in as few meshes as can be. */
  addTo(document: SceneDocument, parent?: number, ground = 'ground'): void {
    this.addPiece(document, ground, paintGround(this.plan), this.things, parent);
  }

  /**
   * Cuts the land into pieces side by side, which the game lays in front of a walking team again
   * and again. Everything on a piece is a child of its ground, and the piece begins at its node.
   */
  addRoad(document: SceneDocument, count: number, parent: number | readonly number[]): number[] {
    const { area: [left, , w] } = this.plan, width = w / count, ground = paintGround(this.plan);
    return Array.from({ length: count }, (_, i) => {
      const from = left + i * width, cut = new Bitmap(ground.width / count, ground.height).draw(ground, (-i * ground.width) / count, 0);
      // A thing that crosses an edge belongs to both pieces. Otherwise a part of it would disappear with one of them.
      const things = [-w, 0, w].flatMap((shift) => this.things.map((thing) => ({ ...thing, x: thing.x + shift - from })))
        .filter(({ x, picture }) => Math.abs(x - width / 2) < (width + picture.width / this.plan.density) / 2);
      return this.addPiece(document, `road${i + 1}`, cut, things, ...(typeof parent === 'number' ? ([parent, width, from] as const) : ([parent[i]!, width, 0] as const)));
    });
  }

  private addPiece(document: SceneDocument, name: string, ground: Bitmap, things: readonly Thing[], parent?: number, width = this.plan.area[2], x?: number): number {
    const { area: [left, far, w, d], density, ponds } = this.plan;
    const isRoad = x !== undefined, centre = [isRoad ? width / 2 : left + w / 2, 0, far + d / 2] as const;
    const land = document.addMesh(name, new Shape().plane(centre, width, d), { picture: ground, blend: 'cutout' }, isRoad ? { at: [x, 0, 0] } : {}, parent);
    const top = isRoad ? land : parent;
    if (ponds?.length) {
      const ripple = paintWater();
      const [across, along] = [(width * density) / ripple.width, (d * density * 0.62) / ripple.height];
      document.addMesh('water', new Shape().plane([centre[0], -0.3 * (16 / density), centre[2]], width, d, '#ffffff', [0, 0, across, along]), { picture: ripple, flow: [0.03, 0.02] }, {}, top);
    }
    // The slanted camera shows high things further up in the picture. The
    // shadows are therefore moved towards the viewer, to cover the same ground.
    const shaded = isRoad ? width - ROAD_OVERLAP : width;
    const above: Point = [isRoad ? shaded / 2 : centre[0], CLOUD_HEIGHT, centre[2] + CLOUD_HEIGHT / Math.tan(CAMERA_PITCH)];
    const clouds = new Shape().plane(above, shaded, d, '#ffffff', [0, 0, Math.max(1, Math.round(width / 16)), Math.max(1, Math.round(d / 16))]);
    document.addMesh('clouds', clouds, { picture: (this.cloudShadows ??= paintCloudShadows()), blend: 'blend', flow: [-0.02, 0.006] }, {}, top);
    if (!things.length) return land;
    const { picture, areas } = (this.atlas ??= packThings(this.things));
    const shape = new Shape(), plants = new Shape(), surface = { picture, blend: 'cutout' } as const;
    for (const { picture: of, x: at, z, name: own, isPlant } of things) {
      const draw = (on: Shape, foot: Point) => on.sprite(foot, of.width / density, of.height / density, areas.get(of));
      if (own) document.addMesh(own, draw(new Shape(), [0, 0, 0]), surface, { at: [at, 0, z] }, top);
      else draw(isPlant ? plants : shape, [at, 0, z]);
    }
    if (shape.indices.length) document.addMesh('things', shape, surface, {}, top);
    if (plants.indices.length) document.addMesh('plants', plants, { ...surface, sway: PLANT_SWAY }, {}, top);
    return land;
  }

  /** Returns the land as one flat picture, as the scenes' cameras see it. */
  toPicture(): Bitmap {
    const { area: [left, far], density } = this.plan;
    const ground = paintGround(this.plan), ripple = paintWater(), { width, height } = ground;
    const picture = new Bitmap(width, height);
    for (let y = 0; y < height; y += ripple.height) for (let x = 0; x < width; x += ripple.width) picture.draw(ripple, x, y);
    picture.draw(ground);
    for (const thing of this.things.toSorted((a, b) => a.z - b.z)) {
      const [x, foot] = [(thing.x - left) * density, (thing.z - far) * density * Math.sin(CAMERA_PITCH)];
      picture.draw(thing.picture, Math.round(x - thing.picture.width / 2), Math.round(foot - thing.picture.height));
    }
    return picture;
  }
}

function packThings(things: readonly Thing[]): { picture: Bitmap; areas: Map<Bitmap, Area> } {
  const pictures = [...new Set(things.map((t) => t.picture))], { picture, places } = packFrames(pictures), { width, height } = picture;
  return { picture, areas: new Map(places.map(({ x, y, w, h }, i) => [pictures[i]!, [x / width, y / height, (x + w) / width, (y + h) / height]])) };
}

/** A tile of soft shadows, as clouds throw them; it repeats without a seam. */
function paintCloudShadows(): Bitmap {
  const side = 128, tile = new Bitmap(side, side);
  const clouds = [[30, 26, 34, 13], [52, 32, 24, 10], [96, 78, 30, 14], [76, 86, 22, 9], [20, 104, 18, 8]] as const;
  const near = (a: number, b: number) => Math.abs(((a - b + side * 1.5) % side) - side / 2);
  for (let y = 0; y < side; y++) for (let x = 0; x < side; x++) {
    const deep = Math.max(...clouds.map(([cx, cy, w, h]) => 1 - Math.hypot(near(x, cx) / w, near(y, cy) / h)));
    if (deep > 0.16 || (deep > 0 && (x + y) % 2)) tile.set(x, y, [24, 44, 70, 46]);
  }
  return tile;
}

/** A tile of calm water with a few light ripples; it repeats without a seam. */
function paintWater(): Bitmap {
  const [w, h] = [64, 32];
  const tile = new Bitmap(w, h);
  for (let y = 0; y < h; y++) for (let x = 0; x < w; x++) tile.set(x, y, [104, 190, 222, 255]);
  for (const [x, y, length] of [[4, 3, 9], [30, 7, 12], [50, 13, 7], [12, 16, 11], [38, 21, 9], [58, 26, 10], [20, 28, 6]] as const) {
    for (let i = 0; i < length; i++) {
      tile.set((x + i) % w, y, [166, 224, 240, 255]);
      tile.set((x + i + 2) % w, (y + 1) % h, [86, 172, 208, 255]);
    }
  }
  return tile;
}
