import { data, guide, idlePlay } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { showUI } from '../functions.ts';
import { closeWindow, findWindow, getWindow, isPopupSeen, isWindowSeen } from '../windows/registry.ts';
import { UIMgr } from '../UIMgr.ts';
import { ends } from '../above.ts';
import { openWindow } from './road.ts';

const LEVEL_UP = 'UI_通用_升级奖励', EARNINGS = 'UI_战斗_离线挂机奖励';
const isOpen = (...windows: string[]) => windows.some(getWindow);
const isSeen = (...windows: string[]) => windows.some(isWindowSeen);

/** The offline earnings that the player has been shown already. */
let told: object | null = null;

/** Pop-ups that open by themselves, one at a time, while nothing more important is shown. Each function returns whether its pop-up is open. */
export const comingPopups = {
  /** Shows the daily offers one after the other. The activities register it. */
  actPop: null as { showNext(): boolean } | null,

  /** Shows the player's new level with its rewards. During a fight it waits. */
  open升级界面(level?: number, force = false): boolean {
    const { playerData } = data();
    const reached = level ?? playerData.Lv;
    if (playerData.preLv >= reached) return false;
    const type = findWindow(LEVEL_UP);
    if (!type || (!force && isSeen('UI_战斗_玩法', LEVEL_UP, 'UI_通用_滚动获得物品', 'UI_通用_开启新功能'))) {
      playerData.tempLv = reached;
      return false;
    }
    showUI(type, 0, reached, playerData.preLv);
    return true;
  },
  close升级界面: () => closeWindow(LEVEL_UP),

  openPopupWindowEndOfGuide(): boolean {
    if (!ends.canGuide()) return false;
    // The window of the new level calls this function again when it closes.
    if (data().playerData.rises || comingPopups.open升级界面()) return true;
    return !guide.isGuiding() && (comingPopups.open离线挂机奖励弹窗() || comingPopups.open推送礼包() || (isSeen('UI_主城_主界面') && !isPopupSeen() && comingPopups.showActPop()));
  },
  open离线挂机奖励弹窗(): boolean {
    const { offlineFixReward: reward } = data().hangupData;
    if (!reward || guide.isGuiding() || isOpen('UI_通用_开启新功能') || !findWindow(EARNINGS)) return false;
    // Fights go on behind the open window, and this function is called after each of them.
    if (reward === told && isOpen(EARNINGS)) return true;
    told = reward;
    idlePlay.stopEncounters();
    openWindow(EARNINGS);
    return true;
  },
  open推送礼包(): boolean {
    if (!data().pushGiftData.hasNewData || guide.isGuiding() || !findWindow('UI_新特惠礼包_主界面')) return false;
    if (isOpen('UI_战斗_结算', LEVEL_UP, 'UI_通用_开启新功能', 'UI_扭蛋机_主界面')) return false;
    openWindow('UI_新特惠礼包_主界面');
    return true;
  },
  showActPop(): boolean {
    const { actPop } = UIMgr.getInstance();
    return !!actPop && !CopyrightMgr.getInstance().isCopyright && !guide.isGuiding() && actPop.showNext();
  },
};
