import { PetPropertyIndex, PetPropertyType, StatDisplayOrder } from '@/config/enums.ts';
import { getEquipLvUpPerCost, getEquipmentLvMax, getEquipStarCost, hasEquipStar } from '@/config/queries/pets/equipment.ts';
import type { CostEntry } from '@/config/queries/costs.ts';
import { getEffortFruit, getSeerBreakThroughCost, getSeerSingleMax, MAX_EFFORT_VALUE } from '@/config/queries/pets/pet-costs.ts';
import { GetPetevolutionTable, GetPetseerlimitTable } from '@/config/tables/index.ts';
import { BagMgr, type BagPet, data, type Equipment } from '@/data/index.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { RedPointConst, registerRedPoints } from '@/ui/index.ts';

/** Equipment of this level never shows the dot for a new star. */
const NO_STAR_DOT_LEVEL = 30;

const bag = () => data().bagData;
const getTeamGuids = () => data().playerData.teamGuids;
/** Returns false also without a price: then there is no further level, star or limit. */
const canPay = (cost: readonly CostEntry[] | null | undefined) => !!cost?.length && cost.every(({ id, num }) => bag().getItemAmount(id) >= num);
const equipment = (guid: string) => bag().getItemByGuid(guid, ItemClassify.EQUIPMENT) as Equipment | null;

/** Returns the pet if it is in the team and above level 1, otherwise null. Other pets show no dots. */
function getRaisedTeamPet(guid: string): BagPet | null {
  const pet = getTeamGuids().includes(guid) ? bag().GetPetByGuid(guid) : null;
  return pet && pet.info.Level > 1 ? pet : null;
}

/** Whether the player can pay for a further effort point of any stat, or for lifting the limit of a stat that has reached it. */
function canRaiseEffort(guid: string): boolean {
  const pet = getRaisedTeamPet(guid), values = pet?.getPropertyByType(PetPropertyIndex.seer), levels = pet?.getPropertyByType(PetPropertyIndex.seerMax);
  if (!values) return false;
  const sum = StatDisplayOrder.reduce((total, stat) => total + values[stat], 0);
  if (sum >= (GetPetseerlimitTable().Get(1)?.Sumlimit ?? 0)) return false;
  return StatDisplayOrder.some((stat) => {
    const level = levels?.[stat] ?? 0, kind = PetPropertyType[stat], value = values[stat], cap = getSeerSingleMax(level, kind) ?? 0;
    if (value >= MAX_EFFORT_VALUE) return false;
    return value < cap ? bag().getItemAmount(getEffortFruit(stat)) > 0 : canPay(getSeerBreakThroughCost(level, kind));
  });
}
function lacksArmedSkill(guid: string): boolean {
  const pet = getRaisedTeamPet(guid);
  return !!pet && !pet.info.PetSkill.some((skill) => skill.IsUse);
}
function canEvolve(): boolean {
  const pet = BagMgr.getInstance().PetSelected, row = pet && GetPetevolutionTable().Get(pet.id), next = row && GetPetevolutionTable().Get(row.Evolution_id);
  if (!pet || !row || !next) return false;
  return bag().getItemAmount(row.Consumeid[0] ?? 0) >= (row.Consumenum[0] ?? 0) && pet.info.Level >= next.Levelneed;
}
const canBeRaised = (guid: string) => bag().checkIsPetCanLvlUp(guid) || bag().checkIsPetCanStarUp(guid) || canRaiseEffort(guid) || lacksArmedSkill(guid);

/** Whether the player can pay for a piece's next level or, at the highest level that its stars allow, for its next star. */
function canBeForged(guid: string): boolean {
  const equip = equipment(guid);
  if (!equip) return false;
  const { id, level, star, rarity } = equip, isAtLevelLimit = level >= (getEquipmentLvMax(star, rarity) ?? 0);
  if (isAtLevelLimit && !hasEquipStar(star + 1, rarity)) return false;
  const cost = isAtLevelLimit ? getEquipStarCost(star + 1, rarity) : getEquipLvUpPerCost(level + 1, id);
  return canPay(cost);
}

export const registerBagRedPoints = (): void =>
  registerRedPoints({
    [RedPointConst.BAG]: () => getTeamGuids().some(canBeRaised),
    [RedPointConst.BAG_KIVARON_FOSTER]: canBeRaised,
    [RedPointConst.BAG_KIVARON_LVLUP]: (guid: string) => bag().checkIsPetCanLvlUp(guid),
    // Shiny pieces have a slot of their own, so they don't count here.
    [RedPointConst.BAG_KIVARON_EQUIPMENT]: (pet: BagPet) => !pet.info.EquipConfigId && bag().getEmptyEquipAble(pet.id).some(({ isShiny }) => !isShiny),
    [RedPointConst.BAG_KIVARON_STRIVE]: canRaiseEffort,
    [RedPointConst.BAG_KIVARON_SKILL]: lacksArmedSkill,
    [RedPointConst.BAG_KIVARON_EVO]: canEvolve,
    [RedPointConst.BAG_ITEM_LVLUP]: canBeForged,
    [RedPointConst.BAG_ITEM_MERGE]: (guid: string) => {
      const equip = equipment(guid);
      if (!equip?.level || equip.level === NO_STAR_DOT_LEVEL || equip.level !== getEquipmentLvMax(equip.star, equip.rarity)) return false;
      return canPay(getEquipStarCost(equip.star + 1, equip.rarity));
    },
  });
