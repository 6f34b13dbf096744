/*
 * Builds the tables for shops, paid wares, gift offers and the ball trade. `shops` is the source
 * of both the goods and the shop settings, and a shop's position in it is the number that links
 * the two. Inserting or moving a shop therefore renumbers those after it, together with their
 * goods. `wares` holds what costs real money, and `gift_push` refers to its packs by id, so the
 * prices 6, 30 and 98 must stay the same in both.
 */
import { petTypes, species } from '../art/species.ts';
import { fragmentOf, items, machinePartOf } from './ids.ts';
import { grid, range, round, settings, stack, type Row, type Sheets } from './source.ts';

/** item, count, price, purchase limit a refresh (0: none) */
type Goods = [item: number, count: number, price: number, limit?: number];

/**
 * Relies on the fruits having consecutive ids from `effortFruit` on.
 */
const FRUITS = range(0, 5).map((i) => items.effortFruit + i);
/**
 * A new species of a rarity that a shop asks for adds one more good to that shop. Mega forms are
 * left out.
 */
const fragments = (rarity: number) => species.filter((s) => !s.mega && s.rarity === rarity).map((s) => fragmentOf(s.id));

interface Shop {
  /**
   * `sheets` compares this with 金币兑换 to set `Show` to 0, so renaming that shop would make it
   * visible.
   */
  name: string;
  page: string;
  currency: number;
  /** 0 never, 1 by time, 2 by time and by hand */
  refresh: number;
  /**
   * Ends up in `Btn_limit`, which is an empty string for shops without it.
   */
  unlock?: string;
  /**
   * Only sets `Show` to 0. The goods are still written to `kivamart`.
   */
  hidden?: boolean;
  /**
   * The order counts, because the position of a good becomes part of its id.
   */
  goods: Goods[];
}
/** By shop type, from 1. The title names the tab's picture too. */
const shops: Shop[] = [
  {
    name: '水晶商店', page: '水晶', currency: items.crystal, refresh: 0,
    goods: [[items.gachaCoin, 1, 100], [items.gachaCoin, 10, 900], [items.ball, 10, 50], [items.greatBall, 5, 60], [items.ultraBall, 3, 90], [items.candy, 200, 40, 10], [items.starStone, 10, 50, 10], [items.individualStone, 5, 50], [items.natureMint, 5, 50], [items.radarBattery, 1, 100, 5], [items.renameCard, 1, 200], [602005, 1, 280, 2]],
  },
  { name: '友好商店', page: '友好', currency: items.friendCoin, refresh: 2, goods: [[items.candy, 100, 50, 5], [items.ball, 5, 40, 5], [items.strawberry, 10, 60, 3], ...fragments(2).map((id): Goods => [id, 5, 100, 2])] },
  { name: '放生商店', page: '放生', currency: items.releaseCoin, refresh: 2, goods: [[items.candy, 200, 40, 5], [items.starStone, 10, 60, 5], [items.awakeStone, 5, 80, 5], ...fragments(3).map((id): Goods => [id, 5, 200, 2])] },
  { name: '爬塔商店', page: '爬塔', currency: items.towerCoin, refresh: 2, unlock: 'btn_market_tower', goods: [[items.forgeStone, 50, 50, 5], [items.forgeStar, 5, 80, 5], [401005, 1, 1500, 1], [401006, 1, 1500, 1], [401007, 1, 1500, 1], [401008, 1, 1500, 1], [items.megaPart, 5, 300, 2]] },
  { name: '种植商店', page: '种植', currency: items.plantCoin, refresh: 2, unlock: 'btn_market_plant', goods: [[items.seedTicket, 1, 40, 10], ...FRUITS.map((id): Goods => [id, 5, 60, 5]), [items.breakStone, 3, 100, 3]] },
  { name: '捕虫商店', page: '捕虫', currency: items.catchCoin, refresh: 2, unlock: 'btn_market_catch', goods: [[items.greatBall, 5, 80, 5], [items.ultraBall, 5, 150, 5], [items.masterBallPart, 5, 300, 2], [items.radarBattery, 1, 200, 2]] },
  { name: '联赛商店', page: '联赛', currency: items.leagueCoin, refresh: 2, unlock: 'btn_market_pvp', goods: [[items.individualStone, 5, 100, 5], [items.natureMint, 3, 100, 5], [items.featureBook, 5, 200, 2], ...fragments(4).map((id): Goods => [id, 5, 300, 2])] },
  { name: '组队商店', page: '组队', currency: items.teamCoin, refresh: 2, unlock: 'btn_market_pvp', goods: [[items.awakeStone + 1, 5, 150, 3], [items.fusionPowder, 5, 150, 3], [items.skillBooster, 5, 100, 5]] },
  { name: '道馆商店', page: '道馆', currency: items.gymCoin, refresh: 2, unlock: 'btn_market_gym', goods: [[items.strawberry, 20, 50, 5], [items.awakeStone + 2, 3, 300, 2], [items.skillBoosterPlus, 2, 200, 3], ...fragments(5).map((id): Goods => [id, 2, 500, 1])] },
  { name: '广告商店', page: '广告', currency: items.adToken, refresh: 1, goods: [[items.ball, 5, 1, 3], [items.candy, 100, 1, 3], [items.crystal, 20, 2, 2]] },
  { name: '金币兑换', page: '金币', currency: items.crystal, refresh: 0, goods: [[items.gold, 10000, 20]] },
  { name: '神秘商店', page: '神秘', currency: items.crystal, refresh: 1, hidden: true, goods: [[items.masterBall, 1, 888, 1], [items.megaPart, 10, 300, 2], [items.awakeStone + 2, 5, 200, 2], ...petTypes.slice(0, 6).map((_, i): Goods => [machinePartOf(i + 1), 5, 100, 1])] },
];

const goodsRows = shops.flatMap(({ currency, goods }, s) =>
  goods.map(([Itemid, Itemnum, price, limit = 0], i): Row => {
    // The second good of the third shop gets 3002. A shop must have fewer than 1000 goods, or its
    // ids run into those of the next shop.
    const id = (s + 1) * 1000 + i + 1;
    // A good without a limit gets `Requirement` 1 and zero limits. With a limit of 10 it gets 2,
    // and both `Mingara` and `Maxgara` are 10. `Discount` marks item 602005 and the bundle of ten
    // gacha coins, which costs 900 instead of ten times 100.
    return { Id: id, Shopid: id, Shoptype: s + 1, Itemid, Itemnum, Buytype: [currency], Buynum: [price], Probability: 1000, Group: i + 1, Requirement: limit ? 2 : 1, Mingara: limit, Maxgara: limit, Discount: Itemid === 602005 || Itemnum === 10 && Itemid === items.gachaCoin ? 1 : 0, Shopdisplay: 1 };
  }),
);

const TOP_UP = 1;
const TIMED_CARD = 2;
const LIFETIME_CARD = 3;
/**
 * Packs have no crystals of their own here. Their contents are in the `gift_push` row with the
 * same ware id.
 */
const PACK = 20;
/**
 * Joins the texts with `|`, so a text that contains this character would look like two.
 */
const lines = (...texts: string[]) => texts.map((t) => `[color=#ffe9a8]${t}[/color]`).join('|');

/**
 * `Wares_id` is still without its prefix here, which `sheets` adds. `RealWaresId` is not touched
 * there and so has the prefix already. It names the top-up of the same price, so a new pack needs
 * a top-up with its `Rmb`.
 */
const wares: Row[] = [
  ...[1, 6, 30, 98, 198, 328, 648].map((Rmb): Row => ({ Wares_id: `jing_${Rmb}`, Name: `${Rmb * 10}水晶`, Crystal: Rmb * 10, Crystal_first: Rmb * 10, Rmb, Recharge_type: TOP_UP, Vip_exp: Rmb, GoodName: `${Rmb * 10}水晶` })),
  { Wares_id: 'ka_12', Name: '周卡', GoodName: '周卡', Rmb: 12, Recharge_type: TIMED_CARD, Month_card_days: 7, Vip_exp: 12, Month_crystal: 100, Des: lines('每日领取100水晶', '离线挂机时间+4小时', '挂机产量+20%') },
  { Wares_id: 'ka_30', Name: '月卡', GoodName: '月卡', Rmb: 30, Recharge_type: TIMED_CARD, Month_card_days: 30, Vip_exp: 30, Month_crystal: 100, Des: lines('每日领取100水晶', '离线挂机时间+4小时', '挂机产量+20%') },
  { Wares_id: 'ka_98', Name: '永久卡', GoodName: '永久卡', Rmb: 98, Recharge_type: LIFETIME_CARD, Vip_exp: 98, Month_crystal: 120, Des: lines('每日领取120水晶', '离线挂机时间+8小时', '挂机产量+30%') },
  ...[6, 30, 98].map((Rmb, i): Row => ({ Wares_id: `push_${Rmb}`, Name: ['成长特惠', '伙伴特惠', '冒险特惠'][i]!, GoodName: ['成长特惠', '伙伴特惠', '冒险特惠'][i]!, Rmb, Recharge_type: PACK, Vip_exp: Rmb, RealWaresId: `com.pellorin.jing_${Rmb}` })),
];

/**
 * The order must match the prices and divisors in `ballMart`, which go by index.
 */
const SWAPS = [items.ball, items.greatBall, items.ultraBall, items.masterBall];

/**
 * In `tovani_recharge`, `Wares_id` must come after `...row`, otherwise the short id would
 * overwrite the prefixed one. In `ballExchange`, trading back and forth loses balls: 3 balls give
 * 1 great ball, which gives back only 2. New rates must keep this, or players could multiply their
 * balls.
 */
export const sheets: Sheets = {
  kivamart: goodsRows,
  shopconfig: shops.map((shop, i) => ({
    Sorting: i + 1,
    Name: shop.page,
    Shopname: shop.name,
    Currencyid: shop.currency,
    Refresh: shop.refresh,
    Consumeid: shop.refresh === 2 ? items.crystal : 0,
    Consumenum: shop.refresh === 2 ? 20 : 0,
    Btn_limit: shop.unlock ?? '',
    Show: shop.hidden || shop.name === '金币兑换' ? 0 : 1,
  })),
  tovani_recharge: wares.map((row) => ({ Platforms: [1, 2], Sdk_des: row.Name!, ...row, Wares_id: `com.pellorin.${row.Wares_id}` })),
  gift_push: [6, 30, 98].map((Rmb, i) => ({ Push_type: 1, Push_sub_type: i + 1, Push_param: [[10, 20, 35][i]!], Effect_time: 7200, Wares_id: `com.pellorin.push_${Rmb}`, ...stack('Gift_item Gift_num', items.crystal, Rmb * 10, items.candy, Rmb * 50, items.gachaCoin, i * 3 + 2), Image: String(300 + i * 100) })),
  ballMart: [...SWAPS, items.masterBallPart].map((BallId, i) => {
    // The last price belongs to the master ball part, which is appended to `SWAPS`.
    const price = [120, 300, 800, 5000, 50][i]!;
    // Better balls come in smaller lots: the divisors are 1, 2, 5 and 10, and 1 again for the
    // part. For the ultra ball, 5 to 30 become 1, 2, 3, 4 and 6. `Math.max` keeps a lot from being
    // empty. Prices move around `SuggestPrice` in steps of 4 percent: for `n` = -5, 120 becomes
    // 96.
    return { BallId, BallRandomCount: [5, 10, 15, 20, 30].map((n) => Math.max(1, Math.round(n / (i === 4 ? 1 : i * i + 1)))), BallRandomPrice: range(-5, 5).map((n) => round(price * (1 + n / 25))), UpdateInterval: 120, SaleTime: 600, MaxSKU: 10, MinSKU: 3, SuggestPrice: price };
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
