import type { Pet } from '@proto';
import { PetPropertyIndex } from '@/config/enums.ts';
import { GetGuidetypeTable } from '@/config/index.ts';
import { STARTER_SPECIES } from '@/config/queries/pets/pets.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import type { Character } from './character.ts';
import { addPet, newPet, refreshStats, getStatRow, setStatRow } from './pets.ts';
import { pushPlayerRecord } from './record.ts';
import { setList } from './variables.ts';

const [, DEFAULT_STARTER] = STARTER_SPECIES;
/** Lowest talent of a player's first pet, out of 31. Without this limit, an unlucky newcomer might not beat the first boss. */
const MIN_STARTER_TALENT = 26;

export const findStarter = (me: Character): Pet | undefined => me.state.pets.find(({ IsBorn }) => IsBorn);

/** Gives the player their first pet and, if the team is empty, puts it there. */
export function giveStarter(me: Character, chosen: number): Pet {
  const pet = newPet(me.world, STARTER_SPECIES.includes(chosen) ? chosen : DEFAULT_STARTER!, { IsBorn: 1, Level: 5 }), talents = getStatRow(pet, PetPropertyIndex.individual);
  setStatRow(pet, PetPropertyIndex.individual, (stat) => Math.max(talents[stat], MIN_STARTER_TALENT));
  refreshStats(pet);
  addPet(me, pet);
  if (!me.player.BattlePetList.length) me.player.BattlePetList = [{ ...pet, Propertys: [], PetSkill: [] }];
  if (me.link) pushPlayerRecord(me);
  return pet;
}

/** Marks all guides as finished and gives the player the first pet, which they would have got in a guide. */
export function skipGuides(me: Character): void {
  if (!findStarter(me)) giveStarter(me, DEFAULT_STARTER!);
  setList(me, PlayerVariableId.引导id, GetGuidetypeTable().all().map(({ Guideid }) => Guideid));
}
