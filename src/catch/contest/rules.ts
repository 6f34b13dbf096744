/*
 * Shows a fixed set of balls with their counts and closes when the player taps the start button.
 */
import { Win } from '@/ui/index.ts';

const CONTEST_BALLS = [[201001, 100], [201002, 50], [201003, 30]] as const;

/** Explains the contest before the first throw. */
export class UI_捉宠_房间引导 extends Win('捉宠PK赛/捉宠_规则新') {
  override onAwake(): void {
    super.onAwake();
    this.HideCloseButton();
    this.ui.btn_start.onClick(this, this.closeWin);
    const cells = this.ui.rewards.children;
    // Balls are matched to cells by position, and a ball without a cell is skipped.
    CONTEST_BALLS.forEach(([ball, count], i) => cells[i]?.initByIdNum(ball, count));
  }
}
