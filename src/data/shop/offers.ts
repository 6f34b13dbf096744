import type { LotteryInfo, S2C_Lottery, S2C_PushGiftInfo } from '@proto';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';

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
  private offers: readonly S2C_PushGiftInfo[] = [];
  private hasUnseenOffer = false;

  /** The offers that haven't ended yet. Servers may leave it to the client to drop the others. An offer without `PushEffectTime` doesn't end. */
  get data(): readonly S2C_PushGiftInfo[] {
    const now = GameTimeMgr.getInstance().secondTime;
    return this.offers.filter(({ PushEffectTime }) => !PushEffectTime || PushEffectTime > now);
  }
  /** Whether there is an offer that the player hasn't seen yet. */
  get hasNewData(): boolean {
    return this.hasUnseenOffer && this.data.length > 0;
  }
  set hasNewData(isNew: boolean) {
    this.hasUnseenOffer = isNew;
  }

  initData(offers: readonly S2C_PushGiftInfo[]): void {
    this.offers = offers;
    this.hasUnseenOffer &&= offers.length > 0;
    ListenerMgr.inst.event(ListenerType.RefreshActBtn);
  }
  addData(offer: S2C_PushGiftInfo): void {
    this.offers = [...this.offers, offer];
    this.hasUnseenOffer = true;
    ListenerMgr.inst.event(ListenerType.RefreshActBtn);
  }
  removeData(pushId: number): void {
    this.offers = this.offers.filter(({ PushId }) => PushId !== pushId);
    ListenerMgr.inst.event(ListenerType.RefreshActBtn);
  }
}
