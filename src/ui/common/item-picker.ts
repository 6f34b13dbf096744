import type { CostEntry } from '@/config/queries/costs.ts';
import { getDesc, getName } from '@/config/queries/items.ts';
import type { BaseItem } from '@/data/bag/items.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import type { Controller, UIButton, UIList } from '@/platform/ui/index.ts';
import { VT_背包_装备 } from '../cells/equipment-cell.ts';
import { type BaseVT, VT_背包_道具 } from '../cells/item-cell.ts';
import { showUI, showUIWithQueue } from '../functions.ts';
import { openWindowInQueue, openWindow } from '../navigation/navigate.ts';
import { Win } from '../windows/win.ts';

/** An entry of the bag, or an item id with an amount. */
type PickerEntry = BaseItem | CostEntry;
const isBagEntry = (entry: PickerEntry): entry is BaseItem => 'guidS' in entry;
/** Called with the guid of the chosen bag entry. If the player chose an item id with an amount, there is no guid. */
type PickCallback = (guid?: string) => void;

/** Lets the player pick one item of the bag: `UI_背包_物体列表弹窗.Show(entries, kind, queue, (guid) => …).setFrameStyle(…)`. */
export class UI_背包_物体列表弹窗 extends Win('通用/通用_物品列表弹窗') {
  /** Id of the mega stone to choose. If the player has none, the window shows a button that leads to making one. */
  megaItemId = 0;
  private shownEntries: readonly PickerEntry[] = [];
  private allEntries: readonly PickerEntry[] = [];
  private itemKind = 0;
  private onPicked: PickCallback | null = null;

  static Show(entries: readonly PickerEntry[], kind: number, queue: string | null, onPicked: PickCallback | null): UI_背包_物体列表弹窗 {
    return queue ? showUIWithQueue(UI_背包_物体列表弹窗, queue, entries, kind, onPicked) : showUI(UI_背包_物体列表弹窗, entries, kind, onPicked);
  }

  /**
   * Offers the player's mega stones with the id `stone`, or the way to make one.
   * The id is an argument of the window, so that a queue can reopen the same page.
   */
  static ShowStones(stone: number, queue: string | null, onPicked: PickCallback): void {
    const args = [[], ItemClassify.PROP, onPicked, stone] as const;
    if (queue) showUIWithQueue(UI_背包_物体列表弹窗, queue, ...args);
    else showUI(UI_背包_物体列表弹窗, ...args);
  }

  get list_item(): UIList<BaseVT> {
    return this.ui.list;
  }
  get btn_seed(): UIButton {
    return this.ui.btn_seed;
  }
  get ctrl_showExchangeSeed(): Controller {
    return this.ui.ctrl.showExchangeSeed;
  }
  get SelectedInfo(): PickerEntry | null {
    return this.shownEntries[this.list_item.selectedIndex] ?? null;
  }

  override onAwake(): void {
    super.onAwake();
    const { ui, list_item: list } = this;
    ui.loader_seed.url = UrlConst.BigPic_图示_种植园_空;
    list.setItemProvider(this, () => UrlConst.getPropVTUrl(this.itemKind) ?? '');
    list.setVirtual();
    list.onClickItem(this, this.showDescription);
    ui.btn_confirm.onClick(this, this.confirm);
    ui.btn_cancell.onClick(this, () => {
      list.clearSelection();
      this.closeWin();
    });
    for (const button of [ui.btn_exchange, ui.btn_seed]) button.onClick(this, this.openSeedExchange);
    ui.btn_merge_mega.onClick(this, () => openWindowInQueue('UI_背包_MEGA石合成', this.queue, this.megaItemId));
    ui.btn_toggle.onClick(this, this.applyFilter);
  }
  override onShow(entries: readonly PickerEntry[], kind: number, onPicked: PickCallback | null = null, stone = 0): void {
    this.itemKind = kind;
    this.allEntries = entries;
    this.onPicked = onPicked ?? this.onPicked;
    this.setFrameStyle();
    if (kind === ItemClassify.EQUIPMENT) this.ui.ctrl.showDesc.setPage(1);
    if (!stone) return this.show(entries);
    this.setFrameStyle(false, false, ConfigHelper.getClientTip('装备MEGA石'), ConfigHelper.getClientTip('装备'));
    this.offerStones(stone);
  }

  setFrameStyle(showToggle = false, showDesc = false, title = '选择装备', confirm = '穿戴'): this {
    const { ui } = this;
    ui.btn_toggle.visible = showToggle;
    ui.ctrl.showDesc.setPage(showDesc);
    this.ui.frame.title = title;
    ui.btn_confirm.title = confirm;
    return this;
  }
  showTip(text: string): this {
    this.ui.ctrl.showTip.setPage(true);
    this.ui.tip.text = text;
    return this;
  }
  /** Page 0: the entries; page 1: how to make a mega stone. */
  ShowList(page: number): this {
    this.ui.ctrl.mega.setPage(page);
    return this;
  }
  /** Shows the stones that the player has now. Also called after the player has made some. */
  offerStones(stone: number): void {
    this.megaItemId = stone;
    this.allEntries = data().bagData.getItemsById(stone);
    this.ShowList(this.allEntries.length ? 0 : 1).show(this.allEntries);
  }

  select(index: number): void {
    this.list_item.selectedIndex = index;
    this.showDescription();
  }

  private show(entries: readonly PickerEntry[]): void {
    this.shownEntries = entries;
    this.list_item.clearSelection();
    this.list_item.fill(entries, (cell, entry) => {
      if (isBagEntry(entry)) cell.Init(entry);
      else if (cell instanceof VT_背包_道具) cell.initByIcost(entry);
      cell.ShowInfo(false);
      if (cell instanceof VT_背包_装备) cell.showSelected();
      if (cell instanceof VT_背包_道具) cell.showOther(this.SelectedInfo === entry, true);
    });
    // A single entry is selected at once.
    if (entries.length === 1) this.list_item.selectedIndex = 0;
    this.showDescription();
  }
  private applyFilter(): void {
    const free = (entry: PickerEntry) => !isBagEntry(entry) || !entry.usePetId || entry.usePetId === '0';
    this.show(this.ui.btn_toggle.selected ? this.allEntries.filter(free) : this.allEntries);
  }

  private showDescription(): void {
    const { SelectedInfo: chosen, ui } = this;
    if (!chosen) return;
    console.log('当前选中物品名称', getName(chosen.id));
    ui.text_desc.title = getDesc(chosen.id) ?? '';
    this.list_item.refresh();
  }
  private confirm(): void {
    const { SelectedInfo: chosen, onPicked } = this;
    if (chosen) onPicked?.(isBagEntry(chosen) ? chosen.guidS : undefined);
    this.closeWin();
  }
  private openSeedExchange(): void {
    openWindow('UI_种植园_兑换种子');
    this.closeWin();
  }

  override onDestroy(): void {
    super.onDestroy();
    ResMgr.getInstance().clearBigTexture(UrlConst.BigPic_图示_种植园_空);
  }
}
