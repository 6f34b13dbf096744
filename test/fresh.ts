import { vi } from 'vitest';
import * as config from '@/config/above.ts';
import { clearTables } from '@/config/table.ts';
import * as state from '@/data/above.ts';
import * as battle from '@/data/battle/screens.ts';
import { data } from '@/data/index.ts';
import * as framework from '@/framework/above.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import * as ui from '@/ui/above.ts';
import { gameTimer, systemTimer } from '@/platform/timer.ts';
import { uiRoot } from '@/platform/ui/index.ts';
import { backToLoginScene } from '@/startup/back-to-login.ts';
import { closeAllUI } from '@/ui/functions.ts';
import { popups } from '@/ui/notices/popups.ts';
import { RedPointSystem } from '@/ui/red-points.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { entries } from '@/ui/windows/registry.ts';

// More than these joins with the game's code.
UIMgr.add(popups);
/** What the levels ask of those above them, and windows of the whole interface, as the program finds it at its start. */
const needs: object[] = [...[framework, config, state, battle, ui].flatMap((file) => Object.values(file)).filter((part) => typeof part === 'object' && !Array.isArray(part)), UIMgr.getInstance()];
const atStart = needs.map((need) => ({ ...need }));

/** Test files of one process share the game's modules: the next one begins as if the program had just started. */
export function startAfresh(): void {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  // A logout takes everything apart: windows, fights, the scene, what is loaded. Nothing starts after it, and what was put off doesn't happen in the next file.
  Object.assign(framework.windows, { closeAllUI });
  framework.road.StartGame = () => {};
  // A played server may owe answers, which would hold up whoever asks the same in the next file.
  ListenerMgr.inst.event(ListenerType.Net_CustomDisconnect);
  backToLoginScene();
  for (const timer of [gameTimer, systemTimer]) timer.flushLater();
  // What stands beside the windows would take its taps.
  for (const part of uiRoot.children.filter(({ address }) => address !== 'ui://过场/UIRoot')) part.dispose();
  // A tap would seem the second of two where the last file has tapped.
  Object.assign(uiRoot, { last: { by: null, x: 0, y: 0, at: 0 }, resting: null });
  data().disponse();
  clearTables();
  // What a feature does depends on which others are there.
  for (const registry of [entries, RedPointSystem.redMap]) registry.clear();
  for (const [i, need] of needs.entries()) {
    for (const name of Object.keys(need)) if (!(name in atStart[i]!)) Reflect.deleteProperty(need, name);
    Object.assign(need, atStart[i]);
  }
}
