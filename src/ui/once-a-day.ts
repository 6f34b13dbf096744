import { GameTimeMgr } from '@/framework/clock.ts';
import { storage } from '@/platform/storage.ts';

const getToday = () => String(GameTimeMgr.getInstance().dayTime);

/** Remembers on this device that the player doesn't want to see something again today. `key`: storage key. */
export const silenceToday = (key: string): void => storage.set(key, getToday());
export const isSilencedToday = (key: string): boolean => storage.get(key) === getToday();
