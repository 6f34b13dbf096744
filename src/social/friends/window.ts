/*
 * Runs the friends window, where one virtual list serves friends, search results, blocked players
 * and requests, and a separate page handles lent pets. Which list is shown isn't stored in a field
 * but derived from three view controllers, so these must be set before anything reads shownList. A
 * change of tab goes through showPage and showList, which reset the list and call draw; draw fills
 * it from the shared data and then updates counts and buttons. Taps lead to the requests module,
 * whose answers change that data, and draw, handed to follow in onShow, shows the result.
 */
import type { FriendBaseInfo } from '@proto';
import { GetFriendConfigTable } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { LayerName } from '@/framework/constants.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { silentOptions } from '@/net/ask.ts';
import { NetId } from '@/net/net-regist.ts';
import { parts, type UIComponent, type UIList, UIPackage, uiRoot } from '@/platform/ui/index.ts';
import { RedPointConst, RedPointSystem, Win } from '@/ui/index.ts';
import { FriendMenu } from './friend-menu.ts';
import { HelpPage } from './help-page.ts';
import { answerAllRequests, findPlayer, collectFlower, sendFlower } from './requests.ts';
import { VT_好友_我的好友, VT_好友_查找用户, type VT_好友_申请用户 } from './rows.ts';

type List = 'friends' | 'search' | 'black' | 'requests';
type Row = VT_好友_我的好友 | VT_好友_查找用户 | VT_好友_申请用户;

/**
 * Search results and blocked players share one row component; fillRow tells it which of the two it
 * is showing.
 */
const ROW_URLS: Record<List, string> = {
  friends: 'ui://好友/listitem_好友_我的好友信息',
  search: 'ui://好友/listitem_好友_查找用户',
  black: 'ui://好友/listitem_好友_查找用户',
  requests: 'ui://好友/listitem_好友_申请用户',
};
const EMPTY_TEXTS: Record<List, string> = { friends: '还没有好友，点“更多”去找几位吧', search: '写下名字或 ID，就能找到他', black: '没有拉黑过谁', requests: '暂时没有新的申请' };
const getFriendData = () => data().friendData;

/** The friends window, with pages for friends and their flowers, friend requests, and lent pets. */
export class UI_好友_主界面 extends Win('好友/好友_主界面') {
  override layerName = LayerName.Fixed;
  override configRes = ['item', 'pet', 'assistKivaronRewards', 'friendConfig'];
  private helpPage: HelpPage;
  private friendMenu: FriendMenu;
  private moreMenu: UIComponent;

  /**
   * The requests tab comes first and ignores the other two controllers. If both of those were on,
   * search would win. The pets tab yields 'friends' as well, unless one of them is on.
   */
  private get shownList(): List {
    const { page, search, black } = this.ui.ctrl;
    if (page.selectedPage === '申请') return 'requests';
    return search.selectedPage === 'true' ? 'search' : black.selectedPage === 'true' ? 'black' : 'friends';
  }

  override onAwake(): void {
    super.onAwake();
    const { ui } = this, list = ui.list as unknown as UIList<Row>;
    this.helpPage = new HelpPage(ui.help);
    this.friendMenu = new FriendMenu(() => this.closeWin());
    this.bindMoreMenu();
    // Read whenever the list needs a row, so the row type follows the controllers without a new
    // provider.
    list.setItemProvider(this, () => ROW_URLS[this.shownList]);
    list.setVirtual();
    ui.ctrl.page.onChange(this, this.showPage);
    ui.btn_search.onClick(this, this.search);
    ui.txt_input.on('submit', this, this.search);
    for (const button of [ui.btn_cancel, ui.btn_cancel02]) button.onClick(this, () => this.showList('friends'));
    // The wrapper keeps click arguments away from sendFlower, where a first argument would be
    // taken as the one friend to send to.
    ui.btn_sendAll.onClick(this, () => sendFlower());
    ui.btn_getAll.onClick(this, () => collectFlower());
    ui.btn_acceptAll.onClick(this, () => answerAllRequests(false));
    ui.btn_refuseAll.onClick(this, () => answerAllRequests(true));
    // Servers don't announce who is catching, so this is requested again when friends come or go, unless the last answer is less than a minute old.
    this.listen(`NetIn:${NetId.S2C_UpdateFriendOnlineStatus}`, () => getFriendData().getFriendIsCatchData(silentOptions));
  }
  private bindMoreMenu(): void {
    const { btn_plus } = this.ui;
    // This menu is created apart from the window's own view, which is why onDestroy has to dispose
    // of it.
    this.moreMenu = UIPackage.createObject('好友', 'popup_好友_黑名单选择') as UIComponent;
    const { btn_add, btn_black } = parts(this.moreMenu, '好友/popup_好友_黑名单选择');
    btn_plus.onClick(this, () => uiRoot.showPopup(this.moreMenu, btn_plus));
    btn_add.onClick(this, () => {
      // Drops the results of an earlier search, so that the search page opens empty.
      getFriendData().friendSearchs = [];
      this.showList('search');
    });
    btn_black.onClick(this, () => this.showList('black'));
  }
  override onShow(page = 0): void {
    this.ui.ctrl.page.setSelectedIndex(page);
    // Called directly so that the page is also prepared when the window opens on the tab that is
    // already selected.
    this.showPage();
    this.follow(this.draw);
  }

  private showPage(): void {
    // Leaves search or the blacklist on each change of tab, so returning to the friends tab starts
    // with the friends.
    this.showList('friends');
    // Requested each time this tab is entered. The draw inside showList has already shown what was
    // known before, until the answer comes.
    if (this.ui.ctrl.page.selectedPage === '协战') data().helpPetData.getFriendHelpData();
  }
  /** Chooses which list the friends' page shows. The page of requests has only one list. */
  private showList(list: Exclude<List, 'requests'>): void {
    const { search, black } = this.ui.ctrl;
    uiRoot.hidePopup(this.moreMenu);
    search.setPage(list === 'search');
    black.setPage(list === 'black');
    // Removes all rows, because those of another list have another height.
    this.ui.list.numItems = 0;
    // Without this, a short list could open at the position where a long one was left.
    this.ui.list.scroll!.scrollToTop();
    // Asks for the derived list, not the argument: on the requests tab the argument is 'friends'
    // although no friends are shown.
    if (this.shownList === 'friends') getFriendData().getFriendIsCatchData();
    this.draw();
  }

  private search(): void {
    this.ui.list.scroll!.scrollToTop();
    findPlayer(this.ui.txt_input.text);
  }

  private draw(): void {
    const { shownList, ui } = this, { sortedFriends, friendSearchs, friendBlacks, friendRequests } = getFriendData(), list = ui.list as unknown as UIList<Row>;
    list.emptyText = EMPTY_TEXTS[shownList];
    list.fill({ friends: sortedFriends, search: [...friendSearchs], black: [...friendBlacks], requests: [...friendRequests] }[shownList], (row, who, i) => this.fillRow(row, who, i));
    // The pets page is drawn only while its tab is selected; showPage draws it when the player
    // switches to it.
    if (ui.ctrl.page.selectedPage === '协战') this.helpPage.draw();
    this.showCounts();
  }
  private fillRow(row: Row, who: FriendBaseInfo, i: number): void {
    // The row's class decides how it is filled. Only friend rows get the index, for their
    // background, and a handler that opens the menu beside the head.
    if (row instanceof VT_好友_我的好友) {
      row.init(who, i);
      row.setHeadHandler((head) => this.friendMenu.show(who, head));
    } else if (row instanceof VT_好友_查找用户) row.init(who, this.shownList === 'black');
    else row.init(who);
  }

  private showCounts(): void {
    const { ui } = this, { friends, friendRequests } = getFriendData();
    ui.txt_count.setVars({ friend: friends.length, max: GetFriendConfigTable().Get_key('friendListLimited')?.[0]?.Value ?? 0, online: friends.filter((one) => one.IsOnline).length });
    ui.txt_flower.setVars({ count: data().playerData.getVariable(PlayerVariableId.好友收花数量) });
    for (const button of [ui.tab_friend, ui.btn_getAll]) RedPointSystem.setRedPoint(button, RedPointConst.FRIEND_GET);
    for (const button of [ui.tab_request, ui.btn_acceptAll]) RedPointSystem.setRedPoint(button, RedPointConst.FRIEND_REQUEST);
    // These conditions match the checks in sendFlower, collectFlower and answerAllRequests, so a
    // button is enabled only when its tap would send a request.
    ui.btn_sendAll.enabled = friends.some((one) => !one.SentFlowerStatus);
    ui.btn_getAll.enabled = friends.some((one) => one.PendGetFlowerStatus === 1);
    ui.btn_acceptAll.enabled = ui.btn_refuseAll.enabled = friendRequests.length > 0;
  }

  override onDestroy(): void {
    super.onDestroy();
    this.friendMenu.dispose();
    // The popup is taken off the screen before it is disposed of, in case the window is destroyed
    // while the menu is open.
    uiRoot.hidePopup(this.moreMenu);
    this.moreMenu.dispose();
  }
}
