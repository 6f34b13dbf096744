import type { UIList } from '@/platform/ui/index.ts';

/** Most flags that fit into a row, whatever number the server sends. */
const MAX_FLAGS = 9;

/** Shows `places` slots for flags; the first `flagCount` of them contain one. */
export const fillFlags = (list: UIList, flagCount: number, places = 3): void =>
  list.fill(Array.from({ length: Math.min(places, MAX_FLAGS) }), (flag, _, i) => {
    flag.selected = i < flagCount;
    flag.touchable = false;
  });
