import { getPetMaxLvByStar } from '@/config/queries/pets/pet-costs.ts';
import type { UIComponent, UIList, UIProgressBar } from '@/platform/ui/index.ts';
import { child, getChildList, setPage, setChildText } from './children.ts';
import { setStartList } from './stars.ts';

/** Writes six stats into the rows that the list already has. */
export function showList_PetBaseInfo(values: readonly number[], list: UIList | null, highlight = false): void {
  values.slice(0, 6).forEach((value, i) => {
    const row = list?.getChildAt(i) ?? null;
    setChildText(row, 'text_num', value);
    setPage(row, 'color', highlight ? 1 : 0);
  });
}

/** Shows the highest level and the stats that a pet can reach with this number of stars. */
export function initLvStarCom(stars: number, length: number, com: UIComponent, values: readonly number[], highlight = false): void {
  const top = child(com, 'com_star');
  const list = getChildList(top, 'list_start6');
  if (list) setStartList(list, stars, length);
  setChildText(top, 'title', `最高等级       ${getPetMaxLvByStar(stars)}`);
  showList_PetBaseInfo(values, getChildList(com, 'list_baseInfo'), highlight);
}

export function initBarOfCom(com: UIComponent, value: number, other: string | number, max: number): void {
  const bar = child(com, 'bar') as UIProgressBar | null;
  if (bar) {
    bar.max = max;
    // A bar at 0 would still show its round end.
    bar.value = value || -1;
  }
  setChildText(com, 'other', other);
}
