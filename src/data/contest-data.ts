import type { S2C_CatchContestInfo, S2C_FirstWin, S2C_FirstWinList, S2C_WaitingRoom_Invite_Receive } from '@proto';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { guide, screens } from './above.ts';
import { gameData } from './root.ts';

/** Seconds for which an invitation stays in the request notice. */
const INVITE_SECONDS = 6;

/** The catch contest: the player's season, and invitations to a waiting room. */
export class CatchPkData {
  ContestInfo: S2C_CatchContestInfo | null = null;

  updateContestInfo(message: S2C_CatchContestInfo): void {
    this.ContestInfo = message;
    ListenerMgr.inst.event(GameEventType.CatchPkInfo_update);
  }
  /** Points of a catcher in the current room. */
  updatePlayerScore(player: string, score: number): void {
    const catcher = gameData().roomData.roomInfo?.Catcher.find((c) => c.PlayerId === player);
    if (!catcher) return console.log('没有该玩家信息');
    catcher.CatchScore = score;
    ListenerMgr.inst.event(GameEventType.CatchPkInfo_update);
  }
  onReceiveInvite(invitation: S2C_WaitingRoom_Invite_Receive): void {
    const busy = screens.get('UI_捉宠_房间界面') || screens.get('UI_捉宠_匹配新') || guide.isGuiding();
    if (busy || !invitation.InvitePlayer) return;
    invitation.InvitePlayer.CreateTime = INVITE_SECONDS;
    gameData().commonRequests.push(invitation);
    gameData().showRequests();
  }
}

/** Boxes for the first win of a day, by `FirstWinType`. */
export class FirstWinData {
  readonly map = new Map<number, S2C_FirstWin>();

  init({ List }: S2C_FirstWinList): void {
    for (const box of List) this.map.set(box.Type, box);
  }
  updateFirstWinData(box: S2C_FirstWin): void {
    this.map.set(box.Type, box);
    ListenerMgr.inst.event(GameEventType.FirstWinInfo_update, box.Type);
  }
}
