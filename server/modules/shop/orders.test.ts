/*
 * Tests purchases, limits, personal offers and gacha draws by sending requests as a client would
 * and reading the player's state on the server. All tests share one player and one world, and
 * build on each other: purchases, VIP points and the moved clock carry over. The order therefore
 * matters, and a test that changes the way of payment has to change it back.
 */
import { expect, test } from 'vitest';
import {
  C2S_BackActCommGetAward, C2S_Lottery, C2S_RequestBuyWare, C2S_RequestWaresList, C2S_WXPaySuccess, type RewardItem, S2C_BackActCommGetAward, S2C_Lottery, S2C_PushGiftInfo, S2C_PushGiftList, S2C_PushGiftSend,
  S2C_ResponseBuyWare, S2C_ResponseWaresList, S2C_WXPaySuccess,
} from '@proto';
import { GetItemTable } from '@/config/index.ts';
import { ActBackType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { amount } from '../../character/bag.ts';
import { enterNewWorld } from '../../test-world.ts';

const CRYSTAL = 2;
const getWareId = (ware: string) => `com.pellorin.${ware}`;
const { visitor, me } = await enterNewWorld('buyer');
const runCommand = (command: string, ...args: (string | number)[]) => me.world.command(me, command, ...args);
const buy = (ware: string, more: Partial<C2S_RequestBuyWare> = {}) => visitor.request(C2S_RequestBuyWare.create({ WaresId: getWareId(ware), PlatformType: 2, ...more }), S2C_ResponseBuyWare);
/**
 * Measures only the difference, so a test doesn't depend on what earlier ones left in the bag.
 */
const gained = async (run: () => Promise<unknown>, item = CRYSTAL) => {
  const before = amount(me, item);
  await run();
  return amount(me, item) - before;
};

test('a first purchase gives double crystals, and purchases raise the VIP level, whose gift is given once', async () => {
  // The calls are awaited in turn, so the first has the bonus, 2 x 60, and the second the plain
  // 60.
  expect([await gained(() => buy('jing_6')), await gained(() => buy('jing_6'))]).toEqual([120, 60]);
  const { List } = await visitor.request(C2S_RequestWaresList.create({ PlatformType: 2 }), S2C_ResponseWaresList);
  // The bought ware shows 0 and the one not yet bought 1.
  expect(['jing_6', 'jing_30'].map((ware) => List.find(({ WaresId }) => WaresId === getWareId(ware))?.Count)).toEqual([0, 1]);
  // Two purchases at 6 points each make 12: enough for level 1 and its gift, but not for the gift
  // of level 2.
  expect([me.player.VipLevel, me.player.VipExp]).toEqual([1, 12]);
  const claim = async (Idx: number) => (await visitor.request(C2S_BackActCommGetAward.create({ ActType: ActBackType.Act_Back_Type_会员礼包, Idx }), S2C_BackActCommGetAward)).Code;
  expect([await claim(1), await claim(1), await claim(2)]).toEqual([1, ErrorCode.Err_AlreadySigned, ErrorCode.Err_NoComplete]);
});

test('an order paid through the host is delivered once, however often the client reports it', async () => {
  runCommand('payment', 1);
  const { OrderId } = await buy('jing_6'), paid = async (id = OrderId) => (await visitor.request(C2S_WXPaySuccess.create({ OrderId: id, WaresId: getWareId('jing_6') }), S2C_WXPaySuccess)).Code;
  // The order was made before measuring, so the 60 come from the reports alone. The second report
  // succeeds too but adds nothing, and the unknown order "1" is refused.
  expect(await gained(async () => expect([await paid(), await paid(), await paid('1')]).toEqual([1, 1, ErrorCode.Err_RechargeCheck]))).toBe(60);
  runCommand('payment', 2);
  const served = await buy('jing_6');
  // In this mode the client's report delivers nothing. The command `paid` does, and running it
  // twice still gives 60 only once.
  expect(await gained(() => paid(served.OrderId))).toBe(0);
  expect(await gained(async () => [runCommand('paid'), runCommand('paid')])).toBe(60);
  // The later tests expect a purchase to be delivered at once.
  runCommand('payment', 0);
});

// Each row has a label, the chosen positions and the expected code. One bad position must spoil
// the whole choice, even next to a valid 0.
test.each([
  ['only one item', [0], ErrorCode.Err_Param],
  ['the same item twice', [0, 0], ErrorCode.Err_Param],
  ['an item behind the end of the list', [0, 99], ErrorCode.Err_Param],
  ['a negative index', [-1, 1], ErrorCode.Err_Param],
  ['two different items', [0, 2], ErrorCode.Sucess],
])('a pack of two chosen items with %s selected returns the right code', async (_, SelectPkgIdx, code) => {
  expect((await buy('xuan_18', { SelectPkgIdx })).Code).toBe(code);
});

test('a pack can be bought up to its limit, and a daily limit resets the next day', async () => {
  const sold = async (pack: string) => {
    let times = 0, code: number;
    while ((code = (await buy(pack)).Code) === 1) times++;
    // The loop ends at any failure, so this makes sure that it was the limit and nothing else.
    expect(code).toBe(ErrorCode.Err_Max_Time);
    return times;
  };
  expect(await sold('zhi_6')).toBe(1);
  // Exactly one day, after which the pack sold out above can be bought once more.
  runCommand('jump', 86_400);
  expect([await sold('zhi_6'), await sold('zhi_12')]).toEqual([1, 3]);
});

test('a personal offer can be bought once before it expires, and the client gets a new list when it does', async () => {
  // Starts waiting before the command runs; otherwise the message could be sent before anyone
  // listens for it.
  const offered = visitor.waitForMessage(S2C_PushGiftInfo);
  runCommand('offer', 1);
  const { PushId: PushGiftId, PushParam } = await offered, ask = { PushGiftId, PushParam };
  // A wrong parameter must fail without using up the offer, which the next purchase still needs.
  expect((await buy('push_6', { ...ask, PushParam: '99' })).Code).not.toBe(1);
  const sent = visitor.waitForMessage(S2C_PushGiftSend);
  // The first purchase uses up the offer, the second finds it gone, and the third names no offer
  // at all.
  expect([(await buy('push_6', ask)).Code, (await buy('push_6', ask)).Code, (await buy('push_6')).Code]).toEqual([1, ErrorCode.Err_Item_Not_For_Sell, ErrorCode.Err_Item_Not_For_Sell]);
  expect((await sent).RewardList[0]).toMatchObject({ ItemId: CRYSTAL });
  // The same row can be offered again because the sold offer is no longer held. This one is left
  // to expire.
  runCommand('offer', 1);
  const ended = visitor.waitForMessage(S2C_PushGiftList);
  runCommand('jump', 7200);
  expect((await ended).GiftList).toEqual([]);
  expect((await buy('push_6', ask)).Code).toBe(ErrorCode.Err_Item_Not_For_Sell);
});

test('after ten draws without a top prize the next one brings it, even after midnight and in a draw of ten', async () => {
  runCommand('give', 14, 10);
  // Sets the count to ten directly, since real draws could bring a top prize early and reset it.
  runCommand('unlucky', 1, 10);
  runCommand('jump', 86_400);
  let won: RewardItem[] = [];
  expect(await gained(async () => (won = (await visitor.request(C2S_Lottery.create({ Type: 1, Count: 10 }), S2C_Lottery)).ItemList), 14)).toBe(-10);
  // Only the first prize is certain to be a top one; the other nine are left to chance.
  expect([won.length, GetItemTable().Get(won[0]!.ItemId)!.Rarity >= 4]).toEqual([10, true]);
});
