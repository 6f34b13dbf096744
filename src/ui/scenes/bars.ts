import type { UIObject } from '@/platform/ui/index.ts';
import type { Extension_公用底部菜单栏 } from '../hud/menu-bar.ts';
import type { Extension_玩家信息栏 } from '../hud/player-bar.ts';
import { child } from '../presenters/host.ts';
import { RedPointConst } from '../red-point-keys.ts';
import { RedPointSystem } from '../red-points.ts';

/** For a scene's main window when it shows: brings the player's bar and the menu bar up to date. */
export function showBars({ PlayerInfo, Menu }: { PlayerInfo: UIObject; Menu: UIObject }): void {
  (Menu as Extension_公用底部菜单栏).OnShowRefresh();
  (PlayerInfo as Extension_玩家信息栏).OnShowRefresh();
  showMenuDots(Menu);
}

export function showMenuDots(menu: UIObject): void {
  const city = child(menu, 'btn_tomaincity');
  RedPointSystem.setRedPoint(city, RedPointConst.MAIN_CITY, city);
  RedPointSystem.setRedPoint(child(menu, 'btn_tobag'), RedPointConst.BAG);
}
