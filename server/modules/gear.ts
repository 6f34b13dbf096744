/*
 * Puts equipment on pets and takes it off. The link is stored twice, as the wearer's guid on the
 * piece and the piece's guid on the pet, so both sides change and are sent together.
 */
import { getEquipment2Pet, getEquipmentInfo } from '@/config/queries/equipment.ts';
import { isShinyPet } from '@/config/queries/pets.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { itemOf, push } from '../bag.ts';
import type { Character } from '../character.ts';
import type { Handlers } from '../module.ts';
import { petChanged, petOf } from '../pets.ts';

/** Takes a piece off whoever wears it. */
function takeOff(me: Character, guid: string): void {
  const piece = itemOf(me, guid), wearer = piece && petOf(me, piece.UsePetId);
  if (!piece || !wearer) return;
  piece.UsePetId = '';
  push(me, [piece]);
  if (wearer.ShinyEquipGuid === guid) wearer.ShinyEquipGuid = '';
  else Object.assign(wearer, { EquipGuid: '', EquipConfigId: 0 });
  petChanged(me, wearer);
}

export const handlers: Handlers = {
  C2S_PetEquip(me, { PetGuid, EquipGuid, Status }) {
    const pet = petOf(me, PetGuid), piece = itemOf(me, EquipGuid), row = getEquipmentInfo(piece?.Id ?? 0);
    if (!pet || !piece || !row) return ErrorCode.Err_Param;
    // A falsy `Status` means taking off, which is refused unless this very pet wears the piece.
    if (!Status) return piece.UsePetId === PetGuid ? takeOff(me, EquipGuid) : ErrorCode.Err_Param;
    const wearers = getEquipment2Pet(piece.Id), shiny = row.IsShinyEquip === 1;
    if ((wearers?.length && !wearers.includes(pet.ConfigId)) || (shiny && !isShinyPet(pet))) return ErrorCode.Err_Param;
    takeOff(me, EquipGuid);
    // First the piece leaves its old wearer, then this pet's slot is emptied; otherwise a replaced
    // piece would still name this pet.
    takeOff(me, shiny ? pet.ShinyEquipGuid : pet.EquipGuid);
    piece.UsePetId = PetGuid;
    push(me, [piece]);
    Object.assign(pet, shiny ? { ShinyEquipGuid: EquipGuid } : { EquipGuid, EquipConfigId: piece.Id });
    petChanged(me, pet);
  },
};
