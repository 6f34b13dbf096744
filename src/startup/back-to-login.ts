import { logoutCallbacks, startup, windows } from '@/framework/higher-layers.ts';
import { QuickPage } from '@/framework/scenes/quick-page.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { callSafely } from '@/platform/error-reporting.ts';

/** Called after a logout, a kick, a failed reconnect or a failed load. Ends the running game step by step, then starts again. */
export function backToLoginScene(kicked = false): void {
  console.log(`backToLoginScene: ${kicked}`);
  NetMgr.getInstance().Disconnect();
  windows.closeAllUI(true);
  for (const drop of logoutCallbacks) callSafely('logout', drop, null, []);
  QuickPage.inst.clearAll();
  SceneMgr.getInstance().LeaveCurrentScene();
  ResMgr.getInstance().destroyAll();
  startup.StartGame();
}
