import { REVIEW, SHINY, type Species, species } from '../../../content/art/species.ts';
import type { Bitmap } from './bitmap.ts';
import type { Tint } from './color.ts';
import { drawCreature, type Views } from './creature.ts';
import { findIcon } from './icons.ts';

const SHINY_TINT: Tint = { hue: 150, sat: 0.85, gild: 0.06 };
/** Colours in the review edition, which the app stores' reviewers see. Its creatures look different: they have other colours and carry nothing. */
const REVIEW_TINT: Tint = { hue: 70, sat: 0.9 };

/** Ids of the pets that look different in the review edition. */
export const reviewPetIds = [101001, 101005, 101010, 101014, 101021, 101023, 101025, 101032, 101052, 101058];

/** Errors about pictures that the icon set lacks. A question mark is drawn instead, so that one typing error doesn't stop the whole build. */
export const missingIconErrors = species.flatMap(({ name, look }) => [look, ...(look.extras ?? [])].filter(({ icon }) => !findIcon(icon, 'noto')).map(({ icon }) => `${name}: the icon set "noto" has no ${icon}`));

interface Form {
  species: Species;
  look: Species['look'];
  tint: Tint;
}

/** Species and colours behind a pet id: plain, shiny (+ 6000) or of the review edition (+ 800000). */
export function formOf(id: number): Form {
  const review = id > REVIEW;
  const plain = review ? id - REVIEW : id;
  const found = species.find((s) => s.id === plain) ?? species.find((s) => s.id + SHINY === plain);
  if (!found) throw new Error(`there is no species for the pet id ${id}`);
  const shiny = found.id !== plain;
  const tint = { ...(shiny ? SHINY_TINT : {}), ...(review ? { ...REVIEW_TINT, hue: shiny ? 220 : 70 } : {}) };
  return { species: found, tint, look: review ? { ...found.look, extras: [] } : found.look };
}

const viewCache = new Map<string, Promise<Views>>();

/** Draws a pet from the front and from behind. `scale`: size, as a multiple of the size on the map. */
export function drawPet(id: number, scale = 1): Promise<Views> {
  const key = `${id} ${scale}`;
  let views = viewCache.get(key);
  if (!views) {
    const { look, tint } = formOf(id);
    viewCache.set(key, (views = drawCreature(look, scale, tint)));
  }
  return views;
}

/** Draws a square icon that the pet fills. `side`: width and height in texels. */
export async function drawPetIcon(id: number, side: number): Promise<Bitmap> {
  const { look } = formOf(id);
  const first = (await drawPet(id)).front.bounds();
  const scale = (side / Math.max(first.w, first.h)) * 0.97;
  const fit = (await drawCreature({ ...look, size: look.size * scale }, 1, formOf(id).tint)).front.crop();
  return fit.reframe(side, side, Math.floor((side - fit.width) / 2), Math.floor((side - fit.height) / 2));
}
