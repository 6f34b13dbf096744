import { getRechargeInfo } from '@/config/queries/wares.ts';
import { QuickUserInfo } from '@/data/player/quick-user-info.ts';
import { type BuyReply, type BuyRequest, PlatformOS, type PaidHandler, SDKBase } from '@/framework/host/bridge.ts';
import { onDelivery } from './delivery.ts';
import { SDKCallback, type ShellLogin } from './sdk-callback.ts';
import { appShell } from './shell.ts';

/** The native app shell: it logs in, pays and shares through the publisher's services. The iOS app doesn't have these services yet. */
export class AppSdk extends SDKBase {
  override readonly isTest = false;

  /** Calls a service of the shell. Returns undefined if the shell doesn't have it, or if it fails. */
  private ask(method: string, ...args: unknown[]): unknown {
    if (this.getPlatform() === PlatformOS.IOS) return undefined;
    try {
      return appShell()?.call(method, ...args);
    } catch (error) {
      console.error(`shell ${method}`, error);
      return undefined;
    }
  }

  override init(done: () => void): void {
    if (this.getPlatform() === PlatformOS.Android) {
      appShell()!.onBack?.(() => {
        console.log('press back ');
        this.ask('Exit');
      });
    }
    Object.assign(globalThis, { SDKCallback });
    done();
  }
  override getPlatform(): string {
    const os = appShell()?.os?.toLowerCase();
    return os === PlatformOS.IOS || os === PlatformOS.Android ? os : PlatformOS.NONE;
  }

  override login(_channel: number, _seconds: number, ok: (login: ShellLogin) => void, fail: () => void): void {
    this.loginCallbackSucc = ok;
    this.loginCallbackFail = fail;
    if (this.getPlatform() === PlatformOS.IOS) console.log('ios login');
    else this.ask('Login');
  }
  override logout(): void {
    // The shell calls `SDKCallback.LogoutSucc` when it is done. On iOS it has no such service, so the game returns to the login by itself.
    if (this.getPlatform() === PlatformOS.IOS) super.logout();
    else this.ask('Logout');
  }
  override getChannelId(): string {
    return String((this.ask('GetChannelId') as string | number | null) ?? '');
  }
  override UpDataUserInfo(isNewRole: boolean): void {
    this.ask('SetUserInfo', JSON.stringify(new QuickUserInfo()), isNewRole);
  }

  override appPay(request: BuyRequest, paid: PaidHandler, reply: BuyReply): void {
    if (this.getPlatform() === PlatformOS.IOS) return super.appPay(request, paid, reply);
    const row = getRechargeInfo(reply.WaresId);
    if (!row) return console.error(`no goods ${reply.WaresId}`);
    const goods = {
      goodsID: reply.WaresId, goodsName: row.GoodName, goodsdesc: row.Sdk_des, cpOrderID: reply.OrderId,
      count: Math.max(1, row.Crystal), extrasParams: reply.Ext, amount: row.Rmb,
    };
    onDelivery(reply, paid);
    this.ask('Pay', JSON.stringify(new QuickUserInfo()), JSON.stringify(goods));
  }

  override async copyToClipboard(text: string): Promise<boolean> {
    if (this.getPlatform() === PlatformOS.IOS) return super.copyToClipboard(text);
    this.ask('SetClipboard', text);
    return true;
  }
  override exitApp(): void {
    if (this.getPlatform() === PlatformOS.Android) appShell()?.exit?.();
    this.ask('Exit');
  }
  override reStartApp(): void {
    this.ask('NeedUpdata');
  }
  override getStatusBarHeight(): number {
    return Number(this.ask('GetNotchHeight')) || 0;
  }
}
