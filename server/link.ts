import type { RawData, WebSocket } from 'ws';
import { Key, messageTypes, type MessageType, S2C_Kickass, typeOf } from '@proto';
import { getChecksum, HEADER_BYTES, nextKey } from '@/net/frame.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { Backlog, encodeMessage, type EncodedMessage } from './backlog.ts';
import type { Character } from './character/character.ts';
import { IRREGULAR_RESPONSES } from './module.ts';
import { isSane } from './request-check.ts';
import type { Routes } from './routes.ts';
import type { World } from './world.ts';

const typesByName = new Map(messageTypes.map((t) => [t.typeName, t]));
/** Highest key that a new connection can begin with. */
const MAX_FIRST_KEY = 0x3fff_0000;
/** Most frames that a client may have sent into a connection that was already dead. */
const MAX_LOST_FRAMES = 32;

/** Most unsent bytes per client. Beyond that the connection is cut, so that a client that reads nothing can't fill the memory. */
const MAX_UNSENT_BYTES = 16 * 2 ** 20;

/** Keys of connections that ended: a client that comes back uses its old key until it has read the new one. */
const oldKeys: number[] = [];

/** One connection of a client, from the key message to the close. */
export class Link {
  account: string | null = null;
  /** The game server that the client chose in the list; each has its own characters. */
  server = 0;
  character: Character | null = null;
  readonly backlog: Backlog;
  private key: number;
  private hasUsedOwnKey = false;
  private sentFrames = 0;
  /** Messages that the operator command `hold` delays. Key: name of the message type. */
  private readonly heldMessages = new Map<string, EncodedMessage[]>();

  constructor(private readonly socket: WebSocket, readonly world: World, private readonly routes: Routes) {
    this.key = world.randomBetween(1, MAX_FIRST_KEY);
    this.backlog = new Backlog(this.key);
    socket.on('message', (data, isBinary) => this.receive(data, isBinary));
    socket.on('close', () => this.onClose());
    socket.on('error', (error) => console.error(`server: connection error: ${error.message}`));
    this.send(Key.create({ KeyCode: this.key }));
  }

  send(message: object, encoded = encodeMessage(message)): void {
    const delayed = this.heldMessages.get(typeOf(message)!.typeName);
    if (delayed) delayed.push(encoded);
    else this.write(encoded);
  }
  private write(encoded: EncodedMessage): void {
    if (this.socket.readyState !== this.socket.OPEN) return;
    this.socket.send(encoded.bytes);
    encoded.frame = ++this.sentFrames;
    if (this.socket.bufferedAmount > MAX_UNSENT_BYTES) this.close(true);
  }

  /** Sends a message that must not get lost: after a reconnect it is sent again unless the client has received it. */
  push(message: object): void {
    const encoded = encodeMessage(message);
    this.send(message, encoded);
    this.backlog.add(encoded);
  }
  /** Like `push`, but for an encoded message that an earlier link has kept. */
  resend(bytes: Uint8Array): void {
    const encoded = { bytes, frame: Infinity };
    this.write(encoded);
    this.backlog.add(encoded);
  }

  /** Delays all messages of this type until `release`. */
  hold(typeName: string): void {
    this.heldMessages.set(typeName, []);
  }
  release(): void {
    const all = [...this.heldMessages.values()].flat();
    this.heldMessages.clear();
    for (const encoded of all) this.write(encoded);
  }

  /** Closes the connection with a close handshake, or abruptly if `broken`, like a lost connection. */
  close(broken = false): void {
    if (broken) this.socket.terminate();
    else this.socket.close();
  }

  /** Disconnects the player. With `notify` the client is notified and doesn't reconnect by itself. */
  disconnect(notify: boolean): void {
    if (notify) this.send(S2C_Kickass.create());
    if (this.character) this.world.leave(this.character, this);
    this.character = null;
    this.close();
  }

  private receive(data: RawData, isBinary: boolean): void {
    const frame = data as Buffer;
    if (!isBinary || frame.length < HEADER_BYTES) return this.reject(`an invalid frame of ${frame.length} bytes`);
    const body = frame.subarray(HEADER_BYTES);
    // Given the check value of the frame, `getChecksum` returns the key that the client has used.
    if (!this.acceptKey(getChecksum(body, frame.readUInt32BE(2)))) return this.reject('a wrong check value');
    const type = messageTypes[frame.readUInt16BE(0)];
    if (!type?.typeName.startsWith('C2S_')) return console.error(`server: dropped a frame with the id ${frame.readUInt16BE(0)}, which isn't a request`);
    let request: object;
    try {
      request = type.decode(body);
    } catch {
      console.error(`server: dropped an unreadable ${type.typeName}`);
      return this.respond(type, ErrorCode.Err_Param);
    }
    this.respond(type, isSane(request) ? this.routes.handle(this, type.typeName, request) : ErrorCode.Err_Param);
  }

  /** Whether the client may use this key. Until it has used the link's own key, it may also use the key of a connection that has ended. */
  private acceptKey(used: number): boolean {
    if (used === this.key) {
      this.hasUsedOwnKey = true;
      this.key = nextKey(this.key);
      return true;
    }
    if (this.hasUsedOwnKey) return false;
    for (let at = 0; at < oldKeys.length; at++) {
      let key = oldKeys[at]!;
      for (let lost = 0; lost < MAX_LOST_FRAMES; lost++, key = nextKey(key)) {
        if (key !== used) continue;
        oldKeys[at] = nextKey(key);
        return true;
      }
    }
    return false;
  }

  private respond(request: MessageType, reply: unknown): void {
    const type = getResponseType(request.typeName);
    if (!type) return;
    const fields = typeof reply === 'number' ? { Code: reply } : { Code: ErrorCode.Sucess, ...(reply as object | undefined) };
    if (fields.Code !== ErrorCode.Sucess) this.world.recentRefusals = [...this.world.recentRefusals.slice(-4), `refused ${request.typeName}: ${fields.Code} ${ErrorCode.errMean(fields.Code)}`];
    try {
      const message = type.create(fields);
      // The compiler doesn't notice misspelt field names, and the client would read 0 instead.
      const unknown = Object.keys(fields).filter((name) => !(name in message));
      if (unknown.length) throw new Error(`no field ${unknown.join(', ')}`);
      // Pushed, so that the client gets the response after a reconnect if the connection breaks now.
      if (this.character && this.routes.needsCharacter(request.typeName)) this.push(message);
      else this.send(message);
    } catch (error) {
      console.error(`server: the response ${type.typeName} failed`, error);
      this.send(type.create({ Code: ErrorCode.Err_db_Fail }));
    }
  }

  private reject(why: string): void {
    console.error(`server: closed a connection because of ${why}`);
    this.close();
  }

  private onClose(): void {
    oldKeys.push(this.key);
    if (oldKeys.length > 100) oldKeys.shift();
    if (this.character) this.world.leave(this.character, this);
  }
}

function getResponseType(request: string): MessageType | undefined {
  return typesByName.get((IRREGULAR_RESPONSES as Record<string, string>)[request] ?? request.replace('C2S_', 'S2C_'));
}
