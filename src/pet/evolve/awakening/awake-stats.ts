import { parts, type UIComponent, type UIList } from '@/platform/ui/index.ts';

/** Pages of the stat names: the last two stand the other way round there. */
const NAMES = [0, 1, 2, 3, 5, 4];

/** Six stats, and what an awakening makes of them. */
export function showAwakeStats(list: UIList<UIComponent>, before: readonly number[], after: readonly number[]): void {
  NAMES.forEach((page, i) => {
    const { n1, txt_value, txt_next, ctrl } = parts(list.getChildAt(i), '背包/背包_觉醒属性');
    const value = before[i] ?? 0, next = after[i] ?? 0;
    parts(n1).ctrl.color.turn(page);
    txt_value.text = String(value);
    txt_next.text = `${next}(+${next - value})`;
    ctrl.bg.turn(1);
  });
}
