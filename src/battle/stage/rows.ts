import type { Node3D } from '@/platform/scene3d/index.ts';

const ROWS = [[1, 2, 3], [4, 5, 6], [11, 22, 33], [44, 55, 66]];
/** Where the scene has put each place. */
const drawn = new WeakMap<Node3D, number>();

/** How much nearer the camera is when few fight: four pixels a texel in place of three, where no row is full. */
export function nearness(taken: readonly number[]): number {
  const [front = 0, back = 0, far = 0, last = 0] = ROWS.map((row) => row.filter((position) => taken.includes(position)).length);
  return back || last || Math.max(front, far) > 2 ? 1 : 4 / 3;
}

/** Few pets stand in the middle of the field, and not at its left. */
export function centreRows(places: ReadonlyMap<number, Node3D>, taken: readonly number[]): void {
  for (const row of ROWS) {
    const nodes = row.map((position) => places.get(position)!);
    for (const node of nodes) if (!drawn.has(node)) drawn.set(node, node.localPosition.x);
    const across = nodes.map((node) => drawn.get(node)!);
    const held = across.filter((_, i) => taken.includes(row[i]!));
    const shift = held.length ? across[1]! - held.reduce((sum, x) => sum + x) / held.length : 0;
    nodes.forEach((node, i) => (node.localPosition.x = across[i]! + shift));
  }
}
