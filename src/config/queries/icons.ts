import { ItemClassify } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { pathTemplates } from '@/framework/paths/templates.ts';
import { UIPackage } from '@/platform/ui/files/package.ts';
import type { Pet } from '@proto';
import { GetMapmonsterTable } from '../tables/index.ts';
import { UiConst } from '../UiConst.ts';
import { getIconId, getItemInfo, getItemTypeById, getTrueItem, getShinyForm } from './items.ts';
import { isShinyPet } from './pets/pets.ts';

/** Returns the id of the pet or item to show: the review edition replaces some of them. */
const getShownId = (id: number): number => CopyrightMgr.getInstance().copyright(id);

export const getPropIconUrl = (item: number): string => UiConst.PROP_URL + getShownId(item);

/** Shiny and ordinary forms share the small sprite. */
export const getPetMiniUrl = (species: number): string => `${UiConst.PETMINI_URL}${getTrueItem(getShownId(species))}_s`;

/** Address of the picture of a pet's head. */
export function getPetIconUrl(pet: number | Pet): string {
  if (typeof pet !== 'number') return isShinyPet(pet) ? getPetIconUrlShiny(pet.ConfigId) : getPetIconUrl(pet.ConfigId);
  const shown = getShownId(pet);
  return shown === pet ? pathTemplates.KIVA_ICON.replace('{id}', String(pet)) : `${UiConst.PETICON_URL}${shown}_h`;
}
export function getPetIconUrlShiny(species: number): string {
  const shiny = getShinyForm(species);
  return shiny ? getPetIconUrl(shiny) : '';
}

/** Address of any item's icon. For a pet it is the pet's head. */
export function getIconUrlById(item: number): string {
  if (!getItemInfo(item)) {
    console.warn(`读取不到物品配置：${item}`);
    return '';
  }
  const shown = getIconId(item);
  const url = getItemTypeById(shown) === ItemClassify.PET ? getPetIconUrl(shown) : getPropIconUrl(shown);
  if (url.startsWith('ui://') && !UIPackage.itemExists(url)) console.warn('uipk没有找到该icon,', url);
  return url;
}

/** Address of an icon for small or short displays, such as flying rewards. Pets show their small sprite. */
export const getSmallIconUrl = (item: number): string => (getItemTypeById(item) === ItemClassify.PET ? getPetMiniUrl(item) : getIconUrlById(item));

/** Address of the badge for a pet that is hard to catch on a map; empty for other pets. */
export function getLowerPctUrl(map: number, species: number): string {
  const row = GetMapmonsterTable().Get_mapid_monsterid(map, species)?.[0];
  if (row?.Lowerpct === 1) return `${UiConst.COMMON_URL}图标_概率_低`;
  return row?.Lowestpct === 1 ? `${UiConst.COMMON_URL}图标_概率_极低` : '';
}
