import { type Parts, parts } from '@/platform/ui/index.ts';
import { RedPointConst } from '../red-point-keys.ts';
import { RedPointSystem } from '../red-points.ts';

/** For a scene's main window when it shows: brings the player's bar and the menu bar up to date. */
export function showBars({ PlayerInfo, Menu }: Pick<Parts<'通用/通用_场景'>, 'PlayerInfo' | 'Menu'>): void {
  Menu.OnShowRefresh();
  PlayerInfo.OnShowRefresh();
  showMenuDots(Menu);
}

export function showMenuDots(menu: Parts<'通用/通用_场景'>['Menu']): void {
  const { btn_tomaincity: city, btn_tobag } = parts(menu);
  RedPointSystem.setRedPoint(city, RedPointConst.MAIN_CITY, city);
  RedPointSystem.setRedPoint(btn_tobag, RedPointConst.BAG);
}
