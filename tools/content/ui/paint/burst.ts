/*
 * Draws short effects as series of square frames. readEffectFrames turns one clip element into
 * pictures that differ in name and time; nothing is drawn until their paint method is called,
 * which runs the chosen effect for that moment. Frames share no drawing state: an effect works out
 * everything from the time and, where it needs chance, from a generator that starts again with a
 * fixed seed.
 */
import type { SKRSContext2D } from '@napi-rs/canvas';
import { color } from '../../../../content/ui/skin.ts';
import { SourceError, type Element } from '../xml.ts';
import type { Picture } from './picture.ts';
import { createSeededRandom } from './sky.ts';

type Draw = (pen: SKRSContext2D, size: number, t: number, tone: string) => void;

/** Short effects as functions of time, 0 to 1. They are drawn in large pixels like the creatures. */
const effects: Record<string, Draw> = {
  /** A ring of sparks that flies apart. */
  sparks(pen, size, t, tone) {
    for (let i = 0; i < 8; i++) {
      // The distance grows fast and then slows down, from 0.12 to 0.46 of the size, while the
      // sparks shrink to one pixel.
      const a = (i / 8) * Math.PI * 2 + 0.4, far = size * (0.12 + 0.34 * (1 - (1 - t) ** 2)), side = Math.max(1, size * 0.09 * (1 - t));
      pen.fillStyle = i % 2 ? tone : '#ffffff';
      square(pen, size / 2 + Math.cos(a) * far, size / 2 + Math.sin(a) * far, side);
    }
  },
  /** Stars that light up and fade over the whole area. */
  twinkle(pen, size, t, tone) {
    const next = createSeededRandom('twinkle');
    for (let i = 0; i < 9; i++) {
      // All three random numbers are drawn before a star can be skipped, or the later stars would
      // jump between frames. With a last number of 0, a star is brightest at t 0.31 and dark from
      // 0.63 on.
      const x = size * (0.12 + next() * 0.76), y = size * (0.12 + next() * 0.76), light = Math.max(0, Math.sin((t * 1.6 - next() * 0.6) * Math.PI));
      const arm = size * 0.07 * light;
      if (arm < 1) continue;
      pen.fillStyle = i % 3 ? tone : '#ffffff';
      pen.fillRect(Math.round(x - arm), Math.round(y - 1), Math.round(arm * 2), 3);
      pen.fillRect(Math.round(x - 1), Math.round(y - arm), 3, Math.round(arm * 2));
    }
  },
  /** Drops that fall and splash. */
  drops(pen, size, t, tone) {
    const next = createSeededRandom('drops'), texel = Math.max(2, Math.round(size / 40));
    for (let i = 0; i < 9; i++) {
      const x = size * (0.14 + next() * 0.72), y = size * Math.min(0.82, (t * 1.5 - next() * 0.5) * 0.9);
      if (y < 0) continue;
      pen.fillStyle = i % 3 ? tone : '#ffffff';
      // The cap of 0.82 stops a drop just below this line at 0.8, where it is drawn as two splash
      // pixels instead.
      if (y < size * 0.8) pen.fillRect(Math.round(x), Math.round(y), texel, texel * 3);
      else for (const side of [-2, 2]) pen.fillRect(Math.round(x + side * texel), Math.round(y - texel), texel, texel);
    }
  },
  /** Light that runs over a calm pond, lower than it is wide. */
  glint(pen, size, t) {
    const next = createSeededRandom('glint');
    pen.fillStyle = '#e8fbff';
    for (let i = 0; i < 7; i++) {
      const x = 0.12 + next() * 0.6, y = 0.3 + next() * 0.4, light = Math.sin((t + next()) * Math.PI * 2);
      if (light > 0.2) pen.fillRect(Math.round(size * (x + t * 0.06)), Math.round(size * y), Math.round(size * 0.16 * light), size / 32);
    }
  },
  /** Beams that open around a middle. */
  rays(pen, size, t, tone) {
    pen.fillStyle = tone;
    pen.globalAlpha = 0.55 * Math.min(1, t * 2);
    for (let i = 0; i < 12; i++) {
      // The beams start at 0.3 of their length, reach all of it at about t 0.71 and keep turning.
      const a = (i / 12) * Math.PI * 2 + t * 0.5, r = (size / 2) * (0.3 + 0.7 * Math.min(1, t * 1.4));
      pen.beginPath();
      pen.moveTo(size / 2, size / 2);
      pen.lineTo(size / 2 + Math.cos(a - 0.11) * r, size / 2 + Math.sin(a - 0.11) * r);
      pen.lineTo(size / 2 + Math.cos(a + 0.11) * r, size / 2 + Math.sin(a + 0.11) * r);
      pen.fill();
    }
    pen.globalAlpha = 1;
  },
};

const square = (pen: SKRSContext2D, x: number, y: number, side: number) => pen.fillRect(Math.round(x - side / 2), Math.round(y - side / 2), Math.round(side), Math.round(side));

/** `<clip name size effect frames color interval/>` */
export function readEffectFrames(el: Element): Picture[] {
  const name = el.take('name'), effect = el.takeChoice('effect', Object.keys(effects));
  if (!name || !effect) throw new SourceError(el.line, 'a clip needs a name and an effect');
  const [size] = el.takeSize('size') ?? [128], count = el.takeNumber('frames') ?? 10, tone = color(el.take('color') ?? 'gold');
  // At half scale a frame of 128 takes 64 pixels in the atlas, while effects still draw in
  // full-size coordinates. The key holds the count because it changes the time of a frame.
  return Array.from({ length: count }, (_, i) => ({
    name: `${name}_${i}`, w: size, h: size, scale: 0.5, smooth: false, key: `${effect} ${count} ${tone}`,
    paint(pen) {
      effects[effect]!(pen, size, i / (count - 1), tone);
    },
  }));
}
