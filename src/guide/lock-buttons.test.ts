/*
 * Checks that `init` binds the limit buttons again on a scene change, using a table that is empty
 * at first.
 */
import { expect, test, vi } from 'vitest';
import { GetBtnlimitTable } from '@/config/tables/index.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { UIPackage } from '@/platform/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { init } from './init.ts';
import { limitBtn } from './limit-btn.ts';

test('after a return to the login, buttons that only the new table names are locked too', async () => {
  await sampleWorld('comm');
  // With no rows, `init` finds no button to bind.
  const rows = vi.spyOn(GetBtnlimitTable(), 'all').mockReturnValue([]), create = () => UIPackage.createObject('通用', 'btn_通用_页卡');
  init();
  expect(create()).not.toBeInstanceOf(limitBtn);
  // The real rows must be back before the event, whose listener reads the table at once.
  rows.mockRestore();
  ListenerMgr.inst.event(ListenerType.SceneChange);
  expect(create()).toBeInstanceOf(limitBtn);
});
