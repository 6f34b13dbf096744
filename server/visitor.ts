/*
 * Takes one account from an HTTP login to a loaded character and then lets callers exchange
 * messages over the socket. The HTTP answer supplies the token that the socket login sends, so the
 * steps in `enter` must stay in their order, each awaited before the next. `request` pairs a
 * message with its answer, while `waitForMessage` catches what the server sends unasked. Call
 * `close` at the end to drop the connection and the listeners.
 */
import { createHash } from 'node:crypto';
import { WebSocket } from 'ws';
import { C2S_CreatePlayer, C2S_LoadPlayer, C2S_LoginAccountReq, type MessageType, S2C_CreatePlayer, S2C_LoadPlayerDone, S2C_LoginAccountResp } from '@proto';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { NetMgr, toSocketUrl } from '@/net/net-mgr.ts';
import { NetRegist } from '@/net/net-regist.ts';
import { Handler } from '@/platform/handler.ts';
import { Socket } from '@/platform/socket.ts';
import type { RunningServer } from './start.ts';

interface LoginResponse {
  Code: number;
  Token: string;
  GameSvrListJson: string;
  PlayerListJson: string;
}

/** Logs in to an account over HTTP, as the page does. */
export async function loginByHttp(server: RunningServer, account: string, signWord = 'plain', token = ''): Promise<LoginResponse> {
  // The signature is computed over exactly this string, with the account already escaped, so the
  // order and spelling of the parameters count.
  const text = `account=${encodeURIComponent(account)}&channel=3&flag=test&token=${token}&enc=x1&union_id=&sub_channel=`;
  const sign = createHash('md5').update(`${text}&key=${signWord}`).digest('hex');
  return (await fetch(`http://${server.address}/loginsvr/login?${text}&sign=${sign}`)).json() as Promise<LoginResponse>;
}

/** A player without a page, for tests and scripts: talks to the server through the client's own network code. */
export class Visitor {
  static readonly SERVER = 3;
  readonly net = new NetMgr();
  token = '';

  constructor(private readonly server: RunningServer) {
    Socket.WebSocket = WebSocket as unknown as typeof globalThis.WebSocket;
    // The instance is shared, so the newest visitor replaces the previous one there. The methods
    // below use `this.net`, which keeps each visitor on its own connection.
    NetMgr.mInstance = this.net;
    this.net.init(new NetRegist());
  }

  /** Logs in and loads the character, which is created if the account has none. */
  static async enter(server: RunningServer, account: string): Promise<Visitor> {
    const visitor = new Visitor(server);
    visitor.token = (await loginByHttp(server, account)).Token;
    await visitor.connect();
    await visitor.login();
    await visitor.request(C2S_CreatePlayer.create({ Player: { Name: account, Sex: 1 } }), S2C_CreatePlayer);
    await visitor.request(C2S_LoadPlayer.create({ IsAll: 1 }), S2C_LoadPlayerDone);
    return visitor;
  }

  connect(): Promise<void> {
    // Listens before connecting, so that the event can't be missed. It doesn't tell whose
    // connection succeeded, so connect visitors one after another.
    const ready = new Promise<void>((done) => ListenerMgr.inst.once(ListenerType.Net_OnConnectSuccess, this, () => done()));
    this.net.Connect(toSocketUrl(`ws://${this.server.address}`));
    return ready;
  }

  async login(): Promise<number> {
    const ask = (SerialToken: string) => this.request(C2S_LoginAccountReq.create({ Token: this.token, ShowSvrId: Visitor.SERVER, SerialToken }), S2C_LoginAccountResp);
    // Code 1 asks for a second round that repeats the login with the `SerialToken` just received;
    // any other code is final.
    const first = await ask('');
    return first.Code === 1 ? (await ask(first.SerialToken)).Code : first.Code;
  }

  request<A extends { Code: number }>(message: object, type: MessageType<A>): Promise<A> {
    return new Promise((done) => void this.net.Send(message, type, Handler.create(null, done), false));
  }

  /** Waits for the next message of this type that the server pushes and that `isWanted` accepts. */
  waitForMessage<T extends object>(type: MessageType<T>, isWanted: (message: T) => boolean = () => true): Promise<T> {
    // Only messages that arrive after this call count, so call it before triggering the push.
    // Rejected messages leave the listener in place.
    const id = this.net.netproto!.GetIdByMsgType(type.create());
    return new Promise((done) => {
      const receive = (message: T) => {
        if (!isWanted(message)) return;
        this.net.ClearListen(id, this, receive);
        done(message);
      };
      this.net.Listen(id, this, receive);
    });
  }

  close(): void {
    this.net.Disconnect();
    ListenerMgr.inst.offAllCaller(this);
  }
}
