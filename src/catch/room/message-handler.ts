import { Vector3 } from 'three';
import { clientFormat } from '@/config/queries/formats.ts';
import { CatchPlayerStatus, CatchRoomType, data } from '@/data/index.ts';
import type { CatchRoomData } from '@/data/catch/catch-room-data.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import type {
  S2C_BallUpLevel, S2C_CatchedPet, S2C_CatchPet, S2C_KickCatchRoom, S2C_PlayerMoveInCatchRoom, S2C_ShinyUpChange, S2C_SyncCatchRandomEvent, S2C_SyncCatchRoomPlayerInfo,
  S2C_SyncPlayerMoveInCatchRoom, S2C_SyncStartCatchPet, S2C_SyncUpdatePet, S2C_SyncUseCatchSkill, Vertex3,
} from '@proto';
import { ErrorCode } from '@/net/error-code.ts';
import type { RoomContents } from './contents.ts';
import { CatchRoomMgr } from './manager.ts';
import type { ThrowOutcomes } from './throws/outcomes.ts';
import { HIT_GIFT_BOX } from './throws/throws.ts';

const toVector = (p: Vertex3 | null) => new Vector3(p?.X ?? 0, p?.Y ?? 0, p?.Z ?? 0).multiplyScalar(0.01);

/** Returns the list with `change` in place of the entry that `isSame` finds, or appended if there is none. A level of 0 removes the entry. */
function mergeLevel<T extends { UpLevel: number }>(list: T[], change: T, isSame: (entry: T) => boolean): T[] {
  const at = list.findIndex(isSame), index = at < 0 ? list.length : at;
  return list.toSpliced(index, 1, ...(change.UpLevel > 0 ? [change] : []));
}

/**
 * Handles the server's messages about the room; each method is named after its message. The change may already be part of `roomInfo`, so
 * the methods must not apply it twice.
 */
export class RoomMessageHandler {
  constructor(private readonly scene: RoomContents & { readonly outcomes: ThrowOutcomes; onPause(): void }) {}

  S2C_SyncCatchRoomPlayerInfo({ PlayerGoInOut: left, PlayerInfo: player }: S2C_SyncCatchRoomPlayerInfo): void {
    // Some servers also report the client's own player, whose figure the camera already follows.
    if (!player || !data().roomData.roomInfo || player.PlayerId === data().playerData.id) return;
    const { PlayerId, PlayerStatus } = player, { Watcher } = data().roomData.roomInfo!;
    const watched = Watcher.findIndex((w) => w.PlayerId === PlayerId);
    if (watched >= 0) Watcher.splice(watched, 1);
    if (!left && PlayerStatus === CatchPlayerStatus.围观) return void Watcher.push(player);
    this.scene.removePlayer(PlayerId);
    data().roomData.deleteCatcher(PlayerId);
    if (!left) {
      data().roomData.addCatcher(player);
      this.scene.addPlayer(player);
    }
    ListenerMgr.inst.event(GameEventType.CatchRoom_UpdateUI);
  }

  S2C_PlayerMoveInCatchRoom({ Code }: S2C_PlayerMoveInCatchRoom): void {
    if (Code !== ErrorCode.Sucess) console.log('没上传成功');
  }
  S2C_SyncPlayerMoveInCatchRoom({ PlayerId, Track }: S2C_SyncPlayerMoveInCatchRoom): void {
    data().roomData.playerMap.get(PlayerId)?.followTrack(Track.map(({ X, Z }) => ({ x: X / 10, z: Z / 10 })));
  }
  /** Another player has thrown a ball. */
  S2C_SyncStartCatchPet({ PlayerId, BallId, StartPoint, EndPoint }: S2C_SyncStartCatchPet): void {
    const thrower = data().roomData.playerMap.get(PlayerId) ?? null;
    thrower?.playThrow();
    CatchRoomMgr.getInstance().createBall(BallId, thrower, thrower?.position ?? toVector(StartPoint)).fire(toVector(EndPoint));
  }

  S2C_SyncUpdatePet({ PetList }: S2C_SyncUpdatePet): void {
    console.log('有新的精灵产生');
    this.scene.createPetInstanceByMsgList(PetList);
  }
  S2C_SyncCatchRandomEvent({ EventList }: S2C_SyncCatchRandomEvent): void {
    console.log('收到新事件');
    data().roomData.pushEvents(EventList);
    this.scene.refreshBox();
  }
  S2C_SyncUseCatchSkill({ SkillId }: S2C_SyncUseCatchSkill): void {
    data().roomData.useSkill(SkillId, GameTimeMgr.getInstance().ServerTime);
  }

  /** A ball of the player catches better from now on, or no longer does. */
  S2C_BallUpLevel({ UpInfo }: S2C_BallUpLevel): void {
    const { me } = data().roomData;
    if (!me || !UpInfo) return;
    me.BallUpList = mergeLevel(me.BallUpList, UpInfo, ({ BallId }) => BallId === UpInfo.BallId);
    ListenerMgr.inst.event(GameEventType.CatchRoom_UpdateUI);
  }
  /** The shiny form of a species appears more often from now on, or no longer does. */
  S2C_ShinyUpChange({ UpInfo }: S2C_ShinyUpChange): void {
    const { roomInfo } = data().roomData;
    if (!roomInfo || !UpInfo) return;
    roomInfo.ShinyUpList = mergeLevel(roomInfo.ShinyUpList, UpInfo, ({ PetId }) => PetId === UpInfo.PetId);
    ListenerMgr.inst.event(GameEventType.CatchRoom_UpdateUI);
  }

  /** The result of the player's own throw. */
  S2C_CatchPet(answer: S2C_CatchPet): void {
    this.scene.outcomes.onS2C_CatchSomething(answer);
  }
  /** Another player has caught a pet or opened a box, or a legendary pet has left. */
  S2C_CatchedPet(push: S2C_CatchedPet): void {
    const catcher = data().roomData.playerMap.get(push.CatchPetPlayerId);
    if (!catcher) console.log('训练师不存在');
    if (push.PetIndex === HIT_GIFT_BOX) this.onBoxOpened(push, catcher?.info.PlayerName);
    else {
      this.onPetCaught(push, catcher);
      // Afterwards, because the last catch removes all pets of the event.
      if (push.IsExcellencePet === 1) this.updateExcellenceCount(push.RemainCount);
    }
  }
  private updateExcellenceCount(RemainCount: number): void {
    const { catchSceneData, roomData } = data(), event = catchSceneData.getExcellenceComeData(roomData.roomInfo?.MapId ?? 0);
    if (event) catchSceneData.updateExcellenceComeData({ ...event, RemainCount });
  }
  private onBoxOpened({ EventTableId, CatchPetPlayerId }: S2C_CatchedPet, name = CatchRoomMgr.getInstance().getPlayerInfo(CatchPetPlayerId)?.PlayerName): void {
    if (name) UIMgr.getInstance().showListTip(clientFormat('成功打开宝箱', name));
    data().roomData.removeEvent(EventTableId);
    this.scene.refreshBox();
  }
  private onPetCaught(push: S2C_CatchedPet, catcher: ReturnType<CatchRoomData['playerMap']['get']>): void {
    const { PetIndex, ThisScore, CatchScore, IsExcellencePet, RemainCount } = push, pet = data().roomData.petMap.get(PetIndex), { roomInfo } = data().roomData;
    const contest = roomInfo?.RoomType === CatchRoomType.捉宠pk;
    if (contest) data().catchPkData.updatePlayerScore(push.CatchPetPlayerId, CatchScore);
    if (!pet) return console.log('精灵已经不存在了');
    if (catcher) {
      data().roomData.defaultUI?.showOtherCatched(catcher.info, pet.uiPos, contest ? ThisScore : undefined);
      for (const ball of data().roomData.balls) if (ball.owner === catcher && ball.targetPet === pet) ball.dead = true;
    }
    if (IsExcellencePet !== 1 || RemainCount <= 0) this.scene.removePet(PetIndex);
  }

  S2C_KickCatchRoom(_: S2C_KickCatchRoom): void {
    console.log('捕捉时间到');
    if (data().roomData.roomInfo?.RoomType !== CatchRoomType.捉宠pk) {
      console.log('直接退出');
      UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('捕捉时间到'));
      return CatchRoomMgr.getInstance().onClickLeaveCatchRoom();
    }
    console.log('执行捉宠onleave');
    this.scene.onPause();
  }
}

/** Names of the messages that the scene passes on to `RoomMessageHandler`. */
export const roomMessageNames = [
  'S2C_SyncCatchRoomPlayerInfo', 'S2C_PlayerMoveInCatchRoom', 'S2C_SyncPlayerMoveInCatchRoom', 'S2C_SyncStartCatchPet', 'S2C_SyncUpdatePet', 'S2C_SyncCatchRandomEvent',
  'S2C_SyncUseCatchSkill', 'S2C_BallUpLevel', 'S2C_ShinyUpChange', 'S2C_CatchPet', 'S2C_CatchedPet', 'S2C_KickCatchRoom',
] as const satisfies readonly (keyof RoomMessageHandler)[];
