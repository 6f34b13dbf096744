/*
 * Draws a skill button and runs its cooldown. `init` works out the seconds left from the server's
 * time, then either shows the button as ready or blocks taps while a tween counts down to that
 * same ready state.
 */
import type { LastUseCatchSkillTime } from '@proto';
import { GetCatchAuxiliarySkillTable } from '@/config/index.ts';
import { UiConst } from '@/config/UiConst.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { systemTimer } from '@/platform/timer.ts';
import { killTweens, tweenValues } from '@/platform/tween.ts';
import { parts, UIButton } from '@/platform/ui/index.ts';

export const getCatchSkillRow = (id: number) => GetCatchAuxiliarySkillTable().Get_auxSkillID(id)?.[0];

/** A skill of the catch room, with the seconds until it can be used again. */
export class VT_通用_技能图标 extends UIButton {
  private readonly ui = parts(this, '通用/通用_技能图标');

  init({ SkillId, LastUseTime }: LastUseCatchSkillTime): void {
    const row = getCatchSkillRow(SkillId);
    if (!row) return console.error('没有获取到该技能信息', SkillId);
    this.icon = UiConst.getCatchSkillUrl(SkillId);
    this.title = row.AuxSkillName;
    // Times are in milliseconds, the cooldown in seconds: with a cooldown of 30, used 12 seconds
    // ago, 18 are left and the mask starts at 18 / 30 = 0.6.
    const left = (LastUseTime + 1000 * row.AuxSkillCD - GameTimeMgr.getInstance().ServerTime) / 1000;
    // `init` can run again on a button that is still counting; the old tween would keep writing to
    // it.
    killTweens(this);
    if (left < 0) return this.showReady();
    this.touchable = false;
    this.ui.black.visible = left > 0;
    // The system's timer also counts the time for which the page is hidden.
    tweenValues(this, left, 0, left, ([seconds]) => {
      this.ui.black.fillAmount = seconds! / row.AuxSkillCD;
      // Rounded up, so the last fraction of a second still reads 1.
      this.ui.time.text = String(Math.ceil(seconds!));
    }).ease('linear').useClock(systemTimer).onEnd(() => this.showReady());
  }
  private showReady(): void {
    this.touchable = true;
    this.ui.black.visible = false;
    this.ui.time.text = '';
  }

  override dispose(): void {
    killTweens(this);
    super.dispose();
  }
}
