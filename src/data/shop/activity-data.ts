import { type BackActCommItem, C2S_BackActCommGetInfo, S2C_BackActCommGetInfo, type S2C_BackActCommStatus, type S2C_RedPoint } from '@proto';
import { getActivity } from '@/config/queries/activities.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { windows } from '@/framework/higher-layers.ts';
import { ask } from '@/net/ask.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { getActivityIconUrl, ACTIVITY_CENTER_TYPES } from './activity-kinds.ts';
import { ActBackType } from '../enums.ts';
import { gameData } from '../root.ts';

const DAY_MS = 86_400_000;

/** The current activities, their details, and the red dots that the server turns on and off. */
export class ActivityData {
  states: S2C_BackActCommStatus[] = [];
  details: S2C_BackActCommGetInfo[] = [];
  redpointList: S2C_RedPoint[] = [];

  setAllStates(states: S2C_BackActCommStatus[]): void {
    this.states = states;
  }
  updateActStatus(state: S2C_BackActCommStatus): void {
    this.states = [...this.states.filter((s) => s.ActType !== state.ActType), state];
  }
  removeActivity(type: number): void {
    this.states = this.states.filter((s) => s.ActType !== type);
    this.details = this.details.filter((d) => d.ActType !== type);
  }
  getActStateByType(type: number): S2C_BackActCommStatus | null {
    return this.states.find((s) => s.ActType === type) ?? null;
  }
  checkActIsActiveState(type: number): boolean {
    const state = this.getActStateByType(type);
    if (!state) console.warn(`没找到这个活动类型开启状态:${type}`);
    const { secondTime } = GameTimeMgr.getInstance();
    return !!state && secondTime >= state.StartTime && secondTime <= state.EndTime;
  }
  /** Activities that have a button in the main city. */
  getAllHomeSceneData(): S2C_BackActCommStatus[] {
    const { Lv } = gameData().playerData;
    return this.states.filter(({ ActType }) => {
      const row = getActivity(ActType);
      return row && row.Display > 0 && row.Limit_lv <= Lv && ActType !== ActBackType.Act_Back_Type_首充;
    });
  }

  getAllActivityCenterData(): S2C_BackActCommStatus[] {
    return this.states.filter(({ ActType }) => ACTIVITY_CENTER_TYPES.has(ActType));
  }
  getIconByType(type: number): string {
    return getActivityIconUrl(type);
  }

  /** Returns the details as the server last sent them, for windows that follow the player's state. */
  getDetail(type: number): S2C_BackActCommGetInfo | undefined {
    return this.details.find((d) => d.ActType === type);
  }
  updateActDetail(detail: S2C_BackActCommGetInfo): void {
    this.details = [...this.details.filter((d) => d.ActType !== detail.ActType), detail];
  }
  /** `done` also runs after a failure, so check the `Code`. Pass `spinner` = false if the player doesn't wait for the answer. */
  getActDetailByType(type: number, done?: ((detail: S2C_BackActCommGetInfo) => void) | null, force = false, spinner = true): void {
    const cached = force ? undefined : this.getDetail(type);
    if (cached) return done?.(cached);
    const fail = (Code: number) => {
      // Windows must not go on offering what the server refuses to show.
      this.details = this.details.filter((d) => d.ActType !== type);
      if (this.getActStateByType(type)) windows.showTip(ErrorCode.errMean(Code));
      done?.(S2C_BackActCommGetInfo.create({ Code, ActType: type }));
    };
    // Not all servers name the activity in their answer.
    const isAnswer = ({ ActType }: S2C_BackActCommGetInfo) => !ActType || ActType === type, keep = (detail: S2C_BackActCommGetInfo) => this.updateActDetail(Object.assign(detail, { ActType: type }));
    ask(this, C2S_BackActCommGetInfo.create({ ActType: type }), S2C_BackActCommGetInfo, (detail) => done?.(detail), { isAnswer, keep, fail, spinner });
  }

  /** Returns the reward that can be claimed, otherwise the next one. */
  findNextOnlineReward({ Items }: S2C_BackActCommGetInfo): BackActCommItem | undefined {
    return Items.find((gift) => !gift.Progress && !gift.Isget) ?? Items.find((gift) => gift.Progress > 0);
  }

  initRedPointList(list: S2C_RedPoint[]): void {
    this.redpointList = list;
  }
  updateRedPoint(point: S2C_RedPoint): void {
    const held = this.findRedPoint(point.Index);
    if (held) Object.assign(held, { Value: point.Value, Time: point.Time });
    else this.redpointList.push(point);
  }
  /** Forgets what the server has said about a red dot. From then on the client decides whether to show it. */
  removeRedPoint(index: number): void {
    this.redpointList = this.redpointList.filter((p) => p.Index !== index);
  }
  clearRedPoint(index: number): void {
    const held = this.findRedPoint(index);
    if (held) held.Value = 0;
  }
  /** Whether a feature's red dot is on. The server can turn it on or off until the player opens the feature. Otherwise `check` decides. */
  isFeatureRed(index: number, check: () => boolean): boolean {
    return this.findRedPoint(index) ? this.getActIsRed(index) : check();
  }
  getActIsRed(index: number): boolean {
    if (index === ActBackType.Act_Back_Type_特权卡 && this.checkPrivilegeCardReward()) return true;
    const point = this.findRedPoint(index);
    if (!point) return false;
    if (index !== ActBackType.Act_Back_Type_7天签到) return point.Value === 1;
    return point.Value !== 0 && (!point.Time || isToday(point.Time));
  }

  // --- privilege cards: each gives a reward once a day ---

  checkPrivilegeCardReward(): boolean {
    return this.checkIsGetWeekCardReward() || this.checkIsGetForeverCardReward();
  }
  /** Whether the player can still claim today's reward, not whether they have claimed it. The next two methods return the same. */
  checkIsGetWeekCardReward(): boolean {
    return getCardDaysLeft() > 0 && this.checkIsGet(getVariable(PlayerVariableId.月卡周卡上次领取时间));
  }
  checkIsGetForeverCardReward(): boolean {
    return getVariable(PlayerVariableId.永久卡标识) === 1 && this.checkIsGet(getVariable(PlayerVariableId.永久卡上次领取时间));
  }
  checkIsGet(second: number): boolean {
    return !(second > 0 && isToday(second));
  }

  private findRedPoint(index: number): S2C_RedPoint | undefined {
    return this.redpointList.find((p) => p.Index === index);
  }
}

const getVariable = (id: number) => gameData().playerData.getVariable(id);
/** Days left of the week or month card. The last day counts as a whole one. */
export function getCardDaysLeft(): number {
  return Math.floor((getVariable(PlayerVariableId.月卡周卡时间戳) * 1000 - GameTimeMgr.getInstance().ServerTime) / DAY_MS) + 1;
}

/** Whether a server time in seconds is today, in the device's time zone. */
export const isToday = (second: number): boolean => new Date(second * 1000).toDateString() === new Date(GameTimeMgr.getInstance().ServerTime).toDateString();
