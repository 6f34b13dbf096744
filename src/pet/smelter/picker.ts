/*
 * Lets the player mark stacks of fragments across the rarity pages and returns them through
 * `onChosen`. The selection lives in `chosenGuids`, starts with the contents of the furnace and
 * survives page changes. A click on a stack changes the set and calls `redraw`, which derives the
 * rows, the sums and the state of the button for a whole page from it.
 */
import { getName } from '@/config/queries/items.ts';
import { type BaseItem, data } from '@/data/index.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { parts } from '@/platform/ui/index.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { setPage } from '@/ui/presenters/children.ts';
import { getFragments, MIN_FRAGMENTS, countFragments, TOO_FEW_TIP } from './fragments.ts';

const RARITIES = [6, 5, 4, 3, 2, 1];

/** Chooses stacks of fragments, one page for each rarity of the pets that they make. */
export class UI_熔炼机_碎片选择 extends Win('熔炼机/熔炼机_碎片选择') {
  /** Guids of the selected stacks, because updates replace the objects of the bag. */
  private readonly chosenGuids = new Set<string>();
  private shownEntries: readonly BaseItem[] = [];
  private onChosen: (entries: BaseItem[]) => void;

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.list_item.setVirtual();
    // In a virtual list the position among the children can differ from the position in the data
    // once the list is scrolled, so it is converted.
    ui.list_item.onClickItem(this, ({ data: row }) => this.toggle([this.shownEntries[ui.list_item.childIndexToItemIndex(ui.list_item.getChildIndex(row))]!]));
    ui.ctrl.rarity.onChange(this, this.redraw);
    // `redraw` sets the state of this button, so it must not flip by itself.
    ui.btn_all.changeStateOnClick = false;
    ui.btn_all.onClick(this, () => this.toggle(this.shownEntries));
    ui.btn_ok.onClick(this, this.finish);
  }
  override onShow(furnace: readonly BaseItem[], onChosen: (entries: BaseItem[]) => void): void {
    this.chosenGuids.clear();
    for (const { guidS } of furnace) this.chosenGuids.add(guidS);
    this.onChosen = onChosen;
    this.redraw();
  }
  private get chosenEntries(): BaseItem[] {
    // Finds the stacks with their current counts and drops guids that are no longer in the bag.
    return [...this.chosenGuids].flatMap((guid) => data().bagData.getItemByGuid(guid, ItemClassify.PIECES) ?? []);
  }

  private toggle(entries: readonly BaseItem[]): void {
    for (const { guidS } of entries) if (!this.chosenGuids.delete(guidS)) this.chosenGuids.add(guidS);
    this.redraw();
  }
  private redraw(): void {
    const { ui, chosenEntries, chosenGuids } = this;
    // The pages start at 0, the rarities at 1: page 2 shows rarity 3.
    this.shownEntries = getFragments(ui.ctrl.rarity.selectedIndex + 1);
    ui.list_item.fill(this.shownEntries, (row, entry) => {
      const { item, ctrl } = parts(row);
      row.title = getName(entry.id) ?? '';
      item.Init(entry);
      setPage(item, 'red', 0);
      ctrl.select.setPage(chosenGuids.has(entry.guidS) ? 1 : 0);
    });
    // Sums the whole selection, not just the open page, and leaves out rarities with nothing
    // chosen.
    const sums = RARITIES.map((rarity) => ({ rarity, sum: countFragments(chosenEntries.filter((entry) => entry.rarity === rarity)) })).filter(({ sum }) => sum > 0);
    ui.list_select.fill(sums, (row, { rarity, sum }) => {
      row.title = String(sum);
      parts(row).rarity.setRarityId(rarity);
    });
    // `every` is true for an empty list, so the length check keeps an empty page from looking
    // selected.
    ui.btn_all.selected = this.shownEntries.length > 0 && this.shownEntries.every(({ guidS }) => chosenGuids.has(guidS));
  }

  private finish(): void {
    const chosen = this.chosenEntries;
    if (countFragments(chosen) < MIN_FRAGMENTS) return UIMgr.getInstance().showListTip(TOO_FEW_TIP);
    this.closeWin();
    this.onChosen(chosen);
  }
}
