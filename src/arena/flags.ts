import type { UIList } from '@/platform/ui/index.ts';

/** Places for flags; the first `held` have one. */
export const fillFlags = (list: UIList, held: number, places = 3): void =>
  list.fill(Array.from({ length: places }), (flag, _, i) => {
    flag.selected = i < held;
    flag.touchable = false;
  });
