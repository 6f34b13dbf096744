/*
 * Runs a contest for flags in which each side fields several teams and flags earn points over
 * time. One saved record per player holds score, flags, teams and rivals. Points from flags are
 * computed when the score is read, and are added to the stored score only before the number of
 * flags changes. Challenges report back through a callback and bot raids at once, and both end in
 * the same function that moves flags and informs the players concerned. At the end of a season the
 * treasure is shared out by rank, and players with defending teams enter the next one.
 */
import { type LegionTeam, LegionEnemy, type Pet, S2C_NotifyResetLegionCountData, S2C_NotifyUpdateLegionData, S2C_NotifyUpdateLegionEnemyList, S2C_UpdateLegionJoinTotalCount } from '@proto';
import { GetLegionRefreshCostTable } from '@/config/index.ts';
import { LEGION_SIZE, splitTreasure } from '@/config/queries/modes/arena.ts';
import { getLegionConfig } from '@/config/queries/modes/modes.ts';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { BattleType, RankType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { getVictoryReward, addToBothHistories } from '../../arena/results.ts';
import { findRivals, runStaggered, getBotTeams, powerOf, payRefresh, startAutoRefresh, type Rival, type RivalList } from '../../arena/rivals.ts';
import { isOpenNow, registerSeasons, getSeason, createSeasonCheck } from '../../arena/seasons.ts';
import { fightAll, startSeries } from '../../arena/series.ts';
import { give, type Stack } from '../../character/bag.ts';
import { createOwnTeam, createPlayerTeam } from '../../battle/teams.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { getBots, simpleInfo } from '../../people/people.ts';
import { petOf } from '../../character/pets.ts';
import type { World } from '../../world.ts';
import { sendMail } from '../../character/mail.ts';
import { getRank, clearLeaderboardCache, scoreGetters } from './ranks.ts';
import { count } from '../../character/tasks.ts';

/**
 * A setting can hold several values, and `at` picks one: `treasure` has the basic amount at 0 and
 * the addition per participant at 1. Missing values count as 0.
 */
const getLegionSetting = (key: string, at = 0): number => getLegionConfig(key)?.[at] ?? 0;
const WIN_COINS = 20;

interface Legion extends RivalList {
  score: number;
  /**
   * For players this is the real number of flags; `recordFight` keeps it between 0 and
   * `playerMaxFlag`.
   */
  flags: number;
  /** Server time in seconds up to which the points earned by the flags are included in `score`. */
  earned: number;
  /** Pet guids of each defending team. Empty until the player joins. */
  defence: string[][];
  /**
   * The teams of the last attack, which the client gets back as a suggestion. Until there are any,
   * the defending teams are sent instead.
   */
  attack: string[][];
  /**
   * `flags` matters for bots only, as they have no count of their own; a player's flags are read
   * from that player's record.
   */
  rivals: (Rival & { flags: number })[];
}
const getLegion = (me: Character) => me.getSaved('legion', (): Legion => ({ score: 0, flags: 0, earned: 0, defence: [], attack: [], rivals: [], refreshes: 0, next: 0 }));
/** Guids of the pets that guard the player's flags. */
export const getFlagGuardGuids = (me: Character): string[] => getLegion(me).defence.flat();
/**
 * Bots take part without joining. A player needs both teams and a starting time, since `earned` is
 * 0 between the end of a season and joining the next.
 */
const hasJoined = (who: Character): boolean => !who.isPlayer || (getLegion(who).defence.length > 0 && getLegion(who).earned > 0);

/** Server time in seconds, but not later than the end of the season, because flags earn nothing after it. */
const getScoringTime = (world: World): number => Math.min(world.second, getSeason(world, 'legion').end);

/** Score, including the points that the flags have earned until now. Bots score as if they had held about one flag all season. */
function score(who: Character): number {
  const { world } = who, each = getLegionSetting('flagAddScore'), every = getLegionSetting('flagAddScoreInterval');
  // The id gives each bot a fixed factor between 0.4 and about 1.64. For id 7, 7 × 37 % 100 is 59,
  // so the factor is 1.1375. With 10 points per 600 seconds, such a bot has 114 points after 6,000
  // seconds: 113.75 rounded down, plus 1.
  if (!who.isPlayer) return Math.floor(((getScoringTime(world) - getSeason(world, 'legion').start) / every) * each * (0.4 + (Number(who.id) * 37 % 100) / 80)) + 1;
  const own = getLegion(who);
  // Only full intervals count: 1,500 seconds at 10 points per 600 seconds and two flags give 2 ×
  // 10 × 2 = 40 points.
  return own.score + (hasJoined(who) ? Math.floor(Math.max(0, getScoringTime(world) - own.earned) / every) * each * own.flags : 0);
}
scoreGetters[RankType.军团之争] = score;
/** Adds what the flags have earned to `score`. Must be called before the number of flags changes. */
function addFlagPoints(me: Character): void {
  const own = getLegion(me), every = getLegionSetting('flagAddScoreInterval');
  // Must come before `earned` moves on, because `score` computes the points from the time since
  // then.
  own.score = score(me);
  // Moves on by full intervals only. After 1,500 seconds with an interval of 600 it advances by
  // 1,200, and the other 300 count towards the next points. Setting it to the current time would
  // lose them.
  own.earned += Math.floor(Math.max(0, getScoringTime(me.world) - own.earned) / every) * every;
}

const countJoined = (world: World) => world.allCharacters.filter(hasJoined).length;
/**
 * Bots are participants too and enlarge the treasure. With settings of 1,000 and 10, 50
 * participants make it 1,500.
 */
const getTreasureAmount = (world: World) => getLegionSetting('treasure') + getLegionSetting('treasure', 1) * countJoined(world);

/**
 * Missing pets are dropped, but their team stays in the list even if it is empty. The number of
 * teams therefore doesn't tell whether all of them can fight.
 */
const getDefendingTeams = (who: Character): Pet[][] => getLegion(who).defence.map((team) => team.flatMap((guid) => petOf(who, guid) ?? []));
const teamsOf = (world: World, rival: Rival): Pet[][] => {
  const who = world.character(rival.id)!;
  return who.isPlayer ? getDefendingTeams(who) : getBotTeams(who, rival, LEGION_SIZE.teams);
};
const asTeams = (teams: string[][]): LegionTeam[] => teams.map((PetIdList) => ({ PetIdList }));

/** Chooses new rivals who match the player's best pets. */
function refreshRivals(me: Character): void {
  // Sorts a copy, so the order of the player's own pets doesn't change.
  const own = getLegion(me), best = [...me.state.pets].sort((a, b) => getIPetFightPower(b) - getIPetFightPower(a)).slice(0, LEGION_SIZE.teams * LEGION_SIZE.pets);
  // Players qualify only with a full set of teams. `size` is the number of pets per team: nine
  // best pets make it 3, four make it 1, and it is never below 1.
  own.rivals = findRivals(me, getLegionSetting('enemyCount'), (who) => getDefendingTeams(who).length === LEGION_SIZE.teams, best)
    .map((rival) => ({ ...rival, size: Math.max(1, Math.round(best.length / LEGION_SIZE.teams)), flags: me.world.randomBetween(1, getLegionSetting('playerMaxFlag')) }));
  own.next = me.world.second + getLegionSetting('autoRefreshTimes');
}
/**
 * A player's flags are looked up now, so the list shows gains and losses from other fights as
 * well.
 */
const flagsOf = (world: World, { id, flags }: Legion['rivals'][number]): number => {
  const who = world.character(id)!;
  return who.isPlayer ? getLegion(who).flags : flags;
};
const getEnemies = (me: Character): LegionEnemy[] =>
  getLegion(me).rivals.map((rival) => LegionEnemy.create({
    PlayerInfo: simpleInfo(me.world.character(rival.id)!), AllPetList: teamsOf(me.world, rival).map((List) => ({ List })), IsWin: Number(rival.won), FlagCount: flagsOf(me.world, rival),
  }));
const getStanding = (me: Character) => ({ Score: score(me), Rank: getRank(me, score), FlagCount: getLegion(me).flags });
/** Sends the player's standing, and which rivals are beaten. */
const sendStanding = (me: Character) =>
  me.push(S2C_NotifyUpdateLegionData.create({ ...getStanding(me), EnemyList: getLegion(me).rivals.map(({ id: PlayerId, won }) => ({ PlayerInfo: { PlayerId }, IsWin: Number(won) })) }));
const sendRivals = (me: Character) => me.push(S2C_NotifyUpdateLegionEnemyList.create({ EnemyList: getEnemies(me), NextAutoUpdateTime: getLegion(me).next }));

/** Returns the pet guids of the three teams, or null if they are invalid. Each pet may be in one team only; its level doesn't matter. */
function readTeams(me: Character, list: readonly LegionTeam[]): string[][] | null {
  // The teams are joined into one list of guids, because a pet may not appear twice even across
  // teams.
  const teams = list.map((team) => team.PetIdList), guids = teams.flat();
  const fits = teams.length === LEGION_SIZE.teams && teams.every((team) => team.length > 0 && team.length <= LEGION_SIZE.pets);
  // A set drops duplicates, so it is smaller than the list if a pet is used twice. Each pet must
  // also belong to the player.
  return fits && new Set(guids).size === guids.length && guids.every((guid) => petOf(me, guid)) ? teams : null;
}
const isOpen = (world: World): boolean => isOpenNow(world, getLegionConfig);

/** Records a fight for both sides. An attacker who wins takes a flag if the defender has one. `counts`: whether the fight's season still runs. */
function recordFight(attacker: Character, defender: Character, won: boolean, ids: string[], counts = true): void {
  const points = counts ? getLegionSetting('winScore') : 0;
  // The fight goes into the histories even if it was lost or its season is over; only what follows
  // depends on that.
  addToBothHistories({ type: BattleType.军团, attacker, defender, won, ids, score: points });
  if (!won || !counts) return;
  // A player without flags has none to give, so the attacker gets only the points. Bots count as
  // having one.
  const isBare = defender.isPlayer && !getLegion(defender).flags;
  for (const [who, by] of [[attacker, 1], [defender, -1]] as const) {
    if (!who.isPlayer) continue;
    addFlagPoints(who);
    // With a maximum of 5, an attacker who has 5 stays at 5, while the defender still loses one.
    if (!isBare) getLegion(who).flags = Math.min(getLegionSetting('playerMaxFlag'), Math.max(0, getLegion(who).flags + by));
    // Only the attacker's score changes by the fight; the defender pays with the flag alone.
    if (by > 0) getLegion(who).score += points;
  }
  // Has to happen before the standings are sent, as they contain the rank.
  clearLeaderboardCache(attacker.world, score);
  if (defender.isPlayer) sendStanding(defender);
  // Players who have one of these two as a rival see the new number of flags at once.
  for (const who of attacker.world.online.values()) if (getLegion(who).rivals.some(({ id }) => id === attacker.id || id === defender.id)) sendRivals(who);
}

/** Lets a random bot attack a player's flags. */
function runBotRaid(me: Character): void {
  const { world } = me, own = getDefendingTeams(me), attacker = world.draw(getBots(world));
  // Each of the teams needs at least one pet, since every one of them has a fight of its own.
  if (!attacker || own.length < LEGION_SIZE.teams || own.some((team) => !team.length)) return;
  // The bot gets 60% to 110% of the power of all defending teams together: 18,000 to 33,000
  // against 30,000. Nine defenders make teams of three.
  const rival: Rival = { id: attacker.id, won: false, size: Math.round(own.flat().length / LEGION_SIZE.teams), power: Math.round(powerOf(own.flat()) * (0.6 + world.random() * 0.5)) };
  const { won, ids } = fightAll(world, getBotTeams(attacker, rival, LEGION_SIZE.teams).map((pets, i) => [createPlayerTeam(attacker, pets, undefined, () => []), createPlayerTeam(me, own[i])]));
  // The fights are over at once, so no season can end in between and `counts` keeps its default.
  recordFight(attacker, me, won, ids);
}

export const handlers: Handlers = {
  C2S_GetLegion(me) {
    const { world } = me, own = getLegion(me), { count: SeasonCount, start: LegionStartTime, end: LegionEndTime } = getSeason(world, 'legion');
    // `own` was read before, but the new list is put into the same object, so the response below
    // contains it.
    if (!own.rivals.length) refreshRivals(me);
    return {
      SeasonCount, LegionStartTime, LegionEndTime, ...getStanding(me), EnemyList: getEnemies(me), UpdateTimes: own.refreshes, NextAutoUpdateTime: own.next,
      JoinPlayerCount: countJoined(world), TotalRewardCount: getTreasureAmount(world), DefendTeamList: asTeams(own.defence), LastAtkTeamList: asTeams(own.attack.length ? own.attack : own.defence),
    };
  },
  C2S_UpdateLegionEnemyList(me) {
    const paid = payRefresh(me, getLegion(me), GetLegionRefreshCostTable().all());
    if (paid !== ErrorCode.Sucess) return paid;
    refreshRivals(me);
    // The response has no field for the time of the next list, so that is sent separately.
    sendRivals(me);
    return { EnemyList: getEnemies(me), UpdateTimes: getLegion(me).refreshes };
  },
  C2S_SetLegionDefendTeam(me, { DefendTeamList }) {
    // `isNew` must be determined before `joinSeason` sets `earned`. Players who only change their
    // teams keep their score and flags.
    const teams = readTeams(me, DefendTeamList), own = getLegion(me), { world } = me, isNew = !hasJoined(me);
    if (!teams) return ErrorCode.Err_Arena_No_Team;
    own.defence = teams;
    if (isNew) joinSeason(me);
    // Comes after joining, so that the totals include the new participant. A mere change of teams
    // isn't announced, as it doesn't affect them.
    for (const who of isNew ? world.online.values() : []) who.push(S2C_UpdateLegionJoinTotalCount.create({ TotalPlayerCount: countJoined(world), TotalRewardCount: getTreasureAmount(world) }));
    return { DefendTeamList: asTeams(teams) };
  },
  C2S_ChallengeLegion(me, { EnemyPlayerId, AtkTeamList }) {
    const { world } = me, own = getLegion(me), rival = own.rivals.find(({ id, won }) => id === EnemyPlayerId && !won), other = world.character(EnemyPlayerId), teams = readTeams(me, AtkTeamList);
    if (!isOpen(world)) return ErrorCode.Err_Arena_Closed;
    if (!rival || !other) return ErrorCode.Err_Arena_Rival_Gone;
    if (!hasJoined(me)) return ErrorCode.Err_Arena_No_Defence;
    if (!teams) return ErrorCode.Err_Arena_No_Team;
    // Stored only after all checks, so a refused challenge doesn't replace the last teams.
    own.attack = teams;
    // The rival's teams are fixed before the first fight, and a change of defence during the
    // battle has no effect on it. `against` needs a team for each of the attacker's.
    const isSameSeason = createSeasonCheck(world, 'legion'), bare = other.isPlayer ? undefined : () => [], against = teamsOf(world, rival).map((pets) => createPlayerTeam(other, pets, undefined, bare));
    // The callback runs once for the whole battle, with the replay ids of its fights.
    const TeamList = startSeries(me, BattleType.军团, teams.map((team, i) => [createOwnTeam(me, team.map((guid) => petOf(me, guid)!)), against[i]!]), (won, ids) => {
      count(me, TaskConditionType.夺宝战斗x场);
      if (won) {
        // Done before `recordFight`, which may send this player the list of rivals again and
        // should show this one as beaten.
        rival.won = true;
        rival.flags--;
        count(me, TaskConditionType.军团夺宝累计夺得x面旗帜);
      }
      // The season is compared now, at the end of the battle, and not when it started.
      recordFight(me, other, won, ids, isSameSeason());
      sendStanding(me);
      return won ? give(me, getVictoryReward(me, WIN_COINS, true)) : [];
    });
    return { TeamList };
  },
};
/** Enters a player who has defending teams into the season, with the first flag. */
function joinSeason(me: Character): void {
  // Flags earn from this moment on, so joining late brings no points for the time before.
  Object.assign(getLegion(me), { flags: getLegionSetting('initPlayerFlag'), earned: me.world.second, score: 0 });
  clearLeaderboardCache(me.world, score);
  sendStanding(me);
}

export function newDay(me: Character): void {
  getLegion(me).refreshes = 0;
  me.push(S2C_NotifyResetLegionCountData.create());
}

const RAID_INTERVAL_MS = 4 * 3600 * 1000;
/** How often players are sent the points that their flags have earned. */
const SCORE_UPDATE_INTERVAL_MS = 60_000;
export function start(world: World): void {
  startAutoRefresh(world, getLegion, (me) => {
    refreshRivals(me);
    sendRivals(me);
  });
  // Points from flags grow without any event that could announce them, so the standing is computed
  // anew and sent at intervals. Players without flags earn nothing and are skipped.
  world.every(SCORE_UPDATE_INTERVAL_MS, () => [...world.online.values()].filter((me) => getLegion(me).rivals.length && getLegion(me).flags).forEach(sendStanding));
  // The conditions are tested when a raid is due and not at the start, because opening times and
  // participation change.
  runStaggered(world, RAID_INTERVAL_MS, (who) => isOpen(world) && hasJoined(who) && runBotRaid(who));
}

registerSeasons('legion', {
  days: () => getLegionSetting('seasonDays'),
  end(world) {
    clearLeaderboardCache(world, score);
    // Shares and places are settled for everybody before the loop, which resets the flags and
    // `earned` that participation and ranks depend on.
    const shares = splitTreasure(getTreasureAmount(world), countJoined(world));
    // Place 0 stands for players who didn't take part.
    const places = world.players.map((who) => [who, hasJoined(who) ? getRank(who, score) : 0] as const);
    for (const [me, place] of places) {
      const share = shares.find(({ first, last }) => first <= place && place <= last);
      if (share) sendMail(me, '军团夺宝奖励', `本次军团夺宝中你获得第${place}名，这是你的那一份宝藏。`, [[ItemId.水晶, share.amount] satisfies Stack]);
      Object.assign(getLegion(me), { score: 0, flags: 0, earned: 0, rivals: [], refreshes: 0 });
      // The defending teams outlast the season, so their owners are entered again without a
      // request. This must follow the reset, which would otherwise take the first flag away.
      if (getLegion(me).defence.length) joinSeason(me);
    }
    clearLeaderboardCache(world, score);
  },
});

/**
 * Starts a raid without waiting for the timer; it still needs a full set of defending teams.
 */
export const commands: Commands = { raid: runBotRaid };
