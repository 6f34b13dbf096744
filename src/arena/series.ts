import { BattleType, data, type GameDataMgr } from '@/data/index.ts';
import { afterFightHandlers, showFight } from '@/ui/navigation/fight.ts';

interface BattleSeries {
  /** Field of `pvpData` that holds the next fight of the series, if the server has sent one. */
  nextFightField: 'pvpLegionNextBattleInfo' | 'pvpTeamNextBattleInfo';
  /** Stores score and rank, so that the result of the fight can show how they change. */
  storeStanding(all: GameDataMgr): void;
}

/** Battles that consist of several fights. When a fight ends, the next one begins, if the server has sent one. */
const seriesByType: Partial<Record<BattleType, BattleSeries>> = {
  [BattleType.军团]: {
    nextFightField: 'pvpLegionNextBattleInfo',
    storeStanding({ pvpData }) {
      const { Score = Number.NaN, Rank = 0 } = pvpData.pvpLegionTeamInfo ?? {};
      Object.assign(pvpData, { pvpLegionStartFightScore: Score, pvpLegionStartFightRank: Rank });
    },
  },
  [BattleType.组队战]: {
    nextFightField: 'pvpTeamNextBattleInfo',
    storeStanding({ pvpData }) {
      const { Score = Number.NaN, Rank = 0 } = pvpData.pvpTeamInfo ?? {};
      Object.assign(pvpData, { pvpTeamUpStartFightScore: Score, pvpTeamUpStartFightRank: Rank });
    },
  },
};

/** To be called before the first fight is requested. Drops what is left of an earlier series. */
export function prepareSeries(type: BattleType): void {
  const all = data(), { nextFightField, storeStanding } = seriesByType[type]!;
  all.pvpData[nextFightField] = null;
  storeStanding(all);
}

export function registerSeries(): void {
  for (const [key, { nextFightField, storeStanding }] of Object.entries(seriesByType)) {
    const type = Number(key) as BattleType;
    afterFightHandlers[type] = () => {
      const all = data(), fight = all.pvpData[nextFightField];
      all.pvpData[nextFightField] = null;
      if (!fight) return;
      storeStanding(all);
      showFight(type, fight.TeamList);
    };
  }
}
