import type { EventData, S2C_SyncChatInfo } from '@proto';
import { type BattleRoundResultInfo, ChatPageType, data } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { systemTimer } from '@/platform/timer.ts';
import { tweenValues } from '@/platform/tween.ts';
import { parts, UIComponent, type UIList } from '@/platform/ui/index.ts';
import { showRedPoint, UIMgr } from '@/ui/index.ts';
import { openWindowInQueue } from '@/ui/navigation/navigate.ts';
import { setDrawOffset } from '@/ui/windows/window-animations.ts';
import { needsCamp, JOIN_CAMP_HINT, ChatInput } from './chat-input.ts';
import { EventBox } from './event-box.ts';

type Record = S2C_SyncChatInfo | EventData | BattleRoundResultInfo;
/** A row of any of the three pages. Their classes belong to other features, so this type has only the methods that are called here. */
type Row = UIComponent & { init?(record: Record): void; initByChatInfo?(line: S2C_SyncChatInfo): void; formatTime?(): boolean };

const FOLDED_PAGE = 0, OPENED_PAGE = 1;
const ROW_URLS: readonly string[] = ['ui://通用/通用_聊天对象', 'ui://通用/通用_列表对象_事件', 'ui://通用/通用_列表对象_战报'];
/**
 * Scroll positions from 0 (top) to 1 (end). New lines scroll the list to its end if its position is at least `END_THRESHOLD`.
 * If it is at most `UNREAD_THRESHOLD`, that happens only once after the page was opened.
 */
const END_THRESHOLD = 0.9, UNREAD_THRESHOLD = 0.8;
/** Distance in pixels by which the panel rises when it opens. */
const RISE_DISTANCE = 90;
const IGNORE_TAPS_MS = 500;
const ROW_GAP = 8;

/** Panel at the bottom of the main windows with three pages: chat, events and battle log. */
export class Extension_底部聊天部件 extends UIComponent {
  private readonly ui = parts(this, '通用/通用_聊天系统部件');
  private records: readonly Record[] = [];
  private autoScroll = false;
  private isScrollForced = false;
  /** Index of the event to scroll to; -1 for the last one. */
  private targetIndex = -1;
  private input: ChatInput;
  private box: EventBox;

  private get list(): UIList<Row> {
    return this.ui.list_item;
  }
  private get isFolded(): boolean {
    return this.ui.ctrl.mainCtrl.selectedIndex === FOLDED_PAGE;
  }
  private get page(): number {
    return this.ui.ctrl.ctrl_pagetype.selectedIndex;
  }
  /** The chosen `ChatChannel`. The controller's pages have the same order. */
  private get channel(): number {
    return this.ui.ctrl.ctrl_channel.selectedIndex;
  }

  override constructFromXML(): void {
    super.constructFromXML();
    const { ui, list } = this, bus = ListenerMgr.inst;
    list.setItemProvider(this, () => ROW_URLS[this.page]!);
    list.setItemRenderer(this, (index, row) => this.fillRow(row, this.records[index]));
    list.setVirtual();
    this.input = new ChatInput(ui, () => this.channel);
    this.box = new EventBox(parts(ui.com_event), ui.com_event);
    for (const [button, page] of [[ui.btn_open, ChatPageType.Chat], [ui.btn_chat, ChatPageType.Chat], [ui.btn_event, ChatPageType.Events], [ui.btn_report, ChatPageType.BattleReports]] as const) {
      button.onClick(this, () => (!this.isFolded && page === this.page ? this.fold() : this.open(page)));
    }
    ui.btn_fold.onClick(this, this.fold);
    for (const pages of [ui.ctrl.ctrl_pagetype, ui.ctrl.ctrl_channel]) pages.onChange(this, this.onCtrlStateChange);
    ui.ctrl.mainCtrl.onChange(this, this.updateDraggable);
    bus.on(GameEventType.ChatDataChange, this, (page, channel, toEnd) => channel === this.channel && this.onRecordsChange(page, toEnd));
    bus.on(GameEventType.ChatBattleReportChange, this, (page) => this.onRecordsChange(page));
    bus.on(GameEventType.ChatEventChange, this, (page, at = -1, gone = false) => {
      this.showRedPoints();
      if (page === this.page) this.targetIndex = at;
      this.onRecordsChange(page, gone);
    });
    bus.on(GameEventType.ChatScrollToEnd, this, this.scrollToEnd);
    bus.on(GameEventType.VariableChange, this, () => this.box.refresh());
    systemTimer.loop(1000, this, this.tick);
    this.bindPrivateButton();
    CopyrightMgr.getInstance().uiCopyright(this);
    this.showRedPoints();
    this.onCtrlStateChange();
    this.onDispose(() => {
      for (const owner of [this, this.input, this.box]) bus.offAllCaller(owner);
      if (UIMgr.getInstance().com_chat === this) UIMgr.getInstance().com_chat = null;
    });
  }

  // --- folding ---

  open(page: number): void {
    const { mainCtrl, ctrl_pagetype } = this.ui.ctrl;
    if (this.isFolded) tweenValues(this, RISE_DISTANCE, 0, 0.2, ([y]) => setDrawOffset(this, 0, y!)).ease('backOut');
    mainCtrl.selectedIndex = OPENED_PAGE;
    if (page === this.page) this.onCtrlStateChange();
    else ctrl_pagetype.selectedIndex = page;
  }
  /** Folds the panel to a single line, which shows the newest chat message. */
  fold(): void {
    const { mainCtrl, ctrl_pagetype } = this.ui.ctrl;
    mainCtrl.selectedIndex = FOLDED_PAGE;
    ctrl_pagetype.selectedIndex = ChatPageType.Chat;
    this.scheduleRefresh(false);
  }

  // --- the list ---

  /** Reloads the current page. Main windows call this too, when they show the panel again. */
  onCtrlStateChange(): void {
    const { ctrl_showInput } = this.ui.ctrl, { list, page } = this, isChat = page === ChatPageType.Chat;
    // Each scene keeps its own panel. `com_chat` is the one that was shown last, so that guides point at it.
    UIMgr.getInstance().com_chat = this;
    // The player may have sent a message from the panel of another scene.
    this.input.showCooldown();
    this.autoScroll = true;
    this.targetIndex = -1;
    list.emptyText = isChat && needsCamp(this.channel) ? JOIN_CAMP_HINT : '这里还很安静';
    // Removes all rows, because those of another page have other heights.
    list.numItems = 0;
    [list.valign, list.lineGap] = page === ChatPageType.BattleReports ? ['bottom', 0] : ['top', ROW_GAP];
    this.records = this.getRecords();
    if (!isChat) ctrl_showInput.setPage('hide');
    else if (ctrl_showInput.selectedIndex === 0) ctrl_showInput.setPage('show');
    systemTimer.once(isChat ? 200 : 100, this, this.scrollToEnd);
    this.scheduleRefresh(true);
  }
  private getRecords(): readonly Record[] {
    const { chatData, hangupData, battleData } = data();
    if (this.page === ChatPageType.Events) return hangupData.getActiveEvents();
    return this.page === ChatPageType.BattleReports ? battleData.GetReports() : (chatData.getChannelData(this.channel) ?? []);
  }
  private fillRow(row: Row, record: Record | undefined): void {
    if (!record) return;
    if (row.initByChatInfo) row.initByChatInfo(record as S2C_SyncChatInfo);
    else row.init?.(record);
  }

  private onRecordsChange(page: number, force = false): void {
    if (page !== this.page) return;
    this.records = this.getRecords();
    this.scheduleRefresh(force);
  }
  private scheduleRefresh(force: boolean): void {
    this.isScrollForced ||= force;
    systemTimer.callLater(this, this.refresh);
  }
  private refresh(): void {
    if (this.isDisposed) return console.log('聊天界面已释放');
    const { list, records, page } = this, { fractionY: at, isMoving, isScrolledByPlayer } = list.scroll!, last = records.length - 1;
    const isScrollForced = this.isScrollForced || (!list.numItems && !at);
    this.isScrollForced = false;
    if (page === ChatPageType.Chat && this.isFolded) this.showNewest(records.at(-1) as S2C_SyncChatInfo | undefined);
    this.showRows();
    if (this.isFolded) return;
    if (page === ChatPageType.Events) {
      if (last >= 0) list.scrollToView(this.targetIndex >= 0 && this.targetIndex <= last ? this.targetIndex : last);
      this.targetIndex = -1;
      return;
    }
    // A list that is still moving must scroll on, because during a fight new lines come before it has reached the previous ones.
    if (last >= 0 && (isScrollForced || (!isScrolledByPlayer && (isMoving || at >= END_THRESHOLD || (at <= UNREAD_THRESHOLD && this.autoScroll))))) {
      list.scroll!.scrollToBottom(true);
      if (at > 0) this.autoScroll = false;
    }
  }
  private showRows(): void {
    this.list.numItems = this.isFolded ? 0 : this.records.length;
  }
  private showNewest(line: S2C_SyncChatInfo | undefined): void {
    this.ui.ctrl.ctrl_showTopChat.setPage(!!line);
    if (line) this.ui.page_hide.initByChatInfo(line);
  }
  private scrollToEnd(): void {
    this.showRows();
    this.list.scroll!.scrollToBottom(true);
  }

  private tick(): void {
    // Each main window has its own panel, but they share one countdown. Only the panel that was shown last may advance it, even while it is hidden.
    if (UIMgr.getInstance().com_chat !== this) return;
    this.showRedPoints();
    if (this.page === ChatPageType.Chat) this.input.countDown();
    // `formatTime` removes an event that has expired and returns true. The rows have changed then, so the loop ends.
    else if (this.page === ChatPageType.Events && this.list.children.some((row) => row.formatTime?.())) {
      // `removeEvent` notifies nobody if the server has meanwhile sent a list without the event. Its row would stay then.
      this.records = this.getRecords();
      this.showRows();
    }
  }
  private showRedPoints(): void {
    const { hangupData, chatData } = data();
    showRedPoint(this.ui.btn_event, hangupData.getActiveEvents().length > 0);
    showRedPoint(this.ui.btn_private, chatData.hasUnread());
  }

  // --- private talks ---

  private bindPrivateButton(): void {
    const { btn_private: button, rect } = this.ui;
    button.setClick(openPrivateChat);
    button.dragBounds = { x: rect.x, y: rect.y, width: 0, height: rect.height };
    // Releasing the button after a drag would count as a tap, so taps are ignored for a moment.
    button.on('dragEnd', this, () => {
      button.setClick(null);
      systemTimer.once(IGNORE_TAPS_MS, this, () => button.setClick(openPrivateChat));
    });
  }
  private updateDraggable(): void {
    this.ui.btn_private.draggable = !this.isFolded;
  }
}

/** Opens the private chat. If there are unread messages from friends, the friend who wrote last becomes the partner. */
function openPrivateChat(): void {
  const { chatData, friendData } = data();
  const friend = chatData.private.filter(({ IsNew }) => IsNew).map(({ PlayerId }) => friendData.getFriendInfoById(PlayerId)).findLast(Boolean);
  if (friend) chatData.addFriend2Chat(friend);
  openWindowInQueue('UI_私聊_主界面', null);
}
