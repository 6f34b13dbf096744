import { catchRoom, data, guide } from '@/data/index.ts';
import { logoutCallbacks } from '@/framework/higher-layers.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { systemTimer } from '@/platform/timer.ts';
import { checkIsActive } from '../functions.ts';
import { featureHooks } from '../higher-layers.ts';
import { UI_切换场景加载 } from '../loading/scene-loading.ts';
import { findWindowClass, getWindow, isAnyPopupShown, isWindowShown } from '../windows/registry.ts';
import { pendingOpenings } from '../windows/window-files.ts';

/** Whether a window is open, even if it is hidden or its files are still loading. */
const isOpen = (name: string) => !!getWindow(name) || [...pendingOpenings.values()].some((window) => window.constructor === findWindowClass(name));

/** What can have the player's attention. */
const isBusyWith = {
  /** A scene loads, or the player is still on the login page. When the scene is entered, all windows close, also those that the player hasn't seen yet. */
  loading() {
    const { isLoading, enteredSceneKey } = SceneMgr.getInstance();
    return isLoading || enteredSceneKey === 'LoginScene' || checkIsActive(UI_切换场景加载);
  },
  /** The player is neither on the road nor in the city, or a full-screen window covers the city. */
  otherPlace: () => !featureHooks.canGuide(),
  /** The player isn't in the city, or a full-screen window covers it. */
  outsideCity: () => !isWindowShown('UI_主城_主界面'),
  catchRoom: () => catchRoom.isOpen(),
  /** A battle fills the screen, or is about to. */
  battle() {
    const { isBattleFighting, needsScreen } = data().battleData;
    // `UI_战斗切换` also covers the road while another land loads.
    return isWindowShown('UI_战斗_玩法') || needsScreen || (isBattleFighting && isWindowShown('UI_战斗切换'));
  },
  bossBanner: () => isWindowShown('UI_战斗_BOSS出现'),
  result: () => isOpen('UI_战斗_结算'),
  /** A guide, or the pop-up that announces its feature, which is also listed as `newFeature`. */
  guide: () => guide.isGuiding(),
  /** A guide has led the player elsewhere, such as to the bag. A pop-up would cover the guide's target, and the guide's mask would cover the pop-up. */
  guideElsewhere: () => guide.isGuiding() && !featureHooks.canGuide(),
  newFeature: () => isOpen('UI_通用_开启新功能'),
  newLevel: () => data().playerData.hasPendingLevelUp || isOpen('UI_通用_升级奖励'),
  rewards: () => isOpen('UI_通用_滚动获得物品'),
  newCertificate: () => isOpen('UI_特效_获得证书'),
  offlineEarnings: () => isOpen('UI_战斗_离线挂机奖励'),
  /** Offline earnings that the player hasn't claimed yet, even if they haven't been shown yet either. */
  unclaimedEarnings: () => !!data().hangupData.offlineFixReward,
  specialOffers: () => isOpen('UI_新特惠礼包_主界面'),
  gacha: () => isOpen('UI_扭蛋机_主界面'),
  /** A dialog, or the question whether to look at a met player. Both lie over most other windows. */
  question: () => isOpen('UI_弹框') || isOpen('UI_随机玩家连线'),
  metPlayer: () => isOpen('UI_战斗_事件_玩家'),
  /** Any window that closes with the scene, even if its files are still loading. */
  anyWindow: () => pendingOpenings.size > 0 || isAnyPopupShown(),
} satisfies Record<string, () => boolean>;

/**
 * Everything that opens by itself, the most important first, and what it waits for. To add something, add a row here, and begin the function that
 * opens it with `if (mustWait('name', thisFunction)) return;`.
 */
const waitsFor = {
  battle: ['loading'],
  rewards: ['loading', 'rewards', 'newCertificate'],
  returnToCatchRoom: ['loading', 'guide', 'battle'],
  newLevel: ['loading', 'guideElsewhere', 'battle', 'newFeature', 'newLevel', 'rewards', 'question'],
  offlineEarnings: ['otherPlace', 'guide', 'battle', 'newLevel', 'rewards', 'offlineEarnings', 'question'],
  /** The search for new features. They are announced when the player is also free for a guide. */
  newFeature: ['otherPlace', 'result', 'newLevel', 'offlineEarnings'],
  guide: ['otherPlace', 'guide', 'battle', 'bossBanner', 'newLevel', 'anyWindow'],
  specialOffers: ['loading', 'guide', 'battle', 'result', 'newLevel', 'rewards', 'unclaimedEarnings', 'gacha', 'question'],
  dailyGreeting: ['outsideCity', 'guide', 'newLevel', 'unclaimedEarnings', 'anyWindow'],
  metPlayer: ['loading', 'catchRoom', 'guide', 'battle', 'result', 'newLevel', 'rewards', 'unclaimedEarnings', 'specialOffers', 'question', 'metPlayer'],
} satisfies Record<string, readonly (keyof typeof isBusyWith)[]>;
export type Interruption = keyof typeof waitsFor;

const CHECK_INTERVAL_MS = 40;
/** What has to wait now. `wasFree`: whether the player was free for it at the last check. */
const waiting = new Map<Interruption, { retry(): void; wasFree: boolean }>();
logoutCallbacks.push(() => {
  waiting.clear();
  systemTimer.clear(waiting, retryWaiting);
});

const isBusy = (what: Interruption) => waitsFor[what].some((occupation) => isBusyWith[occupation]());

/**
 * Returns whether something that opens by itself has to wait, because something else has the player's attention. `retry` is called as soon as that is
 * over.
 */
export function mustWait(what: Interruption, retry: () => void): boolean {
  const busy = isBusy(what);
  if (busy) {
    if (!waiting.size) systemTimer.loop(CHECK_INTERVAL_MS, waiting, retryWaiting);
    waiting.set(what, { retry, wasFree: false });
  }
  return busy;
}

/** Calls back what the player is free for at two checks in a row: when one window leads to another, there is a frame with neither of them. */
function retryWaiting(): void {
  for (const what of Object.keys(waitsFor) as Interruption[]) {
    const entry = waiting.get(what), isFree = !!entry && !isBusy(what);
    if (isFree && entry.wasFree) {
      waiting.delete(what);
      entry.retry();
    } else if (entry) entry.wasFree = isFree;
  }
  if (!waiting.size) systemTimer.clear(waiting, retryWaiting);
}
