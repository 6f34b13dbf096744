/*
 * Draws single PNG pictures, from descriptions in an XML file or, for catalogue paths without one,
 * from a placeholder. Descriptions enter the map by name first, so a placeholder can only fill a
 * gap. The whole map is then drawn through the build cache. An element that can't be read or a
 * picture that fails is reported by itself, and the others are still drawn.
 */
import { createCanvas } from '@napi-rs/canvas';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathCatalogue } from '@/framework/paths/index.ts';
import { encodeCanvas } from '../art/png.ts';
import { checkPictures } from '../check/pictures.ts';
import { listPainterFiles } from '../code.ts';
import { hashInputs, ROOT, type Output } from '../step.ts';
import { readPictures } from '../ui/paint/described.ts';
import { paintLook } from '../ui/paint/look.ts';
import type { Picture } from '../ui/paint/picture.ts';
import { parseXml, SourceError } from '../ui/xml.ts';

const SOURCE_FILE = 'content/pictures/big.xml';
const pictureFolder = 'res/bigpic/';

/** Draws the pictures that are loaded one by one. Pictures that are in the path catalogue but not described get a placeholder. */
export async function run(out: Output): Promise<void> {
  const pictures = new Map<string, Picture>(), painters = hashInputs(listPainterFiles());
  for (const el of parseXml(readFileSync(join(ROOT, SOURCE_FILE), 'utf8')).children) {
    try {
      for (const p of readPictures(el)) pictures.set(p.name, p);
    } catch (error) {
      out.reportProblem(`${SOURCE_FILE}:${el.line}`, (error as SourceError).message);
    }
  }
  for (const [key, path] of Object.entries(pathCatalogue)) {
    // `res/bigpic/font/a.png` becomes `font/a`. The result only has a meaning for paths that pass
    // the tests in the next line.
    const name = path.slice(pictureFolder.length, -4);
    if (path.startsWith(pictureFolder) && path.endsWith('.png') && !name.includes('{') && !pictures.has(name)) pictures.set(name, createPlaceholder(key, name));
  }
  await Promise.all([...pictures.values()].map((p) => draw(out, p, painters)));
  for (const [source, fault] of checkPictures('content/pictures')) out.reportProblem(source, fault);
}

async function draw(out: Output, p: Picture, painters: string): Promise<void> {
  const paint = async () => {
    const canvas = createCanvas(p.w, p.h);
    await p.paint(canvas.getContext('2d'), canvas);
    return encodeCanvas(canvas);
  };
  // The key holds the painters' hash, so a change to the painter files redraws all pictures. The
  // catch keeps one failed picture from rejecting the `Promise.all` in `run`.
  await out.writeCached(`${pictureFolder}${p.name}.png`, [painters, p.w, p.h, p.key].join(' '), paint).catch((error: Error) => out.reportProblem(`${SOURCE_FILE} ${p.name}`, error.message));
}

const placeholderSkies = ['day', 'dawn', 'gold', 'sea', 'violet', 'forest'] as const;

/** Placeholder for a picture that isn't described: lettering shows its key, a banner its key over a landscape, anything else a landscape. */
function createPlaceholder(key: string, name: string): Picture {
  const text = key.replace(/^(BigPic|FONT)_/, '').replace(/banner|文字|背景图?|底[图框]|标题|_/g, '');
  // Lettering wins over a background: `bg_title` matches both patterns and becomes 360 by 90, not
  // a full screen.
  const words = name.startsWith('font/') || /title/.test(name), screen = !words && /bg/.test(name);
  const [w, h] = words ? [360, 90] : screen ? [640, 1136] : [592, 200];
  // The character codes pick the sky, so a name keeps its sky in each build: `ab` gives 195, and
  // 195 % 6 = 3 is `sea`.
  const sky = words ? undefined : placeholderSkies[[...name].reduce((n, c) => n + c.charCodeAt(0), 0) % placeholderSkies.length];
  const look = {
    seed: name, number: 0, sky, radius: words || screen ? undefined : 20, color: '#ffffff', zoom: 1, dx: 0, dy: 0, meadow: 0,
    text: screen ? undefined : text, ink: words ? '#ffe27a' : '#ffffff', stroke: '#4b3a33', letters: words ? undefined : 64,
  };
  return { name, w, h, scale: 1, smooth: true, key, paint: (pen) => paintLook(pen, w, h, look) };
}
