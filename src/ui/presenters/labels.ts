/*
 * Refills a list with pooled tab buttons, and writes a player's level and name onto a plate, with
 * the name limited by its measured width.
 */
import { getStrLen } from '@/config/queries/formats.ts';
import type { UIComponent, UIList } from '@/platform/ui/index.ts';
import { setChildText } from './children.ts';

export function setTabBtnList(list: UIList, count: number): void {
  // Without this, a second call would add its buttons to those of the first.
  list.removeChildrenToPool();
  for (let i = 0; i < count; i++) list.addItemFromPool('ui://通用/btn_菜单_橙全');
}

const MAX_NAME_WIDTH = 12;
/** Fills the name plate over a player's figure. Long names are cut off. */
export function setPlayerHUD(name: string, level: number, com: UIComponent): void {
  setChildText(com, 'label_lv', level);
  setChildText(com, 'txt_name', getStrLen(name) > MAX_NAME_WIDTH ? `${truncateName(name)}...` : name);
}
/**
 * Goes by code points, so an emoji's surrogate pair is never split. Seven Chinese characters
 * measure 14 and keep six; the dots come on top of the 12.
 */
function truncateName(name: string): string {
  let kept = '';
  for (const letter of name) {
    if (getStrLen(kept + letter) > MAX_NAME_WIDTH) break;
    kept += letter;
  }
  return kept;
}
