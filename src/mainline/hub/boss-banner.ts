import { data } from '@/data/index.ts';
import { LayerName } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { gameTimer, updateTimer } from '@/platform/timer.ts';
import { BaseUI, closeUI, closeWindow, getWindow, Win } from '@/ui/index.ts';

const EFFECT_DURATION_MS = 2000;

/** Announces the level's boss. Closes when the battle is shown or the boss fight is cancelled. */
export class UI_战斗_BOSS出现 extends Win('战斗/战斗_BOSS出现', BaseUI) {
  override layerName = LayerName.PopUp;

  override onAwake(): void {
    CopyrightMgr.getInstance().uiCopyright(this.view);
    this.view!.touchable = false;
    for (const window of ['UI_战斗切换', 'UI_我的阵容协战', 'UI_道馆_选择阵营']) closeWindow(window);
  }
  override onShow(): void {
    const { hideEffect } = this.ui.ctrl;
    hideEffect.setPage(false);
    gameTimer.once(EFFECT_DURATION_MS, this, () => hideEffect.setPage(true));
    updateTimer.frameLoop(1, this, this.closeIfOver);
  }
  private closeIfOver(): void {
    // The battle is shown now, or it won't begin, for example because the connection was lost.
    if (getWindow('UI_战斗_玩法')?.view?.visible || !data().hangupData.isCurrentWannaBeatNpcIsBoss()) closeUI(UI_战斗_BOSS出现);
  }
}
