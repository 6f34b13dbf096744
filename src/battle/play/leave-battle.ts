import type { BattleRoundRecord } from '@proto';
import { creatRewardItem } from '@/config/queries/items.ts';
import { getBossRewards } from '@/config/queries/mainline.ts';
import { battleStage, BattleType, data, idlePlay } from '@/data/index.ts';
import { gameTimer, systemTimer } from '@/platform/timer.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { closeWindow, findWindowClass, getWindow, isWindowShown } from '@/ui/windows/registry.ts';
import { closeFight, showBattle, restoreAfterBattle } from '@/ui/navigation/fight.ts';
import { openWindow } from '@/ui/navigation/navigate.ts';

const HUD_WINDOW = 'UI_战斗_玩法';
const RESULT_WINDOW = 'UI_战斗_结算';
const isBattleShown = () => [HUD_WINDOW, 'UI_战斗切换'].some(isWindowShown);

/** Shows the result of a battle, then leaves the battle. Battles in the background end without a result window. */
export function OnBattleEndFromRecord(record: BattleRoundRecord | null): void {
  const { type } = data().battleData;
  gameTimer.scale = 1;
  const leave = () => leaveBattle(type!, record, true);
  if (!record || type === BattleType.主线战斗 || !getWindow(HUD_WINDOW)?.view?.visible || !findWindowClass(RESULT_WINDOW)) return leave();
  const { playerData, hangupData } = data(), won = record.WinnerPlayerId === playerData.id;
  const isPass = won && type === BattleType.主线BOSS战斗 && !record.RewardList.length;
  // After a reconnect during the last round, the server's record is already one level further, and no boss is challenged in it.
  const level = hangupData.currentBeatBossLevelId || hangupData.currentHangupLevelId;
  const rewards = isPass ? getBossRewards(level).map(({ id, num }) => creatRewardItem(id, num)) : record.RewardList;
  openWindow(RESULT_WINDOW, type!, won, rewards, record, leave);
}

export function leaveBattle(type: BattleType, record: BattleRoundRecord | null, resume: boolean): void {
  // A background battle may end while another scene loads: the loading window then has to stay.
  const wasShown = isBattleShown();
  closeWindow(HUD_WINDOW);
  if (wasShown) closeWindow('UI_切换场景加载');
  gameTimer.scale = 1;
  if (idlePlay.exitBattle(type, record, resume)) return;
  restoreAfterBattle();
  closeFight(type, resume);
  // The player may have accepted a duel while the result was open.
  showPendingBattle();
}

/** Shows a battle that has begun in the meantime. */
export function showPendingBattle(): void {
  if (data().battleData.needsScreen) showBattle();
}

/** Called when another scene opens during a battle, for example because a contest begins. The battle waits until the player is back in the city. */
export function suspendBattle(): void {
  const { battleData } = data(), result = getWindow(RESULT_WINDOW);
  // If the result window is open, leave that battle first: this may start the next battle of its series.
  if (result?.callback) result.btn_confirm.click();
  if (!battleData.isBattleFighting || !isBattleShown()) return;
  battleData.isOffScreen = true;
  // The boss fights of auto-fight would go on in the background, but this battle has to be shown in the city.
  battleData.isEnterAutoFightBOSS = false;
  if (!idlePlay.isHere()) {
    closeWindow(HUD_WINDOW);
    restoreAfterBattle();
    battleStage.Dispose(false);
  }
  // Called later, when the loading window is open: the tip then waits until the new scene is there.
  systemTimer.callLater(suspendBattle, () => UIMgr.getInstance().showListTip('要去别的地方了，这场战斗回来接着打'));
}
