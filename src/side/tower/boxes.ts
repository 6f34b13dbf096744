/*
 * Fills two lists from the same `skyTowerBoxInfo`: the player's own box slots and the boxes of
 * friends. The window starts on the first page, and friends' boxes are requested again whenever
 * the player turns to the other one. The cells do the opening, deleting and buying by themselves.
 */
import { GetBoxListUnlockTable } from '@/config/index.ts';
import { getTowerSetting } from '@/config/queries/modes/modes.ts';
import { data } from '@/data/index.ts';
import { Win } from '@/ui/index.ts';
import { getFriendBoxes } from './friend-box.ts';

const getTowerData = () => data().skyTowerData;

/** The treasure boxes of the sky tower: the player's own and those of their friends. */
export class UI_爬塔_秘宝 extends Win('爬塔/爬塔_秘宝') {
  override configRes = ['skyTowerBox', 'skyTowerConfig', 'boxListUnlock', 'openBoxWithDiamond'];

  override onAwake(): void {
    super.onAwake();
    const { ctrl, btn_ok } = this.ui;
    this.labelListShowAdd(true);
    btn_ok.onClick(this, this.closeWin);
    ctrl.page.onChange(this, () => ctrl.page.selectedIndex && getTowerData().getSkyTowerFriendBoxData());
  }
  override onShow(): void {
    this.ui.ctrl.page.setPage(0);
    this.follow(this.showBoxes);
  }
  private showBoxes(): void {
    const info = getTowerData().skyTowerBoxInfo, { leftTimeSelfOpen, leftTimeFriendOpen, list, list_friend } = this.ui;
    if (!info) return;
    leftTimeSelfOpen.setVars({ count: getTowerSetting('openSelfieBoxTimes') - info.OpenSelfBoxTimes });
    // `null` stands for a slot still to be bought. With 3 slots owned and 5 rows in the unlock
    // table, the list has 4 cells; with 5 owned, the extra cell is gone.
    const boxes = [...info.BoxList, ...(info.BoxList.length < GetBoxListUnlockTable().all().length ? [null] : [])];
    list.fill(boxes, (cell, box) => cell.refreshBySkyBox(box));
    leftTimeFriendOpen.setVars({ count: getTowerSetting('openFriendBoxTimes') - info.OpenFriendBoxTimes });
    list_friend.fill(getFriendBoxes(), (cell, entry) => cell.refreshByFriendBox(entry));
  }
}
