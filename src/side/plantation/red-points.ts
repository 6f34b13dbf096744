import { FeatureRedPointIndex } from '@/data/enums.ts';
import { data } from '@/data/index.ts';
import { isUnlocked } from '@/data/arena/pvp-data.ts';
import type { UIObject } from '@/platform/ui/index.ts';
import { showRedPoint } from '@/ui/index.ts';

/** The garden's house in the city. Unless the server has switched its dot, it shows as soon as the own garden or a friend's waits for the player. */
export function getPlantRedNum(button?: UIObject): void | number {
  const { activity, farmData } = data();
  if (!button || !isUnlocked('btn_plant')) return 0;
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
