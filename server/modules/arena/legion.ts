import { type LegionTeam, LegionEnemy, type Pet, S2C_NotifyResetLegionCountData, S2C_NotifyUpdateLegionData, S2C_NotifyUpdateLegionEnemyList, S2C_UpdateLegionJoinTotalCount } from '@proto';
import { GetLegionRefreshCostTable } from '@/config/index.ts';
import { LEGION, shareTreasure } from '@/config/queries/modes/arena.ts';
import { getLegionConfig } from '@/config/queries/modes/modes.ts';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { BattleType, RankType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { prize, tellBoth } from '../../arena/results.ts';
import { findRivals, inTurn, neighbourTeams, powerOf, payRefresh, renewInTime, type Rival, type RivalList } from '../../arena/rivals.ts';
import { isOpenNow, playSeasons, season, stillSeason } from '../../arena/seasons.ts';
import { fightAll, startSeries } from '../../arena/series.ts';
import { give, type Stack } from '../../character/bag.ts';
import { ownTeam, playerTeam } from '../../battle/teams.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { neighbours, simpleInfo } from '../../people/people.ts';
import { petOf } from '../../character/pets.ts';
import type { World } from '../../world.ts';
import { sendMail } from '../../character/mail.ts';
import { placeOf, renewBoard, scores } from './ranks.ts';
import { count } from '../../character/tasks.ts';

const setting = (key: string, at = 0): number => getLegionConfig(key)?.[at] ?? 0;
const WIN_COINS = 20;

interface Legion extends RivalList {
  score: number;
  flags: number;
  /** Server time in seconds up to which the points earned by the flags are included in `score`. */
  earned: number;
  /** Pet guids of each defending team. Empty until the player joins. */
  defence: string[][];
  attack: string[][];
  rivals: (Rival & { flags: number })[];
}
const mine = (me: Character) => me.part('legion', (): Legion => ({ score: 0, flags: 0, earned: 0, defence: [], attack: [], rivals: [], refreshes: 0, next: 0 }));
/** Guids of the pets that guard the player's flags. */
export const guards = (me: Character): string[] => mine(me).defence.flat();
const hasJoined = (who: Character): boolean => !who.isPlayer || (mine(who).defence.length > 0 && mine(who).earned > 0);

/** Server time in seconds, but not later than the end of the season, because flags earn nothing after it. */
const clock = (world: World): number => Math.min(world.second, season(world, 'legion').end);

/** Score, including the points that the flags have earned until now. Bots score as if they had held about one flag all season. */
function score(who: Character): number {
  const { world } = who, each = setting('flagAddScore'), every = setting('flagAddScoreInterval');
  if (!who.isPlayer) return Math.floor(((clock(world) - season(world, 'legion').start) / every) * each * (0.4 + (Number(who.id) * 37 % 100) / 80)) + 1;
  const own = mine(who);
  return own.score + (hasJoined(who) ? Math.floor(Math.max(0, clock(world) - own.earned) / every) * each * own.flags : 0);
}
scores[RankType.军团之争] = score;
/** Adds what the flags have earned to `score`. Must be called before the number of flags changes. */
function earn(me: Character): void {
  const own = mine(me), every = setting('flagAddScoreInterval');
  own.score = score(me);
  own.earned += Math.floor(Math.max(0, clock(me.world) - own.earned) / every) * every;
}

const joined = (world: World) => world.everybody.filter(hasJoined).length;
const treasure = (world: World) => setting('treasure') + setting('treasure', 1) * joined(world);

const defenders = (who: Character): Pet[][] => mine(who).defence.map((team) => team.flatMap((guid) => petOf(who, guid) ?? []));
const teamsOf = (world: World, rival: Rival): Pet[][] => {
  const who = world.character(rival.id)!;
  return who.isPlayer ? defenders(who) : neighbourTeams(who, rival, LEGION.teams);
};
const asTeams = (teams: string[][]): LegionTeam[] => teams.map((PetIdList) => ({ PetIdList }));

/** Chooses new rivals who match the player's best pets. */
function renew(me: Character): void {
  const own = mine(me), best = [...me.state.pets].sort((a, b) => getIPetFightPower(b) - getIPetFightPower(a)).slice(0, LEGION.teams * LEGION.pets);
  own.rivals = findRivals(me, setting('enemyCount'), (who) => defenders(who).length === LEGION.teams, best)
    .map((rival) => ({ ...rival, size: Math.max(1, Math.round(best.length / LEGION.teams)), flags: me.world.between(1, setting('playerMaxFlag')) }));
  own.next = me.world.second + setting('autoRefreshTimes');
}
const flagsOf = (world: World, { id, flags }: Legion['rivals'][number]): number => {
  const who = world.character(id)!;
  return who.isPlayer ? mine(who).flags : flags;
};
const enemies = (me: Character): LegionEnemy[] =>
  mine(me).rivals.map((rival) => LegionEnemy.create({
    PlayerInfo: simpleInfo(me.world.character(rival.id)!), AllPetList: teamsOf(me.world, rival).map((List) => ({ List })), IsWin: Number(rival.won), FlagCount: flagsOf(me.world, rival),
  }));
const standing = (me: Character) => ({ Score: score(me), Rank: placeOf(me, score), FlagCount: mine(me).flags });
/** Sends the player's standing, and which rivals are beaten. */
const tell = (me: Character) =>
  me.push(S2C_NotifyUpdateLegionData.create({ ...standing(me), EnemyList: mine(me).rivals.map(({ id: PlayerId, won }) => ({ PlayerInfo: { PlayerId }, IsWin: Number(won) })) }));
const tellRivals = (me: Character) => me.push(S2C_NotifyUpdateLegionEnemyList.create({ EnemyList: enemies(me), NextAutoUpdateTime: mine(me).next }));

/** Returns the pet guids of the three teams, or null if they are invalid. Each pet may be in one team only; its level doesn't matter. */
function readTeams(me: Character, list: readonly LegionTeam[]): string[][] | null {
  const teams = list.map((team) => team.PetIdList), guids = teams.flat();
  const fits = teams.length === LEGION.teams && teams.every((team) => team.length > 0 && team.length <= LEGION.pets);
  return fits && new Set(guids).size === guids.length && guids.every((guid) => petOf(me, guid)) ? teams : null;
}
const isOpen = (world: World): boolean => isOpenNow(world, getLegionConfig);

/** Records a fight for both sides. An attacker who wins takes a flag if the defender has one. `counts`: whether the fight's season still runs. */
function settle(attacker: Character, defender: Character, won: boolean, ids: string[], counts = true): void {
  const points = counts ? setting('winScore') : 0;
  tellBoth({ type: BattleType.军团, attacker, defender, won, ids, score: points });
  if (!won || !counts) return;
  const isBare = defender.isPlayer && !mine(defender).flags;
  for (const [who, by] of [[attacker, 1], [defender, -1]] as const) {
    if (!who.isPlayer) continue;
    earn(who);
    if (!isBare) mine(who).flags = Math.min(setting('playerMaxFlag'), Math.max(0, mine(who).flags + by));
    if (by > 0) mine(who).score += points;
  }
  renewBoard(attacker.world, score);
  if (defender.isPlayer) tell(defender);
  // Players who have one of these two as a rival see the new number of flags at once.
  for (const who of attacker.world.online.values()) if (mine(who).rivals.some(({ id }) => id === attacker.id || id === defender.id)) tellRivals(who);
}

/** Lets a random bot attack a player's flags. */
function raid(me: Character): void {
  const { world } = me, own = defenders(me), attacker = world.draw(neighbours(world));
  if (!attacker || own.length < LEGION.teams || own.some((team) => !team.length)) return;
  const rival: Rival = { id: attacker.id, won: false, size: Math.round(own.flat().length / LEGION.teams), power: Math.round(powerOf(own.flat()) * (0.6 + world.random() * 0.5)) };
  const { won, ids } = fightAll(world, neighbourTeams(attacker, rival, LEGION.teams).map((pets, i) => [playerTeam(attacker, pets, undefined, () => []), playerTeam(me, own[i])]));
  settle(attacker, me, won, ids);
}

export const handlers: Handlers = {
  C2S_GetLegion(me) {
    const { world } = me, own = mine(me), { count: SeasonCount, start: LegionStartTime, end: LegionEndTime } = season(world, 'legion');
    if (!own.rivals.length) renew(me);
    return {
      SeasonCount, LegionStartTime, LegionEndTime, ...standing(me), EnemyList: enemies(me), UpdateTimes: own.refreshes, NextAutoUpdateTime: own.next,
      JoinPlayerCount: joined(world), TotalRewardCount: treasure(world), DefendTeamList: asTeams(own.defence), LastAtkTeamList: asTeams(own.attack.length ? own.attack : own.defence),
    };
  },
  C2S_UpdateLegionEnemyList(me) {
    const paid = payRefresh(me, mine(me), GetLegionRefreshCostTable().all());
    if (paid !== ErrorCode.Sucess) return paid;
    renew(me);
    // The response has no field for the time of the next list, so that is sent separately.
    tellRivals(me);
    return { EnemyList: enemies(me), UpdateTimes: mine(me).refreshes };
  },
  C2S_SetLegionDefendTeam(me, { DefendTeamList }) {
    const teams = readTeams(me, DefendTeamList), own = mine(me), { world } = me, isNew = !hasJoined(me);
    if (!teams) return ErrorCode.Err_Arena_No_Team;
    own.defence = teams;
    if (isNew) join(me);
    for (const who of isNew ? world.online.values() : []) who.push(S2C_UpdateLegionJoinTotalCount.create({ TotalPlayerCount: joined(world), TotalRewardCount: treasure(world) }));
    return { DefendTeamList: asTeams(teams) };
  },
  C2S_ChallengeLegion(me, { EnemyPlayerId, AtkTeamList }) {
    const { world } = me, own = mine(me), rival = own.rivals.find(({ id, won }) => id === EnemyPlayerId && !won), other = world.character(EnemyPlayerId), teams = readTeams(me, AtkTeamList);
    if (!isOpen(world)) return ErrorCode.Err_Arena_Closed;
    if (!rival || !other) return ErrorCode.Err_Arena_Rival_Gone;
    if (!hasJoined(me)) return ErrorCode.Err_Arena_No_Defence;
    if (!teams) return ErrorCode.Err_Arena_No_Team;
    own.attack = teams;
    const isOn = stillSeason(world, 'legion'), bare = other.isPlayer ? undefined : () => [], against = teamsOf(world, rival).map((pets) => playerTeam(other, pets, undefined, bare));
    const TeamList = startSeries(me, BattleType.军团, teams.map((team, i) => [ownTeam(me, team.map((guid) => petOf(me, guid)!)), against[i]!]), (won, ids) => {
      count(me, TaskConditionType.夺宝战斗x场);
      if (won) {
        rival.won = true;
        rival.flags--;
        count(me, TaskConditionType.军团夺宝累计夺得x面旗帜);
      }
      settle(me, other, won, ids, isOn());
      tell(me);
      return won ? give(me, prize(me, WIN_COINS, true)) : [];
    });
    return { TeamList };
  },
};
/** Enters a player who has defending teams into the season, with the first flag. */
function join(me: Character): void {
  Object.assign(mine(me), { flags: setting('initPlayerFlag'), earned: me.world.second, score: 0 });
  renewBoard(me.world, score);
  tell(me);
}

export function newDay(me: Character): void {
  mine(me).refreshes = 0;
  me.push(S2C_NotifyResetLegionCountData.create());
}

const RAIDS_MS = 4 * 3600 * 1000;
/** How often players are sent the points that their flags have earned. */
const TOLD_MS = 60_000;
export function start(world: World): void {
  renewInTime(world, mine, (me) => {
    renew(me);
    tellRivals(me);
  });
  world.every(TOLD_MS, () => [...world.online.values()].filter((me) => mine(me).rivals.length && mine(me).flags).forEach(tell));
  inTurn(world, RAIDS_MS, (who) => isOpen(world) && hasJoined(who) && raid(who));
}

playSeasons('legion', {
  days: () => setting('seasonDays'),
  end(world) {
    renewBoard(world, score);
    const shares = shareTreasure(treasure(world), joined(world));
    const places = world.players.map((who) => [who, hasJoined(who) ? placeOf(who, score) : 0] as const);
    for (const [me, place] of places) {
      const share = shares.find(({ first, last }) => first <= place && place <= last);
      if (share) sendMail(me, '军团夺宝奖励', `本次军团夺宝中你获得第${place}名，这是你的那一份宝藏。`, [[ItemId.水晶, share.amount] satisfies Stack]);
      Object.assign(mine(me), { score: 0, flags: 0, earned: 0, rivals: [], refreshes: 0 });
      if (mine(me).defence.length) join(me);
    }
    renewBoard(world, score);
  },
});

export const commands: Commands = { raid };
