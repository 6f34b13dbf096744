/*
 * Lets players fight or sweep dungeon stages. Both requests first ask `findEnterableStage`, and
 * both end in `clearStage`, which hands out the rewards and counts the visit. A fight gets there
 * only if it is won and a visit is still left; a sweep needs an earlier win. Visits are counted
 * for each kind of stage and reset by `newDay`, while the list of cleared stages is kept.
 */
import { GetLumboTreasureTable, GetMainMonstersTable, type LumboTreasureConfig } from '@/config/index.ts';
import { arr2Cost, type CostEntry } from '@/config/queries/costs.ts';
import { STAGE_VISIT_PRIVILEGES, getStageCode, getStageLimitName } from '@/config/queries/modes/dungeon.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { BattleType } from '@/data/enums.ts';
import { AdventureStageType } from '@/framework/constants.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, toStacks } from '../../character/bag.ts';
import { createOwnTeam } from '../../battle/teams.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { createMonsterTeam } from '../../battle/monsters.ts';
import { isOpen, getPrivilege } from '../../character/progress.ts';
import { startBattle } from '../../battle/running-battles.ts';
import { setList, setPair } from '../../character/variables.ts';
import { count } from '../../character/tasks.ts';
import { readTeam } from '../../character/team.ts';

const VISITS_VARIABLE = PlayerVariableId.露波的宝藏, CLEARED_VARIABLE = PlayerVariableId.露波的宝藏首通数据;

export function newDay(me: Character): void {
  for (const kind of Object.keys(STAGE_VISIT_PRIVILEGES)) setPair(me, VISITS_VARIABLE, Number(kind), 0);
}
/** Runs before the player's variables are sent. */
export const callOrder = -20;
export function load(me: Character): void {
  // Fills in the zeros only for a player who has no visit counts yet. Loading again later in the
  // day must not give used visits back.
  if (!me.state.pairs[VISITS_VARIABLE]) newDay(me);
}

const codeOf = ({ StageType, StageLevel }: LumboTreasureConfig): number => getStageCode(StageType, StageLevel);
const isCleared = (me: Character, stage: LumboTreasureConfig): boolean => !!me.state.lists[CLEARED_VARIABLE]?.includes(codeOf(stage));

/** Returns the stage if the player may enter it today, otherwise an error code. */
function findEnterableStage(me: Character, kind: number, level: number): LumboTreasureConfig | number {
  const stage = GetLumboTreasureTable().Get_stageType_stageLevel(kind, level)?.[0];
  // An unknown stage is a parameter error, while a known but locked one is reported as not open.
  if (!stage || !isOpen(me, getStageLimitName(kind, level))) return stage ? ErrorCode.Err_Nor_Open : ErrorCode.Err_Param;
  // All levels of a kind share one count. With a privilege of 2, the stage can be entered at
  // counts 0 and 1 and is refused at 2.
  return (me.state.pairs[VISITS_VARIABLE]?.[kind] ?? 0) < getPrivilege(me, STAGE_VISIT_PRIVILEGES[kind]!) ? stage : ErrorCode.Err_Max_Time;
}

/** Gives the rewards of a stage and uses up one of the day's visits. */
function clearStage(me: Character, stage: LumboTreasureConfig) {
  const { StageType: kind, PassReward, PassRewardNum, PassRewardFloat: [float = 0], FirstPassReward, FirstPassRewardNum } = stage;
  // `float` is a deviation in percent. For 50 items and a `float` of 10, a draw of 94 gives 47.
  // The minimum of 1 keeps small amounts from being rounded away: 1 item at a draw of 40 would
  // otherwise become 0.
  const won: CostEntry[] = (arr2Cost(PassReward, PassRewardNum) ?? []).map(({ id, num }) => ({ id, num: Math.max(1, Math.round((num * me.world.randomBetween(100 - float, 100 + float)) / 100)) }));
  // The rewards of a first win are added without random variation. The stage is put on the cleared
  // list in the same step, so they are given once.
  if (!isCleared(me, stage)) {
    won.push(...(arr2Cost(FirstPassReward, FirstPassRewardNum) ?? []));
    setList(me, CLEARED_VARIABLE, [...(me.state.lists[CLEARED_VARIABLE] ?? []), codeOf(stage)]);
  }
  // Counts the visit here rather than when a fight starts, so a lost fight costs nothing.
  setPair(me, VISITS_VARIABLE, kind, (me.state.pairs[VISITS_VARIABLE]?.[kind] ?? 0) + 1);
  count(me, TaskConditionType.露波宝藏);
  if (kind === AdventureStageType.星星副本) count(me, TaskConditionType.星星副本);
  return give(me, toStacks(won));
}

export const handlers: Handlers = {
  C2S_ChallengeLuBo(me, { LuBoType, Stage, PetLst }) {
    const stage = findEnterableStage(me, LuBoType, Stage), pets = readTeam(me, PetLst);
    if (typeof stage === 'number') return stage;
    if (!pets) return ErrorCode.Err_Param;
    const guards = createMonsterTeam(me.world, `lubo${codeOf(stage)}`, stage.StageName, GetMainMonstersTable().Get_monsterGroupID(stage.MonsterIDGroup) ?? []);
    // The day's visits may have been used up during the fight.
    const isLeft = () => typeof findEnterableStage(me, LuBoType, Stage) !== 'number';
    // The callback runs when the fight ends and returns its rewards. It checks the visits again
    // because several fights or sweeps may have started from the same count; a defeat or a used-up
    // day brings an empty list.
    return { TeamList: startBattle(me, guards, (won) => (won && isLeft() ? clearStage(me, stage) : []), { type: BattleType.露波的宝藏, own: createOwnTeam(me, pets) }) };
  },
  C2S_CleanLuBo(me, { LuBoType, Stage }) {
    const stage = findEnterableStage(me, LuBoType, Stage);
    if (typeof stage === 'number') return stage;
    // Sweeping needs an earlier win, so it can't bring the first-win rewards.
    return isCleared(me, stage) ? { RewardList: clearStage(me, stage) } : ErrorCode.Err_NoComplete;
  },
};
