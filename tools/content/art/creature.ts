import type { Extra, Look } from '../../../content/art/species.ts';
import { Bitmap, type Rgba, rasterise } from './bitmap.ts';
import { darken, hexToRgba, type Tint } from './color.ts';
import { findIcon, createIconMarkup } from './icons.ts';
import { PIXELS_PER_TEXEL, getOutlineColor, shadeEdges, addOutline, pixelise, applyTint, removeFace } from './pixelise.ts';

/** Room around the 100 units of the animal, for what it carries. */
const MARGIN = 32;
const CANVAS_SIZE = 100 + 2 * MARGIN;
const COLOR_COUNT = 9;

/**
 * Centres and sizes of the eyes in each animal's picture. The eyes are drawn
 * again with a glint, because hardly anything is left of them in pixel art.
 */
const EYE_POSITIONS: Record<string, [x: number, y: number, size?: number][]> = {
  frog: [[24, 33, 1.5], [76, 33, 1.5]], sauropod: [[26, 14]], turtle: [[15, 52], [31, 52]], bug: [[20, 21]], 'baby-chick': [[30, 30]], bird: [[26, 34]], hedgehog: [[32, 58]],
  cat: [[33, 31]], leopard: [[22, 33]], ewe: [[24, 38], [41, 37]], ram: [[26, 41], [38, 41]], seal: [[22, 18], [39, 21]], 'spouting-whale': [[59, 65]], 'black-cat': [[33, 28]],
  fox: [[35, 56, 1.2], [61, 56, 1.2]], honeybee: [[28, 46, 1.5]], penguin: [[31, 16]], rabbit: [[45, 43]], monkey: [[32, 34], [43, 32]], pig: [[20, 43], [43, 49]],
  octopus: [[60, 45]], elephant: [[33, 39]], mammoth: [[31, 34]], duck: [[39, 14]], chipmunk: [[21, 43]], deer: [[33, 31]],
};
const [PUPIL, GLINT] = [hexToRgba('#241a20'), hexToRgba('#ffffff')];

/**
 * Size of large faces, as a share of the animal's area. The view from behind is
 * drawn without the face. `HEAD_FACE_SIZE`: the same for heads that have a body of their own.
 */
const FACE_SIZES: Record<string, number> = { ram: 0.2, monkey: 0.25, gorilla: 0.1, owl: 0.45 };
const HEAD_FACE_SIZE = 0.3;
type Oval = readonly [x: number, y: number, halfWidth: number, halfHeight: number];
/** Areas that the view from behind covers with the colour of the coat: faces that reach the edge of the animal, and teeth. */
const COVERED_AREAS: Record<string, Oval> = { ewe: [34, 44, 32, 19], robot: [50, 59, 20, 8] };
/** `NAPE` and `SPINE`: darker stripes on the back of a head and of its body. */
const NAPE: Oval = [50, 38, 5, 17];
const SPINE: Oval = [50, 82, 5, 13];
/** Extras to the right of this x belong to the tail: they are drawn in front of the animal, even in the view from behind. */
const TAIL_X = 80;

export interface Views {
  /** Seen from the front, looking to the left. */
  front: Bitmap;
  /** Seen from behind. */
  back: Bitmap;
}

/** Draws a creature. `scale`: size, as a multiple of the size on the map. `tint` changes the colours of the animal, but not of what it carries. */
export async function drawCreature(look: Look, scale = 1, tint: Tint = {}): Promise<Views> {
  const texels = Math.round((CANVAS_SIZE * look.size * scale) / 100);
  const extras = async (chosen: (extra: Extra) => boolean) => {
    const list = (look.extras ?? []).filter(chosen);
    return list.length ? await drawLayer(list, texels, 8) : new Bitmap(texels, texels);
  };
  const mixed = { hue: (look.hue ?? 0) + (tint.hue ?? 0), sat: (look.sat ?? 1) * (tint.sat ?? 1), light: (look.light ?? 1) * (tint.light ?? 1), gild: tint.gild };
  const head = { icon: look.icon, x: 50, y: look.body ? 36 : 50, size: look.body ? 82 : 100, flip: look.right };
  const animal = applyTint(await drawLayer([head], texels, COLOR_COUNT), mixed);
  const torso = look.body ? applyTint(await drawLayer([look.body], texels, 4), tint) : null;
  const behind = await extras((e) => !!e.behind), before = await extras((e) => !e.behind && e.x <= TAIL_X), tail = await extras((e) => !e.behind && e.x > TAIL_X);
  const ink = getOutlineColor(animal);
  const compose = (parts: (Bitmap | null)[]) => {
    const whole = new Bitmap(texels + 2, texels + 2);
    // Each part has its own outline, so that head, body and extras can be told apart.
    for (const part of parts) if (part) whole.draw(addOutline(part.reframe(texels + 2, texels + 2, 1, 1), ink));
    return whole;
  };
  const face = shadeEdges(animal);
  const texel = (unit: number) => Math.floor(((unit + MARGIN) * texels) / CANVAS_SIZE);
  for (const [x, y, size = 1] of EYE_POSITIONS[look.icon] ?? []) {
    const unit = head.size / 100, wide = Math.max(2, Math.round(0.062 * look.size * scale * unit * size)), high = Math.max(3, Math.round(0.1 * look.size * scale * unit * size));
    drawEye(face, texel(head.x + (x - 50) * unit) - Math.floor((wide - 1) / 2), texel(head.y + (y - 50) * unit) - Math.floor((high - 1) / 2), wide, high);
  }
  const front = compose([behind, torso && shadeEdges(torso), face, before, tail]);
  const recoloured = (part: Bitmap, [mx, my, w, h]: Oval, change: (color: Rgba) => Rgba) => {
    const unit = CANVAS_SIZE / texels;
    for (let y = 0; y < texels; y++) {
      for (let x = 0; x < texels; x++) {
        const [dx, dy] = [(x + 0.5) * unit - MARGIN - mx, (y + 0.5) * unit - MARGIN - my];
        if (part.has(x, y) && (dx / w) ** 2 + (dy / h) ** 2 <= 1) part.set(x, y, change(part.get(x, y)));
      }
    }
    return part;
  };
  const striped = (part: Bitmap, stripe: Oval) => recoloured(part, stripe, (color) => darken(color, 0.87));
  const largest = torso ? HEAD_FACE_SIZE : FACE_SIZES[look.icon];
  let nape = removeFace(animal, largest ?? 0.035);
  // Repeated, because large faces have spots inside other spots, such as teeth in a mouth.
  if (largest) for (let i = 0; i < 3; i++) nape = removeFace(nape, largest);
  const covered = COVERED_AREAS[look.icon];
  if (covered) {
    const [x, y, halfWidth] = covered, coat = nape.get(texel(x + halfWidth + 2), texel(y));
    recoloured(nape, covered, () => coat);
  }
  const back = compose([before, torso && shadeEdges(striped(removeFace(torso, 0.5), SPINE)), shadeEdges(torso ? striped(nape, NAPE) : nape), behind, tail]);
  return { front, back: back.mirror() };
}

/** Draws an eye. What is left of the old one is first covered with the colour of the coat. */
function drawEye(face: Bitmap, left: number, top: number, wide: number, high: number): void {
  const around: Rgba[] = [], light = ([r, g, b]: Rgba) => r + g + b, isDark = (pixel: Rgba) => light(pixel) < 230;
  for (let y = top - 1; y <= top + high; y++) for (let x = left - 1; x <= left + wide; x++) if (face.has(x, y) && !isDark(face.get(x, y))) around.push(face.get(x, y));
  const coat = around.sort((a, b) => light(a) - light(b))[around.length >> 1];
  if (coat) for (let y = top - 1; y <= top + high; y++) for (let x = left - 1; x <= left + wide; x++) if (face.has(x, y) && isDark(face.get(x, y))) face.set(x, y, coat);
  for (let i = 0; i < wide * high; i++) face.set(left + (i % wide), top + Math.floor(i / wide), i % wide < wide / 2 && i < (wide * high) / 2.9 ? GLINT : PUPIL);
}

type Piece = { icon: string; x: number; y: number; size: number; turn?: number; flip?: boolean } | [fur: string, belly: string];

const layerCache = new Map<string, Promise<Bitmap>>();

/** Draws pieces as pixel art in their original colours. The pictures are cached, because all forms of a species share them. */
function drawLayer(pieces: Piece[], texels: number, colors: number): Promise<Bitmap> {
  const key = JSON.stringify([pieces, texels, colors]);
  let made = layerCache.get(key);
  if (!made) {
    const markup = pieces.map((p) => (Array.isArray(p) ? createBodyMarkup(p) : createIconMarkup(findIcon(p.icon, 'noto') ? p.icon : 'red-question-mark', p.x, p.y, p.size, p))).join('');
    made = rasterise(markup, `${-MARGIN} ${-MARGIN} ${CANVAS_SIZE} ${CANVAS_SIZE}`, texels * PIXELS_PER_TEXEL, texels * PIXELS_PER_TEXEL).then((fine) => pixelise(fine, colors));
    layerCache.set(key, made);
  }
  return made;
}

/** A small sitting-up body for animals of which only the head is drawn. */
function createBodyMarkup([fur, belly]: [string, string]): string {
  return `<g fill="${fur}"><ellipse cx="50" cy="80" rx="25" ry="21"/><ellipse cx="27" cy="76" rx="8" ry="11"/><ellipse cx="73" cy="76" rx="8" ry="11"/>
    <ellipse cx="36" cy="98" rx="11" ry="6"/><ellipse cx="64" cy="98" rx="11" ry="6"/></g><ellipse cx="50" cy="84" rx="14" ry="13" fill="${belly}"/>`;
}
