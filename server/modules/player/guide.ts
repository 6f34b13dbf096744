import { type Pet, type RewardItem, RewardItem as Reward } from '@proto';
import { PetPropertyIndex } from '@/config/enums.ts';
import { GetBtnlimitTable, GetGuidetypeTable, GetNewguideTable } from '@/config/index.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { addPet, newPet, refreshStats, rowOf, setRow } from '../../character/pets.ts';
import { meets } from '../../character/progress.ts';
import { pushRecord } from './player.ts';
import { setList } from '../../character/variables.ts';

/** Before the player's variables go out. */
export const order = -20;

const CHOICE = 1001002;
const STARTERS = [101001, 101005, 101010];
const [, USUAL] = STARTERS;
/** Of 31: chance must not cost a newcomer his first boss. */
const FAIR_GIFT = 26;

const done = (me: Character): number[] => me.state.lists[PlayerVariableId.引导id] ?? [];

export const handlers: Handlers = {
  C2S_CompleteGuide(me, { GuideId, Param }) {
    const steps = GetNewguideTable().Get_guideid(GuideId), limit = GetBtnlimitTable().Get_guideid(GuideId)?.[0];
    if (!steps?.length || (limit && !meets(me, limit))) return ErrorCode.Err_Param;
    const isNew = !done(me).includes(GuideId);
    if (isNew) setList(me, PlayerVariableId.引导id, [...done(me), GuideId]);
    if (GuideId === CHOICE) return { RewardList: rewardOf([[(firstPet(me) ?? meetStarter(me, Number(Param))).ConfigId, 1]]) };
    const won = steps.flatMap(({ RewardsId, RewardsNum }) => RewardsId.map((id, i): Stack => [id, RewardsNum[i] ?? 0]));
    return { RewardList: isNew ? give(me, won) : rewardOf(won) };
  },
};
const rewardOf = (stacks: readonly Stack[]): RewardItem[] => stacks.map(([ItemId, ItemNum]) => Reward.create({ ItemId, ItemNum }));
const firstPet = (me: Character): Pet | undefined => me.state.pets.find(({ IsBorn }) => IsBorn);

/** The companion of the first day, who fights at once. */
function meetStarter(me: Character, chosen: number): Pet {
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

/** Characters of the time before there were guides have found their way alone. */
export function load(me: Character): void {
  if (done(me).length || !me.state.pets.length) return;
  me.state.lists[PlayerVariableId.引导id] = GetGuidetypeTable().all().filter(({ Greenhand }) => Greenhand).map(({ Guideid }) => Guideid);
}

export const commands: Commands = { skipGuide: skipGuides };
