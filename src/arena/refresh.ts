import { getRefreshPrice } from '@/config/queries/modes/arena.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { parts, type UIButton } from '@/platform/ui/index.ts';
import { UIMgr } from '@/ui/UIMgr.ts';

const tip = ConfigHelper.getClientTip;

/**
 * Sets up the button that requests new opponents, after `refreshCount` refreshes. It shows the price of the next one, asks for confirmation if that
 * isn't free, and is hidden when no refresh is left.
 */
export function updateRefreshButton(button: UIButton, rows: Parameters<typeof getRefreshPrice>[0], refreshCount: number, refresh: () => void): void {
  const price = getRefreshPrice(rows, refreshCount), { num, ctrl } = parts(button, '军团对战/竞技_刷新');
  button.visible = !!price;
  if (!price) return;
  ctrl.free.setPage(!price.num);
  button.icon = getIconUrlById(price.id);
  num.text = String(price.num);
  button.setClick(() => {
    if (!price.num) return refresh();
    const dialog = UIMgr.getInstance().showPopupTipWindow2Btn(tip('消耗物品'), tip('请确定您的操作'), null, refresh);
    dialog.refreshCost([{ id: price.id, count: price.num }]);
  });
}
