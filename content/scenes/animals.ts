import type { SceneDocument } from '../../tools/content/scenes/document.ts';
import { randomAt } from '../../tools/content/scenes/ground.ts';
import { drawThing } from '../../tools/content/scenes/scenery.ts';
import { type Point, Shape } from '../../tools/content/scenes/shape.ts';

const DENSITY = 16;
export type Way = [second: number, at: Point][];

/** Adds an animal or a boat that moves along its way again and again. The icon must face left. */
export async function addMovingIcon(scene: SceneDocument, name: string, icon: string, size: number, way: Way, { flaps = false, hue = 0, parent }: { flaps?: boolean; hue?: number; parent?: number } = {}): Promise<void> {
  const picture = await drawThing(icon, Math.round(size * DENSITY), { hue });
  const top = scene.addNode(name, { at: way[0]![1], extras: { animations: [name] } }, parent);
  scene.addMesh(`${name}_body`, new Shape().sprite([0, 0, 0], picture.width / DENSITY, picture.height / DENSITY), { picture, blend: 'cutout' }, {}, top);
  const seconds = way.at(-1)![0];
  /** Scale of the body over time. With `flaps`, the body gets narrow and wide in turns, like beating wings. Otherwise it is mirrored to face its direction. */
  const turns: [number, Point][] = flaps
    ? Array.from({ length: Math.ceil(seconds / 0.14) }, (_, i) => [i * 0.14, [i % 2 ? 0.35 : 1, 1, 1]])
    : way.slice(1).flatMap(([end, to], i): [number, Point][] => [[way[i]![0], 1], [end - 0.01, 1]].map(([at]) => [at!, [to[0] > way[i]![1][0] ? -1 : 1, 1, 1]]));
  scene.addAnimation(name, [{ node: name, what: 'translation', keys: way }, { node: `${name}_body`, what: 'scale', keys: turns }], true);
}

/** Adds a butterfly that flutters around (x, z). `i`: a number that no other butterfly of the scene has. */
export function addButterfly(scene: SceneDocument, i: number, x: number, z: number, parent?: number): Promise<void> {
  const points = Array.from({ length: 7 }, (_, k): Point => [x + (randomAt(i, k, 62) - 0.5) * 6, 0.8 + randomAt(i, k, 63) * 1.4, z + (randomAt(i, k, 64) - 0.5) * 6]);
  return addMovingIcon(scene, `butterfly_${i}`, 'butterfly', 0.6, [...points, points[0]!].map((at, k) => [k * 2.1, at]), { flaps: true, hue: [0, 150, 90, -60][i % 4]!, parent });
}
