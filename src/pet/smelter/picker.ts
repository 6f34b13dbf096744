import { getName } from '@/config/queries/items.ts';
import type { BaseItem } from '@/data/index.ts';
import { parts } from '@/platform/ui/index.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { turn } from '@/ui/presenters/host.ts';
import { fragmentsOf, LEAST, piecesIn, TOO_FEW } from './fragments.ts';

const RARITIES = [6, 5, 4, 3, 2, 1];

/** Chooses stacks of fragments, one page for each rarity of the pets that they make. */
export class UI_熔炼机_碎片选择 extends Win('熔炼机/熔炼机_碎片选择') {
  private chosen = new Set<BaseItem>();
  private shown: readonly BaseItem[] = [];
  private onChosen: (entries: BaseItem[]) => void;

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.list_item.setVirtual();
    ui.list_item.onClickItem(this, ({ data }) => this.flip([this.shown[ui.list_item.childIndexToItemIndex(ui.list_item.getChildIndex(data))]!]));
    ui.ctrl.rarity.onChange(this, this.redraw);
    ui.btn_all.changeStateOnClick = false;
    ui.btn_all.onClick(this, () => this.flip(this.shown));
    ui.btn_ok.onClick(this, this.finish);
  }
  override onShow(furnace: readonly BaseItem[], onChosen: (entries: BaseItem[]) => void): void {
    this.chosen = new Set(furnace);
    this.onChosen = onChosen;
    this.redraw();
  }

  private flip(entries: readonly BaseItem[]): void {
    for (const entry of entries) if (!this.chosen.delete(entry)) this.chosen.add(entry);
    this.redraw();
  }
  private redraw(): void {
    const { ui, chosen } = this;
    this.shown = fragmentsOf(ui.ctrl.rarity.selectedIndex + 1);
    ui.list_item.fill(this.shown, (row, entry) => {
      const { item, ctrl } = parts(row);
      row.title = getName(entry.id) ?? '';
      item.Init(entry);
      turn(item, 'red', 0);
      ctrl.select.turn(chosen.has(entry) ? 1 : 0);
    });
    const sums = RARITIES.map((rarity) => ({ rarity, sum: piecesIn([...chosen].filter((entry) => entry.rarity === rarity)) })).filter(({ sum }) => sum > 0);
    ui.list_select.fill(sums, (row, { rarity, sum }) => {
      row.title = String(sum);
      parts(row).rarity.setRarityId(rarity);
    });
    ui.btn_all.selected = this.shown.length > 0 && this.shown.every((entry) => chosen.has(entry));
  }

  private finish(): void {
    const chosen = [...this.chosen];
    if (piecesIn(chosen) < LEAST) return UIMgr.getInstance().showListTip(TOO_FEW);
    this.closeWin();
    this.onChosen(chosen);
  }
}
