import { C2S_DecomposeEquip, C2S_EquipQualityUp, C2S_EquipStarUp, C2S_PetEquip, C2S_UpgradeEquip, type Item, type Pet } from '@proto';
import { getEquipBonuses, getEquipment2Pet, getEquipmentInfo, getEquipmentLvMax } from '@/config/queries/pets/equipment.ts';
import { getRarityId } from '@/config/queries/items.ts';
import type { Character } from '../../server/character/character.ts';

/**
 * Pieces below this level are compared as if they had reached it, because
 * that is quickly forged. Otherwise a few levels would hide a better piece.
 */
const MIN_COMPARED_LEVEL = 20;

const getEquipment = (me: Character) => me.state.items.filter(({ Id }) => getEquipmentInfo(Id)?.IsShinyEquip === 0);
const getWorth = ({ Id, Level, Quality }: Item) => getEquipBonuses(Id, Math.max(Level, MIN_COMPARED_LEVEL), Quality).reduce((all, gain) => all + gain, 0);
const canEquip = (piece: Item, pet: Pet) => {
  const wearers = getEquipment2Pet(piece.Id);
  return !wearers?.length || wearers.includes(pet.ConfigId);
};

/**
 * Gives the best equipment to the team. Copies of it are used up to raise its quality, all other
 * pieces are taken apart. `ask` sends a request and returns whether the server has accepted it.
 */
export function equipTeam(me: Character, team: readonly Pet[], ask: (request: object) => boolean): void {
  const free = new Set(team);
  for (const piece of getEquipment(me).sort((a, b) => getWorth(b) - getWorth(a))) {
    const fits = [...free].filter((one) => canEquip(piece, one)), pet = fits.find((one) => one.EquipGuid === piece.Guid) ?? fits[0];
    if (!pet) continue;
    free.delete(pet);
    if (pet.EquipGuid !== piece.Guid) ask(C2S_PetEquip.create({ PetGuid: pet.Guid, EquipGuid: piece.Guid, Status: 1 }));
  }
  const worn = getEquipment(me).filter(({ Guid }) => team.some((pet) => pet.EquipGuid === Guid));
  const spare = getEquipment(me).filter((piece) => !worn.includes(piece) && !piece.UsePetId);
  const useless = spare.filter(({ Id }) => !worn.some((piece) => piece.Id === Id));
  if (useless.length) ask(C2S_DecomposeEquip.create({ EquipGuid: useless.map(({ Guid }) => Guid) }));
  for (const { Guid: EquipGuid, Id } of worn) {
    const copy = spare.findIndex((piece) => piece.Id === Id);
    if (copy >= 0 && ask(C2S_EquipQualityUp.create({ EquipGuid, UseItemGuid: [spare[copy]!.Guid] }))) spare.splice(copy, 1);
  }
}

/** Improves one piece by one step, beginning with the lowest level. Returns false if no piece could be improved. */
export function forge(me: Character, team: readonly Pet[], ask: (request: object) => boolean): boolean {
  const worn = getEquipment(me).filter(({ Guid }) => team.some((pet) => pet.EquipGuid === Guid)).sort((a, b) => a.Level - b.Level);
  return worn.some(({ Guid: EquipGuid, Id, Star, Level }) =>
    ask(Level < (getEquipmentLvMax(Star, getRarityId(Id) ?? 0) ?? 0) ? C2S_UpgradeEquip.create({ EquipGuid, Times: 1 }) : C2S_EquipStarUp.create({ EquipGuid })));
}
