import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { LoadType } from '@/framework/resources/res-info.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { systemTimer } from '@/platform/timer.ts';
import type { BaseUI } from './base-ui.ts';

/** All open windows, and the main windows that are only hidden, oldest first. */
export const uiList: BaseUI[] = [];
/**
 * Windows that will open when their files have loaded. Key: the files; value: an instance of the window's class that only tells which files
 * it needs. It is never shown.
 */
export const pendingOpenings = new Map<LoadGruopInfo, BaseUI>();

/** Returns the files that have to be loaded before the window opens, or null if there are none. */
export function getFilesToLoad(window: BaseUI): LoadGruopInfo | null {
  const packages = window.getUipkPackageResNames();
  const tables = window.getConfigJsonFileNames();
  const others = window.getOtherPreloadUrlsGroup();
  if (!packages.length && !tables.length && !others) return null;
  const group = new LoadGruopInfo();
  for (const file of packages) {
    group.add(`res/uipk/${file}.txt`, LoadType.BUFFER, false, true, '', true);
    if (window.checkUipkPackageResContainPNG(file)) group.add(`res/uipk/${file}_atlas0.png`, LoadType.IMAGE);
  }
  return group.addTables(...tables).addOtherGroup(others);
}

/**
 * Releases files at the end of the frame, because closing a window often brings back another one that needs the same files.
 * Files that other windows use are released with those windows.
 */
export function releaseLater(group: LoadGruopInfo): void {
  systemTimer.callLater(group, release, [group]);
}

function release(group: LoadGruopInfo): void {
  const free: string[] = [], others = [...pendingOpenings.keys(), ...uiList.map((w) => w.asyncLoadGruopInfo)];
  for (const url of group.loadedUrls) {
    const heir = others.find((other) => other?.addedUrls.has(url));
    if (heir) heir.loadedUrls.push(url);
    else free.push(url);
  }
  ResMgr.getInstance().pops(free, false);
}
