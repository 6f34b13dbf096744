import type { Bitmap } from '../../../tools/content/art/bitmap.ts';
import type { Tint } from '../../../tools/content/art/color.ts';
import { randomAt, type GroundPlan } from '../../../tools/content/scenes/ground.ts';
import { Scenery } from '../../../tools/content/scenes/scenery.ts';
import { soils } from '../soils.ts';

/*
 * Battlefields in the open, 232 by 560 texels. Positions count from the middle, in units of 16 texels. Phones show 18.9 to 26 units
 * above and below the middle, and the teams stand between z -11 and 10.
 */

const AREA = [-7.25, -28.1, 14.5, 56.2] as const;
const DENSITY = 16;

interface Land extends Omit<GroundPlan, 'area' | 'density'> {
  /** The wood behind the field and along its sides: what grows there, its size and its tint. */
  wood: { things: string[]; size: number; tint?: Tint; /** z of the row that is nearest to the field, and number of rows. */ edge?: number; rows?: number };
  /** Small things that are scattered over the ground. */
  small: string[];
  things?: readonly (readonly [thing: string, x: number, z: number, size: number])[];
  tint?: Tint;
}

/** The trodden ground on which the teams face each other. */
const FIELD = [-6.7, 6.9].map((z) => ({ along: [[-1.7, z], [1.7, z]] as [number, number][], width: 9.2 }));

export async function paintLand({ wood, small, things = [], tint = {}, ...plan }: Land): Promise<Bitmap> {
  const made = new Scenery({ ...plan, area: AREA, density: DENSITY, paths: [...FIELD, ...(plan.paths ?? [])] });
  const grow = (x: number, z: number, salt: number) => made.put(wood.things[Math.floor(randomAt(salt, 1) * wood.things.length)]!, x, z, wood.size + Math.round(randomAt(salt, 2) * 2) * 0.3, { ...wood.tint, ...(randomAt(salt, 3) < 0.3 && { light: (wood.tint?.light ?? 1) * 0.94 }) });
  const { edge = -15, rows = 5 } = wood;
  for (let i = 0; i < rows * 12; i++) {
    const row = Math.floor(i / 12);
    await grow(-7.2 + ((i % 12) + (row % 2) * 0.5) * 1.28 + randomAt(i, 4) * 0.3, edge - (rows - 1 - row) * 2.6 + randomAt(i, 5), i);
  }
  for (let i = 0; i < 22; i++) {
    const z = edge + 3 + i * 1.95;
    if (z < 26) for (const side of [-1, 1]) if (randomAt(i, 20 + side) < 0.8) await grow(side * (7 + randomAt(i, 6 + side) * 0.5), z + randomAt(i, 8 + side), i * 3 + side);
  }
  for (let i = 0; i < 30; i++) {
    const z = -13 + i * 1.3, x = (randomAt(i, 31) - 0.5) * 12;
    const free = z > 12 || z < -12 || (Math.abs(x) > 5.7 && Math.abs(x) < 6.3) || (Math.abs(z + 0.6) < 1.5 && Math.abs(x) > 2.2);
    if (free) await made.put(small[Math.floor(randomAt(i, 32) * small.length)]!, x, z, 0.7, { shadow: 0.25, ...tint });
  }
  for (const [thing, x, z, size] of things) await made.put(thing, x, z, size, tint);
  return made.toPicture();
}

/** Battlefields of the main line's lands. Key: scene name. */
export const lands: Record<string, Land> = {
  /** 青芽草原 */
  Battle_1: {
    wood: { things: ['deciduous-tree', 'deciduous-tree', 'evergreen-tree'], size: 2.7 },
    small: ['tulip', 'sunflower', 'hibiscus', 'cherry-blossom', 'rock', 'four-leaf-clover'],
    ponds: [{ at: [4.6, 15.6], size: [2.2, 2.2] }],
    things: [['duck', 4.4, 15.4, 0.9], ['wood', -4.6, 12.4, 1.3]],
  },
  /** 晨雾林道 */
  Battle_2: {
    ...soils.forest,
    wood: { things: ['evergreen-tree', 'evergreen-tree', 'deciduous-tree'], size: 3.1, tint: { light: 0.93, sat: 0.85 }, edge: -13.4 },
    small: ['mushroom', 'brown-mushroom', 'herb', 'rock', 'mushroom'],
    things: [['wood', 4.6, 12, 1.5], ['mushroom', -4.8, 12.2, 1.3]],
  },
  /** 砂鸣海岸 */
  Battle_3: {
    ...soils.coast,
    wood: { things: ['palm-tree'], size: 3.1, edge: -13, rows: 0 },
    small: ['spiral-shell', 'coral', 'rock', 'coconut', 'spiral-shell'],
    ponds: [{ at: [0, -27], size: [22, 12.6] }],
    things: [['palm-tree', -5.6, -13.4, 3.4], ['palm-tree', 5.4, -13, 3.6], ['palm-tree', 6.6, -14.6, 3], ['desert-island', 3.4, -20, 2.6], ['sailboat', -2.6, -17.4, 2.4], ['beach-with-umbrella', 4.4, 14.6, 2.4], ['crab', -4.6, 12.4, 0.9]],
  },
  /** 雷鸣峡谷 */
  Battle_4: {
    ...soils.canyon,
    wood: { things: ['rock', 'rock', 'rock', 'cactus'], size: 2.4, tint: { gild: 0.05, light: 0.95 } },
    small: ['rock', 'cactus', 'rock', 'bone'],
    things: [['cactus', 4.8, 13.2, 1.8], ['skull', -4.4, 12.6, 0.9]],
  },
  /** 霜落高原 */
  Battle_5: {
    ...soils.heights,
    wood: { things: ['evergreen-tree'], size: 3, tint: { hue: 50, sat: 0.4, light: 1.5 }, edge: -14 },
    small: ['rock', 'snowflake', 'ice', 'rock'],
    ponds: [{ at: [-4.4, 15.8], size: [2.3, 2.4] }],
    things: [['snowman', 4.6, 13, 1.8], ['penguin', -4.4, 15.4, 1]],
  },
};
