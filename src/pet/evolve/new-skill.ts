/*
 * Shows newly learned skills one at a time in a single window. The exported function opens the
 * window for the first skill and passes a callback that starts the rest of the list. Closing the
 * window runs that callback instead, so it really closes once no skill is left.
 */
import { getSKillInfo } from '@/config/queries/pets/skills.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { gameTimer } from '@/platform/timer.ts';
import { BaseWin02, closeUI, showUI, showUIWithQueueAsync, UIQueueName, Win } from '@/ui/index.ts';

const CLOSE_DELAY_MS = 700;

/** Shows a skill that a pet has just learned. */
export class UI_精灵_开启新技能 extends Win('背包/背包_精灵_解锁技能', BaseWin02, { loader: UrlConst.BigPic_新技能 }) {
  private onClosed: (() => void) | null = null;

  override onShow(skill: number, onClosed: (() => void) | null = null): void {
    const { ui } = this;
    this.onClosed = onClosed;
    ui.label_skill.init(skill);
    ui.desc.text = getSKillInfo(skill)?.skillDesc ?? '';
    ui.tween.visible = false;
    ui.party.play({ title: ui.loader, sound: UrlConst.Audio_精灵升星 });
    gameTimer.once(CLOSE_DELAY_MS, this, () => (ui.tween.visible = true));
  }
  override closeWin(): void {
    if (!this.ui.tween.visible) return;
    const { onClosed } = this;
    // Cleared before the call, because the callback may show this window again and store the next
    // callback here.
    this.onClosed = null;
    if (onClosed) onClosed();
    else super.closeWin();
  }
}

/** Shows the skills one after the other, and closes the window after the last one. */
export function showNewSkills(skills: readonly number[], inQueue: boolean): void {
  const [skill, ...more] = skills;
  // For [5, 8] the window shows 5, then 8, then closes.
  if (!skill) return closeUI(UI_精灵_开启新技能);
  const next = () => showNewSkills(more, inQueue);
  if (inQueue) showUIWithQueueAsync(UI_精灵_开启新技能, UIQueueName.背包_精灵培养, skill, next);
  else showUI(UI_精灵_开启新技能, skill, next);
}
