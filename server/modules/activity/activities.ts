import { BackActCommItem, type Init, type RewardItem, type S2C_BackActCommGetInfo, S2C_BackActCommStatus, S2C_BackActCommStatusList, S2C_RedPoint, S2C_RedPoint_List } from '@proto';
import { type Activity_giftConfig, type Activity_nameConfig, GetActivity_giftTable, GetActivity_nameTable } from '@/config/index.ts';
import { getActivity } from '@/config/queries/activities.ts';
import { creatRewardItem } from '@/config/queries/items.ts';
import { ActBackType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import type { World } from '../../world.ts';
import { isActivityRunning, type ActivityRecord, getActivityRecord, roundOf } from '../../activity-rounds.ts';

/** Runs after the other modules, because gifts depend on what those have counted or reset. */
export const callOrder = 10;

/** Red points that the server has switched for this character. */
const getRedPoints = (me: Character) => me.getSaved('redPoints', (): Record<number, S2C_RedPoint> => ({}));

function setRedPoint(me: Character, Index: number, Value: number): void {
  const point = S2C_RedPoint.create({ Index, Value, Time: me.world.second });
  getRedPoints(me)[Index] = point;
  me.push(point);
}
export const isRedPointOn = (me: Character, index: number): boolean => !!getRedPoints(me)[index]?.Value;

/** Key: activity type. Start and end of activities that run at the same time for all players. Call `sendActivityTime` when they change. */
export const timeGetters: Record<number, (world: World) => { StartTime: number; EndTime: number }> = {};
export function sendActivityTime(world: World, type: number): void {
  const row = getActivity(type);
  if (row) for (const me of world.allCharacters) me.push(stateOf(me, row));
}

/** Key: activity type. Builds the details that the client shows. */
export const details = new Map<number, (me: Character) => Init<S2C_BackActCommGetInfo>>();
/** Key: activity type. Gives the player the gift `idx`, or returns an error code. `ad`: whether they have watched an ad for it. */
export const claimHandlers = new Map<number, (me: Character, idx: number, ad: boolean) => RewardItem[] | number>();
/** Key: activity type. Number of gifts that the player can claim now; the red point is on while there are any. */
export const claimableCounters = new Map<number, (me: Character) => number>();
/** Key: activity type. Whether the activity has ended early for this player. */
const endChecks = new Map<number, (me: Character) => boolean>();

// --- activities that are a list of gifts ------------------------------------------------------------------------------

export type Gift = Pick<Activity_giftConfig, 'Idx' | 'Condition' | 'Param1' | 'Wares_id' | 'Item' | 'Num'>;
interface GiftRules {
  /** Default: the rows of the gift table for this type. */
  gifts?(me: Character): readonly Gift[];
  /** How far the player has come towards a gift. */
  progress(me: Character, gift: Gift, book: ActivityRecord): number;
  /** Default: a gift is ready when its progress has reached its `Condition`. */
  isReady?(me: Character, gift: Gift, book: ActivityRecord): boolean;
  param?(me: Character, book: ActivityRecord): string;
  /** Whether a claim that isn't allowed returns `Err_Param`, for which the window shows no message. */
  isQuiet?(gift: Gift): boolean;
  /** Whether the activity ends for a player who has claimed all gifts. */
  endsWhenClaimed?: boolean;
  /** Type of the activity whose red point also counts these gifts. Default: the activity's own. */
  redPointType?: number;
}
export const goodsOf = ({ Item, Num }: Gift): Stack[] => Item.map((id, i): Stack => [id, Num[i]!]);
export const giftsOf = (type: number): readonly Gift[] => GetActivity_giftTable().Get_type(type) ?? [];
export const toGiftEntry = (gift: Gift, more: Init<BackActCommItem>): BackActCommItem =>
  BackActCommItem.create({ Idx: gift.Idx, Condition: gift.Condition, Param1: gift.Param1, Param2: gift.Wares_id, Items: goodsOf(gift).map(([id, count]) => creatRewardItem(id, count)), ...more });

/** Registers an activity that is a list of gifts. Players can claim each gift once a round, when it is ready. */
export function registerGifts(type: number, { gifts = () => giftsOf(type), progress, isReady, isQuiet, param, endsWhenClaimed, redPointType = type }: GiftRules): void {
  const ready = (me: Character, gift: Gift, book: ActivityRecord) => (isReady ? isReady(me, gift, book) : progress(me, gift, book) >= gift.Condition);
  details.set(type, (me) => {
    const book = getActivityRecord(me, type);
    return { Param: param?.(me, book), Items: gifts(me).map((gift) => toGiftEntry(gift, { Progress: progress(me, gift, book), Isget: book.taken.includes(gift.Idx) ? 1 : 0 })) };
  });
  claimHandlers.set(type, (me, idx) => {
    const gift = gifts(me).find(({ Idx }) => Idx === idx), book = getActivityRecord(me, type);
    if (!gift) return ErrorCode.Err_Param;
    const isTaken = book.taken.includes(idx);
    if (isTaken || !ready(me, gift, book)) return isQuiet?.(gift) ? ErrorCode.Err_Param : isTaken ? ErrorCode.Err_AlreadySigned : ErrorCode.Err_NoComplete;
    book.taken.push(idx);
    book.at = me.world.second;
    return give(me, goodsOf(gift));
  });
  const others = claimableCounters.get(redPointType);
  claimableCounters.set(redPointType, (me) => {
    const book = getActivityRecord(me, type);
    return (others?.(me) ?? 0) + gifts(me).filter((gift) => !book.taken.includes(gift.Idx) && ready(me, gift, book)).length;
  });
  if (endsWhenClaimed) endChecks.set(type, (me) => gifts(me).every(({ Idx }) => getActivityRecord(me, type).taken.includes(Idx)));
}

// --- running activities and their red points ---------------------------------------------------------------------------

/** Hides the activity for gacha draws in the review edition, which the app stores' reviewers see: its city has no gacha centre. */
const isHidden = (me: Character, type: number) => me.world.state.review && type === ActBackType.Act_Back_Type_十连福利;
const isActive = (me: Character, type: number) => type in timeGetters || (isActivityRunning(me, type) && !endChecks.get(type)?.(me) && !isHidden(me, type));

function stateOf(me: Character, { Typeid: ActType, Activity_name: ActName, Round }: Activity_nameConfig): S2C_BackActCommStatus {
  const [StartTime, EndTime] = roundOf(me, ActType);
  return S2C_BackActCommStatus.create({ ActType, ActName, ...(timeGetters[ActType]?.(me.world) ?? { StartTime: Round === 'day' ? 0 : StartTime, EndTime }) });
}

/** Key: activity type. Number of claimable gifts at the last check. */
const getLastClaimableCounts = (me: Character) => me.getSaved('waiting', (): Record<number, number> => ({}));
function updateRedPoints(me: Character, anew: boolean): void {
  const before = getLastClaimableCounts(me);
  for (const [type, count] of claimableCounters) {
    const now = isActive(me, type) ? count(me) : 0;
    if (now > (anew ? 0 : (before[type] ?? 0))) setRedPoint(me, type, 1);
    else if (!now && isRedPointOn(me, type)) setRedPoint(me, type, 0);
    before[type] = now;
  }
}

export function load(me: Character): void {
  const running = GetActivity_nameTable().all().filter(({ Typeid }) => isActive(me, Typeid));
  me.push(S2C_BackActCommStatusList.create({ List: running.map((row) => stateOf(me, row)) }));
  me.push(S2C_RedPoint_List.create({ List: Object.values(getRedPoints(me)) }));
  updateRedPoints(me, true);
}
export const newDay = load;
export const afterRequest = (me: Character): void => updateRedPoints(me, false);
export const paid = afterRequest;

export const handlers: Handlers = {
  C2S_BackActCommGetInfo: (me, { ActType }) => ({ ActType, ...details.get(ActType)?.(me) }),
  C2S_BackActCommGetAward(me, { ActType, Idx, WatchAdStatus }) {
    const Items = isActive(me, ActType) ? (claimHandlers.get(ActType)?.(me, Idx, WatchAdStatus === 1) ?? ErrorCode.Err_Param) : ErrorCode.Err_Nor_Open;
    return typeof Items === 'number' ? Items : { ActType, Items };
  },
};

export const commands: Commands = {
  redPoint: (me, index, value = 1) => setRedPoint(me, Number(index), Number(value)),
};
