import { getItemNameById } from '@/config/queries/items.ts';
import { getPetTypeId } from '@/config/queries/pets/pets.ts';
import { GetPetcharacterTable } from '@/config/tables/index.ts';
import { UiConst } from '@/config/UiConst.ts';
import type { UIComponent, UIList, UILoader, UIObject } from '@/platform/ui/index.ts';
import { UI_通用_精灵属性克制关系 } from '../common/type-chart.ts';
import type { GifPet } from '../figures/GifPet.ts';
import { setPetGif2Loader } from '../figures/pet-view.ts';
import { showUI } from '../functions.ts';
import { child, getChildList, setPage, setChildText } from './children.ts';

const openTypeChart = () => void showUI(UI_通用_精灵属性克制关系);

/** Shows an elemental type on its badge, whose page numbers are the ids of the types. */
export function typeProvider(badge: UIObject | null, type: number): void {
  setPage(badge, 'rarityId', type);
}
/** Shows a badge for each elemental type. With `clickable`, a tap shows which type beats which. */
export function setType02(list: UIList, types: readonly number[], clickable = false): void {
  list.fill(types, typeProvider);
  list.offClick(null, openTypeChart);
  if (clickable) list.onClick(null, openTypeChart);
}
export function setType(list: UIList, species: number, clickable = false): void {
  setType02(list, getPetTypeId(species) ?? [], clickable);
}

export function setBall(loader: UILoader, ball: number): void {
  loader.url = ball ? `ui://精灵球/${ball}` : '';
}

const SEX_PICTURES: Partial<Record<number, string>> = { 2: UiConst.SEXBOY, 3: UiConst.SEXGIRL };
export function setSex(loader: UILoader, sex: number): void {
  loader.url = SEX_PICTURES[sex] ?? '';
}

/** Fills a list with one button for each form that a pet can evolve into. The caller has to dispose of the returned animations. */
export function initBranchList(list: UIList, species: readonly number[]): GifPet[] {
  const pets: GifPet[] = [];
  list.fill(species, (button, id) => {
    button.text = getItemNameById(id) ?? '';
    const place = child(button, 'icon');
    if (place) pets.push(setPetGif2Loader(place, id, 2));
  });
  return pets;
}

const NATURE_STATS = { 物攻: 'Atk', 物防: 'Def', 特攻: 'Matk', 特防: 'Mdef', 速度: 'Speed' } as const;
/** Shows which stats a pet's nature raises and which it lowers. */
export function setPetCharacter(com: UIComponent, nature: number): void {
  const row = GetPetcharacterTable().Get(nature);
  if (!row) return;
  setChildText(com, 'text_name', row.Name);
  const changes = Object.entries(NATURE_STATS)
    .map(([name, column]) => ({ name, percent: Math.round((row[column] - 1) * 100) }))
    .filter(({ percent }) => percent);
  const list = getChildList(com, 'list_character');
  list?.fill(changes, (item, { name, percent }) => {
    setChildText(item, 'text_name', name);
    setChildText(item, 'text_num', `${percent > 0 ? '+' : ''}${percent}%`);
    setPage(item, 'color', percent < 0 ? '红' : '绿');
  });
  const none = child(com, 'noAdvantage');
  if (none) none.visible = !changes.length;
  if (list) list.visible = changes.length > 0;
}
