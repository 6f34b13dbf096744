import type { UIList, UIObject } from '@/platform/ui/index.ts';

/** Number of tabs by which a tap on an arrow scrolls. */
const TABS_PER_TAP = 2;

/** Lets arrows scroll a row of tabs. An arrow is hidden when there are no more tabs on its side. Call the returned function when the tabs have changed. */
export function bindArrows(owner: object, list: UIList, { back, forward }: { back?: UIObject; forward: UIObject }): () => void {
  const scroll = list.scroll!;
  const scrollTabs = (steps: number) => scroll.setPos(scroll.posX + steps * ((list.children[0]?.width ?? 0) + list.columnGap), 0, true);
  const show = () => {
    if (back) back.visible = scroll.posX > 0;
    forward.visible = scroll.posX < scroll.maxX;
  };
  back?.onClick(owner, scrollTabs, [-TABS_PER_TAP]);
  forward.onClick(owner, scrollTabs, [TABS_PER_TAP]);
  scroll.onScroll(owner, show);
  return show;
}
