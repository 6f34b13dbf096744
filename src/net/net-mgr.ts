import { C2S_SyncGameTime, HeardLink, type MessageType, S2C_SyncGameTime } from '@proto';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { clockHooks, windows } from '@/framework/higher-layers.ts';
import { callSafely } from '@/platform/error-reporting.ts';
import { Handler } from '@/platform/handler.ts';
import { Socket } from '@/platform/socket.ts';
import { stage } from '@/platform/stage/stage.ts';
import { systemTimer } from '@/platform/timer.ts';
import { ErrorCode } from './error-code.ts';
import { nextKey } from './frame.ts';
import { SendHttpGet, SendHttPost } from './http-json.ts';
import { stripQuery, stringify } from './log.ts';
import { NetProto, PackMsg } from './net-proto.ts';
import type { NetRegist } from './net-regist.ts';

const TIMEOUT_CHECK_MS = 10_000;
const HEARTBEAT_MS = 10_000;
const ANSWER_TIMEOUT_SECONDS = 30;
/** After a phone wakes up, its connection is given up if no message comes for this long. `ANSWER_TIMEOUT_SECONDS` would be too long a wait. */
const WAKE_TIMEOUT_MS = 6000;

type Method = (...args: any[]) => unknown;

/** The connection to the chosen game server. It raises events when it breaks; `systems/disconnect.ts` listens to them and reconnects. */
export class NetMgr {
  static mInstance: NetMgr | null = null;

  readonly socket = new Socket();
  netproto: NetProto | null = null;
  key = 0;
  isKeyReady = false;
  /** Each connection since the latest reconnect, the current one last: its first key, and the number of frames received on it. */
  readonly frameCounts: HeardLink[] = [];
  /** Whether the server has thrown the player out. The client must not reconnect then. */
  kickass = false;
  private mWaitQueue: PackMsg[] = [];
  /** True from `Connect` until the socket has opened or closed. */
  private isConnecting = false;

  static getInstance(): NetMgr {
    return this.mInstance ?? new NetMgr();
  }

  constructor() {
    NetMgr.mInstance ??= this;
    systemTimer.loop(TIMEOUT_CHECK_MS, this, this.CheckSendTimeOut);
    this.socket.on('open', this, this.on_socket_open);
    this.socket.on('close', this, this.on_socket_close);
    this.socket.on('message', this, this.on_socket_message);
    this.socket.on('error', this, this.on_socket_error);
    // The first frame after a sleep advances all timers by the time slept. `onWake` runs at the end of that frame: a timeout set earlier would expire at once.
    stage.on('focus', this, () => systemTimer.callLater(this, this.onWake));
  }

  init(registry: NetRegist): void {
    this.netproto = new NetProto(registry, (id, message) => this.onDistributeMsg(id, message));
    clockHooks.askTime = (answer) => {
      if (this.isConnect()) this.Send(C2S_SyncGameTime.create(), S2C_SyncGameTime, Handler.create(null, (a: Partial<S2C_SyncGameTime>) => answer(a.GameTime ?? 0)), false);
    };
  }

  Connect(url: string): void {
    if (this.isConnect()) {
      console.error('现在还在连接中，为啥要执行Connect');
      return this.Disconnect();
    }
    if (!url) return console.error('connect了一个空的地址');
    if (NetProto.DEBUG_NET) console.log(`连接:${stripQuery(url)}`);
    this.isConnecting = true;
    this.socket.connect(url);
  }

  /** Closes the connection. One that is still being opened ends without an event. */
  Disconnect(): void {
    if (!this.isConnect()) {
      this.isConnecting = false;
      return this.socket.closeQuietly();
    }
    ListenerMgr.inst.event(ListenerType.Net_CustomDisconnect);
    this.onDisConnect(ListenerType.Net_CustomDisconnect);
  }

  isConnect(): boolean {
    return this.socket.isConnected;
  }

  /**
   * Returns true if the frame was handed to the socket.
   * The handler runs at most once: with the answer, or after a failure with an object that holds only `Code`. The answer is the next message of
   * the type `answer`, or the next one that `isAnswer` accepts.
   */
  Send(message: object, answer: MessageType<any> | null = null, handler: Handler | null = null, showWait = true, isAnswer: PackMsg['isAnswer'] = null): boolean {
    if (handler && !handler.once) {
      console.error('协议发送回调handler不能once设置false!!');
      handler = new Handler(handler.owner, handler.method, handler.args);
    }
    const id = this.netproto?.GetIdByMsgType(message) ?? -1;
    if (id === -1) {
      console.error('发送协议结构失败,获取不到协议id:', stringify(message));
      return failRequest(handler, ErrorCode.Err_NetWork_UnknowMsg);
    }
    if (!this.isConnect() || !this.isKeyReady) return this.rejectMessage(id, message, handler);
    const entry = PackMsg.create();
    Object.assign(entry.head, { id, key: this.key });
    Object.assign(entry, { sendMsg: message, sendTime: Date.now(), waitMsg: answer, waitTime: ANSWER_TIMEOUT_SECONDS, callback: handler, showWait, isAnswer });
    const frame = this.netproto!.Pack(entry);
    if (!frame) {
      entry.disponse();
      return failRequest(handler, ErrorCode.Err_NetWork_UnknowMsg);
    }
    if (answer) {
      if (showWait) windows.showWait(true);
      this.mWaitQueue.push(entry);
    }
    if (NetProto.DEBUG_NET && id !== this.netproto!.getHeartBeatMsgId()) {
      console.log('[net] out>>>>>>>> 发送网络消息id=%d class=%s:%s', id, this.getMessageName(id), stringify(message));
    }
    this.socket.send(frame);
    this.key = nextKey(this.key);
    if (!answer) entry.disponse();
    return true;
  }

  /** Calls the method with `args` and the message whenever a message with this id arrives. */
  Listen(id: number, owner: unknown, method: Method, ...args: unknown[]): void {
    ListenerMgr.inst.on(`NetIn:${id}`, owner, method, args);
  }
  ListenOnce(id: number, owner: unknown, method: Method, ...args: unknown[]): void {
    ListenerMgr.inst.once(`NetIn:${id}`, owner, method, args);
  }
  ClearListen(id: number, owner: unknown, method: Method): void {
    ListenerMgr.inst.off(`NetIn:${id}`, owner, method);
  }

  StartHeartBeat(): void {
    systemTimer.loop(HEARTBEAT_MS, this, this.sendHeartbeat);
  }
  StopHeartBeat(): void {
    systemTimer.clear(this, this.sendHeartbeat);
  }

  /** For tests: closes the connection as if the server had closed it. */
  TestNetClose(): void {
    this.socket.close();
  }

  SendHttpGet = SendHttpGet;
  SendHttPost = SendHttPost;
  static stringify = stringify;

  private sendHeartbeat(): void {
    if (!this.isConnect()) return;
    const beat = this.netproto?.getHeartBeatMsg();
    if (beat) this.Send(beat);
    else console.warn('发送心跳，但是心跳是空的...请检查构造心跳的方法是否正确返回');
  }

  /** While a phone sleeps, its connection may die unnoticed and its clock may stop. Asking the server for the time tests the connection and sets the clock. */
  private onWake(): void {
    const clock = GameTimeMgr.getInstance();
    if (!this.isConnect() || !clock.isStart) return;
    systemTimer.once(WAKE_TIMEOUT_MS, this, this.onDisConnect, [ListenerType.Net_MsgTimeOut]);
    clock.syncTime();
  }

  private rejectMessage(id: number, message: object, handler: Handler | null): boolean {
    const connected = this.isConnect();
    if (connected) console.error('网络key还没准备好还不能发送消息.此时未连接上网络...');
    else console.error(`网络断开无法发送消息:id=${id} - ${this.getMessageName(id)}`);
    failRequest(handler, ErrorCode.Err_NetWork_Error);
    // While a new connection is being opened, no disconnect is reported: it would be taken for a failure of the new one.
    if (connected || !this.isConnecting) this.onDisConnect(ListenerType.Net_OnClose, message);
    return false;
  }

  private on_socket_open(): void {
    this.isConnecting = false;
    this.frameCounts.push(HeardLink.create());
    console.log('[net] 链接服务器成功');
  }
  private on_socket_message(bytes: Uint8Array): void {
    systemTimer.clear(this, this.onDisConnect);
    this.frameCounts.at(-1)!.Frames++;
    this.netproto?.onReceive(bytes);
  }
  private on_socket_error(): void {
    console.log('[net]与服务器连接失败');
    ListenerMgr.inst.event(ListenerType.Net_Error);
  }
  private on_socket_close(): void {
    this.isConnecting = false;
    console.log('[net]与服务器连接断开');
    this.onDisConnect(ListenerType.Net_OnClose, '与服务器断开');
    ListenerMgr.inst.event(ListenerType.Net_OnClose);
  }

  private onDistributeMsg(id: number, message: object): void {
    const type = this.netproto!.GetClassByMsgID(id);
    // Collected before any handler runs: requests sent by the handlers must wait for the next message of this type.
    const waiting = this.mWaitQueue.filter((e) => e.waitMsg === type), asked = waiting.filter((e) => e.isAnswer?.(message) ?? true);
    // The message may be one page of a long answer. On a slow connection, the next page gets the whole time limit again.
    for (const entry of waiting) entry.sendTime = Date.now();
    for (const entry of asked) this.resolveRequest(entry, message);
    if (type === S2C_SyncGameTime && !asked.length) GameTimeMgr.getInstance().setServerTime((message as S2C_SyncGameTime).GameTime);
    if (id !== this.netproto!.getKeyMsgId()) return;
    this.isKeyReady = true;
    this.key = this.frameCounts.at(-1)!.Key = (message as { KeyCode: number }).KeyCode;
    ListenerMgr.inst.event(ListenerType.Net_OnConnectSuccess);
  }

  /** Passes an answer to the request that waits for it. Does nothing if the request has left the queue: another handler has then closed the connection. */
  private resolveRequest(entry: PackMsg, answer: object): void {
    const at = this.mWaitQueue.indexOf(entry);
    if (at < 0) return;
    this.mWaitQueue.splice(at, 1);
    if (entry.showWait) windows.showWait(false);
    callHandler(entry.callback, answer);
    entry.disponse();
  }

  private CheckSendTimeOut(): void {
    const now = Date.now();
    const late = this.mWaitQueue.find((e) => now - e.sendTime > e.waitTime * 1000);
    if (!late) return;
    const { id, key } = late.head;
    this.resolveRequest(late, { Code: ErrorCode.Err_NetWork_Error });
    console.error(`协议超时:${id} - ${this.getMessageName(id)}`);
    this.onDisConnect(ListenerType.Net_MsgTimeOut, { id, key });
  }

  private onDisConnect(reason: string, information?: unknown): void {
    systemTimer.clear(this, this.onDisConnect);
    for (const entry of this.mWaitQueue.splice(0)) entry.disponse();
    if (this.isConnect()) {
      if (reason === ListenerType.Net_CustomDisconnect) console.warn('[net]手动断开网络，清理网路监听');
      this.socket.closeQuietly();
    }
    this.StopHeartBeat();
    if (reason !== ListenerType.Net_CustomDisconnect) ListenerMgr.inst.event(ListenerType.Net_DisConnect, [reason, information]);
  }

  private getMessageName(id: number): string {
    return this.netproto?.GetClassByMsgID(id)?.typeName ?? '';
  }
}

/** Adds `wss://` to an address without a scheme. The sample server on this machine gives a whole `ws://` address. */
export function toSocketUrl(address: string): string {
  return /^wss?:\/\//.test(address) ? address : `wss://${address}`;
}

function failRequest(handler: Handler | null, code: number): false {
  callHandler(handler, { Code: code });
  return false;
}

function callHandler(handler: Handler | null, answer: object): void {
  if (handler) callSafely('answer of the server', handler.runWith, handler, [answer]);
}
