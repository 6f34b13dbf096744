import { type Bitmap, rasterise } from '../../../tools/content/art/bitmap.ts';
import { FINE, inkOf, outline, pixelise } from '../../../tools/content/art/pixelise.ts';

async function draw(markup: string, w: number, h: number, line = true): Promise<Bitmap> {
  const picture = pixelise(await rasterise(markup, `0 0 ${w} ${h}`, w * FINE, h * FINE), 7);
  return line ? outline(picture.place(w + 2, h + 2, 1, 1), inkOf(picture)) : picture;
}

/** Blades from the same root: where each ends, and its colour. */
const tuft = (tips: [x: number, y: number, color: string][], w = 14, h = 11) =>
  draw(tips.map(([x, y, color], i) => `<path d="M${w / 2 + (i - tips.length / 2) * 1.5 - 1.2} ${h}Q${(x + w / 2) / 2} ${(y + h) / 2} ${x} ${y}Q${(x + w / 2) / 2 + 1.4} ${(y + h) / 2} ${w / 2 + (i - tips.length / 2) * 1.5 + 1.5} ${h}z" fill="${color}"/>`).join(''), w, h, false);

const [DARK, MIDDLE, LIGHT, TIP] = ['#4d9147', '#62a94f', '#7cc05c', '#a9dc74'];
export const tufts = () => Promise.all([
  tuft([[1, 4, DARK], [4, 1, MIDDLE], [7, 0, LIGHT], [10, 2, MIDDLE], [13, 5, DARK]]),
  tuft([[0, 6, DARK], [3, 2, LIGHT], [6, 3, MIDDLE], [9, 0, TIP], [12, 3, MIDDLE]]),
  tuft([[2, 5, MIDDLE], [5, 2, DARK], [8, 1, MIDDLE], [12, 4, LIGHT]]),
]);

/** One length of the fence before the players: two posts and their rails, two units long. */
export const fence = () =>
  draw('<path d="M0 4h32v3H0z" fill="#d9a86a"/><path d="M0 6h32v1H0z" fill="#a8764a"/><path d="M0 9h32v3H0z" fill="#d09c5f"/><path d="M0 11h32v1H0z" fill="#a8764a"/><path d="M6 1h5v14H6zM22 1h5v14h-5z" fill="#edc88f"/><path d="M10 1h1v14h-1zM26 1h1v14h-1z" fill="#b98452"/>', 32, 15);

export const bush = (leaf: string, shade: string, berry: string) =>
  draw(`<path d="M2 15q-3-7 3-8 1-6 8-6 6 0 7 5 6 1 4 9z" fill="${leaf}"/><path d="M2 15q0-4 5-3 6 1 9-2 6-1 8 1l0 4z" fill="${shade}"/><g fill="${berry}"><circle cx="7" cy="8" r="1.4"/><circle cx="13" cy="5" r="1.4"/><circle cx="18" cy="9" r="1.4"/><circle cx="11" cy="12" r="1.4"/></g>`, 26, 15);
