import { getOpenSkill } from '@/config/queries/pets/skills.ts';
import { GetPetAwakeDefaultTable, GetPetAwakeLevelTable } from '@/config/tables/index.ts';
import type { BagPet } from '@/data/index.ts';

export const LAST_LEVEL = 19;
/** What leads from this level to the next. */
export const awakeRow = (rarity: number, level: number) => GetPetAwakeLevelTable().Get_rareType_awake_level(rarity, level)?.[0];
export const isFullyAwake = ({ rarity, info }: BagPet) => info.AwakeLevel >= (GetPetAwakeDefaultTable().Get(rarity)?.AwakeLimited ?? 0);
/** Skills that the pet didn't know before it awoke. */
export const gainedSkills = (before: BagPet, after: BagPet): number[] =>
  getOpenSkill(after.id, before.info.AwakeLevel, after.info.AwakeLevel).filter((id) => !before.info.PetSkill.some(({ SkillId }) => SkillId === id));
