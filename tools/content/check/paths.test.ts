/*
 * Runs `checkPaths` against an empty world, where no path can be found, and looks for two of the
 * expected messages.
 */
import { expect, test } from 'vitest';
import { checkPaths } from './paths.ts';

test('a missing file is reported with the source file that names it', () => {
  const missing = checkPaths(new Set());
  for (const place of ['src/startup/loading-scene.ts: res/uipk/loading_atlas0.png', 'src/gym/world/scene.ts: res/config_data/gymCoordinates.json']) expect(missing).toContain(`${place} is not in the world`);
});
