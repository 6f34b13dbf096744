/*
 * Offers one row for each of the rarities 1 to 5 that has fragments in the bag, and returns the
 * stacks of the marked rows. The minimum isn't checked here; the furnace does that when smelting
 * starts.
 */
import { unitConversion } from '@/config/queries/formats.ts';
import type { BaseItem } from '@/data/index.ts';
import { parts } from '@/platform/ui/index.ts';
import { Win } from '@/ui/index.ts';
import { getFragments, countFragments } from './fragments.ts';

/** The player selects all fragments of a rarity at once. Fragments of the highest rarity can only be selected in `UI_熔炼机_碎片选择`. */
export class UI_熔炼机_快速选择 extends Win('熔炼机/熔炼机_快速选择') {
  /**
   * Holds the arrays themselves. This works because the rows keep the arrays made in the same
   * `onShow`.
   */
  private readonly chosenGroups = new Set<BaseItem[]>();

  override onShow(onChosen: (entries: BaseItem[]) => void): void {
    const { ui, chosenGroups } = this;
    chosenGroups.clear();
    const groups = [1, 2, 3, 4, 5].map((rarity) => ({ rarity, entries: getFragments(rarity) })).filter(({ entries }) => entries.length);
    ui.list_item.fill(groups, (row, { rarity, entries }) => {
      const { txt_count, rarity: picture, btn_select } = parts(row);
      txt_count.setVars({ count: unitConversion(countFragments(entries)) });
      picture.setRarityId(rarity);
      btn_select.changeStateOnClick = false;
      btn_select.selected = false;
      btn_select.setClick(() => {
        if (!chosenGroups.delete(entries)) chosenGroups.add(entries);
        btn_select.selected = chosenGroups.has(entries);
      });
    });
    ui.btn_ok.setClick(() => {
      this.closeWin();
      // Without a marked row this passes an empty array, which leaves the furnace as it is.
      onChosen([...chosenGroups].flat());
    });
  }
}
