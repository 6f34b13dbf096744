import { playerState } from '@/config/higher-layers.ts';
import type { CostEntry } from '@/config/queries/costs.ts';
import { unitConversion } from '@/config/queries/formats.ts';
import { getPropIconUrl } from '@/config/queries/icons.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import type { UIButton, UIComponent, UIList } from '@/platform/ui/index.ts';
import type { VT_通用_消耗物品 } from '../costs/cost-line.ts';
import { showRedPoint } from '../red-points.ts';
import { child, getChildList, setVars, setPage, setChildText } from './children.ts';

const isUnaffordable = ({ id, num }: CostEntry): boolean => playerState.itemAmount(id) < num;

const paintCallbacks = new WeakMap<UIComponent, () => void>();
function repaint(this: UIComponent): void {
  paintCallbacks.get(this)?.();
}
/** Calls `paint` now and after each change of the bag, until `price` is disposed of. The next call replaces `paint`. */
function repaintOnBagChange(price: UIComponent, paint: () => void): void {
  if (!paintCallbacks.has(price)) {
    ListenerMgr.inst.on(GameEventType.Bag_item, price, repaint);
    price.onDispose(() => ListenerMgr.inst.off(GameEventType.Bag_item, price, repaint));
  }
  paintCallbacks.set(price, paint);
  paint();
}

/** Shows an item and how much of it is needed, in red while the bag has less. */
export function showPrice(price: UIComponent, cost: CostEntry): void {
  price.icon = getPropIconUrl(cost.id);
  price.text = unitConversion(cost.num);
  repaintOnBagChange(price, () => setPage(price, 'ctrl_color', isUnaffordable(cost) ? 1 : 0));
}

/** Shows the price on a button; returns whether the bag covers it. */
export function setBtnStyle01(button: UIButton, count: number, itemId = 0): boolean {
  const cost = { id: itemId, num: count };
  if (itemId) button.icon = getPropIconUrl(itemId);
  setChildText(button, 'num', unitConversion(count));
  repaintOnBagChange(button, () => setPage(button, 'textColor', isUnaffordable(cost) ? '红' : '白'));
  return !isUnaffordable(cost);
}

/** Shows prices on a button; without prices the button is gray. With `showRed`, the button has a red dot while the player can pay all of them. */
export function setListBtnStyle(button: UIButton, costs: readonly CostEntry[] | null | undefined, showRed = false): void {
  const prices = costs ?? [];
  getChildList(button, 'list')?.fill(prices, showPrice);
  button.grayed = !prices.length;
  repaintOnBagChange(button, () => showRedPoint(button, showRed && prices.length > 0 && !prices.some(isUnaffordable)));
}

/** Shows one line for each cost; returns whether the bag covers them all. */
export function setListCost(list: UIList, costs: readonly CostEntry[]): boolean {
  let isCovered = true;
  list.fill(costs, (line, cost) => {
    repaintOnBagChange(line, () => (line as VT_通用_消耗物品).init(cost));
    isCovered &&= !isUnaffordable(cost);
  });
  return isCovered;
}
export const setListCost1 = setListCost;

export function setConsumeBtn(button: UIButton, has: number, cost: number, itemId: number): void {
  setPage(button, 'sufficient', has >= cost);
  setVars(child(button, 'title'), { has, cost });
  button.icon = getPropIconUrl(itemId);
}
