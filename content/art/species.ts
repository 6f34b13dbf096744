import { clothes, feet, heads } from './wardrobe.ts';

/** Elemental types. A type's id is its position in this list, counted from 1. */
export const petTypes = ['普通', '火', '水', '木', '雷', '冰', '土', '岩', '风', '虫', '毒', '金', '光', '暗', '灵', '龙', '音', '武'] as const;
export type PetType = (typeof petTypes)[number];

/** A small icon added to the creature. `x` and `y` are its centre on a canvas of 100 by 100. */
export interface Extra {
  icon: string;
  x: number;
  y: number;
  size: number;
  turn?: number;
  /** Drawn behind the creature. */
  behind?: boolean;
}

/** How a creature is drawn: a recoloured animal icon with small extras. */
export interface Look {
  icon: string;
  /** Length of its longer side on the sprite sheets in pixels, 22 to 40. */
  size: number;
  /** Changes of the icon's colours: `hue` is a rotation in degrees, `sat` and `light` are factors. */
  hue?: number;
  sat?: number;
  light?: number;
  /** Whether the icon faces right. All others face left. */
  right?: boolean;
  /** Colours of fur and belly, for icons that show only a head: a small body is drawn below it. */
  body?: [string, string];
  extras?: Extra[];
  /** Height in pixels at which the creature hovers over the ground. */
  flies?: number;
}

export interface Species {
  id: number;
  name: string;
  types: PetType[];
  /** 1 to 6. */
  rarity: number;
  /** Id of the species that it evolves from. */
  from?: number;
  /** Whether it is a mega form of `from`, not its evolution. */
  mega?: boolean;
  look: Look;
}

/** Added to a species id. `SHINY`: the shiny twin. `REVIEW`: its picture in the review edition, which app stores' reviewers see. */
export const SHINY = 6000;
export const REVIEW = 800000;

const extra = (icon: string, x: number, y: number, size: number, more: Partial<Extra> = {}): Extra => ({ icon, x, y, size, ...more });

export const species: Species[] = [
  { id: 101001, name: '青芽蛙仔', types: ['木'], rarity: 3, look: { icon: 'frog', size: 26, body: ['#7fb83a', '#e9efb0'], extras: [extra('seedling', 50, -6, 32)] } },
  { id: 101002, name: '荷伞蛙', types: ['木', '水'], rarity: 4, from: 101001, look: { icon: 'frog', size: 31, hue: 25, sat: 0.8, body: ['#4aa653', '#e6efc0'], extras: [extra('herb', 52, -8, 34)] } },
  { id: 101003, name: '莲王蛙', types: ['木', '水'], rarity: 5, from: 101002, look: { icon: 'frog', size: 36, hue: 45, sat: 0.65, body: ['#2d9468', '#f0e6c0'], extras: [extra('lotus', 50, -8, 40)] } },
  { id: 101301, name: '莲王蛙·极', types: ['木', '光'], rarity: 6, from: 101003, mega: true, look: { icon: 'frog', size: 40, hue: 95, sat: 0.6, body: ['#2e8fa8', '#fff0c4'], extras: [extra('lotus', 50, -10, 42), extra('sparkles', 86, 30, 26)] } },
  { id: 101005, name: '焰尾蜥', types: ['火'], rarity: 3, look: { icon: 'sauropod', size: 27, hue: -105, light: 1.15, extras: [extra('fire', 88, 56, 34)] } },
  { id: 101006, name: '焰棘蜥', types: ['火'], rarity: 4, from: 101005, look: { icon: 'sauropod', size: 32, hue: -120, extras: [extra('fire', 89, 54, 38), extra('fire', 52, 38, 24, { behind: true })] } },
  { id: 101007, name: '焰冠龙', types: ['火', '龙'], rarity: 5, from: 101006, look: { icon: 'dragon', size: 38, hue: -130, extras: [extra('fire', 88, 78, 34)] } },
  { id: 101302, name: '焰冠龙·极', types: ['火', '龙'], rarity: 6, from: 101007, mega: true, look: { icon: 'dragon', size: 40, hue: 140, extras: [extra('fire', 88, 76, 40), extra('fire', 14, 84, 28)] } },
  { id: 101010, name: '泡壳龟', types: ['水'], rarity: 3, look: { icon: 'turtle', size: 28, hue: 95, sat: 0.75, light: 1.02, extras: [extra('bubbles', 78, 16, 36)] } },
  { id: 101011, name: '浪甲龟', types: ['水'], rarity: 4, from: 101010, look: { icon: 'turtle', size: 32, hue: 115, sat: 0.8, extras: [extra('water-wave', 64, 20, 40, { behind: true })] } },
  { id: 101012, name: '沧岳龟', types: ['水', '岩'], rarity: 5, from: 101011, look: { icon: 'turtle', size: 38, hue: 130, light: 0.95, extras: [extra('snow-capped-mountain', 62, 20, 54, { behind: true })] } },
  { id: 101303, name: '沧岳龟·极', types: ['水', '岩'], rarity: 6, from: 101012, mega: true, look: { icon: 'turtle', size: 40, hue: 160, light: 0.95, extras: [extra('snow-capped-mountain', 62, 20, 54, { behind: true })] } },
  { id: 101014, name: '绒绒虫', types: ['虫'], rarity: 1, look: { icon: 'bug', size: 26 } },
  { id: 101015, name: '霓翅蝶', types: ['虫', '风'], rarity: 3, from: 101014, look: { icon: 'butterfly', size: 32, hue: 70, flies: 6 } },
  { id: 101021, name: '蛋黄啾', types: ['风'], rarity: 1, look: { icon: 'baby-chick', size: 24 } },
  { id: 101022, name: '岚羽雀', types: ['风'], rarity: 3, from: 101021, look: { icon: 'bird', size: 30, flies: 3 } },
  { id: 101023, name: '栗刺团', types: ['土'], rarity: 1, look: { icon: 'hedgehog', size: 25 } },
  { id: 101024, name: '岭刺豪', types: ['土', '岩'], rarity: 3, from: 101023, look: { icon: 'hedgehog', size: 33, hue: 190, sat: 0.8, extras: [extra('gem-stone', 66, 20, 26)] } },
  { id: 101025, name: '橘糖喵', types: ['普通'], rarity: 2, look: { icon: 'cat', size: 26 } },
  { id: 101026, name: '烁斑豹', types: ['普通', '雷'], rarity: 4, from: 101025, look: { icon: 'leopard', size: 35, extras: [extra('high-voltage', 88, 18, 30)] } },
  { id: 101027, name: '绵云羊', types: ['风'], rarity: 2, look: { icon: 'ewe', size: 28 } },
  { id: 101028, name: '雷卷羊', types: ['雷'], rarity: 4, from: 101027, look: { icon: 'ram', size: 35, hue: 20, extras: [extra('high-voltage', 82, 12, 30)] } },
  { id: 101032, name: '露波', types: ['水'], rarity: 3, look: { icon: 'seal', size: 27, hue: 10, sat: 1.5, extras: [extra('droplet', 50, -4, 24)] } },
  { id: 101033, name: '涛澜鲸', types: ['水', '音'], rarity: 5, from: 101032, look: { icon: 'spouting-whale', size: 38 } },
  { id: 101035, name: '赤霞凰', types: ['火', '光'], rarity: 6, look: { icon: 'phoenix', size: 39, flies: 4 } },
  { id: 101038, name: '夜铃猫', types: ['暗', '灵'], rarity: 3, from: 101025, look: { icon: 'black-cat', size: 28, hue: 40, sat: 2, extras: [extra('bell', 28, 52, 22)] } },
  { id: 101040, name: '月影狐', types: ['灵', '暗'], rarity: 5, look: { icon: 'fox', size: 32, hue: 235, light: 1.1, body: ['#7d6fd0', '#f2ecff'], extras: [extra('crescent-moon', 50, -8, 26, { turn: -40 })] } },
  { id: 101042, name: '蜜糖蜂', types: ['虫', '毒'], rarity: 2, look: { icon: 'honeybee', size: 27, flies: 6 } },
  { id: 101044, name: '翠甲士', types: ['虫', '金'], rarity: 3, from: 101014, look: { icon: 'beetle', size: 29 } },
  { id: 101046, name: '霜围企', types: ['冰'], rarity: 2, look: { icon: 'penguin', size: 29, extras: [extra('snowflake', 88, 16, 28)] } },
  { id: 101048, name: '雪团兔', types: ['冰', '光'], rarity: 3, look: { icon: 'rabbit', size: 28, light: 1.1 } },
  { id: 101050, name: '桃闹猴', types: ['武'], rarity: 2, look: { icon: 'monkey', size: 28, extras: [extra('peach', 14, 84, 24)] } },
  { id: 101051, name: '撼岳猿', types: ['武', '岩'], rarity: 4, from: 101050, look: { icon: 'gorilla', size: 38, hue: 10, sat: 1.5 } },
  { id: 101052, name: '泥豆猪', types: ['土'], rarity: 1, look: { icon: 'pig', size: 26 } },
  { id: 101054, name: '糖漩螺', types: ['毒'], rarity: 1, look: { icon: 'snail', size: 27, hue: 300, light: 1.1 } },
  { id: 101056, name: '铁钳将', types: ['水', '金'], rarity: 3, look: { icon: 'crab', size: 30 } },
  { id: 101058, name: '夜读鸮', types: ['音', '风'], rarity: 3, look: { icon: 'owl', size: 30, extras: [extra('musical-note', 92, 8, 30)] } },
  { id: 101060, name: '墨丸丸', types: ['水', '暗'], rarity: 2, look: { icon: 'octopus', size: 28, hue: 270 } },
  { id: 101062, name: '磐小象', types: ['岩'], rarity: 3, look: { icon: 'elephant', size: 31, light: 1.05, extras: [extra('gem-stone', 84, 8, 24)] } },
  { id: 101063, name: '霜牙象', types: ['岩', '冰'], rarity: 5, from: 101062, look: { icon: 'mammoth', size: 40, hue: 190, light: 1.1 } },
  { id: 101068, name: '青穗鸭', types: ['水', '木'], rarity: 2, look: { icon: 'duck', size: 28, extras: [extra('sheaf-of-rice', 74, 26, 34)] } },
  { id: 101070, name: '松果栗', types: ['木'], rarity: 1, look: { icon: 'chipmunk', size: 27 } },
  { id: 101075, name: '齿轮宝', types: ['金', '雷'], rarity: 4, look: { icon: 'robot', size: 29, body: ['#8fa6b2', '#e8c860'] } },
  { id: 101202, name: '瑞光鹿', types: ['光', '木'], rarity: 6, look: { icon: 'deer', size: 38, hue: 15, light: 1.15, extras: [extra('sparkles', 82, 14, 28)] } },
  { id: 101210, name: '斐洛蛟', types: ['龙', '水'], rarity: 6, look: { icon: 'dragon', size: 40, hue: 55 } },
];

export interface Npc {
  /** Name of its sheet in `res/sprites/npc/`. */
  sheet: string;
  name: string;
  id: number;
}

/** People on the map; they wear the same wardrobe as the players. */
export const npcs: Npc[] = [
  { id: 803001, sheet: '803001_m', name: '小满' },
  { id: 803002, sheet: '803002_m', name: '石叔' },
  { id: 803003, sheet: '803003_m', name: '花婆婆' },
  { id: 803004, sheet: '803004_m', name: '阿岚' },
  { id: 803005, sheet: '803005_m', name: '沈博士' },
  { id: 803006, sheet: '803006_m', name: '铁匠老古' },
  { id: 803007, sheet: '803007_m', name: '渔家阿青' },
  { id: 803008, sheet: '803008_m', name: '学徒豆豆' },
  { id: 803009, sheet: '803009_m', name: '远征教官' },
  { id: 803010, sheet: '803010_m', name: '店长米娅' },
  { id: 803018, sheet: '803018_m', name: '阿澈' },
];

/** Ids of the parts that players can wear. */
export const wardrobe = { heads: heads.map((p) => p.id), clothes: clothes.map((p) => p.id), feet: feet.map((p) => p.id) };
