import type { BackActCommItem, S2C_BackActCommGetInfo, S2C_BackActCommStatus } from '@proto';
import { GameDataMgr } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import type { Controller, UIText } from '@/platform/ui/index.ts';
import { askActivity, claimGift } from '@/ui/activities.ts';
import { BaseUI, UIMgr } from '@/ui/index.ts';

/** Dates that say nothing: of activities that are always there. */
const [NEVER_BEGAN, NEVER_ENDS] = [1970, 2028];

const dateOf = (second: number) => {
  const date = new Date(second * 1000), two = (n: number) => String(n).padStart(2, '0');
  return `${date.getFullYear()}.${two(date.getMonth() + 1)}.${two(date.getDate())}`;
};
export const datesOf = ({ StartTime, EndTime }: S2C_BackActCommStatus): string => `${dateOf(StartTime)}~${dateOf(EndTime)}`;

/** One activity inside the centre. It asks for its gifts each time it is shown, and shows itself again when one was taken. */
export class ActivityPage extends BaseUI {
  protected type = 0;
  protected activity: S2C_BackActCommGetInfo | null = null;

  override onShow(type = this.type): void {
    this.type = type;
    askActivity(this, type, (activity) => {
      this.activity = activity;
      this.showGifts(activity);
    });
  }
  protected showGifts(_activity: S2C_BackActCommGetInfo): void {}

  protected showDates(ctrl: Controller, text: UIText): void {
    const state = GameDataMgr.getInstance().activity.getActStateByType(this.type), yearOf = (second: number) => new Date(second * 1000).getFullYear();
    const has = !!state && yearOf(state.StartTime) !== NEVER_BEGAN && yearOf(state.EndTime) <= NEVER_ENDS;
    ctrl.selectedPage = String(has);
    if (has) text.setVars({ time: datesOf(state) });
  }

  protected claim({ Idx }: BackActCommItem, type = this.type, otherwise?: Parameters<typeof claimGift>[4]): void {
    claimGift(this, type, Idx, (items) => {
      UIMgr.getInstance().showRewardItemsPopup(items);
      this.onShow();
    }, otherwise);
  }

  /** Nothing waits here any more. */
  protected clearPoint(): void {
    GameDataMgr.getInstance().activity.clearRedPoint(this.type);
    ListenerMgr.inst.event(GameEventType.Act_RedPointUpdate, this.type);
  }
}
