import { ActBackType, data } from '@/data/index.ts';
import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { gameTimer } from '@/platform/timer.ts';
import { type Controller, parts, type UIButton, UIComponent, type UIObject } from '@/platform/ui/index.ts';
import { featureHooks } from '../higher-layers.ts';
import { goTo } from '../navigation/navigate.ts';
import { UIMgr } from '../UIMgr.ts';

/** Index: page of the bar. The last page, the gyms, is missing: `GoGymScene` leads there. */
const SCENE_BY_PAGE = ['HomeScene', 'CatchScene', 'BattleScene', 'BagScene'];
const EVENT_CHECK_INTERVAL_MS = 3000;

/** The bar that leads from one main scene to another. Each scene's main window has a bar of its own and refreshes it when the window is shown. */
export class Extension_公用底部菜单栏 extends UIComponent {
  /** The bar that was shown last. */
  static current: Extension_公用底部菜单栏 | null = null;
  ctrl_tab: Controller;
  btn_gym: UIButton;
  btn_tocatch: UIButton;
  bagIcon: UIObject;
  defalutBagIconScale = 1;
  private readonly ui = parts(this, '通用/通用_底部菜单栏');

  override constructFromXML(): void {
    super.constructFromXML();
    const { loader_bg, btn_tocatch, btn_tobag, btn_togym, ctrl } = this.ui;
    this.ctrl_tab = ctrl.ctrl_mainbtn;
    this.ctrl_tab.onChange(this, this.onchange);
    this.btn_gym = btn_togym;
    this.btn_tocatch = btn_tocatch;
    loader_bg.url = UrlConst.BigPic_底部菜单栏背景;
    this.bagIcon = parts(btn_tobag).icon;
    this.defalutBagIconScale = this.bagIcon.scaleX;
    CopyrightMgr.getInstance().uiCopyright(this);
    gameTimer.loop(EVENT_CHECK_INTERVAL_MS, this, this.updateChaoyue);
    // If something else changes the scene right after a tap, the tap no longer counts.
    ListenerMgr.inst.on(ListenerType.SceneChange, this, () => gameTimer.clear(this, goTo));
    ListenerMgr.inst.on(GameEventType.BattleStarted, this, () => this.setFighting(true));
    ListenerMgr.inst.on(GameEventType.BattleFullEnd, this, () => this.setFighting(false));
    this.updateChaoyue();
    this.updateFight();
  }

  OnShowRefresh(): void {
    const { bagIcon, defalutBagIconScale: scale } = this;
    bagIcon.setScale(scale, scale);
    Object.assign(UIMgr.getInstance(), { icon_bag: bagIcon, icon_bag_scale: scale, com_menu: this });
    this.refresh();
    Extension_公用底部菜单栏.current = this;
    this.updateChaoyue();
  }
  refresh(): void {
    const scene = SceneMgr.getInstance().CurrentScene ?? -1;
    console.log('设置刷新当前tab:', Object.keys(SceneId)[scene]);
    this.ctrl_tab.setSelectedIndex(scene);
    this.updateFight();
  }
  /** Marks the button to the fights while a fight is running. */
  updateFight(): void {
    this.setFighting(data().battleData.isBattleFighting);
  }
  private setFighting(on: boolean): void {
    parts(this.ui.btn_tofight).ctrl.fighting.setPage(on);
  }
  /** Marks the button to the catch map while the excellence event, in which rare pets appear at fixed hours, is announced or open. */
  updateChaoyue(): void {
    if (Extension_公用底部菜单栏.current !== this) return;
    const { catchSceneData } = data();
    parts(this.ui.btn_tocatch).ctrl.start.setPage(catchSceneData.isPreopenChaoyueTime() || catchSceneData.getOpenChaoyueTime() > 0 ? 1 : 0);
  }

  onchange(): void {
    const page = this.ctrl_tab.selectedIndex;
    if (page === SceneId.gym) return this.GoGymScene();
    // Waits until the chosen tab has been drawn, because building a scene blocks a slow phone for a quarter of a second.
    gameTimer.frameOnce(2, this, goTo, [SCENE_BY_PAGE[page]!]);
  }
  /** Leads to the gyms. If they are locked, a tip tells why; if they are closed, the player sees how the season ended. */
  GoGymScene(): void {
    if (!isFeatureUnlocked(this.btn_gym.name, true)) return this.refresh();
    if (data().activity.checkActIsActiveState(ActBackType.Act_Back_Type_道馆)) return featureHooks.enterGyms();
    this.refresh();
    featureHooks.showGymSeason();
  }

  override dispose(): void {
    gameTimer.clearAll(this);
    ListenerMgr.inst.offAllCaller(this);
    super.dispose();
  }
}
