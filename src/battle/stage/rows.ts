import type { Node3D } from '@/platform/scene3d/index.ts';

const ROWS = [[1, 2, 3], [4, 5, 6], [11, 22, 33], [44, 55, 66]];
/** Original x of the node of each position on the field. */
const originalX = new WeakMap<Node3D, number>();

/** Zoom of the camera: 4/3 if only the front rows hold pets and neither is full, else 1. At 4/3 a texel covers four pixels instead of three. */
export function getZoom(taken: readonly number[]): number {
  const [front = 0, back = 0, far = 0, last = 0] = ROWS.map((row) => row.filter((position) => taken.includes(position)).length);
  return back || last || Math.max(front, far) > 2 ? 1 : 4 / 3;
}

/** Moves the pets of each row to the middle of the field. Otherwise a few pets would all stand on the left. */
export function centreRows(positionNodes: ReadonlyMap<number, Node3D>, taken: readonly number[]): void {
  for (const row of ROWS) {
    const nodes = row.map((position) => positionNodes.get(position)!);
    for (const node of nodes) if (!originalX.has(node)) originalX.set(node, node.localPosition.x);
    const across = nodes.map((node) => originalX.get(node)!);
    const takenAcross = across.filter((_, i) => taken.includes(row[i]!));
    const shift = takenAcross.length ? across[1]! - takenAcross.reduce((sum, x) => sum + x) / takenAcross.length : 0;
    nodes.forEach((node, i) => (node.localPosition.x = across[i]! + shift));
  }
}
