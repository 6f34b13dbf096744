/*
 * Lists the ball market's goods of the day and opens its other windows. Opening it requests the
 * activity, and showGoods is followed only once the answer has come; it sorts the entries into
 * goods, the array from which the list's provider and renderer read by row index. A countdown to
 * midnight runs beside this and passes its seconds to the rows that show them.
 */
import type { BackActCommItem } from '@proto';
import { ActBackType, data } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts } from '@/platform/ui/index.ts';
import { requestActivity } from '@/ui/activities.ts';
import { FullWin, openWindow, RedPointConst, RedPointSystem, Win } from '@/ui/index.ts';
import { getMarketGoods, isSoldOut } from '../goods/goods.ts';
import { countDownToMidnight } from './midnight-countdown.ts';
import { VT_集市_精灵球买卖信息大 } from './rows.ts';

const ACTIVITY_TYPE = ActBackType.Act_Back_Type_金币集市;

/** The ball market: balls and bundles of the day, and buttons to the market's other windows. */
export class UI_主城_精灵球集市 extends Win('主城/主城_精灵球集市', FullWin, { loader_bg: UrlConst.BigPic_集市背景 }) {
  override configRes = ['ballMart', 'ballMartconfig', 'merge'];
  private goods: BackActCommItem[] = [];
  private secondsToMidnight = 0;

  override onAwake(): void {
    super.onAwake();
    const { ui } = this, { list } = ui;
    ui.btn_goldMarket.onClick(this, () => openWindow('UI_主城_集市_金币集市'));
    ui.btn_exchange.onClick(this, () => openWindow('UI_主城_集市_精灵球置换'));
    ui.btn_record.onClick(this, this.openRecords);
    if (CopyrightMgr.getInstance().isCopyright) for (const text of [ui.txt_title, parts(ui.btn_exchange).txt_name]) text.setVars({ name: '石头' });
    // Entries with more than one item use the large row, whose component name ends in _大. Both
    // names must be bound to classes in init.ts.
    list.setItemProvider(this, (i) => `ui://主城/VT_精灵球买卖信息${this.goods[i]!.Items.length > 1 ? '_大' : ''}`);
    list.setItemRenderer(this, (i, row) => {
      row.Init(this.goods[i]!);
      row.onBuy = () => openWindow('UI_集市_购买', this.goods[i]!);
      this.showTime(row);
    });
    list.setVirtual();
    countDownToMidnight(this, (left) => {
      // Kept in a field so that a row rendered between two ticks can show the time at once.
      this.secondsToMidnight = left;
      list.children.forEach(this.showTime, this);
    });
  }
  override onShow(): void {
    this.labelListShowAdd(true);
    this.follow(this.showRedPoint);
    requestActivity(this, ACTIVITY_TYPE, () => this.follow(this.showGoods), true);
  }

  /** Lists the goods. Those that are sold out come last, with bundles at the very end. */
  private showGoods(): void {
    const all = data().activity.getDetail(ACTIVITY_TYPE)?.Items ?? [], isGone = (entry: BackActCommItem) => isSoldOut(getMarketGoods(entry));
    // With A and D on sale, a bundle B and a single C sold out, the order A, B, C, D becomes A, D,
    // C, B. Both parts are new arrays, so sorting leaves the activity's own list alone.
    this.goods = [...all.filter((entry) => !isGone(entry)), ...all.filter(isGone).sort((a, b) => a.Items.length - b.Items.length)];
    this.ui.list.numItems = this.goods.length;
  }
  private showTime(row: object): void {
    if (row instanceof VT_集市_精灵球买卖信息大) row.setTime(this.secondsToMidnight);
  }

  private showRedPoint(): void {
    RedPointSystem.setRedPoint(this.ui.btn_record, RedPointConst.MAIN_CITY_TITLE_MARKET);
  }
  private openRecords(): void {
    openWindow('UI_主城_集市_兑换记录');
    data().marketData.clearRecord();
    // Drawn again at once, so the mark reflects the cleared records.
    this.showRedPoint();
  }
}
