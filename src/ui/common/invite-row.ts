import type { FriendBaseInfo } from '@proto';
import { parts, UIComponent } from '@/platform/ui/index.ts';

/** The row of a friend who can be invited. */
export class VT_通用_招募 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_招募');

  /** The invite button, in the colour that `setStyle` has chosen. */
  get add() {
    return this.ui.ctrl.btnColor.selectedPage === 'blue' ? this.ui.add_blue : this.ui.add;
  }
  init(friend: FriendBaseInfo, canBeInvited: boolean): void {
    this.ui.ctrl.showBtn.setPage(canBeInvited ? 1 : 0);
    this.ui.head.RefreshByFriendInfo(friend);
  }
  setStyle(title: string, tip: string, color: 'gold' | 'blue'): void {
    this.ui.ctrl.btnColor.setPage(color);
    this.add.title = title;
    this.ui.text_tip.text = tip;
  }
  setBgColor(row: number): void {
    this.ui.ctrl.bgColor.setPage(row % 2);
  }
  setNewMsgLabel(count: number): void {
    this.ui.ctrl.showNewMsgLabel.setPage(count > 0);
    this.ui.label_newMsg.title = String(count);
  }
}
