/*
 * Popup with actions for one friend. A single popup object serves every friend: `show` binds its
 * buttons to the given friend and then places it beside the portrait. The owner must call
 * `dispose` at the end, after which the menu can't be shown again.
 */
import type { FriendBaseInfo } from '@proto';
import { CatchPlayerStatus } from '@/data/enums.ts';
import { data } from '@/data/index.ts';
import { parts, type UIComponent, UIPackage, uiRoot } from '@/platform/ui/index.ts';
import { featureHooks } from '@/ui/higher-layers.ts';
import { UIMgr } from '@/ui/index.ts';

/** Menu beside a friend's portrait: profile, duel, chat, and the friend's catch room. */
export class FriendMenu {
  private readonly popup = UIPackage.createObject('好友', 'popup_好友_用户操作') as UIComponent;
  readonly ui = parts(this.popup, '好友/popup_好友_用户操作');

  constructor(private readonly close: () => void) {}

  show(friend: FriendBaseInfo, head: UIComponent): void {
    const { popup, ui } = this, { PlayerId: id, PlayerName, RealSvrId } = friend;
    const choices = [
      [ui.btn_info, () => UIMgr.getInstance().OpenOtherPlayerInfoWindow(id, RealSvrId)],
      [ui.btn_fight, () => UIMgr.getInstance().Open切磋请求(id, PlayerName)],
      [ui.btn_chat, () => {
        UIMgr.getInstance().chatWith(friend);
        this.close();
      }],
      [ui.btn_catchIn, () => featureHooks.enterCatchRoomByFriendId(CatchPlayerStatus.捕捉, id)],
      [ui.btn_catchView, () => featureHooks.enterCatchRoomByFriendId(CatchPlayerStatus.围观, id)],
    ] as const;
    // Handlers are set on every `show`, since they capture that call's friend.
    for (const [button, choose] of choices) {
      button.setClick(() => {
        uiRoot.hidePopup(popup);
        choose();
      });
    }
    ui.ctrl.catching.setPage(!!data().friendData.getFriendIsCatchByPlayerId(id));
    uiRoot.showPopup(popup, head);
    // For a portrait 100 wide and 80 high, this is the point 70 from its left edge and 40 above
    // its top.
    const beside = head.localToLocal(uiRoot, 0.7 * head.width, -0.5 * head.height);
    // Set after `showPopup`, so that this position is the one that stays. With a root 720 wide and
    // a popup 200 wide, x is at most 520.
    popup.setXY(Math.min(beside.x, uiRoot.width - popup.width), Math.min(Math.max(0, beside.y), uiRoot.height - popup.height));
  }
  dispose(): void {
    uiRoot.hidePopup(this.popup);
    this.popup.dispose();
  }
}
