/*
 * Drives team battles from the players' side: two connected visitors send requests, and the
 * assertions read the answers, the notifications and sometimes the server's own state. The tests
 * share one world, so teams, pets and the clock carry over and the order of the tests matters; the
 * team gathered in the first test fights in the second. Time passes through `world.jump`, which
 * takes seconds, and a jump of 86,400 starts the next day. The last test needs no connection and
 * calls the handler directly.
 */
import { expect, test, vi } from 'vitest';
import {
  C2S_AcceptTeamUpBattleInvite, C2S_ChallengeTeamUpBattle, C2S_GetBattleRecordData, C2S_GetTeamUpBattle, C2S_GetTeamUpBattleAllTeam, C2S_GetTeamUpBattleReward, C2S_GlobalRank, C2S_InviteJoinTeamUpBattleTeam, C2S_JoinTeamUpBattleTeam, C2S_KickTeamUpBattleTeam,
  C2S_LeaveTeamUpBattleTeam, C2S_MakeTeamUpBattleNpc, C2S_MakeTeamUpBattleTeam, C2S_MarkBattle, C2S_SetTeamUpBattleTeam, C2S_StartTeamUpBattle, C2S_UpdateTeamUpBattleEnemyList, S2C_AcceptTeamUpBattleInvite, S2C_BattleRoundRecord,
  S2C_ChallengeTeamUpBattle, S2C_GetBattleRecordData, S2C_GetTeamUpBattle, S2C_GetTeamUpBattleAllTeam, S2C_GetTeamUpBattleReward, S2C_GlobalRank, S2C_InviteJoinTeamUpBattleTeam, S2C_JoinTeamUpBattleTeam, S2C_KickTeamUpBattleTeam, S2C_LeaveTeamUpBattleTeam,
  S2C_MakeTeamUpBattleNpc, S2C_MakeTeamUpBattleTeam, S2C_MarkBattle, S2C_NotifyInviteJoinTeamUpBattleTeam, S2C_NotifyUpdateTeamUpBattleEnemyList, S2C_SetTeamUpBattleTeam, S2C_StartTeamUpBattle, S2C_UpdateTeamUpBattleEnemyList,
} from '@proto';
import { BattleMarkStatus } from '@/data/battle/codes.ts';
import { BattleType, RankPanelType } from '@/data/enums.ts';
import { teamOf } from '../../arena/players-teams.ts';
import { TeamUpErrorCode } from '../../arena/team-gathering.ts';
import { getTeamUpState, createMatchEndHandler } from '../../arena/team-matches.ts';
import { getHistory } from '../../battle/replays.ts';
import type { Character } from '../../character/character.ts';
import { createCharacter } from '../../character/create.ts';
import { getSocialState } from '../social/friends.ts';
import { saveTeam, getOwnTeams } from '../../arena/own-teams.ts';
import { handlers } from './team-up.ts';
import { addPet, newPet } from '../../character/pets.ts';
import { openNewWorld } from '../../test-world.ts';
import type { Visitor } from '../../visitor.ts';

const { server: { world }, visitors: [one, two] } = await openNewWorld(['one', 'two']);
/**
 * The server-side characters behind the two visitors. Tests use them to change or read state that
 * no request reaches.
 */
const [first, second] = ['one', 'two'].map((name) => [...world.online.values()].find((who) => who.player.Name === name)!);
for (const who of [first!, second!]) addPet(who, newPet(world, 101001, { Level: 60 }));
// The entry is made on one side only: the first player has the second as a friend, not the
// reverse.
getSocialState(first!).friends.push(second!.id);

const state = (who: Visitor) => who.request(C2S_GetTeamUpBattle.create(), S2C_GetTeamUpBattle);
const make = (TeamName: string) => one!.request(C2S_MakeTeamUpBattleTeam.create({ TeamName }), S2C_MakeTeamUpBattleTeam);
const choose = (who: Visitor, guids: string[]) => who.request(C2S_SetTeamUpBattleTeam.create({ BattlePetList: guids }), S2C_SetTeamUpBattleTeam);
const startMatch = async () => (await one!.request(C2S_StartTeamUpBattle.create(), S2C_StartTeamUpBattle)).Code;
/**
 * Reads the pet list anew at each call, so after another `addPet` a test can choose the pet that
 * is last by then.
 */
const pets = (who: typeof first) => [who!.state.pets.at(-1)!.Guid];

test("players join a team by invitation; members can't remove others, and the leader can't leave it", async () => {
  // Players who haven't chosen pets for team battles fight with their main-line team.
  const { BattlePetList } = first!.player;
  expect((await state(one!)).PetIdList).toEqual(BattlePetList.map((pet) => pet.Guid));
  // With the main-line team emptied too, nothing is left to fall back on, so no team can be made.
  // The old list is put back right after, because later steps compare against it.
  first!.player.BattlePetList = [];
  expect((await make('风')).Code).toBe(TeamUpErrorCode.noPets);
  first!.player.BattlePetList = BattlePetList;
  for (const [visitor, who] of [[one, first], [two, second]] as const) expect((await choose(visitor!, pets(who))).Code).toBe(1);
  // The awaits run from left to right: the blank name is refused without creating a team, the
  // second call creates it, and the third fails because of the second.
  expect([(await make(' ')).Code, (await make('风')).Code, (await make('风')).Code]).toEqual([TeamUpErrorCode.badName, 1, TeamUpErrorCode.inTeam]);
  // Waiting begins before the request is sent, otherwise the notification could arrive unnoticed.
  const invited = two!.waitForMessage(S2C_NotifyInviteJoinTeamUpBattleTeam);
  await one!.request(C2S_InviteJoinTeamUpBattleTeam.create({ PlayerId: second!.id }), S2C_InviteJoinTeamUpBattleTeam);
  const { TeamId } = await invited, accept = async () => (await two!.request(C2S_AcceptTeamUpBattleInvite.create({ TeamId }), S2C_AcceptTeamUpBattleInvite)).Code;
  // Accepting twice adds the player only once. Two members aren't enough to start, since a team
  // needs three.
  expect([await accept(), await accept(), await startMatch()]).toEqual([1, TeamUpErrorCode.inTeam, TeamUpErrorCode.notFull]);
  expect((await two!.request(C2S_KickTeamUpBattleTeam.create({ PlayerId: first!.id }), S2C_KickTeamUpBattleTeam)).Code).toBe(TeamUpErrorCode.notLeader);
  expect((await one!.request(C2S_LeaveTeamUpBattleTeam.create(), S2C_LeaveTeamUpBattleTeam)).Code).toBe(TeamUpErrorCode.leaderStays);
  expect(await state(two!)).toMatchObject({ State: 1, PlayerStatus: 2, TeamInfo: { TeamName: '风', PlayerList: [{ PlayerStatus: 1 }, { PlayerStatus: 2 }] } });
  // Without a player id the invitation goes to everybody, and a bot joins.
  world.options.random = () => 0.5;
  await one!.request(C2S_InviteJoinTeamUpBattleTeam.create(), S2C_InviteJoinTeamUpBattleTeam);
  // The repeat comes before the clock has moved, so it is refused. The jump afterwards gives the
  // bot time to join.
  expect((await one!.request(C2S_InviteJoinTeamUpBattleTeam.create(), S2C_InviteJoinTeamUpBattleTeam)).Code).toBe(TeamUpErrorCode.invitedJustNow);
  world.jump(5);
  expect((await state(one!)).TeamInfo!.PlayerList).toHaveLength(3);
});

test('the leader sets the fighting order of a team battle, and all members share its score until the next day', async () => {
  // The second player listens although the leader starts the match, which shows that members are
  // told about the rivals as well.
  const rivalList = two!.waitForMessage(S2C_NotifyUpdateTeamUpBattleEnemyList);
  expect([await startMatch(), (await rivalList).EnemyList.length, (await choose(two!, pets(second))).Code]).toEqual([1, 5, TeamUpErrorCode.cantChangePets]);
  // Reversing puts the leader last, so a teammate fights the first round. The check of
  // `winners[0]` below depends on this.
  const { EnemyList, TeamInfo } = await state(one!), BattleSequence = TeamInfo!.PlayerList.map((member) => member.PlayerInfo!.PlayerId).reverse();
  const challenge = (who: Visitor) => who.request(C2S_ChallengeTeamUpBattle.create({ TeamId: EnemyList[0]!.TeamInfo!.TeamId, BattleSequence }), S2C_ChallengeTeamUpBattle);
  expect((await challenge(two!)).Code).toBe(TeamUpErrorCode.onlyLeader);
  expect((await challenge(one!)).TeamList[0]!.PlayerId).toBe(BattleSequence[0]);
  const results = two!.waitForMessage(S2C_NotifyUpdateTeamUpBattleEnemyList), winners: string[] = [];
  // One round for each of the three members. Marking the fight as skipped ends the round, and its
  // record arrives as a separate message, so the wait is set up before each mark.
  for (let i = 0; i < 3; i++) {
    const end = one!.waitForMessage(S2C_BattleRoundRecord);
    await one!.request(C2S_MarkBattle.create({ MarkStatus: BattleMarkStatus.跳过战斗 }), S2C_MarkBattle);
    winners.push((await end).Record!.WinnerPlayerId);
  }
  expect((await results).IsBattleEnd).toBe(1);
  const after = await state(two!);
  expect([after.BattleTimes, after.RewardCanGetProgress]).toEqual([1, 1]);
  // A teammate fought the first round, but the client expects the player as its winner.
  expect([winners[0], after.List.find((member) => member.PlayerId === BattleSequence[0])!.TotalScore > 0]).toEqual([first!.id, true]);
  // The members' scores needn't add up to the team's score; they only can't exceed it.
  expect(after.Score).toBeGreaterThanOrEqual(after.List.reduce((sum, member) => sum + member.TotalScore, 0));
  const claim = () => two!.request(C2S_GetTeamUpBattleReward.create({ RewardIndex: 0 }), S2C_GetTeamUpBattleReward);
  // The same reward box gives two rewards at first and nothing when claimed again.
  expect([(await claim()).RewardList.length, (await claim()).RewardList.length]).toEqual([2, 0]);
  expect((await one!.request(C2S_GlobalRank.create({ RankType: RankPanelType.组队战 }), S2C_GlobalRank)).TeamInfoList.length).toBeGreaterThan(3);
  const { link } = first!;
  // A character without a link counts as offline, and then a member may challenge in the leader's
  // place. Only `onlyLeader` is ruled out, so a refusal for another reason would still pass.
  first!.link = null;
  expect((await challenge(two!)).Code).not.toBe(TeamUpErrorCode.onlyLeader);
  first!.link = link;

  world.jump(86_400);
  expect(await state(one!)).toMatchObject({ State: 0, BattleTimes: 0 });
  // The reward boxes can be claimed again.
  getTeamUpState(second!).battles = 1;
  // One battle was set by hand instead of fought. If yesterday's claim still counted, no reward
  // would be available here.
  expect((await state(two!)).RewardCanGetProgress).toBe(1);
  // When a weaker player lists the open teams, those shown to a stronger player stay open.
  const list = async (who: Visitor) => (await who.request(C2S_GetTeamUpBattleAllTeam.create(), S2C_GetTeamUpBattleAllTeam)).TeamInfo;
  // A level 1 pet makes the second player far weaker than the first, so the two are shown
  // different open teams.
  addPet(second!, newPet(world, 101001, { Level: 1 }));
  expect((await choose(two!, pets(second))).Code).toBe(1);
  const [open] = await list(one!), others = await list(two!);
  expect(others.map(({ TeamId }) => TeamId)).not.toContain(open!.TeamId);
  // Joining proves that the team still exists after the other player's request, not merely that it
  // was listed once.
  expect((await one!.request(C2S_JoinTeamUpBattleTeam.create({ TeamId: open!.TeamId }), S2C_JoinTeamUpBattleTeam)).Code).toBe(1);
  // Leaving works here because the player joined as an ordinary member; a leader would get
  // `leaderStays`.
  await one!.request(C2S_LeaveTeamUpBattleTeam.create(), S2C_LeaveTeamUpBattleTeam);
  // There are always four open teams of the player's own strength, however many others are open.
  for (const Level of [10, 30, 100, 200]) {
    addPet(second!, newPet(world, 101001, { Level, Star: 5 }));
    await choose(two!, pets(second));
    expect(await list(two!)).toHaveLength(4);
  }
  // The player who hires comes first in the list, so index 1 is a hired helper. Helpers can't be
  // removed, and they fill the team, so the match can start at once.
  const hired = await one!.request(C2S_MakeTeamUpBattleNpc.create(), S2C_MakeTeamUpBattleNpc), robot = hired.TeamInfo!.PlayerList[1]!.PlayerInfo!.PlayerId;
  expect((await one!.request(C2S_KickTeamUpBattleTeam.create({ PlayerId: robot }), S2C_KickTeamUpBattleTeam)).Code).toBe(TeamUpErrorCode.hired);
  expect(await startMatch()).toBe(1);
});

test('two teams see their battle in the history from their own side, and absent players lose their helpers', async () => {
  const hire = async (who: Visitor) => expect((await who.request(C2S_MakeTeamUpBattleNpc.create(), S2C_MakeTeamUpBattleNpc)).Code).toBe(1);
  // Ends the match that the previous test left running, so that both players can hire helpers for
  // a new team.
  world.jump(86_400);
  // Without a saved team the first player fights with the main-line team, which the check of the
  // fixed pets needs.
  getOwnTeams(first!).teamUp = [];
  for (const who of [one!, two!]) {
    await hire(who);
    expect((await who.request(C2S_StartTeamUpBattle.create(), S2C_StartTeamUpBattle)).Code).toBe(1);
  }
  // The pets of a match are fixed at its start: changing the main-line team no longer changes them.
  const { PetIdList } = await state(one!);
  first!.player.BattlePetList = first!.state.pets.slice(-1);
  expect((await state(one!)).PetIdList).toEqual(PetIdList);
  // The challenge below names the second player's team by id, so that team must be among the
  // updated rivals.
  const { EnemyList: rivals } = await one!.request(C2S_UpdateTeamUpBattleEnemyList.create(), S2C_UpdateTeamUpBattleEnemyList), TeamId = teamOf(second!)!.id;
  expect(rivals.map((rival) => rival.TeamInfo!.TeamId)).toContain(TeamId);
  // The second member to fight is a bot.
  await one!.request(C2S_ChallengeTeamUpBattle.create({ TeamId, BattleSequence: teamOf(first!)!.members.map(({ id }) => id) }), S2C_ChallengeTeamUpBattle);
  for (let i = 0; i < 3; i++) await one!.request(C2S_MarkBattle.create({ MarkStatus: BattleMarkStatus.跳过战斗 }), S2C_MarkBattle);
  const [own, theirs] = [first, second].map((who) => getHistory(who!, BattleType.组队战).at(-1)!);
  // Both sides store the same fights and the same attacker. `IsWin` is equal in both too, so it
  // doesn't flip with the side that reads it; only the enemy's name does.
  expect(theirs).toMatchObject({ RecordId: own!.RecordId, StartAtk: own!.MyTeamName, IsWin: own!.IsWin, EnemyInfo: { PlayerName: own!.MyTeamName } });
  const hasWon = async (visitor: Visitor, { id }: Character) => {
    // Long fights arrive in pages of 8 rounds: 20 rounds come as 8, 8 and 4. Only the last page
    // has `IsEnd`, and only it contains the round that names the winner.
    const replay = visitor.waitForMessage(S2C_GetBattleRecordData, ({ IsEnd }) => IsEnd);
    void visitor.net.Send(C2S_GetBattleRecordData.create({ RecordId: own!.RecordId[1] }));
    return (await replay).RecordList.at(-1)!.WinnerPlayerId === id;
  };
  // Both ask for the same round, which a bot fought for the first player. The server names the
  // asker as winner if their side won, so exactly one of the two may see a victory.
  expect(await hasWon(one!, first!)).toBe(!(await hasWon(two!, second!)));

  // Rivals that a teammate has beaten in the meantime can't be beaten again: the second win scores nothing.
  const team = teamOf(first!)!, win = () => createMatchEndHandler(world, team, team.members, team.rivals.find(({ id }) => id !== TeamId)!)(true, [], [true, true, true]), { score } = team;
  // Each call builds a new end handler for the same rival. `score` was copied beforehand, so a
  // team at 100 must end at 150, not 200.
  win();
  win();
  expect(team.score).toBe(score + 50);

  world.jump(86_400);
  // The next day the player fights with the current main-line team again.
  expect((await state(one!)).PetIdList).toEqual(first!.player.BattlePetList.map(({ Guid }) => Guid));
  await hire(two!);
  two!.close();
  // Closing takes effect on the server with a delay. The day may only change once the link is
  // gone, or the player would still count as present.
  await vi.waitFor(() => expect(second!.link).toBeNull());
  world.jump(86_400);
  expect(teamOf(second!)).toBeUndefined();
});

test('each of 40 players who ask for helpers gets a full team of three', () => {
  // The players' pets range from level 5 to 200, so helpers are needed at very different
  // strengths.
  const sizes = Array.from({ length: 40 }, (_, i) => {
    const who = world.character(createCharacter(world, `busy${i}`, 1, `忙${i}`, 0))!;
    addPet(who, newPet(world, 101001, { Level: 5 * (i + 1) }));
    saveTeam(who, 'teamUp', pets(who));
    handlers.C2S_MakeTeamUpBattleNpc!(who, C2S_MakeTeamUpBattleNpc.create());
    // Counting distinct ids exposes a helper who was added twice, and a player without a team
    // counts as 0.
    return new Set(teamOf(who)?.members.map(({ id }) => id)).size;
  });
  // Equal sizes collapse into one entry, so a single team of another size makes the sets differ.
  expect(new Set(sizes)).toEqual(new Set([3]));
});
