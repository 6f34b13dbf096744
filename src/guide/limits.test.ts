/*
 * Checks the limits against real player data, first through `checkIsMeetLimit` and then through a
 * button that refreshes itself.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Pet, Player } from '@proto';
import { LimitType } from '@/config/queries/limits.ts';
import { data } from '@/data/index.ts';
import type { BagPet } from '@/data/bag/items.ts';
import { receive, sampleWorld } from '@/ui/fixture.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { limitBtn } from './limit-btn.ts';
import { checkIsMeetLimit } from './limits.ts';

beforeAll(() => sampleWorld());

test('a single pet must meet both the level and the rarity limit, and the first unmet limit is shown', () => {
  const { petsData } = data().bagData;
  const tip = vi.fn();
  UIMgr.add({ showListTip: tip });
  const asked = [[LimitType.精灵等级, LimitType.精灵稀有度], [25, 2]] as const;
  const pet = (Level: number, rarity: number) => ({ info: Pet.create({ Level }), rarity }) as BagPet;
  // One pet meets only the level and the other only the rarity, so checking each limit against a
  // different pet would wrongly pass.
  petsData.push(pet(30, 1), pet(10, 3));
  expect(checkIsMeetLimit(...asked, true)).toBe(false);
  expect(tip).toHaveBeenCalledExactlyOnceWith('精灵等级不足25级');
  // Exactly level 25 and rarity 2: both bounds are inclusive.
  petsData.push(pet(25, 2));
  expect(checkIsMeetLimit(...asked)).toBe(true);
});

test('the button of a locked feature becomes available as soon as the player has what it needs', () => {
  // The name must be set before `setup_afterAdd`, which finds the table row by it.
  const { playerData } = data(), button = Object.assign(new limitBtn(), { name: 'btn_autogym' });
  playerData.info.Player = Player.create({ VipLevel: 4 });
  button.setup_afterAdd();
  expect(button.grayed).toBe(true);
  // The test never calls `refresh`, so the button must learn of the change through its
  // `StateChange` listener.
  receive(() => (playerData.vip = 5));
  expect(button.grayed).toBe(false);
  button.dispose();
});
