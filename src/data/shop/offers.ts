import type { LotteryInfo, S2C_Lottery, S2C_PushGiftInfo } from '@proto';
import { put } from '../put.ts';

/** State of the gacha machines. */
export class LotteryData {
  /** Key: machine type. The value's `Count` is the number of draws since the last top prize. */
  readonly data = new Map<number, LotteryInfo>();

  initData(infos: readonly LotteryInfo[]): void {
    for (const info of infos) this.data.set(info.Type, info);
  }
  updateData(type: number, { CurrentCount }: Pick<S2C_Lottery, 'CurrentCount'>): void {
    const info = this.data.get(type);
    if (info) info.Count = CurrentCount;
  }
}

/** Special offers that the server makes to this player alone. */
export class PushGiftData {
  data: S2C_PushGiftInfo[] | null = null;
  /** Whether there is an offer that the player hasn't seen yet. */
  hasNewData = false;

  initData(offers: readonly S2C_PushGiftInfo[]): void {
    this.data = [...offers];
    this.hasNewData &&= offers.length > 0;
  }
  addData(offer: S2C_PushGiftInfo): void {
    this.data = put(this.data, offer, ({ PushId }) => PushId);
    this.hasNewData = true;
  }
  removeData(pushId: number): void {
    const at = this.data?.findIndex((offer) => offer.PushId === pushId) ?? -1;
    if (at >= 0) this.data!.splice(at, 1);
    // An offer may arrive and be bought while the window is open. The window mustn't open again without offers.
    this.hasNewData &&= !!this.data?.length;
  }
}
