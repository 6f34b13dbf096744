/*
 * Plays through the league, the legion, season changes, weekly prizes and bot growth in one shared
 * world. State carries over from test to test: pets, defending teams, matches and the clock, which
 * moves forward by jumps, so the order of the tests matters. A visitor sends requests as a client
 * would, and the tests compare the responses and pushed messages with the server's own state.
 * Fights have to be skipped to their end before their results can be checked.
 */
import { rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import {
  C2S_ChallengeLegion, C2S_ChallengePVPLeague, C2S_GetBaseBattleRecord, C2S_GetBattleRecord, C2S_GetLegion, C2S_GetPVPLeague, C2S_MarkBattle, C2S_QueRank, C2S_SetLegionDefendTeam, C2S_SetPVPLeagueDefendTeam, C2S_UpdateLegionEnemyList, C2S_UpdatePVPLeagueEnemyList,
  S2C_BattleRoundRecord, S2C_ChallengeLegion, S2C_ChallengePVPLeague, S2C_GetBaseBattleRecord, S2C_GetBattleRecord, S2C_GetLegion, S2C_GetPVPLeague, S2C_MailInfo, S2C_MarkBattle, S2C_NotifyUpdateLegionEnemyList, S2C_NotifyUpdatePVPLeagueData, S2C_NotifyUpdatePVPLeagueEnemyList, S2C_QueRank, S2C_Send3V3NextBattle, S2C_SetLegionDefendTeam,
  S2C_SetPVPLeagueDefendTeam, S2C_UpdateLegionEnemyList, S2C_UpdatePVPLeagueEnemyList,
} from '@proto';
import { getPetMaxLvByStar } from '@/config/queries/pets/pet-costs.ts';
import { BattleMarkStatus } from '@/data/battle/codes.ts';
import { BattleType, RankType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { amount, give } from '../../character/bag.ts';
import { getBots, levelUpBot } from '../../people/people.ts';
import { getTeamPower, getMainTeam } from '../../character/team.ts';
import { getBotTeams, powerOf } from '../../arena/rivals.ts';
import { getSeason } from '../../arena/seasons.ts';
import { PRIZE_FRAMES } from './city-boards.ts';
import { addPet, newPet, refreshStats } from '../../character/pets.ts';
import { findFreePets } from '../pets/used-pets.ts';
import { getHistory } from '../../battle/replays.ts';
import { enterNewWorld } from '../../test-world.ts';
import { Visitor } from '../../visitor.ts';

const { server, visitor, me, meet } = await enterNewWorld('challenger'), { world } = server;
/**
 * Nine pets are just enough for three legion teams of three without using a pet twice. The first
 * three also serve as the main-line team and the league team.
 */
const pets = Array.from({ length: 9 }, () => meet(101001, { Level: 40 })), guids = pets.map((pet) => pet.Guid);
me.player.Level = 50;
me.player.BattlePetList = pets.slice(0, 3);
const requestLeague = () => visitor.request(C2S_GetPVPLeague.create(), S2C_GetPVPLeague);
const requestLegion = () => visitor.request(C2S_GetLegion.create(), S2C_GetLegion);
/**
 * The starts 0, 3 and 6 give the pets 0–2, 3–5 and 6–8, so a team can be recognised by its first
 * pet.
 */
const ownGuids = guids.slice(0, 3), threeTeams = [0, 3, 6].map((at) => ({ PetIdList: guids.slice(at, at + 3) }));
/** Skips to the end of the fight. The last round arrives before the response. */
async function skipBattle(): Promise<void> {
  // The wait has to begin before the request: started afterwards, it would miss a message that is
  // already there.
  const end = visitor.waitForMessage(S2C_BattleRoundRecord);
  await visitor.request(C2S_MarkBattle.create({ MarkStatus: BattleMarkStatus.跳过战斗 }), S2C_MarkBattle);
  await end;
}

test('the league offers five rivals of similar strength; new ones are free five times a day, then cost crystals', async () => {
  const { EnemyList } = await requestLeague(), power = getTeamPower(me);
  expect(EnemyList).toHaveLength(5);
  // No league team is set yet, so the server matches rivals to the main-line team alone.
  for (const { PlayerInfo } of EnemyList) expect(PlayerInfo!.MaxFight / power).toSatisfy((share: number) => share > 0.5 && share < 1.6);
  const refresh = () => visitor.request(C2S_UpdatePVPLeagueEnemyList.create(), S2C_UpdatePVPLeagueEnemyList), crystals = amount(me, ItemId.水晶);
  // The wait begins before the first refresh, because only this notification tells when the next
  // list is due; the refresh response doesn't.
  const news = visitor.waitForMessage(S2C_NotifyUpdatePVPLeagueEnemyList);
  for (let i = 0; i < 5; i++) await refresh();
  expect((await news).NextAutoUpdateTime).toBe((await requestLeague()).NextAutoUpdateTime);
  expect(amount(me, ItemId.水晶)).toBe(crystals);
  // The elements are evaluated from left to right, so the crystals are counted after the sixth
  // refresh has been paid for.
  expect([(await refresh()).UpdateTimes, amount(me, ItemId.水晶)]).toEqual([6, crystals - 10]);
  // Raises the legion's refresh counter too. Without this, it would be 0 before the jump already
  // and the check below would prove nothing about the legion.
  await visitor.request(C2S_UpdateLegionEnemyList.create(), S2C_UpdateLegionEnemyList);
  world.jump(86_400);
  expect([(await requestLeague()).UpdateTimes, (await requestLegion()).UpdateTimes]).toEqual([0, 0]);
});

test("a league fight costs a ticket and updates the score, the rival's result and the history", async () => {
  const challenge = (EnemyPlayerId: string, BattleTeam = ownGuids) => visitor.request(C2S_ChallengePVPLeague.create({ EnemyPlayerId, BattleTeam }), S2C_ChallengePVPLeague);
  const { EnemyList: [weakest] } = await requestLeague(), id = weakest!.PlayerInfo!.PlayerId;
  // The rival is a valid one, but a player without a defending team of their own may not attack.
  expect((await challenge(id)).Code).not.toBe(ErrorCode.Sucess);
  await visitor.request(C2S_SetPVPLeagueDefendTeam.create({ DefendPetList: ownGuids }), S2C_SetPVPLeagueDefendTeam);
  // This id is not in the player's list of rivals. That is checked before the team is, and before
  // a ticket is paid.
  expect((await challenge('1')).Code).toBe(ErrorCode.Err_Arena_Rival_Gone);
  expect((await challenge(id, [ownGuids[0]!, ownGuids[0]!])).Code).toBe(ErrorCode.Err_Param);
  // Both are set up after the refused challenges and before the valid one, so that the difference
  // shows the cost of a single fight.
  const tickets = amount(me, ItemId.竞技场PVP票子), standing = visitor.waitForMessage(S2C_NotifyUpdatePVPLeagueData);
  expect((await challenge(id)).TeamList).toHaveLength(2);
  await skipBattle();
  const { PVPScore, MatchCount, WinCount, EnemyList } = await standing;
  expect([amount(me, ItemId.竞技场PVP票子), MatchCount]).toEqual([tickets - 1, 1]);
  // The outcome of the fight isn't fixed, so both are accepted. The score was 0: a victory raises
  // it to exactly the points shown in the list before the fight, and a defeat leaves it at 0.
  expect([PVPScore, EnemyList[0]!.IsWin]).toEqual(WinCount ? [weakest!.WinScore, 1] : [0, 0]);
  const { List } = await visitor.request(C2S_GetBattleRecord.create({ BattleType: BattleType.竞技场 }), S2C_GetBattleRecord);
  expect(List).toMatchObject([{ StartAtk: me.id, IsWin: WinCount === 1, ChangeValue1: PVPScore }]);
});

test("a league fight goes on to its end even if its replay can't be saved", async () => {
  const folder = join(world.options.folder, 'replays');
  rmSync(folder, { recursive: true });
  // An empty file now stands where the folder was, so no replay can be written below that path.
  writeFileSync(folder, '');
  // The previous test may have beaten the first rival, and a beaten rival can't be challenged
  // again.
  const { EnemyList } = await requestLeague(), { PlayerInfo } = EnemyList.find(({ IsWin }) => !IsWin)!;
  expect((await visitor.request(C2S_ChallengePVPLeague.create({ EnemyPlayerId: PlayerInfo!.PlayerId, BattleTeam: ownGuids }), S2C_ChallengePVPLeague)).Code).toBe(1);
  await skipBattle();
  const { List } = await visitor.request(C2S_GetBattleRecord.create({ BattleType: BattleType.竞技场 }), S2C_GetBattleRecord);
  // Asks for the replays of all fights in the history. The history itself still lists them, as it
  // doesn't depend on the replay files.
  const ask = visitor.request(C2S_GetBaseBattleRecord.create({ RecordIdList: List.flatMap(({ RecordId }) => RecordId) }), S2C_GetBaseBattleRecord);
  expect((await ask).Code).toBe(ErrorCode.Err_Param);
  // Takes the blocking file away again, since later tests fight too.
  rmSync(folder);
});

test('a legion battle consists of three fights in a row, and a victory adds a flag', async () => {
  const set = (DefendTeamList: typeof threeTeams) => visitor.request(C2S_SetLegionDefendTeam.create({ DefendTeamList }), S2C_SetLegionDefendTeam);
  // The first team is given twice, so its pets would have to be in two places at once.
  expect((await set([threeTeams[0]!, threeTeams[0]!, threeTeams[1]!])).Code).toBe(ErrorCode.Err_Arena_No_Team);
  const before = await requestLegion();
  expect((await set(threeTeams)).Code).toBe(ErrorCode.Sucess);
  // The last pet is in neither the main-line team nor the league team, so only its place in the
  // third legion team can make it unavailable.
  expect(findFreePets(me, guids.slice(-1))).toBeLessThan(0);
  const joined = await requestLegion();
  // Joining brings the first flag, raises the number of participants by one and enlarges the
  // treasure, which grows with each participant.
  expect([joined.FlagCount, joined.JoinPlayerCount, joined.TotalRewardCount > before.TotalRewardCount]).toEqual([1, before.JoinPlayerCount + 1, true]);
  world.jump(600);
  // One flag earns 10 points in these 600 seconds. They are worked out when the score is read,
  // without waiting for a timer.
  expect((await requestLegion()).Score).toBe(joined.Score + 10);
  const { TeamList } = await visitor.request(C2S_ChallengeLegion.create({ EnemyPlayerId: joined.EnemyList[0]!.PlayerInfo!.PlayerId, AtkTeamList: threeTeams }), S2C_ChallengeLegion);
  // The first attacker comes with the response to the challenge, the next two with a message
  // before each further fight.
  const fought = [TeamList[0]!.PetList[0]!.PetData!.Guid];
  for (let i = 0; i < 2; i++) {
    // Again the wait starts first: ending one fight is what brings the message about the next.
    const next = visitor.waitForMessage(S2C_Send3V3NextBattle);
    await skipBattle();
    fought.push((await next).TeamList[0]!.PetList[0]!.PetData!.Guid);
  }
  await skipBattle();
  expect(fought).toEqual([0, 3, 6].map((at) => guids[at]));
  const after = await requestLegion(), { List: [record] } = await visitor.request(C2S_GetBattleRecord.create({ BattleType: BattleType.军团 }), S2C_GetBattleRecord);
  // The battle leaves one history entry with three replay ids. The player began with one flag, so
  // a victory makes it two.
  expect([record!.RecordId.length, after.FlagCount]).toEqual([3, record!.IsWin ? 2 : 1]);
});

test('when a league season ends, its reward arrives by mail and the next season starts at zero', async () => {
  give(me, [[ItemId.水晶, 1]]);
  // The wait must start before the jump, which ends the season. A reward needs at least one match,
  // and the earlier tests have provided that.
  const old = await requestLeague(), mails = [visitor.waitForMessage(S2C_MailInfo)];
  const { Rank } = await visitor.request(C2S_QueRank.create({ Type: RankType.PVP竞技场 }), S2C_QueRank);
  expect(Rank).toBe(old.CurRank);
  // Goes to the end of the season and 14 days beyond it. Season 3 is expected below, so the second
  // season has to run out within those days as well.
  world.jump(old.EndTime - world.second + 86_400 * 14);
  expect((await mails[0]!).ItemList.length).toBeGreaterThan(0);
  // Looks through the whole mailbox, because the first mail to arrive may be the legion's share
  // instead.
  expect(me.getSaved('mail', () => ({ mails: [] as S2C_MailInfo[] })).mails.map(({ Title }) => Title)).toContain('联赛赛季奖励');
  const { SeasonCount, PVPScore, MatchCount, StartTime, EndTime } = await requestLeague();
  expect([SeasonCount, PVPScore, MatchCount, StartTime <= world.second && world.second < EndTime]).toEqual([3, 0, 0, true]);
  // The legion's seasons have a length of their own, so no exact number is expected here.
  expect((await requestLegion()).SeasonCount).toBeGreaterThan(1);
});

test("players with a defence team appear as rivals, find attacks in their history and see rivals' flags change", async () => {
  // Only two players are online, so the one who isn't `me` must be the newcomer.
  const other = await Visitor.enter(server, 'defender'), them = [...world.online.values()].find((who) => who !== me)!;
  // The same kind of pet at the same level as the challenger's, so that the two are close enough
  // in strength to be matched.
  const strong = Array.from({ length: 3 }, () => newPet(world, 101001, { Level: 40 })), DefendPetList = strong.map((pet) => pet.Guid);
  strong.forEach((pet) => addPet(them, pet));
  Object.assign(them.player, { BattlePetList: strong, Level: 50 });
  await other.request(C2S_SetPVPLeagueDefendTeam.create({ DefendPetList }), S2C_SetPVPLeagueDefendTeam);
  // A list stays as it is until it is refreshed, so the newcomer can't appear without this
  // request.
  const { EnemyList } = await visitor.request(C2S_UpdatePVPLeagueEnemyList.create(), S2C_UpdatePVPLeagueEnemyList);
  expect(EnemyList.find((enemy) => enemy.PlayerInfo!.PlayerId === them.id)?.PetList.map((pet) => pet.Guid)).toEqual(DefendPetList);
  await visitor.request(C2S_ChallengePVPLeague.create({ EnemyPlayerId: them.id, BattleTeam: ownGuids }), S2C_ChallengePVPLeague);
  await skipBattle();
  // The defender's entry names the attacker both as the one who started the fight and as the
  // enemy.
  expect(getHistory(them, BattleType.竞技场)).toMatchObject([{ StartAtk: me.id, EnemyInfo: { PlayerId: me.id } }]);

  // Legion players are notified at once when a rival's number of flags changes.
  const DefendTeamList = DefendPetList.map((guid) => ({ PetIdList: [guid] })), news = () => other.waitForMessage(S2C_NotifyUpdateLegionEnemyList, ({ EnemyList: list }) => list.some(({ PlayerInfo }) => PlayerInfo!.PlayerId === me.id));
  // Three teams of a single pet each are enough to join.
  await other.request(C2S_SetLegionDefendTeam.create({ DefendTeamList }), S2C_SetLegionDefendTeam);
  // Both need a new list: the challenger to be able to attack the newcomer, and the newcomer to be
  // told about the challenger's flags.
  for (const who of [visitor, other]) await who.request(C2S_UpdateLegionEnemyList.create(), S2C_UpdateLegionEnemyList);
  // At level 200 the attackers are far stronger than the defenders, as the checks below rely on
  // victories.
  pets.forEach((pet) => refreshStats(Object.assign(pet, { Level: 200 })));
  const fightOn = async (EnemyPlayerId: string) => {
    expect((await visitor.request(C2S_ChallengeLegion.create({ EnemyPlayerId, AtkTeamList: threeTeams }), S2C_ChallengeLegion)).Code).toBe(1);
    // Ends only two of the three fights. The caller ends the last one after setting up a wait or
    // moving the clock.
    for (let i = 0; i < 2; i++) await skipBattle();
  };
  await fightOn(them.id);
  // The number of flags has to be read while the last fight is still open, since the victory
  // changes it.
  const rivalList = news(), { FlagCount } = await requestLegion();
  await skipBattle();
  expect((await rivalList).EnemyList.find(({ PlayerInfo }) => PlayerInfo!.PlayerId === me.id)!.FlagCount).toBe(FlagCount + 1);
  await fightOn((await requestLegion()).EnemyList.find(({ IsWin }) => !IsWin)!.PlayerInfo!.PlayerId);
  // Ends the legion season while the third fight is still running.
  world.jump(getSeason(world, 'legion').end - world.second + 10);
  // A fight that ends after its season doesn't count in the next one.
  await skipBattle();
  expect((await requestLegion()).Score).toBe(0);
  // Both battles were won, but only the first earned its 60 points; the second outlasted its
  // season and is recorded with 0.
  expect(getHistory(me, BattleType.军团).filter(({ StartAtk }) => StartAtk === me.id).slice(-2)).toMatchObject([{ IsWin: true, ChangeValue1: 60 }, { IsWin: true, ChangeValue1: 0 }]);
  other.close();
});

test("the best players of the city's rankings get a portrait frame by mail, once", () => {
  const frames = () => me.getSaved('mail', () => ({ mails: [] as S2C_MailInfo[] })).mails.flatMap((mail) => mail.ItemList).filter((item) => PRIZE_FRAMES.includes(item.ItemId));
  Object.assign(me.player, { BattlePetList: pets.slice(0, 6).map((pet) => Object.assign(pet, { Level: 200 })) });
  pets.forEach(refreshStats);
  world.jump(10);
  // Runs the weekly settlement by command, without waiting for a new week.
  world.run('settleBoards', me, []);
  const first = frames().length;
  expect(first).toBeGreaterThan(0);
  world.run('settleBoards', me, []);
  // The frames are still in the mail and not in the bag, so it is the saved list of mailed frames
  // that prevents a second one.
  expect(frames()).toHaveLength(first);
});

test('bots grow stronger over the days, but meet weaker players with weaker teams', () => {
  // Builds the team that the last bot would field as a rival with a power of 5000 and five pets.
  // The limit of 6000 below leaves a margin of 20%.
  const all = getBots(world), best = all.at(-1)!, first = getTeamPower(best), rival = () => powerOf(getBotTeams(best, { id: best.id, won: false, power: 5000, size: 5 })[0]!);
  expect(rival()).toBeLessThan(6000);
  world.jump(7 * 86_400);
  // The jump only moves the clock on; the growth of each bot is triggered here.
  all.forEach((_, i) => levelUpBot(world, i));
  expect(getTeamPower(best)).toBeGreaterThan(4 * first);
  // Pets that defend gyms have grown too.
  expect(best.state.pets.every(({ Level }) => Level >= best.player.Level)).toBe(true);
  // Collects the pets above the level limit for their stars, so that a failure shows which ones
  // they are.
  expect(all.flatMap(getMainTeam).filter(({ Level, Star }) => Level > getPetMaxLvByStar(Star)!)).toEqual([]);
  // The bot's own power has more than quadrupled, yet the team it fields still follows the power
  // asked for.
  expect(rival()).toBeLessThan(6000);
});
