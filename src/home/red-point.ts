import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import type { UIObject } from '@/platform/ui/index.ts';
import { RedPointConst, type RedPointKey, RedPointSystem, shareRedPoint } from '@/ui/index.ts';

/** Red points that also light the city's tab. `lock`: button of the feature; while it is locked, its red point doesn't count. */
const RED_POINT_SOURCES: readonly (readonly [key: RedPointKey, lock?: string])[] = [
  [RedPointConst.MAIN_CITY_TITLE_YUANZHENG, 'btn_expedition'],
  [RedPointConst.KIVADEX],
  [RedPointConst.MAIN_CITY_TITLE_TOWER, 'btn_tower'],
  [RedPointConst.MAIN_CITY_TITLE_PLANT, 'btn_plant'],
  [RedPointConst.MAIN_CITY_TITLE_ACHV],
  [RedPointConst.MAIN_CITY_TITLE_MARKET],
  [RedPointConst.MAIN_CITY_TITLE_PVP, 'btn_pvp'],
];

/** Red point of a button that leads to the city: lit if any source is red. Sources that have to ask the server first may light it later. */
export function checkCityRedPoint(button: UIObject): 1 | undefined {
  shareRedPoint(button);
  return RED_POINT_SOURCES.some(([key, lock]) => (!lock || isFeatureUnlocked(lock)) && RedPointSystem.isRed(key, button)) ? 1 : undefined;
}
