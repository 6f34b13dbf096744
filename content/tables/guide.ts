import { items, machineOf } from './ids.ts';
import { grid, stack, type Row, type Sheets } from './source.ts';
import { levelName, opensAt } from './unlocks.ts';

/** Kinds of conditions (`OpenlimitType`). */
const MAIN_LEVEL = 1;
const DAY = 2;
const PLAYER_LEVEL = 3;
const VIP = 4;
const PET_LEVEL = 6;
const PET_RARITY = 7;

/** Condition: the player has reached this level of the main line. */
const levelCondition = (place: keyof typeof opensAt) => `[${MAIN_LEVEL}] | [${opensAt[place]}]`;
const EXPEDITION_CONDITION = `[${MAIN_LEVEL} ${PET_LEVEL} ${PET_RARITY}] | [${opensAt.expedition} 25 2]`;
const GYM_CONDITION = `[${MAIN_LEVEL} ${DAY}] | [${opensAt.gym} 3]`;

/** Conditions that an announcement describes already. Features that open together are announced together, so only the first one needs the description. */
const describedConditions = new Set<string>();
/** Features and the conditions that open them, in the order in which they are announced. Rows without `Openname` are not announced. */
const featureRows = grid(
  'Id BtnName OpenlimitType OpenlimitValue Guideid Openicon Openname BtnUrl Toopendes Opendes',
  `
1
2 | | ${levelCondition('gacha')} | 1001012 | 扭蛋机 | 扭蛋机 | | | 投一枚扭蛋币，也许会遇见新伙伴！
3
4 | btn_tower | ${levelCondition('tower')} | 1001019 | 天空之塔 | 天空之塔 | ui://主城/按钮_主城 | | 一层一层向上，看看云上面有什么。
5 | btn_towernull | ${levelCondition('tower')}
6 | | ${levelCondition('tower')} | 1001020
7 | btn_equipment | ${levelCondition('tower')} | 1001021 | 精灵装备 | 精灵装备 | ui://通用/btn_通用_子标题切换类型 | | 在背包里打开一只精灵，给它戴上装备吧。
8 | btn_plant | ${levelCondition('plant')} | 1001022 | 种植园 | 种植园 | | | 播种、浇水、收获，果实能提升努力值。
9 | | ${levelCondition('plant')} | 1001023
10 | STRIVE | ${levelCondition('plant')} | 1001024 | 精灵努力值 | 精灵努力值 | | | 打开精灵的“努力值”页，用果实提升能力。
13 | btn_pvp | ${levelCondition('arena')} | 1001026 | pvp赛季场 | PvP联赛 | | | 和其他训练师一较高下。
14 | | ${levelCondition('arena')} | 1001027
15 | btn_evolution | ${levelCondition('evolution')} | 1001028 | 精灵进化 | 精灵进化 | | | 时机成熟时，背包里的精灵会变成新的样子。
16 | btn_radar | ${levelCondition('radar')} | 1001029 | 传说雷达 | 传说雷达 | ui://捕捉/btn_捕捉_传说出没 | | 装上电池，寻找传说中的精灵。
17 | | ${levelCondition('radar')} | 1001030
18 | btn_awake | ${levelCondition('awake')} | 1001031 | 精灵觉醒 | 精灵觉醒 | ui://通用/btn_黄色 | | 在精灵的“觉醒”页能突破星级上限。
19 | btn_catch | ${levelCondition('catchContest')} | 1001032 | 捉宠赛场 | 捕虫大会 | | | 比一比谁捉到的精灵更厉害。
20 | btn_expedition | ${EXPEDITION_CONDITION} | 1001033 | 远征之路 | 远征之路 | | | 带上最可靠的伙伴，走向远方。
21 | btn_geti | ${levelCondition('individual')} | 1001034 | 精灵个体值 | 精灵个体值 | | | 打开精灵的“个体值”页，洗练它的天分。
22 | btn_character | ${levelCondition('nature')} | 1001046 | 精灵性格 | 精灵性格 | | | 打开精灵的“性格”页，给它换一种更合适的。
23 | btn_togym | ${GYM_CONDITION} | 1001041 | 道馆 | 道馆 | ui://通用/通用_主界面按钮_道馆 | | 选择阵营，守护属于你们的道馆。
24 | | ${GYM_CONDITION} | 1001042
25 | | ${GYM_CONDITION} | 1001043
26 | | ${GYM_CONDITION} | 1001044
27 | | ${GYM_CONDITION} | 1001045
28 | btn_search | ${levelCondition('treasureHunt')} | 1001035 | 寻宝队 | 寻宝队 | | | 派精灵们出去寻宝吧。
29 | | ${levelCondition('treasureHunt')} | 1001036
30 | limitbtn_study | ${levelCondition('machines')} | 1001037 | 技能学习机 | 技能学习机 | ui://通用/btn_黄色带图标 | | 用学习机教会精灵新技能。
31 | btn_polishedself | ${levelCondition('fusion')} | 1001038 | 精灵资质融合 | 资质融合 | ui://通用/btn_黄色 | | 打开精灵的“资质”页，融合其他精灵来提升资质。
32 | page2 | ${levelCondition('legion')} | 1001039 | 军团夺宝 | 军团夺宝 | ui://通用/btn_通用_页卡 | | 和军团一起夺取旗帜。
33 | page3 | ${levelCondition('teamUp')} | 1001040 | pvp组队战 | 组队战 | | | 三个人的力量更大。
34 | btn_autogym | [${VIP}] | [5] | 0 | | | ui://通用/btn_道馆自动挑战
35 | createPlayer
36 | btn_fastfight | ${levelCondition('plant')} | 1001025 | 快速战斗 | 快速战斗 | ui://战斗/btn_快速战斗 | | 立即获得两小时的挂机收益。
37 | btn_lubo | ${levelCondition('dungeon')} | 0 | 军团夺宝 | 露波的宝藏 | | | 露波藏起来的宝藏，等你来找。
57 | btn_market_tower | ${levelCondition('tower')}
58 | btn_market_plant | ${levelCondition('plant')}
59 | btn_market_pvp | ${levelCondition('arena')}
60 | btn_market_catch | ${levelCondition('catchContest')}
61 | btn_market_gym | ${GYM_CONDITION}
63 | btn_equip | ${levelCondition('tower')} | 1001021 | | | ui://背包/背包_装备格
`,
).map((row): Row => {
  if (!row.Openname) return row;
  const types = row.OpenlimitType as number[];
  const values = row.OpenlimitValue as number[];
  const valueOf = (type: number) => values[types.indexOf(type)];
  const more = [valueOf(PET_LEVEL) && `拥有${valueOf(PET_LEVEL)}级的稀有精灵`, valueOf(DAY) && `在开服第${valueOf(DAY)}天`].filter(Boolean);
  const way = `抵达${[levelName(valueOf(MAIN_LEVEL)!), ...more].join('，并')}后开启。`, isTold = describedConditions.has(way);
  describedConditions.add(way);
  return { ...row, Toopendes: isTold ? '' : way };
});

/** Player levels that open the stages of the treasure dungeon: gold, candy, star. */
export const dungeonLevels = [
  [20, 55, 80, 105, 130, 155, 180],
  [20, 55, 80, 105, 130, 155, 180],
  [20, 60, 100, 140, 170, 190],
];
const dungeon = dungeonLevels.flatMap((levels, type) =>
  levels.map((level, i): Row => ({
    Id: type === 2 && i === 5 ? 62 : 38 + type * 7 + i,
    BtnName: `lubo_${(type + 1) * 100 + i + 1}`,
    OpenlimitType: [PLAYER_LEVEL],
    OpenlimitValue: [level],
  })),
);

interface Step {
  say?: string[];
  /** Path of the object that the player should tap. */
  tap?: string;
  action?: string;
  special?: string;
  gives?: number[];
  hand?: number;
  wait?: boolean;
  /** Paths of objects. The step is skipped if one of them is visible. */
  pass?: string[];
  /** Whether the words appear in the upper half of the screen, because they are about something in the lower half. */
  isAbove?: boolean;
  /** Whether the object in `tap` is only pointed at. A tap then continues with the next step instead of using the object. */
  shows?: boolean;
}
const HAND_NONE = 4;
const HAND_CHOOSE = 5;
const confirm: Step = { tap: '通用_滚动获得物品/confirm', wait: true };
const choose = '通用_引导_辅助捕捉界面三选一/btn_choosePet';

const menu = (tab: string) => `公用底部菜单栏/btn_${tab}`;

/** The newcomer's guides, in order. */
const newcomer: Record<number, { name: string; steps: Step[] }> = {
  1001001: {
    name: '遇见博士',
    steps: [
      { action: '遇到博士', say: ['终于赶上了！你就是新来的训练师吧？我是沈博士。', '这几个精灵球送给你，旅途中用得上。'] },
      { gives: [items.ball, 5] },
      confirm,
    ],
  },
  1001002: {
    name: '精灵三选一',
    steps: [
      { say: ['草丛那边有三只小家伙，快去认识一下！'], tap: menu('tocatch'), special: '进入引导捕捉' },
      { say: ['想和谁一起旅行？把精灵球扔给它吧。'], tap: choose, hand: HAND_CHOOSE, wait: true },
      { say: ['差一点点！再来一次！'], tap: choose, hand: HAND_CHOOSE, wait: true },
      { say: ['扔得真准！它很喜欢你呢。'], wait: true },
      { gives: [101005, 1] },
      confirm,
      { say: ['你们会成为很好的搭档。我们回去吧！'], tap: '通用_默认捕捉房间界面/btn_leave' },
      { tap: menu('tofight') },
    ],
  },
  1001004: {
    name: '遇敌引导',
    steps: [
      { action: '开始遇敌', say: ['前面有一位训练师正朝我们走来！'] },
      { action: '遇到敌人', say: ['战斗会自动进行。', '相信你的伙伴，它会赢的！'] },
      // The guide ends after this fight, not earlier, because the next guide is about the boss.
      { action: '战斗完成' },
    ],
  },
  1001005: {
    name: '挑战首领',
    steps: [
      { tap: '战斗_主界面/btn_boss', action: '挑战首领', say: ['赢啦！这里的首领在等你，上吧！'] },
      { tap: '战斗_结算/confirm', wait: true },
      { tap: '通用_升级奖励/confirm', wait: true },
      { tap: '战斗_主界面/btn_next', say: ['首领输了！前面还有新的土地。'], wait: true },
    ],
  },
  1001006: {
    name: '升级伙伴',
    steps: [
      { say: ['用糖果能让伙伴变强，打开背包看看。'], tap: menu('tobag') },
      { tap: '背包_主界面/list_pets/list_pets/index*Defined', wait: true },
      { say: ['按这里，用糖果升级！'], tap: '背包_精灵/com_level/btn_fulllevel', wait: true },
      { tap: '背包_精灵/frame/closeButton' },
      { tap: menu('tofight') },
    ],
  },
  1001007: {
    name: '领取挂机奖励',
    steps: [
      { tap: '战斗_主界面/btn_treasureBox', say: ['旅途中的收获都在这个宝箱里，离开时也会继续累积。'], wait: true },
      confirm,
      { action: '新手结束', say: ['接下来就自由地冒险吧！跟着任务走，会有很多新发现。'] },
    ],
  },
};

const petIn = (row: string): string => `背包_主界面/list_pets/list_pets/index*${row}`;
const pet = petIn('0'), weakest = petIn('weakest'), strongest = petIn('strongest'), evolving = petIn('evolving');
/** Leads the player into a house of the city, where the doctor explains what to do. */
const guideToHouse = (button: string, hello: string, tap: string, advice: string, ...more: Step[]): Step[] => [
  { say: [hello], tap: menu('tomaincity') },
  { tap: `主城_主界面/${button}` },
  { say: [advice], tap, wait: true },
  ...more,
];
const guideToPet = (advice: string, tap: string, row = pet): Step[] => [
  { tap: menu('tobag') },
  { tap: row, wait: true },
  { say: [advice], tap, wait: true },
];
/** Levels up a pet, or adds a star if its level is full. The page shows only one of the two buttons, and the step of the other is skipped. */
const guideToRaisePet = (advice: string, row: string): Step[] => {
  const [level, star] = ['背包_精灵/com_level/btn_fulllevel', '背包_精灵/com_level/btn_starUp'];
  const [toBag, toPet, up] = guideToPet(advice, level, row) as [Step, Step, Step];
  return [toBag, toPet, { ...up, pass: [star] }, { say: ['等级满了，点这里升星。'], tap: star, wait: true, pass: [level] }];
};
/** Leads the player to a page of a pet's window and to a button there. */
const guideToPetPage = (page: number, advice: string, tap: string, row = strongest): Step[] => [...guideToPet(advice, `背包_精灵/list_prob/index*${page}`, row), { tap, wait: true }];
/** Explains a page that the player has opened. With `tap`, the player must use that button once. */
const explainPage = (advice: string, tap?: string): Step[] => [tap ? { say: [advice], tap, wait: true } : { say: [advice], hand: HAND_NONE }, { action: '战斗完成' }];

const gacha = guideToHouse('btn_lottery', '扭蛋机开张了！用扭蛋币去试试手气。', '扭蛋机_主界面/list_btn/index*0', '投一枚币，转一下！');
const tower = guideToHouse('btn_tower', '天空之塔打开了大门，越高的楼层奖励越好。', '爬塔_主界面/list/index*skytower/fight', '一层一层往上挑战吧。', { tap: '通用_挑战阵容/fight', wait: true }, { tap: '通用_我的阵容协战/save', wait: true });
const garden = guideToHouse('btn_plant', '你不在的时候，队伍也会自己赶路。种植园有了你的一块地，去种点什么吧！', '种植园_主界面/scrollCom/list_soil/index*0', '点这块空地。', { say: ['选一颗种子播下去。'], tap: '通用_物品列表弹窗/btn_confirm', wait: true });
const league = guideToHouse(
  'btn_pvp', 'PvP联赛开始报名了，和其他训练师比一比。', '新竞技场_主界面/pvp', '从联赛开始，每个赛季都有奖励。',
  { say: ['先派精灵守住你的名次，然后就能挑战别人。'], tap: '新竞技场_联赛/pvp_defend', wait: true },
  { tap: '通用_我的阵容防守/allup', wait: true },
  { tap: '通用_我的阵容防守/save' },
);

/**
 * Guides that start by themselves when a feature opens. Those in `buttonGuides` start when the player taps the feature's button. Until then, a hand points
 * at the button.
 */
const featureGuides: Record<number, Step[]> = {
  1001012: gacha,
  1001019: tower,
  1001022: garden,
  1001026: league,
  1001030: [
    { say: ['雷达有反应了！附近好像有传说精灵。'], tap: menu('tocatch') },
    { tap: '捕捉_主界面/btn_radar' },
    { say: ['用一块电池，让雷达开始探测。'], tap: '捕捉_探测弹框/btn_tosearch', special: '探测到斐洛蛟', wait: true },
    { say: ['找到了，是斐洛蛟！快去！'], tap: '捕捉_探测弹框/btn_tocatch', special: '进入引导捕捉2', wait: true },
    { say: ['机会只有一次，看准了再扔！'], tap: '通用_引导_辅助捕捉界面/btn_choosePet', wait: true },
    { say: ['扔得真准！传说精灵是你的了！'], wait: true },
    { gives: [101210, 1] },
    confirm,
    { tap: '通用_默认捕捉房间界面/btn_leave' },
    { tap: menu('tofight') },
  ],
  1001032: guideToHouse('btn_catch', '捕虫大会开门了，看谁捉得最多！', '捉宠_主界面新/btn_start', '一场五分钟，点这里就能找到对手。'),
  1001033: guideToHouse('btn_expedition', '远征之路通向远方，带上最可靠的伙伴。', '远征_主界面/btn_go', '伤势会留到下一层，出发吧！'),
  1001035: guideToHouse(
    'btn_search', '寻宝队在招人，让闲着的精灵去吧！', '寻宝队_主界面/btn_normal', '用一本任务书，找一份新工作。',
    { tap: '寻宝队_主界面/list_task/index*0/btn_task', wait: true },
    { say: ['选好精灵，它们会带着宝物回来。'], tap: '寻宝队_派遣精灵/btn_oneclick', wait: true },
    { tap: '寻宝队_派遣精灵/btn_go' },
  ),
  1001037: [
    { say: ['学习机可以教会精灵新的技能，这台送给你！'] },
    { gives: [machineOf(1, 1), 1] },
    confirm,
    { tap: menu('tobag') },
    { tap: '背包_主界面/list_tabs/index*3', wait: true },
    { tap: '背包_主界面/com_propList/list_item/index*0', wait: true },
    { say: ['点“学习”，再选一只精灵。'], tap: '背包_学习机详情/btn_study', wait: true },
  ],
  1001039: guideToHouse('btn_pvp', '军团夺宝开启！派出三支队伍去夺旗。', '新竞技场_主界面/legion', '旗帜越多，分到的宝藏越多。'),
  1001040: guideToHouse('btn_pvp', '组队战开启！一个人也能找到队友。', '新竞技场_主界面/team', '找两位伙伴，一起出战。'),
  1001041: [
    { say: ['三个阵营正在争夺道馆，选一个加入吧！'], tap: menu('togym'), special: '道馆开启' },
    { action: '选择道馆阵营' },
    { say: ['从现在起，你为这个阵营而战。'] },
  ],
};
const buttonGuides: Record<number, Step[]> = {
  1001021: explainPage('挑一件装备，给它戴上。', '背包_装备选择/btn_confirm'),
  1001024: explainPage('每种果实提升一项能力，点加号就能喂给它。', '背包_精灵/list_nulibaseInfo/index*0/btn_add'),
  1001025: explainPage('队伍两小时的收获，现在就能拿到手！', '战斗_快速战斗/btn_fight'),
  1001028: explainPage('材料齐了就能进化，有的精灵不止一种样子。'),
  1001029: explainPage('每装上一块电池，就能再找一次传说精灵。'),
  1001031: explainPage('觉醒后星级上限更高，还会学会新技能。'),
  // The next two guides only explain, without a button to tap: new values replace the old ones for good, and those of the first companion are good
  // from the start.
  1001034: explainPage('个体值越高，精灵越有天分。高的先锁住，再洗练低的。'),
  1001046: explainPage('性格加强一项能力，减弱另一项。试试洗出更合适的！'),
  1001038: explainPage('融合会用掉材料精灵，请想清楚再选。', '背包_精灵/com_zz/btn_ok'),
};
const toGyms: Step = { say: ['去道馆看看吧。'], tap: menu('togym'), special: '道馆已进入', pass: ['道馆_主界面'] };
/** Guides after the choice of a camp. The first leads to a real fight. The others show an example of a gym, whose real state may be different. */
const gyms: Record<number, Step[]> = {
  1001042: [
    toGyms,
    { action: '选择道馆攻击' },
    { say: ['馆主守着他的道馆，先打败他！'], tap: '阵营_NPC/fight', wait: true },
    { say: ['选出最强的伙伴。'], tap: '通用_我的阵容道馆挑战/allup', wait: true },
    { tap: '通用_我的阵容道馆挑战/fight' },
    { tap: '战斗_结算/confirm', wait: true },
  ],
  1001043: [
    toGyms,
    { action: '选择道馆占领' },
    { say: ['馆主走了，道馆就没有主人。放进一只精灵，它就属于你的阵营。'], tap: '阵营_中立/fight', shows: true, wait: true },
    { tap: '阵营_中立/frame/closeButton' },
  ],
  1001044: [
    toGyms,
    { action: '选择道馆己方', say: ['己方的道馆是这样的。'] },
    { say: ['来训练，道馆的声望会升高。'], tap: '阵营_己方/train', shows: true },
    { say: ['守馆的精灵会累，记得喂食。'], tap: '阵营_己方/feed', shows: true },
    { tap: '阵营_己方/frame/closeButton' },
  ],
  1001045: [
    toGyms,
    { action: '选择道馆敌方', say: ['这一座被别的阵营占着。'] },
    { say: ['打败守军会降低它的声望，声望归零，它就空出来了。'], tap: '阵营_敌方/fight', shows: true },
    { tap: '阵营_敌方/frame/closeButton' },
    { say: ['去吧，为你的阵营争光！'] },
  ],
};
/** Guides that play once, when the player taps a certain button for the first time. */
const clicks: Record<number, Step[]> = {
  300001: [{ say: ['不同的精灵球，捕捉率也不一样哦。'], hand: HAND_NONE, isAbove: true }],
  300002: [{ say: ['在地图上可以选择挂机的关卡，也能看到每一关的收益。'], hand: HAND_NONE, isAbove: true }],
};

/** Ids of the guides that lead the player to what a task asks for. */
export const taskGuides = { goOn: 200500, levelPet: 200501, catchWild: 200502, lineUp: 200503, idleChest: 200504, starUp: 200505, evolve: 200506, gacha: 200507, tower: 200508, sow: 200509, league: 200510, petLevel: 200511, events: 200512, individual: 200513, awake: 200514, nature: 200515, dungeon: 200516 } as const;
const taskGuideSteps: Record<number, Step[]> = {
  [taskGuides.levelPet]: guideToPet('按这里，用糖果升级。', '背包_精灵/com_level/btn_levelup', weakest),
  [taskGuides.petLevel]: guideToRaisePet('伙伴们一起变强，才能走得更远。', weakest),
  [taskGuides.catchWild]: [{ tap: menu('tocatch') }, { say: ['选好地图，去找新伙伴吧！'], tap: '捕捉_主界面/com_locationInfo/btn_tocatch', wait: true }],
  [taskGuides.lineUp]: [{ say: ['多带几只精灵，战斗会轻松很多。'], tap: '战斗_主界面/btn_team' }],
  [taskGuides.idleChest]: [{ say: ['宝箱里又攒了不少东西，打开它！'], tap: '战斗_主界面/btn_treasureBox' }],
  [taskGuides.events]: [{ say: ['铃铛亮起红点，就是路上有事发生。'], tap: '公用聊天/btn_event' }],
  [taskGuides.starUp]: guideToRaisePet('等级升到上限，就能升星。', pet),
  [taskGuides.evolve]: guideToPet('等级和材料都够了，就能让它进化。', '背包_精灵/btn_evolution', evolving),
  [taskGuides.gacha]: gacha,
  [taskGuides.tower]: tower,
  [taskGuides.sow]: garden,
  [taskGuides.league]: guideToHouse(
    'btn_pvp', '竞技场里有对手在等你。', '新竞技场_主界面/pvp', '今天也去联赛看看。',
    { say: ['挑一位战力差不多的对手。'], tap: '新竞技场_联赛/p1', wait: true },
    { tap: '通用_挑战阵容2/fight', wait: true },
    { tap: '通用_我的阵容防守/save', wait: true },
  ),
  [taskGuides.individual]: guideToPetPage(3, '精灵各有天分，先拿最弱的这只洗练一次试试。', '背包_精灵/com_gtz/btn_polished', weakest),
  [taskGuides.awake]: [
    ...guideToPetPage(2, '觉醒几次，星级就能突破上限。先选一只精灵当材料。', '背包_精灵/com_jx/list_cost/index*0'),
    { tap: '背包_觉醒精灵选择/list/index*0', wait: true },
    { tap: '背包_觉醒精灵选择/btn_ok' },
    { tap: '背包_精灵/com_jx/awake', wait: true },
  ],
  [taskGuides.nature]: guideToPetPage(4, '好性格让能力更强，洗一次看看。', '背包_精灵/com_character/btn_repolished'),
  [taskGuides.dungeon]: guideToHouse(
    'btn_lubo', '露波在主城藏了宝藏，去找找！', '露波的宝藏_主界面/jinbi', '先去找金币吧。',
    { say: ['打败守着宝藏的精灵，金币就归你。'], tap: '露波的宝藏_副本界面/list/index*0/btn', wait: true },
  ),
};

const FORCED = 0, PASSIVE = 1, CLICK = 2;
/**
 * Values of `Skip`. `CHAIN`: the newcomer's guides are skipped together. `ALONE`: a guide is skipped by itself.
 * `NEVER`: the guide needs no skip button, because any tap beside its target ends it.
 */
const CHAIN = 2, ALONE = 1, NEVER = 0;
type Guide = readonly [id: number, type: number, steps: readonly Step[], name: string];
const all = (steps: Record<number, Step[]>, type: number): Guide[] => Object.entries(steps).map(([id, list]) => [Number(id), type, list, list.find(({ say }) => say)?.say![0]!.slice(0, 8) ?? '']);
const guides: Guide[] = [
  ...Object.entries(newcomer).map(([id, { name, steps }]): Guide => [Number(id), FORCED, steps, name]),
  ...all(featureGuides, FORCED),
  ...all(gyms, FORCED),
  ...all(buttonGuides, PASSIVE),
  ...all(clicks, CLICK),
  ...all(taskGuideSteps, FORCED),
  [taskGuides.goOn, PASSIVE, [{ say: ['继续向前，打败这里的首领！'], tap: '战斗_主界面/com_levelprogress' }], '继续向前'],
];

export const sheets: Sheets = {
  btnlimit: [...featureRows, ...dungeon],
  guidetype: guides.map(([Guideid, Type]) => ({ Guideid, Type, Greenhand: Number(Guideid in newcomer), Isgym: Number(Guideid === 1001041 || Guideid in gyms), Skip: Guideid in newcomer ? CHAIN : Type === PASSIVE ? NEVER : ALONE })),
  newguide: guides.flatMap(([Guideid, , steps, name]) =>
    steps.map((step, i): Row => ({
      Guideid,
      Guidestep: i + 1,
      Name: name,
      Dialog: step.say ?? [],
      ...(step.gives && stack('RewardsId RewardsNum', ...step.gives)),
      IsBattle: step.action ?? '',
      SpecailLg: step.special ?? '',
      Ui: step.tap ?? '',
      Laomei: step.say ? Number(!!step.isAbove) : -1,
      Uipass: step.pass ?? [],
      Istip: Number(!!step.shows),
      Xiaoshou: step.hand ?? (step.tap ? 0 : HAND_NONE),
      WaitTime: step.wait ? 500 : 0,
    })),
  ),
};
