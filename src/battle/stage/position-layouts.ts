/** Sizes and offsets for one position on the field. */
export interface PositionLayout {
  /** Scale of the pet's figure. */
  size: number;
  /** Final scale of the ring and the shadow under the pet. */
  ring: number;
  /** Pixels from the pet's feet up to the top of its panel. */
  panel: number;
  /** How far a pet lunges when it uses a skill, in world units: `x` across the field, `z` towards the viewer. */
  lunge: readonly [x: number, z: number];
}

const createRow = (size: number, ring: number, panel: number, z: number, across: readonly number[]) => across.map((x): PositionLayout => ({ size, ring, panel, lunge: [x, z] }));

const ownLayouts = [...createRow(0.7, 1, 140, -0.2, [0.2, 0, -0.5]), ...createRow(0.55, 0.85, 150, -0.2, [0.3, 0, -0.5])];
const otherLayouts = [...createRow(0.7, 1, 110, 0.25, [0.25, 0, -0.25]), ...createRow(0.65, 1, 100, 0.25, [0.25, 0, -0.25])];

/** Key: position. 1 to 6 are on the player's side; 11, 22, 33, 44, 55 and 66 on the other. */
export const positionLayouts: ReadonlyMap<number, PositionLayout> = new Map([...ownLayouts.map((p, i) => [i + 1, p] as const), ...otherLayouts.map((p, i) => [(i + 1) * 11, p] as const)]);
