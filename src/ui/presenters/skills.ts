/*
 * Fills the parts of a skill panel and the cell of a learning machine from data that the caller
 * has looked up. Parts are found by name, and the panel's missing ones are passed over, so layouts
 * with fewer parts can use the same functions.
 */
import type { SkillSummary } from '@/config/queries/pets/skills.ts';
import { UiConst } from '@/config/UiConst.ts';
import type { UIComponent, UILoader, UIObject } from '@/platform/ui/index.ts';
import type { BagItem, VT_背包_道具 } from '../cells/item-cell.ts';
import { child, getChildList, setVars, setPage, setChildText } from './children.ts';
import { typeProvider } from './pets.ts';

export const getSkillTypeUrl = (type: number): string => `${UiConst.COMMON_URL}技能标签_${type}`;

export function setSKillUI(panel: UIComponent, skill: SkillSummary): void {
  setChildText(panel, 'text_name', skill.skillName);
  typeProvider(child(panel, 'label_type'), skill.skillTypeId);
  const numbers = getChildList(panel, 'list_power');
  // The order must match the places in the list: power, hit, PP. A hit of 0 shows as '-' and a PP
  // of 0 as '不限', while a power of 0 stays 0. Without the list, each place is null.
  [skill.power, skill.hit || '-', skill.PP || '不限'].forEach((value, i) => setSimpleCount(numbers?.getChildAt(i) ?? null, value));
  setPage(child(panel, 'skillType'), 'type', skill.info.Style);
  const picture = child(panel, 'load_type') as UILoader | null;
  if (picture) picture.url = getSkillTypeUrl(skill.skillTypeId);
  // The text lies one level deeper, in a component that has the same name.
  setChildText(child(panel, 'text_desc'), 'text_desc', skill.skillDesc);
}

export function setSimpleCount(com: UIObject | null, count: string | number): void {
  setVars(child(com, 'title'), { count });
}

/** Shows a learning machine: a bag entry or, with `byId`, any machine by its id. */
export function setStudyCom02(info: BagItem & { name: string }, cell: UIComponent, byId = false): void {
  setChildText(cell, 'title', info.name);
  const item = child(cell, 'item') as VT_背包_道具 | null;
  // By id, just the id and the count are handed on; otherwise the cell gets the whole bag entry.
  if (byId) item?.initByIdNum(info.id, info.count);
  else item?.Init(info);
  item?.ShowInfo(false);
}
