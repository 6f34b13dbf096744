/*
 * Checks the rules of shops, battles, events, exchanges and offline earnings from a client's side.
 * One new character plays through all tests: they send requests through `visitor`, set up
 * situations by changing `me` or running server commands, and compare the answers with the prices
 * and rewards that the config queries give. Items, levels, progress and the clock carry over from
 * one test to the next, so the order of the tests matters, and a test that moves something a later
 * one needs puts it back. Pushed messages are awaited from before the action that triggers them.
 */
import { expect, test, vi } from 'vitest';
import {
  C2S_ActBallShop_Buy, C2S_GetOfflineFixReward, C2S_WatchAD, S2C_GetOfflineFixReward, S2C_OfflineFixReward, S2C_WatchAD, C2S_BackActCommGetInfo, C2S_BallSwitch, C2S_ChallengeMainBattle, C2S_ExchangeItem, C2S_FastFight, C2S_FastFight_WeekReward, C2S_GetCompleteEventBox, C2S_GetHelpPet, C2S_GetRandFriend,
  C2S_GetLegion, C2S_GetMainBoxReward, C2S_GetPVPLeague, C2S_GetTeamUpBattle, C2S_GetTreasureHunt, C2S_MarkBattle, C2S_SetPVPLeagueDefendTeam, C2S_Shop_Buy, C2S_Shop_Query, C2S_Shop_Refresh,
  C2S_TriggerEvent, C2S_UseItem, S2C_ActBallShop_Buy, S2C_BackActCommGetInfo, S2C_BallSwitch, S2C_BattleRoundRecord, S2C_ChallengeMainBattle, S2C_ExchangeItem, S2C_FastFight, S2C_FastFight_WeekReward,
  S2C_GetCompleteEventBox, S2C_GetHelpPet, S2C_GetRandFriend, S2C_GetLegion, S2C_GetMainBoxReward, S2C_GetPVPLeague, S2C_GetTeamUpBattle, S2C_GetTreasureHunt, S2C_MainBattleData, S2C_MarkBattle, S2C_SendNewEventData, S2C_SetPVPLeagueDefendTeam, S2C_Shop_Buy,
  S2C_Shop_Query, S2C_Shop_Refresh, S2C_TriggerEvent, S2C_UseItem, type RewardItem,
} from '@proto';
import { GetEventAchieveAmountTable, GetMainBattleEventTable, GetMainLevelTable, type MainLevelConfig, PetPropertyIndex } from '@/config/index.ts';
import { arr2Cost, type CostEntry } from '@/config/queries/costs.ts';
import { getGiftItems } from '@/config/queries/items.ts';
import { getButtonLimit } from '@/config/queries/limits.ts';
import { getQuickFightCost, getIdleDrops, getIdleIncome, getMainLevel, getNextMainLevel, getBossRewards, QuickFightKey } from '@/config/queries/mainline.ts';
import { GetBallExchangeInfo, getExchangeCost, getShopConfig, getShopCost, getPurchasesLeft, getShopItemInfo, getShopRefreshCost } from '@/config/queries/shop.ts';
import { ActBackType } from '@/data/enums.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { amount, give, getShortageCode } from './character/bag.ts';
import { setNumber } from './character/variables.ts';
import { refreshStats, setStatRow } from './character/pets.ts';
import { getVictories, progress } from './character/progress.ts';
import { enterNewWorld } from './test-world.ts';

const CRYSTAL = 2;
const CANDY = 204007;
const { server, visitor, me } = await enterNewWorld('customer');
// Several tests measure a price as the drop in this balance, so it has to cover all of them. The
// last test tops it up again.
give(me, [[CRYSTAL, 100_000]]);

/**
 * Brings rewards into the shape of config costs, so that `toEqual` can compare them. The order of
 * the entries counts in that comparison.
 */
const toCosts = (rewards: readonly RewardItem[]): CostEntry[] => rewards.map(({ ItemId: id, ItemNum: num }) => ({ id, num }));
const queryShop = (ShopType: number) => visitor.request(C2S_Shop_Query.create({ ShopType, IsOpenView: 1 }), S2C_Shop_Query);

test('a shop item costs and gives what the shop shows, up to its stock, which a refresh restores', async () => {
  const friends = 2;
  const { ItemList, RefreshNum } = await queryShop(friends);
  const goods = getShopItemInfo(ItemList[0]!.ShopId)!;
  const buy = (Num: number) => visitor.request(C2S_Shop_Buy.create({ ShopId: goods.Shopid, ShopType: friends, Num, ItemId: goods.Itemid }), S2C_Shop_Buy);
  // With nothing bought yet, this is the full stock.
  const left = getPurchasesLeft(goods, 0);
  // The price of the whole stock, not of a single piece.
  const [price] = getShopCost(goods, left)!;
  // The character owns none of this shop's currency yet, so even one piece is refused, with the
  // code for that currency.
  expect((await buy(1)).Code).toBe(getShortageCode(price!.id));
  // Three times the price of the whole stock: the wrong counts below shouldn't fail for lack of
  // currency, and after the purchase twice the price is left, so the last refusal comes from the
  // empty stock.
  give(me, [[price!.id, price!.num * 3]]);
  // Taken before the wrong counts are tried, so the difference checked below also proves that
  // those attempts cost nothing.
  const before = amount(me, price!.id);
  for (const wrong of [0, -5, left + 1]) expect((await buy(wrong)).Code).toBeLessThan(0);
  const bought = await buy(left);
  expect(toCosts(bought.List)).toEqual([{ id: goods.Itemid, num: goods.Itemnum * left }]);
  expect(before - amount(me, price!.id)).toBe(price!.num);
  expect(getPurchasesLeft(goods, (await queryShop(friends)).ItemList[0]!.BuyNum)).toBe(0);
  expect((await buy(1)).Code).toBe(ErrorCode.Err_Max_Time);

  const crystals = amount(me, CRYSTAL);
  expect((await visitor.request(C2S_Shop_Refresh.create({ ShopType: friends }), S2C_Shop_Refresh)).Code).toBe(1);
  expect(crystals - amount(me, CRYSTAL)).toBe(getShopRefreshCost(friends)!.num);
  // A refresh uses up one of the refreshes counted at the start and sets the bought item back to
  // 0. The other entries must equal those of the first query, so the goods themselves stay the
  // same.
  expect(await queryShop(friends)).toMatchObject({ RefreshNum: RefreshNum - 1, ItemList: [{ BuyNum: 0 }, ...ItemList.slice(1)] });
});

test('a shop opens at the main-line level that its button requires', async () => {
  const tower = 4;
  const [level] = getButtonLimit(getShopConfig(tower)!.Btn_limit)!.OpenlimitValue;
  // Nothing has moved the character along the main line so far, so the shop is still closed. The
  // command then sets exactly the level from the limit, which shows that reaching it is enough.
  expect((await queryShop(tower)).Code).toBe(ErrorCode.Err_Nor_Open);
  server.world.command(me, 'resetStage', level!);
  expect((await queryShop(tower)).Code).toBe(1);
});

/**
 * Plays the running battle to its end and returns the record of the final round, which holds the
 * winner and the rewards. The first mark has status 0, the later ones 1.
 */
async function skipToLastRound() {
  for (let MarkStatus = 0; ; MarkStatus = 1) {
    // Starts waiting before the request, because what a handler pushes is sent before its
    // response. A wait that began afterwards could miss the record.
    const next = visitor.waitForMessage(S2C_BattleRoundRecord);
    await visitor.request(C2S_MarkBattle.create({ MarkStatus }), S2C_MarkBattle);
    const round = (await next).Record!;
    // `Result` stays 0 while the battle goes on.
    if (round.Result) return round;
  }
}

test("beating a level's trainers and then its boss gives the reward shown and opens the next level", async () => {
  server.world.command(me, 'resetStage', 0);
  const LevelId = progress(me).CurBattleMaxLevelId;
  const level = getMainLevel(LevelId)!;
  const challenge = (NpcIndex: number) => visitor.request(C2S_ChallengeMainBattle.create({ LevelId, NpcIndex }), S2C_ChallengeMainBattle);
  const pet = me.state.pets[0]!;
  // The level is written straight into the state, so `refreshStats()` has to follow to bring the
  // stats in line with it.
  pet.Level = 60;
  refreshStats(pet);
  // Trainers have the indexes from 0 to `NpcId.length - 1`, and the boss comes right after them:
  // with three trainers it has index 3.
  const boss = level.NpcId.length;
  // The boss can't be challenged before the trainers are beaten.
  expect((await challenge(boss)).Code).toBe(ErrorCode.Err_Param);
  // Trainers need no marked rounds: the next index is accepted right after the challenge before
  // it.
  for (let i = 0; i < boss; i++) expect((await challenge(i)).Code).toBe(1);
  expect((await challenge(boss)).TeamList.map((team) => team.PlayerId)).toEqual([me.id, String(level.BossId)]);
  const round = await skipToLastRound();
  expect(round.WinnerPlayerId).toBe(me.id);
  expect(toCosts(round.RewardList)).toEqual(getBossRewards(LevelId));
  // The next level opens for battle, while idle income now comes from the level just beaten.
  expect(progress(me)).toMatchObject({ CurBattleMaxLevelId: getNextMainLevel(LevelId)!.LevelId, CurHangupLevelId: LevelId });
});

test('beating the last boss again pays less, and the main line continues if levels were added since', async () => {
  // `stage` remembers where the character stood, because this test moves it to the end of the main
  // line.
  const [before, last] = GetMainLevelTable().all().slice(-2) as [MainLevelConfig, MainLevelConfig], { LevelId, NpcId } = last, stage = progress(me).CurBattleMaxLevelId;
  // The second number puts the character past the trainers, directly in front of the boss.
  server.world.command(me, 'resetStage', LevelId, NpcId.length);
  const { Items } = await visitor.request(C2S_BackActCommGetInfo.create({ ActType: ActBackType.Act_Back_Type_通关奖励 }), S2C_BackActCommGetInfo);
  // For a character this far along, no entry may still have a progress of 0.
  expect(Items.filter(({ Progress }) => !Progress)).toEqual([]);
  const pet = me.state.pets[0]!;
  pet.Level = 200;
  // Fills the whole row of individual values, so that the pet surely beats the last bosses.
  setStatRow(pet, PetPropertyIndex.individual, () => 9000);
  refreshStats(pet);
  // The wait for the progress message starts before the first battle, because that victory may
  // already send it.
  const won: RewardItem[][] = [], progressMessage = visitor.waitForMessage(S2C_MainBattleData);
  const beat = async (boss: MainLevelConfig) => {
    await visitor.request(C2S_ChallengeMainBattle.create({ LevelId: boss.LevelId, NpcIndex: boss.NpcId.length }), S2C_ChallengeMainBattle);
    won.push((await skipToLastRound()).RewardList);
    // Puts an hour between two victories, far more than the time that a repeated victory pays for.
    server.world.command(me, 'jump', 3600);
  };
  await beat(last);
  await beat(last);
  // Simulates a clock that was set back after the last victory.
  getVictories(me).at = server.world.second + 60;
  await beat(last);
  // The first victory pays the boss's reward. The second comes 3600 seconds later but pays idle
  // income for just 300, so the time is capped. For the third, the last victory lies 60 seconds in
  // the future, and it pays for 1 second instead of a negative time.
  expect(won.map(toCosts)).toEqual([getBossRewards(LevelId), getIdleIncome(LevelId, 300), getIdleIncome(LevelId, 1)]);
  // The table has no level after this one, yet the client is told a higher id once the last boss
  // is beaten.
  expect((await progressMessage).CurBattleMaxLevelId).toBeGreaterThan(LevelId);
  server.world.command(me, 'resetStage', before.LevelId, before.NpcId.length);
  // Together with the position at the boss, this is the state of a player who beat the level when
  // none followed it. Another victory must then open the level that now comes next.
  getVictories(me).last = before.LevelId;
  await beat(before);
  expect(progress(me).CurBattleMaxLevelId).toBe(LevelId);
  // The next test challenges the boss of the character's current level, so the old position is
  // restored.
  server.world.command(me, 'resetStage', stage);
});

test('a friend’s pet helps against one boss a day; strangers lend nothing', async () => {
  const { PlayerList } = await visitor.request(C2S_GetRandFriend.create({ Count: 5 }), S2C_GetRandFriend);
  // Five ids and the player's own make six different ones: no stranger is listed twice, and the
  // player isn't among them.
  expect(new Set(PlayerList.map((other) => other.Id)).add(me.id).size).toBe(6);
  const { HelpPetList: [lent] } = await visitor.request(C2S_GetHelpPet.create(), S2C_GetHelpPet);
  const { CurBattleMaxLevelId: LevelId } = progress(me), NpcIndex = getMainLevel(LevelId)!.NpcId.length;
  // Skips the trainers, so that the boss can be challenged at once.
  progress(me).CurBattleMaxNpcIndex = NpcIndex;
  const challenge = (HelpPetPlayerId: string) => visitor.request(C2S_ChallengeMainBattle.create({ LevelId, NpcIndex, HelpPetPlayerId }), S2C_ChallengeMainBattle);
  // An unknown helper is refused without using up the day's help, since the next challenge
  // succeeds.
  expect((await challenge('nobody')).Code).toBe(ErrorCode.Err_Param);
  // The lent pet joins the player's team in the last place.
  expect((await challenge(lent!.PlayerId)).TeamList[0]!.PetList.at(-1)!.PetData!.Guid).toBe(lent!.HelpPet!.Guid);
  expect((await challenge(lent!.PlayerId)).Code).toBe(ErrorCode.Err_Max_Time);
});

test('a quick battle costs the price shown, gives at least the drops shown, and has a daily limit', async () => {
  const fight = () => visitor.request(C2S_FastFight.create(), S2C_FastFight);
  // Raises the level first, because a level-up during the fights would bring crystals too.
  server.world.command(me, 'level', 40);
  const crystals = amount(me, CRYSTAL);
  const found = toCosts((await fight()).ItemList);
  expect(crystals - amount(me, CRYSTAL)).toBe(getQuickFightCost()!.num);
  for (const drop of getIdleDrops(progress(me).CurHangupLevelId)) expect(found.find(({ id }) => id === drop.id)!.num).toBeGreaterThanOrEqual(drop.num);
  let code = 1;
  // Stops at the first refusal. The bound of 30 ends the loop if there were no limit, and then
  // `code` would still be 1 and the check below would fail.
  for (let i = 0; i < 30 && code === 1; i++) code = (await fight()).Code;
  expect(code).toBe(ErrorCode.Err_Max_Time);
});

test("the idle box holds an hour's income after an hour, and is empty once it was claimed", async () => {
  const claim = () => visitor.request(C2S_GetMainBoxReward.create(), S2C_GetMainBoxReward);
  // Empties the box of whatever gathered during the earlier tests, so that the next claim covers
  // just the hour that follows.
  await claim();
  server.world.command(me, 'jump', 3600);
  const found = toCosts((await claim()).BoxReward), rest = toCosts((await claim()).BoxReward);
  const income = getIdleIncome(progress(me).CurHangupLevelId, 3600);
  // Leaves a tolerance of one percent: of an income of 1000, the first claim must bring at least
  // 990 and the second less than 10. An item missing from the second claim counts as 0.
  for (const { id, num } of income) {
    expect(found.find((entry) => entry.id === id)!.num).toBeGreaterThanOrEqual(num * 0.99);
    // Seconds may pass between two claims.
    expect(rest.find((entry) => entry.id === id)?.num ?? 0).toBeLessThan(num * 0.01);
  }
});

test('opening a chest gives the items that it lists and uses it up', async () => {
  const [fixed, choice, random] = [602005, 602004, 602002];
  give(me, [[fixed, 2], [choice, 1], [random, 5]]);
  const open = (Id: number, Count: number, ChooseItemId = 0) => visitor.request(C2S_UseItem.create({ Id, Count, ChooseItemId }), S2C_UseItem);
  expect(toCosts((await open(fixed, 2)).RewardList)).toEqual(getGiftItems(fixed).map(({ id, num }) => ({ id, num: num * 2 })));
  const wanted = getGiftItems(choice)[3]!;
  // Crystals aren't among this chest's choices. The refusal must not use up the chest, because the
  // next line opens the same one.
  expect((await open(choice, 1, CRYSTAL)).Code).toBeLessThan(0);
  expect(toCosts((await open(choice, 1, wanted.id)).RewardList)).toEqual([wanted]);
  const inside = getGiftItems(random).map(({ id }) => id);
  // The contents vary, so this checks just that whatever comes out is on the chest's list.
  expect(toCosts((await open(random, 5)).RewardList).every(({ id }) => inside.includes(id))).toBe(true);
  expect([fixed, choice, random].map((gift) => amount(me, gift))).toEqual([0, 0, 0]);
  expect((await open(fixed, 1)).Code).toBeLessThan(0);
});

test('a main-line event can be answered once and counts toward the event box', async () => {
  const [chest, hungry, robber] = [1, 12, 14];
  const answerEvent = async (row: number, OptionIndex = 0) => {
    // The command itself pushes the event, so the wait has to begin before it.
    const news = visitor.waitForMessage(S2C_SendNewEventData);
    server.world.command(me, 'event', row);
    const { InstanceEventId, EventId } = (await news).NewEventData[0]!;
    expect(EventId).toBe(row);
    // Both calls answer the same instance of the event, and the second must be refused.
    const choose = () => visitor.request(C2S_TriggerEvent.create({ InstanceEventId, OptionIndex }), S2C_TriggerEvent);
    const first = await choose();
    expect((await choose()).Code).toBeLessThan(0);
    // `Param` is a JSON list of what came of the answer.
    return JSON.parse(first.Param) as unknown[];
  };
  const openBox = () => visitor.request(C2S_GetCompleteEventBox.create(), S2C_GetCompleteEventBox);
  const [box] = GetEventAchieveAmountTable().all();
  expect((await openBox()).Code).toBe(ErrorCode.Err_NoComplete);
  const [item, num] = GetMainBattleEventTable().Get(chest)!.Param1;
  expect((await answerEvent(chest))[0]).toEqual({ ItemId: item, ItemNum: num });
  const pets = me.state.pets.length;
  // This event takes an item, so the character gets some first. Answering it then adds one pet.
  give(me, [[GetMainBattleEventTable().Get(hungry)!.Param2[0]!, 3]]);
  await answerEvent(hungry);
  expect(me.state.pets).toHaveLength(pets + 1);
  expect(await answerEvent(robber)).toHaveLength(2);
  // Three events are answered by now: chest, hungry and robber. If the box needs 10, this answers
  // seven more, which is just enough.
  for (let done = 3; done < box!.EventAchieveAmount; done++) await answerEvent(chest);
  expect(toCosts((await openBox()).ItemList)).toEqual(arr2Cost(box!.ItemID, box!.ItemCount));
  // Opening the box doesn't leave it open for a second time.
  expect((await openBox()).Code).toBe(ErrorCode.Err_NoComplete);
});

test('balls, tickets and market goods are exchanged at the rates shown', async () => {
  const [swap] = GetBallExchangeInfo(201001)!;
  give(me, [[swap!.ConsumedID, swap!.ConsumedNum * 2]]);
  const trade = (ConsumeItemNum: number) =>
    visitor.request(C2S_BallSwitch.create({ ConsumeItemId: swap!.ConsumedID, ConsumeItemNum, ExchangeItemId: swap!.ExchangeID }), S2C_BallSwitch);
  // One more than a full portion is no multiple of it: at a rate of 5 to 1, 6 balls are refused
  // and 10 give 2. The character owns two portions, so the refusal isn't due to a shortage.
  expect((await trade(swap!.ConsumedNum + 1)).Code).toBe(ErrorCode.Err_Param);
  expect((await trade(swap!.ConsumedNum * 2)).Reward).toEqual({ ItemId: swap!.ExchangeID, ItemNum: swap!.ExchangeNum * 2 });

  const ticket = 16;
  const crystals = amount(me, CRYSTAL);
  expect((await visitor.request(C2S_ExchangeItem.create({ ItemId: ticket, ItemCount: 3 }), S2C_ExchangeItem)).Reward).toEqual({ ItemId: ticket, ItemNum: 3 });
  expect(crystals - amount(me, CRYSTAL)).toBe(getExchangeCost(ticket, 3)!.num);
  const awakeStone = 206001;
  // The three tickets above have used up the day's limit, so one more is too many. For the stones,
  // a single request already exceeds it.
  for (const [ItemId, ItemCount] of [[ticket, 1], [awakeStone, 51]] as const)
    expect((await visitor.request(C2S_ExchangeItem.create({ ItemId, ItemCount }), S2C_ExchangeItem)).Code).toBe(ErrorCode.Err_Max_Time);

  const market = await visitor.request(C2S_BackActCommGetInfo.create({ ActType: 57 }), S2C_BackActCommGetInfo);
  const { Idx, Items, Param2 } = market.Items[0]!;
  // The price is a text of currency and amount: `2|50` would mean 50 of item 2.
  const [currency, price] = Param2.split('|').map(Number) as [number, number];
  give(me, [[currency, price]]);
  const before = amount(me, currency);
  expect((await visitor.request(C2S_ActBallShop_Buy.create({ BuyIdx: Idx, BuyNum: 1 }), S2C_ActBallShop_Buy)).RewardList).toEqual(Items);
  expect(before - amount(me, currency)).toBe(price);
});

test("a league defence team accepts only the player's own pets, each once", async () => {
  const league = await visitor.request(C2S_GetPVPLeague.create(), S2C_GetPVPLeague);
  const legion = await visitor.request(C2S_GetLegion.create(), S2C_GetLegion);
  const teamUp = await visitor.request(C2S_GetTeamUpBattle.create(), S2C_GetTeamUpBattle);
  const hunt = await visitor.request(C2S_GetTreasureHunt.create(), S2C_GetTreasureHunt);
  // These answers were requested before a defence team was set. The check for empty lists at the
  // end relies on that.
  expect([league, legion, teamUp, hunt].map((answer) => answer.Code)).toEqual([1, 1, 1, 1]);
  const defend = (...DefendPetList: string[]) => visitor.request(C2S_SetPVPLeagueDefendTeam.create({ DefendPetList }), S2C_SetPVPLeagueDefendTeam);
  const { Guid } = me.state.pets[0]!;
  // An empty team, the same pet twice, and a pet that the player doesn't own.
  for (const team of [[], [Guid, Guid], [Guid, 'nobody']]) expect((await defend(...team)).Code).toBe(ErrorCode.Err_Param);
  expect((await defend(Guid)).DefendPetList).toEqual([Guid]);
  // Asks again, to show that the team was stored and not merely echoed in the response.
  expect((await visitor.request(C2S_GetPVPLeague.create(), S2C_GetPVPLeague)).DefendPetList).toEqual([Guid]);
  expect([league.DefendPetList, legion.DefendTeamList, hunt.TaskList].flat()).toEqual([]);
  // Team fights use the main-line team until the player has chosen other pets.
  expect(teamUp.PetIdList).toEqual(me.player.BattlePetList.map((pet) => pet.Guid));
});

test('offline earnings can be claimed once, and watching an ad doubles them', async () => {
  // Returns how many times the announced candy was really paid: if 500 were announced and the bag
  // gains 1000, the result is 2. The second claim must fail, so it adds nothing to this.
  const offline = async (claim: () => Promise<{ Code: number }>) => {
    const offlineReward = visitor.waitForMessage(S2C_OfflineFixReward);
    server.world.command(me, 'away', 8);
    const { HangupFixReward: earned, OfflineTime } = await offlineReward;
    // Counts candy, because new player levels would bring gold too.
    const candy = earned.find(({ ItemId }) => ItemId === CANDY)!.ItemNum, had = amount(me, CANDY);
    expect((await claim()).Code).toBe(ErrorCode.Sucess);
    expect((await claim()).Code).toBeLessThan(0);
    expect(OfflineTime).toBeGreaterThanOrEqual(8 * 3600);
    return (amount(me, CANDY) - had) / candy;
  };
  const once = await offline(() => visitor.request(C2S_GetOfflineFixReward.create(), S2C_GetOfflineFixReward));
  // Watching the ad replaces the normal claim. It isn't a second one on top of it.
  const twice = await offline(() => visitor.request(C2S_WatchAD.create({ AdType: 2 }), S2C_WatchAD));
  expect([once, twice]).toEqual([1, 2]);
});

test('a privilege card lets the team earn longer, and more, while its player is away', async () => {
  const earned = async () => {
    const offlineReward = visitor.waitForMessage(S2C_OfflineFixReward);
    // 20 hours exceed the limit both with and without the card, so the two results differ by what
    // the card brings and not by the absence.
    server.world.command(me, 'away', 20);
    const candy = (await offlineReward).HangupFixReward.find(({ ItemId }) => ItemId === CANDY)!.ItemNum;
    // Claims the earnings, so that none are left over for the next absence.
    await visitor.request(C2S_GetOfflineFixReward.create(), S2C_GetOfflineFixReward);
    return candy;
  };
  // The expected ratio is 12 × 1.2 / 8 = 1.8, and the check allows a deviation of less than 0.05.
  const without = await earned();
  // The variable holds a second on the world's clock. One that lies ahead counts as a valid card,
  // and 0 below takes the card away again.
  setNumber(me, PlayerVariableId.月卡周卡时间戳, server.world.second + 60);
  // With the card 12 hours count instead of 8, and each hour brings a fifth more.
  expect((await earned()) / without).toBeCloseTo(1.8, 1);
  setNumber(me, PlayerVariableId.月卡周卡时间戳, 0);
});

test('timers still fire after the system clock was set back', () => {
  const { world } = server, rang = vi.fn();
  // Due in 2000 milliseconds, whereas `jump()` counts in seconds.
  world.after(2000, rang);
  // Moves the world's clock back by an hour. Measured by the old due time, the timer would now be
  // more than an hour away.
  world.state.ahead -= 3_600_000;
  // Lets the world see the earlier time before the jump. The jump of 2 seconds must then be enough
  // for the timer to fire.
  world.tick();
  world.jump(2);
  expect(rang).toHaveBeenCalledOnce();
});

test('the limits of shops and exchanges reset each day, the boxes for quick battles each week', async () => {
  // `week` keeps pointing to the same object throughout the test. The weekly reset has to clear it
  // in place, or the write near the end would go to an object that's no longer used.
  const week = me.state.pairs[PlayerVariableId.kszd_周奖励领取]!, box = async () => (await visitor.request(C2S_FastFight_WeekReward.create({ Num: 5 }), S2C_FastFight_WeekReward)).Code;
  week[QuickFightKey.fought] = 5;
  // The awaits run from left to right: the first claim succeeds, and the second finds the box
  // already taken.
  expect([await box(), await box()]).toEqual([1, ErrorCode.Err_AlreadySigned]);
  const ticket = 16, shop = 2, exchange = () => visitor.request(C2S_ExchangeItem.create({ ItemId: ticket, ItemCount: 3 }), S2C_ExchangeItem);
  give(me, [[CRYSTAL, 100_000]]);
  // The result isn't checked, because the earlier exchange test may have used up today's tickets.
  // Either way the limit is reached afterwards.
  await exchange();
  expect((await exchange()).Code).toBe(ErrorCode.Err_Max_Time);
  const { RefreshNum } = await queryShop(shop);
  await visitor.request(C2S_Shop_Refresh.create({ ShopType: shop }), S2C_Shop_Refresh);
  server.world.jump(86_400);
  // A day later the shop has at least as many refreshes as before the one above, and three tickets
  // can be exchanged again.
  expect([(await queryShop(shop)).RefreshNum >= RefreshNum, (await exchange()).Code]).toEqual([true, 1]);
  server.world.jump(7 * 86_400);
  // The code says that the battles are missing, not that the box was taken, so the count of
  // battles has been reset. The success after the next write shows that the mark of the claim is
  // gone too.
  expect(await box()).toBe(ErrorCode.Err_NoComplete);
  week[QuickFightKey.fought] = 5;
  expect(await box()).toBe(1);
});
