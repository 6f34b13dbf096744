import { Item, type Pet, Skill } from '@proto';
import { GetEquipmentTable, GetPetskillTable, GetPetTable } from '@/config/index.ts';
import { EQUIPMENT_LIMITS } from '@/config/queries/pets/equipment.ts';
import { applyEquipment, newPet } from '../character/pets.ts';
import type { World } from '../world.ts';

const EQUIPMENT_LEVEL = 10;

/**
 * Makes pets that know all skills of their species and wear fine equipment, so that fights between them show every effect.
 * The first ones are of the `chosen` species, the others are random.
 */
export function createSamplePets(world: World, count: number, Level: number, chosen: readonly number[] = []): Pet[] {
  const pieces = GetEquipmentTable().all().filter((piece) => !piece.IsShinyEquip && !piece.Equippetid.length);
  return Array.from({ length: count }, (_, i) => {
    const row = i < chosen.length ? GetPetTable().Get(chosen[i]) : world.pick(GetPetTable().all());
    if (!row) throw new Error(`there is no creature ${chosen[i]}`);
    const { Id, Features } = row;
    const skills = GetPetskillTable().Get(Id)?.Skill ?? [];
    const pet = newPet(world, Id, {
      Level,
      PetSkill: skills.map((SkillId) => Skill.create({ SkillId, IsUse: 1 })),
      UseFeaturesList: Features.length ? [world.pick(Features)] : [],
      EquipConfigId: world.pick(pieces).Id,
    });
    applyEquipment(pet, getSampleEquipment(pet));
    return pet;
  });
}
export const getSampleEquipment = ({ EquipConfigId }: Pet): Item[] => [Item.create({ Id: EquipConfigId, Level: EQUIPMENT_LEVEL, Quality: EQUIPMENT_LIMITS.quality })];
