import { parseColor, formatColor } from '../art.ts';

const MAX_DARK_LUMINANCE = 0.2;
/** Highest luminance of coloured letters in a dark text: a contrast of 4.5 to 1 on the light surfaces below it. */
const MAX_LETTER_LUMINANCE = 0.16;
/** Lowest luminance of coloured letters in a white text: a contrast of 3 to 1 on the dark surfaces below it. */
const MIN_LETTER_LUMINANCE = 0.27;
/** Colours above this luminance count as white. Letters marked white in a dark text get the colour of that text. */
const MIN_WHITE_LUMINANCE = 0.9;
const cachedColors = new Map<string, string>();

const toLinear = (part: number) => (part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4);
const screen = (part: number) => (part <= 0.0031308 ? part * 12.92 : 1.055 * part ** (1 / 2.4) - 0.055);
const toLinearRgb = (color: string) => [16, 8, 0].map((shift) => toLinear(((parseColor(color) >> shift) & 255) / 255)) as [number, number, number];
const getLuminance = ([r, g, b]: readonly [number, number, number]) => 0.2126 * r + 0.7152 * g + 0.0722 * b;

/**
 * Markup uses the same colours on dark and on light surfaces. In a dark text, this darkens bright colours until they can be read;
 * in a white text, it lightens dim ones. `beside`: colour of the text around the coloured letters.
 */
export function toReadableColor(color: string, beside: string): string {
  const key = color + beside, known = cachedColors.get(key);
  if (known !== undefined) return known;
  const parts = toLinearRgb(color), light = getLuminance(parts), letters = getLuminance(toLinearRgb(beside));
  const of = (change: (part: number) => number) => formatColor(parts.reduce((all, part) => all * 256 + Math.round(screen(change(part)) * 255), 0));
  let answer = color;
  if (/^#[\da-f]{6}$/i.test(color)) {
    if (letters < MAX_DARK_LUMINANCE && light > MAX_LETTER_LUMINANCE) answer = Math.min(...parts) > MIN_WHITE_LUMINANCE ? beside : of((part) => (part * MAX_LETTER_LUMINANCE) / light);
    else if (letters > MIN_WHITE_LUMINANCE && light < MIN_LETTER_LUMINANCE) answer = of((part) => part + ((1 - part) * (MIN_LETTER_LUMINANCE - light)) / (1 - light));
  }
  cachedColors.set(key, answer);
  return answer;
}
