import { startSettings } from '@/framework/host/settings.ts';
import { type BuyReply, type BuyRequest, type HostObject, PlatformOS, type PaymentHandler, SDKBase } from '@/framework/host/bridge.ts';
import { host } from '@/platform/host.ts';
import { stage } from '@/platform/stage/stage.ts';
import { storage } from '@/platform/storage.ts';
import { ChannelType } from '@/framework/host/channels.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { handleUpdates, loadSubPackages } from './mini-start.ts';
import { payByHost, payByCustomerService, createPaymentLog, reportPayments } from './mini-pay.ts';
import { finishVideoAd } from './sdk-callback.ts';

const GC_INTERVAL_MS = 180_000;
/** If the safe area begins lower than this, in pixels, the screen has a notch, which needs an additional margin. */
const NOTCH_THRESHOLD = 20;
const NOTCH_MARGIN = 12;
const LOG_PATH = '/dataAnalysis/saveUserBehaviorLogV2';
/** Value of `kind` with which `getUserInfo` fetches the player's profile from the host. */
const PROFILE_KIND = '3';

type Callback = (answer?: any) => void;

/** The messenger's mini-game host. `base` is its interface object, `qxSDK` the publisher's services in it. */
export class WX extends SDKBase {
  override readonly isMiniGame = true;
  override readonly isTest = false;
  systemInfo: HostObject | null = null;
  /** The last login through the publisher's services. */
  loginRes: { open_id: string; union_id?: string; app_id?: string } | null = null;
  videoAd: HostObject | null = null;
  private isAdLoading = false;
  sendLoadingLogDone = false;
  /** Undefined until the host has answered, some time after the start. */
  networkType: string | undefined;
  /** The host's number for the place from which the game was opened, such as a shared link. */
  sceneId = 0;
  pre_gc_time = 0;

  constructor() {
    super();
    this.base = host.global<HostObject>('wx');
    if (!this.base) console.error('wx 获取window系统类初始化失败!');
  }
  private get publisherSdk(): HostObject | null {
    return this.base?.qxSDK ?? null;
  }
  private get miniSettings() {
    return startSettings.GAME_MINI ?? {};
  }
  private get shareOptions() {
    return { imageUrlId: this.miniSettings.shareId, imageUrl: this.miniSettings.shareUrl };
  }

  override init(done: () => void): void {
    if (!this.base) return done();
    console.log(this.getUserDataPath());
    this.callHost('getNetworkType', { success: (answer: { networkType: string }) => (this.networkType = answer.networkType) });
    this.sceneId = this.callHost('getLaunchOptionsSync')?.scene ?? 0;
    this.systemInfo = attempt(() => this.callHost('getSystemInfoSync')) ?? null;
    this.callHost('showShareMenu', {});
    this.callHost('onShareAppMessage', () => this.shareOptions);
    // A mini-game's page gets no focus event when the player comes back, so raise it here.
    this.callHost('onShow', () => stage.emit('focus'));
    this.createVideoAd();
    this.setNativeFiles();
    handleUpdates(this);
    loadSubPackages(this, done);
  }

  private createVideoAd(): void {
    if (!this.base?.createRewardedVideoAd) return;
    this.videoAd = attempt(() => this.publisherSdk?.createRewardedVideoAd({ adUnitId: this.miniSettings.videoAdUnit })) ?? null;
    this.videoAd?.onClose((close?: { isEnded?: boolean }) => finishVideoAd(!!close?.isEnded));
  }
  /** Names the folders whose files are on the device already. All other files are downloaded and cached. */
  setNativeFiles(): void {
    const adapter = host.global<{ autoCacheFile: boolean; nativefiles: string[] }>('MiniAdpter');
    if (!adapter) return;
    adapter.autoCacheFile = true;
    adapter.nativefiles.push(`${this.getUserDataPath()}/res/`, 'subpack/res/', 'subpack/font/');
  }
  /** Does nothing, because the game's font is in a sub-package. */
  override loadFont(): undefined {}

  override showModal(dialog: { title: string; content: string; showCancel: boolean; success: () => void }): void {
    this.callHost('showModal', { ...dialog, success: (answer: { confirm: boolean }) => answer.confirm && dialog.success() });
  }
  override shareApp(): void {
    this.callHost('shareAppMessage', this.shareOptions);
  }
  override copyToClipboard(data: string): Promise<boolean> {
    return new Promise((copied) => this.callHost('setClipboardData', { data, success: () => copied(true), fail: () => copied(false) }));
  }

  // --- account ----------------------------------------------------------------------------------------------------

  override checkSession(success: Callback, fail: Callback): void {
    this.callHost('checkSession', { success, fail });
  }

  override login(channel: number, seconds: number, ok: Callback, fail: Callback): void {
    if (channel === ChannelType.Channel_Type_RQ_WB) return this.loginWithPublisher(ok, fail);
    this.callHost('login', {
      timeout: seconds * 1000,
      success: (answer: { code?: string }) => {
        if (!answer.code) return fail(answer);
        this.loginSDKToken = answer.code;
        storage.set('login_code', answer.code);
        ok(answer);
      },
      fail,
    });
  }
  private loginWithPublisher(ok: Callback, fail: Callback): void {
    const answer: Promise<WX['loginRes']> = (async () => this.publisherSdk?.login())();
    answer.then((result) => {
      if (!result?.open_id) return fail(result);
      this.loginRes = result;
      this.loginSDKToken = result.open_id;
      this.unionid = result.union_id ?? '';
      storage.set('login_code', result.open_id);
      storage.set('openid', result.open_id);
      ok(result);
    }, fail);
  }

  override getUserInfo(kind: string, ok: Callback, fail: Callback): void {
    if (kind !== PROFILE_KIND) return ok();
    const onProfile = (answer: { userInfo: WX['userInfo'] }) => {
      this.userInfo = answer.userInfo;
      ok(answer);
    };
    this.callHost('getSetting', {
      success: (answer: { authSetting: Record<string, boolean> }) => {
        if (answer.authSetting['scope.userInfo']) this.callHost('getUserInfo', { success: onProfile, fail });
        else this.requestProfileByTap(onProfile, fail);
      },
      fail,
    });
  }
  /** Asks for the player's profile. The host gives it only after a tap on a button of its own, so an invisible one covers the whole screen. */
  private requestProfileByTap(onProfile: Callback, fail: Callback): void {
    const { screenWidth: width, screenHeight: height } = this.systemInfo ?? {};
    const style = { left: 0, top: 0, width, height, lineHeight: height, backgroundColor: '#00000000', color: '#ffffff', textAlign: 'center', fontSize: 20 };
    const button = this.callHost('createUserInfoButton', { type: 'text', text: '', style });
    if (!button) return fail();
    button.onTap((answer: { userInfo?: object }) => {
      // Destroy the button even if the player has refused. It is invisible and would catch every further tap.
      button.destroy();
      if (answer.userInfo) onProfile(answer);
      else fail();
    });
    button.show();
  }

  /** Called at each login, and when the player's VIP level rises. */
  override UpDataUserInfo(): void {
    reportPayments();
  }

  // --- payment and ads --------------------------------------------------------------------------------------------

  override requestMidasPayment(request: BuyRequest, paid: PaymentHandler, reply: BuyReply): number {
    payByHost((order) => this.callHost('requestMidasPayment', order), request, paid, reply);
    return 0;
  }
  override openCustomerServiceConversation(request: BuyRequest, paid: PaymentHandler, reply: BuyReply): void {
    payByCustomerService((order) => this.callHost('openCustomerServiceConversation', order), request, paid, reply);
  }
  override sdkPayInfo(amount: number, isFirstPay: boolean, order: string, payType: number): void {
    const { loginRes, systemInfo, networkType, sceneId } = this;
    if (!this.sdkPayStatistics || !loginRes || !systemInfo || !this.miniSettings.logServer) return;
    const log = createPaymentLog({ loginRes, systemInfo, networkType, sceneId, version: this.getGameVer() }, { amount, isFirstPay, order, payType });
    this.sdkPayStatistics.SendHttPost(this.miniSettings.logServer + LOG_PATH, log, ['Content-Type', 'application/json'], null);
  }

  override ShowVideoAd(onWatched: (whole: boolean) => void): void {
    // Ignores a second tap while an ad is loading. The host would refuse the second ad, and the first one would no longer be rewarded.
    if (this.isAdLoading && this.videoAdCallback) return;
    const ad = this.videoAd;
    this.videoAdCallback = onWatched;
    const failAd = (reason: unknown) => {
      console.error('the rewarded video failed:', reason);
      UIMgr.getInstance().showListTip('暂时没有广告，过一会儿再来吧');
      finishVideoAd(false);
    };
    if (!ad) return failAd('the host offers no rewarded videos');
    const show = async () => ad.show();
    this.isAdLoading = true;
    show().catch(async () => {
      await ad.load();
      await ad.show();
    }).catch(failAd).finally(() => (this.isAdLoading = false));
  }

  // --- statistics and device --------------------------------------------------------------------------------------

  override sendLoadingLog(step: string): void {
    if (this.sendLoadingLogDone) return;
    this.sendLoadingLogDone = step === 'progressEnd';
    attempt(() => this.publisherSdk?.sendLoadingLog(step));
  }
  override sdkSendEvent(event: string, eventData: unknown): void {
    attempt(() => this.publisherSdk?.sendEvent(event, { eventData }));
  }

  override triggerGC(): void {
    if (!this.gcNum || Date.now() - this.pre_gc_time < GC_INTERVAL_MS) return;
    console.log('开始执行一次triggerGC...');
    this.gcNum = 0;
    this.pre_gc_time = Date.now();
    this.callHost('triggerGC');
  }

  override getPlatform(): string {
    const name = String(this.systemInfo?.platform ?? '').toLowerCase();
    if (name.includes('devtools')) return PlatformOS.DevelopTool;
    if (/ios|iphone/.test(name)) return PlatformOS.IOS;
    return name.includes('android') ? PlatformOS.Android : PlatformOS.NONE;
  }
  override getModel(): string {
    return this.systemInfo?.model ?? '';
  }
  override getSystem(): string {
    return this.systemInfo?.system ?? '';
  }
  override getStatusBarHeight(): number {
    const { top, left } = this.systemInfo?.safeArea ?? {};
    const band = top ?? left ?? 0;
    return band > NOTCH_THRESHOLD ? band + NOTCH_MARGIN : 0;
  }
}

function attempt<T>(call: () => T): T | undefined {
  try {
    return call();
  } catch (error) {
    console.error('a call to the host failed:', error);
    return undefined;
  }
}
