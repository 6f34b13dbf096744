import { type Pet, Skill } from '@proto';
import { GetPetskillTable, GetPetTable } from '@/config/index.ts';
import { newPet } from '../pets.ts';
import type { World } from '../world.ts';

const EQUIPMENT = 401001;

/** Pets that have learned everything that their species can: fights between them show all that there is. */
export function masters(world: World, count: number, Level: number): Pet[] {
  return Array.from({ length: count }, () => {
    const { Id, Features } = world.pick(GetPetTable().all());
    const skills = GetPetskillTable().Get(Id)?.Skill ?? [];
    return newPet(world, Id, {
      Level,
      PetSkill: skills.map((SkillId) => Skill.create({ SkillId, IsUse: 1 })),
      UseFeaturesList: Features.length ? [world.pick(Features)] : [],
      EquipConfigId: EQUIPMENT,
    });
  });
}
