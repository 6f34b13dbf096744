import { C2S_GlobalRank, C2S_QueRank, type MessageType, S2C_GlobalRank, S2C_QueRank } from '@proto';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ask } from '@/net/ask.ts';
import { RankPanelType, RankType } from '../enums.ts';

type Own = Heard<S2C_QueRank>;
type Global = Heard<S2C_GlobalRank>;
type Heard<A> = ((board: A) => void) | null;
type Fields<T> = { [K in keyof RankData]: RankData[K] extends T ? K : never }[keyof RankData];

const now = () => GameTimeMgr.getInstance().secondTime;

/** Leaderboards, each kept for some seconds. Writing 0 as the time of a board makes its next reader ask the server. */
export class RankData {
  mainPass: S2C_QueRank | null = null;
  mainPassTime = 0;
  skyTowerSingleRank: S2C_QueRank | null = null;
  skyTowerSingleRankTime = 0;
  pvpLeagueRank: S2C_QueRank | null = null;
  pvpLeagueGlobalRankTime = 0;
  pvpLegionRank: S2C_QueRank | null = null;
  pvpLegionRankTime = 0;
  gymNum: S2C_QueRank | null = null;
  gymNumTime = 0;
  gymTrain: S2C_QueRank | null = null;
  gymTrainTime = 0;
  gymChallenge: S2C_QueRank | null = null;
  gymChallengeTime = 0;
  fightRank: S2C_QueRank | null = null;
  fightRankTime = 0;
  achvRank: S2C_QueRank | null = null;
  achvRankTime = 0;
  /** Changes with the season only: asked for once. */
  gymSeasonTop: S2C_QueRank | null = null;
  skyTowerGlobalRank: S2C_GlobalRank | null = null;
  skyTowerGlobalRankTime = 0;
  pvpTeamUpRank: S2C_GlobalRank | null = null;
  pvpTeamUpRankTime = 0;
  catchPkRank: S2C_GlobalRank | null = null;
  catchPkRankTime = 0;
  catchPkDaliyRank: S2C_GlobalRank | null = null;
  catchPkDaliyRankTime = 0;
  gymActive: S2C_GlobalRank | null = null;
  gymActiveTime = 0;
  /** By `RankType`. */
  readonly rankMap = new Map<number, S2C_QueRank>();
  readonly rankTimeMap = new Map<number, number>();

  getMainPassRankData = (done?: Own) => this.own('mainPass', 'mainPassTime', RankType.主线通关, 180, done);
  getSkyTowerSingleRankData = (done?: Own) => this.own('skyTowerSingleRank', 'skyTowerSingleRankTime', RankType.天空之塔, 30, done);
  getPvpLeagueRankData = (done?: Own) => this.own('pvpLeagueRank', 'pvpLeagueGlobalRankTime', RankType.PVP竞技场, 30, done);
  getPvpLegionRankData = (done?: Own) => this.own('pvpLegionRank', 'pvpLegionRankTime', RankType.军团之争, 30, done);
  getGymNumRankData = (done?: Own) => this.own('gymNum', 'gymNumTime', RankType.道馆数量, 30, done);
  getGymTrainRankData = (done?: Own) => this.own('gymTrain', 'gymTrainTime', RankType.道馆训练, 30, done);
  getGymChallengeRankData = (done?: Own) => this.own('gymChallenge', 'gymChallengeTime', RankType.道馆挑战, 30, done);
  getFightRankData = (done?: Own) => this.own('fightRank', 'fightRankTime', RankType.战力, 30, done);
  getAchvRankData = (done?: Own) => this.own('achvRank', 'achvRankTime', RankType.成就, 30, done);
  getSkyTowerGlobalRankData = (done?: Global) => this.global('skyTowerGlobalRank', 'skyTowerGlobalRankTime', RankPanelType.全服天空之塔排行, 600, done);
  getPvpTeamUpRankData = (done?: Global) => this.global('pvpTeamUpRank', 'pvpTeamUpRankTime', RankPanelType.组队战, 30, done);
  getCatchPkRankData = (done?: Global) => this.global('catchPkRank', 'catchPkRankTime', RankPanelType.捕虫大会, 180, done);
  getCatchPkDaliyRankData = (done?: Global) => this.global('catchPkDaliyRank', 'catchPkDaliyRankTime', RankPanelType.捕虫大会每日排行, 180, done);
  getGymActiveRankData = (done?: Global) => this.global('gymActive', 'gymActiveTime', RankPanelType.道馆活跃排行榜, 180, done);
  getGymSeasonTopRankData(done?: Own): void {
    if (this.gymSeasonTop) return done?.(this.gymSeasonTop);
    this.askOwn(RankType.道馆赛季Top, (board) => {
      this.gymSeasonTop = board;
      done?.(board);
    });
  }

  getSingleRankData(kind: RankType, done?: Own): void {
    const held = this.rankMap.get(kind);
    if (held && now() - (this.rankTimeMap.get(kind) ?? 0) < 30) return done?.(held);
    this.askOwn(kind, (board) => {
      this.rankMap.set(kind, board);
      this.rankTimeMap.set(kind, now());
      done?.(board);
    });
  }

  private own(board: Fields<S2C_QueRank | null> & keyof this, time: Fields<number>, kind: RankType, age: number, done?: Own): void {
    this.kept(board, time, C2S_QueRank.create({ Type: kind }), S2C_QueRank, age, done);
  }
  private askOwn(kind: RankType, done: (board: S2C_QueRank) => void): void {
    ask(this, C2S_QueRank.create({ Type: kind }), S2C_QueRank, done);
  }

  private global(board: Fields<S2C_GlobalRank | null> & keyof this, time: Fields<number>, kind: RankPanelType, age: number, done?: Global): void {
    this.kept(board, time, C2S_GlobalRank.create({ RankType: kind }), S2C_GlobalRank, age, done);
  }
  private kept<A extends S2C_QueRank | S2C_GlobalRank>(board: keyof this, time: Fields<number>, request: object, type: MessageType<A>, age: number, done?: Heard<A>): void {
    const held = this[board] as A | null;
    if (held && now() - this[time] < age) return done?.(held);
    ask(this, request, type, (answer) => {
      Object.assign(this, { [board]: answer, [time]: now() });
      done?.(answer);
    });
  }
}
