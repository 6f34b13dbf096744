/*
 * Lets the player draw tasks with books, send pets on them and collect the reward when the time is
 * over. There is no timer: whether a task is waiting, running or over follows from its `StartTime`
 * and the world's clock whenever a request comes in. Speeding up, by payment or by ad, just moves
 * the start into the past, so claiming works the same way in both cases. The saved task list is
 * also what marks pets as busy, so removing a task frees them.
 */
import { type CompleteTreasureHuntCondition, type Pet, TreasureHunt } from '@proto';
import { AdType, GetTreasureConfigTable, GetTreasureTasksTable } from '@/config/index.ts';
import { getFreeSpeedUpInfo, getSpeedUpCostByStar } from '@/config/queries/costs.ts';
import { meetsCondition, getBackdatedStart, TreasureConditionType } from '@/config/queries/modes/hunt.ts';
import { creatRewardItem } from '@/config/queries/items.ts';
import { getTreasureInfo } from '@/config/queries/modes/modes.ts';
import { getPetTypeId } from '@/config/queries/pets/pets.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ItemId, PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, pay } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { petOf } from '../../character/pets.ts';
import { isOpen, getPrivilege } from '../../character/progress.ts';
import { getNextRefillTime, registerRefill } from '../../character/refills.ts';
import { adRewards } from '../activity/ads.ts';
import { setNumber } from '../../character/variables.ts';
import { count } from '../../character/tasks.ts';

/** Tasks with at least this many stars are rare. */
const MIN_RARE_STARS = 4;
/** A condition asks for slightly more than the player's pets offer with a probability of 1 in `HARD_CONDITION_ODDS`. */
const HARD_CONDITION_ODDS = 8;
/** In the review edition, the player can finish one task a day for free if it has at most this many stars. The server reads only the main edition's tables. */
const REVIEW_MAX_FREE_STARS = 4;

const getHuntSetting = (key: string) => GetTreasureConfigTable().Get_key(key)?.[0]?.Value ?? 0;
registerRefill(ItemId.普通任务书, { getInterval: () => getHuntSetting('refreshTime'), getLimit: () => getHuntSetting('dailyTasks') });
registerRefill(ItemId.稀有任务书, { getInterval: () => getHuntSetting('rareRefreshTime'), getLimit: () => getHuntSetting('rareTasks') });

/**
 * `last` is the number given to the newest task. It keeps counting after tasks are removed, so
 * their numbers aren't used again.
 */
const getHuntState = (me: Character) => me.getSaved('hunt', () => ({ tasks: [] as TreasureHunt[], last: 0 }));
const taskOf = (me: Character, guid: number) => getHuntState(me).tasks.find(({ TreasureGuid }) => TreasureGuid === guid);
/**
 * Started at 1000 with a `TaskTime` of 600, a task has 400 seconds left at 1200. Zero or less
 * means it is over.
 */
const getSecondsLeft = (me: Character, task: TreasureHunt) => task.StartTime + (getTreasureInfo(task.TreasureCfgId)?.TaskTime ?? 0) - me.world.second;
const isInProgress = (me: Character, task: TreasureHunt) => task.StartTime > 0 && getSecondsLeft(me, task) > 0;

/** Guids of all pets that are on a task. They stay there until the player claims the reward or cancels the task. */
export const getHuntingPetGuids = (me: Character): string[] => getHuntState(me).tasks.flatMap(({ PetList }) => PetList);

/** Draws the conditions of a task. Each is based on a different pet of the player, who can therefore usually meet all of them. */
function drawConditions(me: Character, needed: number): CompleteTreasureHuntCondition[] {
  // Both lists are copies that shrink with every draw, so no kind of condition comes twice. With
  // fewer pets than conditions, the first pet stands in.
  const { world } = me, pets = [...me.state.pets], kinds = Object.values(TreasureConditionType) as number[];
  return Array.from({ length: world.randomBetween(1, Math.min(needed, kinds.length - 1)) }, () => {
    const pet = pets.splice(world.randomBetween(0, Math.max(0, pets.length - 1)), 1)[0] ?? me.state.pets[0]!;
    const ConditionType = kinds.splice(world.randomBetween(0, kinds.length - 1), 1)[0]!;
    return { ConditionType, ConditionValue: getConditionValue(me, pet, ConditionType) };
  });
}
function getConditionValue({ world }: Character, { ConfigId, Level, Star, Rarity }: Pet, kind: number): number {
  const extra = world.randomBetween(1, HARD_CONDITION_ODDS) === 1 ? 1 : 0;
  // Rounds down to a multiple of 5. Level 43 gives 34.4 and so 30, or 51.6 and so 50 for a hard
  // condition. Level 5 would normally give 0, which is raised to 1.
  if (kind === TreasureConditionType.等级) return Math.max(1, Math.floor((Level * (extra ? 1.2 : 0.8)) / 5) * 5);
  if (kind === TreasureConditionType.星级) return Math.max(1, Star + extra);
  if (kind === TreasureConditionType.稀有度) return Rarity;
  return world.pick(getPetTypeId(ConfigId) ?? [1]);
}

function drawTask(me: Character, rare: boolean): TreasureHunt {
  // The comparison with `MIN_RARE_STARS` is evaluated first and its result compared with `rare`,
  // so 3 stars match an ordinary book and 4 a rare one.
  const { world } = me, mine = getHuntState(me), rows = GetTreasureTasksTable().all().filter(({ TaskStar }) => TaskStar >= MIN_RARE_STARS === rare);
  // If `RandomItemCount` holds a single number, that is the exact amount.
  const row = world.draw(rows, ({ Prob }) => Prob)!, [least = 1, most = least] = row.RandomItemCount;
  return TreasureHunt.create({
    TreasureGuid: ++mine.last, TreasureCfgId: row.Id, TaskCondition: drawConditions(me, row.NeedPetNum), Reward: creatRewardItem(row.RewardItemID, world.randomBetween(least, most)),
  });
}
function finishTask(me: Character, task: TreasureHunt): void {
  task.StartTime = getBackdatedStart(task.TreasureCfgId, me.world.second);
}
function removeTask(me: Character, task: TreasureHunt): void {
  // Puts a new array in place of the old one, so a list fetched before this call still contains
  // the task.
  getHuntState(me).tasks = getHuntState(me).tasks.filter((one) => one !== task);
}

adRewards.set(AdType.寻宝队立即完, (me, guid) => {
  const task = taskOf(me, guid);
  if (!task || !isInProgress(me, task)) return ErrorCode.Err_Param;
  finishTask(me, task);
  return [];
});

export function newDay(me: Character): void {
  if (me.state.numbers[PlayerVariableId.寻宝队免费次数]) setNumber(me, PlayerVariableId.寻宝队免费次数, 0);
}

export const handlers: Handlers = {
  C2S_GetTreasureHunt: (me) => ({
    TaskList: getHuntState(me).tasks, NormalBookNextUpdateTime: getNextRefillTime(me, ItemId.普通任务书), RareBookNextUpdateTime: getNextRefillTime(me, ItemId.稀有任务书),
  }),
  C2S_MakeTreasureHuntItem(me, { ItemId: book, ItemNum }) {
    const isRare = book === ItemId.稀有任务书;
    if (!isOpen(me, 'btn_search') || ItemNum !== 1 || !(isRare || book === ItemId.普通任务书)) return ErrorCode.Err_Param;
    // Checked before payment, so a full list doesn't cost a book.
    if (getHuntState(me).tasks.length >= getHuntSetting('taskMax')) return ErrorCode.Err_Hunt_Full;
    const paid = pay(me, [[book, 1]]);
    if (paid !== ErrorCode.Sucess) return paid;
    const task = drawTask(me, isRare);
    getHuntState(me).tasks.push(task);
    return { TaskList: [task] };
  },
  C2S_StartTreasureHuntTask(me, { TreasureGuid, PetList }) {
    // Repeated, busy and unknown pets drop out here, which makes the party shorter than `PetList`
    // and fails the check below.
    const task = taskOf(me, TreasureGuid), busy = getHuntingPetGuids(me), party = [...new Set(PetList)].flatMap((guid) => (busy.includes(guid) ? [] : petOf(me, guid) ?? []));
    if (!task || task.StartTime || party.length !== PetList.length) return ErrorCode.Err_Param;
    // The number of pets must match exactly. One pet may meet several conditions.
    const isComplete = party.length === getTreasureInfo(task.TreasureCfgId)?.NeedPetNum && task.TaskCondition.every((condition) => party.some((pet) => meetsCondition(pet, condition)));
    if (!isComplete) return ErrorCode.Err_Hunt_Party;
    Object.assign(task, { StartTime: me.world.second, PetList: party.map(({ Guid }) => Guid) });
    count(me, TaskConditionType.寻宝队派遣x次);
  },
  C2S_AccelerateCompleteTreasureHunt(me, { TreasureGuid }) {
    const task = taskOf(me, TreasureGuid);
    if (!task || !isInProgress(me, task)) return ErrorCode.Err_Param;
    const { TaskStar } = getTreasureInfo(task.TreasureCfgId)!, used = me.state.numbers[PlayerVariableId.寻宝队免费次数] ?? 0;
    const freeTimes = me.world.state.review ? Number(TaskStar <= REVIEW_MAX_FREE_STARS) : (getFreeSpeedUpInfo(TaskStar)?.FreeTimesPerDay ?? 0);
    // Free speed-ups are counted per player and day, not per task. With one free time for these
    // stars and a privilege of 1, the first two are free and the third is paid.
    if (used < freeTimes + getPrivilege(me, 'TolvetExpedition')) setNumber(me, PlayerVariableId.寻宝队免费次数, used + 1);
    else {
      // Without a price in the tables the request fails instead of finishing the task for free.
      const cost = getSpeedUpCostByStar(TaskStar), paid = cost ? pay(me, [[cost.id, cost.num]]) : ErrorCode.Err_Config;
      if (paid !== ErrorCode.Sucess) return paid;
    }
    finishTask(me, task);
  },
  C2S_GetTreasureHuntReward(me, { TreasureGuid }) {
    const task = taskOf(me, TreasureGuid);
    if (!task?.StartTime || isInProgress(me, task)) return ErrorCode.Err_NoComplete;
    // Frees the pets and makes a second claim fail, because the task is no longer found.
    removeTask(me, task);
    count(me, TaskConditionType.完成x次寻宝队任务);
    return { Reward: give(me, [[task.Reward!.ItemId, task.Reward!.ItemNum]]) };
  },
  C2S_CancelTreasureHunt(me, { TreasureGuid }) {
    // Works at any stage of the task, and gives back neither the book nor a reward.
    const task = taskOf(me, TreasureGuid);
    if (!task) return ErrorCode.Err_Param;
    removeTask(me, task);
  },
};
