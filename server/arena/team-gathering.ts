import { S2C_NotifyInviteJoinTeamUpBattleTeam, S2C_NotifyJoinTeamUpBattleTeam, S2C_NotifyLeaveTeamUpBattleTeam } from '@proto';
import { TEAM_SIZE } from '@/config/queries/modes/arena.ts';
import { getTeamUpConfig } from '@/config/queries/modes/modes.ts';
import type { Character } from '../character/character.ts';
import { simpleInfo } from '../people/people.ts';
import type { World } from '../world.ts';
import { getOwnTeams } from './own-teams.ts';
import { asMember, getTeamUpPets, type Member, memberInfo, newTeam, generateTeamName, playersOf, pickBots, type Team, teamInfo, teamOf, getTodaysTeams } from './players-teams.ts';
import { powerOf } from './rivals.ts';
import { isOpenNow } from './seasons.ts';

export const TeamUpErrorCode = {
  closed: 1700, nameTaken: 1702, noPets: 1703, petsGone: 1704, tooSoon: 1705, noTeam: 1706, kickSelf: 1709, inTeam: 1710, cantDismiss: 1711, cantChangePets: 1712, leaderStays: 1713, full: 1714,
  gone: 1715, tooWeak: 1716, started: 1718, notFull: 1719, onlyLeader: 1720, notStarted: 1721, noRivals: 1722, beaten: 1723, noMoreRivals: 1724, notLeader: 1725, noMoreInvitations: 1726,
  invitedJustNow: 1727, noHelp: 1728, notInvited: 1729, hired: 1730, badName: 1731,
};
/** Number of bot teams that each player finds to join. Bots are characters that nobody plays. */
const OPEN_TEAM_COUNT = 4;
const BOT_TEAM_LIFETIME_SECONDS = 60;
/** Chance that an invited bot joins. */
const JOIN_CHANCE = 0.8;
/** Seconds between two actions of a bot that leads a team without enough members. */
export const GATHER_INTERVAL_SECONDS = 5;

export const isOpen = (world: World): boolean => isOpenNow(world, getTeamUpConfig);
export const isFull = (team: Team) => team.members.length >= TEAM_SIZE;
/** Returns the error code if the player can't join a team now, otherwise 0. */
export function getJoinError(me: Character): number {
  if (!isOpen(me.world)) return TeamUpErrorCode.closed;
  if (teamOf(me)) return TeamUpErrorCode.inTeam;
  if (!getTeamUpPets(me).length) return getOwnTeams(me).teamUp.length ? TeamUpErrorCode.petsGone : TeamUpErrorCode.noPets;
  return 0;
}

export function addMember(world: World, team: Team, member: Member): void {
  const recipients = playersOf(world, team);
  team.members.push(member);
  team.invited = team.invited.filter((id) => id !== member.id);
  const message = S2C_NotifyJoinTeamUpBattleTeam.create({ PlayerInfo: memberInfo(world, member, team.members.length - 1) });
  for (const who of recipients) who.push(message);
}
export function joinTeam(me: Character, team: Team | undefined) {
  const code = getJoinError(me);
  if (code) return code;
  if (!team) return TeamUpErrorCode.gone;
  if (team.hasStarted) return TeamUpErrorCode.started;
  if (isFull(team)) return TeamUpErrorCode.full;
  if (powerOf(getTeamUpPets(me)) < team.minFight) return TeamUpErrorCode.tooWeak;
  addMember(me.world, team, asMember(me));
  team.acts = me.world.second + GATHER_INTERVAL_SECONDS;
  return { TeamInfo: teamInfo(me.world, team) };
}
export function removeMember(world: World, team: Team, id: string, Reason: number): void {
  const recipients = playersOf(world, team);
  team.members = team.members.filter((member) => member.id !== id);
  for (const who of recipients) who.push(S2C_NotifyLeaveTeamUpBattleTeam.create({ PlayerId: id, Reason }));
  if (!team.members.length) deleteTeam(world, team);
}
export const deleteTeam = (world: World, team: Team): void => void (getTodaysTeams(world).teams = getTodaysTeams(world).teams.filter((one) => one !== team));

const getMemberIds = (world: World) => getTodaysTeams(world).teams.flatMap((team) => team.members.map(({ id }) => id));
const getGatheringTeams = (world: World) => getTodaysTeams(world).teams.filter((team) => !team.hasStarted && !isFull(team));
const isBotTeam = (world: World, team: Team) => !playersOf(world, team).length;
function matchesPower(me: Character, { members: [leader] }: Team): boolean {
  const own = powerOf(getTeamUpPets(me));
  return leader!.power <= 2 * own && leader!.power >= own / 2;
}
/** Picks bots that can help the player: first those without a team, then those in other teams, so that every player gets help. */
export function pickHelpers(me: Character, count: number, share = 1): Member[] {
  const { world } = me, pets = getTeamUpPets(me), find = (taken: string[], most: number) => pickBots(world, taken, most, powerOf(pets) * share, pets.length);
  const free = find(getMemberIds(world), count), there = [...(teamOf(me)?.members ?? []), ...free];
  return [...free, ...find(there.map(({ id }) => id), count - free.length)];
}

/** Invites a character to the team. Most bots join after a moment if there is still a free slot. */
export function invite(team: Team, me: Character, who: Character): void {
  const { world } = me;
  if (who.isPlayer) {
    if (!team.invited.includes(who.id)) team.invited.push(who.id);
    return who.push(createInvitation(team, me));
  }
  world.after(world.randomBetween(1500, 4000), () => {
    const hasRoom = getTodaysTeams(world).teams.includes(team) && !isFull(team) && !team.hasStarted && !team.members.some(({ id }) => id === who.id);
    if (hasRoom && world.random() < JOIN_CHANCE) addMember(world, team, { ...pickHelpers(me, 1)[0]!, id: who.id });
  });
}
const createInvitation = (team: Team, from: Character) => S2C_NotifyInviteJoinTeamUpBattleTeam.create({ TeamId: team.id, InvitePlayer: simpleInfo(from) });
export const getInvitations = (me: Character) => getTodaysTeams(me.world).teams.filter((team) => team.invited.includes(me.id) && !team.hasStarted && !isFull(team))
  .map((team) => createInvitation(team, me.world.character(team.members[0]!.id)!));

/** Returns the teams that a player may join. Creates bot teams of similar power if there are too few. */
export function getJoinableTeams(me: Character): Team[] {
  const { world } = me, findBotTeams = () => getGatheringTeams(world).filter((team) => isBotTeam(world, team));
  // Bot teams disappear after a while. Those that don't match this player's power stay until then: other players may be looking at them.
  for (const team of findBotTeams()) if (team.acts < world.second - BOT_TEAM_LIFETIME_SECONDS) deleteTeam(world, team);
  for (let i = findBotTeams().filter((team) => matchesPower(me, team)).length; i < OPEN_TEAM_COUNT; i++) {
    const members = pickHelpers(me, 1 + (i % 2), 0.8 + 0.1 * i);
    if (members.length) getTodaysTeams(world).teams.push(newTeam(world, generateTeamName(world), members));
  }
  return getGatheringTeams(world).filter((team) => (isBotTeam(world, team) ? matchesPower(me, team) : !!world.character(team.members[0]!.id)?.link));
}
