/*
 * Describes each weather as a tint over the screen and a set of looping particle emitters.
 * `screenParticles` supplies the shared defaults and spreads `more` last, so an entry can replace
 * any of them, even `size` or `queue`. The other helpers build on it: `rain` combines two depths
 * of streaks with `drops`, which the hail reuses in another colour.
 */
import type { Emitter } from '../../../src/platform/scene3d/particles.ts';
import type { EffectParts, PlacedEmitter } from '../../../tools/content/scenes/effect-writer.ts';

/** Size of a texel in world units. Weather is in front of all pets, but scaled to look as large as in the front row. */
const TEXEL = 0.7 / 16;

export interface Weather {
  /** Colour and opacity of the tint over the whole screen. */
  veil: [color: string, alpha: number];
  /**
   * Emitters that belong to one weather, keyed by a name for each part, such as `far` and `near`.
   */
  parts: EffectParts;
}

/** Particles over the whole screen, which is 9.4 units wide and 17 to 23 high. The origin is its middle. */
const screenParticles = (picture: string, texels: number, more: Partial<PlacedEmitter> & Pick<Emitter, 'count' | 'life'>): PlacedEmitter => ({
  picture, duration: Array.isArray(more.life) ? more.life[1] : more.life, loop: true, size: texels * TEXEL, upright: true, blend: 'blend', fadeIn: 0.06, queue: 3600, ...more,
});
/**
 * The depth is 0, so particles start on a flat plane that only `at` moves nearer or farther.
 */
const box = (w: number, h: number): Emitter['shape'] => ({ kind: 'box', size: [w, h, 0] });
/**
 * `above` is placed at y 12.5 and so spans 11 to 14, around the top edge of the longest screen.
 * `aside` is placed near x -7, left of the screen edge at -4.7, so that wind enters from outside.
 */
const [above, everywhere, aside] = [box(14, 3), box(10, 21), box(2, 22)];

/** Drops that burst on the ground behind the pets. They are drawn larger because they are farther away. */
const drops = (color: string, count: number): PlacedEmitter => {
  // Multiplies both the drop size and the area, so drops at z -57 look as large and cover as much
  // of the screen as nearer ones. Changing the distance means changing this too.
  const larger = 1.72;
  return screenParticles(`drip-${color}-14`, 14 * larger, { count, life: 0.34, duration: 1, frames: 10, alpha: 0.8, shape: box(10 * larger, 21 * larger), at: [0, 0, -57], queue: 3050 });
};

/**
 * Life is divided by speed so that each streak falls 26 units at any speed: at 22, `far` lives
 * 1.18 seconds and goes from y 12.5 to -13.5, below the screen. `near` falls 1.3 times as fast but
 * lives 20 / 22 seconds, which is the same distance. The start at x 2 makes up for part of the
 * slant.
 */
const rain = (count: number, speed: number): EffectParts => ({
  far: screenParticles('streak-a9cfee-20', 20, { count, frames: 1, life: 26 / speed, shape: above, at: [2, 12.5, 0], push: [-speed * 0.16, -speed, 0], spread: 0.4 }),
  near: screenParticles('streak-e4f4ff-32', 32, { count: Math.round(count * 0.5), frames: 1, life: 20 / speed, shape: above, at: [2, 12.5, 0.2], push: [-speed * 0.21, -speed * 1.3, 0], spread: 0.4 }),
  drops: drops('c4e2f6', Math.round(count * 0.6)),
});

/**
 * Life and push depend on each other here: a particle must cross the screen before it ends. Gusts
 * start at x -7.4 and move 17 units in their one second, to 9.6, past the right edge at 4.7. Hail
 * falls 13 * 1.9, or 24.7 units.
 */
export const weather: Record<string, Weather> = {
  EF_xiayu: { veil: ['#24405e', 0.34], parts: rain(130, 22) },
  EF_darizhao: {
    veil: ['#ffd56a', 0.2],
    parts: {
      rays: screenParticles('shaft-fff3b8-320', 320, { count: 5, life: 5, blend: 'add', alpha: 0.3, fadeIn: 0.5, shape: box(9, 1), at: [1.4, 5, 0], push: [0.3, 0, 0] }),
      glints: screenParticles('glint-fffbe0-5', 5, { count: 40, life: [0.7, 1.4], shape: everywhere, push: [0.1, 0.7, 0], fadeIn: 0.4 }),
    },
  },
  EF_bingbao: {
    veil: ['#a9cdee', 0.22],
    parts: {
      hail: screenParticles('ice@7', 9, { count: 46, frames: 1, life: 1.9, shape: above, at: [2, 12.5, 0], push: [-2.2, -13, 0], spread: 0.8 }),
      flakes: screenParticles('glint-ffffff-7', 7, { count: 70, frames: 1, life: 6, shape: above, at: [3, 12.5, 0.1], push: [-0.9, -4.2, 0], spread: 0.5 }),
      breaks: drops('eefaff', 34),
    },
  },
  EF_wu: {
    veil: ['#e6eef2', 0.2],
    parts: {
      low: screenParticles('bank-ffffff-192', 192, { count: 12, life: 16, alpha: 0.5, fadeIn: 0.4, shape: box(16, 18), at: [-3, -1, 0], push: [0.5, 0, 0] }),
      near: screenParticles('bank-eef4f7-256', 256, { count: 7, life: 12, alpha: 0.42, fadeIn: 0.4, shape: box(16, 18), at: [3, -1, 0.2], push: [-0.7, 0, 0] }),
    },
  },
  EF_luanliu: {
    veil: ['#7fc9c0', 0.16],
    parts: {
      wind: screenParticles('gust-f2fffb-64', 64, { count: 34, frames: 1, life: 1, shape: aside, at: [-7.4, 0, 0], push: [17, -0.7, 0], spread: 1.2 }),
      leaves: screenParticles('leaf-fluttering-in-wind@9', 11, { count: 24, frames: 1, life: 1.6, upright: false, spin: [-7, 7], shape: aside, at: [-7, 1, 0.1], push: [9.4, -1, 0], spread: 1.6 }),
    },
  },
  EF_shabao: {
    veil: ['#d9a860', 0.18],
    parts: {
      sand: screenParticles('gust-fbe8bd-24', 24, { count: 120, frames: 1, life: 1, shape: aside, at: [-7.4, 0, 0.1], push: [17, -1.2, 0], spread: 1.6 }),
      dust: screenParticles('bank-e2bd80-192', 192, { count: 6, life: 4.4, alpha: 0.24, fadeIn: 0.3, shape: box(4, 20), at: [-8, 0, 0], push: [4, 0, 0] }),
    },
  },
};
