import { UiConst } from '@/config/UiConst.ts';
import type { UIList } from '@/platform/ui/index.ts';

/** Number of stars in a tier. The tiers are gold, purple and red. Only the stars of the highest tier that is reached are drawn. */
const TIER = UiConst.PET_START_MAX;
const FULL = ['星级-盈', '星级_盈_紫', '星级_红'];
const FULL_SMALL = ['星级_盈_小', '星级_盈_小_紫', '星级_红_小'];
const EMPTY = '星级-亏';
const EMPTY_OF_TIER = ['星级_黄_空', '星级_紫_空', '星级_红_空'];
const EMPTY_SMALL = ['星级_亏_小', '星级_紫_空_小'];

function tierOf(stars: number): number {
  if (stars > 2 * TIER) return 2;
  return stars > TIER ? 1 : 0;
}

/** Limit for the stars drawn of one kind: a wrong, huge number must not freeze the page. */
const MOST = 3 * TIER;

function draw(list: UIList, ...groups: [picture: string, count: number][]): void {
  list.removeChildrenToPool();
  for (const [picture, count] of groups) for (let i = 0; i < Math.min(count, MOST); i++) list.addItemFromPool(UiConst.COMMON_URL + picture);
}

/** Draws a pet's stars, and empty ones up to `length`. */
export function setStartList(list: UIList, stars: number, length: number = TIER): void {
  const tier = tierOf(stars);
  const full = stars - tier * TIER;
  draw(list, [FULL[tier]!, full], [EMPTY, (length % (2 * TIER)) - full]);
}

/**
 * Draws as many stars as an awakening level allows, `current` of them filled. The empty stars have the colour of the limit's tier,
 * or no colour if `plain` is set.
 */
export function seStarListForAwake(list: UIList, limit: number, plain = false, current = 0): void {
  const tier = plain ? 0 : tierOf(limit);
  const reached = current > tier * TIER ? current : 0;
  const full = reached - tierOf(reached) * TIER;
  draw(list, [FULL[tierOf(reached)]!, full], [plain ? EMPTY : EMPTY_OF_TIER[tier]!, limit - tier * TIER - full]);
}

/** Small stars, without empty ones. */
export function setSmallStars(list: UIList, stars: number): void {
  const tier = tierOf(stars);
  draw(list, [FULL_SMALL[tier]!, stars - tier * TIER]);
}

/** Small stars of the first two tiers only: gold and purple. */
export function setStartListMini(list: UIList, stars: number): void {
  const tier = stars > TIER ? 1 : 0;
  draw(list, [FULL_SMALL[tier]!, stars - tier * TIER]);
}

export function setStartList02(list: UIList, count: number): void {
  list.removeChildrenToPool();
  for (let i = 0; i < Math.min(count, MOST); i++) list.addItemFromPool();
}

export function setEquipStarList(list: UIList, stars: number, empty = true): void {
  const tier = stars > TIER ? 1 : 0;
  draw(list, [(empty ? EMPTY_SMALL : FULL_SMALL)[tier]!, stars - tier * TIER]);
}
