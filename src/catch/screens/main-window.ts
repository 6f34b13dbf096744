import { C2S_GetCatchAllPetReward, type MapPetCatchStatus, S2C_GetCatchAllPetReward } from '@proto';
import { getMapCfg, LEGEND_STAY_SECONDS } from '@/config/queries/catching.ts';
import { CatchRoomMgr } from '@/catch/room/manager.ts';
import { CatchPlayerStatus, CatchRoomType, data, guide } from '@/data/index.ts';
import { type CatchablePetEntry, CatchSceneData } from '@/data/catch/catch-scene-data.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { parts } from '@/platform/ui/index.ts';
import { BaseUI, openWindow, RedPointConst, RedPointSystem, showRedPoint, UIMgr, Win } from '@/ui/index.ts';
import { getPetMiniUrl } from '@/config/queries/icons.ts';
import { RewardPreviewKind } from '@/ui/common/reward-preview.ts';
import { countDown } from '@/ui/countdown.ts';
import { refreshBars } from '@/ui/scenes/bars.ts';
import { ExcellenceButton } from './excellence/excellence-button.ts';
import { PetFilters } from './filters.ts';
import { chooseRoomType } from './room-choice.ts';

const MAP_PAGE = 0;

/** Main window of catching. The player chooses a place on the map, or a pet from a list. */
export class UI_捕捉_主界面 extends Win('捕捉/捕捉_主界面', BaseUI) {
  override dependencies = ['comm', 'item', 'petsprites'];
  override dontDestroyWhenClose = true;
  /** Place whose pets the window lists. `chooseMapId` can change while the window is hidden. */
  private shownMapId = 0;
  private excellenceButton: ExcellenceButton;
  private filters: PetFilters;

  private get data() {
    return data().catchSceneData;
  }
  /** Pets of the chosen place, and whether the player has caught them. A list, not a `Map`. */
  get petCatchStatusMap(): MapPetCatchStatus[] {
    return data().allMapPetCatchStatusList.filter(({ MapId }) => MapId === this.data.chooseMapId);
  }
  private get locationUi() {
    return parts(this.ui.com_locationInfo);
  }

  override onAwake(): void {
    const { ui, locationUi: place } = this;
    this.data.chooseMapId ??= data().hangupData.getCurrentMapId();
    CopyrightMgr.getInstance().uiCopyright(ui.com_locationInfo);
    ui.list1_petllist.setVirtual();
    this.excellenceButton = new ExcellenceButton(() => this.ui);
    this.filters = new PetFilters(ui.com_search, (pets) => this.showPets(pets));
    ui.ctrl.catchctrl.onChange(this, this.onPageChange);
    place.ctrl.ctrl_time.onChange(this, () => {
      this.showMapPets();
      this.scrollToFirstPet();
    });
    ui.com_map.initMap({ onSceneBtn: (map) => console.log('点击地图按钮', map), onCtrlStateChange: (map) => this.onMapCtrlStateChange(map) });
    ui.btn_radar.onClick(this, () => {
      openWindow('UI_捕捉_探测弹框');
      showRedPoint(ui.btn_radar, false);
    });
    ui.btn_chaoyue.onClick(this, () => openWindow('UI_捕捉_超越来袭'));
    place.btn_market.onClick(this, () => openWindow('UI_主城_精灵球集市'));
    place.btn_tocatch.onClick(this, this.onToCatch);
    place.btn_reward.onClick(this, this.showReward);
    this.listen(GameEventType.RedPointUpdate_Radar, () => showRedPoint(ui.btn_radar, true));
    this.listen(GameEventType.Act_StatusListUpdate, () => this.excellenceButton.showOrHide());
    this.listen(GameEventType.Chaoyue_data_change, () => ui.com_map.refreshChaoyue());
  }

  override onShow(): void {
    if (this.isInitListener) return;
    const { ui, data } = this;
    refreshBars(this, ui.menu, ui.playerInfo, ui.btn_menu);
    // Guides lead to buttons of the map page.
    if (guide.isGuiding()) ui.ctrl.catchctrl.selectedIndex = MAP_PAGE;
    this.onMapCtrlStateChange(data.chooseMapId!);
    this.follow(this.drawPlace);
    data.getRadarData(this, () => this.refreshRadarPetIcon(), false);
    this.excellenceButton.start();
    ui.com_map.refreshChaoyue();
  }

  // --- by place ---

  onMapCtrlStateChange(map: number): void {
    const isNew = map !== this.shownMapId;
    this.data.chooseMapId = this.shownMapId = map;
    this.refresh();
    if (isNew) this.scrollToFirstPet();
    this.showOrHideRadar();
  }
  refresh(): void {
    const { ui } = this;
    if (ui.ctrl.catchctrl.selectedIndex === MAP_PAGE) ui.com_map.refreshSelectBtn();
    else {
      // A player who returns from a catch room finds the list where they left it.
      const scroll = ui.list1_petllist.scroll!, { posY } = scroll;
      this.filters.filter();
      scroll.posY = posY;
    }
    this.drawPlace();
  }
  private drawPlace(): void {
    if (this.ui.ctrl.catchctrl.selectedIndex === MAP_PAGE) this.showMapPets();
    this.refreshBoxState();
  }
  /** Shows the pets of the chosen place. The choice of day or night filters the list, but not the count of caught pets. */
  private showMapPets(): void {
    const { data, locationUi: { text_locationName, text_num, list0_petlist, ctrl }, petCatchStatusMap: all } = this, map = data.chooseMapId!, time = ctrl.ctrl_time.selectedIndex;
    text_locationName.text = getMapCfg(map)?.MapName ?? '';
    text_num.setVars({ v: this.caughtCount, max: all.length });
    const met = time && new Set(data.getMapInfoByMapId(map, time).map(({ info }) => info.Monsterid));
    list0_petlist.fill(met ? all.filter(({ PetId }) => met.has(PetId)) : all, (cell, pet) => cell.initType0Item(pet));
  }
  private scrollToFirstPet(): void {
    this.locationUi.list0_petlist.scroll?.setPos(0, 0);
  }
  private get caughtCount(): number {
    return this.petCatchStatusMap.filter(({ BallId }) => BallId > 0).length;
  }

  /** Enters the event's room on this map if it has pets left and isn't full, otherwise the ordinary room. If it has pets left but is full, asks first. */
  onToCatch(): void {
    const { data } = this, map = data.chooseMapId!, type = chooseRoomType(data.getOpenChaoyueTime() > 0 ? data.getExcellenceComeData(map) : null);
    const enter = (kind: number) => CatchRoomMgr.getInstance().enterCatchRoom(CatchPlayerStatus.捕捉, map, kind);
    if (type !== null) return enter(type);
    const tip = ConfigHelper.getClientTip;
    UIMgr.getInstance().showPopupTipWindow2Btn(tip('超越来袭'), tip('超越来袭已满'), null, () => enter(CatchRoomType.普通捕捉));
  }

  // --- the reward for all pets of a place ---

  refreshBoxState(): void {
    const { btn_reward } = this.locationUi, map = this.data.chooseMapId!;
    parts(btn_reward).ctrl.state.setPage(data().playerData.getCollectPetRewardState(map));
    RedPointSystem.setRedPoint(btn_reward, RedPointConst.CATCH_REWARD);
  }
  /** Claims the reward for all pets of the place, or shows a preview of it while some are missing. */
  showReward(): void {
    const map = this.data.chooseMapId!, row = getMapCfg(map), { caughtCount: caught, petCatchStatusMap: { length: total } } = this;
    if (!row) return;
    if (caught < total) return openWindow('UI_任务_累计完成奖励', RewardPreviewKind.捕捉收集奖励, row, caught, total);
    ask(this, C2S_GetCatchAllPetReward.create({ MapId: map }), S2C_GetCatchAllPetReward, ({ RewardList }) => UIMgr.getInstance().showRewardItemsPopup(RewardList));
  }

  // --- by pet ---

  private onPageChange(): void {
    if (this.ui.ctrl.catchctrl.selectedIndex !== MAP_PAGE) return this.filters.showFirstRarity();
    this.showPets([]);
    this.onMapCtrlStateChange(this.data.chooseMapId!);
    this.filters.reset();
  }
  private showPets(pets: CatchablePetEntry[]): void {
    const { list1_petllist: list } = this.ui;
    list.fill(pets, (row, pet) => {
      row.initType1Item(pet);
      row.setGoHandler(() => CatchRoomMgr.getInstance().enterCatchRoom(CatchPlayerStatus.捕捉, pet.mapId, CatchRoomType.普通捕捉));
    });
    list.scroll?.scrollToTop();
  }

  // --- the radar ---

  private showOrHideRadar(): void {
    // The radar's guide needs the button even if no legendary pets live on the chosen map.
    this.ui.ctrl.showRadarIcon.setPage(guide.isGuiding() || CatchSceneData.getSearchNum(this.data.chooseMapId!) > 0);
  }
  refreshRadarPetIcon(): void {
    const { ui, data } = this;
    this.showOrHideRadar();
    const { PetId, PetStartTime } = data.radarPet, isHere = data.getRadarSecondsLeft() > 0;
    ui.btn_radar.icon = isHere ? getPetMiniUrl(PetId) : '';
    if (!isHere) return showRedPoint(ui.btn_radar, false);
    ListenerMgr.inst.event(GameEventType.RedPointUpdate_Radar);
    countDown(this, PetStartTime + LEGEND_STAY_SECONDS, (left) => left || this.refreshRadarPetIcon());
  }

  override onDestroy(): void {
    this.excellenceButton.stop();
    this.ui.com_map.hideChaoyue();
  }
}
