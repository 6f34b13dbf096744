import { places } from '../../../../content/pictures/places.ts';
import type { Bitmap } from '../../art/bitmap.ts';
import { SourceError, type Element } from '../xml.ts';
import { paintTexels } from './look.ts';
import type { Picture } from './picture.ts';

/** Movements of drawings, in whole texels. Each has one function per frame, which changes the drawing. */
const moves: Record<string, ((drawn: Bitmap) => Bitmap)[]> = {
  /** Bends something in the wind: its foot stays, its top goes from side to side. */
  sway: [0, 1, 0, -1].map((by) => (drawn) => drawn.map(drawn.width, drawn.height, (x, y) => [x - Math.round(by * (1 - y / drawn.height)), y])),
  /** Wings seen from above open and close. */
  flap: [1, 0.4].map((part) => (drawn) => drawn.map(drawn.width, drawn.height, (x, y) => [Math.round((x - drawn.width / 2) / part + drawn.width / 2), y])),
};

/** `<clip name place move size pixel interval/>` */
export function readMovingFrames(el: Element): Picture[] {
  const name = el.take('name'), place = el.takeChoice('place', Object.keys(places) as (keyof typeof places)[]), move = el.takeChoice('move', Object.keys(moves));
  const [w, h] = el.takeSize('size') ?? [0, 0], scale = 1 / (el.takeNumber('pixel') ?? 3);
  if (!name || !place || !move || !w) throw new SourceError(el.line, 'a clip with the attribute place also needs a name, a size and a move');
  return moves[move]!.map((change, i) => ({
    name: `${name}_${i}`, w, h, scale, smooth: false, key: `${place} ${move} ${i}`,
    paint: async (pen) => paintTexels(pen, w, h, change(await places[place]())),
  }));
}
