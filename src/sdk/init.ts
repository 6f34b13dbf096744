/*
 * Makes the bridge from `SDKMgr` the current one for the program.
 */
import { current } from '@/framework/host/bridge.ts';
import { SDKMgr } from './sdk-mgr.ts';

export function init(): void {
  current.bridge = SDKMgr.getInstance();
}
