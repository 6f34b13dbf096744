import { join } from 'node:path';
import { readTablesFrom } from '@/config/read-tables.ts';
import * as configTables from '@/config/tables/index.ts';
import { tables } from '@/framework/higher-layers.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { addPackage } from '@/framework/resources/packages.ts';
import { loader } from '@/platform/load/loader.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { stage } from '@/platform/stage/stage.ts';
import { type UIObject, UIPackage, uiRoot, type UiViews } from '@/platform/ui/index.ts';

const WORLD_DIR = join(import.meta.dirname, '../../build/world');

/** For tests: loads UI packages and all tables of the sample world, without a renderer. */
export async function sampleWorld(...packages: string[]): Promise<void> {
  stage.initHeadless();
  loader.basePath = `${WORLD_DIR}/`;
  for (const file of ['loading', ...packages]) {
    await loader.load([{ url: `res/uipk/${file}.txt`, type: 'buffer' }, { url: `res/uipk/${file}_atlas0.png`, type: 'image' }]);
    void addPackage(file);
  }
  Object.assign(tables, configTables);
  readTablesFrom(join(WORLD_DIR, 'res/config_data'));
}

/** Creates a component and puts it on the screen. */
export function place<T extends UIObject>(address: keyof UiViews): T {
  return uiRoot.addChild(UIPackage.createByUrl(`ui://${address}`) as T);
}

/** Makes a change as if a message of the server had brought it: afterwards, open windows show it. */
export function receive(change: () => void): void {
  change();
  ListenerMgr.inst.event(ListenerType.StateChange);
  passTime(20);
}
