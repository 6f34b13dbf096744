import { C2S_GetAllShelvesBall, S2C_GetAllShelvesBall, type S2C_SyncChangeBall, type S2C_SyncNewExchangeRecord, ShelvesBallItem } from '@proto';
import { getMergeInfoByPiecesId } from '@/config/queries/items.ts';
import { GetBallMartconfigTable, GetBallMartTable } from '@/config/tables/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { MarketExchangeType } from '../enums.ts';
import { gameData } from '../root.ts';

/** Ball kind k is the item 201000 + k. */
const BALL_ID_BASE = 201_000;
/** Number of fragments in a master ball, used if the merge table has no entry for them. */
const DEFAULT_FRAGMENT_COUNT = 999;

/** The ball market, where players and official shops offer balls, and the records of the player's own sales. */
export class MarketData {
  data: ShelvesBallItem[] | null = null;
  exchangeRecord: S2C_SyncNewExchangeRecord[] | null = null;

  initItem({ ItemList }: S2C_GetAllShelvesBall): void {
    this.data = ItemList;
  }
  getBallsData(done?: () => void): void {
    ask(this, C2S_GetAllShelvesBall.create(), S2C_GetAllShelvesBall, (answer) => {
      this.initItem(answer);
      done?.();
    });
  }

  /** Removes expired offers and sorts the others, cheapest first. */
  checkOut(): void {
    const now = GameTimeMgr.getInstance().secondTime;
    this.data = this.data && this.data.filter((b) => b.BallTakeOffTime > now).sort((a, b) => a.BallUnitPrice - b.BallUnitPrice);
  }
  private get offers(): ShelvesBallItem[] {
    this.checkOut();
    return this.data ?? [];
  }
  /** Offers for one kind of ball; kind 0 returns all offers. */
  getType(kind: number): ShelvesBallItem[] {
    return kind === 0 ? this.offers : this.offers.filter((b) => b.BallId === BALL_ID_BASE + kind);
  }

  /** Average price that players ask for a ball; undefined until the offers have been fetched. */
  getMarketPrice(ball: number): number | undefined {
    if (!this.data) return undefined;
    const prices = this.offers.filter((b) => b.BallId === ball && !MarketData.checkIsOfficial(b.ShopId)).map((b) => b.BallUnitPrice);
    const sum = prices.reduce((all, price) => all + price, 0);
    return sum ? sum / prices.length : this.getDefaultPrice(ball);
  }
  getDefaultPrice(ball: number): number {
    const suggested = (id: number) => GetBallMartTable().Get_ballId(id)?.[0]?.SuggestPrice ?? 0;
    if (ball !== ItemId.大师球) return suggested(ball);
    const pieces = getMergeInfoByPiecesId(ItemId.大师球碎片)?.[0]?.Consumenum;
    if (!pieces) console.log(`读取不到碎片Merge表格的合成最大数量Consumenum: 物品id=${ItemId.大师球碎片} 大师球碎片`);
    return suggested(ItemId.大师球碎片) * (pieces || DEFAULT_FRAGMENT_COUNT);
  }

  /** Applies changes to the market. A change of type `Buy` is a new offer; any other type removes an offer. */
  updateItem({ List }: S2C_SyncChangeBall): void {
    const shelves = (this.data ??= []);
    for (const { ExchangeType, ShopId, BallId, BallUnitPrice, BallTakeOffTime, ExchangeNum: BallNum } of List) {
      if (ExchangeType === MarketExchangeType.Buy) shelves.push(ShelvesBallItem.create({ ShopId, BallId, BallUnitPrice, BallTakeOffTime, BallNum }));
      else this.buyOfficialItem({ ShopId });
    }
  }
  /** Removes an item that is no longer offered, whether or not the player bought it. */
  buyOfficialItem({ ShopId }: Pick<ShelvesBallItem, 'ShopId'>): void {
    const at = this.data?.findIndex((b) => b.ShopId === ShopId) ?? -1;
    if (at >= 0) this.data!.splice(at, 1);
  }

  updateRecord(message: S2C_SyncNewExchangeRecord): void {
    (this.exchangeRecord ??= []).push(message);
  }
  /** Returns the first new record of a sale, if there is one. */
  isGetNewRecord(): S2C_SyncNewExchangeRecord | undefined {
    return this.exchangeRecord?.find((r) => r.Record?.ExchangeType === MarketExchangeType.Sell);
  }
  clearRecord(): void {
    this.exchangeRecord = [];
  }

  get getMine(): ShelvesBallItem[] {
    const { id } = gameData().playerData;
    return this.offers.filter((b) => b.PlayerId === id);
  }
  get myBallsNum(): number {
    return this.getMine.reduce((sum, b) => sum + b.BallNum, 0);
  }
  get maxSellNum(): number {
    return Math.max(0, Math.min(MarketData.singleMax, ConfigHelper.getGlobalConfigNum('ballMartShelvesMax') - this.myBallsNum));
  }
  static get singleMax(): number {
    return ConfigHelper.getGlobalConfigNum('ballMartSingleMax');
  }
  static checkIsOfficial(shop: string): boolean {
    return !shop.startsWith('P');
  }
  static getBallShopConfig(key: string): number | undefined {
    return GetBallMartconfigTable().Get_key(key)?.[0]?.Value;
  }
}
