/*
 * Lets the player choose a game server and shows the character that the account has there. show
 * fills the groups, opens the first one and picks a default; a click on a group replaces the
 * servers on the right, and a click on a server changes the window's currentSelectServer, which
 * enterGame uses. The lists come from window.servers, so processLoginResult has to run before
 * show. Each choice that isn't in maintenance is also stored as the account's last server.
 */
import type { AccountPlayer, GameServer } from '@/data/player/account-data.ts';
import { data } from '@/data/index.ts';
import { startup } from '@/framework/higher-layers.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { parts, UIButton, UIComponent, type UIEvent, UIPackage } from '@/platform/ui/index.ts';
import type { UI_登陆_主界面 } from './main-window.ts';
import { LoginPageIndex } from './pages.ts';
import { getGroupTitle, isInMaintenance, getDefaultServer, getStatePage } from './servers.ts';

/**
 * Pages of the controller c_role of the whole server page. The rows have a controller of the same
 * name, which uses only 0 and 1.
 */
const CharacterPage = { none: 0, one: 1, maintenance: 2 };

/** One server of the list, with a mark when the account has a character there. */
export class UI_登陆_服务器角色列表对象 extends UIButton {
  currentServer: GameServer | null = null;
  currentPlayer: AccountPlayer | null = null;

  /**
   * Sets each state for both outcomes, so a row that showed another server before keeps no mark or
   * grey from it.
   */
  Init(server: GameServer, player: AccountPlayer | null): void {
    this.currentServer = server;
    this.currentPlayer = player;
    const { title_up, ctrl } = parts(this, '登陆/btn_登陆_服务器');
    title_up.text = `${server.ServerId}服-${server.SvrName}`;
    ctrl.c_state.selectedIndex = getStatePage(server);
    ctrl.c_role.selectedIndex = player ? 1 : 0;
    this.grayed = isInMaintenance(server);
    // A server in maintenance can't be clicked. It can still be the chosen one through the
    // default, which show handles.
    this.touchable = !this.grayed;
    CopyrightMgr.getInstance().uiCopyright(this);
  }
}

/** The portrait of one of the account's characters. Its method exists once the game's code is loaded. */
interface CharacterCard extends UIComponent {
  /**
   * Optional, because the component may exist without this method; callers have to use "?.".
   */
  RefreshByLoginServerAccountPlayer?(player: AccountPlayer | null): void;
}

/** The server page: groups of servers on the left, the servers of the chosen group on the right. */
export class SelectServerUI {
  private currentSelectServerList: readonly GameServer[] = [];
  /** Index of the group whose servers are shown. */
  private formerIndex_serGroup = 0;
  /**
   * Made at the first character shown and reused for later ones.
   */
  private card: CharacterCard | null = null;

  constructor(private readonly window: UI_登陆_主界面) {}
  private get ui() {
    return parts(this.window.ui.selectserver);
  }
  private get account() {
    return data().accountData;
  }

  init(): void {
    const { ui, window } = this;
    parts(ui.frame).closeButton.onClick(this, () => this.onClickClose());
    ui.btn_enter_game.onClick(this, () => window.enterGame());
    ui.btn_create_player.onClick(this, () => window.showCreatePlayer());
    // A virtual list has objects only for the items in view, so the click handler must convert the
    // index. If item 10 is the first in view, child 2 is item 12.
    ui.list_servergroup.setVirtual();
    ui.list_servergroup.setItemRenderer(this, this.renderListItemServerGroup);
    ui.list_servergroup.on('clickItem', this, (e: UIEvent) => this.onClickServerGroupItem(ui.list_servergroup.childIndexToItemIndex(ui.list_servergroup.getChildIndex(e.data as UIButton))));
    ui.list_serverlist.setItemRenderer(this, this.renderListItemServerItem);
    // The row carries its server, so no index is needed here.
    ui.list_serverlist.on('clickItem', this, (e: UIEvent) => this.onClickServerListItem(e.data as UI_登陆_服务器角色列表对象));
  }

  show(): void {
    const { ui, window } = this, { serverGroupIds, myCharacterServers } = window.servers;
    window.ui.ctrl.page.selectedIndex = LoginPageIndex.PAGE_INDEX_选择服务器;
    // Three groups make four items when the account has characters, since their servers get an
    // item of their own at the top.
    ui.list_servergroup.numItems = serverGroupIds.length + (myCharacterServers.length ? 1 : 0);
    // Must come before the default is picked, because that choice is made from the servers of the
    // open group.
    this.showGroup(0);
    window.currentSelectServer = getDefaultServer(this.currentSelectServerList, window.currentSelectServer, myCharacterServers.length > 0);
    this.selectCurrentServer();
    const server = window.currentSelectServer;
    // The account's last server stays unchanged here, and no portrait is loaded.
    if (server && isInMaintenance(server)) ui.ctrl.c_role.selectedIndex = CharacterPage.maintenance;
    else this.refreshPlayerInfoAfterSelectServer();
  }
  onClickClose(): void {
    this.window.showEnterGame();
  }

  /** Returns the servers of an item in the list of groups. If the account has characters, the first item holds all servers on which it has one. */
  private getGroupServers(item: number): readonly GameServer[] {
    const { serverGroup, serverGroupIds, myCharacterServers } = this.window.servers;
    // Shifts the index past the item for the player's own servers: with characters, item 1 is the
    // first group; without them, item 0 is.
    const own = myCharacterServers.length ? 1 : 0;
    // An item without a group, such as item 0 of an empty list, gives no servers instead of an
    // error.
    return own && item === 0 ? myCharacterServers : (serverGroup.get(serverGroupIds[item - own]!) ?? []);
  }
  renderListItemServerGroup(index: number, item: UIButton): void {
    const own = this.window.servers.myCharacterServers.length > 0;
    item.title = own && index === 0 ? '我的角色' : getGroupTitle(this.getGroupServers(index));
    if (own) CopyrightMgr.getInstance().uiCopyright(item);
  }
  renderListItemServerItem(index: number, item: UI_登陆_服务器角色列表对象): void {
    const server = this.currentSelectServerList[index]!;
    item.Init(server, this.account.GetPlayerInfoByServerId(server.ServerId));
  }

  private showGroup(item: number): void {
    this.formerIndex_serGroup = item;
    // Has to be set before the number of rows, as the row renderer looks up its server in this
    // list.
    this.currentSelectServerList = this.getGroupServers(item);
    this.ui.list_servergroup.selectedIndex = item;
    this.ui.list_serverlist.numItems = this.currentSelectServerList.length;
  }
  private selectCurrentServer(): void {
    // Compares the objects themselves. If the chosen server is in another group, the index is -1
    // and no row is marked, but the choice stays.
    this.ui.list_serverlist.selectedIndex = this.currentSelectServerList.indexOf(this.window.currentSelectServer!);
  }
  onClickServerGroupItem(item: number): void {
    // A second click on the open group would only draw the same rows again.
    if (item === this.formerIndex_serGroup) return;
    this.showGroup(item);
    this.selectCurrentServer();
  }
  onClickServerListItem(row: UI_登陆_服务器角色列表对象): void {
    if (row.currentServer === this.window.currentSelectServer) return;
    this.window.currentSelectServer = row.currentServer;
    this.refreshPlayerInfoAfterSelectServer();
  }

  refreshPlayerInfoAfterSelectServer(): void {
    const server = this.window.currentSelectServer, { account } = this;
    // processLoginResult passes this id to getPreferred when the server list is built again. 0
    // stands for no choice.
    account.lastSvrid = server?.ServerId ?? 0;
    const player = account.GetPlayerInfoByServerId(account.lastSvrid);
    this.ui.ctrl.c_role.selectedIndex = player ? CharacterPage.one : CharacterPage.none;
    if (player) void this.showCard(player);
  }
  /**
   * The portrait needs the game's code, so the rest of the page appears first and the card follows
   * when that code is ready.
   */
  private async showCard(player: AccountPlayer): Promise<void> {
    await startup.gameReady();
    // The player may have left the login during the wait, and the panel would then be gone.
    if (!this.window.view) return;
    const { playerinfo } = this.ui;
    // Adds the card only once; otherwise each chosen server would put another portrait on top.
    this.card ??= playerinfo.addChild(UIPackage.createObject('通用', '通用_人物头像_方形全') as CharacterCard);
    this.card.touchable = false;
    this.card.RefreshByLoginServerAccountPlayer?.(player);
  }
}
