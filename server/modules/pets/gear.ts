/*
 * Lets pets put on and take off equipment, and raises its level, stars and quality. As with other
 * worn items, the piece names its pet in `UsePetId` and the pet names the piece, here in one of
 * two slots, ordinary or shiny; `takeOff` clears both sides. The three ways to improve a piece do
 * their own checks and then go through `payAndChange`, which makes the change only once the price
 * is paid.
 */
import type { Item } from '@proto';
import { getEquipLvUpPerCost, getEquipLvUpTotolCost, getEquipment2Pet, getEquipmentInfo, getEquipmentLvMax, getEquipQualityRow, getEquipStarCost, hasEquipStar } from '@/config/queries/pets/equipment.ts';
import { arr2Cost, type CostEntry } from '@/config/queries/costs.ts';
import { getItemTypeById, getRarityId } from '@/config/queries/items.ts';
import { isShinyPet } from '@/config/queries/pets/pets.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { itemOf, pay, pushItems, getShortageCode, toStacks } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { updatePet, petOf } from '../../character/pets.ts';

/** Runs before the bag is sent. */
export const callOrder = -20;

/** Worlds saved by an older version have equipment without a level or quality. */
export function load(me: Character): void {
  // `||` replaces a 0 as well as a missing value, so the lookups for the next level and quality
  // start from at least 1.
  for (const item of me.state.items) if (getItemTypeById(item.Id) === ItemClassify.EQUIPMENT) Object.assign(item, { Level: item.Level || 1, Quality: item.Quality || 1 });
}

/** Takes a piece of equipment off the pet that wears it. */
function takeOff(me: Character, guid: string): void {
  const piece = itemOf(me, guid), wearer = piece && petOf(me, piece.UsePetId);
  // Nothing happens for an empty slot or a piece that no pet wears, so callers needn't check this
  // first.
  if (!piece || !wearer) return;
  piece.UsePetId = '';
  pushItems(me, [piece]);
  // The guid tells which slot to clear. Only the ordinary slot has a config id beside it.
  if (wearer.ShinyEquipGuid === guid) wearer.ShinyEquipGuid = '';
  else Object.assign(wearer, { EquipGuid: '', EquipConfigId: 0 });
  updatePet(me, wearer);
}

/** Takes the price, changes the piece, and updates the pet that wears it. Returns the payment's result code. */
function payAndChange(me: Character, piece: Item, cost: readonly CostEntry[], change: () => void): number {
  const paid = pay(me, toStacks(cost));
  if (paid !== ErrorCode.Sucess) return paid;
  change();
  pushItems(me, [piece]);
  // The pet's stats depend on the piece, so they must follow the change.
  const wearer = petOf(me, piece.UsePetId);
  if (wearer) updatePet(me, wearer);
  return paid;
}

const pieceOf = (me: Character, guid: string): Item | undefined => {
  const item = itemOf(me, guid);
  return item && getEquipmentInfo(item.Id) ? item : undefined;
};
/**
 * Without an entry in the tables the cap is 0, so no level can be bought.
 */
const getMaxLevel = ({ Id, Star }: Item) => getEquipmentLvMax(Star, getRarityId(Id) ?? 0) ?? 0;

export const handlers: Handlers = {
  C2S_PetEquip(me, { PetGuid, EquipGuid, Status }) {
    const pet = petOf(me, PetGuid), piece = pieceOf(me, EquipGuid), row = getEquipmentInfo(piece?.Id ?? 0);
    if (!pet || !piece || !row) return ErrorCode.Err_Param;
    // Only the pet that wears the piece can take it off. `takeOff` returns nothing, which is
    // answered as a success.
    if (!Status) return piece.UsePetId === PetGuid ? takeOff(me, EquipGuid) : ErrorCode.Err_Param;
    const wearers = getEquipment2Pet(piece.Id), shiny = row.IsShinyEquip === 1;
    // Equipment without a list of wearers fits all species, but shiny equipment still needs a
    // shiny pet.
    if ((wearers?.length && !wearers.includes(pet.ConfigId)) || (shiny && !isShinyPet(pet))) return ErrorCode.Err_Param;
    // First free the piece from whichever pet wears it, then empty the slot it goes into.
    // Otherwise the old wearer would still name this piece, or the replaced piece would still name
    // this pet.
    takeOff(me, EquipGuid);
    takeOff(me, shiny ? pet.ShinyEquipGuid : pet.EquipGuid);
    piece.UsePetId = PetGuid;
    pushItems(me, [piece]);
    Object.assign(pet, shiny ? { ShinyEquipGuid: EquipGuid } : { EquipGuid, EquipConfigId: piece.Id });
    updatePet(me, pet);
  },

  C2S_UpgradeEquip(me, { EquipGuid, Times }) {
    const piece = pieceOf(me, EquipGuid), cap = piece ? getMaxLevel(piece) : 0, next = piece && getEquipLvUpPerCost(piece.Level + 1, piece.Id);
    // A level without a price isn't for sale.
    if (!piece || !next?.length || piece.Level >= cap || (Times !== 1 && Times !== -1)) return ErrorCode.Err_Param;
    const to = Times === 1 ? piece.Level + 1 : cap;
    // With level 3 and a cap of 10, 1 costs the price of level 4, and -1 the total from 3 to 10,
    // paid at once or not at all.
    return payAndChange(me, piece, Times === 1 ? next : getEquipLvUpTotolCost(piece.Level, cap, piece.Id), () => (piece.Level = to));
  },
  C2S_EquipStarUp(me, { EquipGuid }) {
    const piece = pieceOf(me, EquipGuid), rarity = getRarityId(piece?.Id ?? 0) ?? 0;
    // A star can only be added at the level cap of the current stars, and only if the table has a
    // next star.
    if (!piece || piece.Level < getMaxLevel(piece) || !hasEquipStar(piece.Star + 1, rarity)) return ErrorCode.Err_Param;
    return payAndChange(me, piece, getEquipStarCost(piece.Star + 1, rarity), () => piece.Star++);
  },

  C2S_EquipQualityUp(me, { EquipGuid, UseItemGuid }) {
    const piece = pieceOf(me, EquipGuid), rarity = getRarityId(piece?.Id ?? 0), row = piece && getEquipQualityRow(rarity, piece.Quality);
    // The row of the current quality holds the price, and a row for the next one must exist, or
    // the piece is already at its best.
    if (!piece || !row || !getEquipQualityRow(rarity, piece.Quality + 1)) return ErrorCode.Err_Param;
    const [copies = 0, copyStar = 0] = row.SelfCost;
    // One check for each piece to be used up, in the order in which clients send them:
    // first copies of this piece, then the pieces that the row's `Other…` columns ask for.
    const wanted: ((other: Item) => boolean)[] = Array(copies).fill((other: Item) => other.Id === piece.Id && other.Star === copyStar);
    // The columns belong together by index: counts of 1 and 2 add one check with the first rarity
    // and star, then two with the second.
    row.OtherCostNum.forEach((count, i) => wanted.push(...Array(count).fill((other: Item) => getRarityId(other.Id) === row.OtherCostRarity[i] && other.Star === row.OtherCostStar[i])));
    // Too few pieces are a shortage, so this comes before the check of what they are.
    if (UseItemGuid.length < wanted.length) return getShortageCode(piece.Id);
    const used = UseItemGuid.flatMap((guid) => pieceOf(me, guid) ?? []);
    // Unknown ids make `used` too short. The set also contains the piece itself, so 2 wanted
    // pieces need 3 different ids, which rules out repeats and using up the piece that is being
    // improved.
    const isAsked = used.length === wanted.length && new Set([EquipGuid, ...UseItemGuid]).size === wanted.length + 1 && used.every((other, i) => wanted[i]!(other));
    if (!isAsked) return ErrorCode.Err_Param;
    // The pieces are used up inside the callback, so they are kept if the player can't pay the
    // rest of the price.
    return payAndChange(me, piece, arr2Cost(row.ExConsumeid, row.ExConsumenum) ?? [], () => {
      for (const other of used) {
        // Take the piece off its pet while it is still in the bag, or the pet would go on naming a
        // piece that no longer exists.
        takeOff(me, other.Guid);
        other.Count = 0;
      }
      // Pushing the pieces with a count of 0 removes them from the bag.
      pushItems(me, used);
      piece.Quality++;
    });
  },
};
