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
import type { Hit } from './ball-pass.ts';
import { successWindows } from './success.ts';
import { report } from './throws.ts';

const popups = () => UIMgr.getInstance();

/** Handles the results of the player's own throws. The scene owns all timers, so they end with it. */
export class Outcomes {
  /** Hits that the server hasn't answered yet. Key: `BallIndex`. */
  private readonly reported = new Map<number, Hit>();

  constructor(private readonly scene: object, private readonly refreshBox: () => void) {}

  report = (hit: Hit): void => {
    this.reported.set(hit.BallIndex!, hit);
    report(hit);
  };

  onS2C_CatchSomething(answer: S2C_CatchPet): void {
    const hit = this.reported.get(answer.BallIndex);
    // The ball has hit the ground, or the server has answered twice.
    if (!hit) return console.log('砸中地面...........');
    this.reported.delete(answer.BallIndex);
    if (answer.Code !== ErrorCode.Sucess) popups().showErrorCode(answer.Code);
    const won = answer.Code === ErrorCode.Sucess && answer.IsSucc === 1;
    const ball = data().roomData.balls.find((b) => b.ballIndex === answer.BallIndex) ?? null;
    const tell = () => (hit.PetIndex === -2 ? this.onS2C_CatchBox(answer, won, hit) : this.onS2C_CatchPetTest(answer, won, hit.BallId!, ball));
    // The catch counts even if its ball has been removed meanwhile.
    if (!ball) return won ? tell() : undefined;
    ball.isCatch = won;
    if (!won) ball.targetPet?.escape();
    ball.doCatchResult(tell);
  }

  private onS2C_CatchBox({ Reward }: S2C_CatchPet, won: boolean, { EventTableId }: Hit): void {
    if (!won) return popups().showListTip('打开箱子失败,再试一次吧');
    data().roomData.removeEvent(EventTableId!);
    this.refreshBox();
    popups().showRewardItemsPopup(Reward);
  }

  private onS2C_CatchPetTest(answer: S2C_CatchPet, won: boolean, kind: number, ball: CatchBall | null): void {
    if (won) return this.caught(answer, kind, ball);
    console.log('捕捉失败,', answer.PetIndex, answer.BallIndex);
    if (answer.IsExcellencePet === 1 && kind === ItemId.精灵球) popups().showListTip(ConfigHelper.getClientTip('无效'));
  }

  private caught({ PetIndex, PetId, IsExcellencePet, Reward, ThisScore }: S2C_CatchPet, kind: number, ball: CatchBall | null): void {
    const special = IsExcellencePet === 1;
    ListenerMgr.inst.event(GameEventType.CatchRoom_success, false);
    data().noteCatch(PetId, kind);
    const pet = data().roomData.petMap.get(PetIndex);
    const tip = pet?.uiPos;
    const at = (ball?.position ?? pet?.position ?? new Vector3()).clone();
    if (pet) at.y = pet.position.y;
    const above = at.clone().setY(at.y + 1);
    AudioMgr.inst.playSound(UrlConst.Audio_精灵球正在吸收精灵);
    pet?.onCatch(above);
    let opened: Effect | null = null;
    this.after(250, () => roomEffects.playBallEffect(kind, at, (effect) => {
      opened = effect.playAni('jinglingqiu_kai');
      this.after(250, () => effect.playAni('jinglingqiu_guan'));
    }));
    if (special) this.after(2400, () => roomEffects.playPrefabEffect('jinglingqiu_tx_001', above));
    if (data().roomData.roomInfo?.RoomType === CatchRoomType.捉宠pk) {
      this.score(ThisScore, tip);
      return this.after(2500, () => opened?.stop());
    }
    this.after(special ? 3000 : 2500, () => {
      const over = () => ListenerMgr.inst.event(GameEventType.CatchRoom_success, true);
      if (special && Reward.length) popups().showRewardItemsPopup(Reward, over);
      else successWindows.add(PetId);
      opened?.stop();
    });
  }
  private score(points: number, tip: { x: number; y: number } | undefined): void {
    const { me, defaultUI } = data().roomData;
    if (!me) return;
    if (tip) defaultUI?.showOtherCatched(me, tip, points);
    data().catchPkData.updatePlayerScore(me.PlayerId, points + me.CatchScore);
  }

  private after(ms: number, run: () => void): void {
    gameTimer.once(ms, this.scene, run);
  }
}
