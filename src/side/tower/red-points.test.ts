/*
 * Checks that `hasReadyBox` respects the daily limit, with the sample world as its data.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { S2C_GetSkyTowerBox } from '@proto';
import { data } from '@/data/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { hasReadyBox } from './red-points.ts';

beforeAll(() => sampleWorld());

test('the red dot for treasure boxes disappears once the daily limit of boxes is used up', () => {
  // Keys must be in the bag, or the function would return false before it looks at the limit.
  vi.spyOn(data().bagData, 'getItemAmount').mockReturnValue(3);
  const seen = [0, 10].map((OpenSelfBoxTimes) => {
    data().skyTowerData.skyTowerBoxInfo = S2C_GetSkyTowerBox.create({ Code: 1, BoxList: [{ BoxId: 1, BoxType: 1 }], OpenSelfBoxTimes, OpenFriendBoxTimes: 5 });
    return hasReadyBox();
  });
  expect(seen).toEqual([true, false]);
});
