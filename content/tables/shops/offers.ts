/*
 * Lists what players can pay for and what they receive for it. `wares` holds the price entries,
 * while `gift_push` and `activity_gift` hold the goods. The two sides meet in the ware id, which
 * consists of a prefix and the price, such as `zhi_30`. A price may therefore occur just once per
 * prefix, and a changed price changes the id on both sides.
 */
import { activityGifts } from './activities.ts';
import { items } from '../ids.ts';
import { range, stack, type Row, type Sheets } from '../source.ts';

const TOP_UP = 1;
const TIMED_CARD = 2;
const LIFETIME_CARD = 3;
/**
 * Shared by the `push`, `zhi` and `xuan` wares; their id prefix tells them apart.
 */
const PACK = 20;

/**
 * The rows in `wares` keep their short ids until the sheet is built, where this adds the prefix
 * once. Ids written anywhere else, such as `RealWaresId`, must pass through here themselves.
 */
const toStoreId = (ware: string) => `com.pellorin.${ware}`;
const lines = (...texts: string[]) => texts.map((t) => `[color=#ffe9a8]${t}[/color]`).join('|');

/**
 * Zero days make a lifetime card, which also loses the line about challenging bosses
 * automatically. `hours` and `more` go into the description alone; the matching numbers are in
 * `card_reward` in `vip.ts`, and both places must change together.
 */
const card = (Rmb: number, name: string, Month_card_days: number, Month_crystal: number, hours: number, more: number): Row => ({
  Wares_id: `ka_${Rmb}`,
  Name: name,
  Rmb,
  Recharge_type: Month_card_days ? TIMED_CARD : LIFETIME_CARD,
  Month_card_days,
  Month_crystal,
  Des: lines(`离线挂机时间+${hours}小时`, `挂机产量+${more}%`, ...(Month_card_days ? ['自动挑战首领'] : [])),
});

/** Offers that the server makes to a single player, when the player reaches the level `at`. */
const personalOffers: [rmb: number, name: string, at: number, ...goods: number[]][] = [
  [6, '成长特惠', 10, items.crystal, 60, items.ultraBall, 5, items.gachaCoin, 2],
  [30, '伙伴特惠', 20, 101028, 1, items.crystal, 300, items.individualStone, 15, items.gachaCoin, 5],
  [98, '冒险特惠', 35, items.crystal, 980, items.masterBall, 4, items.gachaCoin, 40],
];
const DAILY = 1;
/** Packs with fixed contents. `most`: how often a player can buy one, per day if `by` is `DAILY`, otherwise in total. */
const direct: [rmb: number, name: string, most: number, by: number, ...goods: number[]][] = [
  [6, '每日补给', 1, DAILY, items.gachaCoin, 6, items.ultraBall, 20, items.greatBall, 30],
  [12, '捕捉大师', 3, 0, items.ultraBall, 30, items.masterBall, 3, items.radarBattery, 2],
  [30, '培养专家', 3, 0, items.trainingGift, 3, items.featureBook, 10, items.fusionPowder, 10],
  [68, '扭蛋狂欢', 5, 0, items.gachaCoin, 40, items.masterBall, 2, items.gold, 600_000],
  [128, '传说之约', 10, 0, items.gachaCoin, 80, items.masterBall, 5, items.featureBook, 10],
];
/** Packs whose contents the player picks from `goods`. `picks`: number of things to pick, `most`: how often a player can buy one (0: no limit). */
const customPacks: [rmb: number, name: string, crystals: number, picks: number, most: number, ...goods: number[]][] = [
  [18, '探险家定制', 180, 2, 3, items.gachaCoin, 6, items.ultraBall, 100, items.individualStone, 30, items.natureMint, 30, items.gold, 600_000],
  [45, '训练师定制', 450, 3, 3, items.gachaCoin, 12, items.fusionPowder, 40, items.masterBall, 6, items.individualStone, 60, items.natureMint, 60, items.radarBattery, 6],
  [98, '冠军定制', 980, 4, 0, items.gachaCoin, 25, items.individualStone, 120, items.masterBall, 12, items.featureBook, 50, items.skillBoosterPlus, 40, items.fusionPowder, 80, items.radarBattery, 12],
];

/**
 * `pack('zhi', 6, …)` gets the id `zhi_6`. The one-yuan pack already takes `zhi_1`, so `direct`
 * must not contain a pack with the price 1.
 */
const pack = (ware: string, Rmb: number, Name: string, Crystal = 0): Row => ({ Wares_id: `${ware}_${Rmb}`, Name, Rmb, Crystal, Recharge_type: PACK });

/**
 * Top-ups give 10 crystals per yuan, so 6 yuan bring 60. Each personal offer points to the top-up
 * of the same price through `RealWaresId`, so its price must also be in the top-up list.
 */
const wares: Row[] = [
  ...[6, 30, 98, 198, 328, 648].map((Rmb): Row => ({ Wares_id: `jing_${Rmb}`, Name: `${Rmb * 10}水晶`, Crystal: Rmb * 10, Crystal_first: Rmb * 10, Rmb, Recharge_type: TOP_UP })),
  card(6, '周卡', 7, 100, 4, 20),
  card(18, '月卡', 30, 100, 4, 20),
  card(98, '永久卡', 0, 120, 8, 30),
  ...personalOffers.map(([rmb, name]) => ({ ...pack('push', rmb, name), RealWaresId: toStoreId(`jing_${rmb}`) })),
  pack('zhi', 1, '一元超值礼包'),
  ...direct.map(([rmb, name]) => pack('zhi', rmb, name)),
  ...customPacks.map(([rmb, name, crystals]) => pack('xuan', rmb, name, crystals)),
];

/** Numbers of the activities (`Typeid`) to which these gifts belong. */
const FIRST_RECHARGE = 1;
const VIP_GIFT = 18;
const DIRECT = 46;
const CUSTOM_PACK = 56;
const MARKET = 57;
/** Bundles of the ball market. `gold`: price, which is lower than that of the single items. `most`: how many a player can buy per day. */
const bundles: [gold: number, most: number, ...goods: number[]][] = [
  [6_000, 2, items.ball, 30, items.greatBall, 10, items.strawberry, 5],
  [14_000, 1, items.greatBall, 20, items.ultraBall, 10, items.masterBallPart, 3],
];
/**
 * `goods` is a flat list of item and count pairs. What `Param1` and `Condition` mean depends on
 * the type: for the ball market they are the gold price and the daily limit, for direct and custom
 * packs the limit and `by` or the number of picks.
 */
const gift = (Type: number, Idx: number, goods: number[], more: Row): Row => ({ Type, Idx, ...stack('Item Num', ...goods), ...more });

/**
 * The amount becomes `Condition`. The first item of each tier is a creature's own id with a count
 * of 1, not the id of its fragments.
 */
const firstRecharge: [rmb: number, ...goods: number[]][] = [
  [6, 101040, 1, items.gachaCoin, 5, items.ultraBall, 10, items.gold, 50_000],
  [30, 101210, 1, items.gachaCoin, 10, items.individualStone, 20, items.ultraBall, 20],
  [98, 101202, 1, items.gachaCoin, 20, items.masterBall, 2, items.natureMint, 20],
];

/**
 * In `tovani_recharge` the defaults come before `...row` and the full store id after it; if the id
 * came first, the short one would overwrite it. VIP gifts switch from ultra balls to master balls
 * at level 5: level 4 gives 20 ultra balls, level 5 one master ball and level 15 eleven. The
 * tuples are unpacked by position, so a new field in an offer must also be added to the patterns
 * here.
 */
export const sheets: Sheets = {
  tovani_recharge: wares.map((row) => ({ Platforms: [1, 2], Sdk_des: row.Name!, GoodName: row.Name!, Vip_exp: row.Rmb!, ...row, Wares_id: toStoreId(String(row.Wares_id)) })),
  gift_push: personalOffers.map(([rmb, , at, ...goods], i) => ({
    Push_type: 1,
    Push_sub_type: i + 1,
    Push_param: [at],
    Effect_time: 7200,
    Wares_id: toStoreId(`push_${rmb}`),
    ...stack('Gift_item Gift_num', ...goods),
    Image: String(300 + i * 100),
  })),
  activity_gift: [
    ...activityGifts,
    ...firstRecharge.map(([Condition, ...goods], i) => gift(FIRST_RECHARGE, i, goods, { Condition })),
    ...range(1, 15).map((vip) =>
      gift(VIP_GIFT, vip, [items.crystal, vip * 50, items.gachaCoin, 2 + vip, items.natureMint, vip * 2, vip < 5 ? items.ultraBall : items.masterBall, vip < 5 ? vip * 5 : vip - 4], { Condition: vip }),
    ),
    ...bundles.map(([Param1, Condition, ...goods], i) => gift(MARKET, 101 + i, goods, { Param1, Condition })),
    ...direct.map(([rmb, , Param1, Condition, ...goods], i) => gift(DIRECT, i, goods, { Param1, Condition, Wares_id: toStoreId(`zhi_${rmb}`) })),
    ...customPacks.map(([rmb, , , Param1, Condition, ...goods], i) => gift(CUSTOM_PACK, i, goods, { Param1, Condition, Wares_id: toStoreId(`xuan_${rmb}`) })),
  ],
};
