import { type Bitmap, rasterise } from '../../../tools/content/art/bitmap.ts';
import { hexToRgba } from '../../../tools/content/art/color.ts';
import { PIXELS_PER_TEXEL, pixelise } from '../../../tools/content/art/pixelise.ts';
import { SceneDocument } from '../../../tools/content/scenes/document.ts';
import { CAMERA_PITCH, type Point, Shape } from '../../../tools/content/scenes/shape.ts';

/*
 * The battle camera has a narrow angle of view. The game draws each row of pets at its own size, so each row stands at the
 * distance where its texels are three pixels wide on the designed screen. So does the painted ground.
 */

const ANGLE = 12;
const [SCREEN_WIDTH, SCREEN_HEIGHT] = [640, 1136];
const TEXEL_PIXELS = 3;
/** Half of the height that the camera shows at a distance of one unit. */
const HALF_VIEW_HEIGHT = Math.tan((ANGLE * Math.PI) / 360);
/** Distance at which pets of this size have texels of three pixels. Unscaled pets have 16 texels per unit. */
const distanceOf = (size: number) => ((size / 16) * (SCREEN_HEIGHT / 2)) / (HALF_VIEW_HEIGHT * TEXEL_PIXELS);
const unitsPerPixel = (distance: number) => (distance * HALF_VIEW_HEIGHT) / (SCREEN_HEIGHT / 2);
/** Distance of the camera from the front rows and from the world's origin, at which it looks. */
const FRONT_DISTANCE = distanceOf(0.7);
const GROUND_DISTANCE = FRONT_DISTANCE * 1.12;

/** Returns the world point that appears at (x, y) on the designed screen, at this distance from the camera. */
function screenToWorld(x: number, y: number, distance: number): Point {
  const [across, up, near] = [(x - SCREEN_WIDTH / 2) * unitsPerPixel(distance), (SCREEN_HEIGHT / 2 - y) * unitsPerPixel(distance), FRONT_DISTANCE - distance];
  return [across, up * Math.cos(CAMERA_PITCH) + near * Math.sin(CAMERA_PITCH), near * Math.cos(CAMERA_PITCH) - up * Math.sin(CAMERA_PITCH)];
}

const middle = (distance: number) => screenToWorld(SCREEN_WIDTH / 2, SCREEN_HEIGHT / 2, distance);

const rgb = (color: string) => hexToRgba(color).slice(0, 3).map((c) => c / 255) as [number, number, number];

/**
 * Where the pets' feet are on the designed screen: x here, y in `rows`. `size` is the scale at which the game draws a row.
 * The pets' heads must stay below the bar of the teams, their names above the battle log.
 */
const COLUMN_X = [116, 320, 524];
/** y of the line between the two sides, which is also the middle of the painted ground. */
const FIELD_MIDDLE_Y = SCREEN_HEIGHT / 2 + 27;
const rows = [
  { names: ['1', '2', '3'], y: 694, size: 0.7 },
  { names: ['4', '5', '6'], y: 900, size: 0.55 },
  { names: ['11', '22', '33'], y: 474, size: 0.7 },
  { names: ['44', '55', '66'], y: 262, size: 0.65 },
];

const flat = (w: number, h: number) => new Shape().plane([0, 0, 0], w, h / Math.sin(CAMERA_PITCH));
const spot = (markup: string, w: number, h: number) => rasterise(markup, `0 0 ${w} ${h}`, w * PIXELS_PER_TEXEL, h * PIXELS_PER_TEXEL).then((fine) => pixelise(fine, 3));
const shadow = spot('<ellipse cx="19" cy="7" rx="18.4" ry="6.4" fill="#17242e"/>', 38, 14);
const ring = spot('<ellipse cx="27" cy="11" rx="24" ry="8.6" fill="none" stroke="#ffe27a" stroke-width="3"/><ellipse cx="27" cy="11" rx="18" ry="5.6" fill="none" stroke="#fff8d8" stroke-width="1.2"/>', 54, 22);
/** Streaks that rush over the darkened field during a special move; they repeat without a seam. */
const streaks = (color: string) => spot(Array.from({ length: 18 }, (_, i) => `<rect x="${(i * 37) % 96}" y="${(i * 23) % 64}" width="${1 + (i % 3)}" height="${12 + ((i * 7) % 20)}" fill="${color}"/>`).join(''), 96, 64);

export async function createBattlefield(name: string, ground: Bitmap, beyond: string): Promise<SceneDocument> {
  const scene = new SceneDocument(name);
  scene.camera('Main Camera', [0, 0, 0], { angle: ANGLE, distance: FRONT_DISTANCE });

  // A plain background, which the game stretches. Only very long screens show it, beyond the painted ground.
  const far = GROUND_DISTANCE * 1.4;
  scene.addMesh('beijing', new Shape().plane([0, 0, 0], 60, 90), { color: rgb(beyond) }, { at: middle(far) });
  const texel = unitsPerPixel(GROUND_DISTANCE) * TEXEL_PIXELS;
  scene.addMesh('ground', new Shape().card([0, 0, 0], ground.width * texel, ground.height * texel), { picture: ground }, { at: screenToWorld(SCREEN_WIDTH / 2, FIELD_MIDDLE_Y, GROUND_DISTANCE), turn: [-CAMERA_PITCH, 0, 0] });
  await addBackdrops(scene);

  const holder = scene.addNode('Position');
  for (const { names, y, size } of rows) {
    const distance = distanceOf(size), texel = unitsPerPixel(distance) * TEXEL_PIXELS;
    for (const [i, title] of names.entries()) {
      const place = scene.addNode(title, { at: screenToWorld(COLUMN_X[i]!, y, distance) }, holder);
      scene.addMesh('shadow', flat(38 * texel, 14 * texel), { picture: await shadow, blend: 'blend', alpha: 0.3, queue: 3100 }, {}, place);
      const light = scene.addNode('light', {}, scene.addNode('MapBase', {}, place));
      scene.addMesh('slice_1', flat(54 * texel, 22 * texel), { picture: await ring, blend: 'blend', alpha: 0, queue: 3101 }, {}, light);
    }
  }
  // Nodes for effects over a whole side. They are in front of all pets, but scaled to look as large as in the front row.
  // Skills of the player's side use `FullEffect1`, which lies over the opponents.
  const before = distanceOf(0.5);
  scene.addNode('FullEffect1', { at: screenToWorld(SCREEN_WIDTH / 2, FIELD_MIDDLE_Y - 188, before), scale: before / FRONT_DISTANCE });
  scene.addNode('FullEffect2', { at: screenToWorld(SCREEN_WIDTH / 2, FIELD_MIDDLE_Y + 182, before), scale: before / FRONT_DISTANCE });
  return scene;
}

/** Creates an effect over the whole screen, in front of all pets. x and y count from the middle of the screen, in units of the front rows. */
export function createScreenEffect(name: string, [color, alpha]: readonly [string, number]): { document: SceneDocument; top: number } {
  const document = new SceneDocument(), distance = distanceOf(0.45);
  const top = document.addNode(name, { at: middle(distance), turn: [-CAMERA_PITCH, 0, 0], scale: distance / FRONT_DISTANCE });
  document.addMesh('veil', new Shape().card([0, 0, 0], 11, 26), { color: rgb(color), blend: 'blend', alpha, queue: 3400 }, {}, top);
  return { document, top };
}

/** Adds what a special move shows between the ground and the pets: darkness, and streaks of light that rush towards the other side. */
async function addBackdrops(scene: SceneDocument): Promise<void> {
  const distance = FRONT_DISTANCE * 1.06, unit = unitsPerPixel(distance);
  for (const [name, night, light, way] of [['dazhao_self', [0.05, 0.09, 0.2], '#8fd4ff', -1], ['dazhao_enemy', [0.17, 0.04, 0.1], '#ff9a86', 1]] as const) {
    const top = scene.addNode(name, { at: middle(distance), turn: [-CAMERA_PITCH, 0, 0] });
    const [w, h] = [720 * unit, 1200 * unit];
    scene.addMesh('night', new Shape().card([0, 0, 0], w, h), { blend: 'blend', color: [...night], alpha: 0.78, queue: 3010 }, {}, top);
    scene.addMesh('streaks', new Shape().card([0, 0, 0], w, h, [0, 0, 720 / 288, 1200 / 192]), { picture: await streaks(light), blend: 'blend', alpha: 0.3, flow: [0, way * 1.6], queue: 3011 }, { at: [0, 0, 0.1] }, top);
  }
}
