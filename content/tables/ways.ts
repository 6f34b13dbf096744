import type { ItemSourceName } from '../../src/framework/ids.ts';
import { species } from '../art/species.ts';
import { sheets as arena } from './modes/arena.ts';
import { sheets as catching } from './modes/catching.ts';
import { sheets as events } from './modes/events.ts';
import { sheets as gacha } from './shops/gacha.ts';
import { gifts } from './shops/gifts.ts';
import { sheets as gyms } from './modes/gyms.ts';
import { items } from './ids.ts';
import { sheets as itemSheets } from './items.ts';
import { sheets as mainline } from './modes/mainline.ts';
import { maps, wildPetsOf } from './modes/maps.ts';
import { sheets as modes } from './modes/modes.ts';
import { sheets as pets } from './pets/pets.ts';
import { sheets as shops } from './shops/shops.ts';
import type { Row, Sheets } from './source.ts';
import { sheets as tasks } from './tasks.ts';

/** A source of an item: key (says which window opens), label (by default the key), and a parameter for the window. */
type Way = readonly [key: ItemSourceName, label?: string, param?: number];
const PROP = 2;
const SEED = 5;

const ways = new Map<number, Way[]>();
/** Maximum number of sources per item. More don't fit the window, and the first ones are the best. */
const MAX_SOURCES = 6;

function addSource(to: Iterable<number>, ...way: Way): void {
  for (const id of to) {
    const known = ways.get(id) ?? [];
    if (id && known.length < MAX_SOURCES && !known.some(([key, , param]) => key === way[0] && param === way[2])) ways.set(id, [...known, way]);
  }
}
const idsIn = (rows: readonly Row[] = [], ...columns: string[]): number[] =>
  rows.flatMap((row) => columns.flatMap((column) => row[column] ?? [])).map(Number);

// The order matters: first what players earn all day, then shops, then occasional rewards.
addSource([items.gold, items.playerExp, items.petExp, items.candy], '挂机战斗');
addSource(idsIn(mainline.mainLevel, 'HangupRandReward'), '挂机战斗');
addSource([items.gold, items.playerExp, items.candy, ...idsIn(mainline.mainLevel, 'HangupRandReward')], '快速挂机');
addSource([items.crystal], '任务');
addSource([items.crystal], '成就');
for (const map of maps) {
  addSource(wildPetsOf(map), '转野外捕捉', `野外捕捉(${map.name})`, map.id);
  addSource(map.legends, '转传说出没', `传说出没(${map.name})`, map.id);
}
addSource(idsIn(itemSheets.merge, 'Id'), '合成');
const seeds = itemSheets.item?.filter((item) => item.Classify === PROP && item.SubClassify === SEED);
addSource(idsIn(seeds, 'Id', 'Para1'), '种植园');
addSource([items.plantCoin], '种植园');
addSource(idsIn(shops.ballMart, 'BallId'), '精灵球集市');
addSource([...idsIn(pets.petrarity, 'Itemid'), ...idsIn(pets.pet, 'Pieceid')], '精灵放生');

/** Sources in the order of the shop types. The last shop has no tab: players meet its merchant on the road. */
const SHOPS = ['水晶商店', '友好商店', '放生商店', '爬塔商店', '种植园商店', '捕虫商店', '联赛商店', '组队商店', '道馆商店', '广告商店', '金币商店', '随机事件'] as const;
SHOPS.forEach((shop, i) => addSource(idsIn(shops.kivamart?.filter((goods) => goods.Shoptype === i + 1), 'Itemid'), shop));
// Tickets are sold where they are used.
addSource([items.towerTicket], '天空之塔');
addSource([items.expeditionTicket], '远征之路');
addSource([items.arenaTicket], 'PvP联赛');
addSource([items.gymTicket, items.trainingTicket], '道馆战斗');
addSource([items.marketCoin], '精灵球集市');

const MACHINES = { 1: '精灵扭蛋机', 2: '装备扭蛋机', 3: '学习机扭蛋机' } as const;
for (const [kind, way] of Object.entries(MACHINES)) {
  const types = idsIn(gacha.gashaponlucky?.filter((machine) => machine.Sub_type === Number(kind)), 'Typeid');
  addSource(idsIn(gacha.gashapon?.filter((prize) => types.includes(Number(prize.Order))), 'ItemId'), way);
}
addSource(idsIn(modes.treasureTasks, 'RewardItemID'), '寻宝队');
addSource(idsIn(modes.skyTower, 'PassReward', 'HangupKeyId', 'PassExtendReward'), '天空之塔');
addSource(idsIn([...(modes.expeditionWar ?? []), ...(modes.expeditionRewards ?? [])], 'PassReward', 'RewardItemID'), '远征之路');
addSource([items.catchCoin, ...idsIn(catching.battleSettlement, 'RewardItemID')], '捕虫大会');
addSource(idsIn(arena.pvpRankReward, 'Rewardid'), 'PvP联赛');
addSource(idsIn(arena.teamTreasure, 'RewardItemID'), '组队战');
addSource([items.legionCoin], '军团夺宝');
addSource(idsIn(gyms.gymOccupyReward, 'ItemID'), '道馆战斗');
addSource([items.friendCoin], '好友送花');
// Players get an ad token when they watch an ad for a free draw.
addSource([items.adToken], '精灵扭蛋机');
addSource([items.crystal, items.vipExp], '充值');
const FEEDING = 8;
const encounters = events.mainBattleEvent?.filter((event) => event.EventType !== FEEDING) ?? [];
addSource(encounters.flatMap((event) => idsIn([event], 'Param1').slice(0, 1)), '随机事件');
const TASKS = { 2: '任务', 3: '任务', 7: '任务', 4: '成就', 5: '道馆任务' } as const;
for (const [kind, way] of Object.entries(TASKS)) addSource(idsIn(tasks.task?.filter((task) => task.Type === Number(kind)), 'Finishreward'), way);
addSource(idsIn(tasks.achievementTotalRewards, 'ItemID'), '任务');
addSource(idsIn(mainline.mainLevel, 'PassExtendReward'), '挂机战斗');

// Items without a source of their own get the source of a gift that contains them.
for (const { id, holds } of gifts) {
  const outer = ways.get(id)?.[0];
  if (outer) addSource(holds.map(([item]) => item).filter((item) => !ways.has(item)), ...outer);
}
// Evolved creatures come from their earlier forms.
for (const { id, from, mega } of species) {
  if (from && !mega) addSource([id], '放生精灵', '进化');
}

export const sheets: Sheets = {
  direct: [...ways].map(([id, list]) => ({
    Direct_id: id,
    Item_id: id,
    Des: list.map(([key, label = key]) => label),
    Change_ui: list.map(([key]) => key),
    Prama: list.map(([, , param = 0]) => param),
  })),
};
