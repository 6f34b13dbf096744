import { BattleType, data, type GameDataMgr } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { afterFight, showFight } from '@/ui/roads/fight.ts';

interface Series {
  /** Where the server's next fight waits. */
  next: 'pvpLegionNextBattleInfo' | 'pvpTeamNextBattleInfo';
  /** Keeps what the result will be compared with. */
  before(all: GameDataMgr): void;
  /** After the last one: open windows show the new state. */
  over: typeof GameEventType.PVP_UpdateLegionTeamData | typeof GameEventType.PVP_UpdateTeamUpData;
}

/** Fights that follow each other as long as the server has sent a next one. */
const series: Partial<Record<BattleType, Series>> = {
  [BattleType.军团]: {
    next: 'pvpLegionNextBattleInfo',
    before({ pvpData }) {
      const { Score = Number.NaN, Rank = 0 } = pvpData.pvpLegionTeamInfo ?? {};
      Object.assign(pvpData, { pvpLegionStartFightScore: Score, pvpLegionStartFightRank: Rank });
    },
    over: GameEventType.PVP_UpdateLegionTeamData,
  },
  [BattleType.组队战]: {
    next: 'pvpTeamNextBattleInfo',
    before({ pvpData, rankData }) {
      const { Score = Number.NaN, Rank = 0 } = pvpData.pvpTeamInfo ?? {};
      Object.assign(pvpData, { pvpTeamUpStartFightScore: Score, pvpTeamUpStartFightRank: Rank });
      rankData.pvpTeamUpRank.time = 0;
    },
    over: GameEventType.PVP_UpdateTeamUpData,
  },
};

/** Before the first fight is asked for: what an earlier series has left over belongs to nobody. */
export function prepareSeries(type: BattleType): void {
  const all = data(), { next, before } = series[type]!;
  all.pvpData[next] = null;
  before(all);
}

export function laySeries(): void {
  for (const [key, { next, before, over }] of Object.entries(series)) {
    const type = Number(key) as BattleType;
    afterFight[type] = () => {
      const all = data(), fight = all.pvpData[next];
      all.pvpData[next] = null;
      if (fight) before(all);
      if (!fight || !showFight(type, fight.TeamList)) ListenerMgr.inst.event(over);
    };
  }
}
