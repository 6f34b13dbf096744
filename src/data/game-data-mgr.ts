import {
  C2S_CheckPlayerInfo, C2S_ResCompareFight, type FriendBaseInfo, type MapPetCatchStatus, S2C_CheckPlayerInfo, type S2C_NoticePlayerCompareFight,
  S2C_ResCompareFight, type S2C_WaitingRoom_Invite_Receive,
} from '@proto';
import { getTrueItem } from '@/config/queries/items.ts';
import { windows } from '@/framework/above.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { CopyrightMgr, type ServerUpdate } from '@/framework/copyright.ts';
import { current } from '@/framework/host-bridge.ts';
import { QuickPage } from '@/framework/quick-page.ts';
import { startSettings } from '@/framework/settings.ts';
import * as switches from '@/framework/switches.ts';
import { ask } from '@/net/ask.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { systemTimer } from '@/platform/timer.ts';
import { guide, screens } from './above.ts';
import { AccountData } from './account-data.ts';
import { ActivityData } from './activity-data.ts';
import { BagData } from './bag-data.ts';
import { BattleData } from './battle-data.ts';
import { CatchRoomData } from './catch-room-data.ts';
import { CatchSceneData } from './catch-scene-data.ts';
import { ChatData } from './chat-data.ts';
import { CatchPkData, FirstWinData } from './contest-data.ts';
import { EmailData } from './email-data.ts';
import { DuelStatus } from './enums.ts';
import { FarmData } from './farm-data.ts';
import { GymData } from './gym-data.ts';
import { HangupData } from './hangup-data.ts';
import { KivaDexData } from './kiva-dex-data.ts';
import { MarketData } from './market-data.ts';
import { LotteryData, PushGiftData } from './offers.ts';
import { PlayerData } from './player-data.ts';
import { PvpCaches } from './pvp-caches.ts';
import { RankData } from './rank-data.ts';
import { rootIs } from './root.ts';
import { GameRuntimeConfig } from './runtime-config.ts';
import { SearchData } from './search-data.ts';
import { ShopData } from './shop-data.ts';
import { TaskData } from './task-data.ts';

/** Waits for the player's answer: a duel, an invitation to a contest or a friend request. */
export type PlayerRequest = S2C_NoticePlayerCompareFight | S2C_WaitingRoom_Invite_Receive | FriendBaseInfo;
const isDuel = (request: PlayerRequest): request is S2C_NoticePlayerCompareFight => 'LeftTime' in request;

const DUEL_SECONDS = 10;
const CARD_AGE = 600;
const REQUESTS = 'UI_好友_交互提示';

/**
 * The root of everything that the client knows of the player. The way back to login drops it whole, so reach it through
 * `getInstance()` each time and never keep it or one of its models.
 */
export class GameDataMgr extends PvpCaches {
  private static instance: GameDataMgr | null = null;

  readonly runtimeConfig = GameRuntimeConfig.inst;
  readonly accountData = new AccountData();
  readonly playerData = new PlayerData();
  readonly activity = new ActivityData();
  readonly catchSceneData = new CatchSceneData();
  readonly bagData = new BagData();
  readonly roomData = new CatchRoomData();
  readonly hangupData = new HangupData();
  readonly battleData = new BattleData();
  readonly chatData = new ChatData();
  readonly marketData = new MarketData();
  readonly searchData = new SearchData();
  readonly farmData = new FarmData();
  readonly rankData = new RankData();
  readonly shopData = new ShopData();
  readonly taskData = new TaskData();
  readonly catchPkData = new CatchPkData();
  readonly emailData = new EmailData();
  readonly kivaDexData = new KivaDexData();
  readonly firstWinData = new FirstWinData();
  readonly lotteryData = new LotteryData();
  readonly pushGiftData = new PushGiftData();
  readonly gymData = new GymData();

  /** Cards of other players by id; `Code` holds the second at which a card was fetched. */
  readonly otherPlayerInfo = new Map<string, S2C_CheckPlayerInfo>();
  /** The request notice shows this very list and counts its entries down. */
  commonRequests: PlayerRequest[] = [];
  /** Whom the player has asked for a duel. */
  pvpCurrentPlayerId: string | null = null;
  allMapPetCatchStatusList: MapPetCatchStatus[] = [];
  /** A character was just created; the host is told once. */
  newRole = false;
  /** A pet has just got a star. */
  hasStarEffect = false;

  static getInstance(): GameDataMgr {
    return (this.instance ??= new GameDataMgr());
  }
  static get hangupData(): HangupData {
    return this.getInstance().hangupData;
  }
  static get svrUpdateUrl(): string {
    return startSettings.GAME_SERVER_UPDATE_URL ?? '';
  }

  get svrData(): ServerUpdate | null {
    return CopyrightMgr.getInstance().svrData;
  }
  getExtension = switches.getExtension;
  getResFlag = switches.getResFlag;
  getLoginFlag = switches.getLoginFlag;
  getSuperLoginFlag = switches.getSuperLoginFlag;
  isSuperLogin = switches.isSuperLogin;
  getSuperLoginUrl = switches.getSuperLoginUrl;
  getLoginUrl = switches.getLoginUrl;
  getNoticeUrl = switches.getNoticeUrl;
  getCreatePlayerChannel = switches.getCreatePlayerChannel;
  getExchangeRage = switches.getExchangeRage;
  getSandboxFlag = switches.getSandboxFlag;
  getPayMessagePath = () => switches.getExtension('pay_message_path');
  isAndroidPlatform = () => current.bridge.getPlatform() === 'android';
  isiOSCopyright = () => CopyrightMgr.getInstance().isCopyright && current.bridge.getPlatform() === 'ios';
  getPlatformFlag = () => (current.bridge.getPlatform() === 'ios' ? 1 : 2);

  getOtherPlayerInfo(id: string, server = 0, done?: (card: S2C_CheckPlayerInfo) => void): void {
    const now = () => GameTimeMgr.getInstance().secondTime;
    const held = this.otherPlayerInfo.get(id);
    if (held && now() - held.Code < CARD_AGE) return done?.(held);
    ask(this, C2S_CheckPlayerInfo.create({ PlayerId: id, RealSvrId: server }), S2C_CheckPlayerInfo, (card) => {
      card.Code = now();
      this.otherPlayerInfo.set(id, card);
      done?.(card);
    });
  }

  /** A duel request, or the answer to the player's own one. */
  addPvpNotice(notice: S2C_NoticePlayerCompareFight): void {
    const free = this.battleData.checkIsCanAcceptPVPFight();
    if (free && notice.PlayerId === this.pvpCurrentPlayerId) return this.answeredDuel(notice);
    if (notice.Status !== DuelStatus.asks) return;
    if (!free || this.pvpCurrentPlayerId || guide.isGuiding()) return this.answerDuel(notice, DuelStatus.refuses);
    notice.LeftTime ||= DUEL_SECONDS;
    this.commonRequests.push(notice);
    this.showRequests();
  }
  private answeredDuel(notice: S2C_NoticePlayerCompareFight): void {
    // Both have asked each other.
    if (notice.Status === DuelStatus.asks) return this.answerDuel(notice, DuelStatus.accepts);
    const accepted = notice.Status === DuelStatus.accepts;
    windows.showTip(ConfigHelper.getClientTip(accepted ? '对方接受切磋' : '对方拒绝切磋'));
    if (!accepted) this.pvpCurrentPlayerId = null;
  }
  private answerDuel({ PlayerId }: S2C_NoticePlayerCompareFight, Status: number): void {
    ask(this, C2S_ResCompareFight.create({ PlayerId, Status }), S2C_ResCompareFight);
  }

  showRequests(): void {
    screens.open(REQUESTS, this.commonRequests);
  }
  delRequestNotice(entry: PlayerRequest): void {
    const at = this.commonRequests.indexOf(entry);
    if (at >= 0) this.commonRequests.splice(at, 1);
    if (this.commonRequests.length) this.showRequests();
    else screens.close(REQUESTS);
  }
  /** Refuses all duels but the accepted one, and forgets the rest. */
  delAllRequest(accepted?: PlayerRequest): void {
    for (const request of this.commonRequests) {
      if (request === accepted || !isDuel(request) || !NetMgr.getInstance().isConnect()) continue;
      console.log('===============拒绝邀请===========,', request.PlayerName);
      ask(this, C2S_ResCompareFight.create({ PlayerId: request.PlayerId, Status: DuelStatus.refuses }), S2C_ResCompareFight, undefined, { fail: () => {} });
    }
    this.commonRequests = [];
    screens.close(REQUESTS);
  }

  initAllMapPetCahtchStatus(list: readonly MapPetCatchStatus[]): void {
    this.allMapPetCatchStatusList = [...list];
  }
  /** In the collection of the land where the player catches; a shiny pet counts as its species. */
  noteCatch(pet: number, ball: number): void {
    const species = getTrueItem(pet), map = this.roomData.roomInfo?.MapId;
    const status = this.allMapPetCatchStatusList.find(({ MapId, PetId }) => MapId === map && PetId === species);
    if (status) status.BallId = ball;
  }

  /** On the way back to login. What features keep of the player beside this goes by `onLogout`. */
  disponse(): void {
    console.log('[清理数据]........登出........清理数据............');
    this.hangupData.dispose();
    this.battleData.disponse();
    this.runtimeConfig.disponse();
    this.pvpBattleCurrentPlayCallback = null;
    systemTimer.clearAll(this);
    QuickPage.inst.dispose();
    GameTimeMgr.getInstance().stopGameTime();
    GameDataMgr.instance = null;
  }
}

rootIs(() => GameDataMgr.getInstance());
