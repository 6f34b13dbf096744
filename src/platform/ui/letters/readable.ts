import { colorNumber, colorText } from '../art.ts';

const DARK = 0.2;
/** Highest luminance of coloured letters in a dark text: a contrast of 4.5 to 1 on the light surfaces below it. */
const BRIGHTEST = 0.16;
/** Lowest luminance of coloured letters in a white text: a contrast of 3 to 1 on the dark surfaces below it. */
const DIMMEST = 0.27;
/** Colours above this luminance count as white. Letters marked white in a dark text get the colour of that text. */
const WHITE = 0.9;
const answers = new Map<string, string>();

const linear = (part: number) => (part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4);
const screen = (part: number) => (part <= 0.0031308 ? part * 12.92 : 1.055 * part ** (1 / 2.4) - 0.055);
const partsOf = (color: string) => [16, 8, 0].map((shift) => linear(((colorNumber(color) >> shift) & 255) / 255)) as [number, number, number];
const lightOf = ([r, g, b]: readonly [number, number, number]) => 0.2126 * r + 0.7152 * g + 0.0722 * b;

/**
 * Markup uses the same colours on dark and on light surfaces. In a dark text, this darkens bright colours until they can be read;
 * in a white text, it lightens dim ones. `beside`: colour of the text around the coloured letters.
 */
export function readable(color: string, beside: string): string {
  const key = color + beside, known = answers.get(key);
  if (known !== undefined) return known;
  const parts = partsOf(color), light = lightOf(parts), letters = lightOf(partsOf(beside));
  const of = (change: (part: number) => number) => colorText(parts.reduce((all, part) => all * 256 + Math.round(screen(change(part)) * 255), 0));
  let answer = color;
  if (/^#[\da-f]{6}$/i.test(color)) {
    if (letters < DARK && light > BRIGHTEST) answer = Math.min(...parts) > WHITE ? beside : of((part) => (part * BRIGHTEST) / light);
    else if (letters > WHITE && light < DIMMEST) answer = of((part) => part + ((1 - part) * (DIMMEST - light)) / (1 - light));
  }
  answers.set(key, answer);
  return answer;
}
