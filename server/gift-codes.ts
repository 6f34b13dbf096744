import { ItemId } from '@/framework/ids.ts';
import type { Stack } from './character/bag.ts';

/** Gift codes with their items. Players can redeem each code once. Bots mention the codes in the chat. */
export const GIFT_CODES: Record<string, readonly Stack[]> = {
  HELLO: [[ItemId.水晶, 200], [ItemId.精灵球, 20]],
  NEWNAME: [[ItemId.改名卡, 1]],
  CANDY: [[ItemId.精灵糖果, 200], [ItemId.金币, 20_000]],
};
