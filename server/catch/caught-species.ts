import { GetCatchMapTable, GetNormalPetGroupTable } from '@/config/index.ts';
import { TaskStatus } from '@/data/enums.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import type { Character } from '../character/character.ts';
import { setPair } from '../character/variables.ts';

/** The ball with which the player last caught a species. Keys: map, species. */
export const getCaughtSpecies = (me: Character) => me.getSaved('caught', (): Record<number, Record<number, number>> => ({}));

/** Player variable with the state of the reward for catching all species of a map. Key: map. Value: a `TaskStatus`. */
export const CATCH_REWARD_VARIABLE = PlayerVariableId.捕捉收集奖励领取状态;
const speciesOf = (map: number): number[] => (GetNormalPetGroupTable().Get_group(GetCatchMapTable().Get(map)?.Group) ?? []).map((row) => row.Monsterid);

export function recordCatch(me: Character, map: number, species: number, ball: number): void {
  const here = (getCaughtSpecies(me)[map] ??= {});
  here[species] = ball;
  if (!me.state.pairs[CATCH_REWARD_VARIABLE]?.[map] && speciesOf(map).every((id) => here[id])) setPair(me, CATCH_REWARD_VARIABLE, map, TaskStatus.完成未领奖);
}
