import { PVPLeagueEnemy, S2C_NotifyResetPVPLeagueCountData, S2C_NotifyUpdatePVPLeagueData, S2C_NotifyUpdatePVPLeagueEnemyList } from '@proto';
import { GetPvpConfigTable, GetPvpRankRewardTable, GetPvpRefreshCostTable, type PvpScoresectionConfig } from '@/config/index.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { BattleType, RankType } from '@/data/enums.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { keepTeam, teams } from '../../arena/own-teams.ts';
import { prize, tellBoth } from '../../arena/results.ts';
import { findRivals, inTurn, neighbourTeams, payRefresh, powerOf, renewInTime, type Rival, type RivalList } from '../../arena/rivals.ts';
import { passed, playSeasons, season, stillSeason } from '../../arena/seasons.ts';
import { fightAll, startSeries } from '../../arena/series.ts';
import { give, pay, type Stack } from '../../character/bag.ts';
import { ownTeam, playerTeam } from '../../battle/teams.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { neighbours, simpleInfo } from '../../people/people.ts';
import { fight, readTeam, team } from '../../character/team.ts';
import { petOf } from '../../character/pets.ts';
import { nextRefill, refill } from '../../character/refills.ts';
import type { World } from '../../world.ts';
import { sendMail } from '../../character/mail.ts';
import { placeOf, renewBoard, scores } from './ranks.ts';
import { conditions, count } from '../../character/tasks.ts';

const setting = (key: string): number => GetPvpConfigTable().Get_key(key)?.[0]?.Value ?? 0;
const TICKET = ItemId.竞技场PVP票子;
refill(TICKET, { every: () => setting('ticketRefresh'), most: () => setting('ticketLimited') });

interface League extends RivalList {
  score: number;
  matches: number;
  wins: number;
  bestRank: number;
}
const mine = (me: Character) => me.part('league', (): League => ({ score: 0, matches: 0, wins: 0, bestRank: 0, rivals: [], refreshes: 0, next: 0 }));

/** League points. A bot's points grow during the season, in proportion to the power of its team. */
const score = (who: Character): number => (who.isPlayer ? mine(who).score : Math.floor(fight(who) * 0.04 * (0.2 + 0.8 * passed(who.world, 'league'))));
scores[RankType.PVP竞技场] = score;
const sectionOf = (points: number) => ConfigHelper.getPvpSectionByValue<PvpScoresectionConfig>(points);
conditions[TaskConditionType.天梯模式中到达x分段] = (me) => sectionOf(mine(me).score)?.Id ?? 0;

const defenders = (who: Character) => teams(who).league.flatMap((guid) => petOf(who, guid) ?? []);
/** The main-line team or the league team, whichever is stronger: players can't get weaker rivals by putting weak pets into one of them. */
const strongest = (me: Character) => [team(me), defenders(me)].reduce((one, other) => (powerOf(other) > powerOf(one) ? other : one));

function renew(me: Character): void {
  const own = mine(me);
  own.rivals = findRivals(me, setting('enemyCount'), (who) => defenders(who).length > 0, strongest(me));
  own.next = me.world.second + setting('enemyRefresh');
}
/** The team of a rival as it stands now. */
function petsOf(world: World, rival: Rival) {
  const who = world.character(rival.id)!;
  return who.isPlayer ? defenders(who) : neighbourTeams(who, rival)[0]!;
}
/** Points for beating a rival: stronger rivals are worth more. Calculated only once, so that the points stay as shown even if the player changes teams. */
function worth(me: Character, rival: Rival): number {
  const ratio = powerOf(petsOf(me.world, rival)) / Math.max(1, powerOf(strongest(me)));
  return (rival.worth ??= Math.round(setting('winScore') * Math.min(1.5, Math.max(0.5, ratio))));
}

function enemies(me: Character): PVPLeagueEnemy[] {
  return mine(me).rivals.map((rival) => {
    const WinScore = worth(me, rival);
    return PVPLeagueEnemy.create({
      PlayerInfo: { ...simpleInfo(me.world.character(rival.id)!), MaxFight: rival.power },
      PetList: petsOf(me.world, rival),
      IsWin: Number(rival.won),
      WinScore,
      WinReward: prize(me, WinScore).map(([ItemId, ItemNum]) => ({ ItemId, ItemNum })),
    });
  });
}

function standing(me: Character) {
  const own = mine(me), CurRank = placeOf(me, score);
  if (CurRank && (!own.bestRank || CurRank < own.bestRank)) own.bestRank = CurRank;
  return { PVPScore: own.score, MatchCount: own.matches, WinCount: own.wins, CurRank, HistoryRank: own.bestRank };
}
/** Sends the player's standing, and which rivals are beaten. */
const tell = (me: Character) =>
  me.push(S2C_NotifyUpdatePVPLeagueData.create({ ...standing(me), EnemyList: mine(me).rivals.map(({ id: PlayerId, won }) => ({ PlayerInfo: { PlayerId }, IsWin: Number(won) })) }));
function addScore(me: Character, points: number): void {
  mine(me).score = Math.max(0, mine(me).score + points);
  renewBoard(me.world, score);
}

/** Records a fight for both sides. A player who is beaten as the defender loses points, but not if `points` is 0. */
function settle(attacker: Character, defender: Character, won: boolean, ids: string[], points: number): void {
  if (won && points && defender.isPlayer) addScore(defender, -setting('loseScore'));
  tellBoth({ type: BattleType.竞技场, attacker, defender, won, ids, score: points });
  if (won && defender.isPlayer) tell(defender);
}

/** Lets a random bot attack a player who has a defending team. */
function attack(me: Character): void {
  const { world } = me, pets = defenders(me), attacker = world.draw(neighbours(world));
  if (!attacker || !pets.length) return;
  const rival: Rival = { id: attacker.id, won: false, size: pets.length, power: Math.round(fight(me) * (0.7 + world.random() * 0.5)) };
  const { won, ids } = fightAll(world, [[playerTeam(attacker, neighbourTeams(attacker, rival)[0], undefined, () => []), playerTeam(me, pets)]]);
  settle(attacker, me, won, ids, setting('loseScore'));
}

export const handlers: Handlers = {
  C2S_GetPVPLeague(me) {
    const { count: SeasonCount, start: StartTime, end: EndTime } = season(me.world, 'league');
    if (!mine(me).rivals.length) renew(me);
    const { refreshes: UpdateTimes, next: NextAutoUpdateTime } = mine(me);
    return { SeasonCount, StartTime, EndTime, ...standing(me), EnemyList: enemies(me), UpdateTimes, NextAutoUpdateTime, DefendPetList: teams(me).league, TicketNextUpdateTime: nextRefill(me, TICKET) };
  },
  C2S_UpdatePVPLeagueEnemyList(me) {
    const paid = payRefresh(me, mine(me), GetPvpRefreshCostTable().all());
    if (paid !== ErrorCode.Sucess) return paid;
    renew(me);
    // The response has no field for the time of the next list, so that is sent separately.
    tellRivals(me);
    return { EnemyList: enemies(me), UpdateTimes: mine(me).refreshes };
  },
  C2S_SetPVPLeagueDefendTeam(me, { DefendPetList }) {
    const kept = keepTeam(me, 'league', DefendPetList);
    return kept ? { DefendPetList: kept } : ErrorCode.Err_Param;
  },
  C2S_ChallengePVPLeague(me, { BattleTeam, EnemyPlayerId }) {
    const own = mine(me), rival = own.rivals.find(({ id, won }) => id === EnemyPlayerId && !won), pets = readTeam(me, BattleTeam), other = me.world.character(EnemyPlayerId);
    if (!rival || !other) return ErrorCode.Err_Arena_Rival_Gone;
    if (!pets || !defenders(me).length) return ErrorCode.Err_Param;
    const points = worth(me, rival), paid = pay(me, [[TICKET, 1]]);
    if (paid !== ErrorCode.Sucess) return paid;
    const bare = other.isPlayer ? undefined : () => [], isOn = stillSeason(me.world, 'league');
    const TeamList = startSeries(me, BattleType.竞技场, [[ownTeam(me, pets), playerTeam(other, petsOf(me.world, rival), undefined, bare)]], (won, ids) => {
      // A fight that ends after its season still pays coins, but counts for nothing in the new season.
      const counts = isOn();
      if (counts) own.matches++;
      count(me, TaskConditionType.pvp联赛挑战x次);
      if (won) count(me, TaskConditionType.pvp联赛获胜x场);
      if (won && counts) {
        own.wins++;
        rival.won = true;
        addScore(me, points);
      }
      settle(me, other, won, ids, counts ? points : 0);
      tell(me);
      return won ? give(me, prize(me, points)) : [];
    });
    return { TeamList };
  },
};

export function newDay(me: Character): void {
  mine(me).refreshes = 0;
  // Makes the client request its league again, also on the first day of a season.
  me.push(S2C_NotifyResetPVPLeagueCountData.create());
}
const tellRivals = (me: Character) => me.push(S2C_NotifyUpdatePVPLeagueEnemyList.create({ EnemyList: enemies(me), NextAutoUpdateTime: mine(me).next }));

const ATTACKS_MS = 3 * 3600 * 1000;

export function start(world: World): void {
  renewInTime(world, mine, (me) => {
    renew(me);
    tellRivals(me);
  });
  inTurn(world, ATTACKS_MS, attack);
}

playSeasons('league', {
  days: () => setting('seasonDays'),
  end(world) {
    renewBoard(world, score);
    const places = new Map(world.players.map((who) => [who, placeOf(who, score)]));
    for (const [me, place] of places) {
      const own = mine(me), section = sectionOf(own.score), reward = GetPvpRankRewardTable().all().find((row) => row.Rank_up <= place && place <= row.Rank_down);
      const gift = (row: { Rewardid: readonly number[]; Rewardnum: readonly number[] }) => row.Rewardid.map((id, i): Stack => [id, row.Rewardnum[i]!]);
      if (own.matches && section) sendMail(me, '联赛赛季奖励', `赛季结束，你的段位是${section.Section}，继续加油！`, gift(section));
      if (own.matches && reward) sendMail(me, '联赛排名奖励', `恭喜你在联赛中获得第${place}名！`, gift(reward));
      Object.assign(own, { score: 0, matches: 0, wins: 0, bestRank: 0, rivals: [], refreshes: 0 });
    }
    renewBoard(world, score);
  },
});

export const commands: Commands = {
  /** A bot attacks the player's league team. */
  attack,
};
