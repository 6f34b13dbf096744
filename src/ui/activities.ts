import { C2S_BackActCommGetAward, type RewardItem, S2C_BackActCommGetAward, type S2C_BackActCommGetInfo, type S2C_BackActCommStatus } from '@proto';
import { data } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { Helper } from '@/framework/helper.ts';
import { ask, type AskOptions } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { updateTimer } from '@/platform/timer.ts';
import type { BaseUI } from './windows/base-ui.ts';

/** Activities that begin in 1970 or earlier, or end after 2028, are permanent: their dates aren't shown. Second 0 was still in 1969 in America. */
const [PERMANENT_START_YEAR, LAST_DATED_END_YEAR] = [1970, 2028];

export const formatActivityDates = ({ StartTime, EndTime }: Pick<S2C_BackActCommStatus, 'StartTime' | 'EndTime'>): string => `${Helper.timeToStrDay(StartTime)}~${Helper.timeToStrDay(EndTime)}`;
/** First and last day of an activity; an empty text for a permanent one. */
export function formatDatesByType(type: number): string {
  const state = data().activity.getActStateByType(type), { timeToStrYear } = Helper;
  return state && timeToStrYear(state.StartTime) > PERMANENT_START_YEAR && timeToStrYear(state.EndTime) <= LAST_DATED_END_YEAR ? formatActivityDates(state) : '';
}

/** Key: window; value: the activities that it shows, each with the function that requests the activity again (key: activity type). */
const refreshersByWindow = new WeakMap<BaseUI, Map<number, () => void>>();
const refreshActivities = (window: BaseUI) => refreshersByWindow.get(window)?.forEach((refresh) => refresh());

/**
 * Requests an activity and calls `show` with it. Does so again whenever the list of activities changes, for instance when a new day resets them.
 * `show` isn't called if the window has closed meanwhile, or if the server refuses. With `showsRefused`, it then gets an activity without gifts.
 */
export function requestActivity(window: BaseUI, type: number, show: (activity: S2C_BackActCommGetInfo) => void, showsRefused = false): void {
  const refresh = () => data().activity.getActDetailByType(type, (detail) => {
    if ((showsRefused || detail.Code === ErrorCode.Sucess) && window.view) show(detail);
  }, true);
  let refreshers = refreshersByWindow.get(window);
  if (!refreshers) {
    refreshersByWindow.set(window, (refreshers = new Map()));
    // Servers may announce several changes one by one.
    ListenerMgr.inst.on(GameEventType.Act_StatusListUpdate, window, () => updateTimer.callLater(window, refreshActivities, [window]));
  }
  refreshers.set(type, refresh);
  refresh();
}

/** Requests an activity again after something was bought. The windows that show it follow `data().activity`, even if they have been opened meanwhile. */
export const refreshActivity = (type: number): void => data().activity.getActDetailByType(type, null, true);

/** Claims the gift with this `Idx` from an activity. */
export function claimGift(window: BaseUI, ActType: number, Idx: number, done: (items: RewardItem[]) => void, options?: AskOptions): void {
  ask(window, C2S_BackActCommGetAward.create({ ActType, Idx }), S2C_BackActCommGetAward, ({ Items }) => done(Items), options);
}
