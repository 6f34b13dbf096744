import { getAwakeRow, getStarLimit } from '@/config/queries/pets/pet-costs.ts';
import { getOpenSkill, getSKillInfo } from '@/config/queries/pets/skills.ts';
import { GetPetAwakeDefaultTable } from '@/config/tables/index.ts';
import type { BagPet } from '@/data/index.ts';

export const MAX_AWAKE_LEVEL = 19;
/** Whether the pet has its last awakening level: the limit of its rarity, or the last one that the tables describe. */
export const isFullyAwake = ({ rarity, info: { AwakeLevel: level } }: BagPet) =>
  level >= (GetPetAwakeDefaultTable().Get(rarity)?.AwakeLimited ?? 0) || !getAwakeRow(rarity, level) || !getAwakeRow(rarity, level + 1);
/** Skills that the pet doesn't know yet and learns on its way to an awakening level. */
export const getGainedSkills = ({ id, info }: BagPet, level: number): number[] =>
  getOpenSkill(id, info.AwakeLevel, level).filter((skill) => !info.PetSkill.some(({ SkillId }) => SkillId === skill));

/** What the next awakening brings, in a few words. */
export function describeAwakeGains(pet: BagPet): string {
  const { rarity, info: { AwakeLevel: level } } = pet, stars = getStarLimit(rarity, level + 1);
  const gains = ['六维成长提升'];
  if (stars > getStarLimit(rarity, level)) gains.push(`最高${stars}星`);
  for (const skill of getGainedSkills(pet, level + 1)) gains.push(`学会${getSKillInfo(skill)?.skillName ?? ''}`);
  return gains.join('，');
}
