/*
 * Runs the skill windows against sample tables and a mock server, and checks both the requests
 * they send and what they show after the reply. The mock server records a request in `sent` and
 * hands its reply function to `answer`, so a test decides itself when the server replies and with
 * what. Time is simulated, so tests call `passTime` before they look at a redraw. Windows and data
 * are reset before each test, which is why the tests of windows begin with `choosePet`.
 */
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { C2S_AddSkillPP, Item, Pet, S2C_AddSkillPP, S2C_ItemList, S2C_Pet, Skill } from '@proto';
import { Rarity } from '@/config/enums.ts';
import { getSkillExpBar } from '@/config/queries/pets/skills.ts';
import type { SkillConfig } from '@/config/tables/index.ts';
import { BagMgr, data } from '@/data/index.ts';
import { init as initData } from '@/data/init.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { storage } from '@/platform/storage.ts';
import type { UIButton } from '@/platform/ui/index.ts';
import { UI_背包_物体列表弹窗 } from '@/ui/common/item-picker.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { UI_弹框 } from '@/ui/notices/dialog.ts';
import { closeAllUI, getUI, showUIWithQueue, UIQueueName } from '@/ui/index.ts';
import { init as initWindows } from '@/ui/init.ts';
import { init as initGrow } from '../grow/init.ts';
import { init } from './init.ts';
import { UI_学习机技能 } from './machines.ts';
import { UI_背包_精灵技能提升 } from './upgrade.ts';
import { UI_背包_技能 } from './window.ts';

const [SKILL, BOOSTER, PART, MACHINE] = [103022, 204005, 306002, 302011];
const sent: object[] = [];
let answer: ((fields: object) => void) | null = null;

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'bag');
  for (const start of [initData, initWindows, initGrow, init]) start();
  mockServer((request, reply) => {
    sent.push(request);
    answer = reply;
  });
});
beforeEach(() => {
  closeAllUI(true);
  data().disponse();
  // Emptied in place, because the mock server keeps pushing into this same array. `answer` isn't
  // reset and holds the last reply function until a new request comes.
  sent.length = 0;
});

function choosePet(ConfigId = 101005): Skill {
  const { bagData } = data();
  bagData.updatePetInfom(S2C_Pet.create({ Status: 1, PetInfo: Pet.create({ Guid: '1', ConfigId, Rarity: 3, Level: 5, PetSkill: [Skill.create({ SkillId: SKILL, PP: 10 })] }) }));
  // The upgrade window works on the selected pet, so the pet has to be in the bag and selected
  // before the window opens.
  BagMgr.getInstance().petList = { datas_selectedGroup: bagData.petsData };
  BagMgr.getInstance().setCurrentPetSelectedIndex(0);
  return bagData.petsData[0]!.info.PetSkill[0]!;
}

test("a skill's experience bar restarts at each level and is full at the last", () => {
  const row = { PropertyLvNum: 5, PerPropertyLvExp: 100, PerPropertyLvAddExp: 20 } as SkillConfig;
  // The steps cost 100, 120 and 140. Two levels have used up 220 of the 250, which leaves 30 of
  // the next 140. At level 5 the five steps add up to 700, and the bar stays full.
  expect(getSkillExpBar(row, { CurLevel: 2, TotalExp: 250 })).toEqual({ max: 140, value: 30 });
  expect(getSkillExpBar(row, { CurLevel: 5, TotalExp: 700 })).toEqual({ max: 700, value: 700 });
});

test('after a booster is used, the skill window shows the new number of uses', () => {
  const skill = choosePet();
  data().bagData.InitItems(S2C_ItemList.create({ BagItemList: [Item.create({ Id: BOOSTER, Guid: 'b', Count: 3 })] }));
  showUIWithQueue(UI_背包_精灵技能提升, UIQueueName.背包_精灵培养, skill).ui.btn_add.click();
  const picker = getUI(UI_背包_物体列表弹窗)!;
  picker.list_item.selectedIndex = 0;
  (picker as unknown as { confirm(): void }).confirm();
  passTime(500);
  expect(sent).toEqual([C2S_AddSkillPP.create({ PetGuid: '1', SkillId: SKILL, ItemId: BOOSTER, ItemCount: 1 })]);
  answer!({ SkillPP: 11 } satisfies Partial<S2C_AddSkillPP>);
  passTime(16);
  // `skill` is the record that was in the bag before the request, so its 11 shows that the reply
  // changes this object in place.
  expect([getUI(UI_背包_精灵技能提升)!.ui.txt_point.shownText, skill.PP]).toEqual(['11', 11]);
});

test('using up rare parts needs a confirmation, which can be turned off for a day', () => {
  const skill = choosePet(), { bagData, playerData } = data(), dialog = () => getUI(UI_弹框);
  bagData.InitItems(S2C_ItemList.create({ BagItemList: [Item.create({ Id: PART, Guid: 'p', Count: 9 })] }));
  bagData.getItemsById(PART)[0]!.rarity = Rarity.超越;
  // Uses the same key as `raise`. A silence left in storage would keep the dialog from appearing.
  storage.remove(`skillLvlUp${playerData.id}`);
  const { ui } = showUIWithQueue(UI_背包_精灵技能提升, UIQueueName.背包_精灵培养, skill), tap = () => ui.list_item.children[0]!.click();
  const confirm = (silence: boolean) => {
    tap();
    if (silence) dialog()!.toggle.click();
    dialog()!.btn_confirm.click();
    answer!({ CurLevel: 2, RealPower: 42, TotalExp: 120 });
    passTime(500);
  };
  confirm(false);
  // The first round leaves the toggle alone, so the second tap asks again. The second round sets
  // it, so the third tap sends its request at once.
  confirm(true);
  expect([sent.length, dialog()]).toEqual([2, null]);
  tap();
  expect([sent.length, dialog()]).toEqual([3, null]);
  expect(skill).toMatchObject({ CurLevel: 2, RealPower: 42, TotalExp: 120 });
});

test('a window has room for the hint of an empty list, and keeps its height when the player changes pages', () => {
  const skill = choosePet(), empty = showUIWithQueue(UI_背包_精灵技能提升, UIQueueName.背包_精灵培养, skill).view!;
  passTime(500);
  const sign = empty.children.find((child) => child.text === '同属性学习机的零件可以提升它')!;
  expect(sign.top + sign.height).toBeLessThan(empty.height);
  const { view, ui } = showUIWithQueue(UI_背包_技能, UIQueueName.背包_精灵培养, '1');
  passTime(500);
  const { height } = view!;
  ui.ctrl.page.setPage('特性');
  passTime(500);
  expect(view!.height).toBe(height);
});

test('a pet with nothing to learn sends no request, and the skill list can be limited to owned machines', () => {
  choosePet(1);
  const { ui } = showUIWithQueue(UI_学习机技能, UIQueueName.背包_精灵培养);
  expect([ui.com_skillInfo.visible, ui.ctrl.touchAble.selectedPage]).toEqual([false, 'false']);
  ui.btn_study.click();
  expect(sent).toEqual([]);
  // The window stays open while the default pet replaces the one without skills to learn, so the
  // list must follow the new data.
  choosePet();
  data().bagData.InitItems(S2C_ItemList.create({ BagItemList: [Item.create({ Id: MACHINE, Guid: 'm', Count: 1 })] }));
  passTime(16);
  const all = ui.list_study.numItems;
  ui.btn_toggle.click();
  expect([all > 1, ui.list_study.numItems]).toEqual([true, 1]);
});

test('each delete button beside the skill plate removes the skill or feature next to it', () => {
  choosePet();
  const { info } = data().bagData.petsData[0]!;
  info.UseFeaturesList = [104002, 104009];
  info.PetSkill[0]!.IsUse = 1;
  const { skill, feature0, feature1 } = showUIWithQueue(UI_背包_技能, UIQueueName.背包_精灵培养, '1').ui;
  // The mock server sends no pet update, so `UseFeaturesList` keeps its order and index 1 still
  // means 104009 for the last button.
  for (const place of [skill, feature0, feature1]) {
    (place.getChild('btn_delete') as UIButton).click();
    answer!({});
  }
  expect(sent).toMatchObject([{ SkillId: SKILL, IsAdd: 0 }, { FeaturesId: 104002, IsAdd: 0 }, { FeaturesId: 104009, IsAdd: 0 }]);
});
