/*
 * Lets pets learn skills and features, equip them, and strengthen skills with items. An equipped
 * skill (IsUse) and the armed features (UseFeaturesList) share the slots of one plate, so both
 * equipping handlers ask fitsOnPlate before they change anything. Handlers that cost items finish
 * their checks before paying and change the pet only once the payment has succeeded. Changes are
 * made directly on the pet, which pushPet then passes on.
 */
import { type Pet, Skill } from '@proto';
import { GetFeaturesTable, GetMergeTable, GetPetTable, GetSkillTable, type SkillConfig } from '@/config/index.ts';
import { getFeatureCostInfo } from '@/config/queries/costs.ts';
import { getRarityId } from '@/config/queries/items.ts';
import { getSkillSlotCount, getPetStudyMove, getSkillExp } from '@/config/queries/pets/skills.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { pay, toStacks } from '../../character/bag.ts';
import type { Handlers } from '../../module.ts';
import { petOf, pushPet } from '../../character/pets.ts';

/**
 * Limits the features armed at the same time, not those a pet has learned.
 */
const MAX_FEATURES = 2;
/**
 * Largest number of items that one request may spend on a skill.
 */
const MAX_USE_COUNT = 999;
/** Key: item id of a booster. Number of uses per fight that it adds to a skill. */
const USES_PER_BOOSTER: Partial<Record<number, number>> = { 204005: 1, 204006: 3 };
/** Boosters can raise a skill's uses to at most this multiple of the original number. */
const MAX_USES_FACTOR = 2;
/** Experience that a skill gains from a part of a skill machine: doubles with each rarity. */
const partExp = (part: number) => 10 * 2 ** ((getRarityId(part) ?? 1) - 1);

/**
 * Returns 0 if no skill is equipped.
 */
const getEquippedSkill = (pet: Pet) => pet.PetSkill.find(({ IsUse }) => IsUse)?.SkillId ?? 0;
/** Whether a skill and features fit into the open slots of the pet's plate. */
function fitsOnPlate(pet: Pet, skill: number, features: readonly number[]): boolean {
  const open = getSkillSlotCount(pet.Rarity, pet.AwakeLevel);
  // The sum starts with the skill's own cost, and ids without a row cost nothing. Filling the
  // plate exactly is allowed: a skill of 3 and two features of 1 fit into 5 open slots.
  return features.reduce((sum, id) => sum + (GetFeaturesTable().Get(id)?.SkillMosaicCost ?? 0), GetSkillTable().Get(skill)?.SkillMosaicCost ?? 0) <= open;
}
/** Whether an item is a part of a machine that teaches skills of the same type. */
const isPartFor = ({ Type }: SkillConfig, part: number) => part > 0 && (GetSkillTable().Get_type(Type) ?? []).some(({ Studmid }) => Studmid > 0 && GetMergeTable().Get(Studmid)?.Consumeid === part);

export const handlers: Handlers = {
  C2S_PetAddSkill(me, { PetGuid, SkillId, IsAdd }) {
    const pet = petOf(me, PetGuid), known = pet?.PetSkill.find((skill) => skill.SkillId === SkillId);
    if (!pet || !known) return ErrorCode.Err_Param;
    // The new skill replaces the equipped one, so the old skill's cost is left out. Taking a skill
    // off needs no check.
    if (IsAdd && !fitsOnPlate(pet, SkillId, pet.UseFeaturesList)) return ErrorCode.Err_Plate_Full;
    // Clears the mark on all skills first, which keeps at most one of them equipped.
    if (IsAdd) for (const skill of pet.PetSkill) skill.IsUse = 0;
    known.IsUse = IsAdd ? 1 : 0;
    pushPet(me, pet);
  },
  C2S_PetSkillLearn(me, { PetGuid, SkillId }) {
    const pet = petOf(me, PetGuid), row = GetSkillTable().Get(SkillId);
    // The skill needs an item that teaches it, must be on the list for this kind of pet, and must
    // not be known yet.
    if (!pet || !row?.Studmid || !getPetStudyMove(pet.ConfigId)?.includes(SkillId) || pet.PetSkill.some((skill) => skill.SkillId === SkillId)) return ErrorCode.Err_Param;
    const paid = pay(me, [[row.Studmid, 1]]);
    if (paid !== ErrorCode.Sucess) return paid;
    // A new skill starts with the number of uses from its config row.
    pet.PetSkill.push(Skill.create({ SkillId, PP: row.Powerpoint }));
    pushPet(me, pet);
  },

  C2S_LearnFeatures(me, { PetGuid, FeaturesId }) {
    const pet = petOf(me, PetGuid), price = getFeatureCostInfo(FeaturesId);
    // The feature must have a price, belong to this kind of pet, and be new to it.
    if (!pet || !price || !GetPetTable().Get(pet.ConfigId)?.Features.includes(FeaturesId) || pet.FeaturesList.includes(FeaturesId)) return ErrorCode.Err_Param;
    const paid = pay(me, toStacks(price));
    if (paid !== ErrorCode.Sucess) return paid;
    pet.FeaturesList.push(FeaturesId);
    pushPet(me, pet);
  },
  C2S_UseFeatures(me, { PetGuid, FeaturesId, IsAdd }) {
    const pet = petOf(me, PetGuid);
    if (!pet?.FeaturesList.includes(FeaturesId)) return ErrorCode.Err_Param;
    // Removing the id before adding it keeps a feature that is armed again from being listed or
    // counted twice.
    const others = pet.UseFeaturesList.filter((id) => id !== FeaturesId), armed = [...others, FeaturesId];
    // Checks the list as it would be afterwards: with two others armed, a third makes 3 and is
    // refused, whatever slots are open.
    if (IsAdd && (armed.length > MAX_FEATURES || !fitsOnPlate(pet, getEquippedSkill(pet), armed))) return ErrorCode.Err_Plate_Full;
    pet.UseFeaturesList = IsAdd ? armed : others;
    pushPet(me, pet);
  },

  C2S_AddSkillPower(me, { PetGuid, SkillId, ItemId, ItemCount }) {
    const pet = petOf(me, PetGuid), known = pet?.PetSkill.find((skill) => skill.SkillId === SkillId), row = GetSkillTable().Get(SkillId);
    if (!pet || !known || row?.IsPropertyLv !== 1 || !isPartFor(row, ItemId) || !(ItemCount > 0 && ItemCount <= MAX_USE_COUNT)) return ErrorCode.Err_Param;
    // Refuses before the payment, so that a skill at its highest level doesn't use up parts.
    if (known.CurLevel >= row.PropertyLvNum) return ErrorCode.Err_Skill_Best;
    const paid = pay(me, [[ItemId, ItemCount]]);
    if (paid !== ErrorCode.Sucess) return paid;
    // Five parts of rarity 3 give 5 × 40 = 200 experience. Anything above the need of the highest
    // level is cut off, though all parts are paid for.
    known.TotalExp = Math.min(known.TotalExp + ItemCount * partExp(ItemId), getSkillExp(row, row.PropertyLvNum));
    // TotalExp is never reduced by a level, so it is compared with the total that each level
    // needs. One request can raise several levels.
    while (known.CurLevel < row.PropertyLvNum && known.TotalExp >= getSkillExp(row, known.CurLevel + 1)) known.CurLevel++;
    // Computed from the base power each time instead of added up: base 60 at level 4 gives 64.
    known.RealPower = row.Property + known.CurLevel;
    pushPet(me, pet);
    const { CurLevel, RealPower, TotalExp } = known;
    return { CurLevel, RealPower, TotalExp };
  },
  C2S_AddSkillPP(me, { PetGuid, SkillId, ItemId, ItemCount }) {
    // An item that isn't a booster leaves `more` undefined and is refused below.
    const pet = petOf(me, PetGuid), known = pet?.PetSkill.find((skill) => skill.SkillId === SkillId), more = USES_PER_BOOSTER[ItemId], most = MAX_USES_FACTOR * (GetSkillTable().Get(SkillId)?.Powerpoint ?? 0);
    if (!pet || !known || !more || !(ItemCount > 0 && ItemCount <= MAX_USE_COUNT)) return ErrorCode.Err_Param;
    if (known.PP >= most) return ErrorCode.Err_Skill_Best;
    const paid = pay(me, [[ItemId, ItemCount]]);
    if (paid !== ErrorCode.Sucess) return paid;
    // With 10 original uses the limit is 20, so a booster worth 3 takes a skill from 18 to 20, not
    // 21.
    known.PP = Math.min(known.PP + ItemCount * more, most);
    pushPet(me, pet);
    return { SkillPP: known.PP };
  },
};
