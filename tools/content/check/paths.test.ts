import { expect, test } from 'vitest';
import { checkPaths } from './paths.ts';

test('the world has every file that the code names', () => {
  expect(checkPaths()).toEqual([]);
});

test('a missing file is reported with the place that names it', () => {
  expect(checkPaths(new Set())).toContain('src/startup/loading-scene.ts: res/uipk/loading_atlas0.png is not in the world');
});
