/*
 * Keeps one answer cache per ranking board and hands the boards to callers through callbacks. Two
 * small factories pair a request with its answer type and an age in seconds, one for single-server
 * boards and one for global boards. The getters pass `done` straight to the cache of their board,
 * which decides whether a request is needed. Boards without a field of their own are reached by
 * kind, through a map that fills on demand.
 */
import { C2S_GlobalRank, C2S_QueRank, S2C_GlobalRank, S2C_QueRank } from '@proto';
import { CachedAnswer } from '@/net/cached-answer.ts';
import { RankPanelType, RankType } from '../enums.ts';

type ServerRankCallback = ((board: S2C_QueRank) => void) | null;
type GlobalRankCallback = ((board: S2C_GlobalRank) => void) | null;

/**
 * The parameter is spelled `Type` because the shorthand makes it the field of the request. Without
 * an explicit age a board lasts 30 seconds.
 */
const createServerRankCache = (Type: RankType, age = 30) => new CachedAnswer(() => C2S_QueRank.create({ Type }), S2C_QueRank, age);
const createGlobalRankCache = (type: RankPanelType, age: number) => new CachedAnswer(() => C2S_GlobalRank.create({ RankType: type }), S2C_GlobalRank, age);

/** Leaderboards, each cached for some seconds. If a board's `time` is set to 0, the next `get` asks the server. */
export class RankData {
  /** Players by their furthest main-line level. */
  readonly mainPass = createServerRankCache(RankType.主线通关, 180);
  readonly skyTowerSingleRank = createServerRankCache(RankType.天空之塔);
  /**
   * `PvpData.updateLeague` sets the `time` of this board to 0 when the season data changes, so the
   * object must stay the same one that the getter reads.
   */
  readonly pvpLeagueRank = createServerRankCache(RankType.PVP竞技场);
  readonly pvpLegionRank = createServerRankCache(RankType.军团之争);
  readonly gymNum = createServerRankCache(RankType.道馆数量);
  readonly gymTrain = createServerRankCache(RankType.道馆训练);
  readonly gymChallenge = createServerRankCache(RankType.道馆挑战);
  readonly fightRank = createServerRankCache(RankType.战力);
  readonly achvRank = createServerRankCache(RankType.成就);
  /** Cached without a time limit, because it changes only with the season. */
  readonly gymSeasonTop = createServerRankCache(RankType.道馆赛季Top, Number.POSITIVE_INFINITY);
  readonly skyTowerGlobalRank = createGlobalRankCache(RankPanelType.全服天空之塔排行, 600);
  readonly pvpTeamUpRank = createGlobalRankCache(RankPanelType.组队战, 30);
  readonly catchPkRank = createGlobalRankCache(RankPanelType.捕虫大会, 180);
  readonly catchPkDaliyRank = createGlobalRankCache(RankPanelType.捕虫大会每日排行, 180);
  readonly gymActive = createGlobalRankCache(RankPanelType.道馆活跃排行榜, 180);
  /** Boards that `getSingleRankData` has fetched. Key: `RankType`. */
  readonly rankMap = new Map<number, CachedAnswer<S2C_QueRank>>();

  /**
   * The getters are arrow fields, so they keep `this` when passed around as plain functions.
   */
  getMainPassRankData = (done?: ServerRankCallback) => this.mainPass.get(done);
  getSkyTowerSingleRankData = (done?: ServerRankCallback) => this.skyTowerSingleRank.get(done);
  getPvpLeagueRankData = (done?: ServerRankCallback) => this.pvpLeagueRank.get(done);
  getPvpLegionRankData = (done?: ServerRankCallback) => this.pvpLegionRank.get(done);
  getGymNumRankData = (done?: ServerRankCallback) => this.gymNum.get(done);
  getGymTrainRankData = (done?: ServerRankCallback) => this.gymTrain.get(done);
  getGymChallengeRankData = (done?: ServerRankCallback) => this.gymChallenge.get(done);
  getFightRankData = (done?: ServerRankCallback) => this.fightRank.get(done);
  getAchvRankData = (done?: ServerRankCallback) => this.achvRank.get(done);
  getGymSeasonTopRankData = (done?: ServerRankCallback) => this.gymSeasonTop.get(done);
  getSkyTowerGlobalRankData = (done?: GlobalRankCallback) => this.skyTowerGlobalRank.get(done);
  getPvpTeamUpRankData = (done?: GlobalRankCallback) => this.pvpTeamUpRank.get(done);
  getCatchPkRankData = (done?: GlobalRankCallback) => this.catchPkRank.get(done);
  getCatchPkDaliyRankData = (done?: GlobalRankCallback) => this.catchPkDaliyRank.get(done);
  getGymActiveRankData = (done?: GlobalRankCallback) => this.gymActive.get(done);

  /** Passes the leaderboard of a kind to `done`. It covers the player's own server. */
  getSingleRankData(kind: RankType, done?: ServerRankCallback): void {
    // A board made here is separate from the field of the same kind: `RankType.主线通关` gets 30
    // seconds here, but 180 in `mainPass`, and resetting one leaves the other as it was.
    const board = this.rankMap.get(kind) ?? createServerRankCache(kind);
    this.rankMap.set(kind, board);
    board.get(done);
  }
}
