const COMMON_URL = 'ui://通用/';
const PROP_URL = 'ui://道具装备/';

/** Roots of picture paths in the UI packages, a few shared limits, and the rules of camp ids. */
export const UiConst = {
  PETMINI_URL: 'ui://精灵序列切图/',
  PETICON_URL: 'ui://精灵头像/',
  COMMON_URL,
  PROP_URL,
  SEXBOY: `${COMMON_URL}符号_男`,
  SEXGIRL: `${COMMON_URL}符号_女`,
  ITEM_TICKET_TOWER: 16,
  /** Stars in one tier. Each further tier has stars of another colour. */
  PET_START_MAX: 6,
  MAX_VIP: 15,
  /** `NIUDAN_EQUIP`, `NIUDAN_STUDY`: ids of gacha machines. */
  NIUDAN_EQUIP: 7,
  NIUDAN_STUDY: 8,

  /** A camp id has two digits: colour (1 blue, 2 red, 3 yellow) and default land. Returns the colour counted from 0; no camp counts as blue. */
  getCampIconIndex: (camp: number): number => Math.min(2, Math.max(0, Math.floor(camp / 10) - 1)),
  /** Returns a full camp id for a message whose `camp` may hold only the colour. 0 means no camp. */
  getFullCampId: (camp: number, defaultLand = 0): number => (camp > 10 || camp <= 0 ? Math.max(0, camp) : 10 * camp + defaultLand),
  getGymDefaultLandByCampId: (camp: number): number => camp % 10,
  getCatchSkillUrl: (skill: number): string => `${PROP_URL}技能_${skill}`,
} as const;
