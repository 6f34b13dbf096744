import { getStarLimit } from '@/config/queries/pets/pet-costs.ts';
import { getOpenSkill, getSKillInfo } from '@/config/queries/pets/skills.ts';
import { GetPetAwakeDefaultTable } from '@/config/tables/index.ts';
import type { BagPet } from '@/data/index.ts';

export const LAST_LEVEL = 19;
export const isFullyAwake = ({ rarity, info }: BagPet) => info.AwakeLevel >= (GetPetAwakeDefaultTable().Get(rarity)?.AwakeLimited ?? 0);
/** Skills that the pet doesn't know yet and learns on its way to an awakening level. */
export const gainedSkills = ({ id, info }: BagPet, level: number): number[] =>
  getOpenSkill(id, info.AwakeLevel, level).filter((skill) => !info.PetSkill.some(({ SkillId }) => SkillId === skill));

/** What the next awakening brings, in a few words. */
export function awakeGains(pet: BagPet): string {
  const { rarity, info: { AwakeLevel: level } } = pet, stars = getStarLimit(rarity, level + 1);
  const gains = ['六维成长提升'];
  if (stars > getStarLimit(rarity, level)) gains.push(`最高${stars}星`);
  for (const skill of gainedSkills(pet, level + 1)) gains.push(`学会${getSKillInfo(skill)?.skillName ?? ''}`);
  return gains.join('，');
}
