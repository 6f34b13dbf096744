/*
 * Fetches the login server's notices and shows them in a panel above the login pages. show sends
 * the request, request checks and stores the answer, showNotice fills the list of titles, and
 * showContent displays one entry as markup. The window's controller "notice" holds whether the
 * panel is open (1) or closed (0). This class also starts the window's title, either after an
 * answer that leaves the panel closed or when the player closes it.
 */
import { data, GameDataMgr } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { Helper } from '@/framework/helper.ts';
import { current } from '@/framework/host/bridge.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { Handler } from '@/platform/handler.ts';
import { host, isWebAddress } from '@/platform/host.ts';
import { killTweens, tween } from '@/platform/tween.ts';
import { parts, type UIButton, type UIEvent } from '@/platform/ui/index.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import type { UI_登陆_主界面 } from './main-window.ts';
import { toNoticeMarkup } from './notice-markup.ts';

interface NoticeEntry {
  Title: string;
  Content: string;
}

const NO_BROWSER_TIP = '由于微信限制，请手动打开手机浏览器粘贴，不见不散哦，么么哒(づ￣ 3￣)づ';

/** Returns the notices in an answer of the server, or null if the answer is missing or can't be read. */
export function parseNotices(answer: unknown): NoticeEntry[] | null {
  // Message is itself a JSON text. The empty object lets a missing answer pass through the
  // destructuring.
  const { Message } = (answer ?? {}) as { Message?: string };
  // An answer without a message means no notices, while no answer at all is a failure. request
  // replaces its list in the first case and keeps the old one in the second.
  if (!Message) return answer ? [] : null;
  try {
    const list: unknown = JSON.parse(Message);
    // The list may contain null, hence "e?."; once Title has proved to be a string, Content can be
    // read without it.
    return Array.isArray(list) ? list.filter((e) => typeof e?.Title === 'string' && typeof e.Content === 'string') : null;
  } catch {
    return null;
  }
}

/** The login server's notices, over the pages of the login window. */
export class NoticeUI {
  /**
   * Survives a failed request, so the notice button can still show what arrived earlier.
   */
  private data: NoticeEntry[] = [];
  /** Whether the player has closed the panel. It then no longer opens by itself, such as when a slow answer arrives. */
  private isDismissed = false;

  constructor(private readonly window: UI_登陆_主界面) {}
  private get ui() {
    return parts(this.window.ui.notice);
  }

  init(): void {
    const { ui, window } = this;
    CopyrightMgr.getInstance().uiCopyright(window.ui.notice);
    parts(ui.frame).closeButton.onClick(this, this.onClickClose);
    window.ui.notice_black.onClick(this, this.onClickClose);
    window.ui.btn_notice.onClick(this, this.onClickNotic);
    ui.desc.on('link', this, (e: UIEvent) => this.onClickLink(String(e.data)));
    // Buttons and entries share their index, because showNotice makes one button for each entry in
    // the same order.
    ui.list_btn.on('clickItem', this, (e: UIEvent) => this.showContent(this.data[ui.list_btn.getChildIndex(e.data as UIButton)]));
  }

  show(): void {
    const board = data().getNoticeUrl();
    // Goes through request even without an address, since the title is started there.
    if (!board) return this.request(null);
    // Cuts off everything before the first "?", so "page?channel=7" becomes "?channel=7". A text
    // without "?" becomes empty.
    const channel = Helper.getQueryOptions2(GameDataMgr.svrUpdateUrl.replace(/^[^?]*/, ''), 'channel');
    const url = `${board}platform=${encodeURIComponent(String(channel))}.android`;
    void NetMgr.getInstance().SendHttpGet(url, Handler.create(this, this.request));
  }
  /** Called with the server's answer: shows the notices in it. */
  request(answer: unknown): void {
    // The window may have closed before the answer came; its view is then null and nothing more is
    // touched.
    const notices = this.window.view && parseNotices(answer);
    if (notices) {
      this.data = notices;
      this.showNotice();
    }
    // The title appears when the player closes the notices. Without notices it is shown here.
    if (this.window.view && !this.window.ui.ctrl.notice.selectedIndex) this.window.StartShowTitle();
  }

  showNotice(): void {
    const { ui, data } = this, panel = this.window.ui.notice;
    // Setting the number creates the buttons, which has to happen before their titles are set.
    ui.list_btn.numItems = data.length;
    data.forEach(({ Title }, i) => (ui.list_btn.getChildAt(i)!.title = Title));
    if (data.length) {
      ui.list_btn.selectedIndex = 0;
      ui.list_btn.scrollToView(0);
      this.showContent(data[0]);
      if (!this.isDismissed) this.window.ui.ctrl.notice.selectedIndex = 1;
    }
    // With the pivot in the middle, the panel grows evenly to all sides from 95% to full size.
    panel.setPivot(0.5, 0.5);
    panel.setScale(0.95, 0.95);
    tween(panel, { scaleX: 1, scaleY: 1 }, 0.25).ease('backOut');
  }
  showContent(entry: NoticeEntry | undefined): void {
    this.ui.desc.title = entry ? toNoticeMarkup(entry.Content) : '';
    // Goes back to the beginning, as the previous notice may have been scrolled down.
    this.ui.desc.scroll?.scrollToView?.(this.ui.desc.getChildAt(0)!);
  }

  /**
   * Any link is copied, but only a web address is opened as well: "123456" just lands on the
   * clipboard. A mini game shows a tip to paste the address into a browser instead.
   */
  onClickLink(link: string): void {
    if (!link) return;
    void Helper.copyToClipboard(link);
    if (!isWebAddress(link)) return;
    if (current.bridge.isMiniGame) UIMgr.getInstance().showListTip(NO_BROWSER_TIP);
    else host.openLink(link);
  }
  onClickClose(): void {
    const { notice, ctrl } = this.window.ui;
    // A running opening animation would go on changing the scale after it is reset below.
    killTweens(notice);
    notice.setScale(1, 1);
    ctrl.notice.selectedIndex = 0;
    this.isDismissed = true;
    this.window.StartShowTitle();
  }
  onClickNotic(): void {
    this.show();
    // Once the player has closed the panel, showNotice no longer opens it, so the button has to do
    // it here.
    this.window.ui.ctrl.notice.selectedIndex = 1;
  }
}
