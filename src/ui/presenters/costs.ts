import { playerState } from '@/config/above.ts';
import type { CostEntry } from '@/config/queries/costs.ts';
import { unitConversion } from '@/config/queries/formats.ts';
import { getPropIconUrl } from '@/config/queries/icons.ts';
import type { UIButton, UIList } from '@/platform/ui/index.ts';
import type { VT_通用_消耗物品 } from '../costs/cost-line.ts';
import { showRedPoint } from '../red-points.ts';
import { child, fillRows, listIn, setVars, turn, write } from './host.ts';

const isShort = ({ id, num }: CostEntry): boolean => playerState.itemAmount(id) < num;

/** A button with one price; answers whether the bag covers it. */
export function setBtnStyle01(button: UIButton, count: number, itemId?: number): boolean {
  if (itemId) button.icon = getPropIconUrl(itemId);
  write(button, 'num', unitConversion(count));
  const isCovered = !isShort({ id: itemId ?? 0, num: count });
  turn(button, 'textColor', isCovered ? '白' : '红');
  return isCovered;
}

/** A button with several prices; gray without any. The dot tells that the bag covers them all. */
export function setListBtnStyle(button: UIButton, costs: readonly CostEntry[] | null | undefined, showRed = false): void {
  const prices = costs ?? [];
  fillRows(listIn(button, 'list'), prices, (row, cost) => {
    row.icon = getPropIconUrl(cost.id);
    row.text = unitConversion(cost.num);
    turn(row, 'ctrl_color', isShort(cost) ? 1 : 0);
  });
  button.grayed = !prices.length;
  showRedPoint(button, showRed && prices.length > 0 && !prices.some(isShort));
}

/** One line for each cost; answers whether the bag covers them all. */
export function setListCost(list: UIList, costs: readonly CostEntry[]): boolean {
  let isCovered = true;
  fillRows(list, costs, (line, cost) => {
    if (!(line as VT_通用_消耗物品).init(cost)) isCovered = false;
  });
  return isCovered;
}
export const setListCost1 = setListCost;

export function setConsumeBtn(button: UIButton, has: number, cost: number, itemId: number): void {
  turn(button, 'sufficient', has >= cost);
  setVars(child(button, 'title'), { has, cost });
  button.icon = getPropIconUrl(itemId);
}
