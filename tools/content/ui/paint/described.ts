/*
 * Makes pictures from image files and from `<picture>` elements. For an element, readLook gathers
 * the attributes into one look, readPictures copies it for each number of the series, and
 * paintLook draws the copy when the picture is painted. Size, scale and key are fixed beforehand,
 * so that pictures can be compared with a cached atlas without being drawn.
 */
import { loadImage } from '@napi-rs/canvas';
import { readFileSync, statSync } from 'node:fs';
import { color } from '../../../../content/ui/skin.ts';
import { places } from '../../../../content/pictures/places.ts';
import { SourceError, type Element } from '../xml.ts';
import { type HourName, hourPalettes } from './hours.ts';
import { paintLook, type Look } from './look.ts';
import type { Picture } from './picture.ts';
import { imageSize } from './size.ts';
import { skies } from './sky.ts';

const hourNames = Object.keys(hourPalettes) as HourName[];

/** A file of the package's folder, shown pixel by pixel. */
export function createFilePicture(name: string, path: string): Picture {
  const [w, h] = imageSize(readFileSync(path));
  // The modification time serves as key, so saving the file again makes the picture count as
  // changed.
  return { name, w, h, scale: 1, smooth: path.endsWith('.svg'), key: String(statSync(path).mtimeMs), paint: async (pen) => pen.drawImage(await loadImage(path), 0, 0, w, h) };
}

/**
 * Reads `<picture name size sky fill tile icon color text …/>`. The attributes are drawn from
 * back to front, and all but the name are optional. `of="1-5"` makes one picture for each number.
 */
export function readPictures(el: Element): Picture[] {
  const name = el.take('name');
  if (!name) throw new SourceError(el.line, 'a picture needs a name');
  const [w, h] = el.takeSize('size') ?? [64, 64];
  const [from, to] = (el.take('of') ?? '0-0').split('-').map(Number) as [number, number];
  const pixel = el.takeNumber('pixel');
  const look = readLook(el, name), largest = el.takeNumber('grow') ?? look.zoom;
  // This check must come after all attributes have been taken, including those in readLook; one
  // that is taken later would be refused here as unknown.
  const wrong = el.getUnreadAttributes();
  if (wrong.length) throw new SourceError(el.line, `<picture> has no attribute ${wrong.join(', ')}`);
  return Array.from({ length: to - from + 1 }, (_, i) => {
    const fill = (text: string) => text.replace('{0}', String(from + i));
    // Zoom runs evenly from `zoom` to `grow`: from 1 to 2 with `of="1-5"` gives 1, 1.25, 1.5, 1.75
    // and 2. Math.max avoids a division by zero for a single picture. The look's number counts
    // from 0, while `{0}` counts from the start of the range.
    const own: Look = { ...look, seed: fill(name), number: i, zoom: look.zoom + ((largest - look.zoom) * i) / Math.max(1, to - from), text: look.text && fill(look.text) };
    // Small pictures are stored at double resolution, those with a side above 256 at single, and
    // `pixel="4"` at a quarter. The key holds the whole look, so a change of any value in it leads
    // to a new drawing.
    return { name: fill(name), w, h, scale: pixel ? 1 / pixel : w > 256 || h > 256 ? 1 : 2, smooth: !pixel, key: JSON.stringify(own), paint: (pen) => paintLook(pen, w, h, own) };
  });
}

function readLook(el: Element, seed: string): Look {
  return {
    seed, number: 0,
    sky: el.takeChoice('sky', Object.keys(skies)),
    valley: el.takeChoice('valley', hourNames), cloud: el.takeChoice('cloud', hourNames), ground: el.takeChoice('ground', hourNames),
    stand: el.take('stand')?.split(','), meadow: el.takeNumber('meadow') ?? 0.66, place: el.takeChoice('place', Object.keys(places) as (keyof typeof places)[]),
    title: el.take('title'), line: el.take('line'),
    fill: el.take('fill')?.split(',').map(color), pattern: el.take('pattern'), radius: el.takeNumber('radius'), edge: el.take('edge'),
    tile: el.take('tile'), icon: el.take('icon'), color: color(el.take('color') ?? 'white'), outline: el.take('outline'),
    zoom: el.takeNumber('zoom') ?? 1, dx: el.takeNumber('dx') ?? 0, dy: el.takeNumber('dy') ?? 0,
    pet: el.take('pet')?.split(',').map(Number), person: el.take('person'), machine: el.take('machine'), wheel: el.takeNumber('wheel'),
    types: el.take('types'), light: el.takeNumber('light'), nature: el.takeFlag('nature'), badge: el.takeFlag('badge'),
    text: el.take('text'), ink: color(el.take('ink') ?? 'white'), stroke: color(el.take('stroke') ?? 'ink'), letters: el.takeNumber('letters'),
    valign: el.takeChoice('valign', ['top', 'middle', 'bottom']),
  };
}
