/*
 * Sends the requests of the team-up mode and passes what they change to `updateTeam` in `pvpData`,
 * so the windows don't handle the answers themselves. Creating a team, joining one and accepting
 * an invitation share one path, since their answers have the same form. Challenging a team is
 * different: it prepares a series of fights first and then shows the fight from the answer.
 */
import {
  C2S_AcceptTeamUpBattleInvite, C2S_ChallengeTeamUpBattle, C2S_DismissTeamUpBattleTeam, C2S_JoinTeamUpBattleTeam, C2S_KickTeamUpBattleTeam, C2S_LeaveTeamUpBattleTeam, C2S_MakeTeamUpBattleNpc,
  C2S_MakeTeamUpBattleTeam, C2S_StartTeamUpBattle, C2S_UpdateTeamUpBattleEnemyList, type MessageType, S2C_AcceptTeamUpBattleInvite, S2C_ChallengeTeamUpBattle, S2C_DismissTeamUpBattleTeam,
  S2C_JoinTeamUpBattleTeam, S2C_KickTeamUpBattleTeam, S2C_LeaveTeamUpBattleTeam, S2C_MakeTeamUpBattleNpc, S2C_MakeTeamUpBattleTeam, S2C_StartTeamUpBattle,
  S2C_UpdateTeamUpBattleEnemyList, type TeamUpBattleTeamInfo,
} from '@proto';
import { BattleType, data, TeamUpRole, TeamUpState } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ask } from '@/net/ask.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { showFight } from '@/ui/navigation/fight.ts';
import { prepareSeries } from '../series.ts';

/**
 * What the answers to creating, joining and accepting have in common. The player's role isn't part
 * of it, so each caller of `enterTeam` states it: leader for a team just made, member for one that
 * existed before.
 */
type InTeam = { Code: number; TeamInfo: TeamUpBattleTeamInfo | null };
/** Sends a request that brings the player into a team. `onGranted` is called before the windows redraw. */
function enterTeam<A extends InTeam>(request: object, answer: MessageType<A>, PlayerStatus: number, onGranted?: () => void, onRefused?: () => void): void {
  ask<InTeam>(data(), request, answer, ({ TeamInfo }) => {
    onGranted?.();
    data().pvpData.updateTeam({ TeamInfo, State: TeamUpState.InTeam, PlayerStatus });
  }, {
    fail(code) {
      UIMgr.getInstance().showErrorCode(code);
      // Called after the error is shown, so that a caller can react to the refusal. Creating a
      // team passes no such function, and then the message is all that happens.
      onRefused?.();
    },
  });
}
export const createTeam = (TeamName: string, MinFight: number) => enterTeam(C2S_MakeTeamUpBattleTeam.create({ TeamName, MinFight }), S2C_MakeTeamUpBattleTeam, TeamUpRole.leader);
export const createNpcTeam = () => enterTeam(C2S_MakeTeamUpBattleNpc.create(), S2C_MakeTeamUpBattleNpc, TeamUpRole.leader);
export const joinTeam = (TeamId: string, onRefused: () => void) => enterTeam(C2S_JoinTeamUpBattleTeam.create({ TeamId }), S2C_JoinTeamUpBattleTeam, TeamUpRole.member, undefined, onRefused);
/**
 * Success empties the whole list of invitations, not just the accepted one. A refusal leaves the
 * list as it is.
 */
export const acceptInvitation = (TeamId: string, onRefused: () => void) =>
  enterTeam(C2S_AcceptTeamUpBattleInvite.create({ TeamId }), S2C_AcceptTeamUpBattleInvite, TeamUpRole.member, () => (data().pvpData.pvpTeamBeInvitedList = []), onRefused);

export function leaveTeam(): void {
  // The role is read once, before the dialog opens, so the words that the player confirms and the
  // request that follows agree: a leader dissolves the team, a member just leaves it.
  const isLeader = data().pvpData.pvpTeamInfo?.PlayerStatus === TeamUpRole.leader, words = ConfigHelper.getClientTip(isLeader ? '解散队伍' : '离开队伍');
  const left = () => data().pvpData.updateTeam({ State: TeamUpState.None, PlayerStatus: TeamUpRole.none });
  UIMgr.getInstance().showPopupTipWindow2Btn(words, words, null, () => {
    if (isLeader) ask(data(), C2S_DismissTeamUpBattleTeam.create(), S2C_DismissTeamUpBattleTeam, left);
    else ask(data(), C2S_LeaveTeamUpBattleTeam.create(), S2C_LeaveTeamUpBattleTeam, left);
  });
}
export function kick(PlayerId: string): void {
  ask(data(), C2S_KickTeamUpBattleTeam.create({ PlayerId }), S2C_KickTeamUpBattleTeam, () => {
    const team = data().pvpData.pvpTeamInfo?.TeamInfo;
    // The answer's content isn't used; the member is taken out of the stored team here. This has
    // to come before `updateTeam`, so that whatever draws from the update finds the shorter list.
    // An unknown id changes nothing.
    if (team) team.PlayerList = team.PlayerList.filter((member) => member.PlayerInfo?.PlayerId !== PlayerId);
    data().pvpData.updateTeam();
  });
}
export const startMatch = () => ask(data(), C2S_StartTeamUpBattle.create(), S2C_StartTeamUpBattle, ({ EnemyList, NextUpdateTime, Score }) =>
  data().pvpData.updateTeam({ State: TeamUpState.Fighting, EnemyList, NextUpdateTime, Score }));

export function refreshRivals(): void {
  ask(data(), C2S_UpdateTeamUpBattleEnemyList.create(), S2C_UpdateTeamUpBattleEnemyList, ({ EnemyList, UpdateTimes }) => {
    // An empty list is reported but still passed on below, together with the number of updates.
    if (!EnemyList.length) UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('没对手'));
    data().pvpData.updateTeam({ EnemyList, UpdateTimes });
  });
}

export function challengeTeam(TeamId: string, BattleSequence: string[]): void {
  // Has to come before the request, as it clears the stored next fight and notes score and rank
  // for comparison. If it ran after the answer, it could discard a next fight that belongs to the
  // new series.
  prepareSeries(BattleType.组队战);
  ask(data().battleData, C2S_ChallengeTeamUpBattle.create({ TeamId, BattleSequence }), S2C_ChallengeTeamUpBattle, ({ TeamList }) => showFight(BattleType.组队战, TeamList));
}
