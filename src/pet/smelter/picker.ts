import { getName } from '@/config/queries/items.ts';
import type { BaseItem } from '@/data/index.ts';
import { parts } from '@/platform/ui/index.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { setPage } from '@/ui/presenters/children.ts';
import { getFragments, MIN_FRAGMENTS, countFragments, TOO_FEW_TIP } from './fragments.ts';

const RARITIES = [6, 5, 4, 3, 2, 1];

/** Chooses stacks of fragments, one page for each rarity of the pets that they make. */
export class UI_熔炼机_碎片选择 extends Win('熔炼机/熔炼机_碎片选择') {
  private chosenEntries = new Set<BaseItem>();
  private shownEntries: readonly BaseItem[] = [];
  private onChosen: (entries: BaseItem[]) => void;

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.list_item.setVirtual();
    ui.list_item.onClickItem(this, ({ data }) => this.toggle([this.shownEntries[ui.list_item.childIndexToItemIndex(ui.list_item.getChildIndex(data))]!]));
    ui.ctrl.rarity.onChange(this, this.redraw);
    ui.btn_all.changeStateOnClick = false;
    ui.btn_all.onClick(this, () => this.toggle(this.shownEntries));
    ui.btn_ok.onClick(this, this.finish);
  }
  override onShow(furnace: readonly BaseItem[], onChosen: (entries: BaseItem[]) => void): void {
    this.chosenEntries = new Set(furnace);
    this.onChosen = onChosen;
    this.redraw();
  }

  private toggle(entries: readonly BaseItem[]): void {
    for (const entry of entries) if (!this.chosenEntries.delete(entry)) this.chosenEntries.add(entry);
    this.redraw();
  }
  private redraw(): void {
    const { ui, chosenEntries } = this;
    this.shownEntries = getFragments(ui.ctrl.rarity.selectedIndex + 1);
    ui.list_item.fill(this.shownEntries, (row, entry) => {
      const { item, ctrl } = parts(row);
      row.title = getName(entry.id) ?? '';
      item.Init(entry);
      setPage(item, 'red', 0);
      ctrl.select.setPage(chosenEntries.has(entry) ? 1 : 0);
    });
    const sums = RARITIES.map((rarity) => ({ rarity, sum: countFragments([...chosenEntries].filter((entry) => entry.rarity === rarity)) })).filter(({ sum }) => sum > 0);
    ui.list_select.fill(sums, (row, { rarity, sum }) => {
      row.title = String(sum);
      parts(row).rarity.setRarityId(rarity);
    });
    ui.btn_all.selected = this.shownEntries.length > 0 && this.shownEntries.every((entry) => chosenEntries.has(entry));
  }

  private finish(): void {
    const chosen = [...this.chosenEntries];
    if (countFragments(chosen) < MIN_FRAGMENTS) return UIMgr.getInstance().showListTip(TOO_FEW_TIP);
    this.closeWin();
    this.onChosen(chosen);
  }
}
