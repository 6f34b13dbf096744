import { C2S_GetTreasureHunt, S2C_GetTreasureHunt, type TreasureHunt } from '@proto';
import { GetTreasureTasksTable } from '@/config/tables/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ask } from '@/net/ask.ts';

/** The treasure-hunt team. */
export class SearchData {
  taskData: S2C_GetTreasureHunt | null = null;
  selectedIndex = -1;

  getSearchData(done?: (() => void) | null, showError = true): void {
    if (this.taskData) return done?.();
    const heard = (answer: S2C_GetTreasureHunt) => {
      this.taskData = answer;
      this.sortTaskArr();
      done?.();
    };
    ask(this, C2S_GetTreasureHunt.create(), S2C_GetTreasureHunt, heard, showError ? {} : { fail: () => {} });
  }

  get taskArr(): TreasureHunt[] | undefined {
    return this.taskData?.TaskList;
  }
  /** The furthest on first. */
  sortTaskArr(): TreasureHunt[] | undefined {
    const { secondTime } = GameTimeMgr.getInstance();
    const progress = ({ StartTime, TreasureCfgId }: TreasureHunt) =>
      StartTime ? (secondTime - StartTime) / (GetTreasureTasksTable().Get(TreasureCfgId)?.TaskTime || 1) : 0;
    return this.taskArr?.sort((a, b) => progress(b) - progress(a));
  }
  updateNTime(second: number): void {
    if (this.taskData) this.taskData.NormalBookNextUpdateTime = second;
  }
  updateRTime(second: number): void {
    if (this.taskData) this.taskData.RareBookNextUpdateTime = second;
  }
}
