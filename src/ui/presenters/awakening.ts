import { getName } from '@/config/queries/items.ts';
import { getAwakeColor } from '@/config/queries/pets/pets.ts';
import { GetPetAwakeLevelTable } from '@/config/tables/index.ts';
import type { BagPet } from '@/data/bag/items.ts';
import type { UIComponent, UIList, UIText } from '@/platform/ui/index.ts';
import type { VT_背包_精灵 } from '../cells/pet-cell.ts';
import { child, setPage, setChildText } from './children.ts';

/** Index: position of a value; element: page that shows the name of its stat. The last two are swapped. */
const STAT_NAME_PAGES = [0, 1, 2, 3, 5, 4];

/** Shows a pet's awakening level and its six stats. */
export function initAwakeInfo(com: UIComponent, list: UIList, values: readonly number[], pet: BagPet, awake: number): void {
  STAT_NAME_PAGES.forEach((page, i) => {
    const row = list.getChildAt(i);
    setPage(child(row, 'n1'), 'color', page);
    setChildText(row, 'txt_value', values[i] ?? '');
  });
  showPet(com, pet, awake);
}

/** Shows the six stats after an awakening, each with its gain. */
export function initAddAwakeInfo(com: UIComponent, list: UIList, values: readonly number[], pet: BagPet, awake: number, before: readonly number[]): void {
  values.slice(0, 6).forEach((value, i) => setChildText(list.getChildAt(i), 'txt_next', `${value}(+${value - (before[i] ?? 0)})`));
  showPet(com, pet, awake);
}

function showPet(com: UIComponent, pet: BagPet, awake: number): void {
  (child(com, 'vt_pet') as VT_背包_精灵 | null)?.init(pet, false, false);
  const name = child(com, 'text_name') as UIText | null;
  if (name) setPetAwakeName(name, pet.id, awake);
}

export function setPetAwakeName(field: UIText, species: number, awake: number): void {
  const row = GetPetAwakeLevelTable().Get(awake);
  if (!row) return console.warn('没有获取到相关品质的信息', awake);
  field.text = (getName(species) ?? '') + (row.ShowNumber > 0 ? `+${row.ShowNumber}` : '');
  field.color = getAwakeColor(awake);
}
