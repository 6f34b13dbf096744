import { createIconMarkup } from '../art/icons.ts';
import { randomAt } from './ground.ts';
import { block, ellipse, plate, polygon, shadeColor } from './masonry.ts';

const CLOTHES = ['#e8735a', '#58aee0', '#ffcf4f', '#7ac568', '#b184e0', '#f79ab6', '#fff8ea'];
const SKINS = ['#f3c9a5', '#d99a6c', '#a86f4a'];
const HAIR = ['#4a3328', '#8a5a34', '#2f2a33', '#d9a94f'];
const pick = (list: readonly string[], luck: number) => list[Math.floor(luck * list.length)]!;

/** A row of seats full of people, seen from the ring. `n`: number of the row, counted from the last one. */
export function drawSeats(y: number, n: number, width: number, color = '#6d5b8a'): string {
  const people = Array.from({ length: Math.floor(width / 11) + 1 }, (_, i) => {
    const x = 5 + i * 11 + (n % 2) * 4;
    return randomAt(i, n, 7) < 0.82 ? ellipse(x, y - 1, 4.5, pick(CLOTHES, randomAt(i, n, 8)), 5) + ellipse(x, y - 7, 3.4, pick(SKINS, randomAt(i, n, 9))) + ellipse(x, y - 9, 3.5, pick(HAIR, randomAt(i, n, 10)), 2.4) : '';
  });
  return block(0, y, width, 16, shadeColor(color, 0.8 + n * 0.08)) + block(0, y, width, 2, shadeColor(color, 1.1 + n * 0.08)) + people.join('');
}

/** A banner, 28 wide, that hangs from a rod at (x, y). */
export const banner = (x: number, y: number, icon: string, cloth: string): string =>
  block(x - 2, y - 2, 32, 3, '#8a6a4a') + polygon(`${x},${y} ${x + 28},${y} ${x + 28},${y + 48} ${x + 14},${y + 58} ${x},${y + 48}`, cloth) + block(x, y, 28, 3, shadeColor(cloth, 1.2)) + plate(x + 14, y + 22, 10, createIconMarkup(icon, x + 14, y + 22, 15));

/** A floor of horizontal boards, each 11 high. */
export function drawPlanks(y: number, rows: number, width: number, color: string): string {
  const joints = (i: number) => Array.from({ length: Math.ceil(width / 58) }, (_, k) => block((k * 58 + i * 23) % width, y + i * 11, 1, 10, shadeColor(color, 0.88))).join('');
  return Array.from({ length: rows }, (_, i) => block(0, y + i * 11, width, 10, shadeColor(color, 0.98 + (i % 3) * 0.02)) + block(0, y + 10 + i * 11, width, 1, shadeColor(color, 0.84)) + joints(i)).join('');
}
