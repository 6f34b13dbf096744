/*
 * Builds the item, merge and exchange sheets. Currency and prop rows are parsed from text grids,
 * while the other rows are derived from species, types, stones, equipment, gifts and frames. Seeds
 * look up their fruit in the finished props. Pieces read their required number from the merge
 * rows, so those must exist before the pets, machines and parts are built. The export at the end
 * only joins the groups, adding a few plain mappings of its own.
 */
import { goldPrice } from './curve.ts';
import { SHINY, petTypes, species } from '../art/species.ts';
import { equipment, gearText } from './pets/equipment.ts';
import { fragmentOf, items, machineOf, machinePartOf, skillOf } from './ids.ts';
import { frames } from './people.ts';
import { gifts } from './shops/gifts.ts';
import { describe, stones } from './pets/pets.ts';
import { skillName } from './pets/skills.ts';
import { grid, range, type Row, type Sheets } from './source.ts';

/**
 * Values of `BagType` for the gift rows, looked up by the gift's `kind`. The gap at 3 is taken by
 * `NO_GIFT`, so a new kind must not use that number.
 */
const GIFT_KIND = { random: 1, fixed: 2, choice: 4 };
/** Sections of the bag: values of the column `Classify`. */
const bag = { none: 0, pet: 1, prop: 2, machine: 3, equipment: 4, pieces: 5, other: 6, training: 7 };
/**
 * Goes into rows that are not gifts, mostly through `anyCount`. Pets and equipment set it directly
 * because they pair it with a `MaxCount` of 1 instead of -1.
 */
const NO_GIFT = 3;
const anyCount = { BagType: NO_GIFT, MaxCount: -1 };

/**
 * The cells follow the order of the header names, so a column added there needs a cell in the rows
 * too. `Type` and `Classify` are not in the grid: the mapping below sets them, with `Type`
 * depending on the numeric id.
 */
const currencies = grid(
  'Id Name Rarity Desc',
  `
${items.gold} | 金币 | 2 | 佩洛林的货币，几乎做什么都用得上。
${items.crystal} | 水晶 | 4 | 闪闪发光的珍贵货币。
${items.playerExp} | 角色经验 | 2 | 提升训练师等级的经验。
${items.vipExp} | VIP经验 | 3 | 提升VIP等级的经验。
${items.petExp} | 精灵经验 | 2 | 精灵在战斗中获得的经验。
${items.catchCoin} | 捉宠币 | 3 | 参加捕虫大会获得，可在捕虫商店使用。
${items.marketCoin} | 集市币 | 2 | 在精灵球集市买卖精灵球用的货币。
${items.releaseCoin} | 放生币 | 3 | 放生精灵时，大自然回赠的谢礼。
${items.friendCoin} | 友好币 | 2 | 好友互相点赞送花时获得。
${items.towerCoin} | 爬塔币 | 3 | 挑战天空之塔获得，可在爬塔商店使用。
${items.leagueCoin} | PvP币 | 3 | 在PvP联赛中获胜的证明。
${items.teamCoin} | 组队币 | 3 | 与队友并肩作战获得。
${items.gymCoin} | 道馆币 | 3 | 驻守道馆获得，可在道馆商店使用。
${items.gachaCoin} | 扭蛋币 | 4 | 投进扭蛋机，听见“咔哒”一声就对了。
${items.legionCoin} | 军团币 | 3 | 军团夺宝中瓜分到的宝藏。
${items.towerTicket} | 爬塔入场券 | 3 | 挑战天空之塔的门票，会随时间恢复。
${items.expeditionTicket} | 远征入场券 | 3 | 重新开始一次远征。
${items.arenaTicket} | 联赛入场券 | 3 | 挑战一次PvP联赛对手。
${items.adToken} | 广告券 | 2 | 看广告免费扭蛋时获得，可在广告商店使用。
${items.seedTicket} | 种子兑换券 | 2 | 在种植园仓库兑换一包种子。
${items.radarBattery} | 雷达电池 | 4 | 装进传说雷达，可以探测传说精灵。
${items.towerKey} | 爬塔秘宝钥匙 | 3 | 打开天空之塔的秘宝箱。
${items.rareKey} | 稀有秘宝钥匙 | 4 | 可以换成两把爬塔秘宝钥匙。
${items.legendKey} | 传说秘宝钥匙 | 5 | 只有塔的高处才找得到，可以换成两把稀有秘宝钥匙。
${items.plantCoin} | 种植币 | 2 | 收获果实时获得，可在种植商店使用。
${items.taskBook} | 普通任务书 | 2 | 为寻宝队召集一个普通任务。
${items.rareTaskBook} | 稀有任务书 | 4 | 为寻宝队召集一个稀有任务。
${items.gymTicket} | 道馆挑战券 | 3 | 挑战一次敌方道馆。
${items.trainingTicket} | 道馆训练券 | 3 | 在己方道馆训练一次。
`,
).map((row): Row => ({ ...row, ...anyCount, Type: isTicket(Number(row.Id)) ? 6 : 7, Classify: bag.none }));

/**
 * Decides by position in the id list: everything from `towerKey` to `trainingTicket`, both
 * included, counts as a ticket, except `plantCoin`, which lies between them. Renumbering these
 * ids, or giving a new currency an id inside the range, changes its `Type` from 7 to 6.
 */
function isTicket(id: number): boolean {
  return id >= items.towerKey && id <= items.trainingTicket && id !== items.plantCoin;
}

/** `Para1` of balls: factor on the chance to catch a creature, in percent. The master ball's is so high that it never fails. */
const CATCH_FACTORS: Record<number, number> = { [items.ball]: 100, [items.greatBall]: 150, [items.ultraBall]: 220, [items.masterBall]: 100_000 };

/**
 * Unlike the currencies, these rows carry `Classify` as a bare number, which must match `bag`: 2
 * is `prop`, 6 `other`, 7 `training`. The fruits take six consecutive ids from `effortFruit` and
 * the awakening stones four from `awakeStone`; seeds and merge rows count on both runs. Only ids
 * listed in `CATCH_FACTORS` receive `Para1`, since spreading `false` adds nothing.
 */
const props = grid(
  'Id Name Rarity Classify SubClassify Desc',
  `
${items.ball} | 精灵球 | 1 | 2 | 1 | 最普通的精灵球，每位训练师都带着几个。
${items.greatBall} | 超级球 | 2 | 2 | 1 | 比精灵球更牢靠，捕捉率更高。
${items.ultraBall} | 高级球 | 3 | 2 | 1 | 精工打造，连骄傲的精灵也愿意住进去。
${items.masterBall} | 大师球 | 5 | 2 | 1 | 百分之百成功，请留给最重要的相遇。
${items.featureBook} | 特性秘卷 | 4 | 7 | 1 | 精灵领悟新特性时需要。
${items.individualStone} | 洗练石 | 3 | 7 | 1 | 重新洗练精灵的个体值。
${items.starStone} | 升星石 | 2 | 7 | 1 | 精灵升星的材料，夜里会一闪一闪。
${items.natureMint} | 性格薄荷 | 3 | 7 | 1 | 清凉的叶子，闻一闻，性格也会变。
${items.skillBooster} | 技能提升剂 | 3 | 7 | 2 | 增加一个技能的使用次数。
${items.skillBoosterPlus} | 高级技能提升剂 | 4 | 7 | 2 | 大幅增加一个技能的使用次数。
${items.candy} | 精灵糖果 | 2 | 7 | 1 | 精灵们的最爱，吃了就会升级。
${items.fusionPowder} | 融合粉尘 | 3 | 7 | 1 | 提升资质融合的成功率。
${items.evolutionStone} | 进化石 | 3 | 7 | 1 | 精灵进化的材料，里面似乎有一颗心在跳。
${items.breakStone} | 突破石 | 3 | 7 | 1 | 突破精灵努力值的上限。
${items.forgeStone} | 锻造石 | 2 | 7 | 3 | 装备升级的材料。
${items.forgeStar} | 锻造星 | 3 | 7 | 3 | 装备升星的材料。
${items.effortFruit} | 血量果 | 2 | 7 | 4 | 提升精灵的血量努力值。
${items.effortFruit + 1} | 攻击果 | 2 | 7 | 4 | 提升精灵的物攻努力值。
${items.effortFruit + 2} | 防御果 | 2 | 7 | 4 | 提升精灵的物防努力值。
${items.effortFruit + 3} | 特攻果 | 2 | 7 | 4 | 提升精灵的特攻努力值。
${items.effortFruit + 4} | 特防果 | 2 | 7 | 4 | 提升精灵的特防努力值。
${items.effortFruit + 5} | 速度果 | 2 | 7 | 4 | 提升精灵的速度努力值。
${items.strawberry} | 草莓 | 1 | 7 | 4 | 喂给驻守道馆的精灵，恢复干劲。
${items.grilledFish} | 香烤小鱼 | 1 | 6 | 6 | 冒险路上喂给饿肚子的野生精灵，它就会跟来。
${items.honeyFruit} | 蜂蜜果干 | 2 | 6 | 6 | 甜甜的，冒险路上喂给挑食的野生精灵。
${items.starRice} | 星星饭团 | 3 | 6 | 6 | 冒险路上遇到高傲的野生精灵，只有它能打动。
${items.awakeStone} | 微光觉醒石 | 2 | 7 | 5 | 精灵觉醒的材料，泛着微光。
${items.awakeStone + 1} | 星辉觉醒石 | 3 | 7 | 5 | 精灵觉醒的材料，星光在其中流动。
${items.awakeStone + 2} | 月华觉醒石 | 4 | 7 | 5 | 精灵觉醒的材料，像一小块月亮。
${items.awakeStone + 3} | 日冕觉醒石 | 5 | 7 | 5 | 精灵觉醒的材料，握着它会觉得温暖。
${items.renameCard} | 改名卡 | 3 | 6 | 1 | 换一个新的名字。
${items.horn} | 小喇叭 | 2 | 6 | 1 | 让全世界都听见你的声音。
`,
).map((row): Row => ({ ...row, ...anyCount, Type: 2, ...(Number(row.Id) in CATCH_FACTORS && { Para1: CATCH_FACTORS[Number(row.Id)]! }) }));

/** Seeds. `Para1`: the fruit, `Para2`: seconds until it is ripe, `Para3`: number of fruits. */
const seeds = [...range(0, 5).map((i) => items.effortFruit + i), items.strawberry].map((fruit, i): Row => {
  // The lookup uses strict equality on the numeric id. A fruit without a row in `props` would
  // throw here while the module loads, because the `!` does not check anything at run time.
  const name = String(props.find((p) => p.Id === fruit)!.Name);
  // Index 0 to 5 are the effort fruits, 6 is the strawberry. The first seed is 207001 and ripens
  // in 1800 seconds, the sixth in 1800 + 600 * 5 = 4800. The strawberry seed, 207007, breaks the
  // pattern with 300 seconds and 8 fruits.
  return {
    ...anyCount,
    Id: 207001 + i,
    Name: `${name}种子`,
    Type: 2,
    Classify: bag.prop,
    SubClassify: 5,
    Rarity: 1,
    Desc: `种在种植园里，会长出${name}。`,
    Para1: fruit,
    Para2: i === 6 ? 300 : 1800 + 600 * i,
    Para3: i === 6 ? 8 : 5,
  };
});

/** Items that can be made from pieces: `Consumenum` of `Consumeid` make one `Id`. */
const merge: Row[] = [
  ...species.filter((s) => !s.mega).map((s) => ({ Id: s.id, Consumeid: fragmentOf(s.id), Consumenum: [20, 30, 50, 80, 120, 200][s.rarity - 1]! })),
  ...petTypes.flatMap((_, i) => [1, 2].map((place) => ({ Id: machineOf(i + 1, place), Consumeid: machinePartOf(i + 1, place), Consumenum: 10 }))),
  ...stones.map((s) => ({ Id: s.id, Consumeid: items.megaPart, Consumenum: 100 })),
  ...range(1, 3).map((i) => ({ Id: items.awakeStone + i, Consumeid: items.awakeStone + i - 1, Consumenum: 3 })),
  { Id: items.seedTicket, Consumeid: items.seedTicketPart, Consumenum: 50 },
  { Id: items.radarBattery, Consumeid: items.batteryPart, Consumenum: 20 },
  { Id: items.masterBall, Consumeid: items.masterBallPart, Consumenum: 50 },
];

/**
 * Gives a species its normal row, a shiny row whose `True_item` points back to the normal id, and
 * a piece row. Mega forms get no piece, matching the filter in `merge`; the two conditions must
 * change together, or a piece would have no recipe to take its number from.
 */
const pets = species.flatMap(({ id, name, rarity, mega }): Row[] => {
  const pet = { Type: 1, SubType: 1, BagType: NO_GIFT, Classify: bag.pet, Rarity: rarity, MaxCount: 1 };
  return [
    { ...pet, Id: id, Name: name, Desc: describe(id) },
    { ...pet, Id: id + SHINY, Name: name, Desc: `${describe(id)}这一只毛色与众不同，会闪闪发光。`, Shiny: 1, True_item: id },
    ...(mega ? [] : [piece(fragmentOf(id), `${name}碎片`, rarity, { Type: 3, SubType: 1, SubClassify: 1, Icon: id })]),
  ];
});

/**
 * Builds the row of a piece and writes its recipe into the description. `more` is spread last, so
 * it can replace any default, `Desc` included. Calls must come after `merge` is initialised,
 * although the function itself is hoisted.
 */
function piece(Id: number, Name: string, Rarity: number, more: Row, makes = ''): Row {
  // Takes the first recipe that consumes this id. For a species of rarity 3 that is index 2 of the
  // list, so 50. Several stones share `megaPart`, which works because they all need 100; different
  // numbers for one piece would show only the first.
  const needed = merge.find((row) => row.Consumeid === Id)?.Consumenum;
  return { ...anyCount, Classify: bag.pieces, Debris: 1, Id, Name, Rarity, Desc: `集齐${String(needed)}个就可以合成${makes}。`, ...more };
}

/**
 * Yields two machines and their two parts for a type. Type numbers and places start at 1, hence `i
 * + 1` and `p + 1`, and they must pair up with the ids used in `merge`. A machine and its part
 * have the same rarity: 3 for place 1, 4 for place 2.
 */
const machines = petTypes.flatMap((type, i): Row[] => [
  ...[1, 2].map((place): Row => {
    // Skill places are shifted by one against machine places: machine 1 teaches skill 2 of the
    // type, machine 2 teaches skill 3.
    const name = skillName(skillOf(i + 1, place + 1));
    return {
      ...anyCount,
      Id: machineOf(i + 1, place),
      Name: `${name}机`,
      Type: 2,
      SubType: 3,
      Classify: bag.machine,
      SubClassify: 1,
      Rarity: place + 2,
      Desc: `让精灵学会技能“${name}”。`,
    };
  }),
  ...['零件', '高级零件'].map((name, p) => piece(machinePartOf(i + 1, p + 1), `${type}系${name}`, 3 + p, { Type: 5, SubClassify: 2 }, '学习机')),
]);

/**
 * The last piece, 301207, has no recipe in `merge`, so it must bring its own `Desc`; the generated
 * text would contain "undefined".
 */
const parts = [
  piece(items.batteryPart, '电池零件', 3, { Type: 5, SubClassify: 3 }),
  piece(items.seedTicketPart, '撕开的兑换券', 2, { Type: 5, SubClassify: 3 }),
  piece(items.megaPart, 'MEGA石碎片', 5, { Type: 5, SubClassify: 3 }),
  piece(items.masterBallPart, '大师球碎片', 4, { Type: 5, SubClassify: 3 }),
  piece(301207, '超越精灵碎片', 5, { Type: 3, SubClassify: 3, Desc: '某一种超越精灵的碎片。' }),
];

/**
 * In `exchange`, most rows stop before `CurrencyID` and are paid in crystals. That default stands
 * before the spread, so the two key rows keep their own currency: one rare key buys two tower
 * keys, and one legend key buys two rare keys.
 */
export const sheets: Sheets = {
  item: [
    ...currencies,
    ...props,
    ...seeds,
    ...pets,
    ...machines,
    ...parts,
    ...stones.map((s): Row => ({
      ...anyCount,
      Id: s.id,
      Name: s.name,
      Type: 2,
      Classify: bag.prop,
      SubClassify: 3,
      Rarity: 5,
      Desc: '精灵佩戴后可以展现MEGA形态。',
    })),
    ...equipment.map((e): Row => ({ Id: e.id, Name: e.name, Type: 2, BagType: NO_GIFT, Classify: bag.equipment, Rarity: e.rarity, MaxCount: 1, Desc: gearText(e) })),
    ...gifts.map((g): Row => ({
      Id: g.id,
      Name: g.name,
      Type: 2,
      BagType: GIFT_KIND[g.kind],
      Classify: bag.other,
      SubClassify: g.chapter ? 7 : 2,
      Rarity: g.rarity,
      MaxCount: -1,
      Desc: g.text,
    })),
    ...frames.map((f): Row => ({ ...anyCount, Id: f.id, Name: f.name, Type: 2, SubClassify: f.kind, Rarity: f.rarity, Desc: f.text })),
  ],
  merge,
  exchange: grid(
    'ItemID ExchangeNum CurrencyPrice MinExchange DailyMax StepSize OtherSize CurrencyID',
    `
${items.gold} | 10000 | ${goldPrice(10_000)} | 10000 | 150000 | 10000 | -1
${items.marketCoin} | 500 | 50 | 500 | 150000 | 500 | -1
${items.towerTicket} | 1 | 50 | 1 | 10 | 1 | -1
${items.expeditionTicket} | 1 | 150 | 1 | 5 | 1 | -1
${items.arenaTicket} | 1 | 50 | 1 | 10 | 1 | -1
${items.gymTicket} | 1 | 50 | 1 | 10 | 1 | -1
${items.trainingTicket} | 1 | 30 | 1 | 10 | 1 | -1
${items.awakeStone} | 1 | 5 | 1 | 50 | 1 | 5
${items.awakeStone + 1} | 1 | 15 | 1 | 30 | 1 | 5
${items.awakeStone + 2} | 1 | 45 | 1 | 10 | 1 | 5
${items.radarBattery} | 1 | 100 | 1 | 10 | 1 | 5
${items.towerKey} | 2 | 1 | 2 | 200 | 2 | -1 | ${items.rareKey}
${items.rareKey} | 2 | 1 | 2 | 200 | 2 | -1 | ${items.legendKey}
`,
  ).map((row) => ({ CurrencyID: items.crystal, ...row })),
};
