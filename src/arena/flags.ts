import type { UIList } from '@/platform/ui/index.ts';

/** Number of flags that fit into a row. If the server sends more, the rest isn't shown. */
const MAX_FLAGS = 9;

/** Shows `slotCount` slots for flags; the first `flagCount` of them contain one. */
export const fillFlags = (list: UIList, flagCount: number, slotCount = 3): void =>
  list.fill(Array.from({ length: Math.min(slotCount, MAX_FLAGS) }), (flag, _, i) => {
    flag.selected = i < flagCount;
    flag.touchable = false;
  });
