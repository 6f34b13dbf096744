import { availableParallelism } from 'node:os';
import { defineConfig, mergeConfig } from 'vitest/config';
import base from './vite.config.ts';

/** Played in a real browser. A game takes about a processor core and a half, some of it for drawing in software. */
export default mergeConfig(base, defineConfig({
  test: {
    include: ['test/scenarios/**/*.test.ts'], globalSetup: './test/page.ts', isolate: false, maxWorkers: Math.max(1, Math.floor(availableParallelism() / 2)), silent: 'passed-only',
    testTimeout: 120_000, hookTimeout: 120_000, expect: { poll: { timeout: 10_000 } },
  },
}));
