/*
 * Plays the gym rules through two clients, blue and red, who end up in different camps of one
 * shared world. The tests depend on their order: later ones use the camps chosen in the first, and
 * the last one needs the leader beaten there. Hours and seasons pass by jumping the world's clock,
 * while battles are ended by skipping them. Where a message may arrive during a request, the wait
 * for it is set up before that request is sent.
 */
import { expect, test, vi } from 'vitest';
import {
  C2S_ChallengeGym, C2S_ChooseCamp, C2S_FeedGymPet, C2S_GetGymData, C2S_GetGymDataByGuid, C2S_GetGymRecord, C2S_GetGymReward, C2S_GetMyGymData, C2S_GymCampSeasonRewardGet, C2S_MarkBattle,
  C2S_OccupiedGym, C2S_QueRank, C2S_SetGymDefendPet, C2S_TrainGym, S2C_BattleRoundRecord, S2C_ChallengeGym, S2C_ChooseCamp, S2C_FeedGymPet, S2C_GetGymData, S2C_GetGymDataByGuid, S2C_GetGymRecord, S2C_GetGymReward,
  S2C_GetMyGymData, S2C_GymCampSeasonRewardGet, S2C_MailInfo, S2C_MarkBattle, S2C_NotifyLandChange, S2C_NotifyLoseGym, S2C_NotifyPlayerUpdateGymInfo, S2C_OccupiedGym, S2C_QueRank, S2C_SetGymDefendPet, S2C_TrainGym,
  S2C_BackActCommStatus, type MessageType, typeOf,
} from '@proto';
import { BattleMarkStatus } from '@/data/battle/codes.ts';
import { RankType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { amount, give } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { markLeaderBeaten, hasBeaten } from '../../gyms/leaders.ts';
import { getChangedGyms, gymOf } from '../../gyms/gym-state.ts';
import { addPet, newPet } from '../../character/pets.ts';
import { openNewWorld } from '../../test-world.ts';
import type { Visitor } from '../../visitor.ts';

const { server, visitors: [blue, red] } = await openNewWorld(['blue', 'red']);
const { world } = server, [me, other] = [...world.online.values()] as [Character, Character];
// Pets that nobody in the world can beat.
for (const who of [me, other]) for (const species of [101010, 101025, 101038, 101026, 101011, 101006]) addPet(who, newPet(world, species, { Level: 200, Star: 12 }));
/**
 * `guids(me, 1, 3)` gives the pets at indexes 1 to 3; the result is shorter if there are fewer
 * pets.
 */
const guids = (who: Character, from: number, count = 1) => who.state.pets.slice(from, from + count).map((pet) => pet.Guid);

async function skipBattle(visitor: Visitor): Promise<boolean> {
  // Waiting starts before the skip is requested, so the final record can't slip past. Battle
  // results are applied when the battle ends, so tests await this before they look at the gym.
  const last = visitor.waitForMessage(S2C_BattleRoundRecord);
  void visitor.request(C2S_MarkBattle.create({ MarkStatus: BattleMarkStatus.跳过战斗 }), S2C_MarkBattle);
  return !!(await last).Record!.WinnerPlayerId;
}

test('a player joins only one camp and has to beat the gym leaders in order, each player separately', async () => {
  const choose = (visitor: Visitor, CampId: number) => visitor.request(C2S_ChooseCamp.create({ CampId }), S2C_ChooseCamp);
  expect((await choose(blue!, 7)).Code).toBe(ErrorCode.Err_Param);
  // `CampId` in the response combines camp and land: camp 1 in land 1 is 1 * 10 + 1 = 11. Red
  // joins as the second player, still within the first land's share of newcomers, and gets 21.
  expect(await choose(blue!, 1)).toMatchObject({ Code: 1, CampId: 11, DefaultLand: 1, Land: 1 });
  // The response may have been lost in a disconnect: asking again doesn't change the camp.
  expect(await choose(blue!, 2)).toMatchObject({ Code: 1, CampId: 11 });
  expect((await choose(red!, 2)).CampId).toBe(21);

  const fight = (GymGuid: number) => blue!.request(C2S_ChallengeGym.create({ GymGuid, PetList: guids(me, 1, 3), IsNpc: 1 }), S2C_ChallengeGym);
  // Gym 1301 is refused because its turn hasn't come among the leaders, and 1103 below because its
  // own leader is still unbeaten.
  expect((await fight(1301)).Code).toBe(ErrorCode.Err_Gym_Leader);
  expect((await blue!.request(C2S_OccupiedGym.create({ GymGuid: 1103, PetGuid: guids(me, 1)[0] }), S2C_OccupiedGym)).Code).toBe(ErrorCode.Err_Gym_Leader);
  // With `GetNpc`, a player who hasn't beaten the leader is shown the leader's three pets instead
  // of the gym's real state.
  const { GymInfo: met } = await blue!.request(C2S_GetGymDataByGuid.create({ GymGuid: 1101, GetNpc: true }), S2C_GetGymDataByGuid);
  expect([met!.OccupiedStatus, met!.GymPetList.length]).toEqual([1, 3]);
  expect((await fight(1101)).TeamList).toHaveLength(2);
  await skipBattle(blue!);
  expect([hasBeaten(me, 1101), hasBeaten(other, 1101)]).toEqual([true, false]);
});

test('a gym can be occupied, fed and trained, pays its holder, and can be taken over by another camp', async () => {
  const gym = 1103;
  // Drops the saved state of the gym, so that the test doesn't depend on who held it before.
  // Marking the leader as beaten for both players then opens it without a fight.
  delete world.getSaved<Record<number, unknown>>('gyms', () => ({}))[gym];
  markLeaderBeaten(me, gym);
  markLeaderBeaten(other, gym);
  const [first, second, third] = guids(me, 1, 3) as [string, string, string];
  const occupy = (visitor: Visitor, PetGuid: string) => visitor.request(C2S_OccupiedGym.create({ GymGuid: gym, PetGuid }), S2C_OccupiedGym);
  expect((await occupy(blue!, first)).Code).toBe(1);
  const put = (PetGuid: string) => blue!.request(C2S_SetGymDefendPet.create({ GymGuid: gym, PetGuid }), S2C_SetGymDefendPet);
  // The first pet already defends the gym, the second takes the last free place, and the third
  // finds the gym full.
  expect([(await put(first)).Code, (await put(second)).Code, (await put(third)).Code]).toEqual([ErrorCode.Err_Gym_Pet_Busy, 1, ErrorCode.Err_Gym_Full]);
  expect(me.state.pets.filter((pet) => pet.IsGymDefend)).toHaveLength(2);

  // In three hours, both pets have lost drive; three berries each restore it.
  world.jump(3 * 3600);
  const feed = (Count: number) => blue!.request(C2S_FeedGymPet.create({ GymGuid: gym, IsAll: 1, Count }), S2C_FeedGymPet);
  // A count of 0 from a player without berries is answered with the shortage code, because the
  // pets are hungry.
  expect(ErrorCode.isNotEnough((await feed(0)).Code)).toBe(true);
  give(me, [[ItemId.草莓, 20]]);
  const before = amount(me, ItemId.草莓);
  // Asking for 99 with only 20 in the bag works, because the server charges what the pets can eat:
  // 3 + 3 = 6.
  await feed(99);
  expect(before - amount(me, ItemId.草莓)).toBe(6);
  expect((await blue!.request(C2S_GetGymReward.create({ GymGuid: gym }), S2C_GetGymReward)).RewardList).toEqual([{ ItemId: 13, ItemNum: 18 * 4 }]);
  expect((await blue!.request(C2S_GetGymReward.create({ GymGuid: gym }), S2C_GetGymReward)).Code).toBe(ErrorCode.Err_CD);

  const level = gymOf(world, gym)!.level;
  for (let i = 0; i < 3; i++) {
    // Trains with the third pet, because the first two defend the gym and would be refused as
    // busy. Three won trainings raise the gym by one level.
    expect((await blue!.request(C2S_TrainGym.create({ GymGuid: gym, PetGuid: third }), S2C_TrainGym)).Code).toBe(1);
    await skipBattle(blue!);
  }
  expect(gymOf(world, gym)!.level).toBe(level + 1);

  // Players who leave a fight unfinished aren't shown in the gym for ever.
  const visitors = (GymGuid: number, count: number) => blue!.waitForMessage(S2C_NotifyPlayerUpdateGymInfo, ({ GymInfo: news }) => news!.GymGuid === GymGuid && news!.CurChallengePlayerList.length === count);
  const came = visitors(gym, 1);
  expect((await challengeGym(red!, gym, other)).Code).toBe(1);
  await came;
  const gone = visitors(gym, 0);
  // Red's fight is never finished. After 121 seconds the visit has run out, and blue is told that
  // the list of challengers is empty again.
  world.jump(121);
  await gone;

  // Set up before the fights, because the gym may fall in any of them.
  const lost = blue!.waitForMessage(S2C_NotifyLoseGym);
  const challenge = () => red!.request(C2S_ChallengeGym.create({ GymGuid: gym, PetList: guids(other, 1, 2) }), S2C_ChallengeGym);
  const visit = blue!.waitForMessage(S2C_NotifyPlayerUpdateGymInfo, ({ GymInfo: news }) => news!.CurChallengePlayerList[0]?.PlayerId === other.id);
  expect((await challenge()).Code).toBe(1);
  expect((await visit).GymInfo!.GymGuid).toBe(gym);
  await skipBattle(red!);
  // One victory needn't drive out the defenders, so red attacks until nobody holds the gym, with a
  // new ticket for each attempt. The limit of 30 keeps a gym that never falls from looping for
  // ever.
  for (let i = 0; gymOf(world, gym)!.holders.length && i < 30; i++) {
    give(other, [[ItemId.道馆挑战券, 1]]);
    await challenge();
    await skipBattle(red!);
  }
  expect((await lost).GymGuid).toBe(gym);
  expect(me.state.pets.some((pet) => pet.IsGymDefend)).toBe(false);
  // Only the player who freed the gym may occupy it at first.
  expect((await occupy(blue!, first)).Code).toBe(ErrorCode.Err_Gym_Priority);
  expect((await occupy(red!, guids(other, 1)[0]!)).Code).toBe(1);
  // Red has only just taken the gym, so the protection of new holders still applies to it.
  expect((await challengeGym(blue!, gym, me)).Code).toBe(ErrorCode.Err_Gym_Protected);
  const { RecordList } = await blue!.request(C2S_GetGymRecord.create({ RecordCamp: 1 }), S2C_GetGymRecord);
  expect(RecordList[0]).toMatchObject({ RecordType: 4, GymGuid: gym });
  const { PlayerList } = await blue!.request(C2S_QueRank.create({ Type: RankType.道馆训练 }), S2C_QueRank);
  // Agrees with the three trainings above: 3 visits with 200 prestige each make 600.
  expect(PlayerList.find((row) => row.PlayerId === me.id)).toMatchObject({ TrainTimes: 3, AddPrestige: 600 });
});
/**
 * The test above can call this although it is declared later, because vitest runs test bodies
 * after the module has been evaluated.
 */
const challengeGym = (visitor: Visitor, GymGuid: number, who: Character) => visitor.request(C2S_ChallengeGym.create({ GymGuid, PetList: guids(who, 1, 1) }), S2C_ChallengeGym);

test('lands merge on schedule, a gym season pays once, and disconnected players are notified of both', async () => {
  // The link is kept so that the same connection can enter again later. The spy still calls the
  // real `push` and records what is sent to the player while disconnected.
  const mine = () => blue!.request(C2S_GetMyGymData.create(), S2C_GetMyGymData), link = other.link!, push = vi.spyOn(other, 'push');
  world.leave(other, link);
  expect((await mine()).CurMergeStatus).toEqual([1]);
  // Goes ten seconds past the due time, which is longer than the five seconds between two checks
  // of the season.
  world.jump((await mine()).NextMergeTime - world.second + 10);
  expect((await mine()).CurMergeStatus).toEqual([1, 2]);
  const { GymList } = await blue!.request(C2S_GetGymData.create({ DefaultLandList: [1, 2, 3] }), S2C_GetGymData);
  // The thousands of a gym's id are its land: 1103 is in land 1. Land 3 was requested too but is
  // left out, because it isn't accessible yet.
  expect(new Set(GymList.map((gym) => Math.floor(gym.GymGuid / 1000)))).toEqual(new Set([1, 2]));

  delete world.getSaved<Record<number, unknown>>('gyms', () => ({}))[1101];
  // This is an ordinary challenge, not a leader fight; it is allowed because blue beat the leader
  // of 1101 in the first test.
  expect((await challengeGym(blue!, 1101, me)).Code).toBe(1);
  world.jump((await mine()).GymEndTime - world.second + 10);
  // A fight that outlasts the season changes nothing in the next.
  await skipBattle(blue!);
  expect(getChangedGyms(world)).toEqual([]);
  expect((await challengeGym(blue!, 1103, me)).Code).toBe(ErrorCode.Err_Gym_Closed);
  expect(other.state.pets.some((pet) => pet.IsGymDefend)).toBe(false);
  const isMissed = (type: MessageType) => push.mock.calls.some(([message]) => typeOf(message) === type);
  expect([isMissed(S2C_NotifyLandChange), isMissed(S2C_BackActCommStatus)]).toEqual([true, true]);
  world.enter(other, link);
  const claim = () => red!.request(C2S_GymCampSeasonRewardGet.create(), S2C_GymCampSeasonRewardGet);
  // The first claim marks the reward as paid, so the second finds nothing to claim.
  expect([(await claim()).Code, (await claim()).Code]).toEqual([1, ErrorCode.Err_NoComplete]);
  // Rewards that weren't claimed are mailed when the next season begins.
  const mail = blue!.waitForMessage(S2C_MailInfo);
  // The break between seasons lasts one day; 86,410 seconds are that day and ten seconds more.
  world.jump(86_410);
  expect((await mail).ItemList[0]!.ItemId).toBe(ItemId.水晶);
  // Mailing the reward also marks it as paid, so it can't be claimed a second time.
  expect((await blue!.request(C2S_GymCampSeasonRewardGet.create(), S2C_GymCampSeasonRewardGet)).Code).toBe(ErrorCode.Err_NoComplete);
});
