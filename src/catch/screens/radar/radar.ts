import { C2S_UpdateLegendPet, S2C_UpdateLegendPet } from '@proto';
import { CatchRoomMgr } from '@/catch/room/manager.ts';
import { timeFormat, unitConversion } from '@/config/queries/formats.ts';
import { getPetMiniUrl } from '@/config/queries/icons.ts';
import { getItemNameById, getRarityId } from '@/config/queries/items.ts';
import { getMapName } from '@/config/queries/catching.ts';
import { getPetInitSum } from '@/config/queries/pets/pets.ts';
import { CatchPlayerStatus, CatchRoomType, data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ItemId } from '@/framework/ids.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { loader } from '@/platform/load/loader.ts';
import type { Embedded3D } from '@/platform/scene3d/index.ts';
import { gameTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { type GifPet, QoViTool, setPetGif2Loader } from '@/ui/figures/index.ts';
import { getUI, openWindow, UIMgr, Win } from '@/ui/index.ts';
import { setBtnStyle01 } from '@/ui/presenters/costs.ts';
import { setType } from '@/ui/presenters/pets.ts';
import { UI_捕捉_主界面 } from '../main-window.ts';

const Index_无精灵 = 0, Index_探测中 = 1, index_有精灵 = 2;
const SEARCH_ANIMATION_MS = 800;
const PET_SCALE = 3;
const HOUR_SECONDS = 3600;

/** Window of the radar. A search costs a battery and finds a legendary pet, which stays for an hour and can be caught in a room of its own. */
export class UI_捕捉_探测弹框 extends Win('捕捉/捕捉_探测弹框') {
  override configRes = ['legendPetGroup', 'petinit'];
  private pet: GifPet | null = null;
  private effect: Embedded3D | null = null;
  /** True from the request until its result is shown. */
  private isSearching = false;

  private get data() {
    return data().catchSceneData;
  }
  private get radarUi() {
    return parts(this.ui.com_radar);
  }

  override onAwake(): void {
    super.onAwake();
    const { ui } = this, room = CatchRoomMgr.getInstance();
    for (const button of [ui.btn_tosearch, ui.btn_freeRadar]) button.onClick(this, this.search);
    for (const button of [ui.btn_tocatch, ui.btn_freeCatch]) {
      button.onClick(this, () => {
        room.enterCatchRoom(CatchPlayerStatus.捕捉, this.data.getMapByPetId(this.data.radarPet.PetId), CatchRoomType.传说捕捉);
      });
    }
    ui.btn_watcher.onClick(this, () => room.enterCatchRoom(CatchPlayerStatus.围观, this.data.chooseMapId ?? 0, CatchRoomType.传说捕捉));
    ui.btn_range.onClick(this, () => openWindow('UI_捕捉_探测范围'));
  }
  override onShow(): void {
    this.data.getRadarData(this, () => this.refresh());
  }

  refresh(): void {
    const { ui, data } = this, isHere = data.getRadarSecondsLeft() > 0;
    if (isHere) {
      this.showPet(data.radarPet.PetId);
      gameTimer.loop(1000, this, this.update);
      this.showTime();
    }
    this.setState(isHere ? index_有精灵 : Index_无精灵);
    ui.ctrl.ctrl_freeRadar.setPage(false);
    ui.ctrl.ctrl_freeCatch.setPage(false);
    ui.ctrl.hideRadarBtn.setPage(false);
    setBtnStyle01(ui.btn_tosearch, 1, ItemId.雷达电池);
  }
  private setState(state: number): void {
    const isHere = state === index_有精灵;
    this.ui.ctrl.ctrl_searchState.setPage(state);
    // When there is a legendary pet to catch, the search button is drawn less prominently than the one that leads to it.
    parts(this.ui.btn_tosearch).ctrl.quiet.setPage(isHere);
    this.radarUi.found.visible = isHere;
    this.radarUi.icon_pet.visible = isHere;
    this.radarUi.hand.visible = !isHere;
    this.ui.effect.visible = isHere;
  }
  private showPet(pet: number): void {
    const { btn_pet, icon_pet, load_rarity, text_race, list_type, text_location } = this.radarUi;
    btn_pet.icon = getPetMiniUrl(pet);
    btn_pet.title = getItemNameById(pet) ?? '';
    this.pet?.disponse();
    this.pet = setPetGif2Loader(icon_pet, pet, PET_SCALE);
    load_rarity.setRarityId(getRarityId(pet) ?? 0);
    text_race.text = String(getPetInitSum(pet) ?? '');
    setType(list_type, pet);
    text_location.text = getMapName(this.data.getMapByPetId(pet)) ?? '';
  }
  private update(): void {
    if (this.data.getRadarSecondsLeft() > 0) return this.showTime();
    gameTimer.clear(this, this.update);
    this.refresh();
  }
  private showTime(): void {
    this.ui.text_radartime.text = timeFormat(this.data.getRadarSecondsLeft());
  }

  // --- a search ---

  private search(): void {
    if (this.isSearching) return;
    this.isSearching = true;
    gameTimer.clear(this, this.update);
    const { data } = this, resume = () => {
      this.isSearching = false;
      if (this.view) gameTimer.loop(1000, this, this.update);
    };
    // The result counts even if the window has closed meanwhile. If the player has opened the radar again, the new window shows it.
    const onFound = (answer: S2C_UpdateLegendPet) => {
      const isNew = data.setRadarPet(answer);
      getUI(UI_捕捉_探测弹框)?.onResearChing(isNew);
      getUI(UI_捕捉_主界面)?.refreshRadarPetIcon();
    };
    ask(data, C2S_UpdateLegendPet.create(), S2C_UpdateLegendPet, onFound, {
      spinner: false,
      notEnough: (Code) => {
        resume();
        // Without the spinner, the player may have closed the radar and gone elsewhere: a tip is enough there.
        if (this.view) UIMgr.getInstance().open获取途径(ItemId.雷达电池);
        else UIMgr.getInstance().showErrorCode(Code);
      },
      fail: (Code) => {
        if (Code === ErrorCode.Err_Map_Not_Exists_Legend_Pet) return onFound(S2C_UpdateLegendPet.create({ Code }));
        resume();
        UIMgr.getInstance().showErrorCode(Code);
      },
      lost: resume,
    });
  }
  /** Plays the animation of a search, then shows the result. `isNew`: whether a legendary pet was found. */
  onResearChing(isNew: boolean): void {
    this.radarUi.ctrl.ctrl_isNew.setPage(isNew);
    this.setState(Index_探测中);
    this.radarUi.trans.searching.play();
    gameTimer.clear(this, this.delayRefresh);
    gameTimer.once(SEARCH_ANIMATION_MS, this, this.delayRefresh, [isNew]);
  }
  private delayRefresh(isNew: boolean): void {
    this.isSearching = false;
    const { searching } = this.radarUi.trans;
    searching.stop();
    // The result of a further search, which may have begun meanwhile, is shown after its own animation.
    if (!isNew) return this.ui.trans.nofind.play(() => this.view && !searching.playing && this.refresh());
    this.refresh();
    const url = UrlConst.getPrefabEffectUIEffect('UI_chuanshuochumo');
    void loader.create3d([url]).then(() => {
      if (!this.view) return;
      QoViTool.garbageScene(this.effect);
      this.effect = QoViTool.add3dToCom(this.ui.effect, url);
    });
    ListenerMgr.inst.event(GameEventType.RedPointUpdate_Radar);
  }

  /** Search in the guide, which always finds the same legendary pet and sends no request. */
  onGuideFLJ(): void {
    Object.assign(this.data.radarPet, { PetId: ItemId.斐洛蛟, PetStartTime: GameTimeMgr.getInstance().secondTime + HOUR_SECONDS });
    this.onResearChing(true);
    gameTimer.clear(this, this.update);
    const battery = this.Label_cost?.getChild(String(ItemId.雷达电池));
    if (battery) battery.text = unitConversion(data().bagData.getItemAmount(ItemId.雷达电池) - 1);
  }

  override onDestroy(): void {
    super.onDestroy();
    this.pet = null;
    QoViTool.garbageScene(this.effect);
    this.effect = null;
  }
}
