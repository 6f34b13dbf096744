import { playerState, type BagEntry } from '../../higher-layers.ts';
import type { List } from '../../table.ts';
import { GetMergeTable, GetPetAwakeParamTable, GetPetskillTable, GetSkillTable, type SkillConfig } from '../../tables/index.ts';
import { getIconId, getItemInfo, getRarityId } from '../items.ts';
import { getTypeName } from './pets.ts';

/** What windows show of a skill. */
export interface SkillSummary {
  info: SkillConfig;
  skillId: number;
  skillName: string;
  skillTypeId: number;
  /** The type's name. */
  skillType: string;
  power: string;
  hit: number;
  PP: number;
  skillDesc: string;
  skillStyle?: number;
}

function toSkillSummary(info: SkillConfig): SkillSummary {
  return {
    info,
    skillId: info.Id,
    skillName: info.Name,
    skillTypeId: info.Type,
    skillType: getTypeName(info.Type) ?? '',
    power: info.Proshow,
    hit: info.Hitrate,
    PP: info.Powerpoint,
    skillDesc: info.Des,
  };
}

export function getSKillInfo(skill: number): SkillSummary | undefined {
  const info = GetSkillTable().Get(skill);
  return info && { ...toSkillSummary(info), skillStyle: info.Style };
}

/** The skill that a learning machine teaches. */
export const getStudyInfoByStudmid = (machine: number) => GetSkillTable().Get_studmid(machine)?.[0];
export function getSkillInfoByStudyId(machine: number): SkillSummary | undefined {
  const info = getStudyInfoByStudmid(machine);
  return info && toSkillSummary(info);
}
/** The learning machine that teaches a skill. */
export const getStudyInfoBySkillId = (skill: number): number | undefined => GetSkillTable().Get(skill)?.Studmid || undefined;

interface StudyInfo {
  skillInfo: SkillSummary | undefined;
  iconId: number;
  studyName: string;
  studyDesc: string;
  count: number;
}
export function getStudyInfo(machine: number): StudyInfo | undefined {
  const item = getItemInfo(machine);
  if (!item) return undefined;
  const skill = getSkillInfoByStudyId(machine);
  return {
    skillInfo: skill && { ...skill, skillName: item.Name },
    iconId: getIconId(machine),
    studyName: item.Name,
    studyDesc: item.Desc,
    count: 0,
  };
}

/** Skills that a species learns without machines, including those that it learns by awakening. */
export function getPetBaseSkill(species: number): SkillSummary[] | undefined {
  const skills = GetPetskillTable().Get(species)?.Skill;
  return skills?.length ? skills.map(getSKillInfo).filter((skill) => skill !== undefined) : undefined;
}

/** Skills that machines can teach the species. */
export const getPetStudyMove = (species: number): List | undefined => GetPetskillTable().Get(species)?.Move;
export function isPetCanStudy(species: number, machine: number): boolean {
  const skill = getStudyInfoByStudmid(machine);
  return skill !== undefined && (getPetStudyMove(species)?.includes(skill.Id) ?? false);
}
/** The machines for a species, highest rarity first; skills that no machine teaches stand last, as 0. */
export function getPetStudyMoveSort(species: number): number[] {
  const machines = (getPetStudyMove(species) ?? []).map((skill) => getStudyInfoBySkillId(skill) ?? 0);
  return machines.sort((a, b) => (getRarityId(b) ?? 0) - (getRarityId(a) ?? 0));
}

/** Skills that a pet learns by awakening, with the awakening level. Skills of level 1 are left out: they are known from the start. */
export function petLockSKill(species: number): { lv: number; skillId: number }[] | undefined {
  const row = GetPetskillTable().Get(species);
  return row?.Skill_lv.map((lv, i) => ({ lv, skillId: row.Skill[i]! })).filter(({ lv }) => lv !== 1);
}
/** Skills that an awakening from one level to another unlocks. */
export function getOpenSkill(species: number, before: number, after: number): number[] {
  const row = GetPetskillTable().Get(species);
  return row ? row.Skill.filter((_, i) => row.Skill_lv[i]! > before && row.Skill_lv[i]! <= after) : [];
}

/** Bag entries of the materials that raise skills of a type. */
export function getUpgradeSkillConsume(type: number): BagEntry[] {
  return (GetSkillTable().Get_type(type) ?? []).flatMap((skill) => {
    const material = GetMergeTable().Get(skill.Studmid)?.Consumeid ?? 0;
    const held = material > 0 ? playerState.itemInfo(material) : null;
    return held && held.count > 0 ? [held] : [];
  });
}

/** Experience that raises a skill's power from one level to the next. */
const getNextLevelExp = ({ PerPropertyLvExp, PerPropertyLvAddExp }: SkillConfig, level: number) => PerPropertyLvExp + level * PerPropertyLvAddExp;
/** Experience that raises a skill's power from level 0 to a level. */
export function getSkillExp(skill: SkillConfig, level: number): number {
  let sum = 0;
  for (let i = 0; i < level; i++) sum += getNextLevelExp(skill, i);
  return sum;
}
/** Values for the bar of a skill's experience. It is full at the highest level. */
export function getSkillExpBar(skill: SkillConfig, { CurLevel, TotalExp }: { CurLevel: number; TotalExp: number }): { max: number; value: number } {
  if (CurLevel === skill.PropertyLvNum) return { max: TotalExp, value: TotalExp };
  return { max: getNextLevelExp(skill, CurLevel), value: TotalExp - getSkillExp(skill, CurLevel) };
}

/** Number of slots that are unlocked on a pet's skill plate at an awakening level. */
export const getSkillSlotCount = (rarity: number, awakening: number): number => GetPetAwakeParamTable().Get_rarity_awake(rarity, awakening)?.[0]?.SkillMosaicNum ?? 0;
