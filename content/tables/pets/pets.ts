/*
 * Turns the species list into the sheets that describe each pet: looks, base stats, evolution and
 * its place in the pet index. Each species passes through `baseStats` and `evolution` for its
 * numbers and links, and takes its text from `descriptions` by id. Mega forms have rows in the pet
 * sheets but are left out of the index pages. Rarities count from 1, so tables by rarity are read
 * at `rarity - 1`. The stat and evolution helpers are also used for opponents' creatures, so
 * changing them alters fights as well.
 */
import { petTypes, species, SHINY, type PetType, type Species } from '../../art/species.ts';
import { fragmentOf, items } from '../ids.ts';
import { featuresOf } from './skills.ts';
import { grid, range, roundToTwoDigits, type Row, type Sheets } from '../source.ts';
import { strongAgainst } from '../types.ts';

/**
 * The position decides the number: index 0 is rarity 1. `STAT_TOTALS`, the levels in
 * `levelToBecome` and the lists in `petrarity` each need one value per name, in this order.
 */
export const rarities = ['普通', '稀有', '史诗', '传说', '超越', '超越+'];

/** The stones that give a pet its mega form. */
export const stones = species.filter((s) => s.mega).map((s, i) => ({ id: 201101 + i, name: `${s.name.split('·')[0]}石`, form: s.id }));

/**
 * Keyed by numeric id, because a Map does not match the number 101001 with the text '101001'. A
 * species without a row here is allowed: `describe` then returns an empty text, and the `pet`
 * sheet falls back to default values.
 */
const descriptions = new Map(
  grid(
    'Id Desctype Height Weight Desc',
    `
101001 | 新芽精灵 | 0.4 | 5.2 | 头顶的小芽会跟着心情摇晃。下雨天它会站在屋檐下，认真地数雨滴。
101002 | 荷伞精灵 | 0.8 | 14 | 头顶的荷叶大到可以给朋友遮雨。它走到哪里，哪里就有一小片阴凉。
101003 | 莲王精灵 | 1.5 | 48 | 池塘里的长者。莲花盛开的夜晚，蛙声会连成一首古老的歌。
101301 | 极·莲王精灵 | 1.9 | 62 | 莲光笼罩全身的姿态，连枯萎的草木也会为它重新抽芽。
101005 | 火尾精灵 | 0.5 | 6.8 | 尾巴尖上的火苗是它的心情。火苗变成爱心形状时，记得摸摸它的头。
101006 | 火棘精灵 | 1.0 | 22 | 背上长出第二簇火焰后，它开始觉得自己很厉害，其实还是怕黑。
101007 | 焰冠精灵 | 1.9 | 95 | 它的火焰从不灼伤朋友。山里迷路的人，常常跟着它的火光回家。
101302 | 极·焰冠精灵 | 2.3 | 118 | 火焰由红转蓝，夜空都被它照亮。
101010 | 泡壳精灵 | 0.4 | 8.5 | 壳里装满了泡泡，高兴时会吹出一整串。泡泡里偶尔能看见它昨晚的梦。
101011 | 浪甲精灵 | 0.9 | 35 | 能踏着浪花走路，喜欢驮着小精灵们渡河，收费是一颗果子。
101012 | 沧岳精灵 | 1.8 | 210 | 背上有一座小小的雪山。它睡着的时候，常被误认成岛屿。
101303 | 极·沧岳精灵 | 2.4 | 320 | 山与海同时醒来的样子。
101014 | 毛虫精灵 | 0.2 | 1.1 | 全身软绵绵，吃得多，走得慢，梦想是飞。
101015 | 蝶翅精灵 | 0.9 | 6 | 翅膀上的颜色每天早晨都会换一次，它自己也很期待。
101021 | 小鸟精灵 | 0.2 | 0.9 | 还不会飞，但已经想好了要去的十个地方。
101022 | 岚羽精灵 | 0.8 | 9 | 顺着山风一天能飞过三个山谷，傍晚一定准时回家吃饭。
101023 | 刺团精灵 | 0.3 | 2.4 | 害羞时会缩成一颗栗子，滚着滚着就找不到路了。
101024 | 岭刺精灵 | 1.0 | 42 | 背刺间长出了宝石，它把最亮的那颗留给朋友。
101025 | 喵喵精灵 | 0.4 | 3.8 | 身上有淡淡的橘子糖味。打翻东西时，会假装看风景。
101026 | 烁斑精灵 | 1.2 | 46 | 斑点会放电，奔跑时像一道会转弯的闪电。
101027 | 云羊精灵 | 0.7 | 12 | 毛里裹着真正的云，抱着它睡觉会梦见天空。
101028 | 雷羊精灵 | 1.3 | 58 | 卷角之间积着小小的雷云，打喷嚏时请离远一点。
101032 | 水滴精灵 | 0.6 | 11 | 喜欢收集亮晶晶的东西，然后忘记藏在了哪里。
101033 | 鲸歌精灵 | 4.2 | 880 | 它的歌声能传过整片海，远方的船都听它报平安。
101035 | 霞凰精灵 | 2.1 | 40 | 朝霞是它飞过时留下的羽毛。见过它的人，一整天都会有好事发生。
101038 | 夜铃精灵 | 0.5 | 4.2 | 铃声只有在它愿意的时候才会响。
101040 | 月影精灵 | 1.1 | 20 | 满月时影子会变成九条尾巴。它爱捉弄人，但从不捉弄哭泣的孩子。
101042 | 蜜蜂精灵 | 0.3 | 1.5 | 酿的蜜有一点点辣，是它对小偷的提醒。
101044 | 甲虫精灵 | 0.7 | 18 | 每天擦亮自己的甲壳三遍，自称森林的骑士。
101046 | 冰企精灵 | 0.6 | 16 | 怕热，围着围巾是因为好看。
101048 | 雪兔精灵 | 0.4 | 3 | 跳过的地方会开出小小的雪花。
101050 | 猴子精灵 | 0.6 | 9 | 口袋里总有一颗吃了一半的桃子，会分你没咬过的那一边。
101051 | 山猿精灵 | 1.8 | 160 | 力气大得能搬动小山，却最喜欢给小鸟搭窝。
101052 | 泥猪精灵 | 0.5 | 14 | 泥浆浴是它的头等大事，洗澡是它的头等难事。
101054 | 糖螺精灵 | 0.3 | 2 | 壳像一根棒棒糖，尝过的精灵都说：别尝。
101056 | 蟹将精灵 | 0.8 | 34 | 左钳擅长剪纸，右钳擅长打架，两只钳子谁也不服谁。
101058 | 夜鸮精灵 | 0.7 | 5 | 读完了森林图书馆的每一本书，还差最后一页。
101060 | 章鱼精灵 | 0.5 | 7 | 一紧张就喷墨，所以它的画都很有水墨味。
101062 | 小象精灵 | 1.1 | 95 | 鼻子能卷起比自己还大的石头，然后轻轻放下。
101063 | 霜象精灵 | 3.0 | 640 | 长牙上结着千年不化的冰，走过的雪地会变得很平整，适合滑雪。
101068 | 稻鸭精灵 | 0.5 | 4.4 | 住在稻田里，猜拳从来只出一种，却总说下次会变。
101070 | 栗鼠精灵 | 0.3 | 1.8 | 把松果埋在各处，忘掉的那些后来都长成了树。
101075 | 齿轮精灵 | 0.9 | 52 | 不知道是谁造了它。它每天给自己上发条，从不迟到。
101202 | 瑞鹿精灵 | 1.9 | 70 | 角上的光会指向回家的路。传说它只在真心道谢的人面前停下。
101210 | 蛟龙精灵 | 3.6 | 150 | 住在瀑布后面的古老精灵，雷达偶尔能听见它翻身的声音。
`,
  ).map((row) => [Number(row.Id), row]),
);
export const describe = (id: number): string => String(descriptions.get(id)?.Desc ?? '');

/** `STAT_TOTALS`: total of the six base stats by rarity. `SPREAD`: the shares of health, attack, defence, special attack, special defence and speed. */
const STAT_TOTALS = [300, 340, 390, 450, 520, 600];
/**
 * The order within a row must match the destructuring in `baseStats`. Only proportions matter,
 * since the shares are divided by their sum, but rows of about 100 give both types of a pet equal
 * weight.
 */
const SPREAD: Record<PetType, number[]> = {
  普通: [18, 17, 16, 15, 16, 18],
  火: [15, 17, 14, 21, 15, 18],
  水: [18, 15, 18, 18, 17, 14],
  木: [18, 15, 17, 18, 18, 14],
  雷: [14, 16, 13, 20, 15, 22],
  冰: [16, 16, 16, 19, 18, 15],
  土: [19, 19, 20, 12, 15, 15],
  岩: [17, 20, 24, 11, 16, 12],
  风: [15, 18, 13, 17, 14, 23],
  虫: [15, 19, 17, 14, 16, 19],
  毒: [17, 16, 17, 18, 18, 14],
  金: [16, 19, 23, 13, 17, 12],
  光: [17, 14, 16, 20, 20, 13],
  暗: [15, 21, 15, 17, 14, 18],
  灵: [15, 13, 15, 22, 19, 16],
  龙: [18, 19, 16, 18, 15, 14],
  音: [18, 14, 15, 20, 18, 15],
  武: [17, 23, 16, 11, 14, 19],
};

/**
 * Splits the fixed total of a rarity among the six stats according to the types, so species of one
 * rarity differ in shape and hardly in sum. `powerOf` reads the result by column name when it
 * measures opponents.
 */
export function baseStats({ id, rarity, types }: Species): Row {
  // A single type counts twice, which keeps the scale equal to that of two types. The last term
  // shifts each share by -2 to 2, derived from the id, so it is the same on every build. Id 101001
  // gets +1, +2, -2, -1, 0, +1, while an id divisible by 5 gets -2 throughout.
  const spread = SPREAD[types[0]!].map((share, i) => share + (types[1] ? SPREAD[types[1]][i]! : share) + ((id * (i + 3)) % 5) - 2);
  // Summed after the shifts, otherwise they would raise or lower the total instead of only moving
  // points between stats.
  const whole = spread.reduce((a, b) => a + b);
  // For a pet of rarity 1 with 火 as its only type and the shifts of id 101001, health has a share
  // of 15 + 15 + 1 = 31 out of 201, so 300 * 31 / 201 gives 46.
  const [Hp, Atk, Def, Matk, Mdef, Speed] = spread.map((share) => Math.round((STAT_TOTALS[rarity - 1]! * share) / whole)) as [
    number,
    number,
    number,
    number,
    number,
    number,
  ];
  // `Sum` adds the rounded stats, so it can be a few points off the rarity's total but always
  // agrees with the columns beside it.
  return { Id: id, Hp, Atk, Def, Matk, Mdef, Speed, Sum: Hp + Atk + Def + Matk + Mdef + Speed };
}

/** Pet level at which a form of this rarity can be reached by evolution. */
export const levelToBecome = (rarity: number): number => [0, 8, 10, 15, 36, 50][rarity - 1]!;

/**
 * Links a species to the forms before and after it. The columns look in two directions: the stones
 * are the price of leaving this form, whereas `Levelneed` is the level for reaching it.
 */
function evolution({ id, from, mega, rarity }: Species): Row {
  // With several next forms, the first in the species list becomes the main one and the others are
  // branches, so the order of that list matters. Without any, the id is 0 and the cost columns
  // stay empty.
  const grown = species.filter((s) => s.from === id && !s.mega).map((s) => s.id);
  // Undefined for a first form, which therefore needs no level.
  const before = species.find((s) => s.id === from);
  // Mega forms also need no level; they name their stone instead. It is always found, because
  // `stones` is built from the same list with the same `mega` test. A rarity 2 pet that can evolve
  // costs 10 evolution stones.
  return {
    Id: id,
    Yet_id: from ?? 0,
    Evolution_id: grown[0] ?? 0,
    Evolution_branch: grown.slice(1),
    Mega_evolution: species.filter((s) => s.from === id && s.mega).map((s) => s.id),
    Consumeid: grown.length ? [items.evolutionStone] : [],
    Consumenum: grown.length ? [rarity * 5] : [],
    Megaevolution: mega ? stones.find((s) => s.form === id)!.id : 0,
    Levelneed: !before || mega ? 0 : levelToBecome(rarity),
  };
}

/** Generation of a species, which is its page in the pet index. The third one is for the rarest. */
const generationOf = ({ id, rarity }: Species): number => (rarity >= 5 && id > 101030 ? 3 : id < 101040 ? 1 : 2);
/**
 * Each species that is not a mega form lands on exactly one page. The test for the rarest comes
 * first, so a rarity 5 pet with id 101035 goes to page 3, one of rarity 4 to page 1. With an id up
 * to 101030, even rarity 5 stays on page 1.
 */
const pages = [1, 2, 3].map((generation) => ({ generation, list: species.filter((s) => !s.mega && generationOf(s) === generation) }));
export const generations = pages;

/**
 * Type numbers are positions in `petTypes` plus one, in `Pettype` as in the `pettype` sheet, so
 * reordering that list renumbers both together.
 */
export const sheets: Sheets = {
  pet: species.map((s): Row => {
    // The empty object is needed because destructuring undefined would throw. The defaults fill in
    // only columns that are undefined.
    const { Desctype = '精灵', Height = 1, Weight = 10, Desc = '' } = descriptions.get(s.id) ?? {};
    return {
      Id: s.id,
      Desc,
      Desctype,
      Icon: s.id,
      Model: s.id,
      Model_back: `${s.id}_b`,
      Model_small: `${s.id}_s`,
      Petsex: 2,
      Pettype: s.types.map((t) => petTypes.indexOf(t) + 1),
      Petrarity: s.rarity,
      Petstar: 1,
      Features: featuresOf(s),
      Init: s.id,
      Pieceid: s.mega ? 0 : fragmentOf(s.id),
      Height,
      Weight,
      Shiny_icon: s.id + SHINY,
      Shiny_model: s.id + SHINY,
      Shinypercent: 50,
    };
  }),
  petinit: species.map(baseStats),
  pettype: petTypes.map((Type, i) => ({ Type, Icon: i + 1, Strong: strongAgainst(i + 1) })),
  petrarity: rarities.map((Petrarity, i) => ({
    Petrarity,
    Itemid: items.releaseCoin,
    Throwbackratio: [5, 10, 25, 60, 120, 200][i]!,
    Branchpiece: [2, 3, 5, 8, 12, 20][i]!,
  })),
  petevolution: species.map(evolution),
  // The sprite sheets show a pet walking down, left, right and up, with four frames each.
  petdirection: species.map((s) => ({
    Petid: s.id,
    Front: range(1, 4),
    Left: range(5, 8),
    Right: range(9, 12),
    Back: range(13, 16),
    BackPivot: [0.5, 1],
    FrontPivot: [0.5, 1],
  })),
  Kivadex_type: pages.map(({ generation }) => ({ Category: 1, Sub_type: generation, Sub_type_name: `第${generation}世代`, Res: `tujian_${generation}` })),
  Kivadex: pages.flatMap(({ generation, list }) => list.map((s) => ({ Category: 1, Sub_type: generation, Item_id: s.id }))),
  Kivadex_reward: pages.flatMap(({ generation, list }) =>
    [0.2, 0.5, 0.75, 1].map((part) => {
      // Rounded up, so any page with pets has a goal of at least 1 and the last goal is the full
      // page. A page of 7 gives 2, 4, 6 and 7; a very short page can repeat a goal.
      const Goal = Math.ceil(list.length * part);
      return { Category: 1, Sub_type: generation, Goal, Rewarditemid: [items.crystal], Rewarditemcount: [roundToTwoDigits(Goal * 20)] };
    }),
  ),
  kivaron_Reward: pages.map(({ generation }) => ({ Category: 1, Sub_type: generation, Rewarditemid: [items.crystal], Rewarditemcount: [5 * generation + 5] })),
};
