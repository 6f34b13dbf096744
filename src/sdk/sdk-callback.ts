import { onLogout, road } from '@/framework/above.ts';
import { current } from '@/framework/host/bridge.ts';
import { readJson } from './shell.ts';

export interface ShellLogin {
  uid: string;
  token: string;
}

/** The native shell answers through this object, by the names of its members. */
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

/** Who has left, or was put out, under a video isn't paid for it, nor is whoever logs in next. */
onLogout.push(() => (current.bridge.videoAdCallback = null));

export function videoEnded(watched: boolean): void {
  const { bridge } = current;
  const heard = bridge.videoAdCallback;
  bridge.videoAdCallback = null;
  heard?.(watched);
}
