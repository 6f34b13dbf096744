import { logoutCallbacks, startup } from '@/framework/higher-layers.ts';
import { UIMgr } from '@/ui/index.ts';
import { mustWait } from '@/ui/navigation/interruptions.ts';
import { C2S_ReconnectCatchRoom, S2C_ReconnectCatchRoomInfo } from '@proto';
import { catchRoom, data, loginNote } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { MessageSystem, showErrorCode } from './message-system.ts';

export const S2C_KickassSystem = new MessageSystem({
  S2C_Kickass() {
    loginNote.showShowPreError = ConfigHelper.getClientTip('服务器主动踢出');
    NetMgr.getInstance().kickass = true;
    startup.backToLoginScene(true);
  },
});

const MAX_TRIES = 3;

/**
 * After a lost connection the server may keep the player's seat in a catch room. For each notice of this, the player is asked once whether to return
 * to the room: on the next visit to the main city.
 */
class RejoinSystem extends MessageSystem {
  /** Whether the server has kept a seat about which the player hasn't been asked yet. */
  canReconnect = false;
  /** Number of the current try, starting with 1. */
  reconnectTime = 1;
  /** Server time in seconds until which the seat is reserved. */
  private expiresAt = 0;

  constructor() {
    super({
      S2C_ReconnectCatchRoom: (notice) => {
        this.canReconnect = true;
        this.reconnectTime = 1;
        this.expiresAt = notice.EndTime || Infinity;
        catchRoom.onRejoinOffered(notice);
      },
      // A player who enters another room gives up the old seat.
      S2C_EnterCatchRoom: (answer) => this.onEntered(answer),
      // After a reconnect, a room that is still open returns to the seat by itself.
      S2C_ReconnectCatchRoomInfo: (answer) => this.onEntered(answer),
    });
  }
  private onEntered({ Code }: { Code: number }): void {
    if (Code === ErrorCode.Sucess) this.canReconnect = false;
  }
  override onInit(): void {
    super.onInit();
    ListenerMgr.inst.on(GameEventType.ToHomeScene, this, this.offerRejoin);
    logoutCallbacks.push(() => void (this.canReconnect = false));
  }

  /** Asks the player whether to return to the room. */
  private offerRejoin(): void {
    if (!this.canReconnect || mustWait('returnToCatchRoom', () => this.offerRejoin())) return;
    this.canReconnect = false;
    if (GameTimeMgr.getInstance().secondTime < this.expiresAt) this.askPlayer();
  }
  /** Also called when the server refuses to let the player into a room because of the seat in another one. */
  askPlayer(): void {
    UIMgr.getInstance().showPopupTipWindow2Btn('捕捉场景', '是否重连捕捉房间', () => this.answer(false), () => this.answer(true));
  }

  private answer(IsReconnect: boolean): void {
    const onAnswer = (answer: S2C_ReconnectCatchRoomInfo) => {
      console.log('重连中');
      catchRoom.onRejoinAnswered(answer, IsReconnect);
    };
    const fail = (code: number) => {
      if (++this.reconnectTime > MAX_TRIES) return showErrorCode(code);
      console.log('继续重连');
      this.answer(IsReconnect);
    };
    ask(this, C2S_ReconnectCatchRoom.create({ IsReconnect }), S2C_ReconnectCatchRoomInfo, onAnswer, { fail });
  }
}
export const S2C_ReconnectCatchRoom = new RejoinSystem();

export const S2C_SyncCatchRoomPlayerInfoSystem = new MessageSystem({
  S2C_SyncCatchRoomPlayerInfo(message) {
    if (catchRoom.isReady()) return;
    console.log('场景还没准备好消息就到了', message);
    data().roomData.beforeReady.push(message);
  },
});
