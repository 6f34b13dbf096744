import { C2S_Shop_Query, S2C_Shop_Query } from '@proto';
import { getShopConfig } from '@/config/queries/shop.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';

export class ShopData {
  /** Key: shop type. What each shop sells, as the server last sent it. */
  readonly goods = new Map<number, S2C_Shop_Query>();
  /** Scroll position of the list of goods, from 0 to 1, when the window of the shops was last closed. */
  preListItemPosition = 0;
  private selectedTab: number | null = null;

  get selectedIndex(): number | null {
    return this.selectedTab;
  }
  set selectedIndex(index: number | null) {
    if (index !== this.selectedTab) this.preListItemPosition = 0;
    this.selectedTab = index;
  }

  /** Requests what a shop sells. The windows of the shops follow `goods`. */
  requestGoods(ShopType: number): void {
    ask(this, C2S_Shop_Query.create({ ShopType, IsOpenView: 1 }), S2C_Shop_Query, undefined, {
      keep: (shop) => this.updateGoods(shop),
      fail: (code) => console.error(`服务器没有下发该类型的商店数据 ${getShopConfig(ShopType)?.Shopname ?? ShopType} ${ErrorCode.errMean(code)}`),
      spinner: false,
    });
  }
  updateGoods(shop: S2C_Shop_Query): void {
    this.goods.set(shop.ShopType, shop);
  }
}
