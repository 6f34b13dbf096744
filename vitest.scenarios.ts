import { defineConfig, mergeConfig } from 'vitest/config';
import base from './vite.config.ts';

/** Played in a real browser, one file after the other: they share the machine's processor with the page they watch. */
export default mergeConfig(base, defineConfig({
  test: { include: ['test/scenarios/**/*.test.ts'], globalSetup: './test/page.ts', fileParallelism: false, silent: 'passed-only', testTimeout: 60_000, hookTimeout: 60_000 },
}));
