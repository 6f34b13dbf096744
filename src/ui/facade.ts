import { getTaskInfo } from '@/config/queries/modes/modes.ts';
import { getExplain } from '@/config/queries/texts.ts';
import { startup } from '@/framework/higher-layers.ts';
import type { UIComponent } from '@/platform/ui/index.ts';
import { refreshMegaEquipBtn } from './common/pet-gear.ts';
import { UI_通用_规则说明 } from './common/rules.ts';
import { showUI } from './functions.ts';
import { popups } from './notices/popups.ts';
import { rewards } from './notices/rewards.ts';
import { autoPopups } from './navigation/auto-popups.ts';
import { Open切磋请求 } from './navigation/duel.ts';
import { itemRoutes } from './navigation/items.ts';
import { menuRoutes } from './navigation/menu-routes.ts';
import { modeRoutes } from './navigation/mode-routes.ts';
import { getTaskRoute } from './navigation/route-registry.ts';
import { UIMgr } from './UIMgr.ts';

/** The methods of the bottom menu bar that other modules call. */
interface MenuBar extends UIComponent {
  GoGymScene(): void;
  refresh(): void;
}

/** The methods of the chat and event strip that other modules call. */
interface ChatStrip extends UIComponent {
  open(page: number): void;
}

/** Parts of the main windows that other modules use. Each part registers itself; if there are several, the last one counts. */
const hud = {
  com_menu: null as MenuBar | null,
  com_chat: null as ChatStrip | null,
  com_left_menu: null as UIComponent | null,
};

const otherOperations = {
  /** Shows the rules of a topic; returns null if there are none. */
  openExplain(key: string): UI_通用_规则说明 | null {
    const rows = getExplain(key);
    return rows?.length ? showUI(UI_通用_规则说明, rows) : null;
  },
  refreshMegaEquipBtn,
  Open切磋请求,
  /** Goes to the gyms by way of the bottom menu bar, which first checks whether they are unlocked and open. */
  enterGymScene(): void {
    UIMgr.getInstance().com_menu?.GoGymScene();
  },
  /** Leads from an unfinished task to where it is done; returns false if that place is still locked. */
  StartAutoTask(taskId: number): boolean {
    const task = getTaskInfo(taskId);
    return !task || getTaskRoute(task.Completeid)?.() !== false;
  },
  backToLoginScene: (kicked = false) => startup.backToLoginScene(kicked),
};

const all = { ...popups, ...rewards, ...autoPopups, ...itemRoutes, ...menuRoutes, ...modeRoutes, ...hud, ...otherOperations };
type Operations = typeof all;
declare module '@/ui/UIMgr.ts' {
  interface Facade extends Operations {}
}

export function fillFacade(): void {
  UIMgr.add(all);
}
