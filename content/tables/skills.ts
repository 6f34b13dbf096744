/*
 * Generates the skills, states and traits, and assigns skills to species. A skill id is made from
 * the position of its type in `petTypes` and a place: 1 to 4 for attacks, 5 for calm skills.
 * `attacks` expands `byType` by these places, and `skillsOf` computes the same ids for each
 * species without searching the rows. Traits get their ids from their position in the grid, and
 * `featuresOf` relies on that order. Reordering types, names or traits thus changes what existing
 * ids stand for.
 */
import { petTypes, species, type PetType, type Species } from '../art/species.ts';
import { items, machineOf, skillOf } from './ids.ts';
import { grid, type Row, type Sheets } from './source.ts';

const PHYSICAL = 1;
const SPECIAL = 2;
/**
 * Used by the calm skills; attacks take one of the other two styles from their type.
 */
const STATUS = 3;

/** Four skills a type, weak to strong; then the state that its stronger ones may leave behind. `look` names its effects and its sound. */
const byType: Record<PetType, { look: string; style: number; names: string; leaves?: string }> = {
  普通: { look: 'putong', style: PHYSICAL, names: '轻轻一撞 飞身扑击 翻滚重击 全力冲刺' },
  火: { look: 'huo', style: SPECIAL, names: '小火花 火苗漩涡 炽焰喷吐 流星火雨', leaves: 'burn' },
  水: { look: 'shui', style: SPECIAL, names: '泡泡弹 水流冲刷 巨浪拍打 沧海龙卷' },
  木: { look: 'mu', style: SPECIAL, names: '飞叶片 缠绕藤蔓 花瓣风暴 万木回春', leaves: 'bound' },
  雷: { look: 'lei', style: SPECIAL, names: '静电火花 闪电链 雷霆一击 九天雷落', leaves: 'paralysis' },
  冰: { look: 'bing', style: SPECIAL, names: '雪球 冰锥刺 寒霜吐息 极地暴雪', leaves: 'freeze' },
  土: { look: 'tu', style: PHYSICAL, names: '扬沙 泥浆投掷 大地震颤 山崩地裂' },
  岩: { look: 'yan', style: PHYSICAL, names: '投石子 滚石冲撞 岩柱突起 陨岩天降', leaves: 'stun' },
  风: { look: 'feng', style: SPECIAL, names: '微风刃 盘旋疾风 俯冲突袭 云端风暴' },
  虫: { look: 'chong', style: PHYSICAL, names: '吐丝 啃叶攻击 万翅齐鸣 破茧一击' },
  毒: { look: 'du', style: SPECIAL, names: '毒孢子 酸液飞溅 剧毒蜜刺 紫雾弥漫', leaves: 'poison' },
  金: { look: 'jin', style: PHYSICAL, names: '铁爪 钢壳撞击 飞刃连斩 千锤百炼' },
  光: { look: 'guang', style: SPECIAL, names: '闪光 晨曦光束 七彩棱光 神圣日冕' },
  暗: { look: 'an', style: PHYSICAL, names: '偷袭 暗影爪 夜幕低垂 永夜吞噬', leaves: 'flinch' },
  灵: { look: 'ling', style: SPECIAL, names: '念力波 迷梦之瞳 灵魂低语 月下幻境', leaves: 'sleep' },
  龙: { look: 'long', style: SPECIAL, names: '龙鳞片 龙息 龙尾横扫 苍龙怒啸' },
  音: { look: 'yin', style: SPECIAL, names: '小声哼唱 音波冲击 回声震荡 终章交响', leaves: 'confusion' },
  武: { look: 'wu', style: PHYSICAL, names: '直拳 回旋踢 连环掌 崩山拳' },
};

/** States and weather, by the names that battles use. */
const results = grid(
  'Result_id Des Resultpar',
  `
burn | 灼伤 | 0.06
freeze | 冰冻
paralysis | 麻痹 | 0.25
poison | 中毒 | 0.06
badlypoison | 剧毒 | 0.12
sleep | 睡眠
confusion | 混乱 | 0.33
flinch | 畏缩
infatuation | 着迷 | 0.5
bound | 束缚 | 0.06
stun | 硬直
sunny | 大晴天 | 0.5
rain | 下雨 | 0.5
sandstorm | 沙暴 | 0.06
hail | 冰雹 | 0.06
fog | 雾 | 0.4
harshsunlight | 大日照 | 0.5
heavyrain | 大雨 | 0.5
strongwinds | 乱流
atk_up | 攻击提升 | 0.3
def_up | 防御提升 | 0.3
speed_up | 速度提升 | 0.3
heal | 恢复 | 0.3
`,
);
/**
 * An id that is missing from `results` throws here. Since `attacks` calls this while the module
 * loads, a misspelled `leaves` shows up at once.
 */
const stateName = (id: string) => String(results.find((r) => r.Result_id === id)!.Des);

/**
 * This list and the two below are indexed by the place of the skill within its type: more power
 * comes with a lower hit rate and fewer points.
 */
const POWER = [40, 60, 85, 120];
const HIT = [100, 100, 95, 85];
/** The first skill costs nothing; the others are special moves. */
const POINTS = [0, 10, 6, 3];

const attacks = petTypes.flatMap((type, t) => {
  const { look, style, names, leaves } = byType[type];
  // A name must not contain a space, because each part becomes a skill and its position decides
  // power, cost and effects.
  return names.split(' ').map((Name, i): Row => {
    // Holds the state's id for the third and fourth skill of a type with `leaves`, otherwise a
    // falsy value, which adds no columns when spread below.
    const strong = i >= 2 && leaves;
    // The second and third skill can be taught by machines 1 and 2 of the type; the others have 0.
    // For fire, the third skill has power 85, hits at 95 and burns with a chance of 30, while the
    // fourth has 120, 85 and 50. The fourth is also the one with `Target` 2 and a full effect.
    return {
      Id: skillOf(t + 1, i + 1),
      Name,
      Des: `对目标造成${type}属性的${style === PHYSICAL ? '物理' : '特殊'}伤害${strong ? `，有几率使其陷入${stateName(leaves)}` : ''}。`,
      Studmid: i === 1 || i === 2 ? machineOf(t + 1, i) : 0,
      Type: t + 1,
      Style: style,
      Property: POWER[i]!,
      Proshow: POWER[i]!,
      Target: i === 3 ? 2 : 1,
      Powerpoint: POINTS[i]!,
      Hitrate: HIT[i]!,
      Hitshow: HIT[i]!,
      ...(strong && { Result_id: [leaves], Resulttriggerpro: [i === 3 ? 50 : 30], Resulttrigger_id: ['on_hit'], Round: [2] }),
      Skilleffect: `${look}_cast`,
      SkilleffectTime: 0.3,
      ...(i === 3 && { Skillfull: `${look}_full`, SkillfullTime: 2 }),
      Skillhiteffect: `${look}_hit`,
      SkillHiteffectTime: 0.4,
      SoundEffect: look,
      SkillMosaicCost: [1, 1, 2, 3][i]!,
      IsPropertyLv: i ? 1 : 0,
      PropertyLvNum: i ? 10 : 0,
      PerPropertyLvUp: 1,
      PerPropertyLvExp: 100,
      PerPropertyLvAddExp: 50,
    };
  });
});

/** Skills that do no harm: they change a stat of the user or the weather. */
const calm = grid(
  'Name Type Des Result_id Resultpar',
  `
鼓起勇气 | 1 | 提升自己的攻击。 | atk_up | 0.3
晒晒太阳 | 2 | 天气变为大晴天。 | sunny | 5
求雨之舞 | 3 | 天气变为下雨。 | rain | 5
深呼吸 | 4 | 恢复自己的一部分血量。 | heal | 0.3
飘雪 | 6 | 天气变为冰雹。 | hail | 5
扬起沙尘 | 7 | 天气变为沙暴。 | sandstorm | 5
缩进壳里 | 8 | 提升自己的防御。 | def_up | 0.3
顺风 | 9 | 提升自己的速度。 | speed_up | 0.3
`,
).map((row): Row => {
  const { look } = byType[petTypes[Number(row.Type) - 1]!];
  // `...row` has to come first, because `Result_id` and `Resultpar` are replaced by lists. Place 5
  // cannot clash with the attacks of the type, but it leaves room for just one calm skill per
  // type.
  return {
    ...row,
    Id: skillOf(Number(row.Type), 5),
    Style: STATUS,
    Result_id: [String(row.Result_id)],
    Resultpar: [String(row.Resultpar)],
    Resulttriggerpro: [100],
    Resulttrigger_id: ['always'],
    Proshow: '-',
    Powerpoint: 5,
    Hitshow: '-',
    Skilleffect: `${look}_cast`,
    SkilleffectTime: 0.6,
    SoundEffect: look,
    SkillMosaicCost: 1,
  };
});

/** Traits: what the battle does is in the last four columns. Those from `MEGA_FROM` on belong to mega forms. */
const traits = grid(
  'Name Des Result_id Resulttrigger_id Resultpar SkillMosaicCost',
  `
阳光体质 | 出场时提升自己的攻击。 | atk_up | on_debut | 0.1 | 1
厚厚的毛 | 受到的伤害减少。 | def_up | always | 0.1 | 1
敏捷脚步 | 速度提升。 | speed_up | always | 0.1 | 1
自愈 | 每回合恢复少量血量。 | heal | on_round | 0.05 | 1
静电 | 受到攻击时有几率麻痹对手。 | paralysis | on_hit | 0.2 | 1
毒刺 | 受到攻击时有几率使对手中毒。 | poison | on_hit | 0.2 | 1
火焰之躯 | 受到攻击时有几率灼伤对手。 | burn | on_hit | 0.2 | 1
可爱攻势 | 受到攻击时有几率使对手着迷。 | infatuation | on_hit | 0.2 | 1
唤雨 | 出场时天气变为下雨。 | rain | on_debut | 5 | 2
引日 | 出场时天气变为大晴天。 | sunny | on_debut | 5 | 2
踏雪 | 出场时天气变为冰雹。 | hail | on_debut | 5 | 2
卷沙 | 出场时天气变为沙暴。 | sandstorm | on_debut | 5 | 2
先声夺人 | 出场时使对手畏缩。 | flinch | on_debut | 1 | 2
不屈 | 血量较低时攻击大幅提升。 | atk_up | on_low | 0.3 | 2
守护之心 | 血量较低时防御大幅提升。 | def_up | on_low | 0.3 | 2
最后的礼物 | 被击败时恢复队友的血量。 | heal | on_die | 0.2 | 2
莲华圣域 | 每回合恢复大量血量。 | heal | on_round | 0.12 | 3
焚天之焰 | 出场时天气变为大日照。 | harshsunlight | on_debut | 5 | 3
沧海之怒 | 出场时天气变为大雨。 | heavyrain | on_debut | 5 | 3
`,
).map((row, i): Row => ({ ...row, Id: 104001 + i }));
/**
 * Index of the first mega trait in the grid, so it must grow when an ordinary trait is inserted
 * before it.
 */
const MEGA_FROM = 16;

/** Traits of a species: two for the rarer ones; a mega form has its own first. */
export function featuresOf({ id, rarity, mega }: Species): number[] {
  // The remainder keeps the result among the ordinary traits: 101035 * 5 leaves 7, which gives
  // 104008.
  const pick = (n: number) => 104001 + (n % MEGA_FROM);
  // The two picks lie 7 apart in a circle of 16, so they always differ.
  const own = rarity >= 3 ? [pick(id * 5), pick(id * 5 + 7)] : [pick(id * 5)];
  // The last two digits of the id choose among the three mega traits: an id ending in 01 gets
  // 104017, 02 gets 104018, 03 gets 104019 and 04 starts over.
  return mega ? [104001 + MEGA_FROM + (((id - 1) % 100) % 3), ...own] : own;
}

/**
 * Searches the attacks alone, so a calm skill gives an empty string, just like an unknown id.
 */
export const skillName = (id: number): string => String(attacks.find((s) => s.Id === id)?.Name ?? '');

const typeId = (type: PetType) => petTypes.indexOf(type) + 1;

/** Awake levels at which a species' skills open; the first two are there from the start. */
const OPENS = [1, 1, 3, 6, 10];

/**
 * Computes the skills a species has, the levels that open them and the further ones it can learn.
 * The result depends on id and types alone, so it is the same on each build.
 */
function skillsOf({ id, types }: Species): { Skill: number[]; Skill_lv: number[]; Move: number[] } {
  const [first, second] = types.map(typeId) as [number, number?];
  // A second type adds its third skill as a fifth one. Type numbers start at 1, so a plain truth
  // test is enough to detect it.
  const Skill = [skillOf(first, 1), skillOf(first, 2), skillOf(first, 3), skillOf(first, 4), ...(second ? [skillOf(second, 3)] : [])];
  // Types to learn from: its own, type 1, and two derived from the id to vary the choice. 101035
  // leaves 1 and, times 7, leaves 7, so it gets types 2 and 8.
  const near = [first, second ?? 1, 1, (id % 18) + 1, ((id * 7) % 18) + 1];
  // Takes the second and third skills, which are the ones that have a machine. The set is needed
  // because the types can repeat, and the filter drops what the species already has.
  const Move = [...new Set(near.flatMap((t) => [skillOf(t, 2), skillOf(t, 3)]))].filter((s) => !Skill.includes(s));
  return { Skill, Skill_lv: OPENS.slice(0, Skill.length), Move };
}

/**
 * Each trait is split over two sheets under the same id: `features` holds the text and the price,
 * `ability` the effect in battle. A trait of cost 3 takes 15 feature books. Traits triggered by a
 * hit work with a chance of 20, the others with 100. `Born_skill` takes the first two skills,
 * matching the two leading ones in `OPENS`.
 */
export const sheets: Sheets = {
  skill: [...attacks, ...calm],
  result: results,
  features: traits.map(({ Id, Name, Des, SkillMosaicCost }) => ({
    Id: Id!,
    Name: Name!,
    Describe: Des!,
    SkillMosaicCost: SkillMosaicCost!,
    Consumeid: [items.featureBook],
    Consumenum: [Number(SkillMosaicCost) * 5],
  })),
  ability: traits.map(({ Id, Name, Des, Result_id, Resulttrigger_id, Resultpar }) => ({
    Id: Id!,
    Name: Name!,
    Des: Des!,
    Result_id: [String(Result_id)],
    Resulttrigger_id: [String(Resulttrigger_id)],
    Resulttriggerpro: [Resulttrigger_id === 'on_hit' ? 20 : 100],
    Resultpar: [String(Resultpar)],
    Is_moldbreaker: 1,
  })),
  petskill: species.map((s) => ({ Id: s.id, Name: s.name, ...skillsOf(s), Born_skill: skillsOf(s).Skill.slice(0, 2) })),
};
