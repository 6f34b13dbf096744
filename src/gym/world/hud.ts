/*
 * Ties the gym world's 3D scene to the window drawn over it. `initGymScene` receives the scene and
 * camera, creates the labels and makes them follow the camera's moves. From then on, gym events
 * update single labels, and task events redraw the road and may announce merged lands. The merge
 * order in `lands` is shared by the road and its clicks, both of which count it backwards. Much of
 * the data arrives through callbacks, so several of them check `view` first, in case the window
 * has closed meanwhile.
 */
import type { GymInfo } from '@proto';
import { GetGymCoordinatesTable } from '@/config/index.ts';
import { getChampionTask, getCampColour, getTaskGym, GymType, getLandName, getLandMergeOrder, getLandTasks, getWorldChampionTask } from '@/config/queries/modes/gyms.ts';
import { UiConst } from '@/config/UiConst.ts';
import { data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { Helper } from '@/framework/helper.ts';
import { UrlConst } from '@/framework/url-const.ts';
import type { Node3D, SceneView } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';
import { gameTimer, systemTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { BaseUI } from '@/ui/windows/base-ui.ts';
import { openWindow, RedPointConst, RedPointSystem, showRedPoint, UIMgr, Win } from '@/ui/index.ts';
import { refreshBars } from '@/ui/scenes/bars.ts';
import { hasClaimableReward } from '../road/rewards.ts';
import { bindTicketButtons } from '../teams/tickets.ts';
import type { GymCamera } from './camera.ts';
import { Curtain, UI_道馆_电影镜头 } from './curtain.ts';
import { UI_道馆_标题 } from './label.ts';
import { getHouse, getLandRoot } from './lands.ts';
import { GymGuideKind } from './show-gym.ts';

/**
 * Time given to the curtain to cover the world before `goToLand` loads the gyms and moves the
 * camera.
 */
const CURTAIN_MS = 500;
/**
 * Must equal the length of `lands`, because road rows are turned into merge positions as
 * `LAND_COUNT - 1 - row`.
 */
const LAND_COUNT = 8;

/** Window over the gym world: a label on each gym, the road of the lands, and buttons that open the gym windows. */
export class UI_道馆_主界面 extends Win('道馆/道馆_主界面', BaseUI) {
  /** Labels of the gyms, sorted by land, by tier and by table row. */
  gyms: UI_道馆_标题[] = [];
  scene: SceneView | null = null;
  camera: Node3D | null = null;
  camMoveScript: GymCamera | null = null;
  /** Whether to check for merged lands as soon as the world is visible. Lands may merge during a fight. */
  needCheckNewLand = false;

  private get gymData() {
    return data().gymData;
  }
  /** Lands in the order in which they merge, beginning with the player's own. The road shows them in reverse. */
  private get lands(): readonly number[] {
    return getLandMergeOrder(this.gymData.getDefaultLandId());
  }

  override onAwake(): void {
    const { ui, gymData } = this;
    const opens = { minimap: 'UI_道馆_地图', search: 'UI_道馆_搜索道馆', rank: 'UI_道馆_排行榜', task: 'UI_道馆_冠军之路', btn_help: 'UI_道馆_规则说明', btn_endTime: 'UI_道馆_赛季奖励规则' } as const;
    for (const [button, window] of Object.entries(opens)) ui[button as keyof typeof opens].onClick(this, () => openWindow(window));
    // The records count as seen once the data has arrived and the window was opened, so the red
    // point is cleared here and not at the click.
    const seeRecords = (window: string) => () => gymData.getMyCampData(() => {
      if (!this.view) return;
      openWindow(window);
      gymData.hasRedPoint = false;
      this.showRedPoints();
    });
    ui.mygym.onClick(this, seeRecords('UI_道馆_我的道馆'));
    ui.mycamp.onClick(this, seeRecords('UI_道馆_我的阵营'));
    ui.mycamp.getController('camp')!.setPage(UiConst.getCampIconIndex(data().playerData.info.Player!.Camp));
    ui.chat.onClick(this, () => (data().chatData.RedState ? UIMgr.getInstance().open邀请好友私聊() : openWindow('UI_私聊_主界面')));
    const { btn, btn2, list_roads } = parts(ui.road);
    for (const button of [btn, btn2]) button.onClick(this, this.openWorldReward);
    list_roads.onClickItem(this, ({ data: row }) => this.goToLand(list_roads.getChildIndex(row)));

    bindTicketButtons(this);
    this.listen(GameEventType.Camp_Focus_Gym, this.onFocusGym);
    this.listen(GameEventType.Camp_Update_Gym, this.onUpdateGym);
    this.listen(GameEventType.Task_update, () => {
      // Raised at once, even while a fight hides the world; the flag then waits until
      // `SetActive(true)` checks it.
      this.needCheckNewLand = true;
      systemTimer.callLater(this, this.onTasksChanged);
    });
  }
  override onShow(): void {
    // Skips the whole setup when `isInitListener` is set, so the resize listener and the timer
    // below aren't added again.
    if (this.isInitListener) return;
    const { ui } = this;
    refreshBars(this, ui.Menu, ui.PlayerInfo, ui.btn_menu);
    parts(ui.com_chat).com_chat.onCtrlStateChange();
    this.refreshRoadsListItemState();
    stage.on('resize', this, () => this.camMoveScript?.fitView());
    systemTimer.loop(1000, this, this.refreshGymEndTime);
    this.refreshGymEndTime();
    this.follow(this.showRedPoints);
  }
  private showRedPoints(): void {
    const { mygym, mycamp } = this.ui;
    RedPointSystem.setRedPoint(mygym, RedPointConst.GYM_MY);
    RedPointSystem.setRedPoint(mycamp, RedPointConst.GYM_MY_CAMP);
  }
  private refreshGymEndTime(): void {
    // Seconds left, never below 0: an end time of 1000 gives 60 at 940 and 0 at 1100. While
    // `myInfo` is missing, the end time counts as 0.
    const left = Math.max(0, (this.gymData.myInfo?.GymEndTime ?? 0) - GameTimeMgr.getInstance().secondTime);
    parts(this.ui.btn_endTime).title.setVars({ time: Helper.timeSpanToMin(left) });
  }

  // --- the world below --------------------------------------------------------------------------------------------

  initGymScene(scene: SceneView, camera: Node3D, move: GymCamera, lands: readonly number[]): void {
    // Scene and camera come first because creating the labels reads them, and the labels must
    // exist before `onUpdateGym` can find them by id.
    Object.assign(this, { scene, camera, camMoveScript: move });
    this.instanceGymNames(lands);
    for (const gym of this.gymData.info?.GymList ?? []) this.onUpdateGym(gym);
    move.movingCallback = () => this.onCameraMove();
    // Places the labels once by hand, since the callback was attached just now and otherwise waits
    // for the next move.
    this.onCameraMove();
    this.refreshRoadsListItemState();
  }
  getLandRootById(land: number): Node3D | null {
    return getLandRoot(this.scene, land);
  }

  /** Creates the labels of all gyms in these lands. */
  private instanceGymNames(lands: readonly number[]): void {
    this.destroyGymNames();
    // The nesting of these loops produces the sort order promised for `gyms`.
    for (const land of lands) for (const type of Object.values(GymType)) {
      for (const [i, row] of (GetGymCoordinatesTable().Get_type_mapID(type, land) ?? []).entries()) {
        // The row's index within its land and tier also selects the house, so the table and the
        // scene must list the gyms in the same order. A row without a house is logged and gets no
        // label.
        const house = getHouse(this.scene, land, type, i);
        if (!house) console.error(`找不到道馆场景建筑: ${row.GymName}`);
        else this.gyms.push(new UI_道馆_标题(this.ui.names, house, this.camera!, row, i, () => this.camMoveScript?.isCanClick ?? true));
      }
    }
  }
  destroyGymNames(): void {
    for (const gym of this.gyms) gym.dispose();
    this.gyms = [];
  }
  private onCameraMove(): void {
    const { width, height } = this.view!;
    for (const gym of this.gyms) gym.updatePosition(width, height);
  }

  getGymInstanceById(id: number): UI_道馆_标题 | null {
    return this.gyms.find(({ cfg }) => cfg.GymID === id) ?? null;
  }
  getGymInstanceByMapId(land: number, type: number, index: number): UI_道馆_标题 | null {
    return this.gyms.find((gym) => gym.refMapId === land && gym.refGymType === type && gym.refGymIndex === index) ?? null;
  }

  onUpdateGym(gym: GymInfo): void {
    // Gyms in lands that aren't shown have no label; their updates are passed over here.
    const label = this.getGymInstanceById(gym.GymGuid);
    label?.refreshCampState(getCampColour(gym.Camp));
    label?.refreshPlayersByInfo(gym, this.ui.names);
  }
  /** Moves the camera to a gym and shakes its label. */
  onFocusGym(id = 0): void {
    if (!id) return;
    const label = this.getGymInstanceById(id);
    if (!label) {
      console.error(`道馆没有标题:${id}`);
      return UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('道馆未合并'));
    }
    const { x, z } = label.gymSprite3d.position;
    this.camMoveScript?.focusOnPosition(x, z);
    label.playShake();
  }

  // --- the road of the lands --------------------------------------------------------------------------------------

  private onTasksChanged(): void {
    this.refreshRoadsListItemState();
    if (this.scene?.active) this.checkNewLand();
  }
  private checkNewLand(): void {
    if (!this.needCheckNewLand) return;
    // Lowered before the event goes out, so a listener that leads back here doesn't trigger the
    // check twice.
    this.needCheckNewLand = false;
    ListenerMgr.inst.event(GameEventType.Camp_Check_NewLand);
  }

  refreshRoadsListItemState(): void {
    const { lands, gymData, ui } = this, { taskData } = data(), open = gymData.accessibleLandIds.length;
    for (const gym of this.gyms) gym.updateGymNpcState();
    taskData.getTaskByIds(lands.flatMap((land) => getLandTasks(land).map((task) => task.Id)), () => {
      if (!this.view) return;
      // A new season separates the lands. Rewards of a separated land can be claimed only after it has merged again.
      showRedPoint(ui.task, lands.slice(0, open).some(hasClaimableReward));
      parts(ui.road).list_roads.fill(lands.toReversed(), (row, land, r) => {
        // Row r shows the land at merge position 7 - r. With 3 open lands, rows 5, 6 and 7 are
        // open, and row 7 is the player's own land. An open land is in progress until its champion
        // task is finished.
        const isOpen = LAND_COUNT - 1 - r < open, isInProgress = isOpen && !taskData.checkIsFinish(getChampionTask(land)?.Id ?? 0), all = getLandTasks(land);
        const { ctrl, taskNum } = parts(row);
        row.title = getLandName(land);
        ctrl.unlock.setPage(isOpen);
        ctrl.player.setPage(isInProgress);
        if (isInProgress) taskNum.text = `${all.filter((task) => taskData.checkIsFinish(task.Id)).length}/${all.length}`;
      });
    });
  }
  private goToLand(row: number): void {
    const { lands, gymData } = this, at = LAND_COUNT - 1 - row, land = lands[at]!;
    if (at >= gymData.accessibleLandIds.length) return UIMgr.getInstance().showListTip(`${getLandName(land)}未合并`);
    UI_道馆_电影镜头.Show(Curtain.full);
    gameTimer.once(CURTAIN_MS, this, () => {
      // Passed along for both outcomes and called outside the `view` check, because the curtain
      // would otherwise keep covering the screen if the window closed while loading.
      const openCurtain = () => UI_道馆_电影镜头.Close();
      gymData.getCurrentLandGymData(() => {
        const champion = getChampionTask(land);
        if (this.view && champion) this.onFocusGym(getTaskGym(champion));
        openCurtain();
      }, true, openCurtain);
    });
  }
  private openWorldReward(): void {
    const row = getWorldChampionTask();
    // The window opens just when the task itself was delivered, as the callback may receive an
    // empty list.
    if (row) data().taskData.getTaskByIds([row.Id], ([task]) => task && openWindow('UI_道馆_世界冠军奖励', row));
  }

  // --- for fights and guides --------------------------------------------------------------------------------------

  /** Shows or hides the gym world. It is hidden while a fight fills the screen. */
  SetActive(on: boolean): void {
    if (this.scene) this.scene.active = on;
    if (this.view) this.view.visible = on;
    if (!on) return;
    AudioMgr.inst.playBGM(UrlConst.Audio_BGM_道馆, 0.8);
    this.checkNewLand();
  }

  /** Returns the gym that the player should tap in a guide step. The first step picks a gym, and the later steps use the same one. */
  getGymInstanceForGuideFight(kind: number): UI_道馆_标题 | null {
    const { gymData } = this, small = this.gyms.filter(({ cfg }) => cfg.Type === GymType.Normal);
    // An attack step always picks afresh: the first small gym with an `npc`. Later steps reuse the
    // stored id, or take the first small gym if none is stored. A stored gym that has no label
    // yields null, without falling back to another.
    const picked = kind !== GymGuideKind.Attack && gymData.currentGuideGymId > 0;
    const found = picked ? this.getGymInstanceById(gymData.currentGuideGymId) : kind === GymGuideKind.Attack ? small.find(({ npc }) => npc) : small[0];
    if (!found) return null;
    gymData.currentGuideGymId = found.cfg.GymID;
    // Marks the label for this guide step; the mark stays until `resetGymInstanceGuideFlag` clears
    // it on all labels.
    found.isGuide = kind;
    return found;
  }
  resetGymInstanceGuideFlag(): void {
    for (const gym of this.gyms) gym.isGuide = GymGuideKind.None;
  }

  override onDestroy(): void {
    this.destroyGymNames();
  }
}
