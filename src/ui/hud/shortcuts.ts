/*
 * Wires a set of HUD buttons to the windows they open. Constant tables pair button names with
 * window names and red point keys, and loops over them do the wiring. Click handlers are attached
 * once at construction, while `refresh` reads the current data again and can be repeated.
 */
import { ActBackType, data } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { parts, UIButton, UIComponent } from '@/platform/ui/index.ts';
import { RedPointConst } from '../red-point-keys.ts';
import { RedPointSystem } from '../red-points.ts';
import { openWindow } from '../navigation/navigate.ts';
import { UIMgr } from '../UIMgr.ts';

const WINDOWS_BY_BUTTON = {
  btn_task: 'UI_任务_主界面',
  btn_friend: 'UI_好友_主界面',
  btn_mail: 'UI_邮箱_主界面',
  btn_vip: 'UI_vip礼包_主界面',
  btn_phone: 'UI_绑定手机',
} as const;
const RANKING_WINDOW = 'UI_主城_排行榜';
/**
 * `btn_phone` and `btn_rank` have no entry, so `refresh` sets no red point on them.
 */
const RED_POINTS_BY_BUTTON = { btn_task: RedPointConst.TASK, btn_friend: RedPointConst.FRIEND, btn_mail: RedPointConst.MAIL, btn_vip: RedPointConst.VIP } as const;
/**
 * `Object.entries` widens keys to `string`; the cast keeps the literal names, so that
 * `this[button]` type-checks.
 */
const typedEntries = <K extends string, V>(o: Record<K, V>) => Object.entries(o) as [K, V][];

/** The row of round buttons in the main city. */
export class Extension_主城_底部快捷按钮 extends UIComponent {
  private readonly ui = parts(this, '主城/主城_底部快捷按钮');
  btn_task: UIButton;
  btn_friend: UIButton;
  btn_mail: UIButton;
  btn_vip: UIButton;
  btn_phone: UIButton;
  btn_rank: UIButton;

  override constructFromXML(): void {
    super.constructFromXML();
    const { btn_task, btn_friend, btn_mail, btn_vip, btn_phone, btn_rank } = this.ui;
    // Must precede the loop below, which finds the buttons as fields of `this` by their table
    // keys.
    Object.assign(this, { btn_task, btn_friend, btn_mail, btn_vip, btn_phone, btn_rank });
    for (const [button, window] of typedEntries(WINDOWS_BY_BUTTON)) this[button].onClick(this, () => openWindow(window));
    // Not in the table, because this window opens from the callback of the ranking request instead
    // of directly on the tap.
    btn_rank.onClick(this, () => data().rankData.getFightRankData(() => openWindow(RANKING_WINDOW)));
    btn_vip.visible = !CopyrightMgr.getInstance().isCopyright;
  }
  refresh(): void {
    const phone = data().activity.getDetail(ActBackType.Act_Back_Type_绑定手机);
    for (const [button, key] of typedEntries(RED_POINTS_BY_BUTTON)) RedPointSystem.setRedPoint(this[button], key);
    // Until the player has added a phone number, there is a reward for it.
    this.btn_phone.visible = !!phone && !phone.Param && !CopyrightMgr.getInstance().isCopyright;
  }
}

const LEFT_MENU_WINDOW = 'UI_好友_左菜单栏弹框';
/** Button that opens the friends' menu at the left edge. */
export class Extension_公用菜单按钮 extends UIButton {
  override constructFromXML(): void {
    // A single slot: if another such button is constructed, it takes the place of this one.
    UIMgr.getInstance().com_left_menu = this;
    super.constructFromXML();
    this.onClick(this, () => openWindow(LEFT_MENU_WINDOW));
  }
}
