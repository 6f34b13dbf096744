import { C2S_AddBagLimit, C2S_DecomposeEquip, S2C_AddBagLimit, S2C_DecomposeEquip } from '@proto';
import { GiftType } from '@/config/enums.ts';
import { getNextBagExtendInfo } from '@/config/queries/costs.ts';
import { clientFormat } from '@/config/queries/formats.ts';
import { getGiftType, getItemTypeById } from '@/config/queries/items.ts';
import { type BaseItem, data, type Equipment, FormationType } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType } from '@/framework/events.ts';
import { ItemId } from '@/framework/ids.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { updateTimer } from '@/platform/timer.ts';
import { type Controller, parts } from '@/platform/ui/index.ts';
import { BaseUI, openWindow, showRedPoint, showUI, UIMgr, Win } from '@/ui/index.ts';
import { refreshBars } from '@/ui/scenes/bars.ts';
import type { Extension_道具列表 } from './item-grid.ts';
import { UI_背包_MEGA石合成 } from './mega-stones.ts';
import { PAGE_精灵 } from './pet-page.ts';

/** Kind of the bag entries on each tab. */
const ITEM_KIND_BY_TAB = [ItemClassify.PET, ItemClassify.PROP, ItemClassify.CULTIVATE, ItemClassify.STUDY, ItemClassify.EQUIPMENT, ItemClassify.PIECES, ItemClassify.OTHER];
const PETS = 0, EQUIPMENT = 4;
const DETAIL_WINDOWS: Partial<Record<number, string>> = { [ItemClassify.EQUIPMENT]: 'UI_背包_装备详情', [ItemClassify.STUDY]: 'UI_背包_学习机详情' };
/** Stone that is selected when the window for making mega stones opens. */
const DEFAULT_STONE_ID = 201101;
const PETS_PER_ROW = 5;

/** The bag: a page with the player's pets, and one for each kind of item. */
export class UI_背包_主界面 extends Win('背包/背包_主界面', BaseUI) {
  override dependencies = ['comm', 'item', 'petsprites', 'effect', 'kivaicon'];
  override dontDestroyWhenClose = true;
  page_精灵: PAGE_精灵;

  get ctrl_itemType(): Controller {
    return this.ui.ctrl.tab_sortProbType;
  }
  get com_propList(): Extension_道具列表 {
    return this.ui.com_propList;
  }
  private get tab(): number {
    return this.ctrl_itemType.selectedIndex;
  }
  private get kind(): number {
    return ITEM_KIND_BY_TAB[this.tab]!;
  }
  private get isChoosingPets(): boolean {
    return this.tab === PETS && this.ui.ctrl.state.selectedIndex > 0;
  }
  private get bag() {
    return data().bagData;
  }

  override onAwake(): void {
    const { ui, com_propList: grid } = this;
    parts(ui.com_petSpace).btn_add.onClick(this, this.extend);
    grid.onClickItemCallBack = (entry) => this.openEntry(entry);
    ui.btn_change.onClick(this, this.editIdleTeam);
    ui.btn_equip_decompose.changeStateOnClick = false;
    ui.btn_equip_decompose.onClick(this, this.decompose);
    ui.btn_equip_decompose_cancel.onClick(this, this.leaveDecompose);
    this.page_精灵 = new PAGE_精灵(this);
    this.ctrl_itemType.onChange(this, () => this.showTab());
    CopyrightMgr.getInstance().uiCopyright(this.view);
    this.listen(GameEventType.Bag_petInfoChange, this.refreshSoon);
    this.listen(GameEventType.Bag_item, (item?: number) => {
      // Money isn't shown in the bag, and rewards of fights in the background must not undo the player's selection of pets.
      if (getItemTypeById(item ?? 0) !== ItemClassify.NOTINBAG && !this.isChoosingPets) this.refreshSoon();
    });
    this.listen(GameEventType.Bag_petList_selectedNone, this.refresh);
  }

  override onShow(): void {
    const { ui, page_精灵: page } = this;
    ui.bg.url = UrlConst.BigPic_通用背景;
    parts(ui.sky).bluebg.url = UrlConst.BigPic_深蓝背景;
    this.com_propList.resetIndexs();
    page.extension_petList.resetFilters();
    this.ctrl_itemType.setPage(PETS);
    this.showTab();
    this.follow(this.draw);
    if (this.isInitListener) return;
    refreshBars(this, ui.Menu, ui.PlayerInfo, ui.btn_menu);
  }
  /** Refreshes once for all changes that one message brings. */
  private refreshSoon(): void {
    if (this.view?.visible) updateTimer.callLater(this, this.refresh);
  }

  setSelectedPage(tab: number): void {
    this.ctrl_itemType.setPage(tab);
    this.showTab();
  }
  private showTab(): void {
    const { com_propList: grid, kind } = this;
    if (grid.curType === kind) grid.refresh();
    else grid.ctrl_propType.selectedIndex = kind - 1;
    this.refresh();
    this.draw();
  }

  private draw(): void {
    const { tab, ui } = this;
    this.showCapacity();
    if (tab === PETS) this.showCandyHint();
    // New gift packs put a dot on their tab: they are worth nothing until they are opened, and nothing else reminds the player of them.
    showRedPoint(parts(ui.list_tabs).tab_6, this.bag.itemMap.get(ItemClassify.OTHER)!.some(({ id, isNew }) => isNew && getGiftType(id) !== GiftType.非礼包类道具));
  }
  /** Refreshes the page's list, and ends the selection of several entries. */
  refresh(): void {
    const { tab, ui, page_精灵: page } = this;
    updateTimer.clear(this, this.refresh);
    if (tab !== EQUIPMENT) this.leaveDecompose();
    if (tab === PETS) return page.onCancel();
    if (tab === EQUIPMENT) return;
    page.extension_petList.isRelease = false;
    ui.ctrl.state.setPage(0);
  }

  /** As long as all pets fit into one row, a hint says that they can be raised with candy. */
  private showCandyHint(): void {
    const { txt_lead } = this.ui, { petsData } = this.bag;
    txt_lead.visible = petsData.length <= PETS_PER_ROW && petsData.some((pet) => this.bag.canLevelUp(pet));
    txt_lead.setVars({ count: this.bag.getItemAmount(ItemId.精灵糖果) });
  }

  // --- capacity ---------------------------------------------------------------------------------------------------

  private get nextExtension() {
    return getNextBagExtendInfo(this.bag.getBagSpaceLimit(this.kind));
  }
  private showCapacity(): void {
    const { com_petSpace, ctrl } = this.ui, { text_capacity, btn_add } = parts(com_petSpace);
    text_capacity.text = this.bag.getBagSpaceInfo(this.kind);
    ctrl.ctrl_canExtend.setPage(!!this.nextExtension);
    btn_add.visible = !!this.nextExtension;
  }
  private extend(): void {
    const step = this.nextExtension, { kind } = this;
    if (!step) return;
    const text = ConfigHelper.getClientTip('背包扩展').replace('icon', UrlConst.getPropTipIconUrl(step.ItemID)).replace('space', String(step.Limited)).replace('cost', String(step.ItemCount));
    UIMgr.getInstance().showPopupTipWindow2Btn('背包扩展', text, null, () =>
      ask(this, C2S_AddBagLimit.create({ BagType: kind }), S2C_AddBagLimit, () => UIMgr.getInstance().showListTip(clientFormat('扩容成功', step.Limited))),
    );
  }

  // --- what a tap opens -------------------------------------------------------------------------------------------

  private openEntry(entry: BaseItem): void {
    if (entry.id === ItemId.mega石碎片) showUI(UI_背包_MEGA石合成, DEFAULT_STONE_ID);
    else openWindow(DETAIL_WINDOWS[this.com_propList.curType] ?? 'UI_背包_物品详情', entry);
    this.com_propList.onClearRedPointState();
  }
  private editIdleTeam(): void {
    openWindow('UI_我的阵容协战', FormationType.玩家挂机, data().playerData.GetBattlePets(), this.bag.petsData, false, () => this.refresh());
  }

  // --- equipment to take apart ------------------------------------------------------------------------------------

  /** The first press starts the selection. The second press requests a preview of what the selected pieces give. */
  private decompose(): void {
    const grid = this.com_propList;
    if (grid.isSingle) return this.setMultiSelection(true);
    const chosen = grid.getSelectedItems() as Equipment[];
    const request = C2S_DecomposeEquip.create({ EquipGuid: chosen.map(({ guidS }) => guidS), IsPreview: 1 });
    ask(this, request, S2C_DecomposeEquip, (answer) => openWindow('UI_背包_装备分解', chosen, answer));
    // If nothing was selected, the server's error tells the player to select something. For that, the selection mode stays on.
    if (chosen.length) this.setMultiSelection(false);
  }
  private leaveDecompose(): void {
    if (this.ui.ctrl.ctrl_equip.selectedIndex) this.setMultiSelection(false);
  }
  private setMultiSelection(several: boolean): void {
    this.ui.ctrl.ctrl_equip.setPage(several ? 1 : 0);
    this.ui.btn_equip_decompose.selected = several;
    this.com_propList.selectedMode = several;
    this.com_propList.refresh();
  }
}
