import { items } from '../ids.ts';
import { maps } from './maps.ts';
import { grid, range, stack, type Row, type Sheets } from '../source.ts';

/** What an option leads to: values of the column `Result`. */
const NOTHING = 0;
const FEED = 1;
const FINGER_GAME = 2;
const GAIN = 5;
const LOSE = 6;
const FIGHT = 7;
const QUIZ = 8;
const JUMP = 9;

const GUIDE_EVENT = 17;
const gold = (count: number) => [items.gold, count];
const crystals = (count: number) => [items.crystal, count];

type Option = [label: string, result: number, answer?: string];
const event = (EventType: number, Title: string, Desc: string, options: Option[], more: Row = {}): Row => ({
  EventType,
  Title,
  Desc,
  ChooseDesc: options.map(([label]) => label).filter(Boolean),
  Result: options.map(([, result]) => result),
  ResultDesc: options.map(([, , answer = '']) => answer),
  Choose: range(0, options.length - 1),
  ChapterRange: [1, maps.length],
  Probability: 1000,
  Duration: 1800,
  ...more,
});
/** A question with several answers. `Param4` is the right one, `Param1` its reward. */
const quiz = (question: string, answers: string, right: number): Row =>
  event(
    6,
    '路上的小考',
    question,
    answers.split(' ').map((label, i) => [label, QUIZ, i === right ? '答对了！获得水晶x5' : '不对哦。']),
    { Param4: [right], Param1: crystals(5) },
  );
/** A wild creature that follows the player for `count` pieces of `food`. Better food attracts rarer creatures. */
const hungry = (title: string, text: string, food: number, count: number, more: Row = {}): Row =>
  event(
    8,
    title,
    text,
    [
      ['喂食', FEED, '它开心地跟上了你！'],
      ['悄悄走开', NOTHING, '它有点失望地回到了草丛。'],
    ],
    { Param2: [food], Param3: [count], ...more },
  );
const gift: Option = ['', GAIN, '获得道具{0}'];

/**
 * `Param1` to `Param3` are items that the player gains. In events of type 5 (choice of an item) and 10 (robbers), each belongs to one option and holds
 * what that option brings or costs.
 */
const events: Row[] = [
  event(1, '路边的宝箱', '', [['', GAIN]], { Param1: gold(3000), Param2: [items.candy, 500] }),
  event(1, '长满青苔的宝箱', '', [['', GAIN]], { Param1: crystals(10), Param2: [items.starStone, 2] }),
  // The window of this event opens by itself, so the event should be rare.
  event(2, '偶遇训练师', '', [['', NOTHING]], { Probability: 300 }),
  event(
    3,
    '花婆婆的篮子',
    '花婆婆的篮子太重了，要帮她提一段路吗？',
    [
      ['帮忙', GAIN, '获得道具{0}'],
      ['抱歉，我有急事', NOTHING, '花婆婆笑着向你挥了挥手。'],
    ],
    { Param1: [items.strawberry, 5] },
  ),
  event(
    3,
    '学徒豆豆的请求',
    '豆豆想看看你怎么扔精灵球。',
    [
      ['示范一下', GAIN, '豆豆送给你{0}'],
      ['下次吧', NOTHING, '豆豆有点失望，但还是继续练习了。'],
    ],
    { Param1: [items.ball, 3] },
  ),
  event(5, '流浪商人的谢礼', '商人说：随便挑一件吧！', [gift, gift, gift], { Param1: gold(5000), Param2: [items.candy, 3000], Param3: [items.greatBall, 15] }),
  event(5, '三个口袋', '只能带走一个口袋里的东西，挑哪个？', [gift, gift, gift], {
    Param1: [items.starStone, 3],
    Param2: [items.forgeStone, 10],
    Param3: [items.evolutionStone, 1],
  }),
  quiz('青芽蛙仔头顶的小芽是什么属性？', '木 火 水', 0),
  quiz('什么球的捕捉一定成功？', '精灵球 超级球 大师球', 2),
  quiz('精灵的等级上限由什么决定？', '性格 星级 身高', 1),
  event(7, '神秘商人', '', [['', JUMP]]),
  hungry('饿肚子的野生精灵', '它一直盯着你的背包……', items.grilledFish, 3),
  event(9, '天降红包', '', [['', GAIN]], { Param1: gold(2000), Param2: crystals(5) }),
  event(
    10,
    '拦路的家伙',
    '“想过去？留下过路费！”',
    [
      ['把他打跑', FIGHT],
      ['交出1000金币', LOSE, '他得意地走了。'],
    ],
    { Param1: crystals(5), Param2: gold(1000) },
  ),
  event(
    10,
    '偷果子的贼',
    '有人正在偷草莓！',
    [
      ['追上去', FIGHT],
      ['大声喊', GAIN, '他丢下{0}逃走了。'],
      ['算了', NOTHING, '他消失在树林里。'],
    ],
    { Param1: [items.strawberry, 8], Param2: [items.strawberry, 3] },
  ),
  event(
    11,
    '强劲的对手',
    '阿澈拦在路中央：“我和你的精灵一样强！”',
    [
      ['应战', FIGHT],
      ['改天再说', NOTHING, '阿澈耸了耸肩。'],
    ],
    { Param1: gold(3000), Param2: crystals(10) },
  ),
  // The client's guide can add this event, which it knows by this id.
  event(4, '青穗鸭的挑战', '青穗鸭伸出了翅膀：“嘎！石头、剪刀、布！”', [['', FINGER_GAME]], { Id: GUIDE_EVENT, Param1: gold(3000), Param2: crystals(10) }),
  hungry('挑食的野生精灵', '它闻了闻风里的味道，似乎在等更甜的东西。', items.honeyFruit, 2, { Id: GUIDE_EVENT + 1, Probability: 600 }),
  hungry('高傲的野生精灵', '听说它只对星星形状的饭团感兴趣。', items.starRice, 1, { Id: GUIDE_EVENT + 2, Probability: 300 }),
];

export const sheets: Sheets = {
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
  mainBattleEvent: events,
  eventAchieveAmount: [5, 10, 20, 35, 50, 75, 100].map((EventAchieveAmount, i) => ({
    EventAchieveAmount,
    ...stack('ItemID ItemCount', items.crystal, 20 + 10 * i, items.gachaCoin, 1 + Math.floor(i / 2)),
  })),
};
