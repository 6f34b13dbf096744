/*
 * Buys, swaps and draws in the windows of the game's shops with a single player. Each test notes
 * an amount on the server, taps through a purchase in the page and compares the amount afterwards,
 * while commands grant coins, hold back replies, drop the connection or move the clock on.
 * Purchases and the changed date carry over from test to test, so each one closes its windows at
 * the end and measures differences instead of totals.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { setPair } from '../../server/character/variables.ts';
import { AdType } from '../../src/config/enums.ts';
import { PlayerVariableId } from '../../src/framework/ids.ts';
import { Game } from '../play.ts';

const PLAYER_NAME = '小贝';
const [GOLD_ID, CRYSTAL_ID, FRIEND_COIN_ID, GACHA_COIN_ID, TOWER_TICKET_ID] = [1, 2, 9, 14, 16];
let game: Game;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('shops', PLAYER_NAME);
});
afterAll(() => game.close());

const getCharacter = () => [...game.server.world.online.values()].find((c) => c.player.Name === PLAYER_NAME)!;
/**
 * Adds up all entries with this id, so an item the player lacks gives 0.
 */
const has = (item: number) => getCharacter().state.items.reduce((sum, i) => sum + (i.Id === item ? i.Count : 0), 0);
/**
 * Counts the buttons that can be tapped now. The slash makes the last part of the name match as a
 * whole.
 */
const countButtons = async (button: string) => (await game.probe('taps')).filter(({ name }) => name.endsWith(`/${button}`)).length;
const takeRewards = () => game.dismiss('UI_通用_滚动获得物品/confirm');

test('the first purchase of crystals counts double, raises the VIP level and unlocks its gifts', async () => {
  const before = has(CRYSTAL_ID);
  await game.probe('open', 'UI_通用_充值界面');
  await game.tap('¥6');
  await takeRewards();
  // The pack holds 60 crystals, and the first purchase doubles them.
  expect(has(CRYSTAL_ID) - before).toBe(120);
  await game.tap('UI_通用_充值界面/btn_vip');
  await game.tap('UI_vip礼包_主界面/btn_get');
  await takeRewards();
  await game.waitFor('已领取');
  await game.tap('UI_vip礼包_主界面/frame/closeButton');
  await game.tap('UI_通用_充值界面/frame/closeButton');
  await game.probe('open', 'UI_新首充_主界面');
  await game.tap('领取');
  await takeRewards();
  await game.waitFor('已领取');
  expect(getCharacter().state.pets.map((pet) => pet.ConfigId)).toContain(101040);
  await game.tap('UI_新首充_主界面/btn_close');
});

test('bought crystals are credited once if the connection breaks before the purchase is confirmed', async () => {
  const before = has(CRYSTAL_ID);
  await game.probe('open', 'UI_通用_充值界面');
  await game.waitFor('¥30');
  // Notes how many packs still promise double crystals, before one of them is bought.
  const doubles = async () => (await game.probe('texts')).filter((text) => text === '双倍').length, many = await doubles();
  // Holds the reply back, so the server credits the crystals while the page hears nothing of it.
  // This must be set before the tap.
  game.runCommand(PLAYER_NAME, 'hold', 'S2C_ResponseBuyWare');
  await game.tap('¥30');
  await expect.poll(() => has(CRYSTAL_ID) - before).toBe(600);
  game.runCommand(PLAYER_NAME, 'drop');
  await takeRewards();
  await expect.poll(() => game.server.world.online.size).toBe(1);
  // Looked at again after the reconnect: 1200 would mean that the pack, 300 doubled to 600, was
  // credited twice.
  expect(has(CRYSTAL_ID) - before).toBe(600);
  expect(await game.page.evaluate('probe.state().bagData.getItemAmount(2)')).toBe(has(CRYSTAL_ID));
  // The page must also have learnt that this pack's bonus is used up.
  await expect.poll(doubles).toBeLessThan(many);
  await game.tap('UI_通用_充值界面/frame/closeButton');
});

test('the shop keeps its scroll position after a purchase, and sold-out items return with a refresh', async () => {
  game.runCommand(PLAYER_NAME, 'give', FRIEND_COIN_ID, 5000);
  await game.probe('open', 'UI_商店_主界面');
  await game.tapUntil('友好商店', '草莓');
  await game.page.mouse.move(420, 600);
  // Scrolls until the item stands no lower than 800. An item that isn't found counts as infinitely
  // far down, so the search goes on, and 40 turns of 200 end it in any case.
  for (let i = 0; i < 40 && ((await game.probe('find', '蜜糖蜂碎片'))?.y ?? Infinity) > 800; i++) {
    await game.page.mouse.wheel(0, 200);
    await game.page.waitForTimeout(50);
  }
  await game.tapUntil('蜜糖蜂碎片', 'chooser/btn_max');
  await game.tap('chooser/btn_max');
  await game.tap('UI_商店_购买/btn_buy');
  // The list hasn't jumped: the item is still visible.
  await game.waitFor('售罄');
  await game.waitFor('蜜糖蜂碎片');
  await game.picture('shop');
  await game.tap('btn_refresh');
  await game.waitUntilGone('售罄');
  await game.tap('UI_商店_主界面/btn_close');
});

test('a purchase whose reply was lost with the connection is completed after the reconnect, without a repeat', async () => {
  // Buys with the reply held back, waits until the server has taken the price, then drops the
  // connection. The button has to vanish without a second tap, which shows that the page completed
  // the purchase by itself. It returns once the player is online again.
  const buyAndLose = async (button: string, answer: string, price: number) => {
    const before = has(CRYSTAL_ID);
    game.runCommand(PLAYER_NAME, 'hold', answer);
    await game.tap(button);
    await expect.poll(() => before - has(CRYSTAL_ID)).toBe(price);
    game.runCommand(PLAYER_NAME, 'drop');
    await game.waitUntilGone(button);
    await expect.poll(() => game.server.world.online.size).toBe(1);
  };
  await game.probe('open', 'UI_商店_主界面');
  await game.tapUntil('突破石', 'UI_商店_购买/btn_buy');
  await buyAndLose('UI_商店_购买/btn_buy', 'S2C_Shop_Buy', 40);
  await game.tap('UI_商店_主界面/btn_close');
  await game.probe('open', 'UI_通用_兑换物品弹窗', TOWER_TICKET_ID);
  await buyAndLose('UI_通用_兑换物品弹窗/com_exchange/btn_buy', 'S2C_ExchangeItem', 50);
  await takeRewards();
});

test('opening a shop shows that shop, even if another one is open or was left for the bag', async () => {
  const [FRIENDS, RELEASES] = [2, 3], RELEASE_COIN = 8;
  await game.probe('queue', 'UI_商店_主界面', '商店', RELEASES);
  // Leaves the shop for the bag by way of the coin's plus button, so the next request for a shop
  // comes after one that wasn't closed by its own button.
  await game.tap(`LABEL_COST/${RELEASE_COIN}/btn_add`);
  await game.tap('UI_通用_获取途径/list//go');
  await game.waitForScene('BagScene');
  await game.goTo('btn_tomaincity', 'HomeScene');
  await game.probe('queue', 'UI_商店_主界面', '商店', FRIENDS);
  // The price label names the coin, which tells the shops apart: 9 belongs to shop 2, and 8 to
  // shop 3.
  await game.waitFor(`LABEL_COST/${FRIEND_COIN_ID}`);
  // Asked for while the other shop is still open.
  await game.probe('queue', 'UI_商店_主界面', '商店', RELEASES);
  await game.waitFor(`LABEL_COST/${RELEASE_COIN}`);
  await game.tap('UI_商店_主界面/btn_close');
});

test('balls can be bought and swapped at the market, and a sale lights the record button until it is read', async () => {
  game.runCommand(PLAYER_NAME, 'give', GOLD_ID, 100_000);
  await game.probe('queue', 'UI_主城_精灵球集市', '集市_精灵球市场');
  await game.waitFor('每日组合');
  await game.waitForIdle();
  // The number of offers before the purchase. It must fall by one with the purchase and be reached
  // again a day later.
  const before = has(201004), onSale = () => countButtons('btn_comfirm'), all = await onSale();
  await game.tap('50000');
  await game.tap('UI_集市_购买/btn_buy');
  await takeRewards();
  expect(has(201004) - before).toBe(1);
  await expect.poll(onSale).toBe(all - 1);
  game.runCommand(PLAYER_NAME, 'jump', 86_400);
  await expect.poll(onSale).toBe(all);
  await game.tapUntil('btn_exchange', 'btn_switch');
  await game.tap('btn_switch');
  await takeRewards();
  await game.waitFor(String(has(201001)));
  await game.tap('UI_主城_集市_精灵球置换/frame/closeButton');
  game.runCommand(PLAYER_NAME, 'sold');
  await game.waitFor('btn_record/redPoint/dot');
  await game.tap('btn_record');
  await game.waitFor('txt_state');
  await game.tap('UI_主城_集市_兑换记录/frame/closeButton');
  // The market's own button must be back before the dot is checked, or the dot might be missing
  // merely because the market isn't shown.
  await game.waitFor('UI_主城_精灵球集市/btn_record');
  await game.waitUntilGone('btn_record/redPoint/dot');
  await game.tap('UI_主城_精灵球集市/btn_close');
});

// Each case is a window followed by the values it is opened with; the first has none. The title
// shows the window's name.
test.each([['UI_扭蛋机_主界面'], ['UI_通用_广告购买弹窗', AdType.爬塔券, TOWER_TICKET_ID], ['UI_通用_广告弹窗', AdType.精灵球捕捉]])('ads that were used up for the day are offered again at midnight: %s', async (window, ...args) => {
  // All three kinds are used up in each case, so the cases don't depend on one another or on their
  // order.
  for (const kind of [AdType.免费扭蛋机, AdType.爬塔券, AdType.精灵球捕捉]) setPair(getCharacter(), PlayerVariableId.观看广告次数, kind, 99);
  const offers = () => countButtons(`${window}/btn_ad`);
  await game.probe('open', window, ...args);
  // A window that is still loading has no button either. Without this wait and the next, the count
  // of 0 would prove nothing.
  await expect.poll(() => game.probe('windows')).toContain(window);
  await game.waitForIdle();
  expect(await offers()).toBe(0);
  // One day, in seconds. The window stays open meanwhile, so it must bring the offer back by
  // itself.
  game.runCommand(PLAYER_NAME, 'jump', 86_400);
  await expect.poll(offers).toBe(1);
  await game.probe('close', window);
});

test('after ten draws without a legend the next is announced as one; a tap opens the capsule with the prize', async () => {
  game.runCommand(PLAYER_NAME, 'give', GACHA_COIN_ID, 1);
  // Set before the window opens, which then has to announce the legend from its first display.
  game.runCommand(PLAYER_NAME, 'unlucky', 1, 10);
  await game.probe('open', 'UI_扭蛋机_主界面');
  await game.waitFor('下一次必得传说！');
  await game.tap('btn_one');
  await game.tapUntil('btn_open', 'btn_ok');
  await game.tap('btn_ok');
  await takeRewards();
  await game.waitFor('UI_扭蛋机_主界面/txt_count');
  await game.tap('UI_扭蛋机_主界面/btn_close');
});

test('a custom pack contains the items the player picked, and an offer that was bought disappears', async () => {
  const before = has(GACHA_COIN_ID);
  await game.probe('open', 'UI_自选礼包_主界面');
  // Opens the last pack. 25 coins are among the four things chosen for it.
  await game.tapUntil('btn_go', 'UI_私人定制/btn_ok');
  for (const thing of ['扭蛋币', '洗练石', '特性秘卷', '融合粉尘']) await game.tap(thing);
  await game.tap('就选这些');
  await game.tap('btn_buy');
  await takeRewards();
  // The other three things chosen don't count here; the 25 are the coins of the pack.
  expect(has(GACHA_COIN_ID) - before).toBe(25);
  await game.tap('UI_自选礼包_主界面/btn_close');
  game.runCommand(PLAYER_NAME, 'offer', 1);
  await game.probe('open', 'UI_新特惠礼包_主界面');
  await game.tap('¥6');
  await takeRewards();
  await game.waitUntilGone('¥6');
  // Requests of the city fail while the connection is down.
  expect(game.errors.filter((line) => !line.includes('网络断开'))).toEqual([]);
});
