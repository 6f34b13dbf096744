/*
 * Connects the game to the services of the native shell. Requests go out by name through the
 * private `callShell`, which drops them on iOS, where several methods use the base class instead.
 * Login answers come back later through the global `SDKCallback` that `init` publishes, and a
 * purchase counts only once the game server reports the delivery.
 */
import { getRechargeInfo } from '@/config/queries/wares.ts';
import { QuickUserInfo } from '@/data/player/quick-user-info.ts';
import { type BuyReply, type BuyRequest, PlatformOS, type PaymentHandler, SDKBase } from '@/framework/host/bridge.ts';
import { listenForDelivery } from './delivery.ts';
import { SDKCallback, type ShellLogin } from './sdk-callback.ts';
import { callShell, getAppShell } from './shell.ts';

/** The native app shell: it logs in, pays and shares through the publisher's services. The iOS app doesn't have these services yet. */
export class AppSdk extends SDKBase {
  override readonly isTest = false;

  /**
   * The inner call goes to the imported function of the same name, so this isn't recursion.
   * Callers must cope with undefined, which is the result on iOS.
   */
  private callShell(method: string, ...args: unknown[]): unknown {
    return this.getPlatform() === PlatformOS.IOS ? undefined : callShell(method, ...args);
  }

  override init(done: () => void): void {
    if (this.getPlatform() === PlatformOS.Android) {
      // The `!` holds because `getPlatform` answers Android only when a shell exists.
      getAppShell()!.onBack?.(() => {
        console.log('press back ');
        this.callShell('Exit');
      });
    }
    // The shell reaches these callbacks by their global name, so they must be there before `done`
    // lets the game continue.
    Object.assign(globalThis, { SDKCallback });
    done();
  }
  override getPlatform(): string {
    const os = getAppShell()?.os?.toLowerCase();
    return os === PlatformOS.IOS || os === PlatformOS.Android ? os : PlatformOS.NONE;
  }

  override login(_channel: number, _seconds: number, ok: (login: ShellLogin) => void, fail: () => void): void {
    // Stored before the call, so that the answer finds them.
    this.loginCallbackSucc = ok;
    this.loginCallbackFail = fail;
    if (this.getPlatform() === PlatformOS.IOS) console.log('ios login');
    else this.callShell('Login');
  }
  override logout(): void {
    // The shell calls `SDKCallback.LogoutSucc` when it is done. On iOS it has no such service, so the game returns to the login by itself.
    if (this.getPlatform() === PlatformOS.IOS) super.logout();
    else this.callShell('Logout');
  }
  override getChannelId(): string {
    return String((this.callShell('GetChannelId') as string | number | null) ?? '');
  }
  override UpDataUserInfo(isNewRole: boolean): void {
    this.callShell('SetUserInfo', JSON.stringify(new QuickUserInfo()), isNewRole);
  }

  override appPay(request: BuyRequest, paid: PaymentHandler, reply: BuyReply): void {
    if (this.getPlatform() === PlatformOS.IOS) return super.appPay(request, paid, reply);
    // Looked up before listening starts, so that an unknown id leaves no pending order behind.
    const row = getRechargeInfo(reply.WaresId);
    if (!row) return console.error(`can't pay for ${reply.WaresId}: it isn't in the table tovani_recharge`);
    const goods = {
      goodsID: reply.WaresId, goodsName: row.GoodName, goodsdesc: row.Sdk_des, cpOrderID: reply.OrderId,
      count: Math.max(1, row.Crystal), extrasParams: reply.Ext, amount: row.Rmb,
    };
    // Must precede the payment, or a quick delivery could be missed.
    listenForDelivery(reply, paid);
    this.callShell('Pay', JSON.stringify(new QuickUserInfo()), JSON.stringify(goods));
  }

  override async copyToClipboard(text: string): Promise<boolean> {
    if (this.getPlatform() === PlatformOS.IOS) return super.copyToClipboard(text);
    this.callShell('SetClipboard', text);
    return true;
  }
  override exitApp(): void {
    if (this.getPlatform() === PlatformOS.Android) getAppShell()?.exit?.();
    this.callShell('Exit');
  }
  override reStartApp(): void {
    this.callShell('NeedUpdata');
  }
  override getStatusBarHeight(): number {
    if (this.getPlatform() === PlatformOS.IOS) return super.getStatusBarHeight();
    // An undefined answer becomes NaN and then 0.
    return Number(this.callShell('GetNotchHeight')) || 0;
  }
}
