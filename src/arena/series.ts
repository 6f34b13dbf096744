import type { BattleInitTeam } from '@proto';
import { type BattleType, GameDataMgr } from '@/data/index.ts';
import { showFight } from '@/ui/roads/fight.ts';

interface Series {
  /** Where the server's next fight waits. */
  next: 'pvpLegionNextBattleInfo' | 'pvpTeamNextBattleInfo';
  /** Keeps what the result will be compared with. */
  before(all: GameDataMgr): void;
  /** After the last one. */
  after(): void;
}

/** Fights that follow each other as long as the server has sent a next one. False when the first can't be shown. */
export function showSeries(type: BattleType, teams: readonly BattleInitTeam[], series: Series): boolean {
  const all = GameDataMgr.getInstance();
  series.before(all);
  return showFight(type, teams, () => {
    const next = all.pvpData[series.next];
    all.pvpData[series.next] = null;
    if (!next || !showSeries(type, next.TeamList, series)) series.after();
  });
}
