import { Vector3 } from 'three';
import { CatchPlayerStatus, catchRoom, CatchRoomType, data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { QuickPage } from '@/framework/scenes/quick-page.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { getSceneClass } from '@/framework/scenes/scene-registry.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import type { UIComponent } from '@/platform/ui/index.ts';
import { S2C_ReconnectCatchRoom as rejoin } from '@/systems/rejoin.ts';
import type { CharacterDirection } from '@/ui/figures/index.ts';
import { closeWindow } from '@/ui/windows/registry.ts';
import { openWindow } from '@/ui/navigation/navigate.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import {
  C2S_EnterCatchRoom, C2S_EnterCatchRoomByFriendId, C2S_EnterWaitingRoom, C2S_LeaveWaitingRoom, type CatchRandomEvent, type CatchRoomPlayerInfo, S2C_EnterCatchRoom,
  S2C_EnterWaitingRoom, type S2C_ReconnectCatchRoom, type S2C_ReconnectCatchRoomInfo,
} from '@proto';
import { getAutoCatchPet } from './auto-catch.ts';
import { CatchBox } from './figures/box.ts';
import { roomEffects } from './throws/effects.ts';
import { getCellPosition } from './figures/pet.ts';
import { successQueue } from './throws/success.ts';
import type { Point } from './figures/strip-walk.ts';
import { BallThrower } from './throws/throws.ts';

/** Owner of the listener that sends the request to leave a waiting room again. */
const resendOwner = {};

/** Enters and leaves catch rooms, and controls the player's figure in them. */
export class CatchRoomMgr extends BallThrower {
  private static instance: CatchRoomMgr | null = null;
  static getInstance(): CatchRoomMgr {
    return (this.instance ??= new CatchRoomMgr());
  }

  /** Whether the player enters the next room to catch or to watch: a `CatchPlayerStatus`. */
  enterParamPlayerStatus: number = CatchPlayerStatus.捕捉;
  get msg_reconnectCatchRoom(): S2C_ReconnectCatchRoom | null {
    return data().roomData.msg_reconnectCatchRoom;
  }
  set msg_reconnectCatchRoom(offer: S2C_ReconnectCatchRoom | null) {
    data().roomData.msg_reconnectCatchRoom = offer;
  }

  // --- entering and leaving ---

  enterCatchRoom(PlayerStatus: number, MapId: number, RoomType: number): void {
    this.enter(PlayerStatus, C2S_EnterCatchRoom.create({ PlayerStatus, MapId, RoomType }));
  }
  enterCatchRoomByFriendId(PlayerStatus: number, FriendId: string): void {
    this.enter(PlayerStatus, C2S_EnterCatchRoomByFriendId.create({ PlayerStatus, FriendId }), FriendId);
  }
  /** Sends a request that lets the player into a room. `friend`: id of the friend whom the player follows. */
  enter(status: number, request: object, friend = ''): void {
    this.enterParamPlayerStatus = status;
    const onAnswer = (answer: S2C_EnterCatchRoom) => this.onS2C_EnterCatchRoom(answer, friend);
    ask(this, request, S2C_EnterCatchRoom, onAnswer, { fail: (Code) => onAnswer(S2C_EnterCatchRoom.create({ Code })) });
  }
  onS2C_EnterCatchRoom(answer: S2C_EnterCatchRoom, friend = ''): void {
    if (answer.Code === ErrorCode.Sucess) {
      console.log('进入捕捉房间:', answer.RoomId);
      data().roomData.init(answer, this.enterParamPlayerStatus);
      data().roomData.friend = friend;
      if (catchRoom.isOpen()) return catchRoom.switchRoom();
      return SceneMgr.getInstance().GoTo(getSceneClass('CatchRoomScene'));
    }
    console.log('进入捕捉房间失败:', answer.Code);
    this.onRefused(answer.Code);
  }
  /** Called when the server doesn't let the player in. If another room has kept a seat for them, asks whether to return there. */
  private onRefused(code: number): void {
    UIMgr.getInstance().showErrorCode(code);
    if (code === ErrorCode.Err_Catch_In_Catch_Room && !catchRoom.isOpen()) rejoin.askPlayer();
  }
  onS2C_ReconnectCatchRoom(offer: S2C_ReconnectCatchRoom): void {
    this.msg_reconnectCatchRoom = offer;
    const { roomInfo } = data().roomData;
    if (offer.RoomType === CatchRoomType.捉宠pk && roomInfo) roomInfo.ExitRoomTime = offer.EndTime;
  }
  /** Restores the room from the server's answer. `enter`: whether to open its scene too. */
  reconnectCatchRoom(answer: S2C_ReconnectCatchRoomInfo, enter: boolean): void {
    console.log('重连进入捕捉房间:', answer.RoomId);
    data().roomData.init(answer, answer.PlayerStatus, true);
    if (enter) SceneMgr.getInstance().GoTo(getSceneClass('CatchRoomScene'));
  }
  /** Leaves the room, also when its time is over. */
  onClickLeaveCatchRoom(): void {
    console.log('返回捕捉界面.');
    SceneMgr.getInstance().GoTo(getSceneClass(data().roomData.roomInfo?.RoomType === CatchRoomType.捉宠pk ? 'HomeScene' : 'CatchScene'));
  }

  /** `done` runs when the player is let in. */
  enterPKWaitingRoom(MapId: number, RoomId: number, done?: () => void): void {
    ask(this, C2S_EnterWaitingRoom.create({ RoomId, MapId }), S2C_EnterWaitingRoom, (answer) => {
      const wait = () => openWindow('UI_捉宠_匹配新', answer);
      // Only now: if the connection is dead, the player is still in the room that they have left before.
      ListenerMgr.inst.offAllCaller(resendOwner);
      done?.();
      if (!catchRoom.isOpen()) return wait();
      // The player leaves the catch room only now that the server has let them into the waiting room, which opens in the city.
      QuickPage.inst.setHomeSceneFirstHandler(wait);
      SceneMgr.getInstance().GoTo(getSceneClass('HomeScene'));
    }, { fail: this.onRefused });
  }
  leavePkWaitingRoom(): void {
    closeWindow('UI_捉宠_匹配新');
    this.sendLeaveWaitingRoom();
  }
  /**
   * Leaves the waiting room. Doesn't wait for an answer, because not all servers send one. After a reconnect the request is sent again, because the
   * first one may have got lost with the connection: otherwise the contest would begin with a player who has left.
   */
  sendLeaveWaitingRoom(): void {
    const net = NetMgr.getInstance(), send = () => void net.Send(C2S_LeaveWaitingRoom.create());
    if (!net.isConnect()) return;
    send();
    ListenerMgr.inst.offAllCaller(resendOwner);
    ListenerMgr.inst.once(ListenerType.Net_Reconnect_Succ, resendOwner, send);
  }

  // --- the player's own figure ---

  moveMyCharacter(direction: CharacterDirection | null): void {
    const { myPlayer } = data().roomData;
    if (myPlayer?.isInit) myPlayer.move(direction);
  }
  myCharacterGoto(point: Point): void {
    const { myPlayer } = data().roomData;
    if (myPlayer?.isInit) myPlayer.goto(point);
  }
  getMyNameHud(): UIComponent | null {
    return data().roomData.myPlayer?.topUI?.com_follower ?? null;
  }
  getPlayerInfo(id: string): CatchRoomPlayerInfo | undefined {
    const { playerMap, roomInfo } = data().roomData;
    return playerMap.get(id)?.info ?? roomInfo?.Watcher.find((w) => w.PlayerId === id);
  }

  getAutoCatchPet = getAutoCatchPet;

  // --- results and boxes ---

  /** Adds a caught pet to the queue of pets to show. */
  showCatchSuccess = successQueue.add;
  /** Shows only the next of the queued pets. */
  showCatchSuccessQueue = successQueue.next;
  playEffectByInfo = roomEffects.playEffectByInfo;
  playBallEffect = roomEffects.playBallEffect;
  playPrefabEffect = roomEffects.playPrefabEffect;
  playerEffectAt = roomEffects.playerEffectAt;
  clearEffect = roomEffects.clearEffect;

  creatBoxByEventInfo(event: CatchRandomEvent): CatchBox {
    const { scene, camera } = data().roomData, box = new CatchBox(event);
    const place = getCellPosition(event.Track?.X ?? 0, event.Track?.Z ?? 0, new Vector3());
    box.init(scene!, place, camera!.getCamera(), (event.EventEndTime - GameTimeMgr.getInstance().secondTime) * 1000);
    return box;
  }
}
