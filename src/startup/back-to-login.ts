import { onLogout, road, windows } from '@/framework/above.ts';
import { QuickPage } from '@/framework/scenes/quick-page.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { guarded } from '@/platform/fault.ts';

/** Logout, kick, failed reconnect or load: the running game is taken apart in this order, then start-up runs again. */
export function backToLoginScene(kicked = false): void {
  console.log(`backToLoginScene: ${kicked}`);
  NetMgr.getInstance().Disconnect();
  windows.closeAllUI(true);
  for (const drop of onLogout) guarded('logout', drop, null, []);
  QuickPage.inst.clearAll();
  SceneMgr.getInstance().LeaveCurrentScene();
  ResMgr.getInstance().destroyAll();
  road.StartGame();
}
