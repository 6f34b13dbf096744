import { configDefaults, defineConfig, mergeConfig } from 'vitest/config';
import base from './vite.config.ts';

/**
 * Test files that need modules of their own. They count or replace what is otherwise shared (timers,
 * tables, nodes, connections), or start the systems, which listen to the connection from then on.
 */
const alone = ['src/{platform,framework,config,startup,home,systems}/**/*.test.ts', 'src/battle/play/*.test.ts', 'src/guide/scheduler.test.ts', 'server/**/*.test.ts'];
const setup = './test/setup.ts';

export default mergeConfig(base, defineConfig({
  test: {
    // Fixed time zone: days end by local time, but the simulated players follow
    // the world's clock. Elsewhere other events would fall into the same hour.
    env: { TZ: 'Asia/Shanghai' },
    environment: 'node', testTimeout: 60_000, hookTimeout: 60_000, silent: 'passed-only', expect: { poll: { timeout: 15_000 } },
    projects: [
      { extends: true, test: { name: 'alone', include: alone, setupFiles: [setup] } },
      // The test files of one process share the game, because loading it takes longer than most tests.
      { extends: true, test: { name: 'shared', include: ['{src,tools,proto}/**/*.test.ts'], exclude: [...configDefaults.exclude, ...alone], isolate: false, setupFiles: [setup, './test/setup-shared.ts'] } },
    ],
  },
}));
