import { host } from '@/platform/host.ts';
import { road, windows } from '../above.ts';
import { version } from './settings.ts';

type Done = (answer?: any) => void;
/** The host's own interface object, such as a mini-game host's; older hosts lack some of its calls. */
export type HostObject = Readonly<Record<string, any>>;

export interface Dialog {
  title: string;
  content: string;
  showCancel: boolean;
  success: () => void;
}
/** What a purchase is asked for, and what the game server said to it. */
export interface BuyRequest {
  WaresId: string;
}
export interface BuyReply {
  OrderId: string;
  WaresId: string;
  Ext: string;
}
export type PaidHandler = (reply: BuyReply) => void;

const NO_PAYMENT = '这里暂时不能充值';

export const PlatformOS = { DevelopTool: 'devtools', Android: 'android', IOS: 'ios', NONE: '' } as const;

/**
 * The host around the program. This is a plain page; `src/sdk/` has one class for each other kind of host and puts the
 * right one into `current`. Operations that a host lacks do nothing.
 */
export class SDKBase {
  /** Set where the host gives such an object; operations without a meaning of their own go straight to it. */
  base: HostObject | null = null;
  readonly isMiniGame: boolean = false;
  /** Inside a native app, whichever channel it serves. */
  get isApp(): boolean {
    return !!host.shell;
  }
  /** A page without a host that knows the player: accounts are typed in. */
  readonly isTest: boolean = true;
  /** Posts payment logs; the shops set it on the channel that wants them. */
  sdkPayStatistics: { SendHttPost(url: string, body: object, headers: readonly string[], handler: null): unknown } | null = null;
  /** Memory warnings since the last forced collection. */
  gcNum = 0;
  videoAdCallback: ((watched: boolean) => void) | null = null;
  /** Who waits for the login of an app shell. */
  loginCallbackSucc: Done | null = null;
  loginCallbackFail: Done | null = null;
  /** What the last login with the host brought. */
  loginSDKToken = '';
  unionid = '';
  userInfo: { nickName?: string } | null = null;
  curreChannel = 0;

  /** Calls back once, when the host is ready. */
  init(done: () => void): void {
    done();
  }
  protected forward(method: string, ...args: unknown[]): any {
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
    this.forward('showLoading', toast);
  }
  hideLoading(): void {
    this.forward('hideLoading');
  }
  showToast(title: string, icon = 'loading', mask = true): void {
    this.forward('showToast', { title, icon, mask });
  }
  hideToast(): void {
    this.forward('hideToast');
  }

  exitMiniProgram(...args: unknown[]): void {
    this.forward('exitMiniProgram', args);
  }
  exitApp(): void {}
  reStartApp(): void {}

  checkSession(_ok: Done, _fail: Done): void {}
  /** Logs in with the host. Without one there is nobody to ask. */
  login(_channel: number, _seconds: number, _ok: Done, fail: Done): void {
    fail();
  }
  logout(): void {
    road.backToLoginScene();
  }
  getUserInfo(_kind: string, ok: Done, _fail: Done): void {
    ok();
  }
  /** Tells the host who plays. */
  UpDataUserInfo(_isNewRole: boolean): void {}

  // Who wants to pay reads that this host takes no money.
  requestMidasPayment(_request: BuyRequest, _paid: PaidHandler, _reply: BuyReply): number {
    windows.showTip(NO_PAYMENT);
    return 0;
  }
  openCustomerServiceConversation(_request: BuyRequest, _paid: PaidHandler, _reply: BuyReply): void {
    windows.showTip(NO_PAYMENT);
  }
  appPay(_request: BuyRequest, _paid: PaidHandler, _reply: BuyReply): void {
    windows.showTip(NO_PAYMENT);
  }
  sdkPayInfo(_amount: number, _isFirstPay: boolean, _order: string, _payType: number): void {}

  setKeepScreenOn(on: boolean): void {
    if (this.base) this.forward('setKeepScreenOn', { keepScreenOn: on });
    else host.keepScreenOn(on);
  }
  setScreenBrightness(value: number): void {
    this.forward('setScreenBrightness', { value });
  }
  getScreenBrightness(success: (value: unknown) => void): void {
    this.forward('getScreenBrightness', { success });
  }
  setPreferredFramesPerSecond(rate: number): void {
    this.forward('setPreferredFramesPerSecond', rate);
  }
  onMemoryWarning(heard: (warning: { level: number }) => void): void {
    this.forward('onMemoryWarning', heard);
  }
  triggerGC(): void {}
  /** Registers a font file with the host; its family name, or nothing where the page loads fonts itself. */
  loadFont(path: string): string | null | undefined {
    return this.forward('loadFont', path);
  }
  /** Whether the text really is on the clipboard. */
  copyToClipboard(text: string): Promise<boolean> {
    return host.copy(text);
  }

  shareApp(): void {}
  sdkSendEvent(_event: string, _data: unknown): void {}
  sendLoadingLog(_step: string): void {}
  /** The handler hears whether the video was watched to its end. A host without videos counts all as watched. */
  ShowVideoAd(watched: (whole: boolean) => void): void {
    watched(true);
  }
}

export const current = { bridge: new SDKBase() };
