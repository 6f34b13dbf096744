import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import { RedPointSystem } from '@/ui/index.ts';
import { type Building, type BuildingName, buildings } from './buildings.ts';

/** Houses whose red points also light the city's tab. */
const HOUSES_OF_TAB: readonly BuildingName[] = ['btn_expedition', 'btn_handbook', 'btn_tower', 'btn_plant', 'btn_achivement', 'btn_pvp', 'btn_ballmarket'];

/** Whether something waits for the player in a house of the city. */
export function isHouseRed(name: BuildingName): boolean {
  const { redPoint }: Building = buildings[name];
  return !!redPoint && isFeatureUnlocked(name) && RedPointSystem.isRed(redPoint);
}
/** Red point of a button that leads to the city. */
export const isCityRed = (): boolean => HOUSES_OF_TAB.some(isHouseRed);
