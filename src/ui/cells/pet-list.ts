import { enableDecompose, requestEnableDecomposeInfo } from '@/config/queries/busy-pets.ts';
import { getLockGroup, getLvSortOrderGroup, getRarityGroup, getStarGroup } from '@/config/queries/sorting.ts';
import { type BagPet, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { clearTimers, updateTimer } from '@/platform/timer.ts';
import { type Controller, parts, UIComponent, type UIEvent, type UIList } from '@/platform/ui/index.ts';
import { UIMgr } from '../UIMgr.ts';
import { showRefusal } from '../windows/window-animations.ts';
import type { VT_背包_精灵 } from './pet-cell.ts';

export const PetListMode = { 玩家: 0, 自定义: 1 } as const;
export type PetListMode = (typeof PetListMode)[keyof typeof PetListMode];

/** Additional height of a row, in pixels, for the types shown below each pet. */
const TYPES_HEIGHT = 34;

/** List of pets with filters, sorting and selection: see the README of this folder. */
export class Extension_精灵列表 extends UIComponent {
  pageType: PetListMode = PetListMode.玩家;
  /** All pets of the list. The filters sort this array in place. */
  data_total: BagPet[] = [];
  /** Pets that pass the filter, in the order shown. */
  datas_selectedGroup: BagPet[] = [];
  onClickPetCallBack: ((pet: BagPet) => void) | null = null;
  /** Called when the player has changed a filter. */
  onSelectedGroupCallBack: (() => void) | null = null;
  /** Guids of the pets that are drawn as chosen. Only the window sets them, taps don't. */
  selectPetGuids: readonly string[] = [];
  untouchablePetGuids: readonly string[] = [];
  /** Returns the reason why a pet can't be chosen. It is shown as a tip when the player taps that pet. */
  getUntouchableReason: ((pet: BagPet) => string) | null = null;
  selectedIndex = -1;
  selectedInfo: BagPet | null = null;

  isShowRedPoint = false;
  style_ShowHP = false;
  /** Shows a check box on each pet. Pets in `selectPetGuids`, and those that can't be given up, are darkened. */
  style_show3State = false;
  style_selectedPetUntouchable = false;
  /** `style_LockUnresetable`, `style_LockBattlePets`: pets that have nothing to reset, or that are in the player's team, can't be chosen. */
  style_LockUnresetable = false;
  style_LockBattlePets = false;
  style_showBattle = false;
  style_showType = false;
  style_showHighLightBox = false;
  style_LockPetUntouchable = false;
  /** Whether the player is choosing pets to release or to reset. */
  isRelease = false;

  private readonly ui = parts(this, '通用/通用_精灵列表');
  private gap = 0;
  private team: readonly string[] = [];

  get list_pets(): UIList<VT_背包_精灵> {
    return this.ui.list_pets;
  }
  private get filters() {
    return parts(this.ui.com_btngroup);
  }
  get ctrl_classify(): Controller {
    return this.filters.ctrl.combox;
  }
  get ctrl_rarity(): Controller {
    return this.filters.ctrl.rarity;
  }
  get ctrl_star(): Controller {
    return this.filters.ctrl.star;
  }
  get ctrl_lv(): Controller {
    return this.filters.ctrl.level;
  }
  private get filterControllers(): Controller[] {
    return [this.ctrl_classify, this.ctrl_rarity, this.ctrl_star, this.ctrl_lv];
  }

  override constructFromXML(): void {
    super.constructFromXML();
    const { list_pets: list, ctrl_classify } = this, { by } = this.filters;
    // Puts as many cells side by side as fit.
    list.flow.line = 0;
    this.gap = list.lineGap;
    list.setItemRenderer(this, this.draw);
    list.setVirtual();
    by.on('change', this, () => (ctrl_classify.selectedIndex = by.selectedIndex));
    ctrl_classify.follow({ onPageChanged: () => (by.selectedIndex = ctrl_classify.selectedIndex) });
    ListenerMgr.inst.on(GameEventType.Bag_petInfoChange, this, this.onPetsChanged);
    ListenerMgr.inst.on(GameEventType.PetsInModes_update, this, () => {
      if (this.style_show3State) list.refresh();
    });
  }

  /** `pets` and `showHP` are used only in the mode `自定义`. */
  init(pageType: PetListMode, onClickPet: ((pet: BagPet) => void) | null = null, onSelectedGroup: (() => void) | null = null, pets: BagPet[] = [], showHP = false): void {
    const own = pageType === PetListMode.玩家;
    this.pageType = pageType;
    this.data_total = own ? data().bagData.petsData : pets;
    this.style_ShowHP = !own && showHP;
    this.onClickPetCallBack = onClickPet;
    this.onSelectedGroupCallBack = onSelectedGroup;
    this.list_pets.onClickItem(this, this.onClickPet);
    this.list_pets.onClick(this, this.showUntouchableReason);
    for (const filter of this.filterControllers) filter.onChange(this, this.onFilterChange);
    this.resizeRarityButtons();
    requestEnableDecomposeInfo();
  }
  /** Divides the width among the rarity buttons, so that all of them fit in narrow windows too. */
  private resizeRarityButtons(): void {
    const { children, width, columnGap } = this.filters.list_rarity;
    for (const choice of children) choice.width = Math.floor((width + columnGap) / children.length - columnGap);
  }
  /** Turns the filters back to all pets in the default order. The list shows them at its next refresh. */
  resetFilters(): void {
    for (const filter of this.filterControllers) filter.setSelectedIndex(0);
  }

  refresh(showRed = false): void {
    this.isShowRedPoint = showRed;
    this._refreshData();
  }
  _refreshData(): void {
    updateTimer.clear(this, this._refreshData);
    if (this.pageType === PetListMode.玩家) this.data_total = data().bagData.petsData;
    this.classifyData();
    this._refresh();
  }

  get selectedArr(): BagPet[] {
    return this.list_pets.getSelection().flatMap((i) => this.datas_selectedGroup[i] ?? []);
  }
  set selectedMode(several: boolean) {
    this.list_pets.selectionMode = several ? 'multiTap' : 'single';
  }
  set listLineGap(gap: number) {
    this.gap = gap;
  }

  private classifyData(): void {
    const { data_total: pets, ctrl_rarity, ctrl_star, ctrl_lv } = this;
    const groups: Record<string, () => BagPet[]> = {
      稀有度: () => getRarityGroup(ctrl_rarity.selectedIndex, pets),
      星级: () => getStarGroup(ctrl_star.selectedIndex, pets),
      等级: () => getLvSortOrderGroup(ctrl_lv.selectedIndex > 0, pets),
      标记: () => getLockGroup(pets),
    };
    this.datas_selectedGroup = groups[this.ctrl_classify.selectedPage]!();
    // Deselects a pet that the filter hides: otherwise buttons below the list would act on it.
    if (!this.datas_selectedGroup.some(({ guidS }) => guidS === this.selectedInfo?.guidS)) this.selectedInfo = null;
  }

  private _refresh(): void {
    const { list_pets: list, datas_selectedGroup: group } = this;
    this.ui.ctrl.isEmpty.setPage(!group.length);
    this.team = data().playerData.teamGuids;
    list.flow.gapY = this.gap + (this.style_showType ? TYPES_HEIGHT : 0);
    list.clearSelection();
    list.numItems = group.length;
  }

  private draw(index: number, cell: VT_背包_精灵): void {
    const pet = this.datas_selectedGroup[index];
    if (!pet) return;
    const chosen = this.selectPetGuids.includes(pet.guidS);
    cell.init(pet, true, chosen, true, this.isShowRedPoint);
    if (this.style_ShowHP) cell.showHp();
    if (this.isUntouchable(pet, chosen)) cell.set3State('unTouchable');
    else if (this.style_show3State) cell.set3State('true');
    if (this.style_showBattle) cell.showBattle(this.isInTeam(pet));
    if (this.style_showType) cell.showType(true);
    if (this.style_showHighLightBox && !chosen && pet.guidS === this.selectedInfo?.guidS) cell.showHighLight();
  }
  private isUntouchable(pet: BagPet, chosen: boolean): boolean {
    return (
      (this.style_show3State && (chosen || !enableDecompose(pet))) ||
      (this.style_selectedPetUntouchable && chosen) ||
      this.untouchablePetGuids.includes(pet.guidS) ||
      (this.style_LockUnresetable && !pet.info.IsReset) ||
      (this.style_LockPetUntouchable && pet.info.Lock === 1) ||
      (this.style_LockBattlePets && this.isInTeam(pet))
    );
  }
  private isInTeam(pet: BagPet): boolean {
    return this.team.includes(pet.guidS);
  }

  private onClickPet({ data }: UIEvent): void {
    const { list_pets: list } = this, cell = data as VT_背包_精灵;
    const index = list.childIndexToItemIndex(list.getChildIndex(cell));
    const pet = this.datas_selectedGroup[index];
    if (!pet) return;
    if (this.isRelease && list.selectionMode !== 'single' && pet.info.IsBorn) {
      UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('不能选择出生精灵'));
      return list.removeSelection(index);
    }
    this.selectedIndex = index;
    this.selectedInfo = pet;
    if (this.style_showHighLightBox) this.highLight(cell);
    this.onClickPetCallBack?.(pet);
  }
  private highLight(cell: VT_背包_精灵): void {
    for (const other of this.list_pets.children) other.showHighLight(other === cell && !this.selectPetGuids.includes(cell.info!.guidS));
  }

  /** Untouchable cells get no taps, so this looks for the cell under the finger and tells why it can't be chosen. */
  private showUntouchableReason({ x, y }: UIEvent): void {
    if (!this.isRelease && !this.getUntouchableReason) return;
    const untouchable = this.list_pets.children.find((cell) => {
      const at = cell.stageToLocal(x, y);
      return !cell.touchable && at.x >= 0 && at.y >= 0 && at.x < cell.width && at.y < cell.height;
    });
    if (!untouchable?.info) return;
    showRefusal(untouchable);
    if (this.getUntouchableReason) UIMgr.getInstance().showListTip(this.getUntouchableReason(untouchable.info));
    else if (untouchable.info.info.IsBorn) UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('不能选择出生精灵'));
    else if (enableDecompose(untouchable.info, true) && !untouchable.info.info.IsReset) UIMgr.getInstance().showListTip('它还没有培养过，不用重置');
  }

  private onFilterChange(): void {
    this.onClassifyChange();
    this.list_pets.scroll?.scrollToTop();
  }
  /** Applies the filters and redraws the list. Windows call this when the player has chosen a pet, so the list must not scroll. */
  onClassifyChange(): void {
    this.classifyData();
    this._refresh();
    this.onSelectedGroupCallBack?.();
  }
  /** Refreshes the list once, even if several pets change. */
  private onPetsChanged(): void {
    if (this.pageType === PetListMode.玩家) updateTimer.callLater(this, this._refreshData);
  }

  override dispose(): void {
    this.selectPetGuids = [];
    this.onClickPetCallBack = this.onSelectedGroupCallBack = null;
    ListenerMgr.inst.offAllCaller(this);
    clearTimers(this);
    super.dispose();
  }
}
