import { type MessageName, type MessageType, RewardItem, S2C_GetRandFriend, S2C_ItemNewClear, S2C_LegendPet, S2C_ReleasePetPreview, typeOf } from '@proto';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { logoutCallbacks, windows } from '@/framework/higher-layers.ts';
import { callSafely } from '@/platform/error-reporting.ts';
import { Handler } from '@/platform/handler.ts';
import { type UIObject, uiRoot } from '@/platform/ui/index.ts';
import { ErrorCode } from './error-code.ts';
import { NetMgr } from './net-mgr.ts';
import { NetId } from './net-regist.ts';
import { isSingleTap, isRepeatable } from './repeatable.ts';

interface Answer {
  Code: number;
}

/** What else to do with an answer. Without a handler for errors, the player sees the text of the error code as a tip. */
export interface AskOptions<A = Answer> {
  /**
   * Returns whether a message of the awaited type answers this request. For types that the server also sends by itself, and for answers in several
   * pages, of which only the last one counts. Errors always count as answers.
   */
  isAnswer?(message: A): boolean;
  /**
   * Stores what a granted request changes in the player's state. Runs before `done`, and also after the owner has gone, so it must not use the
   * owner's view. The player then reads errors too.
   */
  keep?(answer: A): void;
  /** Called if the player has too few of an item, to offer ways to get more. */
  notEnough?(code: number): void;
  fail?(code: number): void;
  /** Returns whether the player needn't read an error. For requests without `fail`. */
  isExpected?(code: number): boolean;
  /** Called if the request got lost with the connection and won't be sent again: whatever waits for its answer must go on without it. */
  lost?(): void;
  /** Whether to show the wait spinner. Default: true. */
  spinner?: boolean;
}

/** For requests that no tap has sent: a spinner would block what the player is tapping, and nobody expects an error. */
export const silentOptions = { spinner: false, fail: () => {} } satisfies AskOptions;

interface PendingRequest {
  request: object;
  type: MessageType<any>;
  event: `Ask:${number}`;
  owner: object;
  done: ((answer: any) => void) | undefined;
  options: AskOptions<any>;
  /** The button whose tap has sent the request. */
  button: UIObject | null;
  /** Whether the server hasn't answered in time, although the connection was open. */
  isOverdue: boolean;
}

/** Shown if a request got lost with the connection. A server that repeats no lost answers may have carried it out all the same. */
const CONNECTION_LOST_TIP = '网络中断，刚才的操作可能没有完成';

/** Answers that some servers send without a `Code`. */
const TYPES_WITH_OPTIONAL_CODE: readonly MessageType<any>[] = [S2C_GetRandFriend, S2C_ItemNewClear, S2C_LegendPet, S2C_ReleasePetPreview];

const queues = new Map<MessageType<any>, PendingRequest[]>();
/** Requests that were unanswered when the connection broke, and those made since. During the reconnect the server repeats lost answers. */
let unansweredRequests: PendingRequest[] = [];
/**
 * True from the loss of the connection until the player is loaded again. Requests made meanwhile aren't sent yet:
 * they would mistake a repeated answer for their own.
 */
let isReconnecting = false;
/** Owner of the listeners for repeated answers. */
const lateListenerOwner = {};
let requestCount = 0;
let isWatchingConnection = false;

/**
 * Sends a request, passes its answer to `keep`, which stores it, and then to `done`, which shows it. If the owner has dropped its listeners
 * (its window closed, its scene left), only `keep` is called; rewards in the answer are still shown. After a logout nothing is called.
 * If the connection breaks, the server repeats the answer during the reconnect. If no answer comes, `lost` is called. Requests that
 * `repeatable.ts` allows to repeat are sent again instead.
 * An answer is recognized by its type, so requests with the same answer type are sent one after the other. Use this function for every
 * request that has an answer, even if nobody needs the answer: the answer to a plain `Send` could be taken for that of another request.
 */
export function ask<A extends Answer>(owner: object, request: object, type: MessageType<A>, done?: (answer: A) => void, options: AskOptions<NoInfer<A>> = {}): void {
  watchConnection();
  const asked: PendingRequest = { request, type, event: `Ask:${++requestCount}`, owner, done, options, button: uiRoot.tappedObject, isOverdue: false };
  ListenerMgr.inst.once(asked.event, owner, showAnswer, [asked]);
  enqueue(asked);
}
function enqueue(asked: PendingRequest): void {
  if (isReconnecting) return markUnanswered(asked);
  const queue = queues.get(asked.type);
  if (queue) return void queue.push(asked);
  queues.set(asked.type, [asked]);
  send(asked);
}

/** Whether a request for this type of answer is pending, even if its owner has dropped its listeners. */
export const isAwaited = (type: MessageType<any>): boolean => !!queues.get(type)?.length || unansweredRequests.some((asked) => asked.type === type);

const isGranted = (answer: Answer, type: MessageType<any>): boolean =>
  typeOf(answer) === type && (answer.Code === ErrorCode.Sucess || (!answer.Code && TYPES_WITH_OPTIONAL_CODE.includes(type)));
const isAnswerTo = ({ type, options: { isAnswer } }: PendingRequest, message: Answer): boolean => !isAnswer || !isGranted(message, type) || isAnswer(message);
const hasOwner = ({ event }: PendingRequest): boolean => ListenerMgr.inst.has(event);
const isWanted = (asked: PendingRequest): boolean => !!asked.options.keep || hasOwner(asked);

function showAnswer({ type, owner, done, options, options: { notEnough, fail } }: PendingRequest, answer: Answer): void {
  if (isGranted(answer, type)) done?.call(owner, answer);
  else if (notEnough && ErrorCode.isNotEnough(answer.Code)) notEnough.call(owner, answer.Code);
  else if (fail) fail.call(owner, answer.Code);
  else showError(answer, options);
}
function showError({ Code }: Answer, { isExpected }: AskOptions<any>): void {
  if (!isExpected?.(Code)) windows.showTip(ErrorCode.errMean(Code));
}

function send(asked: PendingRequest): void {
  NetMgr.getInstance().Send(asked.request, asked.type, Handler.create(null, onAnswer, [asked]), asked.options.spinner, (message) => isAnswerTo(asked, message));
}

function onAnswer(asked: PendingRequest, answer: Answer): void {
  const queue = queues.get(asked.type)!;
  queue.shift();
  if (asked.button && isSingleTap(asked.request)) uiRoot.ignoreTapsOn(asked.button);
  // `NetMgr` answers with this code if the connection is dead. The disconnect event follows.
  const isDead = answer.Code === ErrorCode.Err_NetWork_Error, isOverdue = isDead && NetMgr.getInstance().isConnect();
  // A request that is overdue twice has failed. Some servers don't know all requests, and each further try would cost the connection again.
  if (isDead && !(isOverdue && asked.isOverdue)) {
    asked.isOverdue = isOverdue;
    markUnanswered(asked);
    // Handlers may send new requests: these queue up behind the waiting ones.
  } else passToOwner(asked, answer);
  if (queues.get(asked.type) !== queue) return;
  const next = queue.find(isWanted);
  if (!next) return void queues.delete(asked.type);
  queue.splice(0, queue.indexOf(next));
  send(next);
}

/** Stores the answer and lets the owner show it. After the owner has gone, the player still sees the rewards. Previews and other repeatable requests bring none. */
function passToOwner(asked: PendingRequest, answer: Answer): void {
  const { event, request, type, owner, options, options: { keep } } = asked, granted = isGranted(answer, type);
  if (granted && keep) callSafely(event, keep, owner, [answer]);
  if (hasOwner(asked)) ListenerMgr.inst.event(event, answer);
  else if (!granted && keep) showError(answer, options);
  else if (granted && !isRepeatable(request)) windows.showRewards(Object.values(answer).flat().filter((value) => value && typeOf(value) === RewardItem));
}

function watchConnection(): void {
  if (isWatchingConnection) return;
  isWatchingConnection = true;
  for (const name of [ListenerType.Net_DisConnect, ListenerType.Net_CustomDisconnect]) ListenerMgr.inst.on(name, queues, onDisconnect);
  ListenerMgr.inst.on(ListenerType.Net_Reconnect_Start, queues, () => (isReconnecting = true));
  ListenerMgr.inst.on(ListenerType.Net_Reconnect_Succ, queues, resumeRequests);
  const dropRequests = () => {
    isReconnecting = false;
    takeUnanswered().forEach(removeListener);
  };
  logoutCallbacks.push(dropRequests);
  // `isReconnecting` becomes false here already, because other listeners of the reconnect may run before `resumeRequests` and send requests.
  // If this was a new login, nobody waits for earlier requests any more.
  NetMgr.getInstance().Listen(NetId.S2C_LoadPlayerDone, queues, () => (isReconnecting ? (isReconnecting = false) : dropRequests()));
}

/** After a disconnect all pending requests, sent or not, count as lost. No handler is called yet. */
function onDisconnect(): void {
  const all = [...queues.values()].flat();
  queues.clear();
  all.forEach(markUnanswered);
}
function markUnanswered(asked: PendingRequest): void {
  unansweredRequests.push(asked);
  // Repeatable requests are sent again instead: if the phone has slept for long, their old answer is outdated.
  if (!isRepeatable(asked.request)) NetMgr.getInstance().Listen(NetId[asked.type.typeName as MessageName], lateListenerOwner, onLateAnswer, asked.type);
}
function onLateAnswer(type: MessageType<any>, answer: Answer): void {
  const asked = unansweredRequests.find((one) => one.type === type && isAnswerTo(one, answer));
  if (!asked) return;
  unansweredRequests.splice(unansweredRequests.indexOf(asked), 1);
  passToOwner(asked, answer);
}
/** Called after the reconnect. Of the requests that are still unanswered, the repeatable ones are sent again and the others are given up. */
function resumeRequests(): void {
  isReconnecting = false;
  const unanswered = takeUnanswered(), lostRequests = unanswered.filter(({ request }) => !isRepeatable(request));
  unanswered.filter((asked) => !lostRequests.includes(asked)).forEach(enqueue);
  const waiting = lostRequests.filter(hasOwner);
  lostRequests.forEach(removeListener);
  for (const { options: { lost }, owner } of waiting) if (lost) callSafely('a request lost with the connection', lost, owner, []);
  // The player needs no tip for a request that was sent without a tap or a spinner, or that has been made again meanwhile.
  if (lostRequests.some(({ button, options: { spinner = true }, type }) => button && spinner && !isAwaited(type))) windows.showTip(CONNECTION_LOST_TIP);
}
function takeUnanswered(): PendingRequest[] {
  const all = unansweredRequests.filter(isWanted);
  unansweredRequests = [];
  ListenerMgr.inst.offAllCaller(lateListenerOwner);
  return all;
}
const removeListener = ({ event, owner }: PendingRequest): void => ListenerMgr.inst.off(event, owner, showAnswer);
