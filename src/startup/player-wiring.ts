import { screens } from '@/data/above.ts';
import { closeWindow, findWindow, getWindow } from '@/ui/windows/registry.ts';
import { openWindow } from '@/ui/roads/road.ts';
import { UIMgr } from '@/ui/UIMgr.ts';

/** Gives the player's state the windows that tell of its changes. Windows of features that aren't there are passed over. */
export function wirePlayer(): void {
  Object.assign(screens, {
    showRewards: (items) => UIMgr.getInstance().showRewardItemsPopup(items),
    open: (name: string, ...args: unknown[]) => {
      if (findWindow(name)) openWindow(name, ...args);
    },
    close: closeWindow,
    get: getWindow,
  } satisfies typeof screens);
}
