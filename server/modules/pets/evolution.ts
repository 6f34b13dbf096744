/*
 * Evolves pets and lets them put on or take off mega stones. A worn stone and its pet point at
 * each other, through `UsePetId` on the item and `EquipStone` on the pet, so both sides must
 * change together. Free stones of a kind share a stack, while a worn one is an item with a count
 * of 1, and `takeStoneOff` and `takeFromStack` move stones between the two. `takeStoneOff` sends
 * only the items, so its callers must update the pet.
 */
import { Item, type Pet, type Skill } from '@proto';
import { GetItemTable, GetPetevolutionTable, GetPetskillTable, GetPetTable, GetSkillTable } from '@/config/index.ts';
import { arr2Cost } from '@/config/queries/costs.ts';
import { getMegaForm, getNextForms } from '@/config/queries/pets/pets.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { isWorn, itemOf, pay, pushItems, toStacks } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { saveCosts } from '../../character/investment.ts';
import type { Handlers } from '../../module.ts';
import { updatePet, petOf } from '../../character/pets.ts';

/** Replaces the old form's innate skills by those of the new form. Skills that the pet was taught stay. */
function growSkills(pet: Pet, into: number): Skill[] {
  const before = GetPetskillTable().Get(pet.ConfigId)?.Skill ?? [], after = GetPetskillTable().Get(into)?.Skill ?? [];
  const skills = new Map<number, Skill>();
  for (const skill of pet.PetSkill) {
    // Skills are matched by their position in the two lists. With 10 and 11 before and 20 and 21
    // after, skill 11 becomes 21, while a taught skill 50 has the index -1, finds nothing and
    // stays.
    const SkillId = after[before.indexOf(skill.SkillId)] ?? skill.SkillId, known = skills.get(SkillId);
    // A skill that changes starts with the full PP of the new one.
    const PP = SkillId === skill.SkillId ? skill.PP : (GetSkillTable().Get(SkillId)?.Powerpoint ?? 0);
    // If the pet was already taught the new skill, both become one entry, which is in use if
    // either was.
    if (known) known.IsUse ||= skill.IsUse;
    else skills.set(SkillId, { ...skill, SkillId, PP });
  }
  return [...skills.values()];
}

function takeStoneOff(me: Character, pet: Pet): void {
  const stone = itemOf(me, pet.EquipStone);
  Object.assign(pet, { EquipStone: '', EquipStoneConfigId: 0 });
  if (!stone) return;
  stone.UsePetId = '';
  const free = me.state.items.find((other) => other !== stone && other.Id === stone.Id && !isWorn(other));
  if (free) {
    free.Count += stone.Count;
    stone.Count = 0;
  }
  // The emptied stone is pushed too, so that it leaves the bag.
  pushItems(me, free ? [stone, free] : [stone]);
}

/** Takes one stone off its stack, because a stone that a pet wears is an item of its own. */
function takeFromStack(me: Character, pile: Item): Item {
  // Another pet may still be wearing a single stone, and the caller has to deal with that.
  if (pile.Count === 1) return pile;
  const stone = Item.create({ ...pile, Guid: me.world.newId(), Count: 1, UsePetId: '' });
  pile.Count--;
  me.state.items.push(stone);
  pushItems(me, [pile]);
  return stone;
}

export const handlers: Handlers = {
  C2S_PetEvolution(me, { PetGuid, TargetId }) {
    const pet = petOf(me, PetGuid), row = pet && GetPetevolutionTable().Get(pet.ConfigId), species = GetPetTable().Get(TargetId);
    if (!pet || !row || !species || !getNextForms(pet.ConfigId).includes(TargetId)) return ErrorCode.Err_Param;
    // The required level is in the target's row, but the price is in the row of the current form.
    if (pet.Level < (GetPetevolutionTable().Get(TargetId)?.Levelneed ?? 0)) return ErrorCode.Err_Pet_Young;
    const paid = pay(me, toStacks(arr2Cost(row.Consumeid, row.Consumenum) ?? []));
    if (paid !== ErrorCode.Sucess) return paid;
    // Save the costs while the pet still has its old form, because a later reset refunds the
    // earlier upgrades at that form's prices.
    saveCosts(me, pet);
    takeStoneOff(me, pet);
    // This must run before `ConfigId` changes, as it looks up the old form's skills by it.
    const PetSkill = growSkills(pet, TargetId);
    Object.assign(pet, { ConfigId: TargetId, Rarity: GetItemTable().Get(TargetId)?.Rarity || species.Petrarity, PetRaceType: [...species.Pettype], PetSkill });
    updatePet(me, pet);
  },

  C2S_PetEquipStone(me, { PetGuid, EquipStoneGuid, Status }) {
    const pet = petOf(me, PetGuid), pile = itemOf(me, EquipStoneGuid);
    if (!pet || !pile) return ErrorCode.Err_Param;
    if (!Status) {
      if (pet.EquipStone !== EquipStoneGuid) return ErrorCode.Err_Param;
      takeStoneOff(me, pet);
      return updatePet(me, pet);
    }
    if (!getMegaForm(pet.ConfigId, pile.Id)) return ErrorCode.Err_Param;
    // Without this line, a stone that the pet already wears could be emptied into a free stack and
    // then be taken from at a count of 0.
    if (pet.EquipStone === EquipStoneGuid) return;
    // Take off the old stone first: it may join the stack from which the new stone is then taken. It must not join the new stone itself.
    takeStoneOff(me, pet);
    // Only a stone that wasn't split off can still name a wearer, and that pet loses it here.
    const stone = takeFromStack(me, pile), wearer = petOf(me, stone.UsePetId);
    if (wearer) {
      Object.assign(wearer, { EquipStone: '', EquipStoneConfigId: 0 });
      updatePet(me, wearer);
    }
    stone.UsePetId = PetGuid;
    pushItems(me, [stone]);
    Object.assign(pet, { EquipStone: stone.Guid, EquipStoneConfigId: stone.Id });
    updatePet(me, pet);
  },
};
