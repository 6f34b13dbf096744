import { Helper } from '@/framework/helper.ts';
import { SDKBase } from '@/framework/host/bridge.ts';
import { storage } from '@/platform/storage.ts';

/** The game's page inside the messenger's web view. The address of the page contains the data for the login. */
export class WebWX extends SDKBase {
  override readonly isTest = false;

  override init(done: () => void): void {
    // Logs only which parameters exist, because their values are enough to log in.
    console.log('webwx', ['code', 'webwx', 'state', 'openid', 'uniconid'].filter((key) => Helper.getQueryOptions(key)).join(' '));
    done();
  }

  override login(_channel: number, _seconds: number, ok: () => void, fail: () => void): void {
    // `host.queryParam` would turn a plus sign in the token into a space.
    const token = Helper.getQueryOptions(Helper.getQueryOptions('webwx') === 'gzh' ? 'code' : 'openid');
    if (!token) return fail();
    storage.set('openid', token);
    storage.set('login_code', token);
    this.loginSDKToken = token;
    this.unionid = Helper.getQueryOptions('uniconid') ?? '';
    ok();
  }
}
