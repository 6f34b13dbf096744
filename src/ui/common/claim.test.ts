/*
 * Fills one list twice with rows in different claim states and checks which claim button is marked
 * as the first.
 */
import { expect, test } from 'vitest';
import { passTime } from '@/platform/stage/frame.ts';
import { parts, UIList, uiRoot } from '@/platform/ui/index.ts';
import { sampleWorld } from '../fixture.ts';
import { init } from '../init.ts';
import type { ClaimState, VT_通用_领取行 } from './claim.ts';

test('only the first reward that can be claimed has a golden button, and once claimed, the next one', async () => {
  await sampleWorld('comm', 'item');
  init();
  const list = uiRoot.addChild(new UIList<VT_通用_领取行>());
  list.defaultItem = 'ui://通用/listitem_通用_领取';
  list.setSize(544, 2000);
  const looks = (...states: ClaimState[]) => {
    list.fill(states, (row, state) => row.show({ title: '', rewards: [], state }));
    // The buttons schedule the marking with `callLater`, so their pages are settled only after
    // some time has passed.
    passTime(50);
    return list.children.map((row) => {
      const { btn_get } = parts(parts(row, '通用/listitem_通用_领取').claim, '通用/通用_领取');
      // A hidden button counts as an empty string, whatever page it has kept.
      return btn_get.isShown ? btn_get.getController('turn')!.selectedPage : '';
    });
  };
  expect(looks('go', 'get', 'get', 'get')).toEqual(['', 'first', 'later', 'later']);
  // With the second row claimed, the mark moves on to the third.
  expect(looks('go', 'done', 'get', 'get')).toEqual(['', '', 'first', 'later']);
});
