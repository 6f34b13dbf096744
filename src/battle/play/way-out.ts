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

/** Shows the result of a battle, then brings the player back. What was fought unseen ends unseen. */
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
  // A fight that nobody sees may end while another scene loads.
  const wasShown = isShown();
  closeWindow(HUD);
  if (wasShown) closeWindow('UI_切换场景加载');
  gameTimer.scale = 1;
  if (idlePlay.exitBattle(type, record, resume)) return;
  uncover();
  endFight(type, resume);
  // A duel may have been accepted on the result's page.
  showWaiting();
}

/** Shows a battle that was made ready meanwhile. The main line's own fights may go on unseen. */
export function showWaiting(): void {
  const { isBattleFighting, isEnterAutoFightBOSS, type } = data().battleData;
  if (isBattleFighting && !isEnterAutoFightBOSS && type !== BattleType.主线战斗) showBattle();
}

/** Another scene begins under a battle: a contest does when its players are there. The battle waits until the player is back in the city. */
export function putAside(): void {
  const { battleData } = data(), result = getWindow(RESULT);
  // One that has ended is left first: the next of a series may follow it.
  if (result?.callback) result.btn_confirm.click();
  if (!battleData.isBattleFighting || !isShown()) return;
  battleData.isAside = true;
  // The automatic pass shows its bosses on the road only.
  battleData.isEnterAutoFightBOSS = false;
  if (!idlePlay.isHere()) {
    closeWindow(HUD);
    uncover();
    battleStage.Dispose(false);
  }
  // Read behind the loading picture, which is there in a moment.
  systemTimer.callLater(putAside, () => UIMgr.getInstance().showListTip('要去别的地方了，这场战斗回来接着打'));
}
