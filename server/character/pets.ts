import { BaseProperty, type Item, Pet, S2C_Pet, Skill } from '@proto';
import { GetItemTable, GetPetcharacterTable, GetPetinitTable, GetPetskillTable, GetPetTable, GetRandomPetGrowthTable, GetSkillTable, PetPropertyIndex, StatDisplayOrder } from '@/config/index.ts';
import { getEquipBonuses, getEquipmentInfo } from '@/config/queries/pets/equipment.ts';
import { MAX_INDIVIDUAL_VALUE } from '@/config/queries/pets/pet-costs.ts';
import { getMegaForm } from '@/config/queries/pets/pets.ts';
import { calculateStat } from '@/config/stats.ts';
import { ItemId } from '@/framework/ids.ts';
import { PetChange } from '@/data/enums.ts';
import type { Character } from './character.ts';
import { addToDex } from './dex.ts';
import type { World } from '../world.ts';

type Stats = Record<(typeof StatDisplayOrder)[number], number>;

/** The two values of `Sex`. */
const SEXES = [2, 3] as const;
/** Index of the skill that a new pet has equipped: its first special move. */
const EQUIPPED_SKILL_INDEX = 1;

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
    Sex: world.randomBetween(...SEXES),
    BallId: ItemId.精灵球,
    PetRaceType: [...(row?.Pettype ?? [])],
    Character: world.draw(GetPetcharacterTable().all(), (c) => c.Probability)?.Id ?? 0,
    PetSkill: skills.map((id, i) => Skill.create({ SkillId: id, IsUse: i === EQUIPPED_SKILL_INDEX ? 1 : 0, PP: GetSkillTable().Get(id)?.Powerpoint ?? 0 })),
    ...fields,
  });
  const growth = world.draw(GetRandomPetGrowthTable().Get_rarity(pet.Rarity) ?? [], (g) => g.Probability);
  setStatRow(pet, PetPropertyIndex.individual, () => world.randomBetween(0, MAX_INDIVIDUAL_VALUE));
  setStatRow(pet, PetPropertyIndex.growth, () => world.randomBetween(growth?.MinGrowth ?? 100, growth?.MaxGrowth ?? 100));
  refreshStats(pet);
  return pet;
}

const speciesStats = (species: number): Stats => {
  const base = GetPetinitTable().Get(species);
  return { Hp: base?.Hp ?? 50, Atk: base?.Atk ?? 50, Def: base?.Def ?? 50, MAtk: base?.Matk ?? 50, MDef: base?.Mdef ?? 50, Speed: base?.Speed ?? 50 };
};

/** Calculates the stats from the pet's own data. For owned pets call `updatePet`, which includes their equipment. */
export function refreshStats(pet: Pet): void {
  for (const index of [PetPropertyIndex.seer, PetPropertyIndex.seerMax, PetPropertyIndex.equipment]) if (!pet.Propertys.some((r) => r.Index === index)) setStatRow(pet, index, () => 0);
  const nature = GetPetcharacterTable().Get(pet.Character);
  const natureFactors: Stats = { Hp: 1, Atk: nature?.Atk || 1, Def: nature?.Def || 1, MAtk: nature?.Matk || 1, MDef: nature?.Mdef || 1, Speed: nature?.Speed || 1 };
  const race = speciesStats(pet.ConfigId), mega = speciesStats(megaForm(pet) ?? pet.ConfigId);
  const individual = getStatRow(pet, PetPropertyIndex.individual), effort = getStatRow(pet, PetPropertyIndex.seer), growth = getStatRow(pet, PetPropertyIndex.growth);
  const equipment = getStatRow(pet, PetPropertyIndex.equipment);
  setStatRow(pet, PetPropertyIndex.race, (k) => race[k]);
  setStatRow(pet, PetPropertyIndex.mega, (k) => mega[k] - race[k]);
  setStatRow(pet, PetPropertyIndex.totalGrowth, (k) => growth[k]);
  setStatRow(pet, PetPropertyIndex.level, (k) =>
    Math.floor(calculateStat({ base: mega[k], individual: individual[k], effort: effort[k], aptitude: growth[k] }, pet, k === 'Hp') * natureFactors[k] + equipment[k]),
  );
}
/** Returns the form that the pet's stone gives it. */
function megaForm(pet: Pet): number | undefined {
  return pet.EquipStoneConfigId ? getMegaForm(pet.ConfigId, pet.EquipStoneConfigId) : undefined;
}

const STAT_BY_COLUMN: Record<string, keyof Stats> = { hpv: 'Hp', atkv: 'Atk', defv: 'Def', matkv: 'MAtk', mdefv: 'MDef', speedv: 'Speed' };
/** Returns the stats that equipment adds. */
export function getEquipmentStats(pieces: readonly Item[]): Stats {
  const sum: Stats = { Hp: 0, Atk: 0, Def: 0, MAtk: 0, MDef: 0, Speed: 0 };
  for (const { Id, Level, Quality } of pieces) {
    const gains = getEquipBonuses(Id, Level, Quality);
    getEquipmentInfo(Id)?.N_id.forEach((stat, i) => (sum[STAT_BY_COLUMN[stat]!] += gains[i] ?? 0));
  }
  return sum;
}
export const getWornEquipment = (owner: Character, pet: Pet): Item[] => owner.state.items.filter(({ Guid }) => Guid === pet.EquipGuid || Guid === pet.ShinyEquipGuid);
/** Calculates the pet's stats with this equipment. */
export function applyEquipment(pet: Pet, pieces: readonly Item[]): void {
  const gains = getEquipmentStats(pieces);
  setStatRow(pet, PetPropertyIndex.equipment, (k) => gains[k]);
  refreshStats(pet);
}
/**
 * Calculates an owned pet's stats and sends them to the client. Call this after every change and before the response,
 * so that the window shows the gain.
 */
export function updatePet(me: Character, pet: Pet): void {
  applyEquipment(pet, getWornEquipment(me, pet));
  pushPet(me, pet);
}

export function getStatRow(pet: Pet, index: number): Stats {
  return pet.Propertys.find((r) => r.Index === index) ?? BaseProperty.create({ Index: index });
}

export function setStatRow(pet: Pet, index: number, value: (stat: keyof Stats) => number): void {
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
const getInitialStates = (me: Character) => me.getSaved<Record<string, [level: number, star: number]>>('metAt', () => ({}));
export const getInitialState = (me: Character, pet: Pet): [level: number, star: number] => getInitialStates(me)[pet.Guid] ?? [1, 1];

/** Sends a pet to the client and records its species in the pet index. If the pet's stats may have changed, call `updatePet` instead. */
export function pushPet(me: Character, pet: Pet, status: number = PetChange.changed): void {
  const [level, star] = getInitialState(me, pet);
  pet.IsReset = pet.Level > level || pet.Star > star || pet.AwakeLevel > 0;
  me.push(S2C_Pet.create({ Status: status, PetInfo: pet }));
  addToDex(me, pet.ConfigId);
}

export function addPet(me: Character, pet: Pet): void {
  me.state.pets.push(pet);
  getInitialStates(me)[pet.Guid] = [pet.Level, pet.Star];
  pushPet(me, pet, PetChange.added);
}

export function removePet(me: Character, pet: Pet): void {
  const at = me.state.pets.indexOf(pet);
  if (at < 0) return;
  me.state.pets.splice(at, 1);
  delete getInitialStates(me)[pet.Guid];
  pushPet(me, pet, PetChange.gone);
}
