import { type Bitmap, rasterise } from '../../../tools/content/art/bitmap.ts';
import { hex } from '../../../tools/content/art/color.ts';
import { FINE, pixelise } from '../../../tools/content/art/pixelise.ts';
import { SceneDocument } from '../../../tools/content/scenes/document.ts';
import { LEAN, type Point, Shape } from '../../../tools/content/scenes/shape.ts';

/*
 * A battle is seen through a long lens. The painted ground and everybody on it stand at such distances that each of their
 * texels is three pixels wide on the designed screen, though the game draws each row of pets at a size of its own.
 */

const ANGLE = 12;
const [SCREEN_WIDTH, SCREEN_HEIGHT] = [640, 1136];
const TEXEL = 3;
/** Half the world's height that the lens shows, one unit away. */
const SPREAD = Math.tan((ANGLE * Math.PI) / 360);
/** Pets have 16 texels a unit before the game sizes them. */
const distanceOf = (size: number) => ((size / 16) * (SCREEN_HEIGHT / 2)) / (SPREAD * TEXEL);
const unitsPerPixel = (distance: number) => (distance * SPREAD) / (SCREEN_HEIGHT / 2);
/** The camera looks at the world's middle from where the front rows are in focus. */
const FRONT = distanceOf(0.7);
const GROUND = FRONT * 1.12;

/** The world point that shows at a place of the designed screen, so far away. */
function seenAt(x: number, y: number, distance: number): Point {
  const [across, up, near] = [(x - SCREEN_WIDTH / 2) * unitsPerPixel(distance), (SCREEN_HEIGHT / 2 - y) * unitsPerPixel(distance), FRONT - distance];
  return [across, up * Math.cos(LEAN) + near * Math.sin(LEAN), near * Math.cos(LEAN) - up * Math.sin(LEAN)];
}

const middle = (distance: number) => seenAt(SCREEN_WIDTH / 2, SCREEN_HEIGHT / 2, distance);

const rgb = (color: string) => hex(color).slice(0, 3).map((c) => c / 255) as [number, number, number];

/** Feet of the pets on the designed screen: heads stay below the bar of the teams, names above the log. `size` is what the game draws that row at. */
const COLUMNS = [116, 320, 524];
/** Between the two sides; the middle of the painted grounds. */
const FIELD = SCREEN_HEIGHT / 2 + 27;
const rows = [
  { names: ['1', '2', '3'], y: 694, size: 0.7 },
  { names: ['4', '5', '6'], y: 900, size: 0.55 },
  { names: ['11', '22', '33'], y: 474, size: 0.7 },
  { names: ['44', '55', '66'], y: 262, size: 0.65 },
];

const flat = (w: number, h: number) => new Shape().plane([0, 0, 0], w, h / Math.sin(LEAN));
const spot = (markup: string, w: number, h: number) => rasterise(markup, `0 0 ${w} ${h}`, w * FINE, h * FINE).then((fine) => pixelise(fine, 3));
const shadow = spot('<ellipse cx="19" cy="7" rx="18.4" ry="6.4" fill="#17242e"/>', 38, 14);
const ring = spot('<ellipse cx="27" cy="11" rx="24" ry="8.6" fill="none" stroke="#ffe27a" stroke-width="3"/><ellipse cx="27" cy="11" rx="18" ry="5.6" fill="none" stroke="#fff8d8" stroke-width="1.2"/>', 54, 22);
/** Streaks that rush over the darkened field during a special move; they repeat without a seam. */
const streaks = (color: string) => spot(Array.from({ length: 18 }, (_, i) => `<rect x="${(i * 37) % 96}" y="${(i * 23) % 64}" width="${1 + (i % 3)}" height="${12 + ((i * 7) % 20)}" fill="${color}"/>`).join(''), 96, 64);

export async function battlefield(name: string, ground: Bitmap, beyond: string): Promise<SceneDocument> {
  const scene = new SceneDocument(name);
  scene.camera('Main Camera', [0, 0, 0], { angle: ANGLE, distance: FRONT });

  // Seen only past the painted ground, on the longest screens: the game stretches it.
  const far = GROUND * 1.4;
  scene.mesh('beijing', new Shape().plane([0, 0, 0], 60, 90), { color: rgb(beyond) }, { at: middle(far) });
  const texel = unitsPerPixel(GROUND) * TEXEL;
  scene.mesh('ground', new Shape().card([0, 0, 0], ground.width * texel, ground.height * texel), { picture: ground }, { at: seenAt(SCREEN_WIDTH / 2, FIELD, GROUND), turn: [-LEAN, 0, 0] });
  await backdrops(scene);

  const holder = scene.node('Position');
  for (const { names, y, size } of rows) {
    const distance = distanceOf(size), texel = unitsPerPixel(distance) * TEXEL;
    for (const [i, title] of names.entries()) {
      const place = scene.node(title, { at: seenAt(COLUMNS[i]!, y, distance) }, holder);
      scene.mesh('shadow', flat(38 * texel, 14 * texel), { picture: await shadow, blend: 'blend', alpha: 0.3, queue: 3100 }, {}, place);
      const light = scene.node('light', {}, scene.node('MapBase', {}, place));
      scene.mesh('slice_1', flat(54 * texel, 22 * texel), { picture: await ring, blend: 'blend', alpha: 0, queue: 3101 }, {}, light);
    }
  }
  // Before everybody, sized as if it stood among the front rows: moves of the own side come down on the other one.
  const before = distanceOf(0.5);
  scene.node('FullEffect1', { at: seenAt(SCREEN_WIDTH / 2, FIELD - 188, before), scale: before / FRONT });
  scene.node('FullEffect2', { at: seenAt(SCREEN_WIDTH / 2, FIELD + 182, before), scale: before / FRONT });
  return scene;
}

/** A document over the whole screen, before everybody: x and y count from its middle in units of the front rows. */
export function screenEffect(name: string, [color, alpha]: readonly [string, number]): { document: SceneDocument; top: number } {
  const document = new SceneDocument(), distance = distanceOf(0.45);
  const top = document.node(name, { at: middle(distance), turn: [-LEAN, 0, 0], scale: distance / FRONT });
  document.mesh('veil', new Shape().card([0, 0, 0], 11, 26), { color: rgb(color), blend: 'blend', alpha, queue: 3400 }, {}, top);
  return { document, top };
}

/** Behind the pets and over the ground: night falls, and light rushes towards the other side. */
async function backdrops(scene: SceneDocument): Promise<void> {
  const distance = FRONT * 1.06, unit = unitsPerPixel(distance);
  for (const [name, night, light, way] of [['dazhao_self', [0.05, 0.09, 0.2], '#8fd4ff', -1], ['dazhao_enemy', [0.17, 0.04, 0.1], '#ff9a86', 1]] as const) {
    const top = scene.node(name, { at: middle(distance), turn: [-LEAN, 0, 0] });
    const [w, h] = [720 * unit, 1200 * unit];
    scene.mesh('night', new Shape().card([0, 0, 0], w, h), { blend: 'blend', color: [...night], alpha: 0.78, queue: 3010 }, {}, top);
    scene.mesh('streaks', new Shape().card([0, 0, 0], w, h, [0, 0, 720 / 288, 1200 / 192]), { picture: await streaks(light), blend: 'blend', alpha: 0.3, flow: [0, way * 1.6], queue: 3011 }, { at: [0, 0, 0.1] }, top);
  }
}
