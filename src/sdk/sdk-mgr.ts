import { ChannelType } from '@/framework/host/channels.ts';
import { SDKBase } from '@/framework/host/bridge.ts';
import { startSettings } from '@/framework/host/settings.ts';
import { host } from '@/platform/host.ts';
import { AppSdk } from './app-sdk.ts';
import { SdkPlatform } from './channels.ts';
import { callShell, getAppShell, readJson } from './shell.ts';
import { WebWX } from './web-wx.ts';
import { WX } from './wx.ts';

/** Bridge for a page in a browser, and for all hosts without a class of their own. */
class WebTest extends SDKBase {}

const bridges: Partial<Record<SdkPlatform, new () => SDKBase>> = { [SdkPlatform.WebWX]: WebWX, [SdkPlatform.WX]: WX, [SdkPlatform.App]: AppSdk };

/** Answer of the app shell to `GetAppData`: address of the server-update endpoint, and name of the app's channel. */
interface AppData {
  url: string;
  channel: string;
}

/** Detects once which host the program runs in, and creates the bridge to it. */
export class SDKMgr {
  private static instance: SDKMgr | null = null;
  readonly appData = applyAppData();
  readonly platform = detectPlatform(this.appData);
  readonly channel = this.platform === SdkPlatform.WX ? ChannelType.Channle_Type_WX : ChannelType.Channel_Type_Test;
  readonly currentSdk: SDKBase;

  private constructor() {
    console.log(`当前用户平台:${this.platform}`);
    this.currentSdk = new (bridges[this.platform] ?? WebTest)();
  }

  private static get inst(): SDKMgr {
    return (this.instance ??= new SDKMgr());
  }
  static getInstance(): SDKBase {
    return this.inst.currentSdk;
  }
  static ClearInstance(): void {
    this.instance = null;
  }
  static get userAgent(): string {
    return host.userAgent || 'undefind';
  }
  static get isApp(): boolean {
    return !!getAppShell();
  }
  static get isTest(): boolean {
    return this.PlatformType === SdkPlatform.None;
  }
  static get PlatformType(): SdkPlatform {
    return this.inst.platform;
  }
  static get channel(): ChannelType {
    return this.inst.channel;
  }
}

/** Asks the app shell for its data, and makes the game use the server-update address in it. */
function applyAppData(): AppData | null {
  const data = readJson<AppData>(callShell('GetAppData'));
  if (data?.url) startSettings.GAME_SERVER_UPDATE_URL = data.url;
  return data;
}

function detectPlatform(app: AppData | null): SdkPlatform {
  const agent = SDKMgr.userAgent.toLowerCase();
  if (agent.includes('swangame')) return SdkPlatform.BD;
  if (host.queryParam('webwx') !== null) return SdkPlatform.WebWX;
  if (app && app.channel !== 'white' && app.channel !== 'test') return SdkPlatform.App;
  if (agent.includes('minigame')) {
    if (host.global('qq')) return SdkPlatform.QQ;
    if (agent.includes('oppo')) return SdkPlatform.OPPO;
    if (host.global('tt')) return SdkPlatform.TT;
    if (host.global('wx')) return SdkPlatform.WX;
    console.error('这个平台未知?');
    return SdkPlatform.None;
  }
  return agent.includes('vvgame') ? SdkPlatform.VIVO : SdkPlatform.None;
}
