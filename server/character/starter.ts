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
/** Of 31: chance must not cost a newcomer his first boss. */
const FAIR_GIFT = 26;

export const firstPet = (me: Character): Pet | undefined => me.state.pets.find(({ IsBorn }) => IsBorn);

/** The companion of the first day, who fights at once. */
export function meetStarter(me: Character, chosen: number): Pet {
  const pet = newPet(me.world, STARTERS.includes(chosen) ? chosen : USUAL!, { IsBorn: 1, Level: 5 }), gifts = rowOf(pet, PetPropertyIndex.individual);
  setRow(pet, PetPropertyIndex.individual, (stat) => Math.max(gifts[stat], FAIR_GIFT));
  refreshStats(pet);
  addPet(me, pet);
  if (!me.player.BattlePetList.length) me.player.BattlePetList = [{ ...pet, Propertys: [], PetSkill: [] }];
  if (me.link) pushRecord(me);
  return pet;
}

/** For who knows the game already: no guide comes any more, and nothing that one would have brought is missing. */
export function skipGuides(me: Character): void {
  if (!firstPet(me)) meetStarter(me, USUAL!);
  setList(me, PlayerVariableId.引导id, GetGuidetypeTable().all().map(({ Guideid }) => Guideid));
}
