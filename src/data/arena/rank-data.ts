import { C2S_GlobalRank, C2S_QueRank, S2C_GlobalRank, S2C_QueRank } from '@proto';
import { Kept } from '@/net/kept.ts';
import { RankPanelType, RankType } from '../enums.ts';

type Own = ((board: S2C_QueRank) => void) | null;
type Global = ((board: S2C_GlobalRank) => void) | null;

const own = (Type: RankType, age = 30) => new Kept(() => C2S_QueRank.create({ Type }), S2C_QueRank, age);
const global = (type: RankPanelType, age: number) => new Kept(() => C2S_GlobalRank.create({ RankType: type }), S2C_GlobalRank, age);

/** Leaderboards, each cached for some seconds. If a board's `time` is set to 0, the next `get` asks the server. */
export class RankData {
  readonly mainPass = own(RankType.主线通关, 180);
  readonly skyTowerSingleRank = own(RankType.天空之塔);
  readonly pvpLeagueRank = own(RankType.PVP竞技场);
  readonly pvpLegionRank = own(RankType.军团之争);
  readonly gymNum = own(RankType.道馆数量);
  readonly gymTrain = own(RankType.道馆训练);
  readonly gymChallenge = own(RankType.道馆挑战);
  readonly fightRank = own(RankType.战力);
  readonly achvRank = own(RankType.成就);
  /** Cached without a time limit, because it changes only with the season. */
  readonly gymSeasonTop = own(RankType.道馆赛季Top, Number.POSITIVE_INFINITY);
  readonly skyTowerGlobalRank = global(RankPanelType.全服天空之塔排行, 600);
  readonly pvpTeamUpRank = global(RankPanelType.组队战, 30);
  readonly catchPkRank = global(RankPanelType.捕虫大会, 180);
  readonly catchPkDaliyRank = global(RankPanelType.捕虫大会每日排行, 180);
  readonly gymActive = global(RankPanelType.道馆活跃排行榜, 180);
  /** Boards that `getSingleRankData` has fetched. Key: `RankType`. */
  readonly rankMap = new Map<number, Kept<S2C_QueRank>>();

  getMainPassRankData = (done?: Own) => this.mainPass.get(done);
  getSkyTowerSingleRankData = (done?: Own) => this.skyTowerSingleRank.get(done);
  getPvpLeagueRankData = (done?: Own) => this.pvpLeagueRank.get(done);
  getPvpLegionRankData = (done?: Own) => this.pvpLegionRank.get(done);
  getGymNumRankData = (done?: Own) => this.gymNum.get(done);
  getGymTrainRankData = (done?: Own) => this.gymTrain.get(done);
  getGymChallengeRankData = (done?: Own) => this.gymChallenge.get(done);
  getFightRankData = (done?: Own) => this.fightRank.get(done);
  getAchvRankData = (done?: Own) => this.achvRank.get(done);
  getGymSeasonTopRankData = (done?: Own) => this.gymSeasonTop.get(done);
  getSkyTowerGlobalRankData = (done?: Global) => this.skyTowerGlobalRank.get(done);
  getPvpTeamUpRankData = (done?: Global) => this.pvpTeamUpRank.get(done);
  getCatchPkRankData = (done?: Global) => this.catchPkRank.get(done);
  getCatchPkDaliyRankData = (done?: Global) => this.catchPkDaliyRank.get(done);
  getGymActiveRankData = (done?: Global) => this.gymActive.get(done);

  getSingleRankData(kind: RankType, done?: Own): void {
    const board = this.rankMap.get(kind) ?? own(kind);
    this.rankMap.set(kind, board);
    board.get(done);
  }
}
