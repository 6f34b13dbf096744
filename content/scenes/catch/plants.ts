/*
 * Draws the meadow's plants, the fence and the treasure boxes as small pixel pictures. Each one is
 * written as vector markup whose units are texels, then goes through one shared step that
 * rasterises it, reduces its colours and usually adds an outline. Results come as promises, and
 * lists keep the order of their source.
 */
import { type Bitmap, rasterise } from '../../../tools/content/art/bitmap.ts';
import { PIXELS_PER_TEXEL, getOutlineColor, addOutline, pixelise } from '../../../tools/content/art/pixelise.ts';
import { block, shadeColor } from '../../../tools/content/scenes/masonry.ts';

/**
 * An outline enlarges the result by one texel on every side, so a 26 by 15 bush comes back as 28
 * by 17. Without that margin the outline would have no room at the edges.
 */
async function draw(markup: string, w: number, h: number, line = true, colors = 7): Promise<Bitmap> {
  const picture = pixelise(await rasterise(markup, `0 0 ${w} ${h}`, w * PIXELS_PER_TEXEL, h * PIXELS_PER_TEXEL), colors);
  return line ? addOutline(picture.reframe(w + 2, h + 2, 1, 1), getOutlineColor(picture)) : picture;
}

/** A tuft of grass. `tips`: where each blade ends, and its colour. */
const tuft = (tips: [x: number, y: number, color: string][], w = 14, h = 11) =>
  draw(tips.map(([x, y, color], i) => `<path d="M${w / 2 + (i - tips.length / 2) * 1.5 - 1.2} ${h}Q${(x + w / 2) / 2} ${(y + h) / 2} ${x} ${y}Q${(x + w / 2) / 2 + 1.4} ${(y + h) / 2} ${w / 2 + (i - tips.length / 2) * 1.5 + 1.5} ${h}z" fill="${color}"/>`).join(''), w, h, false);

/**
 * Grass gets no outline, so its pictures stay 14 by 11. Later blades are painted over earlier
 * ones.
 */
export const tufts = ([DARK, MIDDLE, LIGHT, TIP]: readonly [string, string, string, string]) => Promise.all([
  tuft([[1, 4, DARK], [4, 1, MIDDLE], [7, 0, LIGHT], [10, 2, MIDDLE], [13, 5, DARK]]),
  tuft([[0, 6, DARK], [3, 2, LIGHT], [6, 3, MIDDLE], [9, 0, TIP], [12, 3, MIDDLE]]),
  tuft([[2, 5, MIDDLE], [5, 2, DARK], [8, 1, MIDDLE], [12, 4, LIGHT]]),
]);

/** A piece of the fence in front of the players, two units long. */
export const fence = () =>
  draw('<path d="M0 4h32v3H0z" fill="#d9a86a"/><path d="M0 6h32v1H0z" fill="#a8764a"/><path d="M0 9h32v3H0z" fill="#d09c5f"/><path d="M0 11h32v1H0z" fill="#a8764a"/><path d="M6 1h5v14H6zM22 1h5v14h-5z" fill="#edc88f"/><path d="M10 1h1v14h-1zM26 1h1v14h-1z" fill="#b98452"/>', 32, 15);

/**
 * The meadow picks among bushes 0 to 2, so a land must give at least three sets of colours.
 */
export const bush = (leaf: string, shade: string, berry: string) =>
  draw(`<path d="M2 15q-3-7 3-8 1-6 8-6 6 0 7 5 6 1 4 9z" fill="${leaf}"/><path d="M2 15q0-4 5-3 6 1 9-2 6-1 8 1l0 4z" fill="${shade}"/><g fill="${berry}"><circle cx="7" cy="8" r="1.4"/><circle cx="13" cy="5" r="1.4"/><circle cx="18" cy="9" r="1.4"/><circle cx="11" cy="12" r="1.4"/></g>`, 26, 15);

/** Colours of the treasure boxes: wood and bands. Index: grade, or 0 for boxes without a grade. */
const BOX_COLORS = [['#c98a4e', '#f2c14e'], ['#c98a4e', '#d5dbe3'], ['#5a8fd6', '#ffd75e'], ['#c4557e', '#ffe27a']] as const;
/**
 * The position in the result is the grade, because Promise.all keeps the order of the colours.
 */
export const boxes = () =>
  Promise.all(BOX_COLORS.map(async ([wood, band]) => {
    const plank = (y: number, h: number, light: number) => block(1, y, 18, h, shadeColor(wood, light));
    // The lid fills y 2 to 8, and the belly starts at 8 where it ends.
    const lid = `<path d="M1 8q0-6 5-6h8q5 0 5 6z" fill="${wood}"/>${block(3, 3, 14, 1, shadeColor(wood, 1.25))}${block(1, 6, 18, 1, shadeColor(wood, 0.82))}`;
    const belly = plank(8, 8, 0.92) + plank(11, 1, 0.75) + plank(15, 1, 0.68);
    const bands = [3, 15].map((x) => block(x, 2, 2, 14, band) + block(x + 1, 3, 1, 13, shadeColor(band, 0.8))).join('') + block(1, 8, 18, 1, shadeColor(band, 0.9));
    // Joined last, because it lies across the seam at y 8 and must cover the band there.
    const lock = block(8, 6, 4, 5, band) + block(9, 8, 2, 2, '#4a3328');
    // The box uses ten different fills, more than the default of 7 colours, hence the 12.
    const picture = await draw(lid + belly + bands + lock, 20, 16, true, 12);
    // Makes the picture square, with the box at the bottom.
    return picture.reframe(22, 22, 0, 22 - picture.height);
  }));
