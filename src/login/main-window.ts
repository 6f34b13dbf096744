/*
 * Runs the login window from the account page to the connection with a game server. onAwake
 * prepares the pages, onShow opens the first one, processLoginResult turns the stored account data
 * into a server list and a chosen server, and enterGame leads on to a new character or into the
 * game. The page objects call back into this window and share its servers and currentSelectServer.
 * A page change goes through showPage, which keeps the record of the previous and current page.
 */
import { data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { current } from '@/framework/host/bridge.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { host } from '@/platform/host.ts';
import { loader } from '@/platform/load/loader.ts';
import { stage } from '@/platform/stage/stage.ts';
import { storage } from '@/platform/storage.ts';
import type { Picture } from '@/platform/stage/texture.ts';
import { parts, type Transition, UIPackage } from '@/platform/ui/index.ts';
import { type BaseUI, showUI, Win } from '@/ui/index.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { LoginAccountUI } from './account-page.ts';
import { CreatePlayerUI } from './create-page.ts';
import { EnterGameUI } from './enter-page.ts';
import { GameServerLogin } from './game-login.ts';
import { NoticeUI } from './notice.ts';
import { INVALID_INDEX } from './pages.ts';
import { 开场白 } from './opening-speech.ts';
import { SelectServerUI } from './server-page.ts';
import { ServerList } from './servers.ts';

/**
 * A page's show has to set the window's controller "page" itself, because showPage reads the new
 * index from there afterwards.
 */
interface Page {
  show(): void;
}

/** The login window. Each of its pages has its own object: account, start, servers, new character. Notices are shown above the pages. */
export class UI_登陆_主界面 extends Win('登陆/登陆_主界面', GameServerLogin) {
  lastPageIndex = INVALID_INDEX;
  currentPageIndex = INVALID_INDEX;
  /**
   * Empty instead of null, so that pages can read it before an account has logged in.
   */
  servers = new ServerList([], []);
  private readonly accountPage = new LoginAccountUI(this);
  private readonly startPage = new EnterGameUI(this);
  private readonly serverPage = new SelectServerUI(this);
  private readonly createPage = new CreatePlayerUI(this);
  private readonly notice = new NoticeUI(this);
  private startTransition: Transition;
  private isTitleShown = false;

  /**
   * LoginScene.OnInit requests just one of the two pictures. This choice has to agree with it, or
   * onShow may find no loaded picture.
   */
  private get backgroundUrl(): string {
    return GameTimeMgr.getInstance().loginSceneStyle === 0 ? UrlConst.BigPic_登录背景图 : UrlConst.BigPic_登录背景图2;
  }

  override onAwake(): void {
    storage.set('openid', '');
    // Handlers are attached here, once for each window. The page for new characters isn't in the
    // list, so it can't count on an init call.
    for (const part of [this.accountPage, this.startPage, this.serverPage, this.notice]) part.init();
    this.listenToConnection();
    const { ui } = this, style = GameTimeMgr.getInstance().loginSceneStyle === 0 ? 'sun' : 'night';
    ui.ctrl.style.setSelectedPage(style);
    parts(ui.gif).ctrl.style.setSelectedPage(CopyrightMgr.getInstance().isCopyright ? 'review' : style);
    // The style's name is also the name of a transition, so a new style needs both a controller
    // page and a transition called the same.
    this.startTransition = ui.trans[style];
    ui.logo.alpha = ui.gif.alpha = 0;
    CopyrightMgr.getInstance().uiCopyright(this.view);
  }

  override onShow(): void {
    const picture = loader.get<Picture>(this.backgroundUrl);
    // The flag belongs to the picture itself, so it is set before the loader below shows it.
    if (picture) picture.pixelated = true;
    this.ui.loader_bg.url = this.backgroundUrl;
    this.showPage(this.accountPage);
    data().runtimeConfig.InitWhenEnterLoginFirstTime();
    // Desktop browsers allow no sound before the first click.
    if (host.isMobile) this.playMusic();
    else stage.on('click', this, this.playMusic);
    // Without a notice address this call starts the title at once, which needs the transition that
    // onAwake has chosen.
    this.notice.show();
  }
  private playMusic(): void {
    // Later clicks would otherwise start the music again. On mobile hosts no listener was added,
    // and there is nothing to remove.
    stage.off('click', this, this.playMusic);
    AudioMgr.inst.playBGM(UrlConst.Audio_BGM_登录, 0.6);
  }

  StartShowTitle(): void {
    // The notices call this after an answer and each time their panel is closed, but the title may
    // play only once.
    if (this.isTitleShown) return;
    this.isTitleShown = true;
    this.ui.trans.title.play();
    this.startTransition.play();
  }

  private showPage(page: Page): void {
    this.lastPageIndex = this.currentPageIndex;
    // The old index is saved before show switches the controller, and the new one is read after
    // it. Going from the account page to the servers gives last 0 and current 2.
    page.show();
    this.currentPageIndex = this.ui.ctrl.page.selectedIndex;
  }
  override showLoginAccount(): void {
    this.showPage(this.accountPage);
  }
  showEnterGame(): void {
    this.showPage(this.startPage);
  }
  showSelectServer(): void {
    this.showPage(this.serverPage);
  }
  showCreatePlayer(): void {
    // The speech calls this long after the check below, when the window may have closed, so the
    // view is tested again.
    const create = () => void (this.view && this.showPage(this.createPage));
    void UIPackage.get('登陆')?.loadAssets().then(() => {
      if (!this.view) return;
      if (CopyrightMgr.getInstance().isCopyright) create();
      else showUI(开场白, this.backgroundUrl, create);
    });
  }

  /**
   * Needs the server and player lists already stored in the account data. A missing list counts as
   * empty.
   */
  processLoginResult(): void {
    const { accountData } = data();
    this.servers = new ServerList(accountData.gameSvrList ?? [], accountData.playerList?.List ?? []);
    // An account without a character on any listed server is reported as new.
    if (!this.servers.myCharacterServers.length) current.bridge.sdkSendEvent('gameStep', 'new_loginAccount');
    // A second login brings a new list, in which the chosen server may be closed or have another address.
    this.currentSelectServer = accountData.GetServerById(this.currentSelectServer?.ServerId ?? 0) ?? this.servers.getPreferred(accountData.lastSvrid);
  }

  enterGame(): void {
    const server = this.currentSelectServer;
    if (!server) return console.error('还没有选择服务器');
    // An empty address marks a server that can't be entered.
    if (!server.TCPAddr) return UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('服务器已关闭'));
    const { accountData } = data();
    // Stored before the check for a character, so the choice is remembered even when the player
    // first has to create one.
    accountData.lastSvrid = server.ServerId;
    if (!accountData.GetPlayerInfoByServerId(server.ServerId)) return this.showCreatePlayer();
    void this.loginGameServer((loggedIn) => {
      if (loggedIn) this.loadPlayer();
      else UIMgr.getInstance().showListTip('进入游戏失败：无法连接到服务器');
    });
  }

  /** Opens the window with the rules on a topic as soon as its code and files are loaded. Returns null if it can't be opened. */
  async openRules(key: string): Promise<BaseUI | null> {
    // Loading takes time, so the view is tested after it: a window closed meanwhile opens nothing
    // and gives null.
    return (await this.loadGame()) && this.view ? UIMgr.getInstance().openExplain(key) : null;
  }

  override onDestroy(): void {
    // Both pictures are released, whichever of them this login has shown.
    for (const picture of [UrlConst.BigPic_登录背景图, UrlConst.BigPic_登录背景图2]) ResMgr.getInstance().clearBigTexture(picture);
    this.isTitleShown = false;
  }
}
