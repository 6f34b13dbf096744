import type { MessageType } from '@proto';
import { ListenerMgr } from '@/framework/events.ts';
import type { Handler } from '@/platform/handler.ts';
import { returnToPool, takeFromPool } from '@/platform/pool.ts';
import { createClientFrame, HEADER_BYTES } from './frame.ts';
import { stringify } from './log.ts';
import type { NetRegist } from './net-regist.ts';

/** Head of one outgoing frame. */
class PackBase {
  id: number;
  key: number;

  static create(): PackBase {
    return takeFromPool('PackBase', () => new PackBase());
  }
  disponse(): void {
    returnToPool('PackBase', this);
  }
}

/** One request. If it expects an answer, it stays in the wait queue of `NetMgr` until the answer comes. */
export class PackMsg {
  head: PackBase;
  sendMsg: object;
  /** Milliseconds, by the device's clock. */
  sendTime: number;
  waitMsg: MessageType<any> | null;
  /** Returns whether a message of the type `waitMsg` is the answer. */
  isAnswer: ((message: any) => boolean) | null;
  /** Seconds to wait for the answer. */
  waitTime: number;
  callback: Handler | null;
  showWait: boolean;

  static create(): PackMsg {
    const entry = takeFromPool('PackMsg', () => new PackMsg());
    entry.head = PackBase.create();
    entry.callback = entry.isAnswer = null;
    return entry;
  }
  disponse(): void {
    this.callback = this.isAnswer = null;
    this.head.disponse();
    returnToPool('PackMsg', this);
  }
}

/** Turns requests into frames, and frames of the server into messages on the event bus. */
export class NetProto {
  /** Logs every message. Never in a release build. */
  static DEBUG_NET = !!import.meta.env?.DEV && import.meta.env.MODE !== 'test';
  private heartBeatMsg: object | null = null;
  private _hearbeatId = -1;
  private _keyId = -1;
  /** Event names by message id. They are cached, because building one for each frame would be a good part of the frame's cost. */
  private readonly events: `NetIn:${number}`[] = [];

  constructor(
    private readonly netRegist: NetRegist | null,
    private readonly distributeMsg: (id: number, message: object) => void,
  ) {}

  /** Returns the frame of a request, or null if the message can't be encoded. */
  Pack(entry: PackMsg): Uint8Array | null {
    const type = this.GetClassByMsgID(entry.head.id);
    if (!type) {
      console.error('发送协议读取不到这个协议的消息类型:%o', stringify(entry));
      return null;
    }
    try {
      return createClientFrame(entry.head.id, entry.head.key, type.encode(entry.sendMsg));
    } catch (error) {
      console.error(`[net] ${type.typeName} wasn't sent, because a field holds a value of the wrong type:`, error);
      return null;
    }
  }

  onReceive(bytes: Uint8Array): void {
    if (bytes.length < HEADER_BYTES) return console.error(`[net] ignored a frame of ${bytes.length} bytes: frames of the server begin with ${HEADER_BYTES} bytes before the message`);
    this.onDispatchMsg(bytes, 4);
  }

  /**
   * Decodes a server frame and passes on its message; `from` is the position of the message id.
   * Listeners on the event bus run before the handler of the request that waits for the message.
   */
  onDispatchMsg(frame: Uint8Array, from = 0): void {
    const id = (frame[from]! << 8) | frame[from + 1]!;
    const type = this.GetClassByMsgID(id);
    if (!type) return console.error(`找不到协议对象 id=${id}`);
    let message: object;
    try {
      message = type.decode(frame, from + 2);
    } catch (error) {
      return console.error(`[net] ignored a message ${type.typeName} that can't be decoded:`, error);
    }
    if (NetProto.DEBUG_NET) console.log('[net] in<<<<<<<< 网络消息id=%d class=%s', id, type.typeName, stringify(message));
    ListenerMgr.inst.event((this.events[id] ??= `NetIn:${id}`), message);
    this.distributeMsg(id, message);
  }

  GetClassByMsgID(id: number): MessageType<any> | null {
    return this.netRegist?.getClassById(id) ?? null;
  }
  GetIdByMsgType(message: object): number {
    return this.netRegist?.getIdByClass(message) ?? -1;
  }

  getHeartBeatMsg(): object | null {
    return (this.heartBeatMsg ??= this.netRegist?.createHeartbeatMsg() ?? null);
  }
  getHeartBeatMsgId(): number {
    const beat = this.getHeartBeatMsg();
    if (this._hearbeatId < 0 && beat) this._hearbeatId = this.GetIdByMsgType(beat);
    return this._hearbeatId;
  }
  getKeyMsgId(): number {
    if (this._keyId < 0 && this.netRegist) this._keyId = this.GetIdByMsgType(this.netRegist.createKeyMsg());
    return this._keyId;
  }
}
