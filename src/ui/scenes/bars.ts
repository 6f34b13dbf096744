import type { Parts, UIObject } from '@/platform/ui/index.ts';
import { RedPointConst } from '../red-point-keys.ts';
import { RedPointSystem } from '../red-points.ts';
import type { BaseUI } from '../windows/base-ui.ts';

type Bars = Parts<'主城/主城_主界面'>;

/** Called when a scene's main window is shown: updates its bars. `friendsButton` opens the friends' menu. */
export function refreshBars(window: BaseUI, menu: Bars['Menu'], player: Bars['PlayerInfo'], friendsButton: UIObject): void {
  menu.OnShowRefresh();
  player.OnShowRefresh();
  RedPointSystem.fetchData();
  window.follow(() => {
    player.refresh();
    menu.showMarks();
    RedPointSystem.setRedPoint(friendsButton, RedPointConst.PRIVATE_CHAT);
  });
}
