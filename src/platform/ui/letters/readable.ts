import { parseColor, formatColor } from '../art.ts';

/** A text whose colour has a lower luminance counts as dark. */
const MAX_DARK_TEXT_LUMINANCE = 0.2;
/** Highest luminance of coloured letters in a dark text: a contrast of 4.5 to 1 to the light surfaces behind it. */
const MAX_LUMINANCE_IN_DARK_TEXT = 0.16;
/** Lowest luminance of coloured letters in a white text: a contrast of 3 to 1 to the dark surfaces behind it. */
const MIN_LUMINANCE_IN_WHITE_TEXT = 0.27;
/** Colours above this luminance count as white. Letters marked white in a dark text get the colour of that text. */
const MIN_WHITE_LUMINANCE = 0.9;
const cachedColors = new Map<string, string>();

const toLinear = (part: number) => (part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4);
const toSrgb = (part: number) => (part <= 0.0031308 ? part * 12.92 : 1.055 * part ** (1 / 2.4) - 0.055);
const toLinearRgb = (color: string) => [16, 8, 0].map((shift) => toLinear(((parseColor(color) >> shift) & 255) / 255)) as [number, number, number];
const getLuminance = ([r, g, b]: readonly [number, number, number]) => 0.2126 * r + 0.7152 * g + 0.0722 * b;

/**
 * Markup uses the same colours on dark and on light surfaces. In a dark text, this darkens bright colours until they can be read;
 * in a white text, it lightens dim ones. `beside`: colour of the text around the coloured letters.
 */
export function toReadableColor(color: string, beside: string): string {
  const key = color + beside, known = cachedColors.get(key);
  if (known !== undefined) return known;
  const parts = toLinearRgb(color), luminance = getLuminance(parts), textLuminance = getLuminance(toLinearRgb(beside));
  const createColor = (change: (part: number) => number) => formatColor(parts.reduce((all, part) => all * 256 + Math.round(toSrgb(change(part)) * 255), 0));
  let readable = color;
  if (/^#[\da-f]{6}$/i.test(color)) {
    if (textLuminance < MAX_DARK_TEXT_LUMINANCE && luminance > MAX_LUMINANCE_IN_DARK_TEXT) readable = Math.min(...parts) > MIN_WHITE_LUMINANCE ? beside : createColor((part) => (part * MAX_LUMINANCE_IN_DARK_TEXT) / luminance);
    else if (textLuminance > MIN_WHITE_LUMINANCE && luminance < MIN_LUMINANCE_IN_WHITE_TEXT) readable = createColor((part) => part + ((1 - part) * (MIN_LUMINANCE_IN_WHITE_TEXT - luminance)) / (1 - luminance));
  }
  cachedColors.set(key, readable);
  return readable;
}
