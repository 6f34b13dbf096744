import { availableParallelism } from 'node:os';
import { defineConfig, mergeConfig } from 'vitest/config';
import base from './vite.config.ts';

/**
 * Scenarios are played in a real browser. Each game takes about one and a half processor cores, partly because it draws
 * in software. The time limits are long, because other programs may use the machine too: they only end tests that hang.
 */
export default mergeConfig(base, defineConfig({
  test: {
    include: ['test/scenarios/**/*.test.ts'], globalSetup: './test/page.ts', isolate: false, maxWorkers: Math.max(1, Math.floor(availableParallelism() / 2)), silent: 'passed-only',
    testTimeout: 240_000, hookTimeout: 240_000, expect: { poll: { timeout: 30_000 } },
  },
}));
