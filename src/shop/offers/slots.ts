import type { BackActCommItem } from '@proto';
import { type Parts, parts } from '@/platform/ui/index.ts';

type Slots = Parts<'活动/listitem_礼包'>['list_slots'];
/** Shows the chosen items of a pack in slots. `tapped` is called for a tap on an item, `more` for a tap on an empty slot. */
export function fillSlots(list: Slots, { Param1, Items }: BackActCommItem, picks: readonly number[], tapped: (pick: number) => void, more: (() => void) | null = null): void {
  list.fill(Array.from({ length: Param1 }, (_, i) => picks[i]), (slot, pick) => {
    const { ctrl, item } = parts(slot);
    ctrl.hasItem.turn(pick !== undefined);
    if (pick !== undefined) item.Init(Items[pick]!);
    slot.setClick(pick === undefined ? more : () => tapped(pick));
  });
}
