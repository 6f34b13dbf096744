/*
 * Fills the catch meadow with motion: butterflies, three swans and two looping clouds of specks.
 * Butterflies and swans are added one after another, and each swan's path is written as offsets
 * from a resting point on its pond. Colour, count and size of the petals come from the land, while
 * the pollen is the same everywhere.
 */
import type { Emitter } from '../../../src/platform/scene3d/particles.ts';
import type { SceneDocument } from '../../../tools/content/scenes/document.ts';
import { randomAt } from '../../../tools/content/scenes/ground.ts';
import type { Point } from '../../../tools/content/scenes/shape.ts';
import { addButterfly, addMovingIcon } from '../animals.ts';
import { CREATURE_OFFSET_Z } from './cells.ts';
import type { Land } from './lands.ts';

/** Particle pictures that are used below and that the effect writer must draw. */
export const meadowParticles = ['dot'];
/**
 * The type leaves out picture, shape, loop and blend, so a caller cannot replace these shared
 * values by accident.
 */
const drifting = (emitter: Omit<Emitter, 'picture' | 'shape' | 'loop' | 'blend'>) => ({
  particles: { picture: '../../particles/dot.png', loop: true, blend: 'blend' as const, shape: { kind: 'box' as const, size: [46, 2, 34] as [number, number, number] }, ...emitter },
});

/** Adds butterflies, swans and drifting particles. */
export async function addLife(scene: SceneDocument, { color, count, size }: Land['drift']): Promise<void> {
  // x runs from -3 to 25.8 in even steps. Only z is scattered, between -19 and -4.
  for (let i = 0; i < 9; i++) await addButterfly(scene, i, -3 + i * 3.6, -19 + randomAt(i, 1, 61) * 15);
  const swim = (name: string, size: number, at: Point, way: [second: number, x: number, z: number][]) => addMovingIcon(scene, name, 'swan', size, way.map(([second, x, z]) => [second, [at[0] + x, 0, at[2] + z]]));
  // The last offset repeats the first, so the path ends where it began.
  const big: Point = [19.3, 0, -13.4 - CREATURE_OFFSET_Z], around: [number, number, number][] = [[0, -2.4, 0.2], [9, 2.4, 0.8], [14, 1, -0.9], [20, -2.4, 0.2]];
  await swim('swan', 1.15, big, around);
  // Shares the big swan's path and times, so it keeps the same distance from it throughout.
  await swim('young_swan', 0.75, [big[0] - 0.9, 0, big[2] + 0.25], around);
  await swim('other_swan', 1.05, [1, 0, -19.3 - CREATURE_OFFSET_Z], [[0, 1.2, 0.3], [8, -1.4, -0.1], [16, 1.2, 0.3]]);
  const at: Point = [11, 3, -11];
  scene.addNode('petals', { at, extras: drifting({ count, duration: 10, life: [7, 10], size, push: [-0.6, -0.35, 0.4], spread: 0.3, color, fadeIn: 0.1 }) });
  scene.addNode('pollen', { at: [at[0], 0.6, at[2]], extras: drifting({ count: 40, duration: 5, life: [3, 5], size: [0.08, 0.16], push: [0.1, 0.25, 0], spread: 0.15, color: ['#fffbd0', '#ffe98a'], fadeIn: 0.4 }) });
}
