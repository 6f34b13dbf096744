/*
 * Holds the colours and icon names that give each catch map its look. The other lands spread
 * `meadow` first, mostly followed by a shared soil, and then set their own values; the later one
 * wins, so the order of the spreads matters. Spreading is shallow: a land that sets `drift` or a
 * list replaces it as a whole and must give it completely.
 */
import type { Tint } from '../../../tools/content/art/color.ts';
import type { GroundPlan } from '../../../tools/content/scenes/ground.ts';
import { soils } from '../soils.ts';

/** Colours and plants of a land. The landscape itself is the same in all catch rooms. */
export interface Land extends Pick<GroundPlan, 'grass' | 'path' | 'flowers'> {
  /**
   * Icon names, which may repeat: the meadow lists the deciduous tree twice and the evergreen
   * once.
   */
  trees: string[];
  /**
   * Missing for the meadow, whose trees keep their own colours. A new land that spreads the meadow
   * has no tint either until it sets one.
   */
  treeTint?: Tint;
  /** Colours of the three bushes. */
  bushes: [leaf: string, shade: string, berry: string][];
  /** Colours of the high grass, from dark to light. */
  blades: [string, string, string, string];
  /** Icons of the low obstacles. The first one, a stone, is drawn a little larger. */
  low: string[];
  /**
   * Not only flowers: the coast lists shells and coral, the heights snowflakes and a rock. Each
   * land gives five names, with repeats where it has fewer kinds.
   */
  flowersStanding: string[];
  /**
   * One icon name, not a list. Lands that don't set it inherit the lotus of the meadow.
   */
  onWater: string;
  /** Particles that drift through the air. */
  drift: { color: [string, string]; count: number; size: [number, number] };
}

/**
 * Serves both as a land of its own and as the base of the others, so a change here reaches each
 * land that doesn't override the value. `low`, for example, also applies to 9002. It sets no
 * ground colours; the other lands take theirs from a soil or, like 9005, write them out.
 */
const meadow: Land = {
  trees: ['deciduous-tree', 'deciduous-tree', 'evergreen-tree'],
  bushes: [['#79bf5a', '#57a04c', '#f6768e'], ['#8ac95f', '#66ab4f', '#ffffff'], ['#6fb665', '#4f975a', '#ffd75e']],
  blades: ['#4d9147', '#62a94f', '#7cc05c', '#a9dc74'],
  low: ['rock', 'wood', 'mushroom', 'brown-mushroom'],
  flowersStanding: ['tulip', 'sunflower', 'hibiscus', 'cherry-blossom', 'four-leaf-clover'],
  onWater: 'lotus',
  drift: { color: ['#ffd3e2', '#fff4f7'], count: 46, size: [0.14, 0.24] },
};

/** Key: id of the catch map. */
export const catchLands: Record<number, Land> = {
  9001: meadow,
  /** 晨雾林道 */
  9002: {
    ...meadow, ...soils.forest,
    trees: ['evergreen-tree', 'evergreen-tree', 'deciduous-tree'], treeTint: { light: 0.92, sat: 0.85 },
    bushes: [['#5f9e5c', '#467f4f', '#cdb4f5'], ['#6aa765', '#4f8a55', '#ffffff'], ['#578f62', '#3f7350', '#f6768e']],
    blades: ['#3a7446', '#4a8a4c', '#5f9f57', '#86bd70'],
    flowersStanding: ['mushroom', 'brown-mushroom', 'herb', 'tulip', 'four-leaf-clover'],
    drift: { color: ['#eef6f2', '#ffffff'], count: 60, size: [0.2, 0.5] },
  },
  /** 砂鸣海岸 */
  9003: {
    ...meadow, ...soils.coast,
    trees: ['palm-tree'], treeTint: { hue: 14, light: 1.12 },
    bushes: [['#8fbf72', '#6ea063', '#f6768e'], ['#7fb58a', '#5c9675', '#ffd75e'], ['#a3c274', '#82a35f', '#ffffff']],
    blades: ['#8f9a4c', '#a8b05a', '#c2c26c', '#dcd88c'],
    low: ['rock', 'wood', 'coral', 'coconut'], flowersStanding: ['spiral-shell', 'hibiscus', 'coral', 'spiral-shell', 'cactus'], onWater: 'lotus',
    drift: { color: ['#fff3cf', '#ffe7a8'], count: 40, size: [0.08, 0.14] },
  },
  /** 雷鸣峡谷 */
  9004: {
    ...meadow, ...soils.canyon, flowers: ['#ffd75e', '#f2a15e', '#fff6df'],
    trees: ['deciduous-tree', 'evergreen-tree', 'deciduous-tree'], treeTint: { hue: -62, sat: 0.9 },
    bushes: [['#d08a48', '#b06c3a', '#ffe08a'], ['#c7a04e', '#a67f40', '#e2483d'], ['#b87a4c', '#97603e', '#ffd75e']],
    blades: ['#96642f', '#b47e3a', '#cf9c4a', '#ecc56a'],
    low: ['rock', 'rock', 'wood', 'brown-mushroom'], flowersStanding: ['fallen-leaf', 'maple-leaf', 'sunflower', 'rock', 'cactus'],
    drift: { color: ['#f2a15e', '#ffd07a'], count: 46, size: [0.14, 0.24] },
  },
  /** 霜落高原 */
  9005: {
    ...meadow, grass: ['#ffffff', '#eaf3fb', '#d3e2f0'], path: '#c7d3de', flowers: ['#bcd8f2', '#ffffff', '#d9c8f2'],
    trees: ['evergreen-tree'], treeTint: { hue: 50, sat: 0.4, light: 1.45 },
    bushes: [['#dcebf5', '#b6cee0', '#e2483d'], ['#cfe2ee', '#a8c2d6', '#8fb4e8'], ['#e6f1f8', '#c0d5e4', '#e2483d']],
    blades: ['#7fa0b8', '#98b7cc', '#b5cfdf', '#dcebf5'],
    low: ['rock', 'wood', 'snowman', 'rock'], flowersStanding: ['snowflake', 'herb', 'snowflake', 'rock', 'snowflake'],
    drift: { color: ['#ffffff', '#eaf4ff'], count: 120, size: [0.12, 0.26] },
  },
};
