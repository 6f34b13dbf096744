import { taskGuides } from './guide.ts';
import { gymTasks } from './modes/gyms.ts';
import { items } from './ids.ts';
import { lastLevel, LEVELS_PER_MAP, maps } from './modes/maps.ts';
import { opensAt } from './unlocks.ts';
import { range, stack, type Row, type Sheets } from './source.ts';

/** Kinds of tasks: values of the column `Type`. */
const DAILY = 2;
const WEEKLY = 3;
const ACHIEVEMENT = 4;
const CARNIVAL = 6;
const GUIDE = 7;
const TRAINER = 8;
const ARENA = 9;

/** Conditions that complete a task (`Completeid`), by their number on the server. */
const conditionIds = {
  playerLevel: 1,
  chapter: 2,
  petLevel: 3,
  expedition: 5,
  tower: 6,
  leagueWins: 7,
  teamWins: 8,
  sow: 9,
  defeatWaves: 14,
  catchWild: 15,
  treasureHunt: 16,
  towerFights: 18,
  water: 19,
  levelPet: 20,
  levelEquipment: 21,
  shop: 24,
  flowers: 13,
  steal: 30,
  power: 31,
  kinds: 32,
  contestWins: 33,
  evolve: 29,
  events: 36,
  flags: 39,
  leagueFights: 49,
  starUp: 50,
  contests: 51,
  individual: 28,
  hunts: 78,
  nature: 54,
  study: 75,
  fusion: 26,
  dungeon: 82,
  teamFights: 52,
  legionFights: 53,
  lineUp: 66,
  idleChest: 68,
  awake: 70,
  gacha: 74,
  expeditionFights: 76,
  gymTaken: 10,
  gymTraining: 11,
  arenaShop: 84,
};

type Task = [name: string, condition: keyof typeof conditionIds, goal: number | [count: number, of: number], text: string, ...gives: number[]];
const task = (Type: number, start: number, list: Task[], more: Row = {}): Row[] =>
  list.map(([Name, condition, goal, Target, ...gives], i) => ({
    Id: start + i,
    Sort: i + 1,
    Name,
    Type,
    Target,
    Shorttarget: Target,
    Completeid: conditionIds[condition],
    Completepar: [goal].flat(),
    ...stack('Finishreward Finishrewnum', ...gives),
    ...more,
  }));

const { crystal, gold, candy, ball, gachaCoin, starStone, greatBall, ultraBall, individualStone, natureMint, fusionPowder } = items;

/**
 * The newcomer's tasks, in order. Each asks for something that has just opened and can be done at once. Reaching a distant level
 * is a task of its own. The name alone must say what to do.
 */
const first: Task[] = [
  ['击败2名训练师', 'defeatWaves', 2, '继续前进，击败2名路上的训练师', gold, 2000, items.newcomerGift, 1],
  ['挑战第一位首领', 'chapter', 900102, '点“挑战首领”，打败他就能去下一关', crystal, 50, ball, 5],
  ['给精灵升级3次', 'levelPet', 3, '选一只精灵，提升等级3次', candy, 100, ball, 5],
  // With the first companion, the player then has four pets. The line-up's fourth slot opens before anything else is sure to bring another pet.
  ['捕捉3只精灵', 'catchWild', 3, '选一张地图，在野外捕捉3只精灵', crystal, 50, greatBall, 3],
  ['上阵3只精灵', 'lineUp', 3, '点“阵容”，上阵3只精灵', gold, 5000, starStone, 5],
  ['领取3次挂机宝箱', 'idleChest', 3, '点左下角的挂机宝箱，领取3次', crystal, 50, gachaCoin, 2],
  ['打败第二位首领', 'chapter', opensAt.gacha, '打败训练师，再打败首领，前往下一关', crystal, 50, candy, 300],
  ['扭蛋1次', 'gacha', 1, '去扭蛋机扭蛋1次', gachaCoin, 2, candy, 200],
  ['走到青芽草原5', 'chapter', opensAt.evolution, '打败首领，抵达青芽草原5', crystal, 50, candy, 500],
  ['给精灵升星1次', 'starUp', 1, '先把精灵升到满级，再升星1次', starStone, 10, items.evolutionStone, 15],
  ['让精灵进化1次', 'evolve', 1, '最初的伙伴升到15级就能进化', crystal, 50, candy, 1000],
  ['让3只精灵升到10级', 'petLevel', [3, 10], '用糖果把队伍里的3只精灵升到10级', crystal, 50, starStone, 10],
  ['走到青芽草原7', 'chapter', opensAt.tower, '打败首领，抵达青芽草原7', crystal, 50, gold, 5000],
  ['登上天空之塔2层', 'tower', 2, '通过天空之塔第2层', crystal, 100],
  ['处理1次路上的事件', 'events', 1, '点下面的铃铛，处理1次随机事件', crystal, 50, candy, 200],
  ['走出青芽草原', 'chapter', opensAt.plant, '一路打败首领，抵达晨雾林道', crystal, 100, gachaCoin, 3],
  ['在种植园播种', 'sow', 1, '在种植园播种1次', 207001, 3],
  ['让3只精灵升到20级', 'petLevel', [3, 20], '用糖果把队伍里的3只精灵升到20级', starStone, 20, crystal, 50],
  ['走到晨雾林道5', 'chapter', opensAt.arena, '打败首领，抵达晨雾林道5', crystal, 100],
  ['上阵4只精灵', 'lineUp', 4, '点“阵容”，上阵4只精灵', candy, 500, greatBall, 3],
  ['挑战1次联赛', 'leagueFights', 1, '挑战PvP联赛1次', items.leagueCoin, 100],
  ['让4只精灵升到25级', 'petLevel', [4, 25], '用糖果把队伍里的4只精灵升到25级', starStone, 30, crystal, 50],
  ['收集10种精灵', 'kinds', 10, '去野外捕捉，收集10种精灵', crystal, 200],
  ['走到晨雾林道8', 'chapter', opensAt.individual, '打败首领，抵达晨雾林道8', crystal, 50, greatBall, 5],
  ['洗练1次个体值', 'individual', 1, '在精灵的“个体值”页洗练1次', individualStone, 10, crystal, 50],
  ['走出晨雾林道', 'chapter', 900301, '一路打败首领，抵达砂鸣海岸', crystal, 100, gachaCoin, 2],
  ['让4只精灵升到30级', 'petLevel', [4, 30], '用糖果把队伍里的4只精灵升到30级', starStone, 20, crystal, 50],
  ['登上天空之塔5层', 'tower', 5, '通过天空之塔第5层', gold, 20000],
  ['走到砂鸣海岸3', 'chapter', opensAt.awake, '打败首领，抵达砂鸣海岸3', crystal, 50, items.awakeStone, 5],
  ['让精灵觉醒1次', 'awake', 1, '在精灵的“觉醒”页让它觉醒1次', crystal, 50, items.awakeStone, 10],
  ['走到砂鸣海岸5', 'chapter', opensAt.dungeon, '打败首领，抵达砂鸣海岸5', crystal, 50, ultraBall, 3],
  ['挑战露波的宝藏', 'dungeon', 1, '在主城找到露波的宝藏，通过1次', gachaCoin, 2, crystal, 50],
  // The next task needs the line-up's fifth slot. It opens at the player level that is reached by defeating this boss.
  ['走到砂鸣海岸6', 'chapter', 900306, '打败首领，抵达砂鸣海岸6', crystal, 50, greatBall, 5],
  ['上阵5只精灵', 'lineUp', 5, '训练师26级起，能有5只精灵上阵', crystal, 50, ultraBall, 3],
  ['走到砂鸣海岸8', 'chapter', opensAt.catchContest, '打败首领，抵达砂鸣海岸8', crystal, 50, greatBall, 5],
  ['参加1次捕虫大会', 'contests', 1, '在主城参加1次捕虫大会', greatBall, 5, crystal, 50],
  ['走到砂鸣海岸10', 'chapter', opensAt.treasureHunt, '打败首领，抵达砂鸣海岸10', crystal, 50, ultraBall, 3],
  ['派精灵寻宝1次', 'hunts', 1, '在寻宝队派精灵出去1次', items.taskBook, 2, crystal, 50],
  ['让4只精灵升到35级', 'petLevel', [4, 35], '用糖果把队伍里的4只精灵升到35级', ultraBall, 5, crystal, 50],
  ['走出砂鸣海岸', 'chapter', 900401, '一路打败首领，抵达雷鸣峡谷', crystal, 100, gachaCoin, 3],
  ['走到雷鸣峡谷4', 'chapter', opensAt.machines, '打败首领，抵达雷鸣峡谷4', crystal, 50, greatBall, 10],
  ['学习1个新技能', 'study', 1, '用学习机教会精灵1个技能', items.skillBooster, 3, crystal, 50],
  ['走到雷鸣峡谷6', 'chapter', opensAt.nature, '打败首领，抵达雷鸣峡谷6', crystal, 50, ultraBall, 5],
  ['洗练1次性格', 'nature', 1, '在精灵的“性格”页洗练1次', natureMint, 5, crystal, 50],
  ['走到雷鸣峡谷10', 'chapter', opensAt.legion, '打败首领，抵达雷鸣峡谷10', crystal, 50, ultraBall, 5],
  ['走出雷鸣峡谷', 'chapter', 900501, '一路打败首领，抵达霜落高原', crystal, 100, gachaCoin, 3],
  ['走到霜落高原3', 'chapter', opensAt.expedition, '打败首领，抵达霜落高原3', crystal, 50, ultraBall, 5],
  ['远征1次', 'expeditionFights', 1, '在远征之路战斗1次', crystal, 100],
  ['走到霜落高原6', 'chapter', opensAt.teamUp, '打败首领，抵达霜落高原6', crystal, 50, ultraBall, 5],
  ['参加1次组队战', 'teamFights', 1, '在竞技场参加1次组队战', crystal, 50, items.teamCoin, 100],
  ['走到霜落高原10', 'chapter', 900510, '一路打败首领，抵达霜落高原10', crystal, 200, gachaCoin, 5],
];

/** Tasks for the weeks after the main line. They have no guides, because players know their way by then. */
const later: Task[] = [
  ['登上天空之塔20层', 'tower', 20, '通过天空之塔第20层', crystal, 100, gachaCoin, 2],
  ['远征到第10层', 'expedition', 10, '通过远征第10层', crystal, 100, individualStone, 10],
  ['登上天空之塔30层', 'tower', 30, '通过天空之塔第30层', crystal, 100, gachaCoin, 3],
  ['联赛获胜10场', 'leagueWins', 10, 'PvP联赛获胜10场', crystal, 100, items.leagueCoin, 200],
  ['占领1座道馆', 'gymTaken', 1, '派精灵占领1座没有主人的道馆', crystal, 100, items.gymCoin, 100],
  ['远征到第20层', 'expedition', 20, '通过远征第20层', crystal, 200, natureMint, 10],
  ['登上天空之塔40层', 'tower', 40, '通过天空之塔第40层', crystal, 200, gachaCoin, 4],
  ['训练道馆10次', 'gymTraining', 10, '训练己方道馆10次', crystal, 100, items.gymCoin, 200],
  ['登上天空之塔50层', 'tower', 50, '通过天空之塔第50层', crystal, 300, gachaCoin, 5],
  ['远征到第30层', 'expedition', 30, '通过远征第30层', crystal, 300, items.masterBall, 1],
  ['登上天空之塔60层', 'tower', 60, '登上天空之塔的顶层', crystal, 500, items.masterBall, 2],
];

/** Guides that lead to where a condition is met. Tasks with other conditions have only their text. */
const guideByCondition: Partial<Record<Task[1], number>> = { ...taskGuides, chapter: taskGuides.goOn, kinds: taskGuides.catchWild, leagueFights: taskGuides.league, study: 1001037 };

/**
 * Daily and weekly tasks give items that idling doesn't bring. Idling brings so much gold and candy from the third day on that more of it
 * would be no reward.
 */
const daily: Task[] = [
  ['勤奋的一天', 'defeatWaves', 20, '挂机击败20波对手', crystal, 20, individualStone, 2],
  ['野外散步', 'catchWild', 3, '在野外捕捉3只精灵', crystal, 20, greatBall, 5],
  ['陪伴成长', 'levelPet', 5, '提升精灵等级5次', crystal, 20, natureMint, 1],
  ['收获时间', 'idleChest', 3, '领取挂机宝箱3次', crystal, 20, ultraBall, 3],
  ['登塔练习', 'towerFights', 3, '进行3场天空之塔战斗', crystal, 20, items.towerCoin, 30],
  ['试试手气', 'gacha', 1, '扭蛋1次', crystal, 20, items.taskBook, 1],
  ['照顾植物', 'water', 3, '给自己的种植园浇水3次', crystal, 20, items.plantCoin, 20],
  ['问候朋友', 'flowers', 3, '向好友送花3次', crystal, 20, items.friendCoin, 20],
  ['路上的故事', 'events', 3, '处理随机事件3次', crystal, 20, fusionPowder, 2],
];
const weekly: Task[] = [
  ['一周的脚步', 'defeatWaves', 200, '挂机击败200波对手', crystal, 100, individualStone, 10],
  ['捕捉专家', 'catchWild', 30, '在野外捕捉30只精灵', crystal, 100, ultraBall, 20],
  ['高塔常客', 'towerFights', 20, '进行20场天空之塔战斗', crystal, 100, items.towerCoin, 200],
  ['寻宝之旅', 'treasureHunt', 10, '完成10次寻宝队任务', crystal, 100, items.taskBook, 3],
  ['切磋技艺', 'leagueFights', 15, '挑战PvP联赛15次', crystal, 100, items.leagueCoin, 200],
  ['扭蛋爱好者', 'gacha', 20, '扭蛋20次', gachaCoin, 3],
  ['逛逛商店', 'shop', 10, '在商店购物10次', crystal, 100],
  ['热心训练师', 'events', 20, '处理随机事件20次', crystal, 100, natureMint, 10],
];
const arena: Task[] = [
  ['每日一战', 'leagueFights', 5, '挑战PvP联赛5次', items.leagueCoin, 50],
  ['连胜气势', 'leagueWins', 3, 'PvP联赛获胜3场', items.leagueCoin, 100],
  ['并肩作战', 'teamFights', 1, '参加组队战1次', items.teamCoin, 50],
  ['夺旗先锋', 'flags', 3, '军团夺宝累计夺得3面旗帜', items.leagueCoin, 50],
  ['竞技补给', 'arenaShop', 1, '在联赛商店兑换1次', crystal, 20],
];

/** Achievements with several steps. In the text, `{}` stands for the goal. */
const achievements: [name: string, condition: keyof typeof conditionIds, text: string, goals: number[]][] = [
  ['成长之路', 'playerLevel', '训练师达到{}级', [5, 10, 20, 40, 60, 80, 100, 130, 160, 200]],
  ['精灵图鉴', 'kinds', '收集{}种精灵', [5, 10, 20, 30, 40]],
  ['天空行者', 'tower', '通过天空之塔第{}层', [5, 10, 20, 30, 40, 50, 60]],
  ['百战百胜', 'defeatWaves', '累计击败{}波对手', [50, 200, 500, 2000]],
  ['捕捉达人', 'catchWild', '累计捕捉{}只精灵', [10, 50, 100, 500]],
  ['实力证明', 'power', '战斗力达到{}', [1000, 5000, 20000, 50000]],
  ['远方的风', 'expedition', '通过远征第{}层', [5, 15, 30]],
  ['扭蛋人生', 'gacha', '累计扭蛋{}次', [10, 50, 100]],
];
const chapters = maps.slice(1).map((map, i): Task => ['新的风景', 'chapter', map.id * 100 + 1, `抵达${map.name}`, crystal, 100 * (i + 1)]);

/**
 * Player level to reach on each day of the carnival. With an hour a day, players reach it on that day. With a quarter of an hour a day,
 * they reach all levels before the carnival ends.
 */
const carnivalLevels = [20, 50, 65, 75, 85, 90, 95];
/** Five tasks for each day of the carnival. */
const carnival = range(1, 7).flatMap((day) =>
  task(
    CARNIVAL,
    6000 + day * 10,
    [
      ['', 'playerLevel', carnivalLevels[day - 1]!, `训练师达到${carnivalLevels[day - 1]}级`, crystal, 30 * day],
      ['', 'catchWild', day * 5, `在野外捕捉${day * 5}只精灵`, greatBall, 5 + 5 * day],
      ['', 'tower', day * 3, `通过天空之塔第${day * 3}层`, ultraBall, 5 * day],
      ['', 'gacha', day * 2, `扭蛋${day * 2}次`, gachaCoin, 1],
      ['', 'levelPet', day * 10, `提升精灵等级${day * 10}次`, individualStone, 2 * day],
    ],
    { Sub_type: day },
  ),
);

/** Tasks of the trainer certificate. It has one level for each map, with four examinations. */
const certificate = maps.flatMap((map, i) =>
  task(
    TRAINER,
    8000 + i * 10,
    [
      ['实战考核', 'chapter', lastLevel(map), `抵达${map.name}${LEVELS_PER_MAP}`, crystal, 50 * (i + 1)],
      ['育成考核', 'petLevel', [1, 10 * (i + 1)], `拥有${10 * (i + 1)}级精灵`, ...(i ? [individualStone, 3 * (i + 1)] : [candy, 500])],
      ['观察考核', 'kinds', 6 + 6 * i, `收集${6 + 6 * i}种精灵`, ultraBall, 5 + 10 * i],
      ['勇气考核', 'events', 5 + 5 * i, `处理${5 + 5 * i}次路上的事件`, gachaCoin, 1 + i],
    ],
    { Sub_type: i + 1 },
  ),
);

const chests = (TaskType: number, amounts: number[], gift: (i: number) => number[]): Row[] =>
  amounts.map((AchieveAmount, i) => ({ TaskType, AchieveAmount, ...stack('ItemID ItemCount', ...gift(i)) }));

export const sheets: Sheets = {
  task: [
    ...maps.map((map, i): Row => ({
      Id: 1001 + i,
      Name: map.name,
      Type: 1,
      Target: `抵达${map.name}${LEVELS_PER_MAP}`,
      Completeid: conditionIds.chapter,
      Completepar: [lastLevel(map)],
      ...stack('Finishreward Finishrewnum', crystal, 100 * (i + 1), gachaCoin, 2),
    })),
    ...task(DAILY, 2001, daily),
    ...task(WEEKLY, 3001, weekly),
    ...achievements.flatMap(([name, condition, text, goals], k) =>
      task(
        ACHIEVEMENT,
        4001 + k * 10,
        goals.map((goal, i): Task => [name, condition, goal, text.replace('{}', String(goal)), crystal, 20 * (i + 1)]),
      ),
    ),
    ...task(ACHIEVEMENT, 4101, chapters),
    ...gymTasks,
    ...carnival,
    ...task(GUIDE, 7001, first).map((row, i) => ({ ...row, Url: guideByCondition[first[i]![1]] ?? 0 })),
    ...task(GUIDE, 7101, later),
    ...certificate,
    ...task(ARENA, 9001, arena),
  ],
  achievementTotalRewards: [
    ...chests(DAILY, [6], () => [crystal, 50, gachaCoin, 1, ultraBall, 5]),
    ...chests(WEEKLY, [2, 4, 6, 8], (i) => [crystal, 50 * (i + 1), gachaCoin, i + 1]),
    ...chests(ACHIEVEMENT, [3, 6, 10, 15, 20, 30], (i) => [crystal, 100 * (i + 1)]),
    ...chests(ARENA, [1, 3, 5], (i) => [items.leagueCoin, 100 * (i + 1)]),
  ],
};
