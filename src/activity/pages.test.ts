import { beforeAll, expect, test, vi } from 'vitest';
import { ActBackType as Act } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { playServer } from '@/net/fixture.ts';
import { parts } from '@/platform/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { showUI, UIMgr } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { init } from './init.ts';
import { UI_每月签到_主界面 } from './month.ts';
import { UI_7天签到_主界面 } from './week.ts';
import { UI_命运之轮_主界面 } from './wheel.ts';

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'activity');
  initShared();
  init();
});
const reward = [{ ItemId: 1, ItemNum: 1 }];

test('a refused spin leaves the button for the next one', () => {
  UIMgr.add({ showErrorCode() {} });
  playServer((_, answer, name) => answer(name === 'C2S_LuckyLottery' ? { Code: -20 } : {}));
  const { btn_start } = showUI(UI_命运之轮_主界面).ui;
  btn_start.click();
  expect(btn_start.touchable).toBe(true);
});

test('a box for three days together opens on the third', () => {
  const days = (signed: number) => Array.from({ length: 30 }, (_, Idx) => ({ Idx, Condition: Idx + 1, Isget: Idx < signed ? 1 : 0, Items: reward }));
  const boxAfter = (signed: number) => {
    playServer((_, answer) => answer({ ActType: Act.Act_Back_Type_每月签到, Param: '2', Items: [...days(signed), { Idx: 30, Condition: 3, Items: reward }] }));
    return parts(showUI(UI_每月签到_主界面, Act.Act_Back_Type_每月签到).ui.list_box.children[0]!).ctrl.state.selectedIndex;
  };
  expect([2, 3].map(boxAfter)).toEqual([0, 1]);
});

test('the next of the first seven days opens at midnight, while its window is open', () => {
  const clock = vi.spyOn(GameTimeMgr.prototype, 'ServerTime', 'get').mockReturnValue(new Date(2026, 5, 10, 23, 59).getTime());
  const at = GameTimeMgr.getInstance().secondTime, taken: number[] = [];
  playServer((request, answer, name) => {
    if (name === 'C2S_BackActCommGetAward') taken.push(request.Idx);
    answer({ ActType: Act.Act_Back_Type_7天签到, Items: [0, 1, 2].map((Idx) => ({ Idx, Condition: Idx + 1, Isget: taken.includes(Idx) ? 1 : 0, Progress: taken.length ? at : 0, Items: reward })) });
  });
  const { list } = showUI(UI_7天签到_主界面).ui, states = () => list.children.map((row) => parts(row, '活动/listitem_7天签到').ctrl.isGet.selectedIndex);
  list.children[0]!.click();
  const evening = states();
  clock.mockReturnValue((at + 120) * 1000);
  ListenerMgr.inst.event(GameEventType.Act_StatusListUpdate);
  expect([evening, states()]).toEqual([[2, 0, 0], [2, 1, 0]]);
});
