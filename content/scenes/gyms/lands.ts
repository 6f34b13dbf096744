/*
 * Sets the ground colours, plants and house style with which `addLand` in `index.ts` builds each
 * gym land. `addLand` looks an entry up by the land's `word`, hands `style` to `gymHouse`, places
 * the plants itself, and passes the ground colours on to `Scenery`. The record accepts any string
 * as a key, so the type check won't notice a land without an entry; `addLand` would then throw
 * while it takes the entry apart.
 */
import type { Tint } from '../../../tools/content/art/color.ts';
import type { GroundPlan } from '../../../tools/content/scenes/ground.ts';
import type { Style } from './buildings.ts';

/**
 * The ground colours may be left out, as `velmora` does. Whatever isn't taken out by name in
 * `addLand` goes to `Scenery` as part of the ground plan.
 */
interface GymLand extends Pick<GroundPlan, 'grass' | 'path' | 'flowers'> {
  /**
   * Shared by the houses of all four tiers in the land.
   */
  style: Style;
  /**
   * Trees are drawn at random from `things`, so a repeated name is more likely: two of three
   * entries make about two thirds of the trees. `size` is the smallest size; steps of 0.25 are
   * added, so 2.1 gives 2.1, 2.35 or 2.6.
   */
  wood: { things: string[]; size: number; tint?: Tint };
  /**
   * Fills places where no tree was put. These may stand 1.3 units closer to a gym than trees, at a
   * fixed size of 0.6.
   */
  small: string[];
  /**
   * Turns on the whole list of ponds, and keeps plants out of the water.
   */
  ponds?: boolean;
}

/** Look of each land. Key: `word` of the land in `gymLands`. */
export const gymLooks: Record<string, GymLand> = {
  velmora: {
    style: { tiles: '#e8735a', plaster: '#ffe9c4', cloth: '#58aee0', sign: 'herb', top: 'gable', blossom: '#f79ab6' },
    wood: { things: ['deciduous-tree', 'deciduous-tree', 'evergreen-tree'], size: 2.1 }, small: ['tulip', 'sunflower', 'hibiscus', 'four-leaf-clover'], ponds: true,
  },
  dravenne: {
    grass: ['#6f9f74', '#5d8c68', '#4d7a5c'], path: '#b7a58c', flowers: ['#d9b6ff', '#9fe0d0', '#f3e6ff'],
    style: { tiles: '#8a62c4', plaster: '#d9cfe6', cloth: '#b184e0', sign: 'mushroom', top: 'spire', blossom: '#d9b6ff' },
    wood: { things: ['evergreen-tree'], size: 2.6, tint: { hue: 34, light: 0.8, sat: 0.7 } }, small: ['mushroom', 'brown-mushroom', 'herb'], ponds: true,
  },
  solquay: {
    grass: ['#f8e3a8', '#f0d594', '#e7c882'], path: '#fff3cf', flowers: ['#ffffff', '#f7a1b5', '#9fdcd8'],
    style: { tiles: '#3fb0c8', plaster: '#fffaf0', cloth: '#3f9fd0', sign: 'spiral-shell', top: 'dome', blossom: '#9fdcd8' },
    wood: { things: ['palm-tree'], size: 2.5 }, small: ['spiral-shell', 'coral', 'coconut', 'crab'], ponds: true,
  },
  nimrath: {
    grass: ['#b9c46a', '#a5b15c', '#8f9c50'], path: '#d8cf9a', flowers: ['#ffe98a', '#fff6df'],
    style: { tiles: '#f2b233', plaster: '#6f7c94', cloth: '#ffd23f', sign: 'high-voltage', top: 'flat', blossom: '#ffe98a' },
    wood: { things: ['evergreen-tree', 'sheaf-of-rice'], size: 1.9, tint: { hue: -22 } }, small: ['sheaf-of-rice', 'sunflower', 'rock'],
  },
  quellin: {
    grass: ['#e9b873', '#dda45f', '#cc8f4e'], path: '#f6dfb4', flowers: ['#f0705a', '#ffd08a', '#fff0d2'],
    style: { tiles: '#a9442f', plaster: '#f4dcb2', cloth: '#e8735a', sign: 'maple-leaf', top: 'gable', blossom: '#f0705a' },
    wood: { things: ['deciduous-tree'], size: 2.3, tint: { hue: -75, sat: 1.2 } }, small: ['maple-leaf', 'chestnut', 'fallen-leaf', 'mushroom'], ponds: true,
  },
  pervane: {
    grass: ['#d98f62', '#c97f55', '#b87049'], path: '#eebd8d', flowers: ['#ffd75e', '#f3c9a5'],
    style: { tiles: '#d9a066', plaster: '#f0cd9a', cloth: '#3fa39a', sign: 'cactus', top: 'flat', blossom: '#ffd75e' },
    wood: { things: ['cactus', 'rock', 'rock'], size: 1.8 }, small: ['cactus', 'bone', 'rock'],
  },
  zintari: {
    grass: ['#fbfdff', '#eaf3fa', '#d8e6f2'], path: '#c9dae8', flowers: ['#ffffff', '#bfe0f5'],
    style: { tiles: '#5f8fd6', plaster: '#eef6fd', cloth: '#58aee0', sign: 'snowflake', top: 'spire', blossom: '#ffffff' },
    wood: { things: ['evergreen-tree'], size: 2.4, tint: { hue: 50, sat: 0.3, light: 1.5 } }, small: ['snowflake', 'ice', 'rock'], ponds: true,
  },
  morvesk: {
    grass: ['#6d6470', '#5d5562', '#4e4754'], path: '#9a8a86', flowers: ['#ff9a4a', '#ffcf6b'],
    style: { tiles: '#3d3646', plaster: '#8d7f86', cloth: '#f0603a', sign: 'fire', top: 'dome', blossom: '#ff9a4a' },
    wood: { things: ['rock', 'rock', 'volcano'], size: 1.9, tint: { light: 0.72, gild: 0.02 } }, small: ['rock', 'fire', 'bone'],
  },
};
