import { type MessageName, type MessageType, typeOf } from '@proto';
import { onLogout, windows } from '@/framework/above.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { guarded } from '@/platform/fault.ts';
import { Handler } from '@/platform/handler.ts';
import { type UIObject, uiRoot } from '@/platform/ui/index.ts';
import { ErrorCode } from './error-code.ts';
import { NetMgr } from './net-mgr.ts';
import { NetId } from './net-regist.ts';
import { isOneATap, isRepeatable } from './repeatable.ts';

interface Answer {
  Code: number;
}

/** What to do with an answer that isn't a success. Without an entry the player sees the code's text as a tip. */
export interface Otherwise {
  /** An item is short: offer the ways to get it. */
  short?(code: number): void;
  fail?(code: number): void;
  /** A cut has kept the request from the server: whatever stands still until the answer moves on. */
  cut?(): void;
  /** False: no wait spinner. */
  spinner?: boolean;
}

interface Asked {
  request: object;
  type: MessageType<any>;
  event: `Ask:${number}`;
  owner: object;
  heard: (answer: any) => void;
  cut?: (() => void) | undefined;
  spinner: boolean;
  /** What the player has pressed for it. */
  button: UIObject | null;
}

/** A server that repeats no answers may have done it all the same. */
const UNSURE = '网络中断，刚才的操作可能没有完成';

const queues = new Map<MessageType<any>, Asked[]>();
/** What a cut has taken the answer of, or kept from going out. The server sends such answers again while it takes the player back. */
let lost: Asked[] = [];
/** From the cut until that is done. What is asked meanwhile stays here: it would take an earlier answer for its own. */
let isAway = false;
/** Listens for such answers. */
const late = {};
let count = 0;
let watching = false;

/**
 * Sends a request and hands its answer to `done`. Nothing is called once the owner has dropped its listeners (its window closed, its scene left)
 * or the player has logged out. An answer that a cut has taken comes with the reconnect; without one the server hasn't had the request, and
 * `repeatable.ts` says what goes out again. An answer is known only by its type, so requests with the same answer type go out one after the other.
 * Whatever has an answer goes through here, even when nobody wants it: a plain `Send` would settle somebody else's request.
 */
export function ask<A extends Answer>(owner: object, request: object, type: MessageType<A>, done?: (answer: A) => void, otherwise: Otherwise = {}): void {
  watchLink();
  const heard = (answer: A) => take(answer, type, done, otherwise, owner);
  const { cut, spinner = true } = otherwise;
  const asked: Asked = { request, type, event: `Ask:${++count}`, owner, heard, cut, spinner, button: uiRoot.tapped };
  ListenerMgr.inst.once(asked.event, owner, heard);
  enqueue(asked);
}
function enqueue(asked: Asked): void {
  if (isAway) return lose(asked);
  const queue = queues.get(asked.type);
  if (queue) return void queue.push(asked);
  queues.set(asked.type, [asked]);
  send(asked);
}

/** Whether somebody has asked for such an answer, and still wants it. */
export const isAwaited = (type: MessageType<any>): boolean => [...(queues.get(type) ?? []), ...lost].some((asked) => asked.type === type && ListenerMgr.inst.has(asked.event));

function take<A extends Answer>(answer: A, type: MessageType<A>, done: ((answer: A) => void) | undefined, otherwise: Otherwise, owner: object): void {
  if (answer.Code === ErrorCode.Sucess && typeOf(answer) === type) return done?.call(owner, answer);
  if (otherwise.short && ErrorCode.isNotEnough(answer.Code)) otherwise.short.call(owner, answer.Code);
  else if (otherwise.fail) otherwise.fail.call(owner, answer.Code);
  else windows.showTip(ErrorCode.errMean(answer.Code));
}

function send(asked: Asked): void {
  NetMgr.getInstance().Send(asked.request, asked.type, Handler.create(null, answered, [asked]), asked.spinner);
}

function answered(asked: Asked, answer: Answer): void {
  const queue = queues.get(asked.type)!;
  queue.shift();
  if (asked.button && isOneATap(asked.request)) uiRoot.rest(asked.button);
  // The link says so itself when it is dead: the drop follows.
  if (answer.Code === ErrorCode.Err_NetWork_Error) lose(asked);
  // Handlers may ask again: their requests wait behind those already held.
  else ListenerMgr.inst.event(asked.event, answer);
  if (queues.get(asked.type) !== queue) return;
  const next = queue.find((a) => ListenerMgr.inst.has(a.event));
  if (!next) return void queues.delete(asked.type);
  queue.splice(0, queue.indexOf(next));
  send(next);
}

function watchLink(): void {
  if (watching) return;
  watching = true;
  for (const name of [ListenerType.Net_DisConnect, ListenerType.Net_CustomDisconnect]) ListenerMgr.inst.on(name, queues, forget);
  ListenerMgr.inst.on(ListenerType.Net_Reconnect_Start, queues, () => (isAway = true));
  ListenerMgr.inst.on(ListenerType.Net_Reconnect_Succ, queues, goOn);
  const leave = () => {
    isAway = false;
    takeLost().forEach(release);
  };
  onLogout.push(leave);
  // Others hear of the reconnect first, and may ask. At a login nobody waits any more for what was asked before it.
  NetMgr.getInstance().Listen(NetId.S2C_LoadPlayerDone, queues, () => (isAway ? (isAway = false) : leave()));
}

/** A drop ends the waiting without calling anybody, held requests too. */
function forget(): void {
  const all = [...queues.values()].flat();
  queues.clear();
  all.forEach(lose);
}
function lose(asked: Asked): void {
  lost.push(asked);
  // What can be asked for again is: its old answer may have waited as long as the phone slept.
  if (!isRepeatable(asked.request)) NetMgr.getInstance().Listen(NetId[asked.type.typeName as MessageName], late, comeLate, asked.type);
}
function comeLate(type: MessageType<any>, answer: Answer): void {
  const asked = lost.find((one) => one.type === type);
  if (!asked) return;
  lost.splice(lost.indexOf(asked), 1);
  ListenerMgr.inst.event(asked.event, answer);
}
/** The player is back: what has no answer by now wasn't heard by the server. */
function goOn(): void {
  isAway = false;
  const unheard = takeLost(), gone = unheard.filter(({ request }) => !isRepeatable(request));
  unheard.filter((asked) => !gone.includes(asked)).forEach(enqueue);
  gone.forEach(release);
  for (const { cut, owner } of gone) if (cut) guarded('a request that was cut off', cut, owner, []);
  // Nobody waits for what goes on by itself, or has just been asked for again.
  if (gone.some(({ button, spinner, type }) => button && spinner && !isAwaited(type))) windows.showTip(UNSURE);
}
function takeLost(): Asked[] {
  const all = lost.filter(({ event }) => ListenerMgr.inst.has(event));
  lost = [];
  ListenerMgr.inst.offAllCaller(late);
  return all;
}
const release = ({ event, owner, heard }: Asked): void => ListenerMgr.inst.off(event, owner, heard);
