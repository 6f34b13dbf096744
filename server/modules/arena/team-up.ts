import {
  S2C_NotifyChangeTeamUpBattleBattlePet, S2C_NotifyLeaveTeamUpBattleTeam, S2C_NotifyResetTeamUpBattleCountData,
} from '@proto';
import { GetTeamTreasureTable, GetTeamUpRefreshCostTable } from '@/config/index.ts';
import { TEAM_SIZE } from '@/config/queries/modes/arena.ts';
import { SensorMgr } from '@/config/sensor-mgr.ts';
import { BattleType, ChatChannel, RankPanelType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { keepTeam } from '../../arena/own-teams.ts';
import {
  asMember, board, chooses, chosenPets, leads, nameFor, newTeam, placeOfTeam, playersOf, petsOf, type Team, teamInfo, teamOf, today,
} from '../../arena/players-teams.ts';
import { add, drop, GATHERS, helpers, invitations, invite, isFull, isOpen, join, openTeams, Refusal, refusal, remove } from '../../arena/team-gathering.ts';
import { payRefresh } from '../../arena/rivals.ts';
import { startSeries } from '../../arena/series.ts';
import { begin, boxes, fightAlone, mine, pairs, renewRivals, rivalInfos, setting, settle, startedTeamOf, tellRivals } from '../../arena/team-matches.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import type { World } from '../../world.ts';
import { speak } from '../social/chat.ts';
import { ties } from '../social/friends.ts';
import { teamBoards } from './ranks.ts';

const LONGEST_NAME = 12;
/** Seconds between two fights of a team that a bot leads. */
const FIGHTS = 40;
const RECRUIT = { MessageConfigId: 1001, ChannelType: 1 };
const Left = { byHimself: 0, dismissed: 1, kicked: 2 };

function make(me: Character, team: Team) {
  today(me.world).teams.push(team);
  mine(me).made = me.world.second;
  return { TeamInfo: teamInfo(me.world, team) };
}

/** Invites everybody through the chat, and one bot directly. */
function recruit(team: Team, me: Character): number | void {
  const own = mine(me), { world } = me;
  if (own.invitations >= setting('broadcastTimesPerDay')) return Refusal.noMoreInvitations;
  if (world.isWithin(setting('broadcastInterval'), own.lastInvitation)) return Refusal.invitedJustNow;
  own.invitations++;
  own.lastInvitation = world.second;
  speak(me, ChatChannel.recruit, team.id, RECRUIT);
  const reader = helpers(me, 1)[0];
  if (reader) invite(team, me, world.character(reader.id)!);
}

export const handlers: Handlers = {
  C2S_GetTeamUpBattle(me) {
    const { world } = me, team = teamOf(me), own = mine(me), isOn = !!team?.hasStarted;
    return {
      State: team ? (isOn ? 2 : 1) : 0, PlayerStatus: team ? (leads(team, me) ? 1 : 2) : 0, TeamInfo: team && teamInfo(world, team), PetIdList: chosenPets(me).map((pet) => pet.Guid),
      Score: team?.score, Rank: team && placeOfTeam(world, team), List: team?.members.filter(({ score }) => score).map(({ id: PlayerId, score: TotalScore }) => ({ PlayerId, TotalScore })),
      EnemyList: isOn ? rivalInfos(world, team) : [], NextUpdateTime: isOn ? team.renews : 0, UpdateTimes: own.refreshes, GetRewardCount: own.coins,
      ...boxes(me), WorldInviteTimes: own.invitations, LastWorldInviteTime: own.lastInvitation,
    };
  },
  C2S_GetTeamUpBattleAllTeam: (me) => ({ TeamInfo: openTeams(me).map((team) => teamInfo(me.world, team)) }),
  C2S_GetTeamUpBattleAllInvite: (me) => ({ List: invitations(me) }),
  C2S_SetTeamUpBattleTeam(me, { BattlePetList: guids }) {
    const team = teamOf(me);
    if (team?.hasStarted) return Refusal.cantChangePets;
    const kept = keepTeam(me, 'teamUp', guids);
    if (!kept) return guids.length ? Refusal.petsGone : Refusal.noPets;
    for (const who of team ? playersOf(me.world, team) : []) if (who !== me) who.push(S2C_NotifyChangeTeamUpBattleBattlePet.create({ PlayerId: me.id, PetList: chosenPets(me) }));
    return { BattlePetList: kept };
  },

  C2S_MakeTeamUpBattleTeam(me, { TeamName, MinFight }) {
    const { world } = me, code = refusal(me), name = TeamName.replace(/[\s\p{C}]/gu, ''), { teams: all, others } = today(world);
    if (code) return code;
    if (!name || name.length > LONGEST_NAME) return Refusal.badName;
    if (!SensorMgr.getInstance().IsValid(name)) return ErrorCode.Err_Context;
    if ([...all, ...others.map((one) => one.team)].some((team) => team.name === name)) return Refusal.nameTaken;
    if (world.isWithin(setting('makeTeamCD'), mine(me).made)) return Refusal.tooSoon;
    return make(me, newTeam(world, name, [asMember(me)], Math.max(0, MinFight)));
  },
  C2S_MakeTeamUpBattleNpc(me) {
    const code = refusal(me);
    if (code) return code;
    const hired = helpers(me, TEAM_SIZE - 1);
    if (hired.length < TEAM_SIZE - 1) return Refusal.noHelp;
    return make(me, newTeam(me.world, nameFor(me.world), [asMember(me), ...hired.map((member) => ({ ...member, hired: true }))]));
  },
  C2S_JoinTeamUpBattleTeam: (me, { TeamId }) => join(me, today(me.world).teams.find((team) => team.id === TeamId)),
  C2S_AcceptTeamUpBattleInvite(me, { TeamId }) {
    const team = today(me.world).teams.find(({ id }) => id === TeamId);
    return !team || teamOf(me) || team.invited.includes(me.id) ? join(me, team) : Refusal.notInvited;
  },
  C2S_InviteJoinTeamUpBattleTeam(me, { PlayerId }) {
    const team = teamOf(me);
    if (!isOpen(me.world)) return Refusal.closed;
    if (!team) return Refusal.noTeam;
    if (team.hasStarted) return Refusal.started;
    if (isFull(team)) return Refusal.full;
    if (!PlayerId) return recruit(team, me);
    const friend = ties(me).friends.includes(PlayerId) ? me.world.character(PlayerId) : null;
    if (!friend) return ErrorCode.Err_NoPlayer;
    if (!ties(friend).blocked.includes(me.id)) invite(team, me, friend);
  },
  C2S_KickTeamUpBattleTeam(me, { PlayerId }) {
    const team = teamOf(me), member = team?.members.find(({ id }) => id === PlayerId);
    if (!team) return Refusal.noTeam;
    if (!leads(team, me)) return Refusal.notLeader;
    if (PlayerId === me.id) return Refusal.kickSelf;
    if (team.hasStarted) return Refusal.started;
    if (!member) return Refusal.noTeam;
    if (member.hired) return Refusal.hired;
    remove(me.world, team, PlayerId, Left.kicked);
  },
  C2S_LeaveTeamUpBattleTeam(me) {
    const team = teamOf(me);
    if (!team) return Refusal.noTeam;
    if (leads(team, me)) return Refusal.leaderStays;
    if (team.hasStarted) return Refusal.started;
    remove(me.world, team, me.id, Left.byHimself);
  },
  C2S_DismissTeamUpBattleTeam(me) {
    const team = teamOf(me);
    if (!team) return Refusal.noTeam;
    if (!leads(team, me)) return Refusal.notLeader;
    if (team.hasStarted) return Refusal.cantDismiss;
    drop(me.world, team);
    // Each player is sent their own id: that makes the client leave the team.
    for (const who of playersOf(me.world, team)) if (who !== me) who.push(S2C_NotifyLeaveTeamUpBattleTeam.create({ PlayerId: who.id, Reason: Left.dismissed }));
  },

  C2S_StartTeamUpBattle(me) {
    const team = teamOf(me), { world } = me;
    if (!isOpen(world)) return Refusal.closed;
    if (!team) return Refusal.noTeam;
    if (!leads(team, me)) return Refusal.notLeader;
    if (team.hasStarted) return Refusal.started;
    if (!isFull(team)) return Refusal.notFull;
    if (team.members.some((member) => !petsOf(world, member).length)) return Refusal.petsGone;
    begin(world, team);
    return { EnemyList: rivalInfos(world, team), NextUpdateTime: team.renews, Score: team.score };
  },
  C2S_UpdateTeamUpBattleEnemyList(me) {
    const team = startedTeamOf(me), own = mine(me), { world } = me;
    if (!team) return teamOf(me) ? Refusal.notStarted : Refusal.noTeam;
    if (!chooses(team, me)) return Refusal.notLeader;
    const paid = payRefresh(me, own, GetTeamUpRefreshCostTable().all(), Refusal.noMoreRivals);
    if (paid !== ErrorCode.Sucess) return paid;
    renewRivals(world, team);
    tellRivals(world, team);
    return { EnemyList: rivalInfos(world, team), UpdateTimes: own.refreshes };
  },
  C2S_ChallengeTeamUpBattle(me, { TeamId, BattleSequence }) {
    const team = startedTeamOf(me), { world } = me, rivals = team?.rivals.find(({ id }) => id === TeamId);
    if (!isOpen(world)) return Refusal.closed;
    if (!team) return teamOf(me) ? Refusal.notStarted : Refusal.noTeam;
    if (!chooses(team, me)) return Refusal.onlyLeader;
    if (!rivals) return Refusal.noRivals;
    if (rivals.won) return Refusal.beaten;
    const order = [...new Set(BattleSequence)].flatMap((id) => team.members.find((member) => member.id === id) ?? []);
    if (order.length !== team.members.length) return ErrorCode.Err_Param;
    if ([...order, ...rivals.members].some((member) => !petsOf(world, member).length)) return Refusal.petsGone;
    return { TeamList: startSeries(me, BattleType.组队战, pairs(world, order, rivals), settle(world, team, order, rivals, me)) };
  },
  C2S_GetTeamUpBattleReward(me, { RewardIndex }) {
    const row = GetTeamTreasureTable().all()[RewardIndex], { battles, claimed } = mine(me);
    if (!row || battles < row.TotalBattleCount) return ErrorCode.Err_NoComplete;
    if (claimed.includes(RewardIndex)) return ErrorCode.Err_Max_Time;
    claimed.push(RewardIndex);
    const RewardList = give(me, row.RewardItemID.map((id, i): Stack => [id, row.RewadItemCount[i] ?? 0]));
    return { RewardList, RewardCanGetProgress: boxes(me).RewardCanGetProgress };
  },
};

teamBoards[RankPanelType.组队战] = (me) => {
  const { world } = me, rows = board(world), own = teamOf(me), at = rows.findIndex(({ team }) => team === own);
  return { Rank: at + 1, Value: rows[at]?.score, TeamInfoList: rows.map(({ team, score: TeamScore }, i) => ({ Rank: i + 1, TeamScore, TeamInfo: teamInfo(world, team) })) };
};

/** Sends the invitations that came while the player was away. */
export function load(me: Character): void {
  for (const one of invitations(me)) me.push(one);
}
/** Makes the client request its team again after a reconnect. */
export function resume(me: Character): void {
  if (mine(me).made || teamOf(me)) me.push(S2C_NotifyResetTeamUpBattleCountData.create());
}
export function newDay(me: Character): void {
  // Ends yesterday's match before the client requests the new state.
  today(me.world);
  Object.assign(mine(me), { battles: 0, claimed: [], coins: 0, refreshes: 0, invitations: 0, lastInvitation: 0 });
  me.push(S2C_NotifyResetTeamUpBattleCountData.create());
}

/** Acts for a bot that leads a team with players in it: fills the team, starts the match, and fights. */
function lead(world: World, team: Team): void {
  const { second } = world, me = playersOf(world, team)[0]!;
  if (second < team.acts || !isOpen(world)) return;
  team.acts = second + (team.hasStarted ? FIGHTS : GATHERS);
  if (!isFull(team)) {
    const [member] = helpers(me, 1);
    if (member) add(world, team, member);
  } else if (!team.hasStarted) begin(world, team);
  else {
    // Chosen at random, so that a defeat isn't always followed by the same rivals.
    const rivals = world.draw(team.rivals.filter((one) => !one.won));
    if (rivals && team.members.every((member) => petsOf(world, member).length)) fightAlone(world, team, rivals);
  }
}
export function start(world: World): void {
  world.every(1000, () => {
    for (const team of world.online.size ? today(world).teams : []) {
      const players = playersOf(world, team);
      if (players.length && !leads(team, players[0]!)) lead(world, team);
      if (!team.hasStarted || world.second < team.renews || !players.length) continue;
      renewRivals(world, team);
      tellRivals(world, team);
    }
  });
}
