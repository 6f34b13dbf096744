/*
 * Checks how the player's team record changes with server messages, and what the team windows and
 * requests do with it. A mock stands in for the server, while notifications are fed straight into
 * the routes of `PvpSystem`. `initTeam` puts a two-member team led by the player into the shared
 * data, so it has to run before the step under test. Where timing matters, the mock keeps the
 * answer back and the test decides when it arrives.
 */
import { beforeEach, expect, test } from 'vitest';
import {
  Player, S2C_GetTeamUpBattle, S2C_NotifyInviteJoinTeamUpBattleTeam, S2C_NotifyJoinTeamUpBattleTeam, S2C_NotifyLeaveTeamUpBattleTeam, S2C_NotifyStartTeamUpBattle,
  S2C_NotifyUpdateTeamUpBattleEnemyList, type TeamUpBattleEnemyTeam, TeamUpBattlePlayerInfo, TeamUpBattleTeamInfo,
} from '@proto';
import { data, TeamUpRole, TeamUpState } from '@/data/index.ts';
import { init as initData } from '@/data/init.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { parts } from '@/platform/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { RedPointConst, RedPointSystem, showUI } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { PvpSystem } from '@/systems/pvp.ts';
import { UI_新竞技场_主界面 } from '../hub/window.ts';
import { UI_军团_招募 } from './gathering.ts';
import { init } from './init.ts';
import { kick, leaveTeam, startMatch } from './requests.ts';
import { UI_新竞技场_组队_胜利奖励 } from './rewards.ts';

/**
 * `initTeam` also makes `ME` the id of the current player, so a leave message for it concerns the
 * player and one for `OTHER` a teammate.
 */
const ME = 'me', OTHER = '7';
const member = (PlayerId: string, PlayerStatus: number = TeamUpRole.member) => TeamUpBattlePlayerInfo.create({ PlayerInfo: { PlayerId, PlayerName: PlayerId }, PlayerStatus });
const rivals = [{ TeamInfo: TeamUpBattleTeamInfo.create({ TeamId: '1' }), IsWin: false }] as TeamUpBattleEnemyTeam[];
const info = () => data().pvpData.pvpTeamInfo!;
/**
 * Boils the record down to state, member ids and number of rivals. A falsy state gives no ids,
 * whatever `TeamInfo` still holds.
 */
const getTeamState = () => [info().State, info().State ? info().TeamInfo?.PlayerList.map((one) => one.PlayerInfo?.PlayerId) : [], info().EnemyList.length];
const { routes } = PvpSystem;
let answer = () => {};

function initTeam(): void {
  // Comes before `playerData` and `pvpData` are taken, so that the lines below fill the data that
  // is current afterwards.
  data().disponse();
  const { playerData, pvpData } = data();
  playerData.info.Player = Player.create({ Id: ME });
  pvpData.pvpTeamInfo = S2C_GetTeamUpBattle.create({ State: TeamUpState.InTeam, PlayerStatus: TeamUpRole.leader, TeamInfo: { TeamName: '风', PlayerList: [member(ME, TeamUpRole.leader), member(OTHER)] } });
}
beforeEach(() => {
  // Stores the answer instead of sending it, so the request stays open until a test calls
  // `answer`. The same body goes out whatever was asked.
  mockServer((_, send) => (answer = () => send({ EnemyList: rivals })));
});

/**
 * Returns a function, so the table below can name a message for a certain player without
 * delivering it yet.
 */
const left = (PlayerId: string) => () => routes.S2C_NotifyLeaveTeamUpBattleTeam!(S2C_NotifyLeaveTeamUpBattleTeam.create({ PlayerId, Reason: 2 }));
const joined = () => routes.S2C_NotifyJoinTeamUpBattleTeam!(S2C_NotifyJoinTeamUpBattleTeam.create({ PlayerInfo: member('8') }));
const started = () => routes.S2C_NotifyStartTeamUpBattle!(S2C_NotifyStartTeamUpBattle.create({ IsStart: true }));
const createInvitation = (TeamId: string) => S2C_NotifyInviteJoinTeamUpBattleTeam.create({ TeamId });
const offered = () => routes.S2C_NotifyUpdateTeamUpBattleEnemyList!(S2C_NotifyUpdateTeamUpBattleEnemyList.create({ EnemyList: rivals }));

// Each case has a title, an action, the messages that follow and the expected state. For the kick,
// both the answer and the leave message concern player 7, and the result must be the same single
// member in either order. The table wraps `answer` in a function because the variable gets its
// real value only when the action sends its request.
test.each([
  ['a member whom the player has kicked', () => kick(OTHER), [() => answer(), left(OTHER)], [TeamUpState.InTeam, [ME], 0]],
  ['a new member', () => {}, [joined], [TeamUpState.InTeam, [ME, OTHER, '8'], 0]],
  ['the player, kicked by the leader', () => {}, [left(ME)], [TeamUpState.None, [], 0]],
  ['a match that the player starts as the leader', startMatch, [() => answer(), started], [TeamUpState.Fighting, [ME, OTHER], 1]],
  ['a match that another member starts', () => {}, [started, offered], [TeamUpState.Fighting, [ME, OTHER], 1]],
])('%s: the team ends up the same whichever message arrives first', (_, begin, news, expected) => {
  // `toReversed` returns a copy, so `news` keeps its order. A case with one message simply runs
  // twice.
  for (const order of [news, news.toReversed()]) {
    // The first pass has already changed the team, so the second needs a fresh one.
    initTeam();
    begin();
    for (const one of order) one();
    expect(getTeamState()).toEqual(expected);
  }
});

test("a new team invitation doesn't hide older ones that the server sends later", () => {
  initTeam();
  const { pvpData } = data();
  mockServer((_, send) => send({ List: [createInvitation('1'), createInvitation('2')] }));
  // Team 2 is announced before the list is fetched. The fetched list holds 1 and 2, and the result
  // must be 2, 1: nothing is lost, and team 2 isn't doubled.
  pvpData.addPvpTeamBeInvitedTeam(createInvitation('2'));
  pvpData.getPvpTeamInviteData();
  // Reads the list anew on each call, because a fetch may put another array in its place.
  const teams = () => pvpData.pvpTeamBeInvitedList!.map(({ TeamId }) => TeamId);
  expect(teams()).toEqual(['2', '1']);
  // One of the two teams no longer exists.
  mockServer((_, send) => send({ List: [createInvitation('2')] }));
  // Empties the stored invitations before fetching, so that team 1, which the server no longer
  // sends, is gone from the result.
  pvpData.clearPvpTeamInviteData();
  pvpData.getPvpTeamInviteData();
  expect(teams()).toEqual(['2']);
});

test('a team invitation shows a red dot only if the player has no team, and only until the server drops it at midnight', async () => {
  await sampleWorld();
  init();
  initTeam();
  data().pvpData.addPvpTeamBeInvitedTeam(createInvitation('1'));
  // The first state is taken while the player still has a team, so the invitation must not light
  // the dot yet.
  const isLit = () => RedPointSystem.isRed(RedPointConst.PVP_TEAM), states = [isLit()];
  left(ME)();
  states.push(isLit());
  mockServer((_, send) => send());
  // The mock set just before answers at once, so the third state, read in the next line, already
  // reflects the reset.
  routes.S2C_NotifyResetTeamUpBattleCountData!({});
  expect([...states, isLit()]).toEqual([false, true, false]);
});

test("opening the arena requests the player's team only once", async () => {
  await sampleWorld('comm', 'item', 'pvp');
  for (const begin of [initData, initShared, init]) begin();
  initTeam();
  // Without a record the window has to ask for the team.
  data().pvpData.pvpTeamInfo = null;
  const unanswered: (() => void)[] = [];
  // Collects the team requests without answering them; other requests get no answer at all.
  mockServer((_, send, name) => name === 'C2S_GetTeamUpBattle' && unanswered.push(send));
  showUI(UI_新竞技场_主界面);
  // The loop also reaches entries pushed while it runs, so a second request triggered by an answer
  // would be counted too.
  for (const send of unanswered) send();
  expect(unanswered).toHaveLength(1);
});

test('a box for team-up battles can be claimed once, and the button that invites everybody is disabled after a tap', async () => {
  await sampleWorld('comm', 'item', 'pvp');
  for (const begin of [initData, initShared, init]) begin();
  initTeam();
  Object.assign(info(), { BattleTimes: 1, RewardProgress: 1, RewardCanGetProgress: 1 });
  mockServer((_, send) => send());
  // `before` is computed in the same statement, ahead of both taps. The box must go from page 1 to
  // page 2 and the button from enabled to disabled.
  const { list } = showUI(UI_新竞技场_组队_胜利奖励).ui, { world } = showUI(UI_军团_招募).ui, state = () => [parts(list.children[0]!).ctrl.state.selectedIndex, world.enabled], before = state();
  list.children[0]!.click();
  world.click();
  passTime(16);
  expect([before, state()]).toEqual([[1, true], [2, false]]);
});

test('leaving a team dissolves it if the player leads it, otherwise only the player leaves', () => {
  const sent: string[] = [];
  // Replaces the confirmation popup: it skips three arguments and calls the fourth, as if the
  // player had agreed at once.
  UIMgr.add({ showPopupTipWindow2Btn: (...[, , , yes]: any[]) => yes() });
  for (const PlayerStatus of [TeamUpRole.leader, TeamUpRole.member]) {
    initTeam();
    // `initTeam` makes the player the leader, so the role is overwritten for the second round.
    Object.assign(info(), { PlayerStatus });
    mockServer((_, __, name) => sent.push(name));
    leaveTeam();
  }
  expect(sent).toEqual(['C2S_DismissTeamUpBattleTeam', 'C2S_LeaveTeamUpBattleTeam']);
});
