/*
 * Turns one font element into a table from letter to picture name and a list of pictures that draw
 * those letters later. Both sides share the name made from the font's name and the letter's
 * position, which ties a text's characters to their pictures.
 */
import type { BitmapFontData } from '@/platform/ui/files/format.ts';
import { color } from '../../../../content/ui/skin.ts';
import { FONT, measureText, TITLE_FONT } from '../text.ts';
import { type Element, SourceError } from '../xml.ts';
import type { Picture } from './picture.ts';

/** Reads `<font name size letters ink low stroke/>`: outlined letters, one picture each. Texts name the font as `ui://package/name`. */
export function readFontLetters(el: Element): { data: BitmapFontData; pictures: Picture[] } {
  const name = el.take('name'), letters = el.take('letters');
  if (!name || !letters) throw new SourceError(el.line, 'a font needs a name and its letters');
  // Without `low`, the letter has one colour. The fallback 'ink' for the stroke is a colour name,
  // not the variable beside it.
  const size = el.takeNumber('size') ?? 40, ink = color(el.take('ink') ?? 'white'), low = color(el.take('low') ?? ink), stroke = color(el.take('stroke') ?? 'ink');
  const chars: Record<string, string> = {}, edge = Math.round(size * 0.22);
  const pictures = [...letters].map((letter, i): Picture => {
    const w = Math.ceil(measureText(letter, size, Infinity, TITLE_FONT).w + edge / 2), h = Math.round(size * 1.2);
    chars[letter] = `${name}_${i}`;
    return {
      name: chars[letter], w, h, scale: 2, smooth: true, key: `${letter} ${size} ${ink} ${low} ${stroke}`,
      paint(pen) {
        pen.font = `${size}px ${TITLE_FONT}, ${FONT}`;
        pen.textAlign = 'center';
        pen.textBaseline = 'middle';
        pen.lineJoin = 'round';
        pen.lineWidth = edge;
        pen.strokeStyle = stroke;
        // The outline comes first, so that the fill covers its inner half.
        pen.strokeText(letter, w / 2, h / 2);
        const shade = pen.createLinearGradient(0, h * 0.25, 0, h * 0.8);
        // Two stops at the same place make a hard edge instead of a fade.
        shade.addColorStop(0.5, ink);
        shade.addColorStop(0.5, low);
        pen.fillStyle = shade;
        pen.fillText(letter, w / 2, h / 2);
      },
    };
  });
  return { data: { chars, size }, pictures };
}
