import { screens } from '@/data/above.ts';
import { closeUI, getUI } from '@/ui/functions.ts';
import { findWindow, openWindow } from '@/ui/registry.ts';
import { UIMgr } from '@/ui/UIMgr.ts';

/** Gives the player's state the windows that tell of its changes. Windows of features that aren't there are passed over. */
export function wirePlayer(): void {
  Object.assign(screens, {
    popups: UIMgr.getInstance(),
    open: (name: string, ...args: unknown[]) => {
      if (findWindow(name)) openWindow(name as never, ...(args as never));
    },
    close: (name: string) => {
      const type = findWindow(name);
      if (type) closeUI(type);
    },
    get: (name: string) => {
      const type = findWindow(name);
      return type ? getUI(type) : null;
    },
  } satisfies typeof screens);
}
