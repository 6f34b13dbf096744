import type { BattleInitTeam } from '@proto';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { BattleType, ChatPageType } from '../enums.ts';
import { BattleReportType, type BattleSide } from './codes.ts';

const MAX_LOG_LINES = 200;
/** Battle types whose lines are added to the log of the previous fight. Others start a new log. */
const LOG_CONTINUING_TYPES: readonly BattleType[] = [BattleType.主线战斗, BattleType.PVE];

/** One line of the battle log. Line objects are reused, so set `type` first: that clears all other fields. */
export class BattleRoundResultInfo {
  roundIndex: number | null = null;
  battleType: BattleType | null = null;
  team1: BattleInitTeam | null = null;
  team2: BattleInitTeam | null = null;
  team1Name: string | null = null;
  team2Name: string | null = null;
  content: string | null = null;
  /** Whether the line is indented, because it belongs to the one above. */
  contentIndent: boolean | null = null;
  contentTeamFlag: BattleSide | null = null;
  private _type: BattleReportType = BattleReportType.行动内容;

  get type(): BattleReportType {
    return this._type;
  }
  set type(type: BattleReportType) {
    this._type = type;
    this.roundIndex = this.battleType = this.team1 = this.team2 = this.team1Name = this.team2Name = null;
    this.content = this.contentIndent = this.contentTeamFlag = null;
  }
}

export class BattleReports {
  protected roundResultInfos: BattleRoundResultInfo[] = [];
  /** Lines of the previous log. Their objects are reused for new lines. */
  private roundResultInfos_OLD: BattleRoundResultInfo[] = [];
  /** Whether lines were added since the last event. */
  private genNewLog = false;

  /** Returns the log's lines, oldest first. This is the list itself, not a copy. */
  GetReports(): readonly BattleRoundResultInfo[] {
    return this.roundResultInfos;
  }
  /** Returns a line object to fill in. `pushNewReport` adds it to the log. */
  genNewReport(): BattleRoundResultInfo {
    const oldest = this.roundResultInfos.length >= MAX_LOG_LINES ? this.roundResultInfos.shift() : this.roundResultInfos_OLD.shift();
    return oldest ?? new BattleRoundResultInfo();
  }
  pushNewReport(line: BattleRoundResultInfo): void {
    this.roundResultInfos.push(line);
    this.genNewLog = true;
  }
  sendReportEvent(): void {
    if (!this.genNewLog) return;
    this.genNewLog = false;
    ListenerMgr.inst.event(GameEventType.ChatBattleReportChange, [ChatPageType.BattleReports]);
  }

  report(content: string, contentIndent = true, contentTeamFlag: BattleSide | null = null): void {
    const line = this.genNewReport();
    line.type = BattleReportType.行动内容;
    this.pushNewReport(Object.assign(line, { content, contentIndent, contentTeamFlag }));
  }

  /** Starts a new log, unless the next fight's lines belong to the old one. `type` is null on logout. */
  protected startNewLog(type: BattleType | null): void {
    if (type !== null && LOG_CONTINUING_TYPES.includes(type)) return;
    this.roundResultInfos_OLD = type === null ? [] : this.roundResultInfos;
    this.roundResultInfos = [];
  }
}
