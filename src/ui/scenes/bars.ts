import type { S2C_SyncChatInfo } from '@proto';
import { data } from '@/data/index.ts';
import { type Parts, parts, type UIObject } from '@/platform/ui/index.ts';
import { RedPointConst } from '../red-point-keys.ts';
import { RedPointSystem, showRedPoint } from '../red-points.ts';

type Bars = Parts<'主城/主城_主界面'>;

/** Called when a scene's main window is shown: updates the player's bar and the menu bar. */
export function refreshBars(menu: Bars['Menu'], player: Bars['PlayerInfo']): void {
  menu.OnShowRefresh();
  player.OnShowRefresh();
  showMenuDots(menu);
}

/** Returns a handler for `GameEventType.PriveteChatChange` that shows a dot on the button when somebody writes to the player in private. */
export const showDotOnPrivateChat = (button: UIObject) => ({ PlayerId }: S2C_SyncChatInfo) => {
  if (PlayerId !== data().playerData.id) showRedPoint(button, true);
};

export function showMenuDots(menu: Bars['Menu']): void {
  const { btn_tomaincity: city, btn_tobag } = parts(menu);
  RedPointSystem.setRedPoint(city, RedPointConst.MAIN_CITY, city);
  RedPointSystem.setRedPoint(btn_tobag, RedPointConst.BAG);
}
