import { availableParallelism } from 'node:os';
import { defineConfig, mergeConfig } from 'vitest/config';
import base from './vite.config.ts';

/** Played in a real browser. A game takes about a processor core and a half, some of it for drawing in software. The limits only end what hangs: others may want the machine too. */
export default mergeConfig(base, defineConfig({
  test: {
    include: ['test/scenarios/**/*.test.ts'], globalSetup: './test/page.ts', isolate: false, maxWorkers: Math.max(1, Math.floor(availableParallelism() / 2)), silent: 'passed-only',
    testTimeout: 240_000, hookTimeout: 240_000, expect: { poll: { timeout: 30_000 } },
  },
}));
