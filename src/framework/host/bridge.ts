import { host } from '@/platform/host.ts';
import { startup, windows } from '../higher-layers.ts';
import { version } from './settings.ts';

type HostCallback = (answer?: any) => void;
/** API object that a host provides, as mini-game hosts do. Older hosts lack some of its functions. */
export type HostObject = Readonly<Record<string, any>>;

export interface Dialog {
  title: string;
  content: string;
  showCancel: boolean;
  success: () => void;
}
/** `BuyRequest` asks the game server to open an order, `BuyReply` is the server's answer. */
export interface BuyRequest {
  WaresId: string;
}
export interface BuyReply {
  OrderId: string;
  WaresId: string;
  Ext: string;
}
export type PaymentHandler = (reply: BuyReply) => void;

const NO_PAYMENT_TIP = '这里暂时不能充值';

export const PlatformOS = { DevelopTool: 'devtools', Android: 'android', IOS: 'ios', NONE: '' } as const;

/**
 * The host that the game runs in. This base class is for a plain web page; `src/sdk/` has a class for each other kind of host
 * and puts the right one into `current.bridge`. Methods that a host doesn't support do nothing.
 */
export class SDKBase {
  /** The host's API object, if it has one. Methods without logic of their own call it directly. */
  base: HostObject | null = null;
  readonly isMiniGame: boolean = false;
  /** Whether the game runs inside a native app, of any publishing channel. */
  get isApp(): boolean {
    return !!host.shell;
  }
  /** Whether players type in their account, because no host logs them in. */
  readonly isTest: boolean = true;
  /** Sends payment logs. Set only on the publishing channel that collects them. */
  sdkPayStatistics: { SendHttPost(url: string, body: object, headers: readonly string[], handler: null): unknown } | null = null;
  /** Number of memory warnings since the last forced garbage collection. */
  gcNum = 0;
  videoAdCallback: ((watched: boolean) => void) | null = null;
  /** Callbacks of the login that is pending in the native app shell. */
  loginCallbackSucc: HostCallback | null = null;
  loginCallbackFail: HostCallback | null = null;
  /** `loginSDKToken`, `unionid` and `userInfo`: results of the last login with the host. */
  loginSDKToken = '';
  unionid = '';
  userInfo: { nickName?: string } | null = null;
  curreChannel = 0;

  /** Calls back once, when the host is ready. */
  init(done: () => void): void {
    done();
  }
  protected callHost(method: string, ...args: unknown[]): any {
    return this.base?.[method]?.(...args);
  }

  getGameVer(): string {
    return version.GameVer;
  }
  getPlatform(): string {
    return PlatformOS.NONE;
  }
  getSystem(): string {
    return '';
  }
  getModel(): string {
    return '';
  }
  /** Id of the sub-channel. Only native apps have one. */
  getChannelId(): string {
    return '';
  }
  /** Height in stage pixels of the band that the screen's notch takes. */
  getStatusBarHeight(): number {
    return host.notch();
  }
  getUserDataPath(): string | undefined {
    return this.base?.env?.USER_DATA_PATH;
  }

  showModal({ title, content, showCancel, success }: Dialog): void {
    windows.showDialog(title, content, showCancel, success);
  }
  showLoading(toast: { title: string }): void {
    this.callHost('showLoading', toast);
  }
  hideLoading(): void {
    this.callHost('hideLoading');
  }
  showToast(title: string, icon = 'loading', mask = true): void {
    this.callHost('showToast', { title, icon, mask });
  }
  hideToast(): void {
    this.callHost('hideToast');
  }

  exitMiniProgram(...args: unknown[]): void {
    this.callHost('exitMiniProgram', args);
  }
  exitApp(): void {}
  reStartApp(): void {}

  checkSession(_ok: HostCallback, _fail: HostCallback): void {}
  /** Logs in with the host's account system. A plain page has none, so this fails. */
  login(_channel: number, _seconds: number, _ok: HostCallback, fail: HostCallback): void {
    fail();
  }
  logout(): void {
    startup.backToLoginScene();
  }
  /** Overridden by `WX`: fetches the player's profile first, if `_kind` is "3". */
  getUserInfo(_kind: string, ok: HostCallback, _fail: HostCallback): void {
    ok();
  }
  /** Called at each login, and when the player's VIP level rises. */
  UpDataUserInfo(_isNewRole: boolean): void {}

  // Payments in the host's own currency, in a chat with customer service, and in a native app.
  // A plain page takes no payments: these methods only tell the player so.
  requestMidasPayment(_request: BuyRequest, _paid: PaymentHandler, _reply: BuyReply): number {
    windows.showTip(NO_PAYMENT_TIP);
    return 0;
  }
  openCustomerServiceConversation(_request: BuyRequest, _paid: PaymentHandler, _reply: BuyReply): void {
    windows.showTip(NO_PAYMENT_TIP);
  }
  appPay(_request: BuyRequest, _paid: PaymentHandler, _reply: BuyReply): void {
    windows.showTip(NO_PAYMENT_TIP);
  }
  /** Overridden by `WX`: reports a payment for statistics. `_amount` is in hundredths of a yuan. */
  sdkPayInfo(_amount: number, _isFirstPay: boolean, _order: string, _payType: number): void {}

  setKeepScreenOn(on: boolean): void {
    if (this.base) this.callHost('setKeepScreenOn', { keepScreenOn: on });
    else host.keepScreenOn(on);
  }
  setScreenBrightness(value: number): void {
    this.callHost('setScreenBrightness', { value });
  }
  getScreenBrightness(success: (value: unknown) => void): void {
    this.callHost('getScreenBrightness', { success });
  }
  setPreferredFramesPerSecond(rate: number): void {
    this.callHost('setPreferredFramesPerSecond', rate);
  }
  onMemoryWarning(handler: (warning: { level: number }) => void): void {
    this.callHost('onMemoryWarning', handler);
  }
  triggerGC(): void {}
  /** Registers a font file with the host and returns its family name, or nothing when the page loads fonts itself. */
  loadFont(path: string): string | null | undefined {
    return this.callHost('loadFont', path);
  }
  /** Resolves to whether the text was copied. */
  copyToClipboard(text: string): Promise<boolean> {
    return host.copy(text);
  }

  shareApp(): void {}
  sdkSendEvent(_event: string, _data: unknown): void {}
  sendLoadingLog(_step: string): void {}
  /** Shows an advertising video and calls back with whether the player watched it to the end; always true on hosts without videos. */
  ShowVideoAd(onWatched: (whole: boolean) => void): void {
    onWatched(true);
  }
}

export const current = { bridge: new SDKBase() };
