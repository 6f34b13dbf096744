/*
 * Shows the chosen server and the player's character there, and passes clicks on to the window.
 * init attaches the handlers; show must run again after another server is chosen, because it reads
 * currentSelectServer just at that moment. It also starts loading the city, which goes on while
 * the player is on the page.
 */
import { data } from '@/data/index.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts } from '@/platform/ui/index.ts';
import { loadCityAhead } from './load-city-ahead.ts';
import type { UI_登陆_主界面 } from './main-window.ts';
import { LoginPageIndex } from './pages.ts';
import { isInMaintenance, getStatePage } from './servers.ts';

/** The start page: the chosen server, the player's character there, and the start button. */
export class EnterGameUI {
  constructor(private readonly window: UI_登陆_主界面) {}
  private get ui() {
    return this.window.ui;
  }

  init(): void {
    this.ui.btn_entergame.icon = UrlConst.FONT_BTN_GAME_START;
    this.ui.btn_entergame.onClick(this, () => this.window.enterGame());
    this.ui.btn_default_server.onClick(this, () => this.window.showSelectServer());
  }

  show(): void {
    loadCityAhead();
    const { ui } = this, server = this.window.currentSelectServer;
    ui.ctrl.page.selectedIndex = LoginPageIndex.PAGE_INDEX_进入游戏;
    const player = server && data().accountData.GetPlayerInfoByServerId(server.ServerId);
    ui.btn_default_server.title = server ? `${server.ServerId}服 - ${server.SvrName}` : '选择服务器';
    parts(ui.btn_default_server).ctrl.c_state.selectedIndex = server ? getStatePage(server) : 0;
    const closed = !!server && isInMaintenance(server);
    ui.btn_entergame.title = closed ? '本服维护' : '开始';
    // Written for both cases, so the lock of a closed server goes away when an open one is shown
    // next. With no server chosen the button stays open.
    ui.btn_entergame.grayed = closed;
    ui.btn_entergame.touchable = !closed;
    ui.txt_enterPlayerName.text = player ? `${player.PlayerName} Lv.${player.PlayerLevel}` : '';
    ui.ctrl.showName.selectedPage = player ? 'true' : 'false';
  }
}
