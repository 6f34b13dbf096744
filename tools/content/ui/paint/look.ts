import type { Canvas, Image, SKRSContext2D } from '@napi-rs/canvas';
import { places } from '../../../../content/pictures/places.ts';
import { color, rarity, surfaces } from '../../../../content/ui/skin.ts';
import type { Bitmap } from '../../art/bitmap.ts';
import { FONT, TITLE_FONT } from '../text.ts';
import { drawPetCanvas, drawPersonCanvas } from './creature.ts';
import { loadDrawing } from './drawing.ts';
import type { HourName } from './hours.ts';
import { drawPixelIcon } from './pixel.ts';
import { paintSky } from './sky.ts';
import { paintLight, paintMachine, paintNatures, paintTypeBadge, paintTypeChart, paintWheel } from './special.ts';
import { fillRounded, createSurfacePicture, traceRounded } from './surface.ts';
import { paintTitle } from './title.ts';
import { paintCloud, paintGround, paintStand, paintValley } from './valley.ts';

/** What a picture shows, from the back to the front. */
export interface Look {
  /** Decides where hills and clouds stand. */
  seed: string;
  /** Which of a series of pictures this is, from 0. */
  number: number;
  sky?: string;
  fill?: string[];
  pattern?: string;
  radius?: number;
  edge?: string;
  tile?: string;
  icon?: string;
  color: string;
  outline?: string;
  zoom: number;
  dx: number;
  dy: number;
  pet?: number[];
  /** A person on the map, by the name of their sheet, or a player, by the id of a suit. */
  person?: string;
  machine?: string;
  wheel?: number;
  types?: string;
  /** White light that fades towards its edge. Value: number of beams, or 0 for a round glow. */
  light?: number;
  nature?: boolean;
  /** Badge of an elemental type, by its number in the series. */
  badge?: boolean;
  /** `valley`: the valley of the login page at this time of day. `cloud`: one of its clouds. */
  valley?: HourName;
  cloud?: HourName;
  /** A near meadow with nothing above it. */
  ground?: HourName;
  /**
   * A clearing in which one creature is shown. Value: the number of a rarity, whose colours the
   * clearing gets, or three colours. `meadow`: where the meadow begins, as a share of the height.
   */
  stand?: string[];
  meadow: number;
  /** A background from `content/pictures/places.ts`, such as a camp or a shop. */
  place?: keyof typeof places;
  /** The game's name, with a line on a ribbon. */
  title?: string;
  line?: string;
  text?: string;
  ink: string;
  stroke: string;
  letters?: number;
  valign?: 'top' | 'middle' | 'bottom';
}

/** Texels across the valley, whatever the size of the picture. */
const VALLEY_WIDTH = 216;

export async function paintLook(pen: SKRSContext2D, w: number, h: number, look: Look): Promise<void> {
  if (look.radius) {
    traceRounded(pen, 0, 0, w, h, look.radius);
    pen.clip();
  }
  if (look.sky) paintTexels(pen, w, h, paintSky(Math.round(w / 3), Math.round(h / 3), look.sky, look.seed).picture);
  if (look.valley) paintTexels(pen, w, h, paintValley(VALLEY_WIDTH, Math.round((VALLEY_WIDTH * h) / w), look.valley).picture);
  if (look.cloud) paintTexels(pen, w, h, paintCloud(Math.round(w / 3), Math.round(h / 3), look.cloud, look.seed).picture);
  if (look.ground) paintTexels(pen, w, h, paintGround(Math.round(w / 3), Math.round(h / 3), look.ground).picture);
  if (look.stand) paintTexels(pen, w, h, paintStand(w, h, getStandTones(look.stand), look.meadow).picture);
  if (look.place) paintTexels(pen, w, h, await places[look.place]());
  if (look.title) paintTitle(pen, w, h, look.title, look.line ?? '');
  if (look.fill) await paintFill(pen, w, h, look);
  if (look.tile) paintTile(pen, w, h, look.tile);
  if (look.machine) paintMachine(pen, w, h, look.machine);
  if (look.badge) await paintTypeBadge(pen, w, h, look.number + 1);
  if (look.wheel) paintWheel(pen, w, look.wheel);
  if (look.light !== undefined) paintLight(pen, w, look.light);
  if (look.types) paintTypeChart(pen, w, h, look.types);
  if (look.nature) paintNatures(pen, w, h);
  if (look.pet) {
    const side = Math.min(w, h) * 0.94;
    drawCrisp(pen, await drawPetCanvas(look.pet[look.number] ?? look.pet[0]!), (w - side) / 2, h - side, side, side);
  }
  if (look.person) paintPerson(pen, w, h, look.person);
  if (look.icon) await paintIcon(pen, w, h, look, look.icon);
  if (look.text) paintLetters(pen, w, h, look);
}

function getStandTones([first, face, light]: string[]): [string, string, string] {
  const of = rarity[Number(first) - 1];
  return of ? [of.edge, of.face, of.light] : [first!, face!, light!];
}

/** Draws a picture without smoothing, so that its texels stay squares. */
function drawCrisp(pen: SKRSContext2D, image: Canvas | Image, x: number, y: number, w: number, h: number): void {
  pen.imageSmoothingEnabled = false;
  pen.drawImage(image, x, y, w, h);
  pen.imageSmoothingEnabled = true;
}
export function paintTexels(pen: SKRSContext2D, w: number, h: number, texels: Bitmap): void {
  drawCrisp(pen, texels.canvas(), 0, 0, w, h);
}

function paintPerson(pen: SKRSContext2D, w: number, h: number, who: Parameters<typeof drawPersonCanvas>[0]): void {
  const small = drawPersonCanvas(who, 1), large = Math.min(w / small.width, h / small.height);
  const image = large > 6 ? drawPersonCanvas(who, 3) : small, times = Math.min(w / image.width, h / image.height);
  drawCrisp(pen, image, (w - image.width * times) / 2, h - image.height * times, image.width * times, image.height * times);
}

async function paintIcon(pen: SKRSContext2D, w: number, h: number, look: Look, icon: string): Promise<void> {
  const room = Math.min(w, look.text && !look.valign ? h * 0.78 : h), side = room * (look.tile ? 0.74 : 1) * look.zoom;
  const x = (w - side) / 2 + look.dx, y = (room - side) / 2 + look.dy;
  const drawing = async (tone?: string) => {
    const image = await loadDrawing(icon, Math.ceil(side * 2), tone);
    if (!image) throw new Error(`the icon sets have no drawing ${icon}`);
    return image;
  };
  if (look.outline) {
    const dark = await drawing(color(look.outline));
    for (let i = 0; i < 12; i++) pen.drawImage(dark, x + Math.cos(i * 0.5236) * 3, y + Math.sin(i * 0.5236) * 3, side, side);
  }
  if (icon.startsWith('gi:')) pen.drawImage(await drawing(look.color), x, y, side, side);
  // Coloured drawings are pixel art like everything else, whatever set they come from.
  else drawCrisp(pen, await drawPixelIcon(Math.max(24, Math.round(side / (side < 120 ? 2 : 3))), icon.replace(/^px:/, 'noto:')), x, y, side, side);
}

async function paintFill(pen: SKRSContext2D, w: number, h: number, look: Look): Promise<void> {
  const run = pen.createLinearGradient(0, 0, 0, h);
  look.fill!.forEach((tone, i, all) => run.addColorStop(all.length > 1 ? i / (all.length - 1) : 0, tone));
  if (look.edge) fillRounded(pen, 0, 0, w, h, look.radius ?? 0, color(look.edge));
  const border = look.edge ? 4 : 0;
  fillRounded(pen, border, border, w - border * 2, h - border * 2, (look.radius ?? 0) - border, run);
  if (!look.pattern) return;
  const side = 56, step = 116, sign = await loadDrawing(look.pattern, side * 2, '#ffffff');
  if (!sign) throw new Error(`the icon sets have no drawing ${look.pattern}`);
  pen.globalAlpha = 0.16;
  for (let row = 0; row * step * 0.8 < h; row++) for (let x = row % 2 ? step / 2 : 0; x < w; x += step) {
    pen.save();
    pen.translate(x + side / 2, row * step * 0.8 + side / 2 + 12);
    pen.rotate(-0.3);
    pen.drawImage(sign, -side / 2, -side / 2, side, side);
    pen.restore();
  }
  pen.globalAlpha = 1;
}

function paintTile(pen: SKRSContext2D, w: number, h: number, name: string): void {
  const surface = surfaces[`tile_${name}`] ?? surfaces[`btn_${name}`] ?? surfaces[`panel_${name}`] ?? surfaces[name] ?? { fill: color(name), radius: 16 };
  createSurfacePicture(name, { ...surface, size: [w, h] }).paint(pen);
  pen.globalAlpha = 1;
}

/** Round, outlined title letters, as large as the picture allows. */
function paintLetters(pen: SKRSContext2D, w: number, h: number, look: Look): void {
  const lines = look.text!.split('\\n');
  let size = look.letters ?? (look.icon && !look.valign ? h * 0.3 : h / lines.length * 0.8);
  const font = () => (pen.font = `${size}px ${TITLE_FONT}, ${FONT}`);
  font();
  const widest = Math.max(...lines.map((l) => pen.measureText(l).width));
  if (widest > w * 0.94) size *= (w * 0.94) / widest;
  font();
  pen.textAlign = 'center';
  pen.textBaseline = 'middle';
  pen.lineJoin = 'round';
  const step = size * 1.15, place = look.valign ?? (look.icon ? 'bottom' : 'middle');
  const top = place === 'middle' ? h / 2 - ((lines.length - 1) * step) / 2 : place === 'top' ? step * 0.7 : h - step * (lines.length - 1) - step * 0.62;
  lines.forEach((line, i) => {
    pen.strokeStyle = look.stroke;
    pen.lineWidth = Math.max(3, size * 0.2);
    pen.strokeText(line, w / 2, top + i * step);
    pen.fillStyle = look.ink;
    pen.fillText(line, w / 2, top + i * step);
  });
}
