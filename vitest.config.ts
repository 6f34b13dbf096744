import { configDefaults, defineConfig, mergeConfig } from 'vitest/config';
import base from './vite.config.ts';

/**
 * These count or replace what everybody shares (timers, tables, nodes, links), or start the systems, which listen to the link from then on: each file
 * gets modules of its own.
 */
const alone = ['src/{platform,framework,config,startup,home,systems}/**/*.test.ts', 'src/battle/play/*.test.ts', 'server/**/*.test.ts'];
const setup = './test/setup.ts';

export default mergeConfig(base, defineConfig({
  test: {
    // Days end by the local clock, neighbours go about by that of the world: elsewhere other things would fall into the same hour.
    env: { TZ: 'Asia/Shanghai' },
    environment: 'node', testTimeout: 60_000, hookTimeout: 60_000, silent: 'passed-only', expect: { poll: { timeout: 15_000 } },
    projects: [
      { extends: true, test: { name: 'alone', include: alone, setupFiles: [setup] } },
      // Loading the game takes longer than most tests: the files of one process share it.
      { extends: true, test: { name: 'shared', include: ['{src,tools,proto}/**/*.test.ts'], exclude: [...configDefaults.exclude, ...alone], isolate: false, setupFiles: [setup, './test/setup-shared.ts'] } },
    ],
  },
}));
