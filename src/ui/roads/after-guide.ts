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

/** The earnings that the player reads, or has read. */
let told: object | null = null;

/** Pop-ups that come by themselves, one at a time, when nothing more important is on. Each answers whether it came. */
export const comingPopups = {
  /** The daily offers in their order. */
  actPop: null as { showNext(): boolean } | null,

  /** The player's new level with its rewards; during a fight it waits. */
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
    // Behind a new level this is asked again.
    if (data().playerData.rises || comingPopups.open升级界面()) return true;
    return !guide.isGuiding() && (comingPopups.open离线挂机奖励弹窗() || comingPopups.open推送礼包() || (isSeen('UI_主城_主界面') && !isPopupSeen() && comingPopups.showActPop()));
  },
  open离线挂机奖励弹窗(): boolean {
    const { offlineFixReward: reward } = data().hangupData;
    if (!reward || guide.isGuiding() || isOpen('UI_通用_开启新功能') || !findWindow(EARNINGS)) return false;
    // Fights go on behind it, and each asks again when it ends.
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
