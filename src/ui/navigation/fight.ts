import type { BattleInitTeam, BattleRoundRecord, MessageType } from '@proto';
import { battleStage, BattleType, catchRoom, data, idlePlay } from '@/data/index.ts';
import { LayerName } from '@/framework/constants.ts';
import { GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { logoutCallbacks } from '@/framework/higher-layers.ts';
import { ask, type AskOptions } from '@/net/ask.ts';
import { getUIByComponentName } from '../functions.ts';
import { UIMgr } from '../UIMgr.ts';
import type { BaseUI } from '../windows/base-ui.ts';
import { coverScene, uncoverScene } from '../scenes/cover-scene.ts';
import { type WindowArgs, getFramedPopups, isWindowShown } from '../windows/registry.ts';
import { pendingOpenings, uiList } from '../windows/window-files.ts';
import { mustWait } from './interruptions.ts';
import { isInScene, openWindow } from './navigate.ts';

interface Challenge<A> {
  /** The message that asks the server for the fight. Its answer contains the teams. */
  request: object;
  answer: MessageType<A & object>;
  /**
   * Called when the server has granted the fight, before the fight is shown. If the page was reloaded and the server restores the fight,
   * this callback is skipped.
   */
  onGranted?(answer: A): void;
  askOptions?: AskOptions;
}

/**
 * Key: battle type; value: called after a fight of that type, to begin the next one of a series or to update a window.
 * The callback also runs after fights that the server has restored, and after fights that were interrupted by a contest and finished later.
 */
export const afterFightHandlers: Partial<Record<BattleType, () => void>> = {};

/** Starts a fight of any kind: requests it from the server, shows it, and afterwards returns to the scene and the windows that were open. */
export function startFight<A extends { Code: number; TeamList: BattleInitTeam[] }>(type: BattleType, challenge: Challenge<A>): void {
  const { request, answer, onGranted, askOptions } = challenge;
  // `battleData` owns the request, because the window that sends it may close before the answer arrives.
  ask<A>(data().battleData, request, answer, (granted) => {
    onGranted?.(granted);
    showFight(type, granted.TeamList);
  }, askOptions);
}

/** Shows a fight whose teams are known already; a replay also has its rounds. Returns false if no fight can be made of the teams. */
export function showFight(type: BattleType, teams: readonly BattleInitTeam[], records?: readonly BattleRoundRecord[]): boolean {
  if (!data().battleData.Init(type, teams, records)) {
    UIMgr.getInstance().showListTip('初始化战斗失败');
    return false;
  }
  ListenerMgr.inst.event(GameEventType.HangupCancelEnterBattle);
  showBattle();
  return true;
}

/** Layers whose windows a battle covers. Tips, guides and the sparkle of a tap lie above battles. */
const COVERED_LAYERS: readonly LayerName[] = [LayerName.Scene3D, LayerName.Normal, LayerName.Fixed, LayerName.PopUp];
let coveredWindows: BaseUI[] = [];

/** Hides the open windows for a battle, except the one whose key is `exceptKey`. Returns them for `restoreWindows`. */
export function hideWindows(exceptKey?: string): BaseUI[] {
  const windows = uiList.filter(({ view, layerName, tag }) => view?.visible && COVERED_LAYERS.includes(layerName) && tag?.key !== exceptKey);
  for (const window of windows) window.view!.visible = false;
  for (const { comName, layerName } of pendingOpenings.values()) if (COVERED_LAYERS.includes(layerName)) loadingWindows.add(comName);
  if (loadingWindows.size) ListenerMgr.inst.on(ListenerType.ShowUICompelect, loadingWindows, hideLoadedWindow);
  return windows;
}
/** Windows that have opened during a battle and are hidden until its end. */
const deferredWindows: BaseUI[] = [];
/** Components of the windows whose files were still loading when the battle began. These windows open hidden. */
const loadingWindows = new Set<string>();
function hideLoadedWindow(component: string): void {
  const window = loadingWindows.delete(component) && getUIByComponentName(component);
  if (!window) return;
  window.view!.visible = false;
  deferredWindows.push(window);
}
/** Hides a window that opens during a battle until the battle is over, because window and battle would show through each other. Returns false if there is no battle. */
export function hideDuringBattle(window: BaseUI): boolean {
  // `coveredWindows` also tells of a battle that is still loading.
  if (!coveredWindows.length && !isWindowShown('UI_战斗_玩法')) return false;
  window.view!.visible = false;
  deferredWindows.push(window);
  return true;
}
/** Shows hidden windows again, except those that were closed meanwhile. */
export function restoreWindows(windows: readonly BaseUI[]): void {
  loadingWindows.clear();
  ListenerMgr.inst.offAllCaller(loadingWindows);
  for (const window of [...windows, ...deferredWindows.splice(0)]) if (uiList.includes(window) && window.view) window.view.visible = true;
}

/**
 * Shows the battle that `battleData` holds: in the idle scene, or in place of whatever the player sees.
 * In a catch room, the battle waits until the player is back in the city, and while a scene loads, until it is entered.
 */
export function showBattle(): void {
  if (coveredWindows.length || catchRoom.isOpen() || idlePlay.enterBattle()) return;
  if (mustWait('battle', showWaitingBattle)) return;
  coveredWindows = hideWindows();
  coverScene(COVERED_LAYERS);
  battleStage.Enter();
}

function showWaitingBattle(): void {
  if (data().battleData.isBattleFighting) showBattle();
}

/** Brings back the scene and the windows that the battle covered. */
export function restoreAfterBattle(): void {
  const windows = coveredWindows;
  coveredWindows = [];
  // Needed even if no window was open: `showBattle` has paused the scene.
  uncoverScene(COVERED_LAYERS);
  restoreWindows(windows);
}
/** Removes the battle from the screen and calls the handler in `afterFightHandlers`. `resume` is false if something else begins now: the handler is skipped then. */
export function closeFight(type: BattleType, resume: boolean): void {
  battleStage.Dispose(false);
  if (resume) afterFightHandlers[type]?.();
}
/**
 * Reopens the window where a fight began, in case a contest has closed it meanwhile.
 * Does nothing outside of the city or while a pop-up is open.
 */
export function reopenWindow<K extends string>(window: K, ...args: WindowArgs<K>): void {
  if (isInScene('HomeScene') && !getFramedPopups().length) openWindow(window, ...args);
}
// Otherwise a battle that is shown at the logout would keep all later ones from being shown.
logoutCallbacks.push(restoreAfterBattle);
