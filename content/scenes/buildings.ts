/*
 * Composes the houses of the city as strings of vector markup, each with the size of its drawing.
 * Parts are joined from back to front, so moving one changes what it hides. Large or repeated
 * houses have a function of their own, while the rest are written directly in the table. The table
 * is evaluated when the module loads, so the constants it uses, also through those functions, must
 * be defined above it.
 */
import { createIconMarkup } from '../../tools/content/art/icons.ts';
import { awning, block, bush, column, ellipse, door, flag, pane, plate, roof, polygon, shadeColor, wall } from '../../tools/content/scenes/masonry.ts';

export interface Building {
  /** In texels. */
  size: [w: number, h: number];
  /**
   * Coordinates start at the top left and y grows downwards, so a house stands on a line a little
   * above the height in `size`.
   */
  markup: string;
}
/**
 * Takes absolute coordinates. A sign on a plate therefore repeats the plate's own x and y, and
 * both must be changed together.
 */
const sign = (name: string, x: number, y: number, size: number) => createIconMarkup(name, x, y, size);
/**
 * The highlight sits up and to the left and scales with the ball: for radius 4 at 24,54 it has
 * radius 1.4 and lies at 22.8,52.6.
 */
const orb = (x: number, y: number, r: number, color: string) => ellipse(x, y, r, color) + ellipse(x - r * 0.3, y - r * 0.35, r * 0.35, '#ffffff');
/**
 * The order matters, because the shop picks balls by index. The capsule machine adds the reversed
 * list to get twelve balls in rows of five; `toReversed` makes a copy, so this shared list stays
 * as it is.
 */
const orbs = ['#f0705a', '#58aee0', '#ffcf4f', '#7ac568', '#b184e0', '#f79ab6'];

/** Layers of sandstone, each narrower than the one below. */
function pyramid(): string {
  const layers = Array.from({ length: 6 }, (_, i) => {
    // Each step moves in by 5.5 and loses 11 of its width, so every layer stays centred on x 39.
    // The lowest covers 4 to 74 at y 50, the highest 31.5 to 46.5 at y 10.
    const [x, y, w] = [4 + i * 5.5, 50 - i * 8, 70 - i * 11];
    const stone = i % 2 ? '#f0cd84' : '#e9c173';
    // The shaded part starts at 0.62 of the width and takes the other 0.38, so it ends exactly at
    // the layer's edge. It is 6 high because the bright edge takes the upper 2 of the 8 texels.
    return block(x, y, w, 8, stone) + block(x, y, w, 2, '#fbe3a8') + block(x + w * 0.62, y + 2, w * 0.38, 6, shadeColor(stone, 0.86)) + [0.2, 0.45, 0.78].map((at) => block(x + w * at, y + 3, 1, 4, shadeColor(stone, 0.78))).join('');
  });
  // The cap rests on the top layer at y 10. The blocks of the entrance shrink from dark to bright
  // but all end at y 58, the foot of the lowest layer, which makes the opening look deep and lit.
  return layers.join('') + polygon('34,10 39,2 44,10', '#ffe27a') + ellipse(39, 7, 1.6, '#ffffff') + block(28, 38, 22, 20, '#c99652') + block(31, 41, 16, 17, '#5a3f3a') + block(33, 44, 12, 14, '#ffb84d') + block(35, 48, 8, 10, '#ffe9a0') + orb(24, 54, 4, '#e2574c') + orb(54, 54, 4, '#3fb0a8');
}

/** A round tower that breaks through the clouds. */
function tower(): string {
  const floors = [0, 1, 2, 3].map((i) => {
    // Index 0 is the top floor. Floors follow at steps of 17, which is also their height, so they
    // meet without a gap and end at y 104. Each is 4 wider than the one above.
    const [y, w] = [36 + i * 17, 26 + i * 4];
    // Keeps every floor centred on x 30, where the windows, the tip of the roof and the door are
    // centred too.
    const x = 30 - w / 2;
    // The blue ledge sticks out by 3 on both sides. The lowest floor gets no window because the
    // door takes its place.
    return block(x, y, w, 17, '#e8ecf6') + block(x + w - 6, y, 6, 17, '#c3cce2') + block(x - 3, y, w + 6, 4, '#6d8fd0') + block(x - 3, y, w + 6, 1, '#9db8ea') + (i < 3 ? pane(27, y + 7, 6, 6, '#ffe08a') : '');
  });
  // `s` scales offsets and radii alike, so a cloud keeps its form at any size. The last oval is
  // tinted and gives a shaded side.
  const cloud = (x: number, y: number, s: number) => ellipse(x, y, 8 * s, '#ffffff', 4 * s) + ellipse(x - 4 * s, y + s, 6 * s, '#ffffff', 3 * s) + ellipse(x + 5 * s, y + 1.5 * s, 6 * s, '#e3effa', 2.6 * s);
  // The lighter triangle covers the left part of the darker one and so gives the roof two faces.
  // The block at y 34 hides the seam with the top floor. Clouds come after the floors, so they
  // pass in front of the tower.
  return floors.join('') + polygon('30,6 48,36 12,36', '#5a7cc4') + polygon('30,6 36,36 12,36', '#7698dc') + block(12, 34, 36, 3, '#44619f') + ellipse(30, 6, 3, '#ffd75e') + flag(30, 0, '#f0705a', 6) + cloud(12, 50, 1) + cloud(49, 66, 0.9) + door(24, 104, 12, 15, '#5a7cc4') + bush(8, 100, 6, '#ffd75e') + bush(52, 100, 6, '#f79ab6');
}

/** A ring of seats behind arches. */
function arena(stone: string, cloth: string, emblem: string): string {
  // Six bays at steps of 11.4. The third and fourth, at x 28.8 and 40.2, stay empty because the
  // gate from x 25 to 49 stands there.
  const arches = [0, 1, 2, 3, 4, 5].map((i) => (i === 2 || i === 3 ? '' : block(6 + i * 11.4, 33, 7, 14, shadeColor(stone, 0.55), 3) + block(6 + i * 11.4, 44, 7, 3, shadeColor(stone, 0.7))));
  // The order builds the depth: flags and the far side of the ring first, then the front wall,
  // which hides their lower parts, then the near rim and the gate. Positions are fixed, so both
  // houses that use this function have the same size and differ only in colours and emblem.
  return [
    flag(7, 3, cloth), flag(64, 3, cloth), ellipse(37, 19, 35, shadeColor(stone, 0.9), 12), ellipse(37, 18, 31, shadeColor(stone, 0.7), 9), ellipse(37, 20, 24, '#e9cf96', 6),
    block(2, 19, 70, 33, stone), ellipse(37, 19, 35, shadeColor(stone, 1.08), 6), ellipse(37, 17, 33, '#e9cf96', 5), block(2, 26, 70, 3, cloth), block(2, 48, 70, 4, shadeColor(stone, 0.75)), arches.join(''),
    block(25, 27, 24, 25, shadeColor(stone, 1.08)), block(28, 37, 18, 15, '#5b4640', 5), block(31, 41, 12, 11, '#ffcf6b', 4), plate(37, 26, 9, sign(emblem, 37, 26, 15)),
  ].join('');
}

/**
 * Draws one panel, whose last column is white and serves as a bar of the frame. The glasshouse
 * places five panels of width 12 at steps of 12, from x 5 to 65, so they join without gaps.
 */
const glass = (x: number, w: number) => block(x, 22, w, 26, '#bfeadb') + block(x + 2, 24, 2, 20, '#eafbf4') + block(x + w - 1, 22, 1, 26, '#ffffff');

/** Houses of the main city. Key: name of the house's scene node. */
export const buildings = {
  zc_shangdian: {
    size: [70, 60],
    markup: wall(6, 24, 58, 34, '#ffe9c4') + roof(1, 4, 68, 22, '#e8735a') + awning(8, 29, 54, '#f0705a') + pane(11, 41, 14, 9) + pane(45, 41, 14, 9) + door(29, 58, 12, 15) + plate(35, 14, 9, sign('shopping-bags', 35, 14, 14)) + orb(6, 55, 3, orbs[2]!) + orb(11, 56, 2.6, orbs[0]!) + bush(65, 55, 5, '#f79ab6'),
  },
  zc_jishi: {
    size: [72, 60],
    markup: flag(35, 0, '#ffcf4f', 8) + block(8, 28, 56, 30, '#a9744b') + polygon('36,5 70,30 2,30', '#58aee0') + polygon('36,5 46,30 26,30', '#fff8ea') + polygon('36,5 15,30 6,30', '#fff8ea') + polygon('36,5 66,30 57,30', '#fff8ea') + awning(2, 28, 68, '#58aee0', 8)
      + block(11, 38, 50, 9, '#7b5236') + orbs.map((c, i) => orb(15 + i * 8.4, 43, 3.4, c)).join('') + block(8, 47, 56, 11, '#d9a066') + block(8, 47, 56, 2, '#f0c48a') + [16, 28, 44, 56].map((x) => block(x, 50, 1, 8, '#b57f4c')).join('') + plate(36, 53, 6, orb(36, 53, 4, '#f0705a')),
  },
  zc_yuanzhengzhilu: {
    size: [76, 74],
    markup: polygon('2,72 20,18 32,36 44,4 74,72', '#8fa3b8') + polygon('44,4 34,30 40,26 45,32 51,24 56,30', '#ffffff') + polygon('20,18 14,36 19,32 24,37 27,28', '#ffffff') + polygon('44,4 74,72 50,72 51,26', '#748aa2') + block(16, 44, 9, 28, '#d7c7ae') + block(53, 44, 9, 28, '#d7c7ae') + block(22, 44, 3, 28, '#b8a78d') + block(59, 44, 3, 28, '#b8a78d')
      + block(25, 48, 28, 24, '#efd7a4') + polygon('25,72 33,56 45,56 53,72', '#d9b679') + polygon('33,56 37,48 41,48 45,56', '#e6c78d') + roof(9, 36, 60, 11, '#c8643f', 4) + flag(11, 22, '#f0705a') + flag(65, 22, '#f0705a') + plate(39, 43, 8, sign('compass', 39, 43, 13)),
  },
  zc_zhuochongdahui: { size: [74, 54], markup: arena('#cfe6b4', '#58a84e', 'trophy') },
  zc_xunbaodui: {
    size: [70, 60],
    markup: block(50, 6, 8, 16, '#a79a8c') + wall(8, 28, 54, 30, '#c98f58') + [34, 40, 46].map((y) => block(8, y, 54, 1, '#a9744b')).join('') + roof(2, 9, 66, 21, '#5f9e6a', 16) + pane(14, 37, 10, 10, '#ffe08a') + door(30, 58, 13, 17, '#6f4a30') + plate(36, 19, 9, sign('world-map', 36, 19, 14)) + block(50, 47, 14, 10, '#a9612f') + block(50, 45, 14, 5, '#c97a3c', 2) + block(50, 50, 14, 1, '#ffd75e') + block(56, 48, 3, 5, '#ffd75e') + bush(6, 55, 5),
  },
  zc_zhongzhiyuan: {
    size: [72, 56],
    markup: ellipse(36, 24, 30, '#a6dfcb', 20) + ellipse(30, 18, 16, '#d3f5e8', 9) + block(4, 22, 64, 30, '#dff6ec') + [5, 17, 29, 41, 53].map((x) => glass(x, 12)).join('') + block(4, 20, 64, 3, '#ffffff') + [20, 36, 52].map((x) => block(x, 6, 1, 15, '#ffffff')).join('')
      + bush(13, 42, 6, '#f0705a') + bush(58, 42, 6, '#ffcf4f') + sign('sunflower', 20, 36, 17) + sign('seedling', 52, 36, 15) + block(2, 47, 68, 7, '#a9744b') + block(2, 47, 68, 2, '#c98f58') + door(30, 54, 12, 18, '#5f9e6a') + plate(36, 16, 8, sign('cherries', 36, 16, 12)),
  },
  zc_chengjiutang: {
    size: [72, 62],
    markup: block(4, 54, 64, 6, '#d8cbb8') + block(8, 50, 56, 5, '#eadfcd') + block(10, 26, 52, 25, '#cbb89b') + block(30, 34, 12, 17, '#7b5d4a', 5) + [10, 21, 45, 56].map((x) => column(x, 26, 25)).join('') + block(6, 21, 60, 6, '#f7efe0') + block(6, 25, 60, 2, '#ffcf4f') + polygon('36,2 68,21 4,21', '#f0b44c') + polygon('36,6 60,20 12,20', '#fff3d6') + sign('glowing-star', 36, 14, 12) + ellipse(36, 2, 2.4, '#ffe27a'),
  },
  zc_tiankongzhita: { size: [60, 106], markup: tower() },
  zc_PVP: { size: [74, 54], markup: arena('#f2c9a2', '#d9503f', 'crossed-swords') },
  zc_tujian: {
    size: [72, 62],
    markup: wall(8, 28, 56, 32, '#e6eefb') + roof(2, 10, 68, 20, '#5a8fd0') + block(22, 4, 28, 26, '#f6f8ff') + polygon('36,-2 54,8 18,8', '#4a78b8') + plate(36, 18, 9, sign('closed-book', 36, 18, 13)) + pane(13, 38, 11, 11, '#ffe08a') + pane(48, 38, 11, 11, '#ffe08a') + door(30, 60, 12, 17, '#4a78b8') + bush(8, 56, 5, '#ffffff') + bush(64, 56, 5, '#ffffff'),
  },
  zc_niudanzhongxin: {
    size: [66, 68],
    markup: ellipse(33, 24, 26, '#cfeaf6', 23) + orbs.concat(orbs.toReversed()).map((c, i) => orb(16 + (i % 5) * 8.6, 40 - Math.floor(i / 5) * 9 - (i % 2) * 2, 5, c)).join('') + `<ellipse cx="25" cy="13" rx="9" ry="5" fill="#ffffff" opacity="0.9"/>` + ellipse(33, 3, 5, '#ffcf4f') + block(6, 40, 54, 26, '#f0705a', 4) + block(4, 38, 58, 5, '#fff8ea', 2) + block(54, 43, 6, 23, '#c9503e') + block(6, 62, 54, 4, '#a9422f')
      + door(12, 66, 11, 15, '#7b3a5a') + plate(43, 52, 8, ellipse(43, 52, 5, '#ffcf4f') + block(42, 47, 2, 10, '#b9681a') + block(38, 51, 10, 2, '#b9681a')),
  },
  zc_jinzita: { size: [78, 60], markup: pyramid() },
  zc_jiqi: {
    size: [72, 64],
    markup: block(50, 4, 10, 28, '#b5654a') + block(48, 4, 14, 4, '#8a4a38') + block(12, 12, 8, 20, '#b5654a') + block(10, 12, 12, 3, '#8a4a38') + wall(6, 30, 60, 32, '#b9dcd8') + polygon('2,32 2,22 20,14 20,22 38,14 38,22 56,14 70,22 70,32', '#3f8f8a') + polygon('2,22 20,14 20,17 2,25', '#6fc0b8') + polygon('20,22 38,14 38,17 20,25', '#6fc0b8') + polygon('38,22 56,14 56,17 38,25', '#6fc0b8') + sign('gear', 17, 44, 18) + sign('gear', 29, 37, 11) + block(40, 38, 22, 24, '#4d5f6e', 2) + block(42, 40, 18, 22, '#ffb84d') + block(42, 50, 18, 12, '#f08a3c') + polygon('51,44 56,50 51,56 46,50', '#e9fbff') + polygon('51,44 51,56 46,50', '#a6e4f2'),
  },
} satisfies Record<string, Building>;
