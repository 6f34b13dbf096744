import type { Look } from '../../../content/art/species.ts';
import { Bitmap, type Rgba, rasterise } from './bitmap.ts';
import { darken, hex, type Tint } from './color.ts';
import { placedIcon } from './icons.ts';
import { FINE, inkOf, lit, outline, pixelise, tinted, withoutFace } from './pixelise.ts';

/** Room around the 100 units of the animal, for what it carries. */
const MARGIN = 32;
const WHOLE = 100 + 2 * MARGIN;
const COLORS = 9;

/** Eyes that are too fine to survive the drawing in texels, in units of the animal. */
const EYES: Record<string, { at: [number, number][]; color?: string }> = {
  cat: { at: [[32, 31]] },
  'black-cat': { at: [[32, 29]], color: '#ffd84a' },
  rabbit: { at: [[44, 45]] },
  elephant: { at: [[32, 38]] },
  sauropod: { at: [[25, 13]] },
  seal: { at: [[22, 17], [39, 21]] },
};

/** Faces that are larger than a spot on the animal, as parts of the whole. Heads on a body have the largest. */
const FACES: Record<string, number> = { ram: 0.2, monkey: 0.25, gorilla: 0.1, owl: 0.45 };
const HEAD = 0.3;
type Oval = readonly [x: number, y: number, halfWidth: number, halfHeight: number];
/** Faces that run into the rim, and teeth: the coat goes over them. */
const COVERED: Record<string, Oval> = { ewe: [34, 44, 32, 19], robot: [50, 59, 20, 8] };
/** The darker stripe down the back of a head and of its body: middle and half axes. */
const NAPE: Oval = [50, 38, 5, 17];
const SPINE: Oval = [50, 82, 5, 13];

export interface Views {
  /** Looks to the left, face to the viewer. */
  front: Bitmap;
  /** From behind. */
  back: Bitmap;
}

/** Draws a creature, `scale` times as large as on the map. `tint` changes the animal and leaves alone what it carries. */
export async function drawCreature(look: Look, scale = 1, tint: Tint = {}): Promise<Views> {
  const texels = Math.round((WHOLE * look.size * scale) / 100);
  const extras = async (behind: boolean) => {
    const list = (look.extras ?? []).filter((e) => !!e.behind === behind);
    return list.length ? await layer(list, texels, 8) : new Bitmap(texels, texels);
  };
  const mixed = { hue: (look.hue ?? 0) + (tint.hue ?? 0), sat: (look.sat ?? 1) * (tint.sat ?? 1), light: (look.light ?? 1) * (tint.light ?? 1), gild: tint.gild };
  const head = { icon: look.icon, x: 50, y: look.body ? 36 : 50, size: look.body ? 82 : 100, flip: look.right };
  const animal = tinted(await layer([head], texels, COLORS), mixed);
  const torso = look.body ? tinted(await layer([look.body], texels, 4), tint) : null;
  const [behind, before] = [await extras(true), await extras(false)];
  const ink = inkOf(animal);
  const compose = (parts: (Bitmap | null)[]) => {
    const whole = new Bitmap(texels + 2, texels + 2);
    // A line around each part keeps head and body, creature and burden apart.
    for (const part of parts) if (part) whole.draw(outline(part.place(texels + 2, texels + 2, 1, 1), ink));
    return whole;
  };
  const face = lit(animal);
  const { at = [], color = '#241a20' } = EYES[look.icon] ?? {};
  const texel = (unit: number) => Math.floor(((unit + MARGIN) * texels) / WHOLE);
  const height = Math.round(1.6 * scale);
  for (const [x, y] of at) for (let i = 0; i < height * Math.round(scale); i++) face.set(texel(x) + Math.floor(i / height), texel(y) + (i % height), hex(color));
  const front = compose([behind, torso && lit(torso), face, before]);
  const recoloured = (part: Bitmap, [mx, my, w, h]: Oval, change: (color: Rgba) => Rgba) => {
    const unit = WHOLE / texels;
    for (let y = 0; y < texels; y++) {
      for (let x = 0; x < texels; x++) {
        const [dx, dy] = [(x + 0.5) * unit - MARGIN - mx, (y + 0.5) * unit - MARGIN - my];
        if (part.has(x, y) && (dx / w) ** 2 + (dy / h) ** 2 <= 1) part.set(x, y, change(part.get(x, y)));
      }
    }
    return part;
  };
  const striped = (part: Bitmap, stripe: Oval) => recoloured(part, stripe, (color) => darken(color, 0.87));
  const largest = torso ? HEAD : FACES[look.icon];
  let nape = withoutFace(animal, largest ?? 0.035);
  // Eyes and teeth lie in one another.
  if (largest) for (let i = 0; i < 3; i++) nape = withoutFace(nape, largest);
  const covered = COVERED[look.icon];
  if (covered) {
    const [x, y, halfWidth] = covered, coat = nape.get(texel(x + halfWidth + 2), texel(y));
    recoloured(nape, covered, () => coat);
  }
  const back = compose([before, torso && lit(striped(withoutFace(torso, 0.5), SPINE)), lit(torso ? striped(nape, NAPE) : nape), behind]);
  return { front, back: back.mirror() };
}

type Piece = { icon: string; x: number; y: number; size: number; turn?: number; flip?: boolean } | [fur: string, belly: string];

const layers = new Map<string, Promise<Bitmap>>();

/** Pieces drawn in texels, before any change of colour: forms of one species share them. */
function layer(pieces: Piece[], texels: number, colors: number): Promise<Bitmap> {
  const key = JSON.stringify([pieces, texels, colors]);
  let made = layers.get(key);
  if (!made) {
    const markup = pieces.map((p) => (Array.isArray(p) ? bodyMarkup(p) : placedIcon(p.icon, p.x, p.y, p.size, p))).join('');
    made = rasterise(markup, `${-MARGIN} ${-MARGIN} ${WHOLE} ${WHOLE}`, texels * FINE, texels * FINE).then((fine) => pixelise(fine, colors));
    layers.set(key, made);
  }
  return made;
}

/** A small sitting-up body for animals of which only the head is drawn. */
function bodyMarkup([fur, belly]: [string, string]): string {
  return `<g fill="${fur}"><ellipse cx="50" cy="80" rx="25" ry="21"/><ellipse cx="27" cy="76" rx="8" ry="11"/><ellipse cx="73" cy="76" rx="8" ry="11"/>
    <ellipse cx="36" cy="98" rx="11" ry="6"/><ellipse cx="64" cy="98" rx="11" ry="6"/></g><ellipse cx="50" cy="84" rx="14" ry="13" fill="${belly}"/>`;
}
