import { GetBoxListUnlockTable } from '@/config/index.ts';
import { getTowerSetting } from '@/config/queries/modes/modes.ts';
import { data } from '@/data/index.ts';
import { GameEventType } from '@/framework/events.ts';
import { Win } from '@/ui/index.ts';
import { SkyTowerFriendBox } from './friend-box.ts';

const getTowerData = () => data().skyTowerData;

/** The treasure boxes of the sky tower: the player's own and those of their friends. */
export class UI_爬塔_秘宝 extends Win('爬塔/爬塔_秘宝') {
  override configRes = ['skyTowerBox', 'skyTowerConfig', 'boxListUnlock', 'openBoxWithDiamond'];

  override onAwake(): void {
    super.onAwake();
    const { ctrl, btn_ok } = this.ui;
    this.labelListShowAdd(true);
    btn_ok.onClick(this, this.closeWin);
    ctrl.page.onChange(this, this.showPage);
    for (const event of [GameEventType.SkyTowerBoxUpdate, GameEventType.SkyTowerFriendBoxUpdate, GameEventType.Bag_item] as const) this.listen(event, this.showPage);
  }
  override onShow(): void {
    this.ui.ctrl.page.setPage(0);
    this.showPage();
  }
  private showPage(): void {
    if (this.ui.ctrl.page.selectedIndex) this.showFriends();
    else this.showOwn();
  }

  private showOwn(): void {
    const info = getTowerData().skyTowerBoxInfo, { leftTimeSelfOpen, list } = this.ui;
    if (!info) return;
    leftTimeSelfOpen.setVars({ count: getTowerSetting('openSelfieBoxTimes') - info.OpenSelfBoxTimes });
    const boxes = [...info.BoxList, ...(info.BoxList.length < GetBoxListUnlockTable().all().length ? [null] : [])];
    list.fill(boxes, (cell, box) => cell.refreshBySkyBox(box));
  }
  private showFriends(): void {
    const { leftTimeFriendOpen, list_friend } = this.ui;
    leftTimeFriendOpen.setVars({ count: getTowerSetting('openFriendBoxTimes') - (getTowerData().skyTowerBoxInfo?.OpenFriendBoxTimes ?? 0) });
    getTowerData().getSkyTowerFriendBoxData(({ BoxList }) => {
      if (!this.view) return;
      const at = list_friend.scroll?.posY ?? 0;
      list_friend.fill(BoxList.flatMap((friend) => SkyTowerFriendBox.createBoxsFrom(friend) ?? []), (cell, entry) => cell.refreshByFriendBox(entry));
      if (list_friend.scroll) list_friend.scroll.posY = at;
    });
  }
}
