import { ActBackType, data } from '@/data/index.ts';
import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { gameTimer } from '@/platform/timer.ts';
import { type Controller, parts, type UIButton, UIComponent, type UIObject } from '@/platform/ui/index.ts';
import { featureHooks } from '../higher-layers.ts';
import { goTo } from '../navigation/navigate.ts';
import { RedPointConst } from '../red-point-keys.ts';
import { RedPointSystem } from '../red-points.ts';
import { UIMgr } from '../UIMgr.ts';

/** Index: page of the bar. The last page, the gyms, is missing: `GoGymScene` leads there. */
const SCENE_BY_PAGE = ['HomeScene', 'CatchScene', 'BattleScene', 'BagScene'];

/** The bar that leads from one main scene to another. Each scene's main window has a bar of its own and refreshes it when the window is shown. */
export class Extension_公用底部菜单栏 extends UIComponent {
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
    // If something else changes the scene right after a tap, the tap no longer counts.
    ListenerMgr.inst.on(ListenerType.SceneChange, this, () => gameTimer.clear(this, goTo));
  }

  OnShowRefresh(): void {
    const { bagIcon, defalutBagIconScale: scale } = this;
    bagIcon.setScale(scale, scale);
    Object.assign(UIMgr.getInstance(), { icon_bag: bagIcon, icon_bag_scale: scale, com_menu: this });
    this.refresh();
  }
  refresh(): void {
    const scene = SceneMgr.getInstance().CurrentScene ?? -1;
    console.log('设置刷新当前tab:', Object.keys(SceneId)[scene]);
    this.ctrl_tab.setSelectedIndex(scene);
  }
  /**
   * Shows the red dots. Also marks the button to the fights while a fight is running, and the button to the catch map while the excellence event,
   * in which rare pets appear at fixed hours, is announced or open.
   */
  showMarks(): void {
    const { btn_tomaincity, btn_tobag, btn_tofight, btn_tocatch } = this.ui, { battleData, catchSceneData } = data();
    RedPointSystem.setRedPoint(btn_tomaincity, RedPointConst.MAIN_CITY);
    RedPointSystem.setRedPoint(btn_tobag, RedPointConst.BAG);
    parts(btn_tofight).ctrl.fighting.setPage(battleData.isBattleFighting);
    parts(btn_tocatch).ctrl.start.setPage(catchSceneData.isPreopenChaoyueTime() || catchSceneData.getOpenChaoyueTime() > 0 ? 1 : 0);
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
