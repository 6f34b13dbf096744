/*
 * Runs the server update three times against a real local server, with the review state off, on
 * and off again, and counts the rows of one table after each run. Changing scenes is stubbed out,
 * so a run ends once the manifest is loaded. All runs share the loader and the table cache, which
 * is what lets rows of an earlier edition show up if they were kept.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { GetBtnlimitTable } from '@/config/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { registerScene } from '@/framework/scenes/scene-registry.ts';
import { startSettings } from '@/framework/host/settings.ts';
import { loader } from '@/platform/load/loader.ts';
import { startServer } from '../../server/start.ts';
import { debugConsole } from './debug-console.ts';
import { startServerUpdate } from './server-update.ts';
import { wireLayers } from './wiring.ts';

/**
 * The update looks this key up in the scene registry before it calls `GoTo`. An empty class is
 * enough, as `GoTo` is mocked.
 */
class LoginScene extends BaseScene {
  static override readonly key = 'LoginScene';
}

test('after the server switches to review mode, the next start loads the tables of the review edition', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'pellorin-'));
  const server = await startServer({ folder });
  wireLayers({ StartGame: () => {}, gameReady: async () => {} });
  registerScene(LoginScene);
  vi.spyOn(SceneMgr.getInstance(), 'GoTo').mockImplementation(() => {});
  vi.spyOn(console, 'log').mockImplementation(() => {});
  for (const part of ['install', 'alerts'] as const) vi.spyOn(debugConsole, part).mockImplementation(() => {});
  Object.assign(startSettings, { GAME_USE_CDN: true, GAME_SERVER_UPDATE_URL: `http://${server.address}/loginsvr/update` });
  // The state is set before the update asks for it, and `configUrl` is called only after the
  // update, when the answer is stored.
  const rowsAfterStart = async (review: boolean) => {
    server.world.state.review = review;
    // The rest of the previous manifest is no longer on the server.
    loader.manifest = { 'manifest_rest.json': 'manifest_rest-0123456789.json' };
    await startServerUpdate();
    await loader.load([{ url: CopyrightMgr.getInstance().configUrl('res/config_data/btnlimit.json'), type: 'json' }]);
    return GetBtnlimitTable()._Datas.size;
  };
  const main = await rowsAfterStart(false);
  const review = await rowsAfterStart(true);
  // Without this check an empty table would pass the next one too.
  expect(review).toBeGreaterThan(0);
  expect(review).toBeLessThan(main);
  // Switching back must work as well: rows of the review edition may not remain.
  expect(await rowsAfterStart(false)).toBe(main);
  await server.stop();
  rmSync(folder, { recursive: true });
});
