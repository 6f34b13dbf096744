/*
 * Counts requests towards tasks, resets daily and weekly tasks, and pays for finished tasks and
 * for milestones. All of it works on the character's task record: a claim adds to `claimed`, and
 * milestones are measured by counting that list by type, so a reset of the tasks also takes the
 * milestones back to zero. Changes reach the client through `sendTasks` and `sendBoxes`.
 */
import { S2C_AchievementNumRewardStatus } from '@proto';
import { GetAchievementTotalRewardsTable, GetTaskTable, TaskType } from '@/config/index.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { TaskStatus } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { progressGetters, count, DAILY_TASK_TYPES, getTaskRecord, hasTask, taskState, sendTasks, sentProgress } from '../../character/tasks.ts';
import type { Handlers, RequestName } from '../../module.ts';

/** Task types with extra rewards for the number of claimed tasks. */
const BOX_TASK_TYPES = [...DAILY_TASK_TYPES, TaskType.周常, TaskType.成就];

/** Requests that count 1 towards a task condition each time. */
const conditionByRequest: { [N in RequestName]?: TaskConditionType } = {
  C2S_GetMainBoxReward: TaskConditionType.领取挂机宝箱x次,
  C2S_PetStarUp: TaskConditionType.精灵升星x次,
  C2S_PetEvolution: TaskConditionType.精灵进化x次,
  C2S_Awake: TaskConditionType.精灵觉醒x次,
  C2S_PetStriveAllot: TaskConditionType.精灵努力值提升x次,
  C2S_PetIndividualUpdate: TaskConditionType.精灵个体值洗练x次,
  C2S_PetCharacterUpdate: TaskConditionType.性格洗练x场,
  C2S_PetMixGrowth: TaskConditionType.精灵资质融合x次,
  C2S_PetSkillLearn: TaskConditionType.学习x次技能,
  C2S_UpgradeEquip: TaskConditionType.精灵装备升级x次,
};

export function afterRequest(me: Character, name: RequestName, request: { Preview?: number }): void {
  // A preview counts towards nothing, but the comparison below still runs for it.
  const kind = request.Preview ? undefined : conditionByRequest[name];
  if (kind) count(me, kind);
  // Any request may have changed what these conditions measure, such as the player's level, so all of them are compared with what was last sent.
  const known = sentProgress.get(me), rows = GetTaskTable().all().filter((row) => progressGetters[row.Completeid] && hasTask(me, row));
  // If nothing was sent to this player yet, `known` is undefined and each of the rows counts as
  // changed.
  const news = rows.filter((row) => taskState(me, row).Param[0] !== known?.get(row.Id));
  if (news.length) sendTasks(me, news);
}

export function load(me: Character): void {
  sendTasks(me, GetTaskTable().all());
  sendBoxes(me);
}
function sendBoxes(me: Character): void {
  const { boxes = {} } = getTaskRecord(me);
  // A type without claimed milestones is sent with an empty list instead of being left out, which
  // is how the client learns of a reset.
  me.push(S2C_AchievementNumRewardStatus.create({ TaskInfoList: BOX_TASK_TYPES.map((type) => ({ TaskType: type, StatusList: (boxes[type] ?? []).map((Num) => ({ Num, IsGet: 1 })) })) }));
}

/**
 * Weekly tasks are reset when the stored week differs from the world's, not on a certain weekday.
 * A player with week 7 stored who gets here late in week 8 still has them reset.
 */
export function newDay(me: Character): void {
  const mine = getTaskRecord(me), { week } = me.world, types = mine.week === week ? DAILY_TASK_TYPES : [...DAILY_TASK_TYPES, TaskType.周常];
  const rows = types.flatMap((type) => GetTaskTable().Get_type(type) ?? []), over = new Set(rows.map((row) => row.Id));
  // Progress and claims are stored by task id, milestones by type. All three have to go together:
  // an old claim left behind would still count towards the next milestone.
  for (const id of over) delete mine.progress[id];
  for (const type of types) delete mine.boxes?.[type];
  mine.claimed = mine.claimed.filter((id) => !over.has(id));
  // Stored before the early return below; otherwise the weekly tasks would be reset again on the
  // next day.
  mine.week = week;
  // If nothing was sent to this player yet, `load` will send everything.
  if (!sentProgress.has(me)) return;
  sendTasks(me, rows);
  sendBoxes(me);
}

export const handlers: Handlers = {
  // Ids that are not in the table are dropped, so the answer can be shorter than the request.
  C2S_TaskStatus: (me, { TaskIdList }) => ({ TaskInfoList: TaskIdList.flatMap((id) => GetTaskTable().Get(id) ?? []).map((row) => taskState(me, row)) }),
  C2S_TaskReward(me, { Id }) {
    const row = GetTaskTable().Get(Id);
    // The rewards of carnival tasks are claimed in the carnival activity.
    if (!row || row.Type === TaskType.嘉年华 || !hasTask(me, row) || taskState(me, row).Status !== TaskStatus.完成未领奖) return ErrorCode.Err_NoComplete;
    // The claim is recorded before `sendTasks` runs, so that the state sent is that of a claimed
    // task.
    getTaskRecord(me).claimed.push(Id);
    const AwardList = give(me, row.Finishreward.map((item, i): Stack => [item, row.Finishrewnum[i] ?? 0]));
    sendTasks(me, row.Type === TaskType.训练师 ? GetTaskTable().Get_type(row.Type)! : [row]);
    return { AwardList };
  },
  C2S_AchievementNumReward_Get(me, { TaskType: type, Num }) {
    const row = GetAchievementTotalRewardsTable().Get_taskType_achieveAmount(type, Num)?.[0], mine = getTaskRecord(me);
    // With `Num` 2 and one claimed task of this type, 1 < 2 refuses the request. Claims of other
    // types don't help.
    const claimedCount = mine.claimed.filter((id) => GetTaskTable().Get(id)?.Type === type).length;
    if (!row || claimedCount < row.AchieveAmount) return ErrorCode.Err_NoComplete;
    // The list is created only after the checks above, and `push` below changes the stored list
    // itself, which `sendBoxes` then reads.
    const boxes = ((mine.boxes ??= {})[type] ??= []);
    if (boxes.includes(Num)) return ErrorCode.Err_Max_Time;
    boxes.push(Num);
    sendBoxes(me);
    return { AwardList: give(me, row.ItemID.map((item, i): Stack => [item, row.ItemCount[i] ?? 0])) };
  },
};
