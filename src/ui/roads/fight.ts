import type { BattleInitTeam, BattleRoundRecord, MessageType } from '@proto';
import { battleStage, BattleType, catchRoom, data, idlePlay } from '@/data/index.ts';
import { onLogout } from '@/framework/above.ts';
import { LayerName } from '@/framework/constants.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask, type Otherwise } from '@/net/ask.ts';
import { UIMgr } from '../UIMgr.ts';
import type { BaseUI } from '../windows/base-ui.ts';
import { coverScene, uncoverScene } from '../scenes/covered.ts';
import { type FarArgs, framedPopups, isWindowSeen } from '../windows/registry.ts';
import { uiList } from '../windows/window-files.ts';
import { isScene, openWindow } from './road.ts';

interface Challenge<A> {
  /** What the server is asked; its answer brings the teams. */
  request: object;
  answer: MessageType<A & object>;
  /** The fight was granted. A page that was loaded anew gets it back without this: whatever must not be missed belongs before the request. */
  before?(answer: A): void;
  otherwise?: Otherwise;
}

/** What follows fights of a kind, also those that the server has brought back, or that have waited for a contest's end: a series goes on, windows show what has come of it. */
export const afterFight: Partial<Record<BattleType, () => void>> = {};

/** The road into a fight of any kind: asks for it, shows it, and leads back to the scene and the windows that were open. */
export function startFight<A extends { Code: number; TeamList: BattleInitTeam[] }>(type: BattleType, challenge: Challenge<A>): void {
  const { request, answer, before, otherwise } = challenge;
  // The window that asks for it closes meanwhile: line-up editors do as they hand over the team.
  ask<A>(data().battleData, request, answer, (granted) => {
    before?.(granted);
    showFight(type, granted.TeamList);
  }, otherwise);
}

/** The same for a fight whose teams are there already; a replay brings its rounds too. False when they make no fight: then nothing happens. */
export function showFight(type: BattleType, teams: readonly BattleInitTeam[], records?: readonly BattleRoundRecord[]): boolean {
  if (!data().battleData.Init(type, teams, records)) {
    UIMgr.getInstance().showListTip('初始化战斗失败');
    return false;
  }
  ListenerMgr.inst.event(GameEventType.HangupCancelEnterBattle);
  showBattle();
  return true;
}

/** Windows that a battle covers. Tips, guides and the ring of a tap lie above them, and above battles too. */
const BELOW: readonly LayerName[] = [LayerName.Scene3D, LayerName.Normal, LayerName.Fixed, LayerName.PopUp];
let covered: BaseUI[] = [];

/** The open windows, but for the named one, make way for a battle. Answers them for `bringBack`. */
export function makeWay(stays?: string): BaseUI[] {
  const windows = uiList.filter(({ view, layerName, tag }) => view?.visible && BELOW.includes(layerName) && tag?.key !== stays);
  for (const window of windows) window.view!.visible = false;
  return windows;
}
/** Windows that have opened during a battle. */
const late: BaseUI[] = [];
/** One that a battle doesn't end for waits under it: both would be seen through each other. */
export function waitBelow(window: BaseUI): boolean {
  if (!isWindowSeen('UI_战斗_玩法')) return false;
  window.view!.visible = false;
  late.push(window);
  return true;
}
/** What was closed meanwhile stays closed. */
export function bringBack(windows: readonly BaseUI[]): void {
  for (const window of [...windows, ...late.splice(0)]) if (uiList.includes(window) && window.view) window.view.visible = true;
}

/** Shows the battle that `battleData` holds: in the idle scene, or in place of whatever the player sees. In a catch room it waits until he is back in the city. */
export function showBattle(): void {
  if (covered.length || catchRoom.isOpen() || idlePlay.enterBattle()) return;
  covered = makeWay();
  coverScene(BELOW);
  battleStage.Enter();
}

/** Everything that the battle covered is there again. */
export function uncover(): void {
  const windows = covered;
  covered = [];
  // Also when no window was open: the scene rests all the same.
  uncoverScene(BELOW);
  bringBack(windows);
}
/** The battle is off the screen. Without `resume` something else begins in place of what follows it. */
export function endFight(type: BattleType, resume: boolean): void {
  battleStage.Dispose(false);
  if (resume) afterFight[type]?.();
}
/** The window where a fight began has lain under it. A contest in between has closed it: then it opens anew, in the city and over nothing else. */
export function backTo<K extends string>(window: K, ...args: FarArgs<K>): void {
  if (isScene('HomeScene') && !framedPopups().length) openWindow(window, ...args);
}
// A battle that goes on then would keep all later ones from being shown.
onLogout.push(uncover);
