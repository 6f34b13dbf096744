/*
 * Measures the contrast between text colours and the backgrounds they lie on, and fails if a pair
 * falls below the least ratio for its text size. Colour names from the skin go through `color`,
 * then `light` turns each into a brightness, and `getContrast` makes a ratio of the two. The first
 * test walks a list of text and background pairs; the other two check that `toReadableColor`
 * changes colours that would be hard to read.
 */
import { expect, test } from 'vitest';
import { toReadableColor } from '@/platform/ui/letters/readable.ts';
import { color, buttonTextColors, palette, surfaces } from '../../../content/ui/skin.ts';

const SMALL_TEXT_CONTRAST = 4.5;
const LARGE_TEXT_CONTRAST = 3;

/**
 * Expects `#rrggbb`, because the channels are cut out at positions 1, 3 and 5. Each is scaled to
 * 0–1 and made linear before weighting. The weights add up to 1, so black gives 0 and white 1.
 */
function light(tone: string): number {
  const [r, g, b] = [1, 3, 5].map((i) => Number.parseInt(tone.slice(i, i + 2), 16) / 255).map((c) => (c <= 0.04045 ? c / 12.92 : ((c + 0.055) / 1.055) ** 2.4)) as [number, number, number];
  return 0.2126 * r + 0.7152 * g + 0.0722 * b;
}
/** Returns the contrast of two colours: 1 for equal colours, 21 for black on white. */
function getContrast(a: string, b: string): number {
  // Sorting puts the darker colour first, so the ratio is never below 1 and the order of the
  // arguments doesn't matter.
  const [dark, bright] = [light(color(a)), light(color(b))].sort((x, y) => x - y) as [number, number];
  return Math.round(((bright + 0.05) / (dark + 0.05)) * 100) / 100;
}

test('text colours have enough contrast on every background they are used on', () => {
  const pairs: [string, string, number][] = [
    ...['ink', 'soft', 'good', 'bad', 'link'].map((ink): [string, string, number] => [ink, 'panel_card', SMALL_TEXT_CONTRAST]),
    ...['ink', 'soft', 'bad', 'teal'].map((ink): [string, string, number] => [ink, 'panel_window', ink === 'teal' ? LARGE_TEXT_CONTRAST : SMALL_TEXT_CONTRAST]),
    ['ink', 'panel_inset', SMALL_TEXT_CONTRAST], ['soft', 'panel_inset', LARGE_TEXT_CONTRAST], ['faint', 'panel_input', SMALL_TEXT_CONTRAST], ['soft', 'tab_off', LARGE_TEXT_CONTRAST], ['white', 'tab_on', LARGE_TEXT_CONTRAST],
    ['white', 'panel_title', LARGE_TEXT_CONTRAST], ['white', 'panel_tip', SMALL_TEXT_CONTRAST], ['white', 'panel_dark', SMALL_TEXT_CONTRAST],
    ...[1, 2, 3].map((camp): [string, string, number] => ['white', `panel_camp${camp}`, SMALL_TEXT_CONTRAST]),
    ...Object.entries(buttonTextColors).map(([look, ink]): [string, string, number] => [ink, `btn_${look}`, LARGE_TEXT_CONTRAST]),
  ];
  // Gathers all weak pairs with their measured ratio, so one failure shows every colour to correct
  // instead of just the first.
  const weak = pairs.map(([ink, ground, least]) => ({ ink, ground, least, has: getContrast(ink, surfaces[ground]!.fill) })).filter(({ has, least }) => has < least);
  expect(weak).toEqual([]);
  expect(getContrast(surfaces.panel_card!.fill, surfaces.panel_window!.fill)).toBeGreaterThan(1.2);
  expect(getContrast(palette.white, surfaces.bar_back!.fill)).toBeGreaterThan(SMALL_TEXT_CONTRAST);
});

test.each(['#00CC30', '#00A8FF', '#FFA901', '#ffffff'])('the colour %s in a text is made readable on light backgrounds, and kept on dark ones', (bright) => {
  expect(getContrast(toReadableColor(bright, palette.ink), surfaces.panel_card!.fill)).toBeGreaterThan(SMALL_TEXT_CONTRAST);
  expect(toReadableColor(bright, palette.white)).toBe(bright);
});

test.each(['#CD0505', '#0066FF'])('the colour %s in a white text is made readable on dark backgrounds', (dim) => {
  expect(getContrast(toReadableColor(dim, palette.white), surfaces.panel_dark!.fill)).toBeGreaterThan(LARGE_TEXT_CONTRAST);
});
