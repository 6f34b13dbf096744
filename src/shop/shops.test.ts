/*
 * Tests the shop, exchange, capsule machine and VIP windows through their real UI, with a mocked
 * server in place of the network. Each test opens a window, taps its controls or raises an event,
 * and then reads the requests sent or the texts and pages shown. The sample config and the window
 * registrations are set up once for all tests, while the windows are closed after each one. Where
 * a redraw follows an event, passTime(16) lets a frame go by before the result is read.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { BackActCommItem, Item, LotteryInfo, Player, S2C_Lottery, S2C_Shop_Query, ShopItem, VariableMap } from '@proto';
import { AdType, ShopType } from '@/config/enums.ts';
import { playerState } from '@/config/higher-layers.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { getExchangeLimit } from '@/config/queries/shop.ts';
import { UiConst } from '@/config/UiConst.ts';
import { data, guide } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ItemId, PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { mockServer } from '@/net/fixture.ts';
import { NetId } from '@/net/net-regist.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { tickTimers } from '@/platform/timer.ts';
import { parts, type UIButton } from '@/platform/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { closeAllUI, getUI, showUI, UIMgr } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { UI_弹框 } from '@/ui/notices/dialog.ts';
import { init as initGacha } from './gacha/init.ts';
import { UI_扭蛋机_主界面 } from './gacha/window.ts';
import { UI_商店_购买 } from './goods/buy.ts';
import { init as initGoods } from './goods/init.ts';
import { UI_神秘商店_主界面 } from './goods/mystery.ts';
import { UI_通用_兑换物品弹窗 } from './market/exchange.ts';
import { init as initMarket } from './market/init.ts';
import { UI_主城_集市_精灵球置换 } from './market/windows.ts';
import { UI_通用_广告购买弹窗 } from './recharge/tickets.ts';
import { UI_vip礼包_主界面 } from './recharge/vip.ts';
import { init as initStores } from './stores/init.ts';
import { UI_商店_主界面 } from './stores/window.ts';

const [GOLD_FOR_CRYSTALS, PEDLARS_BALL, LIMITED_GOODS] = [11001, 12001, 6001], CRYSTAL = 2;
beforeAll(async () => {
  // The config tables are loaded before the init functions run, and both have to be finished
  // before a test opens a window.
  await sampleWorld('comm', 'item', 'shop', 'shenmi', 'activity', 'gacha', 'home');
  for (const init of [initShared, initGacha, initGoods, initMarket, initStores]) init();
});
afterEach(() => closeAllUI(true));

test('the purchase window lets the player spend money that arrives while it is open', () => {
  const purse = vi.spyOn(playerState, 'itemAmount').mockReturnValue(0);
  const { ui, Label_cost } = showUI(UI_商店_购买, ShopItem.create({ ShopId: GOLD_FOR_CRYSTALS }));
  // Collects the amount of money shown and the colour pages of both price labels, where 红 means
  // that the player can't afford the price and 白 that the player can.
  const shown = () => [Label_cost!.children[0]!.text, ...[ui.label_single, ui.label_total].map((label) => parts(label).ctrl.textColor.selectedPage)];
  expect(shown()).toEqual(['0', '红', '红']);
  purse.mockReturnValue(40);
  // The changed mock alone is not noticed by the window. The bag event tells it that the amount of
  // this item is different.
  ListenerMgr.inst.event(GameEventType.Bag_item, CRYSTAL);
  passTime(16);
  expect(shown()).toEqual(['40', '白', '白']);
  ui.chooser.onMax();
  expect(ui.chooser.value).toBe(10);
});

test('an open purchase window offers what is left when the goods arrive again', () => {
  const { ui } = showUI(UI_商店_购买, ShopItem.create({ ShopId: LIMITED_GOODS, BuyNum: 1 })), left = ui.chooser.max;
  ui.chooser.onMax();
  // The window is already open with 1 bought and 4 left. The server now reports 4 bought, which
  // leaves 1, so the chosen value of 4 has to drop to 1 together with the maximum.
  fillShops(ShopItem.create({ ShopId: LIMITED_GOODS, BuyNum: 4 }));
  data().shopData.requestGoods(ShopType.捕虫商店);
  passTime(16);
  expect([left, ui.chooser.max, ui.chooser.value]).toEqual([4, 1, 1]);
});

test('buying tickets beyond the daily limit shows how to get more of them', () => {
  const bought: number[] = [], tip = vi.spyOn(UIMgr.getInstance(), 'showListTip');
  // The first request succeeds and the second one reports that the limit is reached. Both ask for
  // item 16, but only the first may produce a tip; the second has to open the dialog.
  mockServer(({ ItemId, ItemCount }, answer) => {
    bought.push(ItemId);
    answer(bought.length > 1 ? { Code: ErrorCode.Err_Max_Time } : { Reward: { ItemId, ItemNum: ItemCount } });
  });
  const { ui } = showUI(UI_通用_广告购买弹窗, AdType.爬塔券, ItemId.爬塔入场券);
  for (let taps = 0; taps < 2; taps++) ui.btn_buy.click();
  expect([bought, tip.mock.calls, getUI(UI_弹框)!.content.text]).toEqual([[16, 16], [['爬塔入场券x1']], ConfigHelper.getClientTip('次数已用完')]);
});

/** Simulates a server whose shops have these goods and announce a refresh at second 1060, then one on the next day. */
function fillShops(...ItemList: ShopItem[]) {
  // The clock mock, the server and `pass` share this variable, so moving it changes the time for
  // all of them.
  let now = 1000;
  const asked: number[] = [];
  vi.spyOn(GameTimeMgr.getInstance(), 'secondTime', 'get').mockImplementation(() => now);
  mockServer((request, answer) => {
    asked.push(now);
    const goods = S2C_Shop_Query.create({ Code: 1, ShopType: request.ShopType, ItemList, RefreshTime: now < 1060 ? 1060 : 90_000 });
    // Raises the network event before answering, so that its listeners have handled the goods when
    // the callback of the request runs.
    ListenerMgr.inst.event(`NetIn:${NetId.S2C_Shop_Query}`, goods);
    answer(goods);
  });
  return { asked, pass: (seconds: number) => {
    // Goes second by second, so that timers started on the way can still fire within the same
    // call. The timers tick before the clock moves on.
    for (; seconds > 0; seconds--, now++) tickTimers(1000);
  } };
}

test.each([['shop', () => showUI(UI_商店_主界面, ShopType.友好商店)], ['pedlar', () => showUI(UI_神秘商店_主界面)]])('an open %s loads the new goods when the server refreshes them', (_, open) => {
  const { asked, pass } = fillShops();
  open();
  pass(100);
  // With precision -1, closeTo accepts a difference below 5, so the second request may come
  // between 1057 and 1067. This leaves room for the delay after the refresh time. The next refresh
  // at 90000 is out of reach, so there is no third request.
  expect(asked).toEqual([1000, expect.closeTo(1062, -1)]);
});

test('a shop loads its goods again after a refresh by hand that changes nothing in the bag, and after a new VIP level, which allows more refreshes', () => {
  const { asked } = fillShops();
  showUI(UI_商店_主界面, ShopType.友好商店).ui.btn_refresh.click();
  passTime(16);
  // The goods, the refresh, the new goods.
  expect(asked).toHaveLength(3);
  // The event is handled at once, so the additional request can be counted without letting time
  // pass.
  ListenerMgr.inst.event(`NetIn:${NetId.S2C_PlayerVipLevelUp}`);
  expect(asked).toHaveLength(4);
});

test("after a purchase the pedlar's shop asks for the remaining stock", async () => {
  const { asked } = fillShops(ShopItem.create({ ShopId: PEDLARS_BALL }));
  vi.spyOn(playerState, 'itemAmount').mockReturnValue(1000);
  showUI(UI_神秘商店_主界面).ui.list_item.children[0]!.click();
  // The purchase window doesn't open within the tap itself, so the test has to wait for it before
  // it can press the buy button.
  await vi.waitFor(() => expect(getUI(UI_商店_购买)).toBeTruthy());
  getUI(UI_商店_购买)!.ui.btn_buy.click();
  // The goods, the purchase, the goods that are left.
  expect(asked).toHaveLength(3);
});

test('the exchange window offers only what is left of the daily limit', () => {
  const { playerData } = data(), most = getExchangeLimit(ItemId.爬塔入场券, 0);
  // Records all but one of the allowed exchanges as used: with a limit of 5, 4 would be used and 1
  // would remain.
  playerData.mergeVariableMap(VariableMap.create({ Key: PlayerVariableId.兑换道具数量, Value: [{ Key: ItemId.爬塔入场券, Value: most - 1 }] }));
  expect(parts(showUI(UI_通用_兑换物品弹窗, ItemId.爬塔入场券).ui.com_exchange).chooser.max).toBe(1);
});

test('gold from a fight in the background keeps the amount that the player has chosen to exchange', () => {
  // The chooser starts at its smallest amount. One tap on plus doubles that, and the gold event
  // must not set it back.
  const { chooser } = parts(showUI(UI_通用_兑换物品弹窗, ItemId.集市币).ui.com_exchange), least = chooser.value;
  chooser.onAdd();
  ListenerMgr.inst.event(GameEventType.Bag_item, ItemId.金币);
  passTime(16);
  expect(chooser.value).toBe(2 * least);
});

test('after an exchange of balls the same kind stays selected, even if a new kind is listed before it and arrives after the answer', () => {
  const give = (Id: number) => data().bagData.InitItems({ BagItemList: [Item.create({ Id, Guid: String(Id), Count: 9 })] });
  give(ItemId.超级球);
  // Answers first and adds the new kind afterwards, so the window redraws with a list in which the
  // selected kind has moved. Selecting by position would then show the offers of the other kind.
  mockServer((_, answer) => {
    answer();
    give(ItemId.精灵球);
  });
  const { list_ball, list_swap } = showUI(UI_主城_集市_精灵球置换).ui, getOffers = () => list_swap.children.map((row) => parts(row).title.text), before = getOffers();
  parts(list_swap.children[0]!).btn_switch.click();
  passTime(16);
  expect([list_ball.numItems, getOffers()]).toEqual([2, before]);
});

test('items from a fight in the background keep the number of balls that the player has chosen to exchange', () => {
  const give = (Id: number, Count: number) => {
    data().bagData.InitItems({ BagItemList: [Item.create({ Id, Guid: String(Id), Count })] });
    passTime(16);
  };
  give(ItemId.精灵球, 9);
  const { list_swap } = showUI(UI_主城_集市_精灵球置换).ui, { com_setNum } = parts(list_swap.children[0]!);
  com_setNum.onAdd();
  give(ItemId.精灵球, 12);
  // The chosen number went from 1 to 2 with the tap and has to stay there, while the maximum has
  // to follow the new stock of 12 and become 4.
  expect([com_setNum.value, com_setNum.max]).toEqual([2, 4]);
});

test('a free draw uses the capsule machine that is shown', () => {
  const asked: unknown[] = [], EQUIPMENT = 1;
  // Records the ad type and its parameter without answering, since just the request matters here.
  mockServer(({ AdType: kind, Param }) => asked.push([kind, Param]));
  showUI(UI_扭蛋机_主界面, EQUIPMENT).ui.btn_ad.click();
  expect(asked).toEqual([[AdType.免费扭蛋机, UiConst.NIUDAN_EQUIP]]);
});

test('a draw counts for its capsule machine, even if the player has chosen another one before the answer', () => {
  const { lotteryData } = data(), machines = [UiConst.NIUDAN_EQUIP, UiConst.NIUDAN_STUDY], getCounts = () => machines.map((type) => lotteryData.data.get(type)!.Count);
  lotteryData.initData(machines.map((Type) => LotteryInfo.create({ Type, Count: 5 })));
  // The server stays silent, so the draw is still waiting for its answer when the menu changes.
  // The test then delivers the answer by calling the handler itself.
  mockServer(() => {});
  const window = showUI(UI_扭蛋机_主界面, 1);
  window.ui.list_btn.children[0]!.click();
  window.ui.ctrl.menu.selectedIndex = 2;
  window.onS2c_Lottery(S2C_Lottery.create({ Code: ErrorCode.Sucess, CurrentCount: 6 }));
  // Both machines start at 5. The answer belongs to the first one, which becomes 6, although the
  // second one is selected by then.
  expect(getCounts()).toEqual([6, 5]);
});

test('the plus button leads to more of the currency that the selected shop uses', () => {
  fillShops();
  // The mocked openWaysToGet returns nothing and opens no window; the test just checks which
  // currency it is asked for.
  const more = vi.spyOn(UIMgr.getInstance(), 'openWaysToGet').mockReturnValue(), { ui, Label_cost } = showUI(UI_商店_主界面, ShopType.友好商店);
  ui.list_tab.children[2]!.click();
  (Label_cost!.children[0] as UIButton).getChild('btn_add')!.click();
  expect(more).toHaveBeenCalledWith(ItemId.放生币);
});

test('tapping a locked shop shows the reason and keeps the current shop selected', () => {
  fillShops();
  // The limit check starts to fail after the window has opened, so the first shop is selected
  // normally. That shop has to count as open even now, or switchShop would fall back to tab 0
  // instead of 1.
  const { ui } = showUI(UI_商店_主界面, ShopType.友好商店), isOpen = vi.spyOn(guide, 'checkIsMeetLimit').mockReturnValue(false);
  ui.list_tab.children[3]!.click();
  // The third argument asks for the reason to be shown. Drawing the locks calls the same check
  // without it, so one call with it is enough.
  expect([ui.list_tab.selectedIndex, isOpen.mock.calls.some(([, , tells]) => tells)]).toEqual([1, true]);
});

test('the VIP window marks the arrow that leads to an unclaimed gift', () => {
  data().playerData.info.Player = Player.create({ VipLevel: 2 });
  // At VIP 2 the window opens on page 2. Gift 1 on the left can be claimed, while gift 3 on the
  // right needs a higher level, so just the left arrow is marked.
  mockServer(({ ActType }, answer) => answer({ ActType, Items: [1, 2, 3].map((Condition) => BackActCommItem.create({ Condition })) }));
  const { btn_left, btn_right } = showUI(UI_vip礼包_主界面).ui;
  expect([btn_left, btn_right].map((arrow) => parts(arrow).redPoint.getController('show')!.selectedPage)).toEqual(['true', 'false']);
});
