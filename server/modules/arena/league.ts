/*
 * Runs a league in which players attack a personal list of rivals, some of them bots, for points.
 * One saved record per player holds the score, the counters and the rivals; handlers, timers and
 * the end of a season all change it in place. A challenge pays a ticket and answers with the
 * teams, and the result arrives later in a callback that updates score, histories and standing.
 * Ranks come from a cached leaderboard, so whatever changes a score must clear that cache before a
 * rank is read.
 */
import { PVPLeagueEnemy, S2C_NotifyResetPVPLeagueCountData, S2C_NotifyUpdatePVPLeagueData, S2C_NotifyUpdatePVPLeagueEnemyList } from '@proto';
import { GetPvpConfigTable, GetPvpRankRewardTable, GetPvpRefreshCostTable, type PvpScoresectionConfig } from '@/config/index.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { BattleType, RankType } from '@/data/enums.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { saveTeam, getOwnTeams } from '../../arena/own-teams.ts';
import { getVictoryReward, addToBothHistories } from '../../arena/results.ts';
import { findRivals, runStaggered, getBotTeams, payRefresh, powerOf, startAutoRefresh, type Rival, type RivalList } from '../../arena/rivals.ts';
import { getSeasonProgress, registerSeasons, getSeason, createSeasonCheck } from '../../arena/seasons.ts';
import { fightAll, startSeries } from '../../arena/series.ts';
import { give, pay, type Stack } from '../../character/bag.ts';
import { createOwnTeam, createPlayerTeam } from '../../battle/teams.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { getBots, simpleInfo } from '../../people/people.ts';
import { getTeamPower, readTeam, getMainTeam } from '../../character/team.ts';
import { petOf } from '../../character/pets.ts';
import { getNextRefillTime, registerRefill } from '../../character/refills.ts';
import type { World } from '../../world.ts';
import { sendMail } from '../../character/mail.ts';
import { getRank, clearLeaderboardCache, scoreGetters } from './ranks.ts';
import { progressGetters, count } from '../../character/tasks.ts';

/**
 * A missing setting counts as 0 and causes no error.
 */
const getLeagueSetting = (key: string): number => GetPvpConfigTable().Get_key(key)?.[0]?.Value ?? 0;
const TICKET = ItemId.竞技场PVP票子;
registerRefill(TICKET, { getInterval: () => getLeagueSetting('ticketRefresh'), getLimit: () => getLeagueSetting('ticketLimited') });

/**
 * An empty `rivals` means that no list has been chosen yet, and a `bestRank` of 0 that the player
 * has had no rank.
 */
interface League extends RivalList {
  score: number;
  matches: number;
  wins: number;
  bestRank: number;
}
const getLeague = (me: Character) => me.getSaved('league', (): League => ({ score: 0, matches: 0, wins: 0, bestRank: 0, rivals: [], refreshes: 0, next: 0 }));

/** League points. A bot's points grow during the season, in proportion to the power of its team. */
const score = (who: Character): number => (who.isPlayer ? getLeague(who).score : Math.floor(getTeamPower(who) * 0.04 * (0.2 + 0.8 * getSeasonProgress(who.world, 'league'))));
// This function also identifies the leaderboard when its cache is cleared. As an example for bots,
// a team power of 10,000 gives 400 × 0.2 = 80 points at progress 0 and 400 points at progress 1.
scoreGetters[RankType.PVP竞技场] = score;
const sectionOf = (points: number) => ConfigHelper.getPvpSectionByValue<PvpScoresectionConfig>(points);
progressGetters[TaskConditionType.天梯模式中到达x分段] = (me) => sectionOf(getLeague(me).score)?.Id ?? 0;

/**
 * Pets that the player no longer has are left out, so the team can be shorter than the saved one,
 * or empty.
 */
const getLeagueTeam = (who: Character) => getOwnTeams(who).league.flatMap((guid) => petOf(who, guid) ?? []);
/** The main-line team or the league team, whichever is stronger: players can't get weaker rivals by putting weak pets into one of them. */
const getStrongestTeam = (me: Character) => [getMainTeam(me), getLeagueTeam(me)].reduce((one, other) => (powerOf(other) > powerOf(one) ? other : one));

function refreshRivals(me: Character): void {
  const own = getLeague(me);
  // Other players qualify only with a defending team, since there would be nobody to fight
  // otherwise.
  own.rivals = findRivals(me, getLeagueSetting('enemyCount'), (who) => getLeagueTeam(who).length > 0, getStrongestTeam(me));
  // Chosen lists also restart the clock, so one that was refreshed by hand isn't replaced shortly
  // afterwards.
  own.next = me.world.second + getLeagueSetting('enemyRefresh');
}
/** The team of a rival as it stands now. */
function petsOf(world: World, rival: Rival) {
  const who = world.character(rival.id)!;
  // A player's team is looked up now and follows their changes; a bot's is built from the power
  // and size stored with the rival.
  return who.isPlayer ? getLeagueTeam(who) : getBotTeams(who, rival)[0]!;
}
/** Points for beating a rival: stronger rivals are worth more. Calculated only once, so that the points stay as shown even if the player changes teams. */
function getWinPoints(me: Character, rival: Rival): number {
  // The lower limit of 1 prevents a division by zero if the player has no team.
  const ratio = powerOf(petsOf(me.world, rival)) / Math.max(1, powerOf(getStrongestTeam(me)));
  // With a `winScore` of 20, a ratio of 1.2 gives 24 points, 0.3 is raised to 0.5 and gives 10,
  // and 3 is cut to 1.5 and gives 30.
  return (rival.worth ??= Math.round(getLeagueSetting('winScore') * Math.min(1.5, Math.max(0.5, ratio))));
}

function getEnemies(me: Character): PVPLeagueEnemy[] {
  return getLeague(me).rivals.map((rival) => {
    const WinScore = getWinPoints(me, rival);
    return PVPLeagueEnemy.create({
      PlayerInfo: { ...simpleInfo(me.world.character(rival.id)!), MaxFight: rival.power },
      PetList: petsOf(me.world, rival),
      IsWin: Number(rival.won),
      WinScore,
      WinReward: getVictoryReward(me, WinScore).map(([ItemId, ItemNum]) => ({ ItemId, ItemNum })),
    });
  });
}

/** Returns the player's standing, after updating their best rank. */
function getStanding(me: Character) {
  const own = getLeague(me), CurRank = getRank(me, score);
  // A rank of 0 means none and must not become the best. Lower is better: with a best rank of 12,
  // rank 8 replaces it and rank 15 doesn't.
  if (CurRank && (!own.bestRank || CurRank < own.bestRank)) own.bestRank = CurRank;
  return { PVPScore: own.score, MatchCount: own.matches, WinCount: own.wins, CurRank, HistoryRank: own.bestRank };
}
/** Sends the player's standing, and which rivals are beaten. */
const sendStanding = (me: Character) =>
  me.push(S2C_NotifyUpdatePVPLeagueData.create({ ...getStanding(me), EnemyList: getLeague(me).rivals.map(({ id: PlayerId, won }) => ({ PlayerInfo: { PlayerId }, IsWin: Number(won) })) }));
function addScore(me: Character, points: number): void {
  // The score can't fall below 0: a player with 5 points who loses 10 ends at 0.
  getLeague(me).score = Math.max(0, getLeague(me).score + points);
  clearLeaderboardCache(me.world, score);
}

/** Records a fight for both sides. A player who is beaten as the defender loses points, but not if `points` is 0. */
function recordFight(attacker: Character, defender: Character, won: boolean, ids: string[], points: number): void {
  if (won && points && defender.isPlayer) addScore(defender, -getLeagueSetting('loseScore'));
  addToBothHistories({ type: BattleType.竞技场, attacker, defender, won, ids, score: points });
  if (won && defender.isPlayer) sendStanding(defender);
}

/** Lets a random bot attack a player who has a defending team. */
function runBotAttack(me: Character): void {
  const { world } = me, pets = getLeagueTeam(me), attacker = world.draw(getBots(world));
  if (!attacker || !pets.length) return;
  // The bot gets 70% to 120% of the player's power, so 7,000 to 12,000 against 10,000, and as many
  // pets as the defending team has.
  const rival: Rival = { id: attacker.id, won: false, size: pets.length, power: Math.round(getTeamPower(me) * (0.7 + world.random() * 0.5)) };
  const { won, ids } = fightAll(world, [[createPlayerTeam(attacker, getBotTeams(attacker, rival)[0], undefined, () => []), createPlayerTeam(me, pets)]]);
  // `fightAll` returns the result at once, so there is no season check here. The bot gains nothing
  // itself, because its score comes from its power.
  recordFight(attacker, me, won, ids, getLeagueSetting('loseScore'));
}

export const handlers: Handlers = {
  C2S_GetPVPLeague(me) {
    const { count: SeasonCount, start: StartTime, end: EndTime } = getSeason(me.world, 'league');
    // The list is empty on the first visit and after the end of a season.
    if (!getLeague(me).rivals.length) refreshRivals(me);
    // Read only after the list has been filled, otherwise the first response would carry an
    // outdated time for the next one.
    const { refreshes: UpdateTimes, next: NextAutoUpdateTime } = getLeague(me);
    return { SeasonCount, StartTime, EndTime, ...getStanding(me), EnemyList: getEnemies(me), UpdateTimes, NextAutoUpdateTime, DefendPetList: getOwnTeams(me).league, TicketNextUpdateTime: getNextRefillTime(me, TICKET) };
  },
  C2S_UpdatePVPLeagueEnemyList(me) {
    const paid = payRefresh(me, getLeague(me), GetPvpRefreshCostTable().all());
    if (paid !== ErrorCode.Sucess) return paid;
    refreshRivals(me);
    // The response has no field for the time of the next list, so that is sent separately.
    sendRivals(me);
    return { EnemyList: getEnemies(me), UpdateTimes: getLeague(me).refreshes };
  },
  C2S_SetPVPLeagueDefendTeam(me, { DefendPetList }) {
    const kept = saveTeam(me, 'league', DefendPetList);
    return kept ? { DefendPetList: kept } : ErrorCode.Err_Param;
  },
  C2S_ChallengePVPLeague(me, { BattleTeam, EnemyPlayerId }) {
    const own = getLeague(me), rival = own.rivals.find(({ id, won }) => id === EnemyPlayerId && !won), pets = readTeam(me, BattleTeam), other = me.world.character(EnemyPlayerId);
    if (!rival || !other) return ErrorCode.Err_Arena_Rival_Gone;
    if (!pets || !getLeagueTeam(me).length) return ErrorCode.Err_Param;
    // The ticket is paid after all other checks, so a refused challenge costs nothing. The points
    // are settled before the fight, whatever happens to the teams meanwhile.
    const points = getWinPoints(me, rival), paid = pay(me, [[TICKET, 1]]);
    if (paid !== ErrorCode.Sucess) return paid;
    // The check has to be created now, as it compares the season at the start of the fight with
    // the one at its end.
    const bare = other.isPlayer ? undefined : () => [], isSameSeason = createSeasonCheck(me.world, 'league');
    const TeamList = startSeries(me, BattleType.竞技场, [[createOwnTeam(me, pets), createPlayerTeam(other, petsOf(me.world, rival), undefined, bare)]], (won, ids) => {
      // A fight that ends after its season still pays coins, but counts for nothing in the new season.
      const counts = isSameSeason();
      // `own` is still the current record, because a season's end resets it in place. Without this
      // condition, an old fight would count in the new season.
      if (counts) own.matches++;
      count(me, TaskConditionType.pvp联赛挑战x次);
      if (won) count(me, TaskConditionType.pvp联赛获胜x场);
      if (won && counts) {
        own.wins++;
        rival.won = true;
        addScore(me, points);
      }
      // Score and `rival.won` are already updated here, so the standing sent next shows the
      // result.
      recordFight(me, other, won, ids, counts ? points : 0);
      sendStanding(me);
      return won ? give(me, getVictoryReward(me, points)) : [];
    });
    return { TeamList };
  },
};

export function newDay(me: Character): void {
  // Only the price of refreshing starts over; the rivals and the time of their next change stay.
  getLeague(me).refreshes = 0;
  // Makes the client request its league again, also on the first day of a season.
  me.push(S2C_NotifyResetPVPLeagueCountData.create());
}
const sendRivals = (me: Character) => me.push(S2C_NotifyUpdatePVPLeagueEnemyList.create({ EnemyList: getEnemies(me), NextAutoUpdateTime: getLeague(me).next }));

const ATTACK_INTERVAL_MS = 3 * 3600 * 1000;

export function start(world: World): void {
  startAutoRefresh(world, getLeague, (me) => {
    refreshRivals(me);
    sendRivals(me);
  });
  // Can run for players without a defending team too: `runBotAttack` returns early for them.
  runStaggered(world, ATTACK_INTERVAL_MS, runBotAttack);
}

registerSeasons('league', {
  days: () => getLeagueSetting('seasonDays'),
  end(world) {
    clearLeaderboardCache(world, score);
    // All ranks are taken before the loop resets the first score. Otherwise players handled later
    // would move up as others drop to 0.
    const places = new Map(world.players.map((who) => [who, getRank(who, score)]));
    for (const [me, place] of places) {
      // Both ends of a row belong to it: place 5 fits a row from 4 to 10. The section must be
      // looked up here too, before the score is reset.
      const own = getLeague(me), section = sectionOf(own.score), reward = GetPvpRankRewardTable().all().find((row) => row.Rank_up <= place && place <= row.Rank_down);
      const gift = (row: { Rewardid: readonly number[]; Rewardnum: readonly number[] }) => row.Rewardid.map((id, i): Stack => [id, row.Rewardnum[i]!]);
      // Players without a match get no mail, even if their score of 0 belongs to a section.
      if (own.matches && section) sendMail(me, '联赛赛季奖励', `赛季结束，你的段位是${section.Section}，继续加油！`, gift(section));
      if (own.matches && reward) sendMail(me, '联赛排名奖励', `恭喜你在联赛中获得第${place}名！`, gift(reward));
      // Emptying `rivals` makes the next request choose new ones, and with them a new `worth` for
      // each.
      Object.assign(own, { score: 0, matches: 0, wins: 0, bestRank: 0, rivals: [], refreshes: 0 });
    }
    clearLeaderboardCache(world, score);
  },
});

export const commands: Commands = {
  /** A bot attacks the player's league team. */
  attack: runBotAttack,
};
