/*
 * Tests two windows of the treasure hunt against sample tables and a server whose answers are
 * empty. One test covers the limit on the party size, the other the countdown to the next task
 * book. Both change the shared data and then read the state of the view directly.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { S2C_GetTreasureHunt, S2C_PetList, TreasureHunt } from '@proto';
import { GetTreasureTasksTable } from '@/config/index.ts';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { playServer } from '@/net/fixture.ts';
import { parts } from '@/platform/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { showUI, UIMgr } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { UI_寻宝队_派遣精灵 } from './dispatch.ts';
import { init } from './init.ts';
import { UI_寻宝队_主界面 } from './window.ts';

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'search');
  initShared();
  init();
  playServer((_, answer) => answer());
});

test('as many creatures go as the task takes: who taps one more is told so', () => {
  // The limit comes from the config, so the test needs a sample row that takes exactly 2 pets.
  const row = GetTreasureTasksTable().all().find(({ NeedPetNum }) => NeedPetNum === 2)!, tell = vi.fn();
  UIMgr.add({ showListTip: tell });
  // The three pets differ only in their Guid, so the choice has to tell them apart by that and not
  // by ConfigId.
  data().bagData.initPetsData(S2C_PetList.create({ PetList: ['1', '2', '3'].map((Guid) => ({ Guid, ConfigId: 101001 })) }));
  const { com_listPet, list_choosedPets } = showUI(UI_寻宝队_派遣精灵, TreasureHunt.create({ TreasureCfgId: row.Id })).ui;
  for (const pet of data().bagData.petsData) com_listPet.onClickPetCallBack!(pet);
  // Taps 1 and 2 fill the party, and tap 3 changes nothing but causes the single tip.
  expect([com_listPet.selectPetGuids, list_choosedPets.numItems, tell.mock.calls.length]).toEqual([['1', '2'], 2, 1]);
});

test('when a task book has come, the wait for the next one shows', () => {
  const { searchData } = data(), { secondTime } = GameTimeMgr.getInstance();
  // This data holds no time for the next book, so the label starts hidden.
  searchData.taskData = S2C_GetTreasureHunt.create({ Code: 1 });
  const { nTime } = parts(showUI(UI_寻宝队_主界面).ui.text_time);
  expect(nTime.visible).toBe(false);
  // The test doesn't show the window again: the label has to appear because the window follows the
  // data.
  searchData.updateNTime(secondTime + 60);
  expect(nTime.visible).toBe(true);
});
