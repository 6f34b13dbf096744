import type { BackActCommItem } from '@proto';
import { type Parts, parts } from '@/platform/ui/index.ts';

type Slots = Parts<'活动/listitem_礼包'>['list_slots'];
/** Shows the chosen items of a pack in slots. `onItemTap` is called for a tap on an item, `onEmptyTap` for a tap on an empty slot. */
export function fillSlots(list: Slots, { Param1, Items }: BackActCommItem, picks: readonly number[], onItemTap: (pick: number) => void, onEmptyTap: (() => void) | null = null): void {
  list.fill(Array.from({ length: Param1 }, (_, i) => picks[i]), (slot, pick) => {
    const { ctrl, item } = parts(slot);
    ctrl.hasItem.setPage(pick !== undefined);
    if (pick !== undefined) item.Init(Items[pick]!);
    slot.setClick(pick === undefined ? onEmptyTap : () => onItemTap(pick));
  });
}
