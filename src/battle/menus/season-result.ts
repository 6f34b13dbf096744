import { BattleType, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';

/** The player's score and rank in a season after a victory, and how much the fight has improved them. */
export interface SeasonResult {
  score: number;
  rank: string | number;
  /** `scoreWon`, `placesWon`: text such as "(+12)"; empty if nothing was gained. */
  scoreWon: string;
  placesWon: string;
}

const formatGain = (d: number) => (d > 0 ? `(+${d})` : '');

function createResult(score: number, scoreBefore: number, rank: number, rankBefore: number, unranked: string | number): SeasonResult {
  const placesWon = rank > 0 && rankBefore > 0 ? formatGain(rankBefore - rank) : '';
  return { score, rank: rank > 0 ? rank : unranked, scoreWon: formatGain(score - scoreBefore), placesWon };
}

/** Null for battles outside of a season, and if the season's data is missing because the page was reloaded during the fight. */
export function getSeasonResult(type: BattleType): SeasonResult | null {
  const { pvpData } = data(), { pvpLeagueInfo: league, pvpLegionTeamInfo: legion, pvpTeamInfo: team } = pvpData;
  const unranked = () => ConfigHelper.getClientTip('排行榜未进');
  if (type === BattleType.竞技场 && league) return createResult(league.PVPScore, pvpData.pvpLeagueStartFightScore, league.CurRank, pvpData.pvpLeagueStartFightRank, 0);
  if (type === BattleType.军团 && legion) return createResult(legion.Score, pvpData.pvpLegionStartFightScore, legion.Rank, pvpData.pvpLegionStartFightRank, unranked());
  if (type === BattleType.组队战 && team) return createResult(team.Score, pvpData.pvpTeamUpStartFightScore, team.Rank, pvpData.pvpTeamUpStartFightRank, unranked());
  return null;
}

/** Whether another fight follows at once: legions and teams of players fight in series. */
export function hasNextFight(type: BattleType): boolean {
  const { pvpLegionNextBattleInfo, pvpTeamNextBattleInfo } = data().pvpData;
  return !!(type === BattleType.军团 ? pvpLegionNextBattleInfo : type === BattleType.组队战 && pvpTeamNextBattleInfo);
}
