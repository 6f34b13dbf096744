import {
  C2S_GetFriendSkyTowerBox, C2S_GetSkyTower, C2S_GetSkyTowerBox, type OpenBoxTimes, S2C_GetFriendSkyTowerBox, S2C_GetSkyTower, S2C_GetSkyTowerBox,
  type S2C_NoticeUpdateOpenBoxTimes, type S2C_SettleSkyTowerHangupReward, type SkyTowerBox,
} from '@proto';
import { ask, type AskOptions } from '@/net/ask.ts';
import { CachedAnswer } from '@/net/cached-answer.ts';
import { ErrorCode } from '@/net/error-code.ts';

const FRIEND_BOXES_CACHE_SECONDS = 601;

/** The sky tower with its treasure boxes. */
export class SkyTowerData {
  skyTowerInfo: S2C_GetSkyTower | null = null;
  /** The floor that the player has chosen to fight; strong players may skip floors. 0 until one is chosen. */
  chosenFloor = 0;
  skyTowerBoxInfo: S2C_GetSkyTowerBox | null = null;
  private readonly friendBoxes = new CachedAnswer(() => C2S_GetFriendSkyTowerBox.create(), S2C_GetFriendSkyTowerBox, FRIEND_BOXES_CACHE_SECONDS);

  /** The floor below the one that is fought. */
  get floorBelow(): number | undefined {
    return this.chosenFloor ? this.chosenFloor - 1 : this.skyTowerInfo?.CurPassFloor;
  }

  /** Fetches how far the player has come. */
  refresh(done?: () => void): void {
    ask(this, C2S_GetSkyTower.create(), S2C_GetSkyTower, (info) => {
      this.skyTowerInfo = info;
      done?.();
    }, { fail: () => {} });
  }

  getSkyTowerBoxData(done?: (data: S2C_GetSkyTowerBox) => void, otherwise?: AskOptions): void {
    const cached = this.skyTowerBoxInfo;
    if (cached?.Code === ErrorCode.Sucess) return done?.(cached);
    ask(this, C2S_GetSkyTowerBox.create(), S2C_GetSkyTowerBox, (answer) => {
      this.skyTowerBoxInfo = answer;
      done?.(answer);
    }, otherwise);
  }
  get skyTowerFriendInfo(): S2C_GetFriendSkyTowerBox | null {
    return this.friendBoxes.data;
  }
  invalidateFriendBoxes(): void {
    this.friendBoxes.time = 0;
  }
  getSkyTowerFriendBoxData(done?: (data: S2C_GetFriendSkyTowerBox) => void, otherwise?: AskOptions): void {
    this.friendBoxes.get(done, otherwise);
  }

  /** Adds boxes from the server. A list created here gets an error code, so that the box window still fetches the complete list. */
  addSkyTowerNewBox(boxes: readonly SkyTowerBox[]): void {
    this.skyTowerBoxInfo ??= S2C_GetSkyTowerBox.create({ Code: ErrorCode.Err_db_Fail });
    for (const box of boxes) {
      const held = this.getSkyTowerBoxByPos(box.BoxPosition);
      if (held) Object.assign(held, box);
      else this.skyTowerBoxInfo.BoxList.push(box);
    }
  }
  getSkyTowerBoxByPos(position: number): SkyTowerBox | null {
    return this.skyTowerBoxInfo?.BoxList.find((box) => box.BoxPosition === position) ?? null;
  }
  /** How often the player has opened boxes of a kind today. */
  getSkyTowerBoxOpenTime(type: number): OpenBoxTimes | null {
    return this.skyTowerBoxInfo?.TodayOpenBoxTimes.find((times) => times.BoxType === type) ?? null;
  }
  updateSkyTowerBoxOpenTime({ TodayOpenBoxTimes, OpenFriendBoxTimes, OpenSelfBoxTimes }: S2C_NoticeUpdateOpenBoxTimes): void {
    const info = this.skyTowerBoxInfo;
    if (!info) return;
    for (const times of TodayOpenBoxTimes) {
      const held = this.getSkyTowerBoxOpenTime(times.BoxType);
      if (held) held.OpenTimes = times.OpenTimes;
      else info.TodayOpenBoxTimes.push(times);
    }
    Object.assign(info, { OpenFriendBoxTimes, OpenSelfBoxTimes });
  }
  deleteFriendBox(friend: string, box: number): void {
    const held = this.skyTowerFriendInfo?.BoxList.find(({ FriendId }) => FriendId === friend);
    if (held) held.BoxList = held.BoxList.filter(({ BoxId }) => BoxId !== box);
  }
  /** Always null, because friends aren't shown on the floors. */
  getSkyTowerFriendAtLevel(_level: number): null {
    return null;
  }

  updateSkyTowerTicketTime(second: number): void {
    if (this.skyTowerInfo) this.skyTowerInfo.TicketNextUpdateTime = second;
  }
  updateSkyTowerNextDropKeyTime(second: number): void {
    if (this.skyTowerInfo) this.skyTowerInfo.NextDropKeyTime = second;
  }
  updateSkyTowerHangupReward({ HangupBoxReward, NextDropKeyTime }: S2C_SettleSkyTowerHangupReward): void {
    if (this.skyTowerInfo) Object.assign(this.skyTowerInfo, { HangupBoxReward, NextDropKeyTime });
  }
}
