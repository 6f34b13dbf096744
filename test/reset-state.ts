import { vi } from 'vitest';
import * as config from '@/config/higher-layers.ts';
import { clearTables } from '@/config/table.ts';
import * as battle from '@/data/battle/display.ts';
import * as state from '@/data/higher-layers.ts';
import { data } from '@/data/index.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import * as framework from '@/framework/higher-layers.ts';
import * as ui from '@/ui/higher-layers.ts';
import { gameTimer, systemTimer } from '@/platform/timer.ts';
import { uiRoot } from '@/platform/ui/index.ts';
import { backToLoginScene } from '@/startup/back-to-login.ts';
import { closeAllUI } from '@/ui/functions.ts';
import { popups } from '@/ui/notices/popups.ts';
import { RedPointSystem } from '@/ui/red-points.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { windowEntries } from '@/ui/windows/registry.ts';

// Adds the common pop-ups, as the program does when it starts. Features add further functions to `UIMgr` later.
UIMgr.add(popups);
/** Objects through which lower layers call higher ones, and `UIMgr`. `initialStates` holds copies of these objects as they are when the program starts. */
const sharedObjects: object[] = [...[framework, config, state, battle, ui].flatMap((file) => Object.values(file)).filter((part) => typeof part === 'object' && !Array.isArray(part)), UIMgr.getInstance()];
const initialStates = sharedObjects.map((object) => ({ ...object }));

/** Test files of one process share the game's modules. This resets them, so that the next file begins as if the program had just started. */
export function resetSharedState(): void {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  // The logout below closes the windows, ends fights, leaves the scene and unloads files, but it must not start the game again.
  Object.assign(framework.windows, { closeAllUI });
  framework.startup.StartGame = () => {};
  // A simulated server may never have answered a request. The next file couldn't send the same request while it is pending.
  ListenerMgr.inst.event(ListenerType.Net_CustomDisconnect);
  backToLoginScene();
  // Postponed calls run now. Otherwise they would run during the next test file.
  for (const timer of [gameTimer, systemTimer]) timer.flushLater();
  // Objects that were left on the screen would take the taps of the next file's windows.
  for (const part of uiRoot.children.filter(({ address }) => address !== 'ui://过场/UIRoot')) part.dispose();
  // Forgets the last tap. Otherwise the next file's first tap in the same place would count as a double tap.
  Object.assign(uiRoot, { lastTap: { target: null, x: 0, y: 0, at: 0 }, ignoredArea: null });
  data().disponse();
  clearTables();
  // Features behave differently depending on what others have registered.
  for (const registry of [windowEntries, RedPointSystem.redMap, RedPointSystem.fetchFunctions]) registry.clear();
  for (const [i, object] of sharedObjects.entries()) {
    for (const name of Object.keys(object)) if (!(name in initialStates[i]!)) Reflect.deleteProperty(object, name);
    Object.assign(object, initialStates[i]);
  }
}
