/*
 * Raises a pet's awakening level in exchange for items and other pets. A preview works out the new
 * stats on a copy and returns before anything is paid. Otherwise all checks on the materials come
 * before the payment, and only then are pets used up, the level raised and new skills added.
 */
import { BaseProperty, Pet, Skill } from '@proto';
import { GetPetAwakeDefaultTable, GetSkillTable, PetPropertyIndex } from '@/config/index.ts';
import { arr2Cost } from '@/config/queries/costs.ts';
import { getAwakeRow } from '@/config/queries/pets/pet-costs.ts';
import { getOpenSkill } from '@/config/queries/pets/skills.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { pay, toStacks } from '../../character/bag.ts';
import { saveCosts, getFragmentCost, getTotalCosts } from '../../character/investment.ts';
import type { Handlers } from '../../module.ts';
import { updatePet, petOf, refreshStats, getStatRow } from '../../character/pets.ts';
import { findFreePets, consumePets } from './used-pets.ts';

export const handlers: Handlers = {
  C2S_Awake(me, { PetGuid, Preview, ConsumeGuidList }) {
    const pet = petOf(me, PetGuid), level = pet?.AwakeLevel ?? 0;
    const price = pet && getAwakeRow(pet.Rarity, level);
    if (!pet || !price || level >= (GetPetAwakeDefaultTable().Get(pet.Rarity)?.AwakeLimited ?? 0)) return ErrorCode.Err_Param;
    if (Preview) {
      // The copy gets its own Propertys array, because the spread alone would share the real pet's
      // array with `refreshStats`.
      const next = Pet.create({ ...pet, AwakeLevel: level + 1, Propertys: [...pet.Propertys] });
      refreshStats(next);
      return { PlanBaseProperty: BaseProperty.create(getStatRow(next, PetPropertyIndex.level)) };
    }
    const { ConsumeCount, ConsumeRareRequest, ConsumeStarRequest, ExConsumeid, ExConsumenum } = price;
    // If the row asks for no pets, the client's list is ignored.
    const used = ConsumeCount.length ? findFreePets(me, ConsumeGuidList) : [];
    if (typeof used === 'number') return used;
    if (used.length < ConsumeCount.reduce((sum, count) => sum + count, 0)) return ErrorCode.Err_No_Choice;
    const left = used.filter((other) => other !== pet);
    const isAsked = ConsumeCount.every((count, i) => {
      const fits = left.filter((other) => other.Rarity === ConsumeRareRequest[i] && other.Star === ConsumeStarRequest[i]).slice(0, count);
      // A pet that met one demand is taken out, so it can't meet another. Two demands for the same
      // rarity and star need two pets.
      for (const other of fits) left.splice(left.indexOf(other), 1);
      return fits.length === count;
    });
    // Pets left over are refused too, so the player never loses more than the price asks.
    if (!isAsked || left.length || used.includes(pet)) return ErrorCode.Err_Param;
    const items = arr2Cost(ExConsumeid, ExConsumenum) ?? [], paid = pay(me, toStacks(items));
    if (paid !== ErrorCode.Sucess) return paid;
    // Adds what was spent on the used pets to this pet's costs. This comes before `consumePets`,
    // while they still exist.
    saveCosts(me, pet, [...items, ...used.flatMap((other) => [...getFragmentCost(other), ...getTotalCosts(me, other)])]);
    consumePets(me, used);
    pet.AwakeLevel++;
    // `level` still holds the old level, so both ends of the step are passed on. Skills the pet
    // already knows are left out.
    const opened = getOpenSkill(pet.ConfigId, level, pet.AwakeLevel).filter((id) => !pet.PetSkill.some(({ SkillId }) => SkillId === id));
    pet.PetSkill.push(...opened.map((SkillId) => Skill.create({ SkillId, PP: GetSkillTable().Get(SkillId)?.Powerpoint ?? 0 })));
    updatePet(me, pet);
  },
};
