/*
 * Plays one new character through the tower: challenging floors, collecting keys while staying on
 * a floor, and opening treasure boxes. The tests build on each other and must run in this order.
 * The first opens the tower and passes the floors that the second stays on, and the second
 * collects the keys that the third spends.
 */
import { expect, test } from 'vitest';
import {
  C2S_ChallengeSkyTower, C2S_ChangeSkyTowerHangupFloor, C2S_GetFriendSkyTowerBox, C2S_GetSkyTower, C2S_GetSkyTowerBox, C2S_GetSkyTowerHangupReward, C2S_MarkBattle, C2S_OpenSkyTowerBoxPosition, C2S_UseSkyTowerBox,
  S2C_BattleRoundRecord, S2C_ChallengeSkyTower, S2C_ChangeSkyTowerHangupFloor, S2C_GetFriendSkyTowerBox, S2C_GetSkyTower, S2C_GetSkyTowerBox, S2C_GetSkyTowerHangupReward, S2C_MarkBattle,
  S2C_OpenSkyTowerBoxPosition, S2C_UseSkyTowerBox,
} from '@proto';
import { BattleMarkStatus } from '@/data/battle/codes.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { amount, give, pay, getShortageCode } from '../../character/bag.ts';
import { getMailbox } from '../../character/mail.ts';
import { refreshStats } from '../../character/pets.ts';
import { getMainTeam } from '../../character/team.ts';
import { enterNewWorld } from '../../test-world.ts';

const { server, visitor, me } = await enterNewWorld('climber');
const requestTower = () => visitor.request(C2S_GetSkyTower.create(), S2C_GetSkyTower);
const challenge = (Floor: number) => visitor.request(C2S_ChallengeSkyTower.create({ Floor, PetLst: [me.state.pets[0]!.Guid] }), S2C_ChallengeSkyTower);
const stay = (NewFloor: number) => visitor.request(C2S_ChangeSkyTowerHangupFloor.create({ NewFloor }), S2C_ChangeSkyTowerHangupFloor);

test('challenging a tower floor costs a ticket, and winning passes the floor', async () => {
  // The tower is still closed to a new character; the stage set by the command below opens it.
  expect((await requestTower()).Code).toBeLessThan(0);
  server.world.command(me, 'resetStage', 20);
  Object.assign(me.state.pets[0]!, { Level: 100 });
  // Setting `Level` directly leaves the pet's stats as they were, so they are computed again
  // before the fight.
  refreshStats(me.state.pets[0]!);
  const { CurPassFloor, CurBattleFloorEnemyFight } = await requestTower();
  expect([CurPassFloor, CurBattleFloorEnemyFight.length]).toEqual([0, 10]);
  // All tickets are taken away first, so that the total at the end is exact: 0 + 3 given - 1 for
  // the fight = 2. The refused challenge of floor 6 therefore costs nothing.
  pay(me, [[ItemId.爬塔入场券, amount(me, ItemId.爬塔入场券)]]);
  expect((await challenge(1)).Code).toBe(getShortageCode(ItemId.爬塔入场券));
  give(me, [[ItemId.爬塔入场券, 3]]);
  expect((await challenge(6)).Code).toBeLessThan(0);
  // Emptied so that the team found after the challenge can't be one that was saved earlier.
  me.player.BattlePetList = [];
  // Floor 1 was never fought: a challenge may skip ahead a little, though not as far as floor 6,
  // and winning sets the passed floor straight to 2.
  expect((await challenge(2)).Code).toBe(1);
  expect(getMainTeam(me)).toEqual([me.state.pets[0]]);
  // The wait starts before the fight is skipped, because skipping is what brings the final record
  // with the rewards.
  const last = visitor.waitForMessage(S2C_BattleRoundRecord);
  await visitor.request(C2S_MarkBattle.create({ MarkStatus: BattleMarkStatus.跳过战斗 }), S2C_MarkBattle);
  expect((await last).Record!.RewardList.length).toBeGreaterThan(0);
  expect([(await requestTower()).CurPassFloor, amount(me, ItemId.爬塔入场券)]).toEqual([2, 2]);
});

test('a team that stays on a tower floor collects keys until it can carry no more', async () => {
  // Floor 3 is above the highest passed floor, which is 2, so the team can't stay there.
  expect((await stay(3)).Code).toBeLessThan(0);
  expect((await stay(1)).NextDropKeyTime).toBeGreaterThan(server.world.second);
  // Twenty days are sure to cross the start of a week and are far more than the keys need to reach
  // their limit.
  server.world.jump(20 * 86_400);
  // The weekly ranking reward arrives on the first day of the next week.
  expect(getMailbox(me).mails.map(({ Title }) => Title)).toContain('天空之塔奖励');
  const { HangupBoxReward, NextDropKeyTime } = await requestTower();
  // The limit is 5 keys, summed because they may be spread over several entries. A next drop time
  // of 0 means that no further key is on its way.
  expect([HangupBoxReward.reduce((sum, { ItemNum }) => sum + ItemNum, 0), NextDropKeyTime]).toEqual([5, 0]);
  const before = amount(me, ItemId.爬塔秘宝钥匙), got = await visitor.request(C2S_GetSkyTowerHangupReward.create(), S2C_GetSkyTowerHangupReward);
  // Collecting makes room again, so the next key is due 1800 seconds from now, not from the time
  // of the last drop.
  expect(got).toMatchObject({ HangupBoxReward, NextDropKeyTime: server.world.second + 1800 });
  expect(amount(me, ItemId.爬塔秘宝钥匙) - before).toBe(5);
});

test('a treasure box opens once, for keys or crystals, and an opened one is replaced within an hour', async () => {
  const own = () => visitor.request(C2S_GetSkyTowerBox.create(), S2C_GetSkyTowerBox);
  const use = (BoxId: number, UseType: number, FriendId = '') => visitor.request(C2S_UseSkyTowerBox.create({ BoxId, UseType, FriendId }), S2C_UseSkyTowerBox);
  const [first, second] = (await own()).BoxList, keys = amount(me, ItemId.爬塔秘宝钥匙);
  const opened = await use(first!.BoxId, 1);
  // The price in keys equals the box type, 1 to 3, so the 5 keys collected above are enough for
  // whichever type comes up.
  expect([opened.BoxRewardList.length > 0, opened.Box!.IsOpen, keys - amount(me, ItemId.爬塔秘宝钥匙)]).toEqual([true, 1, first!.BoxType]);
  expect((await use(first!.BoxId, 1)).Code).toBeLessThan(0);
  give(me, [[ItemId.水晶, 1000]]);
  expect((await use(second!.BoxId, 2)).Code).toBe(1);
  const { BoxList: [friend] } = await visitor.request(C2S_GetFriendSkyTowerBox.create(), S2C_GetFriendSkyTowerBox), theirs = friend!.BoxList[0]!;
  // Without a `FriendId` the box is looked for among the player's own, so a friend's box is not
  // found there.
  expect((await use(theirs.BoxId, 2)).Code).toBeLessThan(0);
  expect((await use(theirs.BoxId, 2, friend!.FriendId)).Code).toBe(1);
  // A friend's box isn't marked as open itself. Its id is noted in the player's own `opened` list,
  // which hides it from this player from then on.
  expect((await use(theirs.BoxId, 2, friend!.FriendId)).Code).toBe(ErrorCode.Err_Hangup_Box_Empty);
  server.world.jump(3600);
  // The first two boxes were opened and have been replaced by now; the third was never opened.
  expect((await own()).BoxList.map((box) => box.IsOpen)).toEqual([0, 0, 0]);
  await visitor.request(C2S_OpenSkyTowerBoxPosition.create(), S2C_OpenSkyTowerBoxPosition);
  const { BoxList, OpenSelfBoxTimes, OpenFriendBoxTimes } = await own();
  // The bought place is the fourth, after the three free ones. The counters are kept apart from
  // the boxes, so replacing a box doesn't lower them: two own boxes, one with keys and one with
  // crystals, and one of a friend.
  expect([BoxList.length, OpenSelfBoxTimes, OpenFriendBoxTimes]).toEqual([4, 2, 1]);
});
