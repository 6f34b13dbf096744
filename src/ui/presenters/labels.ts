import { getStrLen } from '@/config/queries/formats.ts';
import type { UIComponent, UIList } from '@/platform/ui/index.ts';
import { write } from './host.ts';

export function setTabBtnList(list: UIList, count: number): void {
  list.removeChildrenToPool();
  for (let i = 0; i < count; i++) list.addItemFromPool('ui://通用/btn_菜单_橙全');
}

const NAME_WIDTH = 12;
/** Fills the name plate over a player's figure. Long names are cut off. */
export function setPlayerHUD(name: string, level: number, com: UIComponent): void {
  write(com, 'label_lv', level);
  write(com, 'txt_name', getStrLen(name) > NAME_WIDTH ? `${cut(name)}...` : name);
}
function cut(name: string): string {
  let kept = '';
  for (const letter of name) {
    if (getStrLen(kept + letter) > NAME_WIDTH) break;
    kept += letter;
  }
  return kept;
}
