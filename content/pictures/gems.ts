import { Bitmap } from '../../tools/content/art/bitmap.ts';
import { drawThing } from '../../tools/content/scenes/scenery.ts';

const [W, H] = [50, 43];
/** Positions of the crystals in a heap, from back to front: x of the middle, y of the foot. */
const GEM_POSITIONS = [[25, 24], [17, 30], [33, 30], [9, 36], [25, 36], [41, 36], [16, 42], [33, 42]] as const;
const HEAPS = [[4], [3, 5], [1, 2, 4], [1, 2, 3, 4, 5], [0, 1, 2, 3, 4, 5], [0, 1, 2, 3, 4, 5, 6, 7]];

/** A heap of crystals for an offer of the shop. More expensive offers show larger heaps. */
const heap = (places: readonly number[]) => async () => {
  const picture = new Bitmap(W, H), gem = await drawThing('gem-stone', places.length > 1 ? 17 : 24);
  for (const [x, foot] of places.map((at) => GEM_POSITIONS[at]!)) picture.draw(gem, Math.round(x - gem.width / 2), foot - gem.height);
  return picture;
};
type Heap = `gems${1 | 2 | 3 | 4 | 5 | 6}`;
export const gems = Object.fromEntries(HEAPS.map((places, i) => [`gems${i + 1}`, heap(places)])) as Record<Heap, () => Promise<Bitmap>>;
