import { SDKBase } from '@/framework/host/bridge.ts';
import { host } from '@/platform/host.ts';
import { storage } from '@/platform/storage.ts';

/** The game's page inside the messenger's web view: who logs in stands in the page's address. */
export class WebWX extends SDKBase {
  override readonly isTest = false;

  override init(done: () => void): void {
    // Their values log people in, so the log only tells which are there.
    console.log('webwx', ['code', 'webwx', 'state', 'openid', 'uniconid'].filter((key) => host.query(key)).join(' '));
    done();
  }

  override login(_channel: number, _seconds: number, ok: () => void, fail: () => void): void {
    const token = host.query(host.query('webwx') === 'gzh' ? 'code' : 'openid');
    if (!token) return fail();
    storage.set('openid', token);
    storage.set('login_code', token);
    this.loginSDKToken = token;
    this.unionid = host.query('uniconid') ?? '';
    ok();
  }
}
