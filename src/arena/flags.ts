import type { UIList } from '@/platform/ui/index.ts';

/** Most flags that fit into a row, whatever number the server sends. */
const MOST = 9;

/** Shows `places` slots for flags; the first `held` of them contain one. */
export const fillFlags = (list: UIList, held: number, places = 3): void =>
  list.fill(Array.from({ length: Math.min(places, MOST) }), (flag, _, i) => {
    flag.selected = i < held;
    flag.touchable = false;
  });
