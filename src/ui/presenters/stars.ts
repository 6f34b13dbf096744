import { UiConst } from '@/config/UiConst.ts';
import type { UIList } from '@/platform/ui/index.ts';

/** Number of stars in a tier. The tiers are gold, purple and red. Only the stars of the highest tier that is reached are drawn. */
const STARS_PER_TIER = UiConst.PET_START_MAX;
const FULL_STAR_PICTURES = ['星级-盈', '星级_盈_紫', '星级_红'];
const SMALL_FULL_STAR_PICTURES = ['星级_盈_小', '星级_盈_小_紫', '星级_红_小'];
const EMPTY_STAR_PICTURE = '星级-亏';
const EMPTY_STAR_PICTURES_BY_TIER = ['星级_黄_空', '星级_紫_空', '星级_红_空'];
const SMALL_EMPTY_STAR_PICTURES = ['星级_亏_小', '星级_紫_空_小'];

function getStarTier(stars: number): number {
  if (stars > 2 * STARS_PER_TIER) return 2;
  return stars > STARS_PER_TIER ? 1 : 0;
}

/** Limit for the stars drawn of one kind: a wrong, huge number must not freeze the page. */
const MAX_STARS = 3 * STARS_PER_TIER;

function draw(list: UIList, ...groups: [picture: string, count: number][]): void {
  const pictures = groups.flatMap(([picture, count]) => Array<string>(Math.max(0, Math.min(count, MAX_STARS))).fill(UiConst.COMMON_URL + picture));
  list.itemProvider = (i) => pictures[i]!;
  list.numItems = pictures.length;
}

/** Draws a pet's stars, followed by empty stars up to a total of `length`. Exception: a `length` of 12 means no empty stars. */
export function setStartList(list: UIList, stars: number, length: number = STARS_PER_TIER): void {
  const tier = getStarTier(stars);
  const full = stars - tier * STARS_PER_TIER;
  draw(list, [FULL_STAR_PICTURES[tier]!, full], [EMPTY_STAR_PICTURE, (length % (2 * STARS_PER_TIER)) - full]);
}

/**
 * Draws as many stars as an awakening level allows. `current`: how many of them are filled. The empty stars have the colour of the limit's
 * tier, or no colour if `plain` is set.
 */
export function seStarListForAwake(list: UIList, limit: number, plain = false, current = 0): void {
  const tier = plain ? 0 : getStarTier(limit);
  const reached = current > tier * STARS_PER_TIER ? current : 0;
  const full = reached - getStarTier(reached) * STARS_PER_TIER;
  draw(list, [FULL_STAR_PICTURES[getStarTier(reached)]!, full], [plain ? EMPTY_STAR_PICTURE : EMPTY_STAR_PICTURES_BY_TIER[tier]!, limit - tier * STARS_PER_TIER - full]);
}

/** Small stars, without empty ones. */
export function setSmallStars(list: UIList, stars: number): void {
  const tier = getStarTier(stars);
  draw(list, [SMALL_FULL_STAR_PICTURES[tier]!, stars - tier * STARS_PER_TIER]);
}

/** Small stars of the first two tiers only: gold and purple. */
export function setStartListMini(list: UIList, stars: number): void {
  const tier = stars > STARS_PER_TIER ? 1 : 0;
  draw(list, [SMALL_FULL_STAR_PICTURES[tier]!, stars - tier * STARS_PER_TIER]);
}

/** Draws stars with the picture that the list itself names. */
export function setStartList02(list: UIList, count: number): void {
  list.numItems = Math.min(count, MAX_STARS);
}

/** Draws the stars of a piece of equipment: only their outlines if `empty` is set. */
export function setEquipStarList(list: UIList, stars: number, empty = true): void {
  const tier = stars > STARS_PER_TIER ? 1 : 0;
  draw(list, [(empty ? SMALL_EMPTY_STAR_PICTURES : SMALL_FULL_STAR_PICTURES)[tier]!, stars - tier * STARS_PER_TIER]);
}
