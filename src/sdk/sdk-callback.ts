import { logoutCallbacks, startup } from '@/framework/higher-layers.ts';
import { current } from '@/framework/host/bridge.ts';
import { readJson } from './shell.ts';

export interface ShellLogin {
  uid: string;
  token: string;
}

/** The native shell calls these methods by name, to answer a request or to report an event. */
export const SDKCallback = {
  SdkInitSucc(): void {},
  SdkInitFail(): void {},
  LogoutFail(): void {},
  PaySucc(): void {},
  PayFail(): void {},
  LogoutSucc(): void {
    startup.backToLoginScene();
  },
  ExitApp(): void {
    current.bridge.exitApp();
  },
  ADShowFail(): void {
    finishVideoAd(false);
  },
  AdShowFinish(): void {
    finishVideoAd(true);
  },
  LoginCallback(text: string): void {
    const answer = readJson<ShellLogin>(text);
    const { loginCallbackSucc, loginCallbackFail } = current.bridge;
    if (answer?.uid && String(answer.uid) !== '0') loginCallbackSucc?.(answer);
    else loginCallbackFail?.();
  },
};

/** A player who is logged out during a video gets no reward for it, and neither does the next one who logs in. */
logoutCallbacks.push(() => (current.bridge.videoAdCallback = null));

export function finishVideoAd(watched: boolean): void {
  const { bridge } = current;
  const callback = bridge.videoAdCallback;
  bridge.videoAdCallback = null;
  callback?.(watched);
}
