/*
 * Plays one character through the activities, using client requests for what a player does and
 * operator commands to move the clock, the level or the stage. All tests share this character and
 * world, and run in order: days passed, levels, purchases and claimed gifts carry over from one
 * test to the next. A new or moved test must therefore fit the state that the earlier ones leave
 * behind.
 */
import { expect, test } from 'vitest';
import {
  C2S_BackActCommGetAward, C2S_BackActCommGetInfo, C2S_BuyKivaInvestment, C2S_CardRewardGet, C2S_LuckyLottery, C2S_RequestBuyWare, C2S_WatchAD, S2C_BackActCommGetAward, S2C_BackActCommGetInfo, S2C_BackActCommStatusList,
  S2C_BuyKivaInvestment, S2C_CardRewardGet, S2C_LuckyLottery, S2C_RedPoint, S2C_ResponseBuyWare, S2C_WatchAD,
} from '@proto';
import { AdType, GetTaskTable } from '@/config/index.ts';
import { ActBackType as Act } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give } from '../../character/bag.ts';
import { hasTask } from '../../character/tasks.ts';
import { enterNewWorld } from '../../test-world.ts';
import { isRedPointOn } from './activities.ts';

const [CRYSTAL, DAY_SECONDS] = [2, 86_400];
const { visitor, me } = await enterNewWorld('early');
const runCommand = (command: string, ...args: (string | number)[]) => me.world.command(me, command, ...args);
const requestDetails = (ActType: number) => visitor.request(C2S_BackActCommGetInfo.create({ ActType }), S2C_BackActCommGetInfo);
/**
 * Returns only the response's code; 1 means that the gift was given.
 */
const claim = async (ActType: number, Idx: number, WatchAdStatus = 0) => (await visitor.request(C2S_BackActCommGetAward.create({ ActType, Idx, WatchAdStatus }), S2C_BackActCommGetAward)).Code;
const buy = async (ware: string) => (await visitor.request(C2S_RequestBuyWare.create({ WaresId: `com.pellorin.${ware}`, PlatformType: 2 }), S2C_ResponseBuyWare)).Code;

// The last two columns are the codes for a claim that comes too early and for a repeated one. The
// monthly and newcomers' sign-ins answer both with `Err_Param`, so those rows can't tell the two
// refusals apart.
test.each([
  ['daily', Act.Act_Back_Type_DailySign, ErrorCode.Err_NoComplete, ErrorCode.Err_AlreadySigned],
  ['monthly', Act.Act_Back_Type_每月签到, ErrorCode.Err_Param, ErrorCode.Err_Param],
  ["newcomers'", Act.Act_Back_Type_7天签到, ErrorCode.Err_Param, ErrorCode.Err_Param],
])('the %s sign-in gives one gift a day, in order', async (_, type, early, twice) => {
  expect([await claim(type, 1), await claim(type, 0), await claim(type, 0), await claim(type, 1)]).toEqual([early, 1, twice, early]);
  // Start waiting before the jump, because the new day pushes the red point while the command
  // runs.
  const red = visitor.waitForMessage(S2C_RedPoint);
  runCommand('jump', DAY_SECONDS);
  expect((await red).Value).toBe(1);
  expect([await claim(type, 1), isRedPointOn(me, type), await claim(type, 2)]).toEqual([1, false, early]);
});

test('a carnival task completed early can be claimed from its day on, but not after the carnival', async () => {
  // A carnival gift's `Condition` is the day of its task, so `last` holds the tasks of day 7.
  const { Items } = await requestDetails(Act.Act_Back_Type_嘉年华), last = Items.filter(({ Condition }) => Condition === 7);
  // The level finishes a task of day 7 as well, so the refusal below comes from the day and not
  // from the task.
  runCommand('level', 130);
  expect([await claim(Act.Act_Back_Type_嘉年华, Items[0]!.Idx), await claim(Act.Act_Back_Type_嘉年华, last[0]!.Idx)]).toEqual([1, ErrorCode.Err_NoComplete]);
  const done = async () => (await requestDetails(Act.Act_Back_Type_嘉年华礼包)).Items.at(-1)!.Progress, before = await done();
  // Even a carnival in its first day reaches day 7 with this jump: 1 + 6.
  runCommand('jump', 6 * DAY_SECONDS);
  expect(await claim(Act.Act_Back_Type_嘉年华, last[0]!.Idx)).toBe(1);
  expect(await done()).toBeGreaterThan(before);
  const list = visitor.waitForMessage(S2C_BackActCommStatusList);
  runCommand('jump', 7 * DAY_SECONDS);
  expect((await list).List.map(({ ActType }) => ActType)).not.toContain(Act.Act_Back_Type_嘉年华);
  // This uses `last[1]`, which hasn't been claimed; it shows that the closed activity is the
  // reason for the refusal.
  expect(await claim(Act.Act_Back_Type_嘉年华, last[1]!.Idx)).toBe(ErrorCode.Err_Nor_Open);
});

test('in the review edition, which has no gacha centre, no task asks for draws, and all carnival gifts can be reached', async () => {
  me.world.state.review = true;
  // The carnival is over by now, but details are still answered for an activity that isn't
  // running. Only claims check that.
  const { Items } = await requestDetails(Act.Act_Back_Type_嘉年华), { Items: gifts } = await requestDetails(Act.Act_Back_Type_嘉年华礼包);
  expect(gifts.at(-1)!.Condition).toBeLessThanOrEqual(Items.length);
  expect(GetTaskTable().all().filter((row) => hasTask(me, row)).map(({ Name, Target }) => Name + Target).join()).not.toContain('扭蛋');
  // The world is shared, so the later tests need the flag switched back.
  me.world.state.review = false;
});

test('the growth fund pays only players who have bought it, and its price counts as spent crystals', async () => {
  const fund = Act.Act_Back_Type_成长基金, purchase = async () => (await visitor.request(C2S_BuyKivaInvestment.create(), S2C_BuyKivaInvestment)).Code;
  give(me, [[CRYSTAL, 1500]]);
  expect([await claim(fund, 1), await purchase()]).toEqual([ErrorCode.Err_NoComplete, ErrorCode.Err_Vip_Level]);
  // The payment lifts the VIP level far enough for the fund. Buying the fund marks entry 0 as
  // taken, which is why claiming it below returns `Err_AlreadySigned`.
  expect([await buy('jing_30'), await purchase(), await purchase()]).toEqual([1, 1, ErrorCode.Err_AlreadySigned]);
  expect([await claim(fund, 0), await claim(fund, 1), await claim(fund, 1)]).toEqual([ErrorCode.Err_AlreadySigned, 1, ErrorCode.Err_AlreadySigned]);
  // Only the successful purchase counts: the one refused for the VIP level and the repeated one
  // spend nothing.
  expect((await requestDetails(Act.Act_Back_Type_累计消耗)).Items[0]!.Progress).toBe(1000);
  // Only the second gift is reached. The exact list depends on this being the first test that
  // pays; the tests below buy more wares.
  expect((await requestDetails(Act.Act_Back_Type_OneRechage)).Items.map(({ Progress }) => Progress)).toEqual([0, 1, 0, 0, 0]);
});

test('a week card pays once a day, and a second card extends it by a week', async () => {
  const take = async (CardType: number) => (await visitor.request(C2S_CardRewardGet.create({ CardType }), S2C_CardRewardGet)).Code;
  expect(await take(2)).toBe(ErrorCode.Err_NoComplete);
  expect([await buy('ka_6'), await buy('ka_6'), await take(2), await take(2), await take(3)]).toEqual([1, 1, 1, ErrorCode.Err_AlreadySigned, ErrorCode.Err_NoComplete]);
  // Two cards last 14 days. Day 8 is past the first card's week, so the claim works only if the
  // second has extended it; day 15 is past both.
  runCommand('jump', 8 * DAY_SECONDS);
  expect(await take(2)).toBe(1);
  runCommand('jump', 7 * DAY_SECONDS);
  expect(await take(2)).toBe(ErrorCode.Err_NoComplete);
});

test('the wheel of fortune gives spins for passed levels and three ads a day, and awards the shown prize', async () => {
  const spin = () => visitor.request(C2S_LuckyLottery.create(), S2C_LuckyLottery), wheel = Act.Act_Back_Type_命运之轮;
  expect((await spin()).Code).toBe(ErrorCode.Err_Max_Time);
  runCommand('resetStage', 900102);
  const { RewardIdx, RewardList } = await spin(), { Param, Items } = await requestDetails(wheel);
  // `Param` is the number of spins left: the stage gave one, which is now used. Three ads raise it
  // to 3 below, and a fourth is refused.
  expect([Param, Items[RewardIdx]!.Items]).toEqual(['0', RewardList]);
  expect([await claim(wheel, 0), await claim(wheel, 0, 1), await claim(wheel, 0, 1), await claim(wheel, 0, 1), await claim(wheel, 0, 1)]).toEqual([ErrorCode.Err_Param, 1, 1, 1, ErrorCode.Err_Max_Time]);
  expect((await requestDetails(wheel)).Param).toBe('3');
});

test('an ad gives its reward only up to its daily limit', async () => {
  const watch = async () => (await visitor.request(C2S_WatchAD.create({ AdType: AdType.爬塔券 }), S2C_WatchAD)).Code;
  // The limit for this ad type is two a day.
  expect([await watch(), await watch(), await watch()]).toEqual([1, 1, ErrorCode.Err_Max_Time]);
  runCommand('jump', DAY_SECONDS);
  expect(await watch()).toBe(1);
});

test('the one-yuan pack can be bought once a day', async () => {
  expect([await buy('zhi_1'), await buy('zhi_1')]).toEqual([1, ErrorCode.Err_Max_Time]);
  runCommand('jump', DAY_SECONDS);
  expect((await requestDetails(Act.Act_Back_Type_一元购)).Items[0]).toMatchObject({ Isget: 0, Param2: 'com.pellorin.zhi_1' });
});
