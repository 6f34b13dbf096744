import { C2S_HeartBeat, Key, type MessageName, messageTypes, type MessageType, typeOf } from '@proto';

/** Message ids by name. Types that occur only as part of other messages have no id. */
export const NetId = Object.fromEntries(messageTypes.map((t, id) => [t.typeName, id])) as Record<MessageName, number>;

/** Turns a message's id into its type and back. */
export class NetRegist {
  private readonly id2proto = new Map<number, MessageType<any>>(messageTypes.map((t, id) => [id, t]));
  private readonly class2id = new Map([...this.id2proto].map(([id, t]) => [t, id]));
  private readonly heartbeat = C2S_HeartBeat.create();

  getClassById(id: number): MessageType<any> | null {
    const type = this.id2proto.get(id);
    if (!type) console.error(`[net]找不到协议id:${id}`);
    return type ?? null;
  }

  getIdByClass(message: object): number {
    const type = typeOf(message);
    const id = type && this.class2id.get(type);
    if (id === undefined) console.error(`[net]找不到这个类型的注册协议id:${type?.typeName ?? 'Object'}`);
    return id ?? -1;
  }

  /** Always returns the same object, because the message is sent again and again. */
  createHeartbeatMsg(): C2S_HeartBeat {
    return this.heartbeat;
  }
  createKeyMsg(): Key {
    return Key.create();
  }
}
