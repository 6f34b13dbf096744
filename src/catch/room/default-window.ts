import { getCatchEventInfo } from '@/config/queries/catching.ts';
import { timeFormat } from '@/config/queries/formats.ts';
import { CatchPlayerStatus, CatchRoomType, data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { Definition } from '@/framework/constants.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { getSceneClass } from '@/framework/scenes/scene-registry.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { loader } from '@/platform/load/loader.ts';
import type { Embedded3D } from '@/platform/scene3d/index.ts';
import { systemTimer } from '@/platform/timer.ts';
import { parts, type UIComponent, UIPackage, uiRoot } from '@/platform/ui/index.ts';
import { BaseUI } from '@/ui/windows/base-ui.ts';
import { QoViTool } from '@/ui/figures/index.ts';
import { showRefusal } from '@/ui/windows/window-animations.ts';
import { openWindow } from '@/ui/navigation/navigate.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { Win } from '@/ui/windows/win.ts';
import type { CatchRoomPlayerInfo } from '@proto';
import { CatchRoomMgr } from './manager.ts';
import { Extension_捕捉移动区域 } from './move-area.ts';

/** Value of `pressPoint` for presses that must not throw a ball: the press has closed a pop-up, or the finger has left the surface. */
const IGNORED_PRESS = { x: Infinity, y: Infinity };
const isWatcher = () => data().roomData.playerStatus === CatchPlayerStatus.围观;

/** Window under the HUD of every catch room: areas that react to touches, the bar with the remaining throws, names and tips over the scene. */
export class UI_通用_默认捕捉房间界面 extends Win('通用/通用_默认捕捉房间界面', BaseUI) {
  private readonly pressPoint = { x: 0, y: 0 };
  private effect: Embedded3D | null = null;
  private isEffectLoading = false;

  /** Layer for names and tips over the scene. */
  get layer_talk() {
    return this.ui.layer_pettalk;
  }
  get btn_leave() {
    return this.ui.btn_leave;
  }
  /** Bar with the throws that are ready. */
  get list_cd() {
    return this.ui.list_cd;
  }

  init(): void {
    const { ui } = this, room = CatchRoomMgr.getInstance();
    ui.btn_leave.onClick(this, () => {
      area.onDestory();
      room.onClickLeaveCatchRoom();
    });
    const me = room.getMyNameHud();
    if (me) {
      ui.list_cd.init(Definition.BallMax, Definition.BallCd, me);
      // Rewards fly to the player's name.
      Object.assign(UIMgr.getInstance(), { icon_gold: me, icon_gem: me, icon_playerExp: me, icon_bag: me, icon_gold_scale: 1, icon_gem_scale: 1, icon_playerExp_scale: 1, icon_bag_scale: 1 });
    }
    ui.ctrl.isWatch.setPage(isWatcher());
    const area = new Extension_捕捉移动区域(ui.com_moveArea);
    area.moveCallBack = (direction) => this.walk(() => room.moveMyCharacter(direction));
    area.gotoCallBack = (point) => this.walk(() => {
      const ground = room.rayToPlane(point);
      if (ground) room.myCharacterGoto(ground);
    });
    ui.mouseLayer.on('down', this, () => Object.assign(this.pressPoint, uiRoot.hasClosedPopup() ? IGNORED_PRESS : uiRoot.pointer));
    ui.mouseLayer.on('out', this, () => Object.assign(this.pressPoint, IGNORED_PRESS));
    ui.mouseLayer.on('up', this, this.throwBall);
    ui.btn_showPets.onClick(this, this.openPetPool);
    systemTimer.loop(1000, this, this.refreshEvents);
    this.refreshEvents();
    this.listen(GameEventType.CatchRoom_UpdateUI, this.refreshEvents);
    this.listen(GameEventType.CatchRoom_fire, () => ui.list_cd.forceSubtract());
    this.listen(GameEventType.CatchRoom_ShowExcellenceEffect, this.playExcellenceEffect);
  }
  /** Used in the guide's scripted room, where other windows handle the throws and the player can't walk. */
  initByGuide(): void {
    this.ui.list_cd.visible = false;
    this.ui.btn_leave.onClick(this, () => SceneMgr.getInstance().GoTo(getSceneClass('CatchScene')));
  }

  private walk(go: () => void): void {
    if (!isWatcher()) go();
    ListenerMgr.inst.event(GameEventType.CatchRoom_BoxChange);
  }
  private throwBall(): void {
    if (isWatcher() || uiRoot.hasWandered(this.pressPoint)) return;
    if (this.ui.list_cd.curHP < 1) return showRefusal(this.ui.list_cd.getChildAt(0)!);
    data().roomData.throwBallCallBack?.();
  }
  /** Called at the end of a contest: the player can't walk or throw any more. */
  disableInput(): void {
    this.view!.touchable = false;
    this.ui.list_cd.stop();
  }
  private openPetPool(): void {
    const { roomInfo } = data().roomData;
    if (roomInfo?.RoomType === CatchRoomType.捉宠pk) openWindow('UI_捉宠_积分池');
    else openWindow('UI_捕捉_精灵池', roomInfo?.MapId);
  }

  private refreshEvents(): void {
    const room = data().roomData, now = GameTimeMgr.getInstance().secondTime;
    if (room.radomEvents.some((event) => event.EventEndTime <= now)) room.radomEvents = room.radomEvents.filter((event) => event.EventEndTime > now);
    // The server may be newer than the client's tables, and send events that these don't have.
    this.ui.list_event.fill(room.radomEvents.filter(({ TableId }) => getCatchEventInfo(TableId)), (cell, event) => {
      cell.init(event);
      cell.update(timeFormat(event.EventEndTime - now));
    });
  }

  /** Shows a player's portrait over the pet that they have caught; in a contest also the points for it. */
  showOtherCatched(player: CatchRoomPlayerInfo, { x, y }: { x: number; y: number }, score?: number): void {
    const tip = UIPackage.createObject('通用', '捕捉_其他玩家捕捉成功提示') as UIComponent | null;
    if (!tip) return;
    const { player: head, score: points, trans } = parts(tip, '通用/捕捉_其他玩家捕捉成功提示');
    this.layer_talk.addChild(tip).setPivot(0.5, 1, true);
    tip.setXY(x, y);
    points.text = score === undefined ? '' : `+ ${score}`;
    head.RefreshByCatchPlayerInfo(player);
    trans.tip.play(() => tip.dispose());
  }

  private playExcellenceEffect(): void {
    if (this.isEffectLoading) return;
    const again = this.effect?.find('eff/eff');
    if (again) {
      again.active = false;
      again.active = true;
      return;
    }
    this.isEffectLoading = true;
    const url = UrlConst.getPrefabEffectUIEffect('UI_CY_donghua');
    void loader.create3d([url]).then(() => {
      this.isEffectLoading = false;
      if (this.view && !this.effect) this.effect = QoViTool.add3dToCom(this.ui.effectExcell, url, null, null, 'eff');
    });
  }
  override onDestroy(): void {
    super.onDestroy();
    QoViTool.garbageScene(this.effect);
    this.effect = null;
  }
}
