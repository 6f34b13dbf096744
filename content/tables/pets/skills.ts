import { petTypes, species, type PetType, type Species } from '../../art/species.ts';
import { items, machineOf, skillOf } from '../ids.ts';
import { grid, type Row, type Sheets } from '../source.ts';

const PHYSICAL = 1;
const SPECIAL = 2;
const STATUS = 3;

/** Skills of each type: four names from weak to strong. `leaves`: state that the two strongest skills can cause. `look`: name of the effects and sound. */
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

/** What skills and traits can cause: states, weather and so on. The code of the battles knows them by `Result_id`. */
const results = grid(
  'Result_id Des',
  `
burn | 灼伤
freeze | 冰冻
paralysis | 麻痹
poison | 中毒
badlypoison | 剧毒
sleep | 睡眠
confusion | 混乱
flinch | 畏缩
infatuation | 着迷
bound | 束缚
stun | 硬直
sunny | 大晴天
rain | 下雨
sandstorm | 沙暴
hail | 冰雹
fog | 雾
harshsunlight | 大日照
heavyrain | 大雨
strongwinds | 乱流
atk_up | 攻击提升
matk_up | 特攻提升
def_up | 防御提升
mdef_up | 特防提升
speed_up | 速度提升
speed_down | 速度下降
hit_up | 命中提升
avoid_up | 回避提升
crit_up | 会心提升
heal | 恢复
block | 抵挡
disarm | 装备掉落
silence | 特性消失
mimic | 属性变化
`,
);
/** Number of turns that a state lasts. */
const turnsOf = (state: string) => ({ flinch: 1, stun: 1, freeze: 2, sleep: 2 })[state] ?? 3;
const stateName = (id: string) => String(results.find((r) => r.Result_id === id)!.Des);

const POWER = [40, 60, 85, 120];
const HIT_CHANCES = [100, 100, 95, 85];
/**
 * `USES_PER_FIGHT`: how often a pet can use each of the four skills in a fight. `ENERGY`: cost of each skill. The first skill is the plain attack, which is free
 * and unlimited.
 */
const USES_PER_FIGHT = [0, 10, 6, 3];
const ENERGY = [0, 60, 80, 100];

const attacks = petTypes.flatMap((type, t) => {
  const { look, style, names, leaves } = byType[type];
  return names.split(' ').map((Name, i): Row => {
    const state = i === 3 && leaves === 'poison' ? 'badlypoison' : leaves;
    const strong = i >= 2 && state;
    return {
      Id: skillOf(t + 1, i + 1),
      Name,
      Des: `对${i === 3 ? '最多三个对手' : '目标'}造成${type}属性的${style === PHYSICAL ? '物理' : '特殊'}伤害${strong ? `，有几率使其陷入${stateName(state)}` : ''}。`,
      Studmid: i === 1 || i === 2 ? machineOf(t + 1, i) : 0,
      Type: t + 1,
      Style: style,
      Property: POWER[i]!,
      Proshow: POWER[i]!,
      Target: i === 3 ? 2 : 1,
      Powerpoint: USES_PER_FIGHT[i]!,
      Cost: ENERGY[i]!,
      Hitrate: HIT_CHANCES[i]!,
      Hitshow: HIT_CHANCES[i]!,
      ...(strong && { Result_id: [state], Resulttriggerpro: [i === 3 ? 50 : 30], Resulttrigger_id: ['on_hit'], Round: [turnsOf(state)] }),
      Skilleffect: `${look}_cast`,
      SkilleffectTime: 0.5,
      ...(i === 3 && { Skillfull: `${look}_full`, SkillfullTime: 2 }),
      Skillhiteffect: `${look}_hit`,
      SkillHiteffectTime: 0.6,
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

/**
 * Skills that do no damage, one for each type. `Target`: 3 is the user, 1 an opponent. `Resultpar`: steps by which a stat changes, share of the health
 * that is restored, or rounds that the weather lasts.
 */
const statusSkills = grid(
  'Name Type Des Result_id Target Resultpar',
  `
鼓起勇气 | 1 | 提升自己的攻击。 | atk_up | 3 | 2
晒晒太阳 | 2 | 天气变为晴天。 | sunny | 3 | 5
求雨之舞 | 3 | 天气变为下雨。 | rain | 3 | 5
深呼吸 | 4 | 恢复自己的一部分血量。 | heal | 3 | 0.3
蓄满电力 | 5 | 提升自己的特攻。 | matk_up | 3 | 2
飘雪 | 6 | 天气变为冰雹。 | hail | 3 | 5
扬起沙尘 | 7 | 天气变为沙暴。 | sandstorm | 3 | 5
缩进壳里 | 8 | 提升自己的防御。 | def_up | 3 | 2
顺风 | 9 | 提升自己的速度。 | speed_up | 3 | 2
拟态 | 10 | 变得和对手属性一样。 | mimic | 1 | 0
黏液 | 11 | 降低对手的速度。 | speed_down | 1 | 2
磨亮钢刃 | 12 | 更容易击中要害。 | crit_up | 3 | 2
明亮之眼 | 13 | 提升自己的命中。 | hit_up | 3 | 2
顺手牵羊 | 14 | 打落对手的装备。 | disarm | 1 | 0
迷雾 | 15 | 天气变为雾。 | fog | 3 | 5
呼唤乱流 | 16 | 天气变为乱流。 | strongwinds | 3 | 5
静音 | 17 | 使对手的特性消失。 | silence | 1 | 0
看破 | 18 | 更容易躲开攻击。 | avoid_up | 3 | 2
`,
).map((row): Row => {
  const { look } = byType[petTypes[Number(row.Type) - 1]!];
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
    Cost: 50,
    Hitshow: '-',
    Skilleffect: `${look}_cast`,
    SkilleffectTime: 0.6,
    SoundEffect: look,
    SkillMosaicCost: 1,
  };
});

/**
 * Traits. `Resulttrigger_id`: moment at which the trait works. `Resulttriggerpro`: its chance in percent. `Triggerbufftar`: whom it changes
 * (0 the pet, 1 its opponent, 2 its team). `Resultpar`: steps by which a stat changes, share of the health that is restored, or how long a state or
 * the weather lasts. Traits from the index `MEGA_FROM` on belong to mega forms.
 */
const traits = grid(
  'Name Des Result_id Resulttrigger_id Resulttriggerpro Triggerbufftar Resultpar SkillMosaicCost',
  `
阳光体质 | 出场时提升自己的攻击。 | atk_up | on_debut | 100 | 0 | 1 | 1
厚厚的毛 | 有几率完全挡下攻击。 | block | on_blow | 10 | 0 | 0 | 1
敏捷脚步 | 出场时提升自己的速度。 | speed_up | on_debut | 100 | 0 | 1 | 1
自愈 | 每回合恢复少量血量。 | heal | on_round | 100 | 0 | 0.05 | 1
静电 | 受到攻击时有几率麻痹对手。 | paralysis | on_hit | 20 | 1 | 2 | 1
毒刺 | 受到攻击时有几率使对手中毒。 | poison | on_hit | 20 | 1 | 3 | 1
火焰之躯 | 受到攻击时有几率灼伤对手。 | burn | on_hit | 20 | 1 | 3 | 1
可爱攻势 | 受到攻击时有几率使对手着迷。 | infatuation | on_hit | 20 | 1 | 2 | 1
唤雨 | 出场时天气变为下雨。 | rain | on_debut | 100 | 0 | 5 | 2
引日 | 出场时天气变为晴天。 | sunny | on_debut | 100 | 0 | 5 | 2
踏雪 | 出场时天气变为冰雹。 | hail | on_debut | 100 | 0 | 5 | 2
卷沙 | 出场时天气变为沙暴。 | sandstorm | on_debut | 100 | 0 | 5 | 2
先声夺人 | 出场时使对手畏缩。 | flinch | on_debut | 100 | 1 | 1 | 2
不屈 | 血量较低时攻击大幅提升。 | atk_up | on_low | 100 | 0 | 3 | 2
守护之心 | 血量较低时特防大幅提升。 | mdef_up | on_low | 100 | 0 | 3 | 2
最后的礼物 | 被击败时恢复队友的血量。 | heal | on_die | 100 | 2 | 0.2 | 2
莲华圣域 | 每回合恢复大量血量。 | heal | on_round | 100 | 0 | 0.12 | 3
焚天之焰 | 出场时天气变为大日照。 | harshsunlight | on_debut | 100 | 0 | 5 | 3
沧海之怒 | 出场时天气变为大雨。 | heavyrain | on_debut | 100 | 0 | 5 | 3
`,
).map((row, i): Row => ({ ...row, Id: 104001 + i }));
const MEGA_FROM = 16;

/** Returns the traits of a species: one, or two for rarer species. A mega form has one more, which comes first. */
export function featuresOf({ id, rarity, mega }: Species): number[] {
  const pick = (n: number) => 104001 + (n % MEGA_FROM);
  const own = rarity >= 3 ? [pick(id * 5), pick(id * 5 + 7)] : [pick(id * 5)];
  return mega ? [104001 + MEGA_FROM + (((id - 1) % 100) % 3), ...own] : own;
}

export const skillName = (id: number): string => String(attacks.find((s) => s.Id === id)?.Name ?? '');

const typeId = (type: PetType) => petTypes.indexOf(type) + 1;

/** Awake levels at which a pet learns the skills of its species. It knows the first two from the start. */
const SKILL_AWAKE_LEVELS = [1, 1, 3, 6, 9];

function skillsOf({ id, types }: Species): { Skill: number[]; Skill_lv: number[]; Move: number[] } {
  const [first, second] = types.map(typeId) as [number, number?];
  const Skill = [skillOf(first, 1), skillOf(first, 2), skillOf(first, 3), skillOf(first, 4), skillOf(Math.max(first, second ?? 0), 5)];
  const near = [first, second ?? 1, 1, (id % 18) + 1, ((id * 7) % 18) + 1];
  const Move = [...new Set(near.flatMap((t) => [skillOf(t, 2), skillOf(t, 3)]))].filter((s) => !Skill.includes(s));
  return { Skill, Skill_lv: SKILL_AWAKE_LEVELS.slice(0, Skill.length), Move };
}

export const sheets: Sheets = {
  skill: [...attacks, ...statusSkills],
  result: results,
  features: traits.map(({ Id, Name, Des, SkillMosaicCost }) => ({
    Id: Id!,
    Name: Name!,
    Describe: Des!,
    SkillMosaicCost: SkillMosaicCost!,
    Consumeid: [items.featureBook],
    Consumenum: [Number(SkillMosaicCost) * 5],
  })),
  ability: traits.map(({ Id, Name, Des, Result_id, Resulttrigger_id, Resulttriggerpro, Triggerbufftar, Resultpar }) => ({
    Id: Id!,
    Name: Name!,
    Des: Des!,
    Result_id: [String(Result_id)],
    Resulttrigger_id: [String(Resulttrigger_id)],
    Resulttriggerpro: [Number(Resulttriggerpro)],
    Triggerbufftar: [Number(Triggerbufftar)],
    Resultpar: [String(Resultpar)],
    Is_moldbreaker: 1,
  })),
  petskill: species.map((s) => ({ Id: s.id, Name: s.name, ...skillsOf(s), Born_skill: skillsOf(s).Skill.slice(0, 2) })),
};
