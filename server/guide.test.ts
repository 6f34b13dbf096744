/*
 * Completes guides over a visitor's connection and compares the replies with the character's state
 * on the server. Both tests share one newcomer, so the second relies on the guides finished in the
 * first.
 */
import { expect, test } from 'vitest';
import { C2S_CompleteGuide, S2C_CompleteGuide } from '@proto';
import { openNewWorld } from './test-world.ts';

const { server, visitors: [visitor] } = await openNewWorld(['newcomer'], { guide: true });
const me = [...server.world.online.values()][0]!;
const complete = (GuideId: number, Param?: string) => visitor!.request(C2S_CompleteGuide.create({ GuideId, Param }), S2C_CompleteGuide);
const [DOCTOR_GUIDE, STARTER_GUIDE, TOWER_GUIDE, TURTLE, BALL] = [1001001, 1001002, 1001019, 101010, 201001];

test('a guide reported twice pays once, and the first pet is the one that the player has chosen', async () => {
  const balls = () => me.state.items.find(({ Id }) => Id === BALL)!.Count, before = balls();
  expect(me.state.pets).toEqual([]);
  const first = await complete(DOCTOR_GUIDE);
  expect(await complete(DOCTOR_GUIDE)).toEqual(first);
  expect(balls()).toBe(before + first.RewardList[0]!.ItemNum);

  expect((await complete(STARTER_GUIDE, String(TURTLE))).RewardList).toMatchObject([{ ItemId: TURTLE }]);
  // This report names another pet, yet the reply must repeat the first choice and no second pet
  // may be added.
  expect((await complete(STARTER_GUIDE, '101210')).RewardList).toMatchObject([{ ItemId: TURTLE }]);
  expect(me.state.pets.map(({ ConfigId }) => ConfigId)).toEqual([TURTLE]);
  expect(me.player.BattlePetList).toHaveLength(1);
});

test('completing an unknown guide or the guide of a locked feature is refused', async () => {
  for (const guide of [TOWER_GUIDE, -1]) expect((await complete(guide)).Code).toBeLessThan(0);
  // Both ids come from the test above; a refused guide must not join them.
  expect(me.state.lists[361]).toEqual([DOCTOR_GUIDE, STARTER_GUIDE]);
});
