import { npcs, wardrobe } from '../art/species.ts';
import { dungeonLevels } from './guide.ts';
import { gymMonsters } from './gyms.ts';
import { items } from './ids.ts';
import { LEVELS_PER_MAP, maps, speciesOf, wild } from './maps.ts';
import { grownAt, monster } from './monsters.ts';
import { grid, range, round, stack, type Row, type Sheets } from './source.ts';

const BOSS = 90;

const levels = maps.flatMap((map, m) => range(1, LEVELS_PER_MAP).map((n) => ({ map, n, place: m * LEVELS_PER_MAP + n, id: map.id * 100 + n })));
type Level = (typeof levels)[number];

const trainers = levels.flatMap((level) => {
  // The very first trainer brings one small creature: nobody should lose the first fight.
  const count = level.place === 1 ? 2 : Math.min(5, 3 + Math.floor(level.place / 15));
  return range(1, count).map((k) => ({ level, k, id: level.id * 100 + k, pets: level.place === 1 ? 1 : Math.min(3, 1 + Math.floor((level.n + k) / 5)) }));
});

const petsAt = ({ map, place }: Level, count: number, seed: number): number[] => {
  const list = wild(map).filter((id) => speciesOf(id).rarity <= 2 + place / 10);
  return range(0, count - 1).map((i) => grownAt(list[(seed * 3 + i * 2 + place) % list.length]!, place));
};

/** Gifts on the way that open with a function: coins when the gacha opens, tickets for the tower, the first equipment. */
const milestones: Record<number, number[]> = {
  900101: [items.ball, 5],
  900102: [items.ball, 10],
  900103: [items.gachaCoin, 10],
  900105: [items.greatBall, 3, items.evolutionStone, 5],
  900107: [items.equipment, 1, items.towerTicket, 3, items.towerKey, 1],
  900110: [602003, 1, items.gachaCoin, 2],
  900201: [207001, 3, 207007, 3],
  900205: [items.arenaTicket, 3, items.evolutionStone, 10],
  900210: [602005, 1, items.gachaCoin, 3],
  900302: [items.radarBattery, 3],
  900308: [items.awakeStone, 20],
  900310: [items.masterBall, 1, items.gachaCoin, 3],
  900408: [items.taskBook, 5],
  900410: [items.fusionPowder, 10, items.gachaCoin, 5],
  900503: [items.expeditionTicket, 2, items.natureMint, 5],
  900506: [items.gymTicket, 5, items.strawberry, 20],
  900510: [items.masterBall, 2, items.gachaCoin, 10],
};

const drops = (place: number): [item: number, count: number, chance: number][] => [
  [items.candy, 10 + place, 5000],
  [items.starStone, 1 + Math.floor(place / 15), 3000],
  [items.forgeStone, 2 + Math.floor(place / 10), 2000],
  ...(place > 5 ? [[items.evolutionStone, 1, 800] as [number, number, number]] : []),
  ...(place > 20 ? [[items.awakeStone + Math.min(1, Math.floor(place / 40)), 1, 1000] as [number, number, number]] : []),
  [items.ball, 1, 1500],
];

function levelRow({ map, n, place, id }: Level): Row {
  const found = drops(place);
  const npcs = trainers.filter((t) => t.level.id === id).map((t) => t.id);
  return {
    Id: place,
    LevelId: id,
    MapName: `${map.name}${n}`,
    NpcNum: npcs.length,
    NpcId: npcs,
    BossId: id * 100 + BOSS,
    PassExp: 40 + 20 * place,
    PassGolden: round(1000 + 300 * place),
    PassSpiritExp: round(60 + 40 * place),
    ...stack('PassExtendReward PassExtendRewardNum', ...(milestones[id] ?? []), items.starStone, 2 + Math.floor(place / 6), items.crystal, n === LEVELS_PER_MAP ? 100 : 20),
    HookExp: 10 + 3 * place,
    HookGolden: 60 + 12 * place,
    HookSpiritExp: 20 + 5 * place,
    HangupRandReward: found.map((d) => d[0]),
    HangupRandRewardNum: found.map((d) => d[1]),
    HangupRandRewardProbability: found.map((d) => d[2]),
    HangupMapSceneName: `Hangup_90000${1 + ((map.id - 1) % 2)}`,
    BattleSceneName: `Battle_${map.id % 10}`,
  };
}

/** Every third trainer is a person of the land; the others are dressed from the wardrobe. */
function figure(seed: number): Row {
  const people = npcs.filter((n) => n.id !== 803005 && n.id !== 803009);
  if (seed % 3 === 0) return { NpcResId: people[(seed / 3) % people.length]!.id };
  const pick = (from: readonly number[], step: number) => from[Math.floor(seed / step) % from.length]!;
  return { Head: pick(wardrobe.heads, 1), Body: pick(wardrobe.clothes, 2), Foot: pick(wardrobe.feet, 3) };
}

const stageNames = ['金币', '糖果', '星星'];
const grades = ['简单', '普通', '困难', '专家', '大师', '传说', '超越'];
const stageReward = [items.gold, items.candy, items.starStone];
const stageAmount = [20000, 500, 20];
const dungeonGroup = (type: number, stage: number) => 800000 + type * 100 + stage;
const stages = dungeonLevels.flatMap((opens, t) => opens.map((level, i) => ({ type: t + 1, stage: i + 1, level })));

export const sheets: Sheets = {
  mainMap: maps.map((map) => ({ MapId: map.id, MapName: map.name, MapLevelIdList: levels.filter((l) => l.map === map).map((l) => l.id) })),
  mainLevel: levels.map(levelRow),
  mainNpc: [
    ...trainers.map((t, i): Row => ({ NpcId: t.id, MonsterGroup: t.id, MonsterNum: t.pets, ...figure(i + 1) })),
    ...levels.map((l, i): Row => ({ NpcId: l.id * 100 + BOSS, MonsterGroup: l.id * 100 + BOSS, MonsterNum: 0, ...figure(i * 3) })),
  ],
  mainMonsters: [
    ...trainers.flatMap((t) => petsAt(t.level, t.pets, t.k).map((pet) => monster(pet, t.level.place, { MonsterGroupID: t.id }))),
    ...stages.flatMap(({ type, stage, level }) =>
      range(0, 2).map((i) => monster(grownAt(wild(maps[(type + stage) % maps.length]!)[i]!, level), Math.round(level * 0.8) + i, { MonsterGroupID: dungeonGroup(type, stage) })),
    ),
    ...gymMonsters,
  ],
  mainMonstersBoss: levels.flatMap((l) =>
    petsAt(l, l.place < 4 ? 1 + Math.floor(l.place / 2) : Math.min(6, 3 + Math.floor(l.place / 12)), 7).map((pet, i) => monster(pet, l.place + (i ? 1 : 2), { BossID: l.id * 100 + BOSS })),
  ),
  fast_fight_reward: [5, 10, 15, 20, 30].map((Num, i) => ({ Num, ...stack('Item_id Item_num', items.crystal, 20 * (i + 1), items.candy, 200 * (i + 1), items.gachaCoin, i + 1) })),
  lumboTreasure: stages.map(({ type, stage }) => ({
    StageType: type,
    StageName: `${stageNames[type - 1]}副本`,
    StageLevel: stage,
    StageLevelName: grades[stage - 1]!,
    ...stack('PassReward PassRewardNum', stageReward[type - 1]!, round(stageAmount[type - 1]! * stage ** 1.3)),
    PassRewardFloat: [10],
    ...stack('FirstPassReward FirstPassRewardNum', items.crystal, 50 * stage, items.gachaCoin, stage),
    MonsterIDGroup: dungeonGroup(type, stage),
  })),

  mainBattleAllTypeEvent: grid(
    'Desc Probability TimeLag ExistsMax IsServerRange',
    `
路边发现了一个宝箱！ | 2000 | 180 | 2 | 0
前面好像有一位训练师。 | 500 | 600 | 1 | 1
有人想和你说说话。 | 1000 | 300 | 1 | 0
青穗鸭想和你猜拳！ | 1000 | 300 | 1 | 0
挑一件喜欢的带走吧。 | 1000 | 300 | 1 | 0
有人向你请教一个问题。 | 1000 | 300 | 1 | 0
神秘商人来到了附近。 | 500 | 1800 | 1 | 0
野生精灵好像饿了。 | 1000 | 600 | 1 | 0
地上有一个红包！ | 1000 | 300 | 1 | 0
有人拦住了去路！ | 500 | 600 | 1 | 0
遇到了强劲的对手！ | 500 | 900 | 1 | 0
`,
  ),
  mainBattleEvent: events(),
  eventAchieveAmount: [5, 10, 20, 35, 50, 75, 100].map((EventAchieveAmount, i) => ({ EventAchieveAmount, ...stack('ItemID ItemCount', items.crystal, 20 + 10 * i, items.gachaCoin, 1 + Math.floor(i / 2)) })),
};

function events(): Row[] {
  const NOTHING = 0;
  const FEED = 1;
  const FINGERS = 2;
  const GAIN = 5;
  const LOSE = 6;
  const FIGHT = 7;
  const QUIZ = 8;
  const JUMP = 9;
  const rows: Row[] = [
    { EventType: 1, Title: '路边的宝箱', Result: [GAIN], Param1: [items.gold, 3000], Param2: [items.candy, 50] },
    { EventType: 1, Title: '长满青苔的宝箱', Result: [GAIN], Param1: [items.crystal, 10], Param2: [items.starStone, 2] },
    { EventType: 2, Title: '偶遇训练师', Result: [NOTHING] },
    { EventType: 3, Title: '花婆婆的篮子', Desc: '花婆婆的篮子太重了，要帮她提一段路吗？', ChooseDesc: ['帮忙', '抱歉，我有急事'], Result: [GAIN, NOTHING], ResultDesc: ['获得道具{0}', '花婆婆笑着向你挥了挥手。'], Param1: [items.strawberry, 5] },
    { EventType: 3, Title: '学徒豆豆的请求', Desc: '豆豆想看看你怎么扔精灵球。', ChooseDesc: ['示范一下', '下次吧'], Result: [GAIN, NOTHING], ResultDesc: ['豆豆送给你{0}', '豆豆有点失望，但还是继续练习了。'], Param1: [items.ball, 3] },
    { EventType: 5, Title: '流浪商人的谢礼', Desc: '商人说：随便挑一件吧！', Result: [GAIN, GAIN, GAIN], ResultDesc: ['获得道具{0}', '获得道具{0}', '获得道具{0}'], Param1: [items.gold, 5000], Param2: [items.candy, 100], Param3: [items.ball, 5] },
    { EventType: 5, Title: '三个口袋', Desc: '左边、中间，还是右边？', Result: [GAIN, GAIN, GAIN], ResultDesc: ['获得道具{0}', '获得道具{0}', '获得道具{0}'], Param1: [items.starStone, 3], Param2: [items.forgeStone, 10], Param3: [items.evolutionStone, 1] },
    { EventType: 6, Title: '路上的小考', Desc: '青芽蛙仔头顶的小芽是什么属性？', ChooseDesc: ['木', '火', '水'], Result: [QUIZ, QUIZ, QUIZ], ResultDesc: ['答对了！', '不对哦。', '不对哦。'], Param4: [0], Param1: [items.crystal, 5] },
    { EventType: 6, Title: '路上的小考', Desc: '什么球的捕捉一定成功？', ChooseDesc: ['精灵球', '超级球', '大师球'], Result: [QUIZ, QUIZ, QUIZ], ResultDesc: ['不对哦。', '不对哦。', '答对了！'], Param4: [2], Param1: [items.crystal, 5] },
    { EventType: 6, Title: '路上的小考', Desc: '精灵的等级上限由什么决定？', ChooseDesc: ['性格', '星级', '身高'], Result: [QUIZ, QUIZ, QUIZ], ResultDesc: ['不对哦。', '答对了！', '不对哦。'], Param4: [1], Param1: [items.crystal, 5] },
    { EventType: 7, Title: '神秘商人', Result: [JUMP] },
    { EventType: 8, Title: '饿肚子的野生精灵', Desc: '它一直盯着你的背包……', ChooseDesc: ['喂食', '悄悄走开'], Result: [FEED, NOTHING], ResultDesc: ['它开心地跟上了你！', '它有点失望地回到了草丛。'], Param2: [205031], Param3: [3] },
    { EventType: 9, Title: '天降红包', Result: [GAIN], Param1: [items.gold, 2000], Param2: [items.crystal, 5] },
    { EventType: 10, Title: '拦路的家伙', Desc: '“想过去？留下过路费！”', ChooseDesc: ['把他打跑', '交出1000金币'], Result: [FIGHT, LOSE], ResultDesc: ['', '他得意地走了。'], Param1: [items.gold, 1000] },
    { EventType: 10, Title: '偷果子的贼', Desc: '有人正在偷草莓！', ChooseDesc: ['追上去', '大声喊', '算了'], Result: [FIGHT, GAIN, NOTHING], ResultDesc: ['', '他丢下{0}逃走了。', '他消失在树林里。'], Param1: [items.strawberry, 3] },
    { EventType: 11, Title: '强劲的对手', Desc: '阿澈拦在路中央：“来一场吧！”', ChooseDesc: ['应战', '改天再说'], Result: [FIGHT, NOTHING], ResultDesc: ['', '阿澈耸了耸肩。'] },
    // The newcomer's guide adds this one by its id.
    { Id: 17, EventType: 4, Title: '青穗鸭的挑战', Desc: '青穗鸭伸出了翅膀：“嘎！石头、剪刀、布！”', Result: [FINGERS], Param1: [items.gold, 3000], Param2: [items.crystal, 10] },
  ];
  return rows.map((row, i) => ({ Id: i + 1, ChapterRange: [1, maps.length], Probability: 1000, Duration: 1800, Choose: range(0, Math.max(0, ((row.Result as number[]).length) - 1)), ...row }));
}
