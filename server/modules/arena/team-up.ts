/*
 * Runs the team battles, from gathering a team to fighting rivals and claiming rewards. Handlers
 * return an answer object, an error code, or nothing. Teams are shared through `getTodaysTeams`,
 * while each player's counters and time stamps live in `getTeamUpState`. `hasStarted` divides the
 * flow: members and pets can change only before it is set, and rivals can be refreshed or
 * challenged only afterwards. A timer that ticks each second acts for teams led by bots and renews
 * the rivals of started teams.
 */
import {
  S2C_NotifyChangeTeamUpBattleBattlePet, S2C_NotifyLeaveTeamUpBattleTeam, S2C_NotifyResetTeamUpBattleCountData,
} from '@proto';
import { GetTeamTreasureTable, GetTeamUpRefreshCostTable } from '@/config/index.ts';
import { TEAM_SIZE } from '@/config/queries/modes/arena.ts';
import { SensorMgr } from '@/config/sensor-mgr.ts';
import { BattleType, ChatChannel, ChatInviteType, RankPanelType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { saveTeam } from '../../arena/own-teams.ts';
import {
  asMember, getTeamLeaderboard, canChooseRivals, getTeamUpPets, isLeader, generateTeamName, newTeam, getTeamRank, playersOf, petsOf, type Team, teamInfo, teamOf, getTodaysTeams,
} from '../../arena/players-teams.ts';
import { addMember, deleteTeam, GATHER_INTERVAL_SECONDS, pickHelpers, getInvitations, invite, isFull, isOpen, joinTeam, getJoinableTeams, TeamUpErrorCode, getJoinError, removeMember } from '../../arena/team-gathering.ts';
import { payRefresh } from '../../arena/rivals.ts';
import { startSeries } from '../../arena/series.ts';
import { startMatch, getBoxState, playBotMatch, getTeamUpState, pairMembers, refreshRivals, rivalInfos, getTeamUpSetting, createMatchEndHandler, startedTeamOf, sendRivals } from '../../arena/team-matches.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import type { World } from '../../world.ts';
import { speak } from '../social/chat.ts';
import { getSocialState } from '../social/friends.ts';
import { teamBoards } from './ranks.ts';

/**
 * Counted in UTF-16 units after blanks are removed, so a character outside the basic plane takes
 * two.
 */
const MAX_NAME_LENGTH = 12;
/** Seconds between two fights of a team that a bot leads. */
const FIGHT_INTERVAL_SECONDS = 40;
const RECRUIT_MESSAGE = { MessageConfigId: 1001, ChannelType: ChatInviteType.组队战 };
const LeaveReason = { byHimself: 0, dismissed: 1, kicked: 2 };

/**
 * Both ways of making a team end here. The callers must have done their checks before, because the
 * team is listed at once.
 */
function registerTeam(me: Character, team: Team) {
  getTodaysTeams(me.world).teams.push(team);
  // Starts the `makeTeamCD` wait that C2S_MakeTeamUpBattleTeam checks, also when the team was
  // filled with hired bots.
  getTeamUpState(me).made = me.world.second;
  return { TeamInfo: teamInfo(me.world, team) };
}

/** Invites everybody through the chat, and one bot directly. */
function recruit(team: Team, me: Character): number | void {
  const own = getTeamUpState(me), { world } = me;
  if (own.invitations >= getTeamUpSetting('broadcastTimesPerDay')) return TeamUpErrorCode.noMoreInvitations;
  if (world.isWithin(getTeamUpSetting('broadcastInterval'), own.lastInvitation)) return TeamUpErrorCode.invitedJustNow;
  // Changed only after both limits have passed, so a refused attempt neither uses up an invitation
  // nor restarts the interval.
  own.invitations++;
  own.lastInvitation = world.second;
  speak(me, ChatChannel.recruit, team.id, RECRUIT_MESSAGE);
  // The list may be empty. Then the chat message still goes out, but no bot is invited directly.
  const reader = pickHelpers(me, 1)[0];
  if (reader) invite(team, me, world.character(reader.id)!);
}

export const handlers: Handlers = {
  C2S_GetTeamUpBattle(me) {
    const { world } = me, team = teamOf(me), own = getTeamUpState(me), isOn = !!team?.hasStarted;
    // State is 0 without a team, 1 while gathering and 2 once started; PlayerStatus is 0 without a
    // team, 1 for the leader and 2 for other members. Members with a score of 0 are left out of
    // `List`, and rivals are sent only for a started team.
    return {
      State: team ? (isOn ? 2 : 1) : 0, PlayerStatus: team ? (isLeader(team, me) ? 1 : 2) : 0, TeamInfo: team && teamInfo(world, team), PetIdList: getTeamUpPets(me).map((pet) => pet.Guid),
      Score: team?.score, Rank: team && getTeamRank(world, team), List: team?.members.filter(({ score }) => score).map(({ id: PlayerId, score: TotalScore }) => ({ PlayerId, TotalScore })),
      EnemyList: isOn ? rivalInfos(world, team) : [], NextUpdateTime: isOn ? team.renews : 0, UpdateTimes: own.refreshes, GetRewardCount: own.coins,
      ...getBoxState(me), WorldInviteTimes: own.invitations, LastWorldInviteTime: own.lastInvitation,
    };
  },
  C2S_GetTeamUpBattleAllTeam: (me) => ({ TeamInfo: getJoinableTeams(me).map((team) => teamInfo(me.world, team)) }),
  C2S_GetTeamUpBattleAllInvite: (me) => ({ List: getInvitations(me) }),
  C2S_SetTeamUpBattleTeam(me, { BattlePetList: guids }) {
    // A team isn't required: pets can be chosen in advance, and then nobody has to be notified.
    const team = teamOf(me);
    if (team?.hasStarted) return TeamUpErrorCode.cantChangePets;
    const kept = saveTeam(me, 'teamUp', guids);
    if (!kept) return guids.length ? TeamUpErrorCode.petsGone : TeamUpErrorCode.noPets;
    // The player who made the change gets the pets in the answer, so only the other players are
    // notified.
    for (const who of team ? playersOf(me.world, team) : []) if (who !== me) who.push(S2C_NotifyChangeTeamUpBattleBattlePet.create({ PlayerId: me.id, PetList: getTeamUpPets(me) }));
    return { BattlePetList: kept };
  },

  C2S_MakeTeamUpBattleTeam(me, { TeamName, MinFight }) {
    // Cleaned before all checks: "A B" and "AB" count as the same name, and one made only of
    // spaces or invisible characters becomes empty and is refused.
    const { world } = me, code = getJoinError(me), name = TeamName.replace(/[\s\p{C}]/gu, ''), { teams: all, others } = getTodaysTeams(world);
    if (code) return code;
    if (!name || name.length > MAX_NAME_LENGTH) return TeamUpErrorCode.badName;
    if (!SensorMgr.getInstance().IsValid(name)) return ErrorCode.Err_Context;
    // `others` wraps each team in an entry, so these are unpacked to compare names across both
    // lists.
    if ([...all, ...others.map((one) => one.team)].some((team) => team.name === name)) return TeamUpErrorCode.nameTaken;
    if (world.isWithin(getTeamUpSetting('makeTeamCD'), getTeamUpState(me).made)) return TeamUpErrorCode.tooSoon;
    // A negative minimum becomes 0.
    return registerTeam(me, newTeam(world, name, [asMember(me)], Math.max(0, MinFight)));
  },
  C2S_MakeTeamUpBattleNpc(me) {
    const code = getJoinError(me);
    if (code) return code;
    // All or nothing: with fewer helpers than free places, no team is registered. The members are
    // copied with `hired` set, which later keeps the leader from kicking them.
    const hired = pickHelpers(me, TEAM_SIZE - 1);
    if (hired.length < TEAM_SIZE - 1) return TeamUpErrorCode.noHelp;
    return registerTeam(me, newTeam(me.world, generateTeamName(me.world), [asMember(me), ...hired.map((member) => ({ ...member, hired: true }))]));
  },
  C2S_JoinTeamUpBattleTeam: (me, { TeamId }) => joinTeam(me, getTodaysTeams(me.world).teams.find((team) => team.id === TeamId)),
  C2S_AcceptTeamUpBattleInvite(me, { TeamId }) {
    const team = getTodaysTeams(me.world).teams.find(({ id }) => id === TeamId);
    // `notInvited` is returned only if the team exists, the player has none yet and isn't on its
    // list. In the other cases `joinTeam` decides on the answer.
    return !team || teamOf(me) || team.invited.includes(me.id) ? joinTeam(me, team) : TeamUpErrorCode.notInvited;
  },
  C2S_InviteJoinTeamUpBattleTeam(me, { PlayerId }) {
    // Every member may invite, not just the leader.
    const team = teamOf(me);
    if (!isOpen(me.world)) return TeamUpErrorCode.closed;
    if (!team) return TeamUpErrorCode.noTeam;
    if (team.hasStarted) return TeamUpErrorCode.started;
    if (isFull(team)) return TeamUpErrorCode.full;
    // A request without a player id is an invitation to everybody.
    if (!PlayerId) return recruit(team, me);
    const friend = getSocialState(me).friends.includes(PlayerId) ? me.world.character(PlayerId) : null;
    if (!friend) return ErrorCode.Err_NoPlayer;
    // If the friend has blocked the player, nothing is sent, and the answer is the same as for a
    // sent invitation.
    if (!getSocialState(friend).blocked.includes(me.id)) invite(team, me, friend);
  },
  C2S_KickTeamUpBattleTeam(me, { PlayerId }) {
    const team = teamOf(me), member = team?.members.find(({ id }) => id === PlayerId);
    if (!team) return TeamUpErrorCode.noTeam;
    if (!isLeader(team, me)) return TeamUpErrorCode.notLeader;
    if (PlayerId === me.id) return TeamUpErrorCode.kickSelf;
    if (team.hasStarted) return TeamUpErrorCode.started;
    if (!member) return TeamUpErrorCode.noTeam;
    if (member.hired) return TeamUpErrorCode.hired;
    removeMember(me.world, team, PlayerId, LeaveReason.kicked);
  },
  C2S_LeaveTeamUpBattleTeam(me) {
    const team = teamOf(me);
    if (!team) return TeamUpErrorCode.noTeam;
    // A leader can't leave, only dismiss the team, so a team isn't left without its leader here.
    if (isLeader(team, me)) return TeamUpErrorCode.leaderStays;
    if (team.hasStarted) return TeamUpErrorCode.started;
    removeMember(me.world, team, me.id, LeaveReason.byHimself);
  },
  C2S_DismissTeamUpBattleTeam(me) {
    const team = teamOf(me);
    if (!team) return TeamUpErrorCode.noTeam;
    if (!isLeader(team, me)) return TeamUpErrorCode.notLeader;
    if (team.hasStarted) return TeamUpErrorCode.cantDismiss;
    deleteTeam(me.world, team);
    // Each player is sent their own id: that makes the client leave the team.
    for (const who of playersOf(me.world, team)) if (who !== me) who.push(S2C_NotifyLeaveTeamUpBattleTeam.create({ PlayerId: who.id, Reason: LeaveReason.dismissed }));
  },

  C2S_StartTeamUpBattle(me) {
    const team = teamOf(me), { world } = me;
    if (!isOpen(world)) return TeamUpErrorCode.closed;
    if (!team) return TeamUpErrorCode.noTeam;
    if (!isLeader(team, me)) return TeamUpErrorCode.notLeader;
    if (team.hasStarted) return TeamUpErrorCode.started;
    if (!isFull(team)) return TeamUpErrorCode.notFull;
    // Pets can disappear after they were chosen, so each member must still have at least one now.
    if (team.members.some((member) => !petsOf(world, member).length)) return TeamUpErrorCode.petsGone;
    startMatch(world, team);
    return { EnemyList: rivalInfos(world, team), NextUpdateTime: team.renews, Score: team.score };
  },
  C2S_UpdateTeamUpBattleEnemyList(me) {
    const team = startedTeamOf(me), own = getTeamUpState(me), { world } = me;
    // `startedTeamOf` finds nothing both for a gathering team and for no team; `teamOf` tells the
    // two apart.
    if (!team) return teamOf(me) ? TeamUpErrorCode.notStarted : TeamUpErrorCode.noTeam;
    if (!canChooseRivals(team, me)) return TeamUpErrorCode.notLeader;
    // Payment comes first: with any code other than success, the current rivals stay.
    const paid = payRefresh(me, own, GetTeamUpRefreshCostTable().all(), TeamUpErrorCode.noMoreRivals);
    if (paid !== ErrorCode.Sucess) return paid;
    refreshRivals(world, team);
    sendRivals(world, team);
    return { EnemyList: rivalInfos(world, team), UpdateTimes: own.refreshes };
  },
  C2S_ChallengeTeamUpBattle(me, { TeamId, BattleSequence }) {
    const team = startedTeamOf(me), { world } = me, rivals = team?.rivals.find(({ id }) => id === TeamId);
    if (!isOpen(world)) return TeamUpErrorCode.closed;
    if (!team) return teamOf(me) ? TeamUpErrorCode.notStarted : TeamUpErrorCode.noTeam;
    if (!canChooseRivals(team, me)) return TeamUpErrorCode.onlyLeader;
    if (!rivals) return TeamUpErrorCode.noRivals;
    if (rivals.won) return TeamUpErrorCode.beaten;
    // Repeated and unknown ids are dropped, then every member must remain. For members a, b and c,
    // the sequence [c, a, b] passes, while [a, a, b] shrinks to two members and is refused.
    const order = [...new Set(BattleSequence)].flatMap((id) => team.members.find((member) => member.id === id) ?? []);
    if (order.length !== team.members.length) return ErrorCode.Err_Param;
    if ([...order, ...rivals.members].some((member) => !petsOf(world, member).length)) return TeamUpErrorCode.petsGone;
    // The result of the series is handled by the callback, not here; the answer only contains the
    // teams for the client to show.
    return { TeamList: startSeries(me, BattleType.组队战, pairMembers(world, order, rivals), createMatchEndHandler(world, team, order, rivals, me)) };
  },
  C2S_GetTeamUpBattleReward(me, { RewardIndex }) {
    const row = GetTeamTreasureTable().all()[RewardIndex], { battles, claimed } = getTeamUpState(me);
    // An index outside the table has no row and gets the same code as a box that needs more
    // battles.
    if (!row || battles < row.TotalBattleCount) return ErrorCode.Err_NoComplete;
    if (claimed.includes(RewardIndex)) return ErrorCode.Err_Max_Time;
    // Recorded before `getBoxState` runs, so the progress in the answer already includes this
    // claim.
    claimed.push(RewardIndex);
    const RewardList = give(me, row.RewardItemID.map((id, i): Stack => [id, row.RewadItemCount[i] ?? 0]));
    return { RewardList, RewardCanGetProgress: getBoxState(me).RewardCanGetProgress };
  },
};

teamBoards[RankPanelType.组队战] = (me) => {
  // If the player has no team on the board, `at` is -1, which gives rank 0 and no value. Index 4
  // gives rank 5.
  const { world } = me, rows = getTeamLeaderboard(world), own = teamOf(me), at = rows.findIndex(({ team }) => team === own);
  return { Rank: at + 1, Value: rows[at]?.score, TeamInfoList: rows.map(({ team, score: TeamScore }, i) => ({ Rank: i + 1, TeamScore, TeamInfo: teamInfo(world, team) })) };
};

/** Sends the invitations that came while the player was away. */
export function load(me: Character): void {
  for (const one of getInvitations(me)) me.push(one);
}
/** Makes the client request its team again after a reconnect. */
export function resume(me: Character): void {
  // `made` covers players who founded a team, `teamOf` those who joined one.
  if (getTeamUpState(me).made || teamOf(me)) me.push(S2C_NotifyResetTeamUpBattleCountData.create());
}
export function newDay(me: Character): void {
  // Ends yesterday's match before the client requests the new state.
  getTodaysTeams(me.world);
  // `made` isn't reset, so the wait before making another team continues past the change of day.
  // The reset must precede the push, or the client could be shown yesterday's counters.
  Object.assign(getTeamUpState(me), { battles: 0, claimed: [], coins: 0, refreshes: 0, invitations: 0, lastInvitation: 0 });
  me.push(S2C_NotifyResetTeamUpBattleCountData.create());
}

/** Acts for a bot that leads a team with players in it: fills the team, starts the match, and fights. */
function runBotLeader(world: World, team: Team): void {
  // Needs at least one player in the team, which `start` checks before the call.
  const { second } = world, me = playersOf(world, team)[0]!;
  if (second < team.acts || !isOpen(world)) return;
  // Set before acting, so a try that finds no helper also waits the full interval. A started team
  // that acts at second 1000 does so again at 1040.
  team.acts = second + (team.hasStarted ? FIGHT_INTERVAL_SECONDS : GATHER_INTERVAL_SECONDS);
  // One step for each turn: add a member, or start the match, or fight.
  if (!isFull(team)) {
    const [member] = pickHelpers(me, 1);
    if (member) addMember(world, team, member);
  } else if (!team.hasStarted) startMatch(world, team);
  else {
    // Chosen at random, so that a defeat isn't always followed by the same rivals.
    const rivals = world.draw(team.rivals.filter((one) => !one.won));
    // Nothing is drawn once all rivals are beaten; the bot then waits until they are renewed.
    if (rivals && team.members.every((member) => petsOf(world, member).length)) playBotMatch(world, team, rivals);
  }
}
export function start(world: World): void {
  world.every(1000, () => {
    // While nobody is online, no team is touched.
    for (const team of world.online.size ? getTodaysTeams(world).teams : []) {
      const players = playersOf(world, team);
      // If the first player isn't the leader, the team is taken to be led by a bot.
      if (players.length && !isLeader(team, players[0]!)) runBotLeader(world, team);
      // Read after the bot's turn, which may just have started the match. This renewal is free,
      // unlike the one that players request.
      if (!team.hasStarted || world.second < team.renews || !players.length) continue;
      refreshRivals(world, team);
      sendRivals(world, team);
    }
  });
}
