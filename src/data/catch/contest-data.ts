import {
  C2S_FirstWin_GetReward, type CatchRoomPlayerInfo, type FriendBaseInfo, type S2C_CatchContestInfo, type S2C_FirstWin, S2C_FirstWin_GetReward, type S2C_FirstWinList,
  type S2C_WaitingRoom_Invite_Receive,
} from '@proto';
import { getContestMapId, getContestSetting, isContestOpenAt } from '@/config/queries/modes/contest.ts';
import { GetCatchEventConfigTable } from '@/config/tables/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { guide, screens } from '../higher-layers.ts';
import { gameData } from '../root.ts';

/** Seconds for which an invitation stays in the request notice. */
const INVITATION_DISPLAY_SECONDS = 6;
/** Seconds for which a friend counts as invited. */
export const INVITE_COOLDOWN_SECONDS = 60;
const nowSeconds = () => GameTimeMgr.getInstance().secondTime;

/** The catch contest: the player's season, and invitations to a waiting room. */
export class CatchPkData {
  ContestInfo: S2C_CatchContestInfo | null = null;
  private readonly invitedFriendsData = new Map<string, { friend: FriendBaseInfo; at: number }>();

  static getConfig = (key: string) => GetCatchEventConfigTable().Get_key(key)?.[0];
  static get CatchPkMapId(): number {
    return getContestMapId();
  }
  /** Seconds before the end from which the clock shows a warning colour. */
  static get roomCountDownTime(): number {
    return getContestSetting('catchRoomCountDown')[0] ?? 0;
  }

  checkIsInOpen(): boolean {
    return isContestOpenAt(GameTimeMgr.getInstance());
  }

  inviteFriend(friend: FriendBaseInfo): void {
    this.invitedFriendsData.set(friend.PlayerId, { friend, at: nowSeconds() });
  }
  /** Friends whom the player has invited in the last minute. */
  get invitedFriends(): FriendBaseInfo[] {
    for (const [id, { at }] of this.invitedFriendsData) if (nowSeconds() - at > INVITE_COOLDOWN_SECONDS) this.invitedFriendsData.delete(id);
    return [...this.invitedFriendsData.values()].map(({ friend }) => friend);
  }

  updateContestInfo(message: S2C_CatchContestInfo): void {
    this.ContestInfo = message;
    // The cached leaderboards are outdated now.
    const { catchPkRank, catchPkDaliyRank } = gameData().rankData;
    catchPkRank.time = catchPkDaliyRank.time = 0;
    ListenerMgr.inst.event(GameEventType.CatchPkInfo_update);
  }
  /** Sets the points of a catcher in the current room. */
  updatePlayerScore(player: string, score: number): void {
    const catcher = gameData().roomData.roomInfo?.Catcher.find((c) => c.PlayerId === player);
    if (!catcher) return console.log('没有该玩家信息');
    catcher.CatchScore = score;
    ListenerMgr.inst.event(GameEventType.CatchPkInfo_update);
  }
  /** The room's catchers, the best first. */
  get playersInfo(): CatchRoomPlayerInfo[] {
    return gameData().roomData.roomInfo?.Catcher.sort((a, b) => b.CatchScore - a.CatchScore) ?? [];
  }
  onReceiveInvite(invitation: S2C_WaitingRoom_Invite_Receive): void {
    const busy = screens.get('UI_捉宠_房间界面') || screens.get('UI_捉宠_匹配新') || guide.isGuiding();
    if (busy || !invitation.InvitePlayer) return;
    invitation.InvitePlayer.CreateTime = INVITATION_DISPLAY_SECONDS;
    gameData().requestData.commonRequests.push(invitation);
    gameData().requestData.showRequests();
  }
}

/** Reward boxes for the first win of a day, by `FirstWinType`. */
export class FirstWinData {
  readonly map = new Map<number, S2C_FirstWin>();

  init({ List }: S2C_FirstWinList): void {
    for (const box of List) this.map.set(box.Type, box);
  }
  updateFirstWinData(box: S2C_FirstWin): void {
    this.map.set(box.Type, box);
  }

  /** Claims the reward and shows it. */
  static getFirWinRewards(Type: number, done?: () => void): void {
    ask(FirstWinData, C2S_FirstWin_GetReward.create({ Type }), S2C_FirstWin_GetReward, ({ RewardData }) => {
      screens.showRewards(RewardData);
      done?.();
    });
  }
}
