import type { Range } from '../../../src/platform/scene3d/particles.ts';
import { Bitmap } from '../art/bitmap.ts';
import { randomAt } from './ground.ts';
import type { EffectParts, PlacedEmitter } from './effect-writer.ts';
import { drawParticle } from './particle-art.ts';

/** Twice the number of texels in a world unit, because the code that plays sheets draws them twice as large. */
const PIXELS_PER_UNIT = 46;
const FRAME_SIZE = 96;
const COLUMNS = 5;
// The code that plays a sheet centres it on a pet before the sheet has its size,
// which is half a unit too high. The pivot at the upper edge corrects that.

/** Draws an effect frame by frame, for hosts that show sheets instead of the effect's prefab. `texel`: size of a texel in world units. */
export async function drawEffectSheet(parts: EffectParts, texel: number, seconds: number, frames: number): Promise<{ picture: Bitmap; meta: object }> {
  const made = Array.from({ length: frames }, () => new Bitmap(FRAME_SIZE, FRAME_SIZE));
  const emitters = Object.values(parts);
  for (const [salt, emitter] of emitters.entries()) {
    const art = await drawParticle(emitter.picture!), side = art.height;
    for (let i = 0; i < emitter.count; i++) {
      const fly = getParticleFlight(emitter, i, salt);
      for (let f = 0; f < frames; f++) {
        const age = (f / frames) * seconds - fly.birth;
        if (age < 0 || age >= fly.life) continue;
        const { x, y } = fly.at(age), frame = emitter.frames ? Math.floor((age / fly.life) * emitter.frames) : 0;
        const picture = emitter.frames ? art.crop({ x: frame * side, y: 0, w: side, h: side }) : art;
        made[f]!.draw(picture, Math.round(FRAME_SIZE / 2 + x / texel - side / 2), Math.round(FRAME_SIZE / 2 - (y - 1) / texel - side / 2));
      }
    }
  }
  const picture = new Bitmap(COLUMNS * FRAME_SIZE, Math.ceil(frames / COLUMNS) * FRAME_SIZE);
  const sprites = made.map((frame, i) => {
    const [x, top] = [(i % COLUMNS) * FRAME_SIZE, Math.floor(i / COLUMNS) * FRAME_SIZE];
    picture.draw(frame, x, top);
    return { x, y: picture.height - top - FRAME_SIZE, w: FRAME_SIZE, h: FRAME_SIZE, pixelsPerUnit: PIXELS_PER_UNIT, pivotX: FRAME_SIZE / 2, pivotY: FRAME_SIZE };
  });
  return { picture, meta: { height: picture.height, sprites } };
}

/** Returns when a particle is born, how long it lives and where it is at each age, calculated as on the video card. */
function getParticleFlight(e: PlacedEmitter, i: number, salt: number) {
  const luck = (n: number) => randomAt(i, salt, n), between = (range: Range = 0, n = 1) => (typeof range === 'number' ? range : range[0] + (range[1] - range[0]) * luck(n));
  const { kind, size } = e.shape ?? { kind: 'ball', size: 0 }, angle = luck(2) * Math.PI * 2, away = [Math.cos(angle), Math.sin(angle)];
  const start = typeof size === 'number' ? away.map((a) => a * size * luck(3)) : kind === 'box' ? [(luck(3) - 0.5) * size[0], (luck(4) - 0.5) * size[1]] : [0, 0];
  const speed = between(e.speed, 5), [px, py] = e.push ?? [0, 0], { at = [0, 1] } = e;
  return {
    birth: (e.delay ?? 0) + (e.duration * i) / e.count,
    life: between(e.life, 6),
    at: (age: number) => ({ x: at[0] + start[0]! + (away[0]! * speed + px) * age, y: at[1] + start[1]! + (away[1]! * speed + py) * age - 0.5 * (e.gravity ?? 0) * age * age }),
  };
}
