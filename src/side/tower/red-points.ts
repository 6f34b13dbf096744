import { getTowerSetting } from '@/config/queries/modes/modes.ts';
import type { SkyTowerBox } from '@proto';
import { FeatureRedPointIndex } from '@/data/enums.ts';
import { data } from '@/data/index.ts';
import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import { ItemId } from '@/framework/ids.ts';
import type { UIObject } from '@/platform/ui/index.ts';
import { showRedPoint } from '@/ui/index.ts';
import { SkyTowerFriendBox } from './friend-box.ts';

const quietOptions = { spinner: false, fail: () => {} };

/** Shows the red point if a box can be opened now. The boxes may have to be fetched first, so the red point may appear a moment later. */
export function checkBoxRedPoint(button?: UIObject): void | 0 {
  if (!button || !isFeatureUnlocked('btn_tower')) return 0;
  const { skyTowerData, bagData } = data();
  let found = false;
  const report = (limit: string, opened: number, boxes: readonly SkyTowerBox[]) => {
    if (button.isDisposed) return;
    const mayOpen = getTowerSetting(limit) > opened && bagData.getItemAmount(ItemId.爬塔秘宝钥匙) > 0;
    found ||= mayOpen && boxes.some((box) => !box.IsOpen && !box.BoxNextUpdateTime);
    showRedPoint(button, found);
  };
  skyTowerData.getSkyTowerBoxData((own) => {
    report('openSelfieBoxTimes', own.OpenSelfBoxTimes, own.BoxList);
    skyTowerData.getSkyTowerFriendBoxData(({ BoxList }) => {
      const boxes = BoxList.flatMap((friend) => SkyTowerFriendBox.createBoxsFrom(friend) ?? []).map(({ box }) => box);
      report('openFriendBoxTimes', own.OpenFriendBoxTimes, boxes);
    }, quietOptions);
  }, quietOptions);
}

/** Red point of the tower's building in the city: lit if a box can be opened. The server can override it. */
export function checkTowerRedPoint(button?: UIObject): void | number {
  const { activity } = data();
  return activity.checkRedPointExist(FeatureRedPointIndex.TOWER) ? Number(activity.getActIsRed(FeatureRedPointIndex.TOWER)) : checkBoxRedPoint(button);
}
