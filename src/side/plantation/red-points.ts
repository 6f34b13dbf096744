import { FeatureRedPointIndex } from '@/data/enums.ts';
import { data } from '@/data/index.ts';
import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import type { UIObject } from '@/platform/ui/index.ts';
import { showRedPoint } from '@/ui/index.ts';

/**
 * Red point of the garden's house in the city: lit if there is something to do in the player's garden or in a friend's.
 * The server can override it.
 */
export function getPlantRedNum(button?: UIObject): void | number {
  const { activity, farmData } = data();
  if (!button || !isFeatureUnlocked('btn_plant')) return 0;
  if (activity.checkRedPointExist(FeatureRedPointIndex.PLANT)) return Number(activity.getActIsRed(FeatureRedPointIndex.PLANT));
  let own = false;
  farmData.getFriendsData((waits) => {
    if (!button.isDisposed && !own) showRedPoint(button, waits);
  }, true);
  farmData.checkIsShowRedPoint(() => {
    own = true;
    if (!button.isDisposed) showRedPoint(button, true);
  });
}
