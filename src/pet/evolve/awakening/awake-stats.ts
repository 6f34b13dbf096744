import { parts, type UIComponent, type UIList } from '@/platform/ui/index.ts';

/** For each stat: the page that shows its name. The pages of the last two stats are swapped. */
const NAME_PAGES = [0, 1, 2, 3, 5, 4];

/** Shows the six stats before and after an awakening. */
export function showAwakeStats(list: UIList<UIComponent>, before: readonly number[], after: readonly number[]): void {
  NAME_PAGES.forEach((page, i) => {
    const { n1, txt_value, txt_next, ctrl } = parts(list.getChildAt(i), '背包/背包_觉醒属性');
    const value = before[i] ?? 0, next = after[i] ?? 0;
    parts(n1).ctrl.color.setPage(page);
    txt_value.text = String(value);
    txt_next.text = `${next}(+${next - value})`;
    ctrl.bg.setPage(1);
  });
}
