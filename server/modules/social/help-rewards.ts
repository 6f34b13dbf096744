import { type S2C_GetHelpPet, S2C_NotifyUpdateHelpPet } from '@proto';
import { GetAssistKivaronRewardsTable } from '@/config/index.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { toBitmask } from '../../bitmask.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { petOf } from '../../character/pets.ts';
import type { World } from '../../world.ts';
import { getSocialState } from './friends.ts';

const BOT_HELP_INTERVAL_MS = 180_000;
const getDailyHelp = (me: Character) => me.getSavedToday('lender', () => ({ uses: 0, claimed: [] as number[] }));
const rewards = () => GetAssistKivaronRewardsTable().all();

type HelpRecord = Required<Pick<S2C_GetHelpPet, 'FriendUseCount' | 'RewardProgress' | 'CanGetReward'>>;
/** How often friends fought beside the player's lent pet today, and which rewards that has earned. */
export function getHelpRecord(me: Character): HelpRecord {
  const { uses, claimed } = getDailyHelp(me), earned = rewards().flatMap(({ Count }, i) => (uses >= Count ? i : []));
  return { FriendUseCount: uses, RewardProgress: toBitmask(earned), CanGetReward: toBitmask(earned.filter((i) => !claimed.includes(i))) };
}

/** Counts a fight with the lender's pet. Doesn't count if the lender hasn't chosen a pet to lend. */
export function countHelp(lender: Character): void {
  if (!petOf(lender, getSocialState(lender).lent)) return;
  getDailyHelp(lender).uses++;
  lender.push(S2C_NotifyUpdateHelpPet.create(getHelpRecord(lender)));
}

/** Friends who are bots use the lent pet from time to time. */
export function start(world: World): void {
  world.every(BOT_HELP_INTERVAL_MS, () => {
    for (const me of world.online.values()) if (getSocialState(me).friends.some((id) => !world.character(id)?.isPlayer)) countHelp(me);
  });
}

export const handlers: Handlers = {
  C2S_GetHelpPetTimesReward(me, { RewardIndex }) {
    const row = rewards()[RewardIndex], { uses, claimed } = getDailyHelp(me);
    if (!row || uses < row.Count) return ErrorCode.Err_NoComplete;
    if (claimed.includes(RewardIndex)) return ErrorCode.Err_Max_Time;
    claimed.push(RewardIndex);
    const RewardList = give(me, row.RewardItemID.map((id, i): Stack => [id, row.RewardItemCount[i] ?? 0]));
    return { CanGetReward: getHelpRecord(me).CanGetReward, RewardList };
  },
};
