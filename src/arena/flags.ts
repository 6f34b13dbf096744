import type { UIList } from '@/platform/ui/index.ts';

/** No row has room for more, whatever number a server sends. */
const MOST = 9;

/** Places for flags; the first `held` have one. */
export const fillFlags = (list: UIList, held: number, places = 3): void =>
  list.fill(Array.from({ length: Math.min(places, MOST) }), (flag, _, i) => {
    flag.selected = i < held;
    flag.touchable = false;
  });
