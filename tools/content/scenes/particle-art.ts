import { Bitmap } from '../art/bitmap.ts';
import { drawFlipbook, flipbookShapes, type FlipbookShape, drawStillShape, stillShapes } from './flip-art.ts';
import { drawThing } from './scenery.ts';

const GLOW_SIZE = 32;
const BRIGHTNESS_STEPS = 7;

/** Glows. Each function returns the brightness of a place, with x and y from -1 to 1. It is drawn in a few steps. */
const glowShapes: Record<string, (x: number, y: number) => number> = {
  dot: (x, y) => 1.15 - Math.hypot(x, y) * 1.2,
  spark: (x, y) => 1.1 - Math.sqrt(Math.abs(x)) - Math.sqrt(Math.abs(y)),
  rays: (x, y) => (1 - Math.hypot(x, y)) * (0.1 + 0.9 * Math.max(0, Math.cos(Math.atan2(y, x) * 9)) ** 2),
  ring: (x, y) => 1 - Math.abs(Math.hypot(x, y) - 0.8) * 7,
  beam: (x, y) => (1.1 - Math.abs(x) * 2.6) * (1 - Math.max(0, y * -1) ** 3) * 0.9,
  mist: (x, y) => 0.55 - Math.hypot(x, y) * 0.56,
  claw: (x, y) => 1 - Math.abs(Math.hypot(x + 0.9, y + 0.9) - 1.3) * 9 - Math.abs(x - y) * 0.9,
};

function drawGlow(shine: (x: number, y: number) => number): Bitmap {
  const made = new Bitmap(GLOW_SIZE, GLOW_SIZE);
  for (let y = 0; y < GLOW_SIZE; y++) {
    for (let x = 0; x < GLOW_SIZE; x++) {
      const level = Math.round(Math.min(1, shine(((x + 0.5) / GLOW_SIZE) * 2 - 1, ((y + 0.5) / GLOW_SIZE) * 2 - 1)) * BRIGHTNESS_STEPS) / BRIGHTNESS_STEPS;
      if (level > 0) made.set(x, y, [255, 255, 255, level * 255]);
    }
  }
  return made;
}

/**
 * Draws the picture of a particle by its name:
 * - `dot`: a glow.
 * - `burst-ff8a3d` or `burst-ff8a3d-32`: an animation or still picture, with its colour and its size in texels.
 * - `fire` or `fire@10`: a drawing of the icon set, with its size in texels. The picture then has a margin of one texel.
 */
export async function drawParticle(name: string): Promise<Bitmap> {
  const shine = glowShapes[name];
  if (shine) return drawGlow(shine);
  const [shape, color, wide] = name.split('-') as [string, string, string?];
  if (shape in flipbookShapes) return drawFlipbook(shape as FlipbookShape, `#${color}`, Number(wide ?? 64));
  if (shape in stillShapes) return drawStillShape(shape as keyof typeof stillShapes, `#${color}`, Number(wide ?? 16));
  const [icon, texels] = name.split('@') as [string, string?];
  if (!texels) return drawThing(icon, 16);
  const side = Number(texels) + 2, drawn = await drawThing(icon, Number(texels));
  return drawn.reframe(side, side, (side - drawn.width) >> 1, (side - drawn.height) >> 1);
}
