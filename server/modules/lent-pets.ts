import type { Pet } from '@proto';
import { getIPetFightPower } from '@/config/queries/pets.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { Character } from '../character.ts';
import type { Handlers } from '../module.ts';
import { team } from '../people.ts';
import { petOf } from '../pets.ts';
import { ties } from './friends.ts';
import { setting } from './idle.ts';

/** The pet that he lends his friends, or else his strongest. */
const lentBy = (who: Character): Pet | undefined => petOf(who, ties(who).lent) ?? team(who).sort((a, b) => getIPetFightPower(b) - getIPetFightPower(a))[0];

/** A friend's pet for one fight against a boss of the main line; a code when there is none to be had. Each friend helps once a day. */
export function borrowPet(me: Character, friend: string): Pet | number {
  const mine = ties(me), who = me.world.character(friend), pet = who && mine.friends.includes(friend) && lentBy(who), used = mine.usedInMain ?? 0;
  if (!pet) return ErrorCode.Err_Param;
  if (mine.usedToday.includes(pet.Guid) || used >= setting('helpPetInMainBattleCount')) return ErrorCode.Err_Max_Time;
  mine.usedToday.push(pet.Guid);
  mine.usedInMain = used + 1;
  return pet;
}

export const handlers: Handlers = {
  C2S_GetHelpPet(me) {
    const { friends: ids, lent, usedToday, usedInMain = 0 } = ties(me);
    const HelpPetList = ids.flatMap((id) => {
      const friend = me.world.character(id), pet = friend && lentBy(friend);
      return pet ? { PlayerId: id, HelpPet: pet } : [];
    });
    return { HelpPetList, MyHelpPetGuid: petOf(me, lent)?.Guid, TodayUseHelpPetIdList: usedToday, UseFriendByMainBattleCount: usedInMain };
  },
  C2S_SetHelpPet(me, { PetGuid }) {
    if (!petOf(me, PetGuid)) return ErrorCode.Err_Param;
    ties(me).lent = PetGuid;
  },
};
