import { screens } from '@/data/higher-layers.ts';
import { closeWindow, findWindowClass, getWindow } from '@/ui/windows/registry.ts';
import { openWindow } from '@/ui/navigation/navigate.ts';
import { UIMgr } from '@/ui/UIMgr.ts';

/** Lets the player's state open and close windows. Windows of missing features are ignored. */
export function wirePlayer(): void {
  Object.assign(screens, {
    showRewards: (items) => UIMgr.getInstance().showRewardItemsPopup(items),
    open: (name: string, ...args: unknown[]) => {
      if (findWindowClass(name)) openWindow(name, ...args);
    },
    close: closeWindow,
    get: getWindow,
  } satisfies typeof screens);
}
