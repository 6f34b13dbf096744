import type { BattleRoundRecord } from '@proto';
import { creatRewardItem } from '@/config/queries/items.ts';
import { getPassReward } from '@/config/queries/mainline.ts';
import { battleStage, BattleType, data, idlePlay } from '@/data/index.ts';
import { gameTimer, systemTimer } from '@/platform/timer.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { closeWindow, findWindow, getWindow, isWindowSeen } from '@/ui/windows/registry.ts';
import { endFight, showBattle, uncover } from '@/ui/roads/fight.ts';
import { openWindow } from '@/ui/roads/road.ts';

const HUD = 'UI_战斗_玩法';
const RESULT = 'UI_战斗_结算';
const isShown = () => [HUD, 'UI_战斗切换'].some(isWindowSeen);

/** Shows the result of a battle, then leaves the battle. Battles in the background end without a result window. */
export function OnBattleEndFromRecord(record: BattleRoundRecord | null): void {
  const { type } = data().battleData;
  gameTimer.scale = 1;
  const leave = () => leaveBattle(type!, record, true);
  if (!record || type === BattleType.主线战斗 || !getWindow(HUD)?.view?.visible || !findWindow(RESULT)) return leave();
  const { playerData, hangupData } = data(), won = record.WinnerPlayerId === playerData.id;
  const isPass = won && type === BattleType.主线BOSS战斗 && !record.RewardList.length;
  const rewards = isPass ? getPassReward(hangupData.currentBeatBossLevelId).map(({ id, num }) => creatRewardItem(id, num)) : record.RewardList;
  openWindow(RESULT, type!, won, rewards, record, leave);
}

export function leaveBattle(type: BattleType, record: BattleRoundRecord | null, resume: boolean): void {
  // A background battle may end while another scene loads: the loading window then has to stay.
  const wasShown = isShown();
  closeWindow(HUD);
  if (wasShown) closeWindow('UI_切换场景加载');
  gameTimer.scale = 1;
  if (idlePlay.exitBattle(type, record, resume)) return;
  uncover();
  endFight(type, resume);
  // The player may have accepted a duel while the result was open.
  showWaiting();
}

/** Shows a battle that has begun in the meantime. Main-line fights and the boss fights of auto-fight stay in the background. */
export function showWaiting(): void {
  const { isBattleFighting, isEnterAutoFightBOSS, type } = data().battleData;
  if (isBattleFighting && !isEnterAutoFightBOSS && type !== BattleType.主线战斗) showBattle();
}

/** Called when another scene opens during a battle, for example because a contest begins. The battle waits until the player is back in the city. */
export function putAside(): void {
  const { battleData } = data(), result = getWindow(RESULT);
  // If the result window is open, leave that battle first: this may start the next battle of its series.
  if (result?.callback) result.btn_confirm.click();
  if (!battleData.isBattleFighting || !isShown()) return;
  battleData.isAside = true;
  // `showWaiting` ignores the boss fights of auto-fight, but this battle has to be shown in the city.
  battleData.isEnterAutoFightBOSS = false;
  if (!idlePlay.isHere()) {
    closeWindow(HUD);
    uncover();
    battleStage.Dispose(false);
  }
  // Called later, when the loading window is open: the tip then waits until the new scene is there.
  systemTimer.callLater(putAside, () => UIMgr.getInstance().showListTip('要去别的地方了，这场战斗回来接着打'));
}
