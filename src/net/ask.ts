import { type MessageType, typeOf } from '@proto';
import { onLogout, windows } from '@/framework/above.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { Handler } from '@/platform/handler.ts';
import { type UIObject, uiRoot } from '@/platform/ui/index.ts';
import { ErrorCode } from './error-code.ts';
import { NetMgr } from './net-mgr.ts';
import { isOneATap, isRepeatable } from './repeatable.ts';

interface Answer {
  Code: number;
}

/** What to do with an answer that isn't a success. Without an entry the player sees the code's text as a tip. */
export interface Otherwise {
  /** An item is short: offer the ways to get it. */
  short?(code: number): void;
  fail?(code: number): void;
  /** A cut has taken the answer, and it won't be asked again: whatever stands still until then moves on. */
  cut?(): void;
  /** For what changes something and must not get lost: after a cut it goes out again unless the player's state, new by then, shows that the server has had it. */
  isHeard?(): boolean;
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
  isHeard?: (() => boolean) | undefined;
  spinner: boolean;
  /** The button that has asked for what one tap must bring once. */
  button: UIObject | null;
}
/** Said by the link, and by a server that doesn't know the player again yet. */
const CUT: number[] = [ErrorCode.Err_NetWork_Error, ErrorCode.Err_NoLogin];
const returns = ({ request, isHeard }: Asked): boolean => !!isHeard || isRepeatable(request);

/** Two taps in less time are one that was hasty. */
const HASTY_MS = 300;
const queues = new Map<MessageType<any>, Asked[]>();
/** What a cut has taken the answer of. They go out again after the reconnect. */
let lost: Asked[] = [];
let count = 0;
let watching = false;

/**
 * Sends a request and hands its answer to `done`. Nothing is called once the owner has dropped its listeners (its window closed, its scene left)
 * or the link has dropped, but for `cut`; only what may be told twice (`repeatable.ts`) is asked again after the reconnect. An answer is known
 * only by its type, so requests with the same answer type go out one after the other.
 * Whatever has an answer goes through here, even when nobody wants it: a plain `Send` would settle somebody else's request.
 */
export function ask<A extends Answer>(owner: object, request: object, type: MessageType<A>, done?: (answer: A) => void, otherwise: Otherwise = {}): void {
  watchLink();
  const heard = (answer: A) => take(answer, type, done, otherwise, owner);
  const { cut, isHeard, spinner = true } = otherwise, button = isOneATap(request) ? uiRoot.tapped : null;
  const asked: Asked = { request, type, event: `Ask:${++count}`, owner, heard, cut, isHeard, spinner, button };
  ListenerMgr.inst.once(asked.event, owner, heard);
  enqueue(asked);
}
function enqueue(asked: Asked): void {
  const queue = queues.get(asked.type);
  if (queue) return void queue.push(asked);
  queues.set(asked.type, [asked]);
  send(asked);
}

/** Whether a request with that answer is under way. */
export const isAwaited = (type: MessageType<any>): boolean => !!queues.get(type)?.length;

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
  if (asked.button) uiRoot.rest(asked.button, HASTY_MS);
  // Handlers may ask again: their requests wait behind those already held.
  if (CUT.includes(answer.Code) && (returns(asked) || asked.cut)) lose(asked);
  else ListenerMgr.inst.event(asked.event, answer);
  if (queues.get(asked.type) !== queue) return;
  const next = queue.find((a) => ListenerMgr.inst.has(a.event));
  if (!next || !NetMgr.getInstance().isConnect()) return void queues.delete(asked.type);
  queue.splice(0, queue.indexOf(next));
  send(next);
}

function watchLink(): void {
  if (watching) return;
  watching = true;
  for (const name of [ListenerType.Net_DisConnect, ListenerType.Net_CustomDisconnect]) ListenerMgr.inst.on(name, queues, forget);
  ListenerMgr.inst.on(ListenerType.Net_Reconnect_Succ, queues, () => {
    const again = lost.filter(({ event }) => ListenerMgr.inst.has(event));
    lost = [];
    for (const asked of again) {
      if (asked.isHeard?.()) giveUp(asked);
      else enqueue(asked);
    }
  });
  onLogout.push(() => {
    lost.forEach(release);
    lost = [];
  });
}

/** A drop releases what waits without calling it, held requests too. */
function forget(): void {
  const all = [...queues.values()].flat();
  queues.clear();
  all.forEach(lose);
}
function lose(asked: Asked): void {
  if (returns(asked)) lost.push(asked);
  else giveUp(asked);
}
function giveUp(asked: Asked): void {
  const isAwaited = ListenerMgr.inst.has(asked.event);
  release(asked);
  if (isAwaited) asked.cut?.call(asked.owner);
}
const release = ({ event, owner, heard }: Asked): void => ListenerMgr.inst.off(event, owner, heard);
