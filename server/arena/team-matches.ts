import { type RewardItem, S2C_NotifyStartTeamUpBattle, S2C_NotifyUpdateTeamUpBattleEnemyList, S2C_UpdateTeamUpBattleReward, TeamUpBattleEnemyTeam } from '@proto';
import { GetTeamTreasureTable } from '@/config/index.ts';
import { TEAM_SIZE } from '@/config/queries/modes/arena.ts';
import { getTeamUpConfig } from '@/config/queries/modes/modes.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { BattleType } from '@/data/enums.ts';
import { BattleSide } from '@/data/battle/codes.ts';
import { toBitmask } from '../bitmask.ts';
import { give } from '../character/bag.ts';
import { createPlayerTeam } from '../battle/teams.ts';
import type { Character } from '../character/character.ts';
import { count } from '../character/tasks.ts';
import { simpleInfo } from '../people/people.ts';
import { addToHistory } from '../battle/replays.ts';
import type { World } from '../world.ts';
import { isLeader, type Member, generateTeamName, petsOf, getTeamRank, playersOf, type RivalTeam, pickBots, type Team, teamInfo, teamOf, getTodaysTeams } from './players-teams.ts';
import { getVictoryReward } from './results.ts';
import { powerOf } from './rivals.ts';
import { fightAll, type SeriesEndHandler } from './series.ts';

const RIVAL_COUNT = 5;
const MIN_POWER_RATIO = 0.7, MAX_POWER_RATIO = 1.2;
const REFRESH_INTERVAL_SECONDS = 3600;
const DUEL_POINTS = 10, WIN_POINTS = 20;
const WIN_COINS = 20;

export const getTeamUpSetting = (key: string): number => getTeamUpConfig(key)?.[0] ?? 0;

/**
 * The player's counters for today, which stay when the player changes teams. `coins`: victories that brought coins; `made`: server time in seconds when
 * the player last made a team.
 */
export const getTeamUpState = (me: Character) =>
  me.getSaved('teamUp', () => ({ battles: 0, claimed: [] as number[], coins: 0, refreshes: 0, invitations: 0, lastInvitation: 0, made: 0 }));

export function getBoxState(me: Character) {
  const { battles: BattleTimes, claimed } = getTeamUpState(me), reached = GetTeamTreasureTable().all().flatMap((row, i) => (BattleTimes >= row.TotalBattleCount ? i : []));
  return { BattleTimes, RewardProgress: toBitmask(reached), RewardCanGetProgress: toBitmask(reached.filter((i) => !claimed.includes(i))) };
}

/** Gives the team new rivals, from weaker to stronger ones. Another team of players, if there is one, comes last. */
export function refreshRivals(world: World, team: Team): void {
  const own = team.members.map((member) => powerOf(petsOf(world, member))), power = own.reduce((sum, one) => sum + one, 0) / own.length;
  const pets = Math.max(1, ...team.members.map((member) => petsOf(world, member).length)), busy = team.members.map(({ id }) => id);
  // Skips teams that share a member with this one: a bot may help several teams, but can't fight against itself.
  const others = getTodaysTeams(world).teams.filter((other) => other.hasStarted && playersOf(world, other).length && !other.members.some(({ id }) => busy.includes(id)));
  const guests = others.length ? [world.pick(others)].map(({ id, name, members }): RivalTeam => ({ id, name, members: members.map((member) => ({ ...member })), won: false })) : [];
  team.rivals = [];
  for (let i = 0; i < RIVAL_COUNT - guests.length; i++) {
    const name = generateTeamName(world, team.rivals.map((one) => one.name)), strength = MIN_POWER_RATIO + ((MAX_POWER_RATIO - MIN_POWER_RATIO) * i) / (RIVAL_COUNT - 1);
    team.rivals.push({ id: world.newId(), name, won: false, members: pickBots(world, busy, TEAM_SIZE, power * strength, pets) });
  }
  team.rivals.push(...guests);
  team.renews = world.second + REFRESH_INTERVAL_SECONDS;
}
const rivalInfo = (world: World, rivals: RivalTeam): TeamUpBattleEnemyTeam => TeamUpBattleEnemyTeam.create({ TeamInfo: teamInfo(world, rivals), IsWin: rivals.won });
export const rivalInfos = (world: World, team: Team) => team.rivals.map((one) => rivalInfo(world, one));

export function sendRivals(world: World, team: Team, whom: readonly Character[] = playersOf(world, team)): void {
  const message = S2C_NotifyUpdateTeamUpBattleEnemyList.create({ EnemyList: rivalInfos(world, team), NextUpdateTime: team.renews });
  for (const who of whom) who.push(message);
}

export function startMatch(world: World, team: Team): void {
  team.hasStarted = true;
  team.acts = world.second + 10;
  for (const member of team.members) member.came = petsOf(world, member).map(({ Guid }) => Guid);
  refreshRivals(world, team);
  const others = playersOf(world, team).filter((who) => !isLeader(team, who));
  for (const who of others) who.push(S2C_NotifyStartTeamUpBattle.create({ IsStart: true }));
  // `S2C_NotifyStartTeamUpBattle` doesn't contain the rivals.
  sendRivals(world, team, others);
}

const createMemberTeam = (world: World, member: Member, side: BattleSide) => {
  const who = world.character(member.id)!;
  return createPlayerTeam(who, petsOf(world, member), side, who.isPlayer ? undefined : () => []);
};
/** Pairs each member with the rival at the same position in the other team. */
export const pairMembers = (world: World, order: readonly Member[], rivals: RivalTeam) =>
  order.map((member, i) => [createMemberTeam(world, member, BattleSide.正方), createMemberTeam(world, rivals.members[i % rivals.members.length]!, BattleSide.对方)] as const);

/** Plays the fights of a team that a bot leads. Nobody watches them. */
export function playBotMatch(world: World, team: Team, rivals: RivalTeam): void {
  const { won, ids, outcomes } = fightAll(world, pairMembers(world, team.members, rivals));
  createMatchEndHandler(world, team, team.members, rivals)(won, ids, outcomes.map((one) => one.won));
}

/** Adds the battle to the history of all players in both teams. */
function addToHistories(world: World, team: Team, rivals: RivalTeam, result: { RecordId: string[]; IsWin: boolean; ChangeValue1: number }): void {
  for (const [own, other] of [[team, rivals], [rivals, team]] as const) {
    const EnemyInfo = { ...simpleInfo(world.character(other.members[0]!.id)!), PlayerName: other.name };
    for (const who of playersOf(world, own)) addToHistory(who, BattleType.组队战, { ...result, StartAtk: team.name, MyTeamName: own.name, EnemyInfo });
  }
}

/** Returns the function that settles a match after its last fight. That function returns the reward of `seenBy`, the player who watched the fights. */
export const createMatchEndHandler = (world: World, team: Team, order: readonly Member[], rivals: RivalTeam, seenBy?: Character): SeriesEndHandler => (won, ids, wins) => {
  // The fights don't count if the day has ended meanwhile, or if a team mate, choosing for an absent leader, has already beaten these rivals.
  if (!getTodaysTeams(world).teams.includes(team) || rivals.won) return [];
  const before = team.score;
  wins.forEach((isWin, i) => (order[i]!.score += isWin ? DUEL_POINTS : 0));
  team.score += wins.filter(Boolean).length * DUEL_POINTS + (won ? WIN_POINTS : 0);
  rivals.won ||= won;
  addToHistories(world, team, rivals, { RecordId: ids, IsWin: won, ChangeValue1: team.score - before });
  let shown: RewardItem[] = [];
  for (const who of playersOf(world, team)) {
    const own = getTeamUpState(who), isPaid = won && own.coins < getTeamUpSetting('coinRewardLimitedDaily');
    own.battles++;
    if (isPaid) own.coins++;
    const reward = isPaid ? give(who, getVictoryReward(who, WIN_COINS)) : [];
    if (who === seenBy) shown = reward;
    count(who, TaskConditionType.组队竞技赛参加x次);
    if (won) count(who, TaskConditionType.pvp组队战获胜x场);
    who.push(S2C_UpdateTeamUpBattleReward.create(getBoxState(who)));
    const standing = { Score: team.score, Rank: getTeamRank(world, team) };
    for (const { id, score } of team.members) who.push(S2C_NotifyStartTeamUpBattle.create({ ...standing, BattlePlayerId: id, ChangScore: score }));
    who.push(S2C_NotifyUpdateTeamUpBattleEnemyList.create({ IsBattleEnd: 1, EnemyList: [rivalInfo(world, rivals)], GetRewardCount: own.coins }));
  }
  if (team.rivals.every((one) => one.won)) {
    refreshRivals(world, team);
    sendRivals(world, team);
  }
  return shown;
};

export const startedTeamOf = (me: Character): Team | undefined => {
  const team = teamOf(me);
  return team?.hasStarted ? team : undefined;
};
