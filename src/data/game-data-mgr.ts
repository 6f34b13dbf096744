import { C2S_CheckPlayerInfo, type MapPetCatchStatus, S2C_CheckPlayerInfo } from '@proto';
import { getTrueItem } from '@/config/queries/items.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ListenerMgr } from '@/framework/events.ts';
import { CopyrightMgr, type ServerUpdate } from '@/framework/host/copyright.ts';
import { current } from '@/framework/host/bridge.ts';
import { QuickPage } from '@/framework/scenes/quick-page.ts';
import { startSettings } from '@/framework/host/settings.ts';
import * as switches from '@/framework/host/switches.ts';
import { CachedAnswer } from '@/net/cached-answer.ts';
import { systemTimer } from '@/platform/timer.ts';
import { AccountData } from './player/account-data.ts';
import { ActivityData } from './shop/activity-data.ts';
import { BagData } from './bag/bag-data.ts';
import { BattleData } from './battle/battle-data.ts';
import { CatchRoomData } from './catch/catch-room-data.ts';
import { CatchSceneData } from './catch/catch-scene-data.ts';
import { ChatData } from './social/chat-data.ts';
import { CatchPkData, FirstWinData } from './catch/contest-data.ts';
import { EmailData } from './social/email-data.ts';
import { FarmData } from './side/farm-data.ts';
import { GymData } from './gym/gym-data.ts';
import { HangupData } from './idle/hangup-data.ts';
import { KivaDexData } from './side/kiva-dex-data.ts';
import { MarketData } from './shop/market-data.ts';
import { LotteryData, PushGiftData } from './shop/offers.ts';
import { PvpData } from './arena/pvp-data.ts';
import { FriendData } from './social/friends.ts';
import { HelpPetData } from './social/help-pets.ts';
import { RequestData } from './social/requests.ts';
import { ExpeditionData } from './side/expedition-data.ts';
import { SkyTowerData } from './side/sky-tower.ts';
import { PlayerData } from './player/player-data.ts';
import { RankData } from './arena/rank-data.ts';
import { setRootGetter } from './root.ts';
import { GameRuntimeConfig } from './runtime-config.ts';
import { SearchData } from './side/search-data.ts';
import { ShopData } from './shop/shop-data.ts';
import { TaskData } from './side/task-data.ts';

const CARD_CACHE_SECONDS = 600;

/**
 * The root of everything that the client knows about the player. It is discarded on logout, so call `getInstance()` each time and never
 * store it or one of its models.
 */
export class GameDataMgr {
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
  readonly pvpData = new PvpData();
  readonly friendData = new FriendData();
  readonly helpPetData = new HelpPetData();
  readonly requestData = new RequestData();
  readonly skyTowerData = new SkyTowerData();
  readonly expeditionData = new ExpeditionData();

  /** Profile cards of other players. Key: player id. */
  readonly otherPlayerInfo = new Map<string, CachedAnswer<S2C_CheckPlayerInfo>>();
  allMapPetCatchStatusList: MapPetCatchStatus[] = [];
  /** Whether the player has just created a character. Reset once the host has been told. */
  newRole = false;
  /** Whether a pet has just gained a star, for which the level page still has to play an effect. */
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
  /** Whether this is the review edition on iOS. */
  isiOSCopyright = () => CopyrightMgr.getInstance().isCopyright && current.bridge.getPlatform() === 'ios';
  getPlatformFlag = () => (current.bridge.getPlatform() === 'ios' ? 1 : 2);

  getOtherPlayerInfo(id: string, server = 0, done?: (card: S2C_CheckPlayerInfo) => void): void {
    const known = this.otherPlayerInfo.get(id);
    // Until a card has come, each call makes a new request: the earlier one may have named the wrong server.
    const card = known?.data ? known : new CachedAnswer(() => C2S_CheckPlayerInfo.create({ PlayerId: id, RealSvrId: server }), S2C_CheckPlayerInfo, CARD_CACHE_SECONDS);
    this.otherPlayerInfo.set(id, card);
    card.get(done);
  }

  initAllMapPetCahtchStatus(list: readonly MapPetCatchStatus[]): void {
    this.allMapPetCatchStatusList = [...list];
  }
  /** Records a catch in the collection of the current map. A shiny pet counts as its ordinary species. */
  recordCatch(pet: number, ball: number): void {
    const species = getTrueItem(pet), map = this.roomData.roomInfo?.MapId;
    const status = this.allMapPetCatchStatusList.find(({ MapId, PetId }) => MapId === map && PetId === species);
    if (status) status.BallId = ball;
  }

  /** Called on logout. Features that store data about the player elsewhere clear it in `logoutCallbacks`. */
  disponse(): void {
    console.log('[清理数据]........登出........清理数据............');
    this.hangupData.dispose();
    this.battleData.disponse();
    this.runtimeConfig.disponse();
    this.pvpData.dispose();
    ListenerMgr.inst.offAllCaller(this.activity);
    systemTimer.clearAll(this);
    QuickPage.inst.dispose();
    GameTimeMgr.getInstance().stopGameTime();
    GameDataMgr.instance = null;
  }
}

setRootGetter(() => GameDataMgr.getInstance());

/** Returns the current `GameDataMgr`. Don't store it: a logout replaces it. */
export const data = () => GameDataMgr.getInstance();
