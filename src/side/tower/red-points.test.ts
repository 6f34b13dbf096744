import { beforeAll, expect, test, vi } from 'vitest';
import { S2C_GetFriendSkyTowerBox, S2C_GetSkyTowerBox } from '@proto';
import { data } from '@/data/index.ts';
import { mockServer } from '@/net/fixture.ts';
import { parts, type UIComponent } from '@/platform/ui/index.ts';
import { place, sampleWorld } from '@/ui/fixture.ts';
import { checkBoxRedPoint } from './red-points.ts';

beforeAll(() => sampleWorld('comm', 'home'));

test('the red dot for treasure boxes disappears once the daily limit of boxes is used up', () => {
  const { skyTowerData, bagData } = data(), house = place<UIComponent>('主城/主城_快捷按钮');
  mockServer((_, send) => send(S2C_GetFriendSkyTowerBox.create()));
  vi.spyOn(bagData, 'getItemAmount').mockReturnValue(3);
  const seen = [0, 10].map((OpenSelfBoxTimes) => {
    skyTowerData.skyTowerBoxInfo = S2C_GetSkyTowerBox.create({ Code: 1, BoxList: [{ BoxId: 1, BoxType: 1 }], OpenSelfBoxTimes, OpenFriendBoxTimes: 5 });
    checkBoxRedPoint(house);
    return parts(house, '主城/主城_快捷按钮').redPoint.getController('show')!.selectedIndex;
  });
  expect(seen).toEqual([1, 0]);
});
