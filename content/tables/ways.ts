import { petTypes, species } from '../art/species.ts';
import { equipment } from './equipment.ts';
import { fragmentOf, items, machineOf, machinePartOf } from './ids.ts';
import { maps, wild } from './maps.ts';
import { stones } from './pets.ts';
import { range, type Row, type Sheets } from './source.ts';

/** Ways by the keys that the where-to-get window knows (they are their own labels), then the items that they lead to. */
const waysTo: [ways: string, ...ids: number[]][] = [
  ['挂机战斗 快速挂机 金币商店', items.gold],
  ['任务 成就 充值', items.crystal],
  ['挂机战斗 快速挂机 任务', items.playerExp, items.candy],
  ['广告商店', items.adToken],
  ['捕虫大会', items.catchCoin],
  ['精灵球集市', items.marketCoin],
  ['精灵放生', items.releaseCoin],
  ['好友送花', items.friendCoin],
  ['天空之塔', items.towerCoin, items.towerKey, items.rareKey, items.legendKey],
  ['PvP联赛', items.leagueCoin],
  ['组队战', items.teamCoin],
  ['军团夺宝', items.legionCoin],
  ['道馆战斗', items.gymCoin],
  ['水晶商店 任务 广告商店', items.gachaCoin],
  ['水晶商店', items.towerTicket, items.expeditionTicket, items.arenaTicket, items.gymTicket, items.trainingTicket],
  ['合成 水晶商店', items.seedTicket, items.radarBattery],
  ['种植园', items.plantCoin, ...range(0, 5).map((i) => items.effortFruit + i), items.strawberry],
  ['寻宝队 水晶商店', items.taskBook, items.rareTaskBook],
  ['精灵球集市 水晶商店 任务', items.ball, items.greatBall, items.ultraBall],
  ['合成', items.masterBall],
  ['天空之塔 远征之路', items.masterBallPart, items.megaPart],
  ['天空之塔 远征之路 水晶商店', items.featureBook, items.individualStone, items.natureMint, items.breakStone, items.fusionPowder],
  ['挂机战斗 天空之塔 水晶商店', items.starStone, items.evolutionStone, items.forgeStone, items.forgeStar],
  ['挂机战斗 远征之路', items.awakeStone],
  ['挂机战斗 远征之路 合成', ...range(1, 3).map((i) => items.awakeStone + i)],
  ['寻宝队 水晶商店', items.skillBooster, items.skillBoosterPlus],
  ['装备扭蛋机 天空之塔', ...equipment.map((e) => e.id)],
  ['合成 学习机扭蛋机', ...petTypes.flatMap((_, i) => [machineOf(i + 1, 1), machineOf(i + 1, 2)])],
  ['学习机扭蛋机 寻宝队', ...petTypes.map((_, i) => machinePartOf(i + 1))],
  ['合成', ...stones.map((s) => s.id)],
  ['精灵扭蛋机 精灵放生 寻宝队', ...species.filter((s) => !s.mega).map((s) => fragmentOf(s.id))],
];

/** Label, jump key and parameter of each way. */
const directions = (id: number, list: (readonly [string, string, number])[]): Row => ({
  Direct_id: id,
  Item_id: id,
  Des: list.map((way) => way[0]),
  Change_ui: list.map((way) => way[1]),
  Prama: list.map((way) => way[2]),
});

/** The maps where a creature lives, then the machines and its fragments. */
const homesOf = (id: number) => [
  ...maps.filter((map) => wild(map).includes(id)).map((map) => [`野外捕捉(${map.name})`, '转野外捕捉', map.id] as const),
  ...maps.filter((map) => map.legends.includes(id)).map((map) => [`传说出没(${map.name})`, '转传说出没', map.id] as const),
  ...['精灵扭蛋机', '合成'].map((way) => [way, way, 0] as const),
];

export const sheets: Sheets = {
  direct: [
    ...waysTo.flatMap(([ways, ...ids]) => {
      const list = ways.split(' ').map((way) => [way, way, 0] as const);
      return ids.map((id) => directions(id, list));
    }),
    ...species.filter((s) => !s.mega).map((s) => directions(s.id, homesOf(s.id))),
  ],
};
