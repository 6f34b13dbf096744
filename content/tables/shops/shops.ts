/*
 * Defines the shops with their goods, and the trade in balls. A shop's type is its position in
 * `shops` plus one; `goodsRows` and `shopconfig` both derive it from there, which is what links
 * goods to their shop. Moving a shop therefore renumbers it and the goods in it. The ball market
 * and the exchange have their own tables and do not use `shops`.
 */
import { petTypes, species } from '../../art/species.ts';
import { goldPrice } from '../curve.ts';
import { fragmentOf, items, machinePartOf } from '../ids.ts';
import { grid, range, roundToTwoDigits, settings, type Row, type Sheets } from '../source.ts';

/** `limit`: how often a player can buy the item until the shop gets new goods (0: no limit). */
type Goods = [item: number, count: number, price: number, limit?: number];

/** Reads a list such as `ball 10 50, candy 200 40 10`: name in `ids.ts` or item id, then count, price and limit. */
const readGoods = (text: string): Goods[] =>
  text.split(', ').map((goods) => {
    // The separators are exact: a comma with one space between goods, single spaces within them.
    // In `ball 10 50,candy 200 40` the price would be read as `50,candy` and become NaN.
    const [name, ...numbers] = goods.split(' ') as [keyof typeof items, ...string[]];
    // `401005` is not a key of `items`, so it is taken as a number.
    const item = items[name] ?? Number(name);
    // A misspelled name turns into NaN, which is falsy, so the mistake stops the build of the
    // tables instead of ending up in a shop.
    if (!item) throw new Error(`${name} is neither a name in ids.ts nor an item id`);
    // The cast is needed because the compiler cannot tell how many numbers the text had. An
    // omitted limit leaves the tuple one entry shorter, and `goodsRows` then fills in 0.
    return [item, ...numbers.map(Number)] as unknown as Goods;
  });
/**
 * Adds one entry per species of the rarity, so a new species makes the shop longer. The shops put
 * these after the goods listed by name, whose ids thus stay the same.
 */
const fragments = (rarity: number, count: number, price: number, limit: number): Goods[] =>
  species.filter((s) => !s.mega && s.rarity === rarity).map((s) => [fragmentOf(s.id), count, price, limit]);
/**
 * Relies on the effort fruits having consecutive ids, starting at `effortFruit`.
 */
const fruits = range(0, 5).map((i): Goods => [items.effortFruit + i, 5, 60, 5]);
/** Parts of the learning machines of six types. */
const machineParts = (from: number, place: number, price: number): Goods[] =>
  petTypes.slice(from, from + 6).map((_, i): Goods => [machinePartOf(from + i + 1, place), 5, price, 1]);

const REFRESH_NEVER = 0;
const REFRESH_BY_TIME = 1;
/**
 * The one mode with a price: `shopconfig` charges 20 crystals for these shops and writes 0 for the
 * others.
 */
const REFRESH_BY_HAND = 2;

/**
 * The shops in the order of their types. Columns: title, which is also the name of the tab's picture; page; currency; how the goods are renewed;
 * row of `btnlimit` that opens the shop; goods.
 */
const shops = (
  [
    [
      '水晶商店',
      '水晶',
      items.crystal,
      REFRESH_BY_TIME,
      '',
      readGoods(
        'gachaCoin 1 100, gachaCoin 10 900, ball 50 15, greatBall 30 20, ultraBall 10 20, breakStone 5 40 10, evolutionStone 10 50 10, individualStone 5 50, natureMint 5 50, radarBattery 1 100 5, rareTaskBook 1 150 2, renameCard 1 200, trainingGift 1 280 2, horn 5 50',
      ),
    ],
    ['友好商店', '友好', items.friendCoin, REFRESH_BY_HAND, '', [...readGoods('greatBall 15 50 5, ball 25 40 5, strawberry 10 60 3, grilledFish 3 30 5, honeyFruit 3 50 5, starRice 3 90 3, seedTicketPart 10 60 5'), ...fragments(2, 5, 100, 2)]],
    ['放生商店', '放生', items.releaseCoin, REFRESH_BY_HAND, '', [...readGoods('natureMint 1 40 5, individualStone 2 60 5, awakeStone 5 80 5, breakStone 5 100 3'), ...fragments(3, 5, 200, 2)]],
    [
      '爬塔商店',
      '爬塔',
      items.towerCoin,
      REFRESH_BY_HAND,
      'btn_market_tower',
      readGoods('forgeStone 50 50 5, forgeStar 5 80 5, 401005 1 1500 1, 401006 1 1500 1, 401007 1 1500 1, 401008 1 1500 1, megaPart 5 300 2, breakStone 5 120 3'),
    ],
    ['种植商店', '种植', items.plantCoin, REFRESH_BY_HAND, 'btn_market_plant', [...readGoods('seedTicket 1 40 10, breakStone 5 100 5, fruitBasket 1 120 3'), ...fruits]],
    [
      '捕虫商店',
      '捕虫',
      items.catchCoin,
      REFRESH_BY_HAND,
      'btn_market_catch',
      [...readGoods('greatBall 30 80 5, ultraBall 20 150 5, ballBag 10 100 3, masterBallPart 50 300 2, radarBattery 1 200 2, batteryPart 5 60 4'), ...machineParts(6, 1, 80)],
    ],
    [
      '联赛商店',
      '联赛',
      items.leagueCoin,
      REFRESH_BY_HAND,
      'btn_market_pvp',
      [...readGoods('individualStone 5 100 5, natureMint 3 100 5, featureBook 5 200 2'), ...fragments(4, 5, 300, 2)],
    ],
    ['组队商店', '组队', items.teamCoin, REFRESH_BY_HAND, 'btn_market_pvp', [...readGoods('206002 5 150 3, fusionPowder 5 150 3, skillBooster 5 100 5'), ...machineParts(12, 1, 80)]],
    [
      '道馆商店',
      '道馆',
      items.gymCoin,
      REFRESH_BY_HAND,
      'btn_market_gym',
      [...readGoods('strawberry 20 50 5, 206003 3 300 2, skillBoosterPlus 2 200 3'), ...fragments(5, 5, 500, 1), ...fragments(6, 5, 800, 1)],
    ],
    ['广告商店', '广告', items.adToken, REFRESH_BY_TIME, '', readGoods('ball 30 1 3, greatBall 15 1 3, crystal 20 2 2, crystalBag 1 3 1')],
    ['金币兑换', '金币', items.crystal, REFRESH_NEVER, '', [[items.gold, 10_000, goldPrice(10_000)]]],
    ['神秘商店', '神秘', items.crystal, REFRESH_BY_TIME, '', [...readGoods('masterBall 1 88 1, megaPart 10 100 2, 206003 5 200 2'), ...machineParts(0, 1, 100)]],
  ] as [string, string, number, number, string, Goods[]][]
).map(([name, page, currency, refresh, unlock, goods]) => ({ name, page, currency, refresh, unlock, goods }));
/** Shops that have a window of their own instead of a tab. */
const WITHOUT_TAB = ['金币兑换', '神秘商店'];

const goodsRows = shops.flatMap(({ currency, goods }, s) =>
  goods.map(([Itemid, Itemnum, price, limit = 0], i): Row => {
    // The second item of the third shop gets 3 * 1000 + 1 + 1 = 3002. This leaves room for 999
    // goods per shop. An item inserted in the middle shifts the ids of those behind it, so append
    // new ones to keep ids stable.
    const id = (s + 1) * 1000 + i + 1;
    // Each item is alone in its `Group`, with the same `Probability` as the rest. `Mingara` and
    // `Maxgara` are equal, which fixes the limit instead of giving a range. The discount mark for
    // gacha coins is tied to the bundle of 10, which costs 900 instead of 10 times 100.
    return {
      Id: id,
      Shopid: id,
      Shoptype: s + 1,
      Itemid,
      Itemnum,
      Buytype: [currency],
      Buynum: [price],
      Probability: 1000,
      Group: i + 1,
      Requirement: limit ? 2 : 1,
      Mingara: limit,
      Maxgara: limit,
      Discount: Itemid === items.trainingGift || (Itemnum === 10 && Itemid === items.gachaCoin) ? 1 : 0,
      Shopdisplay: 1,
    };
  }),
);

/**
 * The order matters: `ballMart` looks up prices, amounts and daily limits by position in this
 * list, with the master ball part added as fifth.
 */
const SWAPS = [items.ball, items.greatBall, items.ultraBall, items.masterBall];

/**
 * `WITHOUT_TAB` is compared with the shop's title, so a renamed title must change there too. In
 * `ballExchange` swapping back and forth loses balls: 3 balls become 1 great ball, which returns
 * 2, and 50 ultra balls become a master ball, which returns 30.
 */
export const sheets: Sheets = {
  kivamart: goodsRows,
  shopconfig: shops.map((shop, i) => ({
    Sorting: i + 1,
    Name: shop.page,
    Shopname: shop.name,
    Currencyid: shop.currency,
    Refresh: shop.refresh,
    Consumeid: shop.refresh === REFRESH_BY_HAND ? items.crystal : 0,
    Consumenum: shop.refresh === REFRESH_BY_HAND ? 20 : 0,
    Btn_limit: shop.unlock,
    Show: WITHOUT_TAB.includes(shop.name) ? 0 : 1,
  })),
  ballMart: [...SWAPS, items.masterBallPart].map((BallId, i) => {
    const price = [120, 300, 800, 50_000, 1000][i]!;
    // The amounts shrink with the rank of the ball, by the divisors 1, 2, 5 and 10; the part keeps
    // them undivided. Ultra balls thus come in lots of 1, 2, 3, 4 or 6. Prices run from 20 percent
    // below the suggested one to 20 percent above in steps of 4 percent, so from 96 to 144 for the
    // plain ball before rounding.
    return {
      BallId,
      BallRandomCount: [5, 10, 15, 20, 30].map((n) => Math.max(1, Math.round(n / (i === 4 ? 1 : i * i + 1)))),
      BallRandomPrice: range(-5, 5).map((n) => roundToTwoDigits(price * (1 + n / 25))),
      UpdateInterval: 120,
      SaleTime: 600,
      // Number of batches that a player can buy per day (0: no limit).
      MaxSKU: [0, 10, 10, 1, 10][i]!,
      MinSKU: 3,
      SuggestPrice: price,
    };
  }),
  ballMartconfig: settings({ ballPrice: 10 }),
  ballExchange: grid(
    'ConsumedID ExchangeID ConsumedNum ExchangeNum DailyLimited',
    `
${items.ball} | ${items.greatBall} | 3 | 1 | 1000
${items.ball} | ${items.ultraBall} | 10 | 1 | 500
${items.greatBall} | ${items.ultraBall} | 3 | 1 | 500
${items.greatBall} | ${items.ball} | 1 | 2 | 1000
${items.ultraBall} | ${items.greatBall} | 1 | 2 | 500
${items.ultraBall} | ${items.masterBall} | 50 | 1 | 5
${items.masterBall} | ${items.ultraBall} | 1 | 30 | 5
`,
  ),
};
