import type { BattleInitTeam, Pet } from '@proto';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { pay, type Stack } from '../../character/bag.ts';
import { createOwnTeam } from '../../battle/teams.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { getMainTeam } from '../../character/team.ts';
import { petOf } from '../../character/pets.ts';
import { getSocialState } from './friends.ts';
import { countHelp, getHelpRecord } from './help-rewards.ts';

/** Modes in which friends' pets can help. Value: name of the setting that limits how often a day. */
const LIMIT_SETTINGS = { main: 'helpPetInMainBattleCount', tower: 'helpPetInSkyTowerCount', expedition: 'helpPetInExpeditionCount' } as const;
type Mode = keyof typeof LIMIT_SETTINGS;

/** Friends' `pets` that have helped today, and how many `times` this happened in each mode. */
const getDailyHelpers = (me: Character) => me.getSaved('helpers', () => ({ pets: [] as string[], times: {} as Partial<Record<Mode, number>> }));
export const newDay = (me: Character): void => void Object.assign(getDailyHelpers(me), { pets: [], times: {} });

/** The pet that a character lends to friends. Default: the strongest of the team. */
const getLentPet = (who: Character): Pet | undefined => petOf(who, getSocialState(who).lent) ?? getMainTeam(who).sort((a, b) => getIPetFightPower(b) - getIPetFightPower(a))[0];

interface FightOptions {
  mode: Mode;
  /** Default: the main-line team. */
  pets?: readonly Pet[];
  /** Id of the friend whose pet helps. Each pet can help once a day. */
  friend?: string;
  cost?: readonly Stack[];
}

/** Pays for a fight and returns the player's team, with the friend's pet if there is one. If it returns an error code, nothing was used up. */
export function prepareFight(me: Character, { mode, pets, friend, cost = [] }: FightOptions): BattleInitTeam | number {
  const own = createOwnTeam(me, pets), used = getDailyHelpers(me), who = friend ? me.world.character(friend) : null, helper = who && getSocialState(me).friends.includes(who.id) ? getLentPet(who) : null;
  if (friend && !helper) return ErrorCode.Err_Param;
  if (helper && (used.pets.includes(helper.Guid) || (used.times[mode] ?? 0) >= ConfigHelper.getGlobalConfigNum(LIMIT_SETTINGS[mode]))) return ErrorCode.Err_Max_Time;
  const paid = pay(me, cost);
  if (paid !== ErrorCode.Sucess) return paid;
  if (!who || !helper) return own;
  used.pets.push(helper.Guid);
  used.times[mode] = (used.times[mode] ?? 0) + 1;
  own.PetList.push(...createOwnTeam(who, [helper]).PetList);
  countHelp(who);
  return own;
}

export const handlers: Handlers = {
  C2S_GetHelpPet(me) {
    const { friends: ids, lent } = getSocialState(me), { pets, times } = getDailyHelpers(me);
    const HelpPetList = ids.flatMap((id) => {
      const friend = me.world.character(id), pet = friend && getLentPet(friend);
      return pet ? { PlayerId: id, HelpPet: pet } : [];
    });
    return {
      ...getHelpRecord(me), HelpPetList, MyHelpPetGuid: petOf(me, lent)?.Guid, TodayUseHelpPetIdList: pets,
      UseFriendByMainBattleCount: times.main, UseFriendBySkyTowerCount: times.tower, UseFriendByExpeditionCount: times.expedition,
    };
  },
  C2S_SetHelpPet(me, { PetGuid }) {
    if (!petOf(me, PetGuid)) return ErrorCode.Err_Param;
    getSocialState(me).lent = PetGuid;
  },
};
