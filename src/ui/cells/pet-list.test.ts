/*
 * Drives the pet list with filters, taps and changes to the bag, which is rebuilt with pets A to D
 * before each test. `open` places a list and fills it, `order` joins the guids in the order shown,
 * and `cell` finds the drawn cell of a pet. A changed filter takes effect at once, but a changed
 * style flag shows only after a refresh.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Pet, Player } from '@proto';
import { playerState } from '@/config/higher-layers.ts';
import { BagMgr, data } from '@/data/index.ts';
import { init as initData } from '@/data/init.ts';
import type { UIButton } from '@/platform/ui/index.ts';
import { place, sampleWorld } from '../fixture.ts';
import { init } from '../init.ts';
import { UIMgr } from '../UIMgr.ts';
import { type Extension_精灵列表, PetListMode } from './pet-list.ts';

beforeAll(async () => {
  await sampleWorld('comm', 'item');
  initData();
  init();
  playerState.requestPetsIn = () => {};
  playerState.petsIn = (mode) => (mode === 'battle' ? ['A'] : []);
});

const bag = () => data().bagData;
/**
 * `more` is spread last, so it can override the defaults, as D does with `IsReset`. A guid that is
 * already in the bag updates that pet.
 */
const own = (Guid: string, ConfigId: number, Rarity: number, Star: number, Level: number, more: Partial<Pet> = {}) => bag().insertPet(Pet.create({ Guid, ConfigId, Rarity, Star, Level, IsReset: true, ...more }));

beforeEach(() => {
  data().disponse();
  data().playerData.info.Player = Player.create({ BattlePetList: [Pet.create({ Guid: 'A' })] });
  own('A', 101, 5, 3, 40);
  own('B', 100, 5, 3, 40, { IsBorn: 1 });
  own('C', 200, 5, 4, 1, { Lock: 1 });
  own('D', 300, 6, 1, 1, { IsReset: false });
});

function open(onTap: (guid: string) => void = () => {}): Extension_精灵列表 {
  const list = place<Extension_精灵列表>('通用/通用_精灵列表');
  list.init(PetListMode.玩家, (pet) => onTap(pet.guidS));
  list.refresh();
  return list;
}
const order = (list: Extension_精灵列表) => list.datas_selectedGroup.map((pet) => pet.guidS).join('');
const cell = (list: Extension_精灵列表, guid: string) => list.list_pets.children.find((c) => c.info?.guidS === guid)!;

test('pets are sorted as the filter says, and those it excludes are hidden and deselected', () => {
  const list = open();
  expect(order(list)).toBe('DCBA');
  expect(list.datas_selectedGroup).toBe(bag().petsData);
  const turn = (filter: 'ctrl_classify' | 'ctrl_rarity' | 'ctrl_star' | 'ctrl_lv', page: number) => {
    list[filter].selectedIndex = page;
    return order(list);
  };
  // Only the filter of the current `ctrl_classify` page counts: rarity 1 matches no pet, yet all
  // four return on page 1 although `ctrl_rarity` hasn't moved.
  expect([turn('ctrl_rarity', 5), turn('ctrl_rarity', 1), turn('ctrl_classify', 1), turn('ctrl_star', 3)]).toEqual(['CBA', '', 'DCBA', 'BA']);
  const down = turn('ctrl_classify', 2);
  (cell(list, 'A') as UIButton).click();
  // The entries are evaluated from left to right, so `selectedInfo` is read before and after the
  // last filter. Reversing the levels keeps A selected; the last page leaves only the locked C,
  // which hides A and deselects it.
  expect([down, turn('ctrl_lv', 1), list.selectedInfo?.guidS, turn('ctrl_classify', 3), list.selectedInfo]).toEqual(['BADC', 'CDAB', 'A', 'C', null]);
  // Takes the list off the shared event manager, so changes to the bag in later tests don't reach
  // it.
  list.dispose();
});

test('a window that marks the tapped pet leaves the list where the player has scrolled it; a changed filter shows the top of the list', () => {
  for (let i = 0; i < 60; i++) own(`pet${i}`, 101, 5, 1, 1);
  const list = open(() => list.onClassifyChange()), scroll = list.list_pets.scroll!;
  scroll.posY = 100;
  list.list_pets.children[0]!.click();
  const before = scroll.posY;
  list.ctrl_rarity.selectedIndex = 5;
  expect([before, scroll.posY]).toEqual([100, 0]);
  list.dispose();
});

test('only pets that can be released can be selected for release, and a changed rule clears the selection', () => {
  const tips = vi.fn();
  UIMgr.add({ showListTip: tips });
  const list = open();
  own('E', 101, 1, 1, 9);
  Object.assign(list, { style_show3State: true, isRelease: true, selectedMode: true });
  list.refresh();
  const touchable = () => [...order(list)].filter((guid) => cell(list, guid).touchable).join('');
  expect(touchable()).toBe('DE');
  for (const guid of 'DE') (cell(list, guid) as UIButton).click();
  expect(list.selectedArr.map((pet) => pet.guidS)).toEqual(['D', 'E']);
  // D has `IsReset: false`, so this rule darkens it and leaves E. The refresh clears the whole
  // selection, so E is deselected too.
  list.style_LockUnresetable = true;
  list.refresh();
  expect([touchable(), list.selectedArr]).toEqual(['E', []]);
  expect(tips).not.toHaveBeenCalled();
  list.dispose();
});

test('the selected pet stays selected after an update; if it leaves the bag, the next one is selected', () => {
  const list = open();
  const mgr = BagMgr.getInstance();
  mgr.petList = list;
  mgr.setCurrentPetSelectedIndex(1);
  own('C', 201, 5, 4, 2);
  expect(mgr.PetSelected?.id).toBe(201);
  // C was at index 1 of DCBA; without it the order is DBA, and index 1 is B.
  bag().deletePetByGuid('C');
  expect(mgr.PetSelected?.guidS).toBe('B');
  mgr.setCurrentPetSelectedIndex(9);
  expect(mgr.PetSelected).toBeNull();
  list.dispose();
});
