import { onLogout, road } from '@/framework/above.ts';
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
    road.backToLoginScene();
  },
  ExitApp(): void {
    current.bridge.exitApp();
  },
  ADShowFail(): void {
    videoEnded(false);
  },
  AdShowFinish(): void {
    videoEnded(true);
  },
  LoginCallback(text: string): void {
    const answer = readJson<ShellLogin>(text);
    const { loginCallbackSucc, loginCallbackFail } = current.bridge;
    if (answer?.uid && String(answer.uid) !== '0') loginCallbackSucc?.(answer);
    else loginCallbackFail?.();
  },
};

/** A player who is logged out during a video gets no reward for it, and neither does the next one who logs in. */
onLogout.push(() => (current.bridge.videoAdCallback = null));

export function videoEnded(watched: boolean): void {
  const { bridge } = current;
  const heard = bridge.videoAdCallback;
  bridge.videoAdCallback = null;
  heard?.(watched);
}
