import { SDKBase } from '@/framework/host/bridge.ts';
import { host } from '@/platform/host.ts';
import { storage } from '@/platform/storage.ts';

/** The game's page inside the messenger's web view. The address of the page contains the data for the login. */
export class WebWX extends SDKBase {
  override readonly isTest = false;

  override init(done: () => void): void {
    // Logs only which parameters exist, because their values are enough to log in.
    console.log('webwx', ['code', 'webwx', 'state', 'openid', 'uniconid'].filter((key) => host.queryParam(key)).join(' '));
    done();
  }

  override login(_channel: number, _seconds: number, ok: () => void, fail: () => void): void {
    const token = host.queryParam(host.queryParam('webwx') === 'gzh' ? 'code' : 'openid');
    if (!token) return fail();
    storage.set('openid', token);
    storage.set('login_code', token);
    this.loginSDKToken = token;
    this.unionid = host.queryParam('uniconid') ?? '';
    ok();
  }
}
