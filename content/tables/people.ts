import { npcs, species, wardrobe } from '../art/species.ts';
import { portraitOfHead } from '../art/wardrobe.ts';
import { items } from './ids.ts';
import { range, roundToTwoDigits, stack, type Row, type Sheets } from './source.ts';

export const FRAME = 1;
const PLAYER_HEAD = 2;
const PET_HEAD = 3;

interface Frame {
  id: number;
  name: string;
  kind: number;
  rarity: number;
  text: string;
}
const headFrames: Frame[] = [
  ['朴素头像框', 1, '每位训练师都有的头像框。'],
  ['新叶头像框', 2, '初到佩洛林的纪念。'],
  ['登塔者头像框', 3, '登上天空之塔顶层的证明。'],
  ['冠军头像框', 5, '排行榜第一名专属。'],
  ['亚军头像框', 4, '排行榜第二名专属。'],
  ['季军头像框', 4, '排行榜第三名专属。'],
].map(([name, rarity, text], i) => ({ id: i ? 871000 + i : 879999, name: String(name), kind: FRAME, rarity: Number(rarity), text: String(text) }));

const portraits = species.filter((s) => !s.mega);
/** Portraits in the order of the heads in the `skin` table, so that players with a random look get the matching portrait. */
const faces = wardrobe.heads.map(portraitOfHead);
const portraitOf = (id: number) => id - 101000 + 891000;

/** Head frames and portraits: they are owned, but take no room in the bag. */
export const frames: Frame[] = [
  ...headFrames,
  ...faces.map((id, i) => ({ id, name: `训练师头像${i + 1}`, kind: PLAYER_HEAD, rarity: 1, text: '每位训练师都可以使用。' })),
  ...portraits.map((s) => ({ id: portraitOf(s.id), name: `${s.name}头像`, kind: PET_HEAD, rarity: s.rarity, text: `拥有${s.name}后可以使用。` })),
];

const NPC_LINES: Record<number, string[]> = {
  803001: ['小草们说今天会是晴天！', '我的精灵可是很厉害的哦。'],
  803002: ['年轻人，脚步要踏实。', '石头会说话，只是说得很慢。'],
  803003: ['带一朵花走吧，路上会有好心情。'],
  803004: ['风往哪边吹，我就往哪边走。'],
  803005: ['精灵受伤了就来找我。', '记得按时吃饭，你和精灵都是。'],
  803006: ['好装备是一锤一锤敲出来的！'],
  803007: ['今天的鱼特别大，大概有这么——大！'],
  803008: ['我在练习怎么扔精灵球，你能教教我吗？'],
  803009: ['远征的路很长，别忘了补给。', '想继续前进，先过我这关。'],
  803010: ['欢迎光临，本店童叟无欺！'],
  803018: ['你也是来挑战道馆的吗？'],
};

/** Ids that are in all three lists of the wardrobe: the default looks of a boy and a girl. */
const SUITS = wardrobe.heads.filter((id) => wardrobe.clothes.includes(id) && wardrobe.feet.includes(id));

const createSkinRows = (Type: number, ids: readonly number[], names: string): Row[] =>
  ids.map((id, i) => ({ Type, Itemid: id, Name: `${names}${i + 1}`, Sort: i + 1, SuitId: id, Suit_sex: 1 - (i % 2) }));

/** Number of player levels. `expByLevel` is the experience that each level takes. The first levels pass within minutes. */
const LEVELS = 200;
const expByLevel = range(1, LEVELS).map((lv) => roundToTwoDigits(30 * lv ** 1.4));

export const sheets: Sheets = {
  npc: npcs.map((n) => ({ Id: n.id, Npctype: 1, Npcmapres: n.sheet, Npcname: n.name, Npctitle: n.name, Chat: NPC_LINES[n.id] ?? [] })),
  // Frames of the sprite sheet for each direction, in the same order as on the creatures' sheets.
  npcdirection: npcs.map((n) => ({ Resid: n.sheet, Front: range(1, 4), Left: range(5, 8), Right: range(9, 12), Back: range(13, 16) })),
  avatar: [
    ...faces.map((id, i) => ({ Id: id, Avatarid: id, AvatarName: `训练师${i + 1}`, Type: 1, Kivaronavatar: String(id) })),
    ...portraits.map((s, i) => ({
      Id: portraitOf(s.id),
      Avatarid: portraitOf(s.id),
      AvatarName: s.name,
      Sorting: i + 1,
      Type: 2,
      ActiveType: 1,
      Kivaronid: s.id,
      Kivaronavatar: String(portraitOf(s.id)),
      Description: `拥有${s.name}`,
    })),
  ],
  skin: [
    ...headFrames.map((f, i) => ({ Type: 1, OpenType: i ? 1 : 0, Itemid: f.id, Name: f.name, Desc: f.text, Sort: i + 1 })),
    ...createSkinRows(2, wardrobe.heads, '发型'),
    ...createSkinRows(3, wardrobe.clothes, '上衣'),
    ...createSkinRows(4, wardrobe.feet, '鞋子'),
  ],
  rolemode: [1, 0].map((Sex, i) => ({ Sex, Avatarid: Sex ? 881001 : 882001, Rolesuitid: SUITS[i]!, FrameId: 879999 })),
  playerExp: expByLevel.map((Exp, i) => {
    const Lv = i + 1;
    const crystals = Lv % 10 === 0 ? 100 : 20;
    return {
      Lv,
      Exp,
      TotalExp: expByLevel.slice(0, Lv).reduce((a, b) => a + b),
      ...(Lv > 1 && stack('LevelupRewardID ItemCount', items.crystal, crystals, items.gold, roundToTwoDigits(500 * Lv), ...(Lv % 5 === 0 ? [items.gachaCoin, 1] : []))),
    };
  }),
};
