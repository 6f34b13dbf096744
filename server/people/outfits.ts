import { Item, type Pet } from '@proto';
import { type EquipmentConfig, GetEquipmentTable } from '@/config/index.ts';
import { getEquipmentLvMax } from '@/config/queries/pets/equipment.ts';
import { getRarityId } from '@/config/queries/items.ts';
import { applyEquipment } from '../character/pets.ts';
import type { World } from '../world.ts';

/** Pet levels at which players usually have their first equipment, and better equipment. */
const FIRST_EQUIPMENT_LEVEL = 18, BETTER_EQUIPMENT_LEVEL = 40;
/** Pieces have special effects from this quality on. */
const MIN_EFFECT_QUALITY = 2;

/** Gives a pet that no player owns the equipment that players' pets usually have at its level. Below the level `FIRST_EQUIPMENT_LEVEL` it gets none. */
export function equipForLevel(world: World, pet: Pet): Item[] {
  const { ConfigId, Level } = pet, rarity = Level < BETTER_EQUIPMENT_LEVEL ? 3 : 4;
  const fits = ({ Id, Equippetid }: EquipmentConfig) => (Equippetid.length ? Equippetid.includes(ConfigId) && Level >= BETTER_EQUIPMENT_LEVEL : getRarityId(Id) === rarity);
  const fitting = GetEquipmentTable().all().filter((piece) => !piece.IsShinyEquip && fits(piece));
  const piece = fitting[(ConfigId + Level) % fitting.length];
  if (Level < FIRST_EQUIPMENT_LEVEL || !piece) return [];
  const forged = Math.floor(Level / 3);
  let Star = 0;
  while (forged > (getEquipmentLvMax(Star, getRarityId(piece.Id)!) ?? forged)) Star++;
  return equip(world, pet, piece.Id, forged, { Star, Quality: MIN_EFFECT_QUALITY + Math.floor((Level - FIRST_EQUIPMENT_LEVEL) / 10) });
}

/** Puts a new piece on a pet that no player owns. */
export function equip(world: World, pet: Pet, Id: number, Level: number, more: Partial<Item> = {}): Item[] {
  const worn = [Item.create({ Id, Guid: world.newId(), Count: 1, Level, Quality: 1, UsePetId: pet.Guid, ...more })];
  Object.assign(pet, { EquipGuid: worn[0]!.Guid, EquipConfigId: Id });
  applyEquipment(pet, worn);
  return worn;
}
