/*
 * Opens gifts from the bag and hands out what is in them. The contents are worked out before the
 * payment, so an item that isn't a gift or an invalid choice is refused without being used up.
 */
import { GiftType } from '@/config/enums.ts';
import { combineCost, type CostEntry } from '@/config/queries/costs.ts';
import { getGiftDrops, getGiftItems, getGiftType } from '@/config/queries/items.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { amount, give, pay, toStacks } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';

/**
 * Also limits how many random draws a single request can cause.
 */
const MAX_USE_COUNT = 9999;

/** Returns the contents of `count` gifts. Empty if the item isn't a gift, or if `chosen` isn't among the items to choose from. */
function getGiftContents(me: Character, gift: number, count: number, chosen: number): CostEntry[] {
  const all = getGiftItems(gift);
  const times = (entries: CostEntry[]) => entries.map(({ id, num }) => ({ id, num: num * count }));
  switch (getGiftType(gift)) {
    case GiftType.固定掉落: return times(all);
    // Takes one entry even if the chosen item is listed more than once.
    case GiftType.可自选奖励: return times(all.filter(({ id }) => id === chosen).slice(0, 1));
    case GiftType.随机掉落: {
      const drops = getGiftDrops(gift);
      // Draws separately for each gift; equal items are then merged into one entry.
      const drawn = Array.from({ length: count }, () => me.world.draw(drops, (drop) => drop.Probability));
      return combineCost(drawn.flatMap((drop) => (drop ? { id: drop.ItemId, num: drop.DropCount } : [])));
    }
    default: return [];
  }
}

export const handlers: Handlers = {
  C2S_UseItem(me, { Id, Count, ChooseItemId }) {
    // Refuses zero, negative counts and NaN, as well as more than the character owns.
    if (!(Count > 0) || Count > Math.min(MAX_USE_COUNT, amount(me, Id))) return ErrorCode.Err_Param;
    const found = getGiftContents(me, Id, Count, ChooseItemId);
    if (!found.length) return ErrorCode.Err_Param;
    const paid = pay(me, [[Id, Count]]);
    // The reward is given only after the gifts have been paid.
    return paid === ErrorCode.Sucess ? { RewardList: give(me, toStacks(found)) } : paid;
  },
};
