/*
 * Turns an account that was typed, made up for the device or provided by the host into a login,
 * and then moves on to the start page. A click or show leads to onLoginAccount, which sends the
 * signed query; onLoginAccountCallback takes the answer, fills accountData and moves the window
 * on. current.bridge decides the way: with isTest the typed or device account is used, otherwise
 * the host is asked. Answers can arrive after the window has closed, so window.view is checked
 * before they touch the page. init must run before show, because it attaches the handlers.
 */
import { data } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { Helper } from '@/framework/helper.ts';
import { current } from '@/framework/host/bridge.ts';
import { startSettings, getVersionText } from '@/framework/host/settings.ts';
import { getExtension, getSuperLoginFlag, getSuperLoginUrl, isSuperLogin } from '@/framework/host/switches.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { stringify } from '@/net/log.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { Handler } from '@/platform/handler.ts';
import { storage } from '@/platform/storage.ts';
import { parts, type UILabel } from '@/platform/ui/index.ts';
import { UIMgr } from '@/ui/index.ts';
import { toQueryString, createRandomText, createSignedQuery } from './account-query.ts';
import { parseLoginReply } from './account-reply.ts';
import type { UI_登陆_主界面 } from './main-window.ts';
import { LoginPageIndex } from './pages.ts';

const LOGIN_TIMEOUT_SECONDS = 30;
const DEVICE_ACCOUNT_KEY = 'autoLogin';
const TYPED_ACCOUNT_KEY = 'account';

/** The account page. On a plain web page players type their account; any other host provides it. */
export class LoginAccountUI {
  /** Whether the player accepts the privacy policy. */
  yinsiToogle = true;
  private account = '';

  constructor(private readonly window: UI_登陆_主界面) {}
  private get ui() {
    return this.window.ui;
  }
  private get accountInput() {
    return parts(this.ui.input).txt_input;
  }

  init(): void {
    const { ui } = this, { isApp, isTest } = current.bridge, review = CopyrightMgr.getInstance().isCopyright;
    const automatic = isTest && getExtension('autoLogin') === 'true';
    if (automatic) this.account = getDeviceAccount();
    ui.input.visible = isTest && !automatic;
    ui.g_yinsi.visible = isApp && !isTest;
    // The box doesn't flip by itself: onConsent changes yinsiToogle and then copies it here, so
    // the two can't drift apart.
    ui.btn_yinsi.changeStateOnClick = false;
    ui.btn_yinsi.selected = this.yinsiToogle;
    ui.btn_yinsi.onClick(this, this.onConsent);
    ui.txt_yinsi.on('link', this, this.showPrivacy);
    ui.btn_bangding.visible = false;
    ui.btn_bangding.onClick(this, this.BindAccount);
    ui.txt_version.text = getVersionText();
    ui.loader_gamestart.url = UrlConst.FONT_GAME_START;
    ui.logo.url = review ? UrlConst.BigPic_游戏标题过审 : UrlConst.BigPic_游戏标题;
    ui.btn_loginaccount.onClick(this, isTest ? this.onLoginAccountTest : this.onLoginAccountSDK);
    this.accountInput?.on('submit', this, this.onLoginAccountTest);
    if (this.accountInput) this.accountInput.text = storage.get(TYPED_ACCOUNT_KEY);
  }

  show(): void {
    this.ui.ctrl.page.selectedIndex = LoginPageIndex.PAGE_INDEX_登陆账号;
    const { isApp, isTest } = current.bridge;
    // In an app the login starts without a click. It still passes the consent check in
    // onLoginAccountSDK.
    if (isApp && !isTest) this.onLoginAccountSDK();
  }

  private onConsent(): void {
    this.yinsiToogle = !this.yinsiToogle;
    this.ui.btn_yinsi.selected = this.yinsiToogle;
    // Withdrawing consent ends here; giving it is stored and starts the login at once.
    if (!this.yinsiToogle) return;
    storage.set('agree_privacy', 'true');
    this.onLoginAccountSDK();
  }
  private async showPrivacy(): Promise<void> {
    const rules = await this.window.openRules('隐私');
    const frame = rules?.getChild<UILabel>('frame');
    if (frame) frame.title = '隐私政策';
  }

  /** Logs in on a plain web page: with the typed account, or with one created for the device. */
  onLoginAccountTest(): void {
    const account = this.account || this.accountInput.text.trim();
    if (!account) return UIMgr.getInstance().showListTip('登录账号是个空账号');
    // A device account isn't stored here, or it would turn up in the input as if it had been
    // typed.
    if (!this.account) storage.set(TYPED_ACCOUNT_KEY, account);
    const root = data();
    this.onLoginAccount(account, root.getCreatePlayerChannel(), root.getLoginFlag(), '');
  }

  /** Logs in with the account of the host. */
  onLoginAccountSDK(): void {
    if (!this.yinsiToogle) return UIMgr.getInstance().showListTip('需要同意隐私政策');
    const { bridge } = current, root = data(), channel = root.getCreatePlayerChannel();
    // The host may answer, or the app shell report another login, when the player is in the game already. That must not show the spinner.
    const failed = () => {
      bridge.hideToast();
      if (this.window.view) UIMgr.getInstance().showListTip('登录账号失败2');
    };
    // An app answers with uid and token; on other hosts the account is the nickname, and the token
    // is the one already in the bridge.
    const loggedIn = (answer?: { uid?: string; token?: string }) => {
      bridge.hideToast();
      if (!this.window.view) return;
      if (bridge.isApp) bridge.loginSDKToken = answer?.token ?? '';
      const account = bridge.isApp ? answer?.uid : bridge.userInfo?.nickName;
      // Without an account the text 'null' is sent, since an empty string falls through the ||
      // too. The token is read from the bridge, so an app's token has to be stored there first.
      this.onLoginAccount(account || 'null', channel, root.getLoginFlag(), bridge.loginSDKToken);
    };
    // Two steps in the host: the user's data first, then the login. The digit at the end of each
    // message tells where it failed: 1 for the user data, 2 for the host's login, 3 for the login
    // server.
    bridge.getUserInfo(String(channel), () => {
      bridge.showToast('登录账号');
      bridge.curreChannel = channel;
      bridge.login(channel, LOGIN_TIMEOUT_SECONDS, loggedIn, failed);
    }, () => UIMgr.getInstance().showListTip('登录账号失败1'));
  }

  onLoginAccount(account: string, channel: number, flag: string, token: string): void {
    UIMgr.getInstance().showWait();
    if (isSuperLogin()) return void this.SuperLogin();
    const { unionid, getChannelId } = current.bridge;
    // The order of the keys becomes their order in the signed text, so moving one changes the
    // signature. getChannelId is taken off the bridge and therefore needs call to get its this
    // back.
    const query = { account, channel, flag, token, enc: createRandomText(), union_id: unionid, sub_channel: getChannelId.call(current.bridge) };
    this.request(data().getLoginUrl() + createSignedQuery(query, startSettings.GAME_SIGN_WORD ?? ''), this.onLoginAccountCallback);
  }
  private async SuperLogin(): Promise<void> {
    try {
      // Loaded only here, because only support staff need the encryption.
      const { createSuperLoginQuery } = await import('./super-login.ts');
      this.request(getSuperLoginUrl() + createSuperLoginQuery(this.accountInput.text, getSuperLoginFlag()), this.onLoginAccountCallback);
    } catch (error) {
      console.error('[login] the support login failed:', error);
      // null takes the path of a refused login, which closes the spinner and shows the hint.
      this.onLoginAccountCallback(null);
    }
  }
  private request(url: string, onAnswer: (answer: unknown) => void): void {
    // Callers hand over bare methods, so call has to give them their this.
    void NetMgr.getInstance().SendHttpGet(url, Handler.create(this, (answer: unknown) => this.window.view && onAnswer.call(this, answer)));
  }

  onLoginAccountCallback(answer: unknown): void {
    UIMgr.getInstance().closeWait();
    // Checked before anything is stored, so a refused login leaves accountData as it was.
    const reply = parseLoginReply(answer);
    if (!reply) {
      console.error('[login] the login server refused the account, or its answer lacks the token or a readable list:', stringify(answer));
      return UIMgr.getInstance().showListTip('登录账号失败3');
    }
    const { ui } = this, { accountData } = data();
    ui.g_yinsi.visible = false;
    accountData.gameSvrList = reply.servers;
    accountData.playerList = { List: reply.players };
    accountData.token = reply.Token;
    // Missing optional fields get a fallback, so that nothing from an earlier login stays behind.
    accountData.lastSvrid = reply.LastSvrId ?? 0;
    accountData.ext = reply.Ext ?? '';
    accountData.openid = reply.OpenId ?? '';
    accountData.ShowSvrToken = reply.ShowSvrToken ?? null;
    ui.btn_bangding.visible = !CopyrightMgr.getInstance().isCopyright && !current.bridge.isApp && !reply.UnionId;
    storage.set('player_ip', reply.Ip ?? '');
    this.window.processLoginResult();
    this.window.showEnterGame();
  }

  /** Links the player's messenger account to this account. The user data is encrypted, and only the login server can read it. */
  BindAccount(): void {
    const { bridge } = current;
    // The web applet has its own page for this.
    if (Helper.isWebApplets()) return;
    const failed = (error: unknown) => console.log('绑定账号失败', error);
    bridge.login(0, LOGIN_TIMEOUT_SECONDS, (login?: { code?: string }) => {
      // In the game, the invisible button with which the host asks for the profile would catch a tap.
      if (!this.window.view) return;
      bridge.getUserInfo('3', (user?: { encryptedData: string; iv: string; signature: string }) => {
        if (!user) return failed('no user data');
        // Built from the login address: 'login?' becomes 'unionid_set?', and the query follows
        // directly. An address without 'login?' would stay unchanged.
        const { encryptedData, iv, signature } = user, url = data().getLoginUrl().replace('login?', 'unionid_set?');
        this.hideBindButton();
        this.request(url + toQueryString({ encryptedData, iv, signature, token: login?.code ?? bridge.loginSDKToken }), this.hideBindButton);
      }, failed);
    }, failed);
  }
  private hideBindButton(): void {
    if (this.window.view) this.ui.btn_bangding.visible = false;
  }
}

/** Returns this device's own account. It is made up at the first login and stored. */
function getDeviceAccount(): string {
  // Falls back to a random number as text, such as '0.73'. Storing it straight away gives the same
  // account at the next start.
  const kept = storage.get(DEVICE_ACCOUNT_KEY) || String(Math.random());
  storage.set(DEVICE_ACCOUNT_KEY, kept);
  return kept;
}
