/*
 * Runs three market windows on server data. The goods window requests its activity and then draws
 * the details from `data()`. The exchange window works from the bag: `showBalls` fills the ball
 * list and restores the selection, `showSwaps` draws the rates for the selected ball, and a row's
 * button leads to `swap`. The record window asks once, when it is created, and fills its list from
 * the reply.
 */
import { C2S_BallSwitch, C2S_GetExchangeRecord, S2C_BallSwitch, S2C_GetExchangeRecord } from '@proto';
import { PropSubClassify } from '@/config/enums.ts';
import { timeFormat } from '@/config/queries/formats.ts';
import { GetBallExchangeInfo } from '@/config/queries/shop.ts';
import type { BallExchangeConfig } from '@/config/tables/index.ts';
import { ActBackType, data } from '@/data/index.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { ask } from '@/net/ask.ts';
import { parts } from '@/platform/ui/index.ts';
import { requestActivity } from '@/ui/activities.ts';
import { openWindow, UIMgr, Win } from '@/ui/index.ts';
import { getMarketGoods, getGoodsName } from '../goods/goods.ts';
import { countDownToMidnight } from './midnight-countdown.ts';

const ACTIVITY_TYPE = ActBackType.Act_Back_Type_金币集市;

/** Shows the goods of the ball market in one compact list. */
export class UI_主城_集市_金币集市 extends Win('主城/主城_集市_金币集市') {
  override configRes = ['ballMart', 'ballMartconfig'];

  override onAwake(): void {
    super.onAwake();
    // Started once per window; the countdown starts itself again at midnight.
    countDownToMidnight(this, (left) => this.ui.txt_time.setVars({ t: timeFormat(left) }));
  }
  override onShow(): void {
    requestActivity(this, ACTIVITY_TYPE, () => this.follow(this.showGoods));
  }
  private showGoods(): void {
    const { Param = '', Items = [] } = data().activity.getDetail(ACTIVITY_TYPE) ?? {}, { list, txt_num } = this.ui, counts = Param.split('|');
    // Swaps the two halves: a `Param` of `5|2` is shown as `2/5`. Without exactly two parts the
    // text stays as it is.
    if (counts.length === 2) txt_num.setVars({ num: `${counts[1]}/${counts[0]}` });
    list.fill(Items, (cell, entry) => {
      cell.initActItem(entry);
      cell.showName(getGoodsName(getMarketGoods(entry)));
      // `checkIsCanBuy` is asked after `initActItem` has given the cell its entry. Passing null
      // leaves a cell that can't be bought without a tap action.
      cell.setClick(cell.checkIsCanBuy() ? () => openWindow('UI_集市_购买', entry) : null);
    });
  }
}

/** Exchanges balls of one kind for another. */
export class UI_主城_集市_精灵球置换 extends Win('主城/主城_集市_精灵球置换') {
  override configRes = ['ballExchange'];
  /** Id of the ball whose exchange rates are shown. */
  private chosenBall = 0;

  override onAwake(): void {
    super.onAwake();
    if (CopyrightMgr.getInstance().isCopyright) parts(this.ui.frame).title.setVars({ name: '石头' });
    this.ui.list_ball.onClickItem(this, this.showSwaps);
  }
  override onShow(): void {
    this.follow(this.showBalls);
  }
  private showBalls(): void {
    // Takes the remembered id before the list is refilled and `showSwaps` overwrites it.
    const { balls, chosenBall } = this, { list_ball } = this.ui;
    list_ball.fill(balls, (cell, ball) => {
      cell.Init({ id: ball.id, count: ball.count });
      cell.showName();
      cell.ShowInfo(false);
    });
    // Searches by id, since positions shift when a kind of ball is used up or added. If the chosen
    // ball is gone, -1 becomes 0 and the first ball is selected.
    list_ball.selectedIndex = Math.max(0, balls.findIndex(({ id }) => id === chosenBall));
    this.showSwaps();
  }
  /**
   * Sorted by id, so that an index in `list_ball` points to the same ball in `showBalls` and
   * `showSwaps`.
   */
  private get balls() {
    return data().bagData.getSameTypeItems(ItemClassify.PROP, PropSubClassify.BALL).sort((a, b) => a.id - b.id);
  }
  private showSwaps(): void {
    const { list_ball } = this.ui, chosen = Math.max(0, list_ball.selectedIndex), ball = this.balls[chosen];
    this.chosenBall = ball?.id ?? 0;
    list_ball.children.forEach((cell, i) => cell.showSelect(i === chosen));
    // An empty bag or a ball without rates gives an empty list, which clears rows of the previous
    // ball.
    const rows = (ball && GetBallExchangeInfo(ball.id)) ?? [];
    this.ui.list_swap.fill(rows, (row, rate) => row.init(rate, (count) => this.swap(rate, count)));
  }
  private swap({ ConsumedID, ConsumedNum, ExchangeID }: BallExchangeConfig, count: number): void {
    // Sends the number of balls given up, not the number of exchanges: 4 exchanges at 3 each send
    // 12.
    const request = C2S_BallSwitch.create({ ConsumeItemId: ConsumedID, ConsumeItemNum: count * ConsumedNum, ExchangeItemId: ExchangeID });
    // The popup takes a list, so the single reward is wrapped; a missing one is passed on as it
    // is.
    ask(this, request, S2C_BallSwitch, ({ Reward }) => UIMgr.getInstance().showRewardItemsPopup(Reward && [Reward]));
  }
}

/** Records of what was bought and sold in the market. */
export class UI_主城_集市_兑换记录 extends Win('主城/主城_集市_兑换记录') {
  override onAwake(): void {
    super.onAwake();
    this.ui.list.setVirtual();
    ask(this, C2S_GetExchangeRecord.create(), S2C_GetExchangeRecord, ({ RecordList }) => this.ui.list.fill(RecordList, (row, record) => row.Init(record)));
  }
}
