import type { MessageName, MessageOf } from '@proto';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetId } from '@/net/net-regist.ts';

type Heard = Extract<MessageName, `S2C_${string}`>;
type Reader<K extends Heard> = { [N in K]: (message: MessageOf<N>) => void };

/** Passes messages from the server to a window. Messages that arrive while the window's files are still loading are kept for it. */
class News<K extends Heard> {
  private waits = false;
  private held: [K, object][] = [];
  private reader: Reader<K> | null = null;

  /** `begins`: messages that make the window open. `names`: messages that the window reads. */
  constructor(private readonly begins: readonly Heard[], private readonly names: readonly K[]) {}

  listen(): void {
    const net = NetMgr.getInstance();
    for (const name of this.names) net.Listen(NetId[name], this, (message) => this.hear(name, message));
    for (const name of this.begins) net.Listen(NetId[name], this, () => {
      this.waits = !this.reader;
      this.held = [];
    });
  }
  private hear(name: K, message: object): void {
    if (this.reader) this.reader[name](message as never);
    else if (this.waits) this.held.push([name, message]);
  }
  read(reader: Reader<K>): void {
    this.reader = reader;
    for (const [name, message] of this.held.splice(0)) this.hear(name, message);
  }
  stop(): void {
    this.reader = null;
    this.waits = false;
    this.held = [];
  }
}

export const waitingNews = new News(['S2C_EnterWaitingRoom'], ['S2C_SyncWaitingRoomPlayerInfo', 'S2C_WaitingRoom_Countdown', 'S2C_EnterCatchRoom']);
export const matchNews = new News(['S2C_EnterCatchRoom', 'S2C_ReconnectCatchRoomInfo'], ['S2C_ContestCatchEnd', 'S2C_KickCatchRoom']);
