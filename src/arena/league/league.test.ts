/*
 * Clicks the league's refresh button against a mock server until it stops showing a free refresh,
 * then checks how many requests that took.
 */
import { expect, test } from 'vitest';
import { Player, S2C_GetPVPLeague } from '@proto';
import { data } from '@/data/index.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { parts } from '@/platform/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { showUI } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { init } from './init.ts';
import { UI_新竞技场_联赛 } from './window.ts';

test('the button for new league rivals says "free" only while a refresh is free', async () => {
  await sampleWorld('comm', 'item', 'pvp');
  initShared();
  init();
  data().playerData.info.Player = Player.create({ Id: 'me' });
  data().pvpData.pvpLeagueInfo = S2C_GetPVPLeague.create({ Code: 1 });
  let times = 0;
  // Only the refresh request gets a rising count; any other request is answered with an empty
  // object.
  mockServer((_, answer, name) => answer(name === 'C2S_UpdatePVPLeagueEnemyList' ? { UpdateTimes: ++times } : {}));
  const { team_refresh_fight: button } = showUI(UI_新竞技场_联赛).ui, isFree = () => parts(button, '军团对战/竞技_刷新').ctrl.free.selectedIndex;
  // The limit of 9 ends the loop even if the button stays free. The button is free at counts 0 to
  // 4, and the answer 5 stops it.
  for (let i = 0; i < 9 && isFree(); i++) {
    button.click();
    passTime(16);
  }
  expect(times).toBe(5);
});
