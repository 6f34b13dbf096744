import { loader } from '@/platform/load/loader.ts';
import { CopyrightMgr } from '../host/copyright.ts';
import { ResMgr } from './res-mgr.ts';

const missingPaths = new Set<string>();

/** Returns the parsed data table of a file ("item.json") in the current edition, or null while it isn't loaded. Never starts a load. */
export function getConfigJson<T = unknown>(fileName: string): T | null {
  const path = CopyrightMgr.getInstance().configUrl(`res/config_data/${fileName}`);
  const table = loader.get<T>(path);
  if (!table) {
    if (!missingPaths.has(path)) console.error(`getRes不到配置表:${path}`);
    missingPaths.add(path);
    return null;
  }
  missingPaths.delete(path);
  ResMgr.getInstance().addLoadedConfig(path);
  return table;
}
