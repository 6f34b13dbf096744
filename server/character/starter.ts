import type { Pet } from '@proto';
import { PetPropertyIndex } from '@/config/enums.ts';
import { GetGuidetypeTable } from '@/config/index.ts';
import { STARTERS } from '@/config/queries/pets/pets.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import type { Character } from './character.ts';
import { addPet, newPet, refreshStats, rowOf, setRow } from './pets.ts';
import { pushRecord } from './record.ts';
import { setList } from './variables.ts';

const [, USUAL] = STARTERS;
/** Lowest talent of a player's first pet, out of 31. Without this limit, an unlucky newcomer might not beat the first boss. */
const FAIR_GIFT = 26;

export const firstPet = (me: Character): Pet | undefined => me.state.pets.find(({ IsBorn }) => IsBorn);

/** Gives the player their first pet and, if the team is empty, puts it there. */
export function meetStarter(me: Character, chosen: number): Pet {
  const pet = newPet(me.world, STARTERS.includes(chosen) ? chosen : USUAL!, { IsBorn: 1, Level: 5 }), gifts = rowOf(pet, PetPropertyIndex.individual);
  setRow(pet, PetPropertyIndex.individual, (stat) => Math.max(gifts[stat], FAIR_GIFT));
  refreshStats(pet);
  addPet(me, pet);
  if (!me.player.BattlePetList.length) me.player.BattlePetList = [{ ...pet, Propertys: [], PetSkill: [] }];
  if (me.link) pushRecord(me);
  return pet;
}

/** Marks all guides as finished and gives the player the first pet, which they would have got in a guide. */
export function skipGuides(me: Character): void {
  if (!firstPet(me)) meetStarter(me, USUAL!);
  setList(me, PlayerVariableId.引导id, GetGuidetypeTable().all().map(({ Guideid }) => Guideid));
}
