import { awakeLevels } from './growth.ts';
import { items } from '../ids.ts';
import { range, roundToTwoDigits, stack, type Row, type Sheets } from '../source.ts';

interface Piece {
  id: number;
  name: string;
  rarity: number;
  text: string;
  /** Stats that it raises, with the value at level 1. */
  stats: Partial<Record<keyof typeof statNames, number>>;
  effect: keyof typeof effects;
  /** Whether it goes into the second slot, which is for shiny equipment. */
  shiny?: boolean;
  /** Ids of the only species that can wear it. */
  wearers?: number[];
}
/** Special effects of equipment. The server's fights know them by these keys. */
const effects = {
  damage: '造成的伤害提升{0}',
  magic: '特殊伤害提升{0}',
  guard: '受到的伤害降低{0}',
  dodge: '闪避率提升{0}',
  critical: '会心一击率提升{0}',
  mend: '每回合恢复血量{0}',
};
const statNames = { hpv: '血量', atkv: '攻击', defv: '防御', matkv: '特攻', mdefv: '特防', speedv: '速度' };

export const equipment: Piece[] = [
  { id: 401001, name: '草编护腕', rarity: 3, text: '用晒干的青草编成，有阳光的味道。', stats: { atkv: 12, hpv: 40 }, effect: 'damage' },
  { id: 401002, name: '贝壳小盾', rarity: 3, text: '海边捡到的大贝壳，敲起来叮叮响。', stats: { defv: 12, hpv: 40 }, effect: 'guard' },
  { id: 401003, name: '星砂吊坠', rarity: 3, text: '瓶子里装着会发光的沙子。', stats: { matkv: 12, hpv: 40 }, effect: 'magic' },
  { id: 401004, name: '松果铃铛', rarity: 3, text: '跑起来会响，敌人总能听见。', stats: { speedv: 10, mdefv: 10 }, effect: 'dodge' },
  { id: 401005, name: '赤铜拳套', rarity: 4, text: '铁匠老古的得意之作。', stats: { atkv: 20, speedv: 12 }, effect: 'critical' },
  { id: 401006, name: '琥珀胸针', rarity: 4, text: '琥珀里睡着一片远古的叶子。', stats: { mdefv: 20, hpv: 70 }, effect: 'mend' },
  { id: 401007, name: '雷鸣头环', rarity: 4, text: '戴上后头发会竖起来。', stats: { matkv: 20, speedv: 12 }, effect: 'magic' },
  { id: 401008, name: '磐石背甲', rarity: 4, text: '很重，但是很安心。', stats: { defv: 22, hpv: 70 }, effect: 'guard' },
  {
    id: 401009,
    name: '焰心之冠',
    rarity: 5,
    text: '冠上的火焰永不熄灭。',
    stats: { atkv: 32, matkv: 32 },
    effect: 'damage',
    wearers: [101005, 101006, 101007],
  },
  {
    id: 401010,
    name: '沧海之心',
    rarity: 5,
    text: '贴近耳边能听见整片海。',
    stats: { hpv: 140, mdefv: 30 },
    effect: 'mend',
    wearers: [101010, 101011, 101012],
  },
  { id: 401011, name: '闪光羽饰', rarity: 4, text: '闪光精灵褪下的羽毛编成。', stats: { atkv: 14, speedv: 14 }, effect: 'critical', shiny: true },
  { id: 401012, name: '虹彩披风', rarity: 5, text: '把彩虹披在身上。', stats: { defv: 24, mdefv: 24 }, effect: 'guard', shiny: true },
];

const gains = ({ stats }: Piece): string => Object.keys(stats).map((key) => statNames[key as keyof typeof statNames]).join('、');
/** Description that windows show of a piece of equipment. */
export const gearText = (piece: Piece): string => `${piece.text}提升${gains(piece)}。`;

/** Equipment that players find at a level of the main line. It is better in the second half. */
export function gearOfRoad(place: number): number {
  const found = equipment.filter(({ rarity, shiny }) => !shiny && rarity === (place > 25 ? 4 : 3));
  return found[Math.floor(place / 4) % found.length]!.id;
}

const RARITIES = [3, 4, 5];
const QUALITIES = range(1, 19);
/** Level cap by star count, 0 to 12. */
const LEVEL_CAPS = [10, 20, 30, 40, 50, 65, 80, 95, 110, 130, 150, 175, 200];

/** Value of a stat in thousandths, rounded to whole points because players read them. Each level adds a tenth of the value at level 1 (`first`). */
const statAt = (first: number, level: number): number => Math.round(first * (1 + 0.1 * (level - 1))) * 1000;

/** Factor on healing effects, which work in every round and would otherwise be too strong. */
const HEAL_FACTOR = 0.25;
/** Value of the special effect in tenths of a percent. Equipment has the effect from the first green quality (2) on. */
const effectAt = ({ rarity, effect }: Piece, quality: number): number[] => (quality < 2 ? [] : [roundToTwoDigits((rarity * 10 + (quality - 2) * 5) * (effect === 'mend' ? HEAL_FACTOR : 1))]);

const createNumberedColumns = (prefix: string, levels: number[], value: (level: number) => number[]): Row =>
  Object.fromEntries(levels.map((level) => [`${prefix}${level}`, value(level)]));

export const sheets: Sheets = {
  equipment: equipment.map((e) => ({
    Id: e.id,
    Name: e.name,
    // Shown while the quality is too low for the special effect.
    Des: '提升品质后会有特殊效果',
    Icon: e.id,
    Equippetid: e.wearers ?? [],
    Star_number: 1,
    IsShinyEquip: e.shiny ? 1 : 0,
    S_des: [effects[e.effect]],
    S_id: [e.effect],
    ...createNumberedColumns('S_lv', QUALITIES, (quality) => effectAt(e, quality)),
    N_des: Object.keys(e.stats).map((key) => `${statNames[key as keyof typeof statNames]}+{0}`),
    N_id: Object.keys(e.stats),
    ...createNumberedColumns('N_lv', range(1, 200), (level) => Object.values(e.stats).map((first) => statAt(first, level))),
  })),
  lvup_consumed: equipment.map((e) => ({
    Id: e.id,
    Name: e.name,
    ...createNumberedColumns('Lv', range(2, 200), (level) => [items.gold, roundToTwoDigits(250 * e.rarity * level ** 1.3), items.forgeStone, roundToTwoDigits(2 * e.rarity * level ** 0.9)]),
  })),
  starup_consumed: RARITIES.flatMap((Rarity) =>
    LEVEL_CAPS.map((MaxLevel, ToStar) => ({
      Rarity,
      ToStar,
      ...(ToStar && {
        ...stack('RequiredMaterial MaterialCount', items.forgeStar, ToStar * Rarity),
        ...stack('ExRequiredMaterial ExMaterialCount', items.gold, roundToTwoDigits(2000 * ToStar ** 1.7)),
      }),
      MaxLevel,
    })),
  ),
  equipQualityLevel: RARITIES.flatMap((Rarity) =>
    QUALITIES.map((QualityLevel) => {
      const { name, color, number } = awakeLevels[QualityLevel - 1]!;
      const row = { QualityLevel, Quality: name, Color: color, Rarity, ShowNumber: number, StarRequest: Math.floor(QualityLevel / 3) };
      if (QualityLevel === QUALITIES.length) return row;
      const others = QualityLevel >= 8;
      return {
        ...row,
        SelfCost: [1, Math.floor(QualityLevel / 5)],
        OtherCostNum: others ? [1] : [],
        OtherCostStar: others ? [1] : [],
        OtherCostRarity: others ? [Rarity] : [],
        ...stack('ExConsumeid ExConsumenum', items.gold, roundToTwoDigits(2000 * Rarity * QualityLevel ** 1.4)),
      };
    }),
  ),
  equipQualityParam: RARITIES.flatMap((Rarity) => QUALITIES.map((Quality) => ({ Rarity, Quality, AddPercent: Quality * (Rarity + 2) }))),
};
