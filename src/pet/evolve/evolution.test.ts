/*
 * Drives the evolution, fusion and awakening windows by clicks and checks the request, selection
 * or visibility that results. One start-up hook loads a sample world and registers the windows.
 * The tests then feed server messages into the shared bag, choose a pet through `BagMgr` and open
 * a window. No hook clears the bag between tests, so a later test may meet pets that an earlier
 * one added.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { BaseProperty, C2S_PetEvolution, Item, Pet, S2C_ItemList, S2C_Pet, S2C_VariableMapChange } from '@proto';
import { PetPropertyIndex } from '@/config/enums.ts';
import { playerState } from '@/config/higher-layers.ts';
import { GetPetAwakeLevelTable, GetPetseerlimitTable } from '@/config/tables/index.ts';
import { BagMgr, data } from '@/data/index.ts';
import { ListenerMgr } from '@/framework/events.ts';
import { ItemId, PlayerVariableId } from '@/framework/ids.ts';
import { mockServer } from '@/net/fixture.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetId } from '@/net/net-regist.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { parts } from '@/platform/ui/index.ts';
import { S2C_PlayerSystem } from '@/systems/player.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { closeAllUI, getUI, RedPointConst, RedPointSystem, showUI } from '@/ui/index.ts';
import { init as initWindows } from '@/ui/init.ts';
import { init as initBag } from '../bag/init.ts';
import { init as initRaising } from '../grow/init.ts';
import { UI_背包_觉醒精灵选择 } from './awakening/awake-chooser.ts';
import { UI_背包_觉醒材料 } from './awakening/awake-material.ts';
import { UI_背包_精灵觉醒 } from './awakening/old-awakening.ts';
import { UI_背包_进化分支 } from './branches.ts';
import { UI_背包_精灵进化 } from './evolution.ts';
import { UI_背包_资质融合 } from './fusion.ts';
import { init } from './init.ts';

/**
 * Three species ids and one item id. `LEOPARD` and `NIGHT_CAT` are the two forms that `KITTEN` can
 * become, in the order in which the branch list offers them.
 */
const [KITTEN, LEOPARD, NIGHT_CAT, STONE] = [101025, 101026, 101038, 206002];

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'bag', 'petsprites');
  // The windows have to be registered before a test calls `showUI` with one of them.
  for (const start of [initWindows, initBag, initRaising, init]) start();
  S2C_PlayerSystem.onInit();
});

test('a pet with two possible evolutions becomes the one that the player has chosen', () => {
  // `Send` is stubbed and never answers, so the evolution stays pending and the test can inspect
  // the message itself.
  const sent = vi.spyOn(NetMgr.prototype, 'Send').mockReturnValue(true);
  vi.spyOn(NetMgr.prototype, 'isConnect').mockReturnValue(true);
  const { bagData } = data();
  bagData.updatePetInfom(S2C_Pet.create({ Status: 1, PetInfo: Pet.create({ Guid: '1', ConfigId: KITTEN, Rarity: 2, Level: 15, Star: 1 }) }));
  // The list shares the bag's own array, so index 0 on the next line selects pet '1'.
  BagMgr.getInstance().petList = { datas_selectedGroup: bagData.petsData };
  BagMgr.getInstance().setCurrentPetSelectedIndex(0);

  const window = showUI(UI_背包_精灵进化), { ui } = window;
  // The branch button depends on the predecessor of the shown form. The pet's own form has no
  // siblings to choose from, so the button appears after a step to the next form.
  expect(ui.btn_evolution02.visible).toBe(false);
  ui.btn_next.click();
  ui.btn_evolution02.click();
  // The evolution window is hidden while the branch window is open, not closed. It has to be
  // visible again after the choice.
  expect(window.view!.visible).toBe(false);
  const picker = getUI(UI_背包_进化分支)!;
  expect(picker.ui.list_evolution.numItems).toBe([LEOPARD, NIGHT_CAT].length);
  // Index 1 is `NIGHT_CAT`, the `TargetId` expected in the request below.
  picker.ui.list_evolution.selectedIndex = 1;
  picker.ui.btn_comfirm.click();
  expect([window.view!.visible, ui.btn_evolution.visible]).toEqual([true, true]);
  ui.btn_evolution.click();
  expect(sent.mock.calls.at(-1)![0]).toEqual(C2S_PetEvolution.create({ PetGuid: '1', TargetId: NIGHT_CAT }));
});

test('pets that were used up, locked or sent to defend meanwhile are removed from a prepared fusion', () => {
  const { bagData } = data(), mgr = BagMgr.getInstance();
  // The pets differ in nothing but guid and lock, so any difference in the result comes from the
  // steps below. A second call with the same guid updates that pet.
  const receive = (Guid: string, Lock = 0) => bagData.updatePetInfom(S2C_Pet.create({ Status: 1, PetInfo: Pet.create({ Guid, Lock, ConfigId: KITTEN, Rarity: 2, Level: 15, Star: 1, PetRaceType: [1] }) }));
  for (const guid of ['1', '2', '3', '4', '5']) receive(guid);
  playerState.petsIn = (mode) => (mode === 'legion' ? ['5'] : []);
  mgr.setCurrentPetSelectedIndex(0);
  // Slots 0 to 3 get pets '2' to '5'. Then '2' is deleted, '3' is locked and '5' is in the legion,
  // which leaves '4' in slot 2.
  ['2', '3', '4', '5'].forEach((guid, i) => (mgr.mix_selectedPets[i] = bagData.GetPetByGuid(guid)));
  bagData.deletePetByGuid('2');
  receive('3', 1);
  showUI(UI_背包_资质融合);
  const getMaterialGuids = () => mgr.mix_selectedPets.flatMap((pet) => pet?.guidS ?? []);
  // The second value checks the position: a removed pet leaves an empty slot, and the others don't
  // move up.
  expect([getMaterialGuids(), mgr.mix_selectedPets[2]?.guidS]).toEqual([['4'], '4']);
  // Code -40 is a failure and keeps pet '4' selected. Code 1 is a success, which uses the pet up
  // and empties its slot.
  for (const [Code, stay] of [[-40, ['4']], [1, []]] as const) {
    mockServer((_, answer) => answer({ Code }));
    getUI(UI_背包_资质融合)!.ui.btn_starMix.click();
    expect(getMaterialGuids()).toEqual(stay);
  }
  // The selected materials are dropped when the player goes on to another pet.
  mgr.mix_selectedPets[0] = bagData.GetPetByGuid('5');
  mgr.setCurrentPetSelectedIndex(1);
  expect(getMaterialGuids()).toEqual([]);
});

test('selecting more pets than an awakening needs keeps the first selection', () => {
  const { petsData } = data().bagData, chosen = vi.fn();
  const { ui } = showUI(UI_背包_觉醒精灵选择, '', petsData, new Map(), 0, 1, '', chosen);
  // Place 2 is clicked before place 0, so the result shows that the first click counts and not the
  // first place in the list.
  for (const place of [2, 0]) ui.list.getChildAt(place)!.click();
  ui.btn_ok.click();
  expect(chosen).toHaveBeenCalledWith([petsData[2]!.guidS]);
});

test('incoming gold keeps the chosen number of materials, and a new day raises the number that can be bought', () => {
  const giveItem = (Id: number, Count: number) => data().bagData.InitItems(S2C_ItemList.create({ BagItemList: [Item.create({ Id, Guid: `${Id}`, Count })] }));
  // Raises the event of an incoming message directly, so the handlers run without a connection.
  const setBoughtCount = (Value: number) => ListenerMgr.inst.event(`NetIn:${NetId.S2C_VariableMapChange}`, S2C_VariableMapChange.create({ VariableMap: { Key: PlayerVariableId.兑换道具数量, Value: [{ Key: STONE, Value }] } }));
  // With a limit of 30, 30 bought leaves 0 to buy. Setting the count back to 0 below leaves 30.
  setBoughtCount(30);
  giveItem(STONE - 1, 100);
  const { setnum, buycom } = showUI(UI_背包_觉醒材料, { id: STONE, num: 1 }).ui;
  // Raises the number from 1 to 2. The gold that arrives next must not set it back to 1.
  setnum.onAdd();
  giveItem(ItemId.金币, 5);
  passTime(16);
  const getAmountLeft = () => parts(buycom).setnum.max, before = getAmountLeft();
  setBoughtCount(0);
  passTime(16);
  expect([setnum.value, before, getAmountLeft()]).toEqual([2, 0, 30]);
});

test('a pet has no higher awakening level or effort limit than the tables describe', () => {
  // Both entries hold 200, the same as `Singlelimit` below, so the pet stands exactly at its
  // limit.
  const { bagData, playerData } = data(), propertys = [PetPropertyIndex.seer, PetPropertyIndex.seerMax].map((Index) => BaseProperty.create({ Index, Hp: 200 }));
  bagData.updatePetInfom(S2C_Pet.create({ Status: 1, PetInfo: Pet.create({ Guid: '9', ConfigId: KITTEN, Rarity: 2, Level: 15, Star: 1, Propertys: propertys }) }));
  // The index is looked up by guid because other pets may already be in the bag.
  BagMgr.getInstance().setCurrentPetSelectedIndex(bagData.petsData.findIndex(({ guidS }) => guidS === '9'));
  // Closes everything first so that the window is built again from the current tables. Returns
  // whether a higher awakening level exists and whether the red point is lit.
  const canGoOn = () => {
    closeAllUI(true);
    return [showUI(UI_背包_精灵觉醒).ui.ctrl.isMax.selectedIndex === 0, RedPointSystem.isRed(RedPointConst.BAG_KIVARON_STRIVE, '9')];
  };
  // The mock hands out this same `limit` object, so changing it later changes the table's answer.
  // `first` has to be read before the awakening lookup is replaced.
  const limit = { Singlelimit: 200, Consumeid: [STONE], Consumenum: [0] }, awakeTable = GetPetAwakeLevelTable(), first = awakeTable.Get_rareType_awake_level(2, 0);
  vi.spyOn(playerData, 'teamGuids', 'get').mockReturnValue(['9']);
  vi.spyOn(GetPetseerlimitTable(), 'Get_property_lv_num').mockReturnValue([limit as never]);
  const before = canGoOn();
  Object.assign(limit, { Consumeid: [], Consumenum: [] });
  // Level 0 keeps its real row and other levels have none, so there is nothing to awaken to.
  vi.spyOn(awakeTable, 'Get_rareType_awake_level').mockImplementation((_, level) => (level === 0 ? first : undefined));
  expect([before, canGoOn()]).toEqual([[true, true], [false, false]]);
});
