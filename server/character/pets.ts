import { BaseProperty, type Item, Pet, S2C_Pet, Skill } from '@proto';
import { GetItemTable, GetPetcharacterTable, GetPetinitTable, GetPetskillTable, GetPetTable, GetRandomPetGrowthTable, GetSkillTable, PetPropertyIndex, StatDisplayOrder } from '@/config/index.ts';
import { getEquipGains, getEquipmentInfo } from '@/config/queries/pets/equipment.ts';
import { BEST_INDIVIDUAL } from '@/config/queries/pets/pet-costs.ts';
import { getMegaForm } from '@/config/queries/pets/pets.ts';
import { statOf } from '@/config/stats.ts';
import { ItemId } from '@/framework/ids.ts';
import { PetChange } from '@/data/enums.ts';
import type { Character } from './character.ts';
import { meetSpecies } from './dex.ts';
import type { World } from '../world.ts';

type Stats = Record<(typeof StatDisplayOrder)[number], number>;

/** The two values of `Sex`. */
const SEXES = [2, 3] as const;
/** Index of the skill that a new pet has equipped: its first special move. */
const SPECIAL = 1;

/** Makes a wild pet of the species with random talents. It has no owner yet. */
export function newPet(world: World, species: number, fields: Partial<Pet> = {}): Pet {
  const row = GetPetTable().Get(species);
  const skills = GetPetskillTable().Get(species)?.Born_skill ?? [];
  const pet = Pet.create({
    Guid: world.newId(),
    ConfigId: species,
    Rarity: GetItemTable().Get(species)?.Rarity || row?.Petrarity || 1,
    Level: 1,
    Star: row?.Petstar ?? 0,
    Sex: world.between(...SEXES),
    BallId: ItemId.精灵球,
    PetRaceType: [...(row?.Pettype ?? [])],
    Character: world.draw(GetPetcharacterTable().all(), (c) => c.Probability)?.Id ?? 0,
    PetSkill: skills.map((id, i) => Skill.create({ SkillId: id, IsUse: i === SPECIAL ? 1 : 0, PP: GetSkillTable().Get(id)?.Powerpoint ?? 0 })),
    ...fields,
  });
  const growth = world.draw(GetRandomPetGrowthTable().Get_rarity(pet.Rarity) ?? [], (g) => g.Probability);
  setRow(pet, PetPropertyIndex.individual, () => world.between(0, BEST_INDIVIDUAL));
  setRow(pet, PetPropertyIndex.growth, () => world.between(growth?.MinGrowth ?? 100, growth?.MaxGrowth ?? 100));
  refreshStats(pet);
  return pet;
}

const speciesStats = (species: number): Stats => {
  const base = GetPetinitTable().Get(species);
  return { Hp: base?.Hp ?? 50, Atk: base?.Atk ?? 50, Def: base?.Def ?? 50, MAtk: base?.Matk ?? 50, MDef: base?.Mdef ?? 50, Speed: base?.Speed ?? 50 };
};

/** Calculates the stats from the pet's own data. For owned pets call `petChanged`, which includes their equipment. */
export function refreshStats(pet: Pet): void {
  for (const index of [PetPropertyIndex.seer, PetPropertyIndex.seerMax, PetPropertyIndex.equipment]) if (!pet.Propertys.some((r) => r.Index === index)) setRow(pet, index, () => 0);
  const nature = GetPetcharacterTable().Get(pet.Character);
  const mood: Stats = { Hp: 1, Atk: nature?.Atk || 1, Def: nature?.Def || 1, MAtk: nature?.Matk || 1, MDef: nature?.Mdef || 1, Speed: nature?.Speed || 1 };
  const race = speciesStats(pet.ConfigId), mega = speciesStats(megaForm(pet) ?? pet.ConfigId);
  const individual = rowOf(pet, PetPropertyIndex.individual), effort = rowOf(pet, PetPropertyIndex.seer), growth = rowOf(pet, PetPropertyIndex.growth);
  const equipment = rowOf(pet, PetPropertyIndex.equipment);
  setRow(pet, PetPropertyIndex.race, (k) => race[k]);
  setRow(pet, PetPropertyIndex.mega, (k) => mega[k] - race[k]);
  setRow(pet, PetPropertyIndex.totalGrowth, (k) => growth[k]);
  setRow(pet, PetPropertyIndex.level, (k) =>
    Math.floor(statOf({ base: mega[k], individual: individual[k], effort: effort[k], aptitude: growth[k] }, pet, k === 'Hp') * mood[k] + equipment[k]),
  );
}
/** Returns the form that the pet's stone gives it. */
function megaForm(pet: Pet): number | undefined {
  return pet.EquipStoneConfigId ? getMegaForm(pet.ConfigId, pet.EquipStoneConfigId) : undefined;
}

const WORN: Record<string, keyof Stats> = { hpv: 'Hp', atkv: 'Atk', defv: 'Def', matkv: 'MAtk', mdefv: 'MDef', speedv: 'Speed' };
/** Returns the stats that equipment adds. */
export function gainsOf(pieces: readonly Item[]): Stats {
  const sum: Stats = { Hp: 0, Atk: 0, Def: 0, MAtk: 0, MDef: 0, Speed: 0 };
  for (const { Id, Level, Quality } of pieces) {
    const gains = getEquipGains(Id, Level, Quality);
    getEquipmentInfo(Id)?.N_id.forEach((stat, i) => (sum[WORN[stat]!] += gains[i] ?? 0));
  }
  return sum;
}
export const wornBy = (owner: Character, pet: Pet): Item[] => owner.state.items.filter(({ Guid }) => Guid === pet.EquipGuid || Guid === pet.ShinyEquipGuid);
/** Calculates the pet's stats with this equipment. */
export function dress(pet: Pet, pieces: readonly Item[]): void {
  const gains = gainsOf(pieces);
  setRow(pet, PetPropertyIndex.equipment, (k) => gains[k]);
  refreshStats(pet);
}
/**
 * Calculates an owned pet's stats and sends them to the client. Call this after every change and before the response,
 * so that the window shows the gain.
 */
export function petChanged(me: Character, pet: Pet): void {
  dress(pet, wornBy(me, pet));
  pushPet(me, pet);
}

export function rowOf(pet: Pet, index: number): Stats {
  return pet.Propertys.find((r) => r.Index === index) ?? BaseProperty.create({ Index: index });
}

export function setRow(pet: Pet, index: number, value: (stat: keyof Stats) => number): void {
  const row = BaseProperty.create({ Index: index });
  for (const stat of StatDisplayOrder) row[stat] = value(stat);
  const at = pet.Propertys.findIndex((r) => r.Index === index);
  if (at < 0) pet.Propertys.push(row);
  else pet.Propertys[at] = row;
}

export function petOf(me: Character, guid: string): Pet | undefined {
  return me.state.pets.find((p) => p.Guid === guid);
}

/** Level and stars of each pet when the player got it. Only what was added since then can be refunded. Key: guid. */
const metAt = (me: Character) => me.part<Record<string, [level: number, star: number]>>('metAt', () => ({}));
export const firstState = (me: Character, pet: Pet): [level: number, star: number] => metAt(me)[pet.Guid] ?? [1, 1];

/** Sends a pet to the client. If its stats may have changed, call `petChanged` instead. */
export function pushPet(me: Character, pet: Pet, status: number = PetChange.changed): void {
  const [level, star] = firstState(me, pet);
  pet.IsReset = pet.Level > level || pet.Star > star || pet.AwakeLevel > 0;
  me.push(S2C_Pet.create({ Status: status, PetInfo: pet }));
  meetSpecies(me, pet.ConfigId);
}

export function addPet(me: Character, pet: Pet): void {
  me.state.pets.push(pet);
  metAt(me)[pet.Guid] = [pet.Level, pet.Star];
  pushPet(me, pet, PetChange.added);
}

export function removePet(me: Character, pet: Pet): void {
  const at = me.state.pets.indexOf(pet);
  if (at < 0) return;
  me.state.pets.splice(at, 1);
  delete metAt(me)[pet.Guid];
  pushPet(me, pet, PetChange.gone);
}
