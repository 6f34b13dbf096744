import { C2S_BackActCommGetAward, type RewardItem, S2C_BackActCommGetAward, type S2C_BackActCommGetInfo, type S2C_BackActCommStatus } from '@proto';
import { data } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { Helper } from '@/framework/helper.ts';
import { ask, type Otherwise } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { BaseUI } from './windows/base-ui.ts';

/** Dates that say nothing: of activities that are always there. */
const [NEVER_BEGAN, NEVER_ENDS] = [1970, 2028];

export const datesOf = ({ StartTime, EndTime }: Pick<S2C_BackActCommStatus, 'StartTime' | 'EndTime'>): string => `${Helper.timeToStrDay(StartTime)}~${Helper.timeToStrDay(EndTime)}`;
/** From when to when an activity runs; an empty text for those that always do. */
export function datesOfType(type: number): string {
  const state = data().activity.getActStateByType(type), { timeToStrYear } = Helper;
  return state && timeToStrYear(state.StartTime) !== NEVER_BEGAN && timeToStrYear(state.EndTime) <= NEVER_ENDS ? datesOf(state) : '';
}

/** What each window shows, by activity, and how it asks for it. */
const shown = new WeakMap<BaseUI, Map<number, () => void>>();

/**
 * An activity as it is now, for a window that shows it; and once more when a new day begins its round anew.
 * Nothing comes when the server refuses, or when the window has closed meanwhile.
 */
export function askActivity(window: BaseUI, type: number, show: (activity: S2C_BackActCommGetInfo) => void): void {
  const askAgain = () => data().activity.getActDetailByType(type, (detail) => {
    if (detail.Code === ErrorCode.Sucess && detail.ActType === type && window.view) show(detail);
  }, true);
  let asked = shown.get(window);
  if (!asked) {
    shown.set(window, (asked = new Map()));
    ListenerMgr.inst.on(GameEventType.Act_StatusListUpdate, window, () => shown.get(window)?.forEach((again) => again()));
  }
  asked.set(type, askAgain);
  askAgain();
}

/** Takes one of its gifts, by the `Idx` of the entry. */
export function claimGift(window: BaseUI, ActType: number, Idx: number, done: (items: RewardItem[]) => void, otherwise?: Otherwise): void {
  ask(window, C2S_BackActCommGetAward.create({ ActType, Idx }), S2C_BackActCommGetAward, ({ Items }) => done(Items), otherwise);
}
