import type { UIList, UIObject } from '@/platform/ui/index.ts';

/** Tabs that one tap goes on by. */
const STEPS = 2;

/** Arrows beside a row of tabs turn it, and show only where it goes on. The answer asks again, for when the tabs are new. */
export function bindArrows(owner: object, list: UIList, { back, on }: { back?: UIObject; on: UIObject }): () => void {
  const scroll = list.scroll!;
  const turn = (steps: number) => scroll.setPos(scroll.posX + steps * (list.children[0]?.width ?? 0), 0, true);
  const show = () => {
    if (back) back.visible = scroll.posX > 0;
    on.visible = scroll.posX < scroll.maxX;
  };
  back?.onClick(owner, turn, [-STEPS]);
  on.onClick(owner, turn, [STEPS]);
  scroll.onScroll(owner, show);
  return show;
}
