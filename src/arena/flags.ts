import type { UIList } from '@/platform/ui/index.ts';

/** Number of flags that fit into a row. If the server sends more, the rest isn't shown. */
const MAX_FLAGS = 9;

/** Shows `places` slots for flags; the first `flagCount` of them contain one. */
export const fillFlags = (list: UIList, flagCount: number, places = 3): void =>
  list.fill(Array.from({ length: Math.min(places, MAX_FLAGS) }), (flag, _, i) => {
    flag.selected = i < flagCount;
    flag.touchable = false;
  });
