import { BattleType, data } from '@/data/index.ts';
import { LayerName } from '@/framework/constants.ts';
import { ItemId } from '@/framework/ids.ts';
import { systemTimer } from '@/platform/timer.ts';
import type { Controller, UIButton } from '@/platform/ui/index.ts';
import { BaseUI, closeUI, getWindow, isWindowShown, UIMgr, Win } from '@/ui/index.ts';

const PRESS_INTERVAL_MS = 1200, START_DELAY_MS = 500;
export const GYM_BATTLE_TYPES: readonly unknown[] = [BattleType.道馆挑战, BattleType.道馆训练];
/** Error codes for missing items are this number minus the item's id. */
const MISSING_ITEM_ERROR_BASE = -100;

interface LineUpWindow extends BaseUI {
  ctrl_ready: Controller;
  btn_allup: UIButton;
  btn_fight: UIButton;
}
/** `LINE_UP_WINDOWS`: line-up windows, and the tickets that their fights cost. `GYM_WINDOWS`: gym windows, and their buttons that open a line-up. */
const LINE_UP_WINDOWS = [['UI_我的阵容道馆挑战', ItemId.道馆挑战券], ['UI_我的阵容道馆训练', ItemId.道馆训练券]] as const;
const GYM_WINDOWS = [['UI_阵营_敌方', 'btn_fight'], ['UI_阵营_己方', 'btn_train'], ['UI_阵营_NPC', 'btn_fight']] as const;
const canPress = (button: UIButton) => button.visible && button.touchable && !button.grayed;

/** Auto-fight for a gym: presses the next button for the player again and again, until a fight is lost or no gym window is open any more. */
export class UI_道馆_自动 extends Win('道馆/道馆自动状态', BaseUI) {
  override layerName = LayerName.Loading;
  isStop = false;

  override onAwake(): void {
    this.ui.close.onClick(this, this.onCancel);
    systemTimer.loop(PRESS_INTERVAL_MS, this, this.tick);
  }
  onCancel(): void {
    systemTimer.clearAll(this);
    this.isStop = true;
    data().gymData.autoGymId = 0;
    for (const [name] of LINE_UP_WINDOWS) {
      const box = getWindow(name)?.ui.btn_autogym;
      if (box) box.selected = false;
    }
    closeUI(UI_道馆_自动);
  }

  private tick(): void {
    if (!data().gymData.autoGymId) return this.onCancel();
    // While the game waits for the server or loads the fight, players can't tap either. Pressing on would request the next fight before this one begins.
    if (['UI_等待菊花', 'UI_战斗切换'].some(isWindowShown)) return;
    if (isWindowShown('UI_战斗_玩法')) return this.pressBattleButton();
    const levelUpWindow = getWindow('UI_通用_升级奖励');
    if (levelUpWindow) return levelUpWindow.ui.confirm.click();
    for (const [name, ticket] of LINE_UP_WINDOWS) if (isWindowShown(name)) return this.startNextFight(name, ticket);
    const gymWindow = GYM_WINDOWS.find(([name]) => isWindowShown(name));
    if (!gymWindow) return this.onCancel();
    const button = (getWindow(gymWindow[0]) as unknown as Record<string, UIButton>)[gymWindow[1]]!;
    if (canPress(button)) button.click();
  }
  private pressBattleButton(): void {
    const { battleData } = data(), result = getWindow('UI_战斗_结算');
    if (result) return result.ctrl_win.selectedPage === 'true' ? result.btn_confirm.click() : this.onCancel();
    const hasDefeatedPet = [...battleData.team1Pets, ...battleData.team2Pets].some((pet) => pet.isDead);
    if (battleData.isBattleFighting && !battleData.Pause && GYM_BATTLE_TYPES.includes(battleData.type) && hasDefeatedPet) getWindow('UI_战斗_玩法')!.ui.btn_break.click();
  }
  private startNextFight(name: string, ticket: number): void {
    const team = () => getWindow(name) as LineUpWindow | null, isReady = () => team()?.ctrl_ready.selectedPage === 'true';
    if (!isReady()) team()!.btn_allup.click();
    if (!data().bagData.getItemAmount(ticket)) {
      UIMgr.getInstance().showErrorCode(MISSING_ITEM_ERROR_BASE - ticket);
      return this.onCancel();
    }
    if (!isReady()) return this.onCancel();
    systemTimer.once(START_DELAY_MS, this, () => team()?.btn_fight.click());
  }
}
