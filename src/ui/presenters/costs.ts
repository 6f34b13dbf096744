import { playerState } from '@/config/above.ts';
import type { CostEntry } from '@/config/queries/costs.ts';
import { unitConversion } from '@/config/queries/formats.ts';
import { getPropIconUrl } from '@/config/queries/icons.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import type { UIButton, UIComponent, UIList } from '@/platform/ui/index.ts';
import type { VT_通用_消耗物品 } from '../costs/cost-line.ts';
import { showRedPoint } from '../red-points.ts';
import { child, fillRows, listIn, setVars, turn, write } from './host.ts';

const isShort = ({ id, num }: CostEntry): boolean => playerState.itemAmount(id) < num;

const paints = new WeakMap<UIComponent, () => void>();
function repaint(this: UIComponent): void {
  paints.get(this)?.();
}
/** Calls `paint` now and after each change of the bag, until `price` is disposed of. The next call replaces `paint`. */
function followBag(price: UIComponent, paint: () => void): void {
  if (!paints.has(price)) {
    ListenerMgr.inst.on(GameEventType.Bag_item, price, repaint);
    price.onDispose(() => ListenerMgr.inst.off(GameEventType.Bag_item, price, repaint));
  }
  paints.set(price, paint);
  paint();
}

/** Shows an item and how much of it is needed, in red while the bag has less. */
export function showPrice(price: UIComponent, cost: CostEntry): void {
  price.icon = getPropIconUrl(cost.id);
  price.text = unitConversion(cost.num);
  followBag(price, () => turn(price, 'ctrl_color', isShort(cost) ? 1 : 0));
}

/** Shows the price on a button; returns whether the bag covers it. */
export function setBtnStyle01(button: UIButton, count: number, itemId = 0): boolean {
  const cost = { id: itemId, num: count };
  if (itemId) button.icon = getPropIconUrl(itemId);
  write(button, 'num', unitConversion(count));
  followBag(button, () => turn(button, 'textColor', isShort(cost) ? '红' : '白'));
  return !isShort(cost);
}

/** Shows prices on a button; without prices the button is gray. With `showRed`, the button has a red dot while the player can pay all of them. */
export function setListBtnStyle(button: UIButton, costs: readonly CostEntry[] | null | undefined, showRed = false): void {
  const prices = costs ?? [];
  fillRows(listIn(button, 'list'), prices, showPrice);
  button.grayed = !prices.length;
  followBag(button, () => showRedPoint(button, showRed && prices.length > 0 && !prices.some(isShort)));
}

/** Shows one line for each cost; returns whether the bag covers them all. */
export function setListCost(list: UIList, costs: readonly CostEntry[]): boolean {
  let isCovered = true;
  fillRows(list, costs, (line, cost) => {
    followBag(line, () => (line as VT_通用_消耗物品).init(cost));
    isCovered &&= !isShort(cost);
  });
  return isCovered;
}
export const setListCost1 = setListCost;

export function setConsumeBtn(button: UIButton, has: number, cost: number, itemId: number): void {
  turn(button, 'sufficient', has >= cost);
  setVars(child(button, 'title'), { has, cost });
  button.icon = getPropIconUrl(itemId);
}
