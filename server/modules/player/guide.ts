/*
 * Records which guides a character has finished and hands out their rewards. The list of finished
 * guides decides whether a reward is really given or only shown again. One guide is special: it
 * gives the character's starter pet instead of items.
 */
import { RewardItem } from '@proto';
import { GetBtnlimitTable, GetGuidetypeTable, GetNewguideTable } from '@/config/index.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { meetsUnlockLimit } from '../../character/progress.ts';
import { findStarter, giveStarter, skipGuides } from '../../character/starter.ts';
import { setList } from '../../character/variables.ts';
import type { Commands, Handlers } from '../../module.ts';

/** Runs before the player's variables are sent. */
export const callOrder = -20;

/**
 * Finishing this guide brings the starter pet.
 */
const STARTER_GUIDE = 1001002;

const getFinishedGuides = (me: Character): number[] => me.state.lists[PlayerVariableId.引导id] ?? [];

export const handlers: Handlers = {
  C2S_CompleteGuide(me, { GuideId, Param }) {
    const steps = GetNewguideTable().Get_guideid(GuideId), limit = GetBtnlimitTable().Get_guideid(GuideId)?.[0];
    if (!steps?.length || (limit && !meetsUnlockLimit(me, limit))) return ErrorCode.Err_Param;
    // Must be read before the list is extended, or no guide would count as new.
    const isNew = !getFinishedGuides(me).includes(GuideId);
    if (isNew) setList(me, PlayerVariableId.引导id, [...getFinishedGuides(me), GuideId]);
    // An existing starter is reused, so repeating the request can't bring a second pet; Param
    // matters only the first time.
    if (GuideId === STARTER_GUIDE) return { RewardList: toRewardItems([[(findStarter(me) ?? giveStarter(me, Number(Param))).ConfigId, 1]]) };
    // Pairs ids and numbers by position; an id without a number gets 0.
    const won = steps.flatMap(({ RewardsId, RewardsNum }) => RewardsId.map((id, i): Stack => [id, RewardsNum[i] ?? 0]));
    // A repeated request gets the same list in the response, but nothing goes into the bag.
    return { RewardList: isNew ? give(me, won) : toRewardItems(won) };
  },
};
const toRewardItems = (stacks: readonly Stack[]): RewardItem[] => stacks.map(([ItemId, ItemNum]) => RewardItem.create({ ItemId, ItemNum }));

/** Marks the beginners' guides as done for characters that are older than the guides. */
export function load(me: Character): void {
  // Skips characters with any finished guide, and those without pets, who still have the
  // beginners' guides ahead of them.
  if (getFinishedGuides(me).length || !me.state.pets.length) return;
  me.state.lists[PlayerVariableId.引导id] = GetGuidetypeTable().all().filter(({ Greenhand }) => Greenhand).map(({ Guideid }) => Guideid);
}

export const commands: Commands = { skipGuide: skipGuides };
