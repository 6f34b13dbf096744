import { Vector3 } from 'three';
import { CatchRoomType, data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ItemId } from '@/framework/ids.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { gameTimer } from '@/platform/timer.ts';
import type { Effect } from '@/ui/figures/index.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import type { S2C_CatchPet } from '@proto';
import type { CatchBall } from './ball.ts';
import { roomEffects } from './effects.ts';
import type { Hit } from './ball-physics.ts';
import { successQueue } from './success.ts';
import { HIT_GIFT_BOX, sendHit } from './throws.ts';

const getUIMgr = () => UIMgr.getInstance();

/** Hits that the server hasn't answered yet. Key: `BallIndex`. */
const pendingHits = new Map<number, Hit>();

/** Records what one of the player's balls has caught, even if the player has left the room before the answer. */
export function recordCatch({ Code, IsSucc, BallIndex, PetId }: S2C_CatchPet): void {
  const hit = pendingHits.get(BallIndex);
  if (Code === ErrorCode.Sucess && IsSucc === 1 && hit && hit.PetIndex !== HIT_GIFT_BOX) data().recordCatch(PetId, hit.BallId!);
}

/** Handles the results of the player's own throws. The scene owns all timers, so they end with it. */
export class ThrowOutcomes {
  constructor(private readonly scene: object, private readonly refreshBox: () => void) {}

  reportHit = (hit: Hit): void => {
    pendingHits.set(hit.BallIndex!, hit);
    sendHit(hit);
  };

  onS2C_CatchSomething(answer: S2C_CatchPet): void {
    // Answers with an error code may lack `BallIndex`.
    if (answer.Code !== ErrorCode.Sucess) getUIMgr().showErrorCode(answer.Code);
    const hit = pendingHits.get(answer.BallIndex);
    // No hit is pending if the ball has hit the ground, or if the server has answered twice.
    if (!hit) return console.log('砸中地面...........');
    pendingHits.delete(answer.BallIndex);
    const won = answer.Code === ErrorCode.Sucess && answer.IsSucc === 1;
    const ball = data().roomData.balls.find((b) => b.ballIndex === answer.BallIndex) ?? null;
    const showResult = () => (hit.PetIndex === HIT_GIFT_BOX ? this.onS2C_CatchBox(answer, won, hit) : this.onS2C_CatchPetTest(answer, won, hit.BallId!, ball));
    // The catch counts even if its ball has been removed meanwhile.
    if (!ball) return won ? showResult() : undefined;
    ball.isCatch = won;
    if (!won) ball.targetPet?.showEscape();
    // After an error the player has already seen the reason.
    ball.doCatchResult(answer.Code === ErrorCode.Sucess ? showResult : null);
  }

  private onS2C_CatchBox({ Reward }: S2C_CatchPet, won: boolean, { EventTableId }: Hit): void {
    if (!won) return getUIMgr().showListTip('打开箱子失败,再试一次吧');
    data().roomData.removeEvent(EventTableId!);
    this.refreshBox();
    getUIMgr().showRewardItemsPopup(Reward);
  }

  private onS2C_CatchPetTest(answer: S2C_CatchPet, won: boolean, kind: number, ball: CatchBall | null): void {
    if (won) return this.onCaught(answer, kind, ball);
    console.log('捕捉失败,', answer.PetIndex, answer.BallIndex);
    if (answer.IsExcellencePet === 1 && kind === ItemId.精灵球) getUIMgr().showListTip(ConfigHelper.getClientTip('无效'));
  }

  private onCaught({ PetIndex, PetId, IsExcellencePet, Reward, ThisScore }: S2C_CatchPet, kind: number, ball: CatchBall | null): void {
    const special = IsExcellencePet === 1;
    ListenerMgr.inst.event(GameEventType.CatchRoom_success, false);
    const pet = data().roomData.petMap.get(PetIndex);
    const tip = pet?.uiPos;
    const at = (ball?.position ?? pet?.position ?? new Vector3()).clone();
    if (pet) at.y = pet.position.y;
    const above = at.clone().setY(at.y + 1);
    AudioMgr.inst.playSound(UrlConst.Audio_精灵球正在吸收精灵);
    pet?.onCatch(above);
    let opened: Effect | null = null;
    this.runAfter(250, () => roomEffects.playBallEffect(kind, at, (effect) => {
      opened = effect.playAni('jinglingqiu_kai');
      this.runAfter(250, () => effect.playAni('jinglingqiu_guan'));
    }));
    if (special) this.runAfter(2400, () => roomEffects.playPrefabEffect('jinglingqiu_tx_001', above));
    if (data().roomData.roomInfo?.RoomType === CatchRoomType.捉宠pk) {
      this.addContestScore(ThisScore, tip);
      return this.runAfter(2500, () => opened?.stop());
    }
    this.runAfter(special ? 3000 : 2500, () => {
      const over = () => ListenerMgr.inst.event(GameEventType.CatchRoom_success, true);
      if (special && Reward.length) getUIMgr().showRewardItemsPopup(Reward, over);
      else successQueue.add(PetId);
      opened?.stop();
    });
  }
  private addContestScore(points: number, tip: { x: number; y: number } | undefined): void {
    const { me, defaultUI } = data().roomData;
    if (!me) return;
    if (tip) defaultUI?.showOtherCatched(me, tip, points);
    data().catchPkData.updatePlayerScore(me.PlayerId, points + me.CatchScore);
  }

  private runAfter(ms: number, run: () => void): void {
    gameTimer.once(ms, this.scene, run);
  }
}
