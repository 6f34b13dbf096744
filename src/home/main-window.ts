import { getItemTypeById } from '@/config/queries/items.ts';
import { getPetMiniUrl, getPropIconUrl } from '@/config/queries/icons.ts';
import { GetExgashaponTable, GetGetgashaponTable } from '@/config/tables/index.ts';
import { ActBackType, ChatPageType, data } from '@/data/index.ts';
import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import { Definition, ItemClassify } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { throwOrLog } from '@/platform/error-reporting.ts';
import { type Node3D, worldToStage } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';
import { gameTimer } from '@/platform/timer.ts';
import { parts, type UIButton } from '@/platform/ui/index.ts';
import { BaseUI, showRedPoint, Win } from '@/ui/index.ts';
import { GetSceneInfm } from '@/ui/figures/index.ts';
import { openWindow } from '@/ui/navigation/navigate.ts';
import { refreshBars } from '@/ui/scenes/bars.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { ActivityStrips } from './activity-strips.ts';
import { type BuildingName, buildingList, buildings } from './buildings.ts';
import { SimpleCameraMove } from './camera-move.ts';
import { EventMarkers } from './event-markers.ts';
import { isHouseRed } from './red-point.ts';

/** Path of a house in the scene. `*` stands for the house's name. */
const gameObj_path = 'Static/*/title';
const MARKERS_INTERVAL_MS = 1000;
/** Screen height for which the buttons were designed. They are scaled with the houses on other screens. */
const DESIGNED_HEIGHT = 1136;
/** On screens with a smaller ratio of width to height, three houses don't fit side by side. */
const NARROW_SCREEN_RATIO = 0.52;

/** Shows that a house is pressed: it shrinks a little and lights up. */
function showPressed(house: Node3D, depth: number): void {
  if (house.destroyed) return;
  house.localScale.set(1 + 0.025 * depth, 1 - 0.05 * depth, 1 - 0.05 * depth);
  house.material?.setBrightness(1 + 0.14 * Math.max(0, depth));
}

/** The window over the city: a button on each house, the activities and the bars. `HomeScene` shows and hides it together with the city. */
export class UI_主城_主界面 extends Win('主城/主城_主界面', BaseUI) {
  override dependencies = ['item', 'petsprites', 'comm', 'activity'];
  override dontDestroyWhenClose = true;

  /** Whether the buttons have been connected to the houses of the 3D scene. */
  isInitObj = false;
  zcScene: Node3D | null = null;
  zcCamera: Node3D | null = null;
  cameraScirpt: SimpleCameraMove | null = null;
  btns: UIButton[] = [];
  private readonly houses = new Map<BuildingName, Node3D | null>();
  private readonly strips = new ActivityStrips(this);
  private readonly markers = new EventMarkers(this);
  private readonly point = { x: 0, y: 0 };

  override onAwake(): void {
    const { ui } = this, review = CopyrightMgr.getInstance();
    this.btns = buildingList.map(([name, building]) => {
      const button = ui[name];
      button.onClick(this, () => this.openUI(name, () => building.open()));
      // Buttons that can be locked call this first, so that dragging the city doesn't count as a tap.
      Object.assign(button, { func_check_no_click: () => this.isTapBlocked });
      if (building.hiddenInReview && review.isCopyright) button.visible = false;
      return button;
    });
    review.uiCopyright(this.view);
    this.showPrize();
    const chat = parts(ui.com_chat), { ctrl_visible } = chat.ctrl, { mainCtrl } = parts(chat.com_chat).ctrl;
    ctrl_visible.onChange(this, () => {
      const isOpen = ctrl_visible.selectedIndex === 1;
      ui.btn_shortcut.visible = !isOpen;
      chat.trans[isOpen ? 'trans_show' : 'trans_hide'].play();
    });
    mainCtrl.onChange(this, () => (ctrl_visible.selectedIndex = mainCtrl.selectedIndex));
    parts(ui.btn_shortcut).btn_chat.onClick(this, () => chat.com_chat.open(ChatPageType.Chat));
    chat.trans.trans_hide.play();
    ui.btn_activity.onClick(this, () => openWindow('UI_活动中心_主界面'));
    ui.btn_toggle.onClick(this, () => this.strips.toggle());
    if (review.isCopyright) for (const part of [ui.list_1, ui.list_2, ui.btn_toggle, ui.arrow]) part.visible = false;
    // Servers may announce several changes one by one.
    this.listen(GameEventType.Act_StatusListUpdate, () => gameTimer.callLater(this, this.requestActivities));
  }

  /** Shows the main prize of the current event's gacha machine at the gacha house. */
  private showPrize(): void {
    const machines = [...data().lotteryData.data.keys()].filter((type) => (GetGetgashaponTable().Get_type(type)?.[0]?.Serve_id ?? 0) > 0);
    const [first] = (GetExgashaponTable().Get_Order(machines.at(-1)) ?? []).toSorted((a, b) => b.Display - a.Display);
    const loader = parts(this.ui.btn_lottery).pet;
    if (first) loader.url = getItemTypeById(first.ItemId) === ItemClassify.PET ? getPetMiniUrl(first.ItemId) : getPropIconUrl(first.ItemId);
  }

  override onShow(): void {
    if (this.isInitListener) return;
    refreshBars(this, this.ui.Menu, this.ui.PlayerInfo, this.ui.btn_menu);
    this.follow(this.draw);
    // Without the chat feature, `com_chat` is a plain component that lacks this method.
    parts(this.ui.com_chat).com_chat.onCtrlStateChange?.();
    stage.on('resize', this, this.fitView);
    this.requestActivities();
    UIMgr.getInstance().showActPop();
    gameTimer.loop(MARKERS_INTERVAL_MS, this, this.refreshTime);
    this.refreshTime();
  }

  // --- the houses -------------------------------------------------------------------------------------------------

  ConnectSceneObj(scene: Node3D, camera: Node3D): void {
    console.log('主城场景 ConnectSceneObj........ scene=', scene.name, ',cam=', camera.name);
    const first = !this.cameraScirpt;
    this.zcScene = scene;
    this.zcCamera = camera;
    for (const [name, { node }] of buildingList) {
      const place = GetSceneInfm.getChildInScene(scene, gameObj_path.replace('*', node));
      if (!place) throwOrLog(`The city scene has no house "${node}", which src/home/buildings.ts names for ${name}: correct the name, or add the house to content/scenes/city.ts`);
      this.houses.set(name, place);
      const house = GetSceneInfm.getChildInScene(scene, `land/${node}`);
      this.ui[name].onPressChanged = (depth) => house && showPressed(house, depth);
    }
    this.isInitObj = true;
    this.cameraScirpt?.destroy();
    this.cameraScirpt = camera.addScript(new SimpleCameraMove(this.ui.touchpanel));
    this.cameraScirpt.initMainUI(this);
    this.fitView();
    if (first) this.showStartView();
    else this.onCameraMove();
    console.log('主城场景 摄像机脚本初始化完毕.');
    ListenerMgr.inst.event(ListenerType.ShowUICompelect, Definition.HomeActive);
  }
  private limitCamera(): void {
    const [left, right] = ['left', 'right'].map((side) => this.zcScene && GetSceneInfm.getChildInScene(this.zcScene, `Camera position/${side}`));
    if (left && right) this.cameraScirpt?.initLimitPos(left.position.clone(), right.position.clone());
  }
  /** Adapts the buttons and the camera's limits to the size of the screen. */
  private fitView(): void {
    for (const button of this.btns) button.height = (button.sourceHeight * stage.height) / DESIGNED_HEIGHT;
    if (!this.cameraScirpt || !this.zcCamera) return;
    this.limitCamera();
    this.cameraScirpt.moveTo(this.zcCamera.localPosition.x);
    this.onCameraMove();
  }

  /** Moves the view to the sky tower. On narrow screens it is centred between the tower and the house beside it, so that both fit. */
  private showStartView(): void {
    this.moveCameraTo('btn_tower');
    const tower = this.houses.get('btn_tower'), beside = this.houses.get('btn_handbook');
    if (!tower || !beside || stage.width / stage.height > NARROW_SCREEN_RATIO) return;
    this.cameraScirpt?.moveTo((tower.position.x + beside.position.x) / 2);
    this.onCameraMove();
  }
  moveCameraTo(name: string): void {
    const house = this.houses.get(name as BuildingName);
    if (!house) return;
    if (!this.cameraScirpt) return;
    this.cameraScirpt.moveTo(house.position.x);
    // A player who was led here may tap the house at once.
    this.cameraScirpt.isCanClick = true;
    this.onCameraMove();
  }
  onCameraMove(): void {
    const camera = this.zcCamera;
    if (!camera || !this.view) return;
    for (let i = 0; i < buildingList.length; i++) {
      const house = this.houses.get(buildingList[i]![0]);
      if (!house) continue;
      const { x, y } = worldToStage(camera, house.position, this.point);
      this.btns[i]!.setXY(x, y);
    }
    // Not `frameOnce`: during a drag, the next frame's move would replace the entry before it is due.
    gameTimer.callLater(this, this.refreshTime);
  }
  getHouse(name: BuildingName): Node3D | null {
    return this.houses.get(name) ?? null;
  }

  private get isTapBlocked(): boolean {
    return !!this.cameraScirpt && !this.cameraScirpt.isCanClick;
  }
  /** Runs the action of a button, unless its feature is locked or the player has dragged the city. */
  openUI(button: string, action: () => void): void {
    if (!this.isTapBlocked) this.openIfUnlocked(button, action);
  }
  private openIfUnlocked(button: string, action: () => void): void {
    if (isFeatureUnlocked(button, true)) action();
  }
  /** Opens the ball market for another window. `isTapBlocked` isn't checked, because the player hasn't dragged the city. */
  open精灵球市场(): void {
    this.openIfUnlocked('btn_ballmarket', () => buildings.btn_ballmarket.open());
  }

  // --- activities, markers, red points ----------------------------------------------------------------------------

  /** Requests the activities that decide whether the buttons of the first recharge and of the phone number are shown. */
  private requestActivities(): void {
    const { activity } = data();
    if (CopyrightMgr.getInstance().isCopyright) return;
    activity.getActDetailByType(ActBackType.Act_Back_Type_首充, null, true, false);
    activity.getActDetailByType(ActBackType.Act_Back_Type_绑定手机, null, false, false);
  }
  /** Updates the markers of events at the houses. */
  refreshTime(): void {
    this.markers.refresh();
  }

  private draw(): void {
    this.strips.draw();
    for (const [name] of buildingList) showRedPoint(this.ui[name], isHouseRed(name));
    this.ui.btn_shortcut.refresh();
  }

  /** Closing only hides the window. With `force` it is destroyed, together with the camera script. */
  override destroyUI(force = false): void {
    if (force) {
      this.cameraScirpt?.destroy();
      this.cameraScirpt = null;
    }
    super.destroyUI(force);
  }
  override onDestroy(): void {
    this.markers.reset();
  }
}
