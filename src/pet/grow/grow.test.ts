/*
 * Runs the pet windows against a fake server that records requests and holds its answers back
 * until a test releases them. This lets a test put a pet update, a change of tab or the closing of
 * a window between a request and its answer. Before each test, three pets with the same species,
 * level and stats are delivered and the first is selected. Time advances only in steps that the
 * test asks for, so loops and pauses can be checked to the tick.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { BaseProperty, Item, Pet, S2C_ItemList, S2C_Pet, Skill } from '@proto';
import { PetPropertyIndex, PetPropertyType } from '@/config/enums.ts';
import { getPetMaxLvByStar, getSeerSingleMax, getUpgradeOneLvCost } from '@/config/queries/pets/pet-costs.ts';
import { BagMgr, data, guide } from '@/data/index.ts';
import { init as initData } from '@/data/init.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { windows } from '@/framework/higher-layers.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { stage } from '@/platform/stage/stage.ts';
import { parts } from '@/platform/ui/index.ts';
import { place, sampleWorld } from '@/ui/fixture.ts';
import { closeAllUI, getUI, showUI, UIMgr } from '@/ui/index.ts';
import { init as initWindows } from '@/ui/init.ts';
import { UI_背包_努力值突破 } from './effort-break.ts';
import { UI_背包_精灵 } from './hub.ts';
import { init } from './init.ts';
import { UI_背包_精灵培养 } from './old-hub.ts';
import type { UI_背包_技能珠子, UI_背包_技能盘子 } from './plate.ts';

const FRUIT = 205010;
const { level, individual, seer, seerMax } = PetPropertyIndex;
/** `sent`: the requests; `pendingAnswers`: functions that answer them, oldest first. */
const sent: Record<string, unknown>[] = [];
const pendingAnswers: ((Code: number) => void)[] = [];

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'bag', 'petsprites');
  initData();
  initWindows();
  init();
  mockServer((request, answer) => {
    // Stores a copy, so that the record can't change if the sender goes on using its request
    // object.
    sent.push({ ...request });
    pendingAnswers.push((Code) => answer({ Code }));
  });
});
beforeEach(() => {
  closeAllUI(true);
  // Closing a window can send a request of its own, such as the points of a held button, so the
  // leftovers are answered after `closeAllUI` and before the data is reset.
  while (pendingAnswers.length) pendingAnswers.shift()!(1);
  data().disponse();
  const { bagData } = data();
  BagMgr.getInstance().petList = { datas_selectedGroup: bagData.petsData };
  for (const Guid of ['1', '2', '3']) receive(Guid);
  // Index 0 is pet '1'. The pets have to be there before one of them can be selected.
  BagMgr.getInstance().setCurrentPetSelectedIndex(0);
  sent.length = 0;
});

const stats = (Index: number, value: number) => BaseProperty.create({ Index, Hp: value, Atk: value, Def: value, MAtk: value, MDef: value, Speed: value });
function receive(Guid: string, fields: Partial<Pet> = {}, value = 10): void {
  // `value` fills only the stats for level and individual; effort points and their limits start at
  // 0. `fields` comes last in the pet, so a test can replace even this whole list.
  const Propertys = [stats(level, value), stats(individual, value), stats(seer, 0), stats(seerMax, 0)];
  data().bagData.updatePetInfom(S2C_Pet.create({ Status: 1, PetInfo: Pet.create({ Guid, ConfigId: 101005, Rarity: 3, Level: 5, Star: 1, Propertys, ...fields }) }));
}
function open(tab: '等级' | '努力值' | '个体值' | '性格'): UI_背包_精灵 {
  const hub = showUI(UI_背包_精灵);
  hub.ctrl_tab.selectedPage = tab;
  return hub;
}

test("a quick tap that the remaining candy doesn't pay for shows where to get more", () => {
  const showWays = vi.spyOn(UIMgr.getInstance(), 'showGetWayByCost').mockReturnValue(), { btn_levelup } = parts(showUI(UI_背包_精灵).ui.com_level);
  for (const _ of [1, 2]) btn_levelup.click();
  // Both taps are already sent when the pet arrives at level 6. The first answer accepts, the
  // second refuses with -201, so the ways shown have to fit the price at level 6 and not the one
  // at level 5.
  receive('1', { Level: 6 });
  for (const Code of [1, -201]) pendingAnswers.shift()!(Code);
  expect(showWays).toHaveBeenCalledWith(getUpgradeOneLvCost(6));
});

test('a level-up refused because of a limit shows the reason, except after a quick tap past the last level', () => {
  const showError = vi.spyOn(windows, 'showTip'), { btn_levelup } = parts(showUI(UI_背包_精灵).ui.com_level);
  // The results are running totals of tips: the refusal at level 5 shows one, the refusal after
  // the pet has reached its last level adds none.
  const tips = [5, getPetMaxLvByStar(1)!].map((Level) => {
    btn_levelup.click();
    receive('1', { Level });
    pendingAnswers.shift()!(ErrorCode.Err_Pet_Limit);
    return showError.mock.calls.length;
  });
  const hub = getUI(UI_背包_精灵)!;
  btn_levelup.click();
  // The answer comes when the window is already closed, so the total has to stay at 1.
  hub.closeWin();
  pendingAnswers.shift()!(ErrorCode.Err_Pet_Limit);
  expect([...tips, showError.mock.calls.length]).toEqual([1, 1, 1]);
});

test('an answer that arrives after the player has opened another tab leaves the currency of that tab on the bar', () => {
  const hub = open('个体值');
  parts(hub.ui.com_gtz).btn_hp02.click();
  hub.ctrl_tab.selectedPage = '性格';
  // This answer belongs to the page that the player has left. Its redraw must not replace 204004,
  // the currency of the page now shown.
  pendingAnswers.shift()!(1);
  expect(hub.Label_cost!.children.map(({ name }) => name)).toEqual(['204004']);
});

test('holding the plus button adds points until the fruits run out, in one request that a refusal undoes', () => {
  data().bagData.InitItems(S2C_ItemList.create({ BagItemList: [Item.create({ Id: FRUIT, Guid: 'f', Count: 3 })] }));
  const hub = open('努力值'), { bar, btn_add } = parts(parts(hub.ui.list_nulibaseInfo)[FRUIT]);
  btn_add.emit('down');
  // A point is added every 100 ms, so 250 ms give two, at 100 and 200. Nothing is sent while the
  // press lasts.
  passTime(250);
  expect([bar.value, sent.length]).toEqual([2, 0]);
  // The third point comes at 300 ms. At 400 ms no fruit is left, so the press ends by itself and
  // sends all 3 points, although the button is still down.
  passTime(250);
  expect([bar.value, sent]).toMatchObject([3, [{ Index: 1, ItemCount: 3 }]]);
  // The press is over by now, so letting go sends nothing more and the count of requests stays at
  // 1.
  stage.emit('up');
  hub.onNext();
  passTime(16);
  // The points belong to the first pet, but the fruits are gone for all.
  expect([bar.value, btn_add.titleText!.shownText]).toEqual([0, '0']);
  // Back on the first pet, its 3 unconfirmed points are counted again from the stored press.
  hub.onLast();
  expect(bar.value).toBe(3);
  // The refusal drops the stored press and redraws the page, which takes the bar from 3 back to 0.
  pendingAnswers.shift()!(-40);
  expect([bar.value, sent.length]).toEqual([0, 1]);
});

test('a short press adds one point, a press cancelled by the system adds none', () => {
  data().bagData.InitItems(S2C_ItemList.create({ BagItemList: [Item.create({ Id: FRUIT, Guid: 'f', Count: 3 })] }));
  const { bar, btn_add } = parts(parts(open('努力值').ui.list_nulibaseInfo)[FRUIT]), { x, y } = btn_add.localToStage(btn_add.width / 2, btn_add.height / 2);
  const points = (['cancel', 'up'] as const).map((end) => {
    // No time passes between the two events, so the loop never ticks and a point can come only
    // from the release.
    for (const kind of ['down', end] as const) stage.input.handlePointer(kind, x, y);
    return bar.value;
  });
  expect(points).toEqual([0, 1]);
});

test('closing the window ends a held press and sends only the points added so far', () => {
  data().bagData.InitItems(S2C_ItemList.create({ BagItemList: [Item.create({ Id: FRUIT, Guid: 'f', Count: 30 })] }));
  const hub = open('努力值');
  parts(parts(hub.ui.list_nulibaseInfo)[FRUIT]).btn_add.emit('down');
  // Adds two points, at 100 and 200 ms. With 30 fruits, running out can't be what ends this press.
  passTime(250);
  hub.closeWin();
  // A loop that outlived the window would tick ten more times here.
  passTime(1000);
  expect(sent).toMatchObject([{ ItemCount: 2 }]);
});

test('rolling pauses for three seconds after a good value, unless that value is locked', () => {
  const hub = open('个体值'), { btn_polished, btn_pause, btn_setting } = parts(hub.ui.com_gtz);
  btn_setting.selectedIndex = btn_setting.values.indexOf('28');
  const roll = (fields: Partial<Pet>, value: number) => {
    hub.page!.onPolished!();
    receive('1', fields, value);
    // No request goes out during a pause, so there may be nothing to answer.
    pendingAnswers.shift()?.(1);
    return btn_pause.visible;
  };
  // With all six stats locked, even 31 causes no pause.
  expect(roll({ IndividualLock: [1, 2, 3, 4, 5, 6] }, 31)).toBe(false);
  expect(roll({}, 28)).toBe(true);
  // After 2500 ms the pause still holds: the third roll sends nothing, so the count stays at 2.
  // The 600 ms below make 3100, which is past the three seconds.
  passTime(2500);
  expect([roll({}, 5), sent.length]).toEqual([true, 2]);
  passTime(600);
  expect([btn_pause.visible, btn_polished.visible]).toEqual([false, true]);
});

test.each([
  ['努力值', FRUIT, 'sufficient', (hub: UI_背包_精灵) => parts(parts(hub.ui.list_nulibaseInfo)[FRUIT]).btn_add],
  ['个体值', 204002, 'textColor', (hub: UI_背包_精灵) => parts(hub.ui.com_gtz).btn_polished],
  ['性格', 204004, 'textColor', (hub: UI_背包_精灵) => parts(hub.ui.com_character).btn_repolished],
] as const)('the price on the tab %s turns affordable as soon as the items arrive', (tab, Id, controller, buttonOf) => {
  // `short` keeps the page from before the items arrive, because the controller changes
  // afterwards.
  const colour = buttonOf(open(tab)).getController(controller)!, short = colour.selectedPage;
  data().bagData.InitItems(S2C_ItemList.create({ BagItemList: [Item.create({ Id, Guid: 'f', Count: 3 })] }));
  passTime(20);
  expect([short, colour.selectedPage]).toEqual(controller === 'textColor' ? ['红', '白'] : ['false', 'true']);
});

test('the window for raising an effort limit shows the limits of the stat that it is opened for', () => {
  // Only Atk has been lifted once, so a window that read the wrong stat would show the limits of
  // another level.
  receive('1', { Propertys: [Object.assign(stats(seerMax, 0), { Atk: 1 })] });
  const limits = ([['Hp', 0], ['Atk', 1]] as const).map(([stat, level]) => {
    const { text_current, text_target } = showUI(UI_背包_努力值突破, PetPropertyType[stat]).ui;
    return [text_current.text, text_target.text, String(getSeerSingleMax(level, PetPropertyType[stat])), String(getSeerSingleMax(level + 1, PetPropertyType[stat]))];
  });
  for (const [current, target, ...real] of limits) expect([current, target]).toEqual(real);
});

test('tapping the lock of a locked pet twice unlocks and locks it again', () => {
  receive('1', { Lock: 1 });
  const { btn_lock } = open('个体值').ui.com_petStage;
  btn_lock.click();
  pendingAnswers.shift()!(1);
  btn_lock.click();
  // No pet update arrives between the taps. The successful answer alone has to turn the state, or
  // the second tap would ask for 0 again.
  expect(sent).toMatchObject([{ Guid: '1', Lock: 0 }, { Guid: '1', Lock: 1 }]);
});

test('the next button skips pets that no longer exist', () => {
  const hub = open('个体值');
  // The hub is already open when pet '2' goes, so the step from '1' has to pass over it to '3'.
  data().bagData.deletePetByGuid('2');
  hub.onNext();
  expect([hub.getCurrentPetInfo()?.guidS, hub.ui.btn_next.visible, hub.ui.btn_last.visible]).toEqual(['3', false, true]);
  // '3' is the last pet, so another step stays there.
  hub.onNext();
  expect(hub.getCurrentPetInfo()?.guidS).toBe('3');
});

test('the arrows keep to the order that the bag had when the player opened a pet, even if a raised pet overtakes others', () => {
  const hub = open('个体值');
  hub.onNext();
  // In the reversed bag '1' comes after '2'. The arrow still has to lead to '3', the end of the
  // order at opening.
  data().bagData.petsData.reverse();
  receive('2', { Level: 6 });
  hub.onNext();
  expect([hub.getCurrentPetInfo()?.guidS, hub.ui.btn_next.visible]).toEqual(['3', false]);
});

test('the slot for equipment appears in the open window as soon as the team has reached the level that unlocks it', () => {
  // The check has to be replaced before the window opens, and `before` read while it still
  // refuses.
  const isUnlocked = vi.spyOn(guide, 'checkIsMeetLimit').mockReturnValue(false), { btn_equip } = showUI(UI_背包_精灵).ui, before = btn_equip.visible;
  isUnlocked.mockRestore();
  // The event alone makes the open hub draw its slots again, now with the real check.
  ListenerMgr.inst.event(GameEventType.HangupLevelChange);
  expect([before, btn_equip.visible]).toEqual([false, true]);
});

test('a gain in strength is shown only for the same pet, not after switching to another', () => {
  const hub = open('等级'), { text_add } = hub.ui.com_petStage, { text_add: hpGain } = parts(parts(parts(hub.ui.com_level).list_baseOfLv).Hp);
  // Pet '2' now has 90 where pet '1' has 10. Switching must not show that difference as a gain.
  receive('2', {}, 90);
  hub.onNext();
  expect(text_add.text).toBe('');
  const before = hub.getCurrentPetInfo()!.getBattle;
  // The same pet goes from 90 to 95, which gives the '+5' for Hp.
  receive('2', {}, 95);
  expect([text_add.text, hpGain.text]).toEqual([`+${hub.getCurrentPetInfo()!.getBattle - before}`, '+5']);
  // The numbers still float when the player goes on.
  hub.onNext();
  expect([text_add.text, hpGain.text]).toEqual(['', '']);
});

test('a pet is marked as ready for its next star only if its awakening level allows it', () => {
  const { bagData, playerData } = data(), full = { Level: 45, Star: 4 };
  vi.spyOn(playerData, 'teamGuids', 'get').mockReturnValue(['1']);
  // Plenty of every item, so that the price can't decide the result and only `AwakeLevel` differs
  // between the two checks.
  vi.spyOn(bagData, 'getItemAmount').mockReturnValue(1e6);
  receive('1', full);
  const early = bagData.checkIsPetCanStarUp('1');
  receive('1', { ...full, AwakeLevel: 2 });
  expect([early, bagData.checkIsPetCanStarUp('1')]).toEqual([false, true]);
});

test('the old training window remembers the choice to pay with crystals when the player changes tabs', () => {
  const hub = showUI(UI_背包_精灵培养), { ctrl_tab, ui } = hub;
  ctrl_tab.selectedPage = '性格';
  ui.toggle_usediamond.click();
  ctrl_tab.selectedPage = '个体值';
  ctrl_tab.selectedPage = '性格';
  ui.btn_polished.click();
  expect([ui.toggle_usediamond.selected, sent]).toMatchObject([true, [{ PetGuid: '1', IsUseDiamond: true }]]);
  // This tab can't stay selected here: choosing it ends on '等级', and 0 is the index remembered.
  ctrl_tab.selectedPage = '进化';
  expect([ctrl_tab.selectedPage, BagMgr.getInstance().tabIndex]).toEqual(['等级', 0]);
});

test("the skill plate shows all slots of the pet's rarity, which of them are unlocked, and the equipped skill", () => {
  const plate = place<UI_背包_技能盘子>('背包/背包_技能盘子');
  // Counts only visible children whose names are two digits, and reads the page of each one's
  // `type` controller.
  const shown = () => plate.children.filter((c) => /^\d\d$/.test(c.name) && c.isShown).map((slot) => (slot as UI_背包_技能珠子).getController('type')!.selectedIndex);
  expect(shown()).toEqual([0, 0, 0]);
  const skill = Skill.create({ SkillId: 103011, IsUse: 1 });
  plate.refreshByPet(Pet.create({ ConfigId: 101005, Rarity: 3, PetSkill: [skill] }));
  // Rarity 3 shows five slots instead of the three without a pet. The equipped skill puts its slot
  // on page 1.
  expect(shown()).toEqual([1, 4, 4, 0, 0]);
  // Removing the pet has to bring back the three slots on page 0, with nothing left of the skill.
  plate.refreshByPet(null);
  expect(shown()).toEqual([0, 0, 0]);
});
