import { mergeConfig, defineConfig } from 'vitest/config';
import base from './vite.config.ts';

export default mergeConfig(base, defineConfig({
  test: { include: ['{src,server,tools,proto}/**/*.test.ts'], environment: 'node', testTimeout: 20_000, silent: 'passed-only', setupFiles: ['./test/setup.ts'] },
}));
