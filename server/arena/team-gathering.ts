import { S2C_NotifyInviteJoinTeamUpBattleTeam, S2C_NotifyJoinTeamUpBattleTeam, S2C_NotifyLeaveTeamUpBattleTeam } from '@proto';
import { TEAM_SIZE } from '@/config/queries/modes/arena.ts';
import { getTeamUpConfig } from '@/config/queries/modes/modes.ts';
import type { Character } from '../character/character.ts';
import { simpleInfo } from '../people/people.ts';
import type { World } from '../world.ts';
import { teams } from './own-teams.ts';
import { asMember, chosenPets, type Member, memberInfo, newTeam, nameFor, playersOf, strangers, type Team, teamInfo, teamOf, today } from './players-teams.ts';
import { powerOf } from './rivals.ts';
import { isOpenNow } from './seasons.ts';

export const Refusal = {
  closed: 1700, nameTaken: 1702, noPets: 1703, petsGone: 1704, tooSoon: 1705, noTeam: 1706, kickSelf: 1709, inTeam: 1710, cantDismiss: 1711, cantChangePets: 1712, leaderStays: 1713, full: 1714,
  gone: 1715, tooWeak: 1716, started: 1718, notFull: 1719, onlyLeader: 1720, notStarted: 1721, noRivals: 1722, beaten: 1723, noMoreRivals: 1724, notLeader: 1725, noMoreInvitations: 1726,
  invitedJustNow: 1727, noHelp: 1728, notInvited: 1729, hired: 1730, badName: 1731,
};
/** Number of bot teams that each player finds to join. Bots are characters that nobody plays. */
const OPEN_TEAMS = 4;
const STAY_SECONDS = 60;
/** Chance that an invited bot joins. */
const COMES = 0.8;
/** Seconds between two actions of a bot that leads a team without enough members. */
export const GATHERS = 5;

export const isOpen = (world: World): boolean => isOpenNow(world, getTeamUpConfig);
export const isFull = (team: Team) => team.members.length >= TEAM_SIZE;
/** Returns the error code if the player can't join a team now, otherwise 0. */
export function refusal(me: Character): number {
  if (!isOpen(me.world)) return Refusal.closed;
  if (teamOf(me)) return Refusal.inTeam;
  if (!chosenPets(me).length) return teams(me).teamUp.length ? Refusal.petsGone : Refusal.noPets;
  return 0;
}

export function add(world: World, team: Team, member: Member): void {
  const told = playersOf(world, team);
  team.members.push(member);
  team.invited = team.invited.filter((id) => id !== member.id);
  const message = S2C_NotifyJoinTeamUpBattleTeam.create({ PlayerInfo: memberInfo(world, member, team.members.length - 1) });
  for (const who of told) who.push(message);
}
export function join(me: Character, team: Team | undefined) {
  const code = refusal(me);
  if (code) return code;
  if (!team) return Refusal.gone;
  if (team.hasStarted) return Refusal.started;
  if (isFull(team)) return Refusal.full;
  if (powerOf(chosenPets(me)) < team.minFight) return Refusal.tooWeak;
  add(me.world, team, asMember(me));
  team.acts = me.world.second + GATHERS;
  return { TeamInfo: teamInfo(me.world, team) };
}
export function remove(world: World, team: Team, id: string, Reason: number): void {
  const told = playersOf(world, team);
  team.members = team.members.filter((member) => member.id !== id);
  for (const who of told) who.push(S2C_NotifyLeaveTeamUpBattleTeam.create({ PlayerId: id, Reason }));
  if (!team.members.length) drop(world, team);
}
export const drop = (world: World, team: Team): void => void (today(world).teams = today(world).teams.filter((one) => one !== team));

const busy = (world: World) => today(world).teams.flatMap((team) => team.members.map(({ id }) => id));
const waiting = (world: World) => today(world).teams.filter((team) => !team.hasStarted && !isFull(team));
const isNeighbours = (world: World, team: Team) => !playersOf(world, team).length;
function fits(me: Character, { members: [leader] }: Team): boolean {
  const own = powerOf(chosenPets(me));
  return leader!.power <= 2 * own && leader!.power >= own / 2;
}
/** Picks bots that can help the player: first those without a team, then those in other teams, so that every player gets help. */
export function helpers(me: Character, count: number, share = 1): Member[] {
  const { world } = me, pets = chosenPets(me), find = (taken: string[], most: number) => strangers(world, taken, most, powerOf(pets) * share, pets.length);
  const free = find(busy(world), count), there = [...(teamOf(me)?.members ?? []), ...free];
  return [...free, ...find(there.map(({ id }) => id), count - free.length)];
}

/** Invites a character to the team. Most bots join after a moment if there is still a free slot. */
export function invite(team: Team, me: Character, who: Character): void {
  const { world } = me;
  if (who.isPlayer) {
    if (!team.invited.includes(who.id)) team.invited.push(who.id);
    return who.push(invitation(team, me));
  }
  world.after(world.between(1500, 4000), () => {
    const hasRoom = today(world).teams.includes(team) && !isFull(team) && !team.hasStarted && !team.members.some(({ id }) => id === who.id);
    if (hasRoom && world.random() < COMES) add(world, team, { ...helpers(me, 1)[0]!, id: who.id });
  });
}
const invitation = (team: Team, from: Character) => S2C_NotifyInviteJoinTeamUpBattleTeam.create({ TeamId: team.id, InvitePlayer: simpleInfo(from) });
export const invitations = (me: Character) => today(me.world).teams.filter((team) => team.invited.includes(me.id) && !team.hasStarted && !isFull(team))
  .map((team) => invitation(team, me.world.character(team.members[0]!.id)!));

/** Returns the teams that a player may join, including some bot teams of similar power. */
export function openTeams(me: Character): Team[] {
  const { world } = me, ofNeighbours = () => waiting(world).filter((team) => isNeighbours(world, team));
  // Bot teams disappear after a while. Those that don't match this player's power stay until then: other players may be looking at them.
  for (const team of ofNeighbours()) if (team.acts < world.second - STAY_SECONDS) drop(world, team);
  for (let i = ofNeighbours().filter((team) => fits(me, team)).length; i < OPEN_TEAMS; i++) {
    const members = helpers(me, 1 + (i % 2), 0.8 + 0.1 * i);
    if (members.length) today(world).teams.push(newTeam(world, nameFor(world), members));
  }
  return waiting(world).filter((team) => (isNeighbours(world, team) ? fits(me, team) : !!world.character(team.members[0]!.id)?.link));
}
