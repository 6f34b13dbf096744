import { type Pet, TeamUpBattleTeamInfo } from '@proto';
import { GetTeamUpRankRewardTable } from '@/config/index.ts';
import { TEAM_SIZE } from '@/config/queries/modes/arena.ts';
import { TeamUpRole } from '@/data/enums.ts';
import type { Stack } from '../character/bag.ts';
import type { Character } from '../character/character.ts';
import { sendMail } from '../character/mail.ts';
import { getBots, simpleInfo } from '../people/people.ts';
import { getMainTeam } from '../character/team.ts';
import { petOf } from '../character/pets.ts';
import type { World } from '../world.ts';
import { getOwnTeams } from './own-teams.ts';
import { getBotTeams } from './rivals.ts';

export interface Member {
  id: string;
  /** Only for bots: the total power and the number of their pets. Players bring the pets that they have chosen. */
  power: number;
  pets: number;
  /** Guids of the member's pets in the running match. They can't be changed, because the rivals were chosen to match them. */
  came?: string[];
  /** Whether this member is a bot that was hired to fill a free slot. Such members can't be removed from the team. */
  hired?: boolean;
  /** Points that the member has won for the team. */
  score: number;
}
export interface RivalTeam {
  id: string;
  name: string;
  members: Member[];
  won: boolean;
}
/** A team of players, of bots (characters that nobody plays), or of both. The first member is the leader. */
export interface Team {
  id: string;
  name: string;
  minFight: number;
  members: Member[];
  invited: string[];
  hasStarted: boolean;
  score: number;
  rivals: RivalTeam[];
  /** Server times in seconds. `renews`: when the list of rivals is replaced. `acts`: when a bot that leads the team does something next. */
  renews: number;
  acts: number;
}

interface DailyTeams {
  day: number;
  teams: Team[];
  /** Teams of bots that only fill the ranking. `goal` is their score at the end of the day. */
  others: { team: Team; goal: number }[];
}

const PLACE_NAMES = ['青芽', '远风', '星见', '落霞', '云顶', '晨露', '珊瑚', '古木', '霜语', '初风', '月下', '草莓'];
const GROUP_NAMES = ['小队', '旅团', '同盟', '飞鸟', '伙伴', '探险家', '守护者', '散步团'];
const FILLER_TEAM_COUNT = 12;
const BEST_FILLER_SCORE = 900;

const getSavedTeams = (world: World) => world.getSaved('playersTeams', (): DailyTeams => ({ day: 0, teams: [], others: [] }));

/** Whether a team that hasn't started is kept for the next day. Teams with bots are kept only while one of their players is online. */
function isKeptOvernight(world: World, team: Team): boolean {
  const players = playersOf(world, team);
  return !team.hasStarted && (players.length === team.members.length || players.some(({ link }) => link));
}
/** Returns today's teams. The first call of a day also rewards yesterday's ranking and removes yesterday's teams, except those that `isKeptOvernight` keeps. */
export function getTodaysTeams(world: World): DailyTeams {
  const saved = getSavedTeams(world);
  if (saved.day === world.day) return saved;
  if (saved.day) sendRankRewards(world, saved);
  const goals = Array.from({ length: FILLER_TEAM_COUNT }, (_, i) => Math.round(BEST_FILLER_SCORE * 0.8 ** i));
  Object.assign(saved, { day: world.day, teams: saved.teams.filter((team) => isKeptOvernight(world, team)), others: [] });
  // No two of these teams have the same leader.
  for (const goal of goals) {
    const leaders = saved.others.map(({ team }) => team.members[0]!.id);
    saved.others.push({ goal, team: { ...newTeam(world, generateTeamName(world), pickBots(world, leaders, TEAM_SIZE, goal * 3)), hasStarted: true } });
  }
  world.store.scheduleSave();
  return saved;
}
function sendRankRewards(world: World, { teams: all, others }: DailyTeams): void {
  const places = rankTeams(all, others, 1);
  for (const row of GetTeamUpRankRewardTable().all()) {
    for (const [i, { team }] of places.slice(row.Rank_up - 1, row.Rank_down).entries()) {
      const gift = row.Rewardid.map((id, k): Stack => [id, row.Rewardnum[k] ?? 0]);
      for (const who of playersOf(world, team)) sendMail(who, '组队战排名奖励', `${team.name}在昨天的组队战中获得第${row.Rank_up + i}名！`, gift);
    }
  }
}

/** Ranks the teams that have started and have points. `passed`: part of the day that has passed, from 0 to 1. */
function rankTeams(all: readonly Team[], others: DailyTeams['others'], passed: number): { team: Team; score: number }[] {
  const rows = [...all.filter((team) => team.hasStarted).map((team) => ({ team, score: team.score })), ...others.map(({ team, goal }) => ({ team, score: Math.floor(goal * passed) }))];
  return rows.filter(({ score }) => score > 0).sort((a, b) => b.score - a.score);
}
export function getTeamLeaderboard(world: World): { team: Team; score: number }[] {
  const { teams: all, others } = getTodaysTeams(world);
  return rankTeams(all, others, 1 - (world.getMidnight() - world.second) / 86_400);
}
export const getTeamRank = (world: World, team: Team): number => getTeamLeaderboard(world).findIndex((row) => row.team === team) + 1;

/** Returns a name that isn't in `taken` and that no team of today has. */
export function generateTeamName(world: World, taken: readonly string[] = []): string {
  const saved = getSavedTeams(world), used = [...taken, ...[...saved.teams, ...saved.others.map(({ team }) => team)].map((team) => team.name)];
  for (let n = 1; ; n++) {
    const free = PLACE_NAMES.flatMap((place) => GROUP_NAMES.map((band) => place + band + (n > 1 ? n : ''))).filter((name) => !used.includes(name));
    if (free.length) return world.pick(free);
  }
}
export const newTeam = (world: World, name: string, members: Member[], minFight = 0): Team =>
  ({ id: world.newId(), name, minFight, members, invited: [], hasStarted: false, score: 0, rivals: [], renews: 0, acts: world.second });

export const playersOf = (world: World, team: Pick<Team, 'members'>): Character[] => team.members.flatMap(({ id }) => world.character(id) ?? []).filter(({ isPlayer }) => isPlayer);
export const teamOf = (who: Character): Team | undefined => getTodaysTeams(who.world).teams.find((team) => team.members.some(({ id }) => id === who.id));
export const isLeader = (team: Team, who: Character): boolean => team.members[0]?.id === who.id;
/** Whether this member may choose whom to fight: the leader, or any member while the leader is a player who is offline, so that the team can go on. */
export function canChooseRivals(team: Team, who: Character): boolean {
  const leader = who.world.character(team.members[0]!.id)!;
  return leader === who || (leader.isPlayer && !leader.link);
}

/** Guids of the pets that a player brings to team fights: those of the running match, otherwise the chosen ones. */
export const getTeamUpPetGuids = (who: Character): string[] => teamOf(who)?.members.find(({ id }) => id === who.id)?.came ?? getOwnTeams(who).teamUp;
/** The pets that a player brings to team fights: the main-line team until they have chosen others. */
export function getTeamUpPets(who: Character): Pet[] {
  const guids = getTeamUpPetGuids(who);
  return guids.length ? guids.flatMap((guid) => petOf(who, guid) ?? []) : getMainTeam(who);
}
/** Cached pets of bots. They are needed whenever somebody looks at a team, and calculating them takes a while. */
const botPets = new WeakMap<Member, Pet[]>();
export function petsOf(world: World, member: Member): Pet[] {
  const who = world.character(member.id)!;
  if (who.isPlayer) return getTeamUpPets(who);
  const pets = botPets.get(member) ?? getBotTeams(who, { id: who.id, won: false, power: member.power, size: member.pets })[0]!;
  botPets.set(member, pets);
  return pets;
}
export const asMember = (who: Character): Member => ({ id: who.id, power: 0, pets: 0, score: 0 });

/** Picks random bots that aren't in `taken`. The pets of each bot have about `power` in total. */
export function pickBots(world: World, taken: readonly string[], count: number, power: number, pets = 3): Member[] {
  const free = getBots(world).filter(({ id }) => !taken.includes(id));
  return Array.from({ length: Math.min(count, free.length) }, () => free.splice(world.randomBetween(0, free.length - 1), 1)[0]!)
    .map(({ id }) => ({ id, pets, power: Math.max(1, Math.round(power * (0.9 + world.random() * 0.2))), score: 0 }));
}

export const memberInfo = (world: World, member: Member, place: number) =>
  ({ PlayerInfo: simpleInfo(world.character(member.id)!), PlayerStatus: place ? TeamUpRole.member : TeamUpRole.leader, PetList: petsOf(world, member) });
export const teamInfo = (world: World, { id: TeamId, name: TeamName, minFight: MinFight = 0, members }: Pick<Team, 'id' | 'name' | 'members'> & { minFight?: number }): TeamUpBattleTeamInfo =>
  TeamUpBattleTeamInfo.create({ TeamId, TeamName, MinFight, PlayerList: members.map((member, i) => memberInfo(world, member, i)) });
