import { data, idlePlay } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { showUI } from '../functions.ts';
import { closeWindow, findWindowClass } from '../windows/registry.ts';
import { UIMgr } from '../UIMgr.ts';
import { featureHooks } from '../higher-layers.ts';
import { mustWait } from './interruptions.ts';
import { openWindow } from './navigate.ts';

const LEVEL_UP_WINDOW = 'UI_通用_升级奖励', EARNINGS_WINDOW = 'UI_战斗_离线挂机奖励';

const openNextPopup = () => void autoPopups.openPopupWindowEndOfGuide();
/** Unlike the other pop-ups, a new level is announced wherever the player is. */
const announceLevel = () => void autoPopups.open升级界面();

/** Pop-ups that open by themselves, one at a time, while nothing more important is shown. A function that has opened its pop-up returns true. */
export const autoPopups = {
  /** Shows the daily offers one after the other. Set by `src/activity/`. */
  actPop: null as { showNext(): boolean } | null,

  /** Shows the player's new level with its rewards. */
  open升级界面(level?: number, force = false): boolean {
    const { playerData } = data();
    const reached = level ?? playerData.Lv;
    if (playerData.preLv >= reached) return false;
    const type = findWindowClass(LEVEL_UP_WINDOW);
    if (!type || (!force && mustWait('newLevel', announceLevel))) {
      playerData.tempLv = reached;
      return false;
    }
    showUI(type, 0, reached, playerData.preLv);
    // Waits for the end of this window, because a change of scene may close it before the player sees it.
    mustWait('newLevel', announceLevel);
    return true;
  },
  close升级界面: () => closeWindow(LEVEL_UP_WINDOW),

  /** Opens the next pop-up that is due. Called at the end of a guide, but also after a fight, a reward list or another pop-up. */
  openPopupWindowEndOfGuide(): boolean {
    if (!featureHooks.canGuide()) return false;
    return autoPopups.open升级界面() || autoPopups.open离线挂机奖励弹窗() || autoPopups.open推送礼包();
  },
  open离线挂机奖励弹窗(): boolean {
    if (!data().hangupData.offlineFixReward || mustWait('offlineEarnings', openNextPopup) || !findWindowClass(EARNINGS_WINDOW)) return false;
    idlePlay.stopEncounters();
    openWindow(EARNINGS_WINDOW);
    return true;
  },
  open推送礼包(): boolean {
    if (!data().pushGiftData.hasNewData || mustWait('specialOffers', openNextPopup) || !findWindowClass('UI_新特惠礼包_主界面')) return false;
    openWindow('UI_新特惠礼包_主界面');
    return true;
  },
  showActPop(): boolean {
    const { actPop } = UIMgr.getInstance();
    return !!actPop && !CopyrightMgr.getInstance().isCopyright && actPop.showNext();
  },
};
