/*
 * Exercises a player's social life through real requests: name and portrait, gift codes, mails,
 * lent pets, flowers, friend requests and missed chat lines. Where a situation would take long to
 * reach, the tests write to the saved state or call `newDay`, `countHelp` or `speak` directly. One
 * player and one world serve the whole sequence, so items, friends, blocked players and the clock
 * carry over from test to test.
 */
import { expect, test, vi } from 'vitest';
import {
  C2S_ChangeAllApplyFriendStatus, C2S_ChangeFriendStatus, C2S_ChangePlayerIcon, C2S_ChangePlayerName, C2S_DeleteMail, C2S_GetFlower, C2S_GetHelpPetTimesReward, C2S_GetMailItem, C2S_GiftGet, C2S_SendFlower,
  S2C_AllFriendData, S2C_ChangeAllApplyFriendStatus, S2C_ChangeFriendStatus, S2C_ChangePlayerIcon, S2C_ChangePlayerName, S2C_DeleteMail, S2C_GetFlower, S2C_GetHelpPetTimesReward, S2C_GetMailItem, S2C_GiftGet,
  S2C_SendFlower, S2C_SyncChangeFriendStatus, S2C_SyncChatInfo,
} from '@proto';
import { ChatChannel, FriendStatusFlag } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { amount, give } from '../../character/bag.ts';
import { getMailbox, sendMail } from '../../character/mail.ts';
import { speak } from './chat.ts';
import { getFlowerState, newDay, getSocialState } from './friends.ts';
import { countHelp, getHelpRecord } from './help-rewards.ts';
import { getBots } from '../../people/people.ts';
import { getTeamPower } from '../../character/team.ts';
import { enterNewWorld } from '../../test-world.ts';
import { Visitor } from '../../visitor.ts';

const { server, visitor, me, meet } = await enterNewWorld('friendly'), { world } = server;

test('renaming costs a card and needs a valid name, and portraits are available only for species already met', async () => {
  const rename = async (PlayerName: string) => (await visitor.request(C2S_ChangePlayerName.create({ PlayerName }), S2C_ChangePlayerName)).Code;
  expect(await rename('小满')).toBeLessThan(0);
  give(me, [[ItemId.改名卡, 1]]);
  // The awaits in the list run in order with a single card in the bag. The last rename can succeed
  // only if the three refused ones, for a bot's name, seven characters and a forbidden word,
  // haven't used it up. Spaces are removed from the accepted name, even between characters.
  expect([await rename(getBots(world)[0]!.player.Name), await rename('长'.repeat(7)), await rename('客服'), await rename(' 小 满 ')]).toEqual([
    ErrorCode.Err_Name_Repeat, ErrorCode.Err_Name_Max, ErrorCode.Err_Context, ErrorCode.Sucess,
  ]);
  expect([me.player.Name, amount(me, ItemId.改名卡)]).toEqual(['小满', 0]);
  const wear = async (Icon: number) => (await visitor.request(C2S_ChangePlayerIcon.create({ Icon: String(Icon) }), S2C_ChangePlayerIcon)).Code === 1;
  expect([await wear(891007), await wear(891005), me.player.Icon]).toEqual([false, true, '891005']);
});

test('a player can redeem a gift code only once', async () => {
  const redeem = async (GiftCode: string) => (await visitor.request(C2S_GiftGet.create({ GiftCode }), S2C_GiftGet)).ItemList.length;
  const before = amount(me, ItemId.水晶);
  // 'toString' exists on every ordinary object, so a careless lookup in a table of codes would
  // find it. The other two are the same code, because surrounding spaces and case don't matter.
  expect([await redeem('toString'), await redeem(' hello '), await redeem('HELLO')]).toEqual([0, 2, 0]);
  expect(amount(me, ItemId.水晶)).toBe(before + 200);
});

test('claiming the gifts of all mails and then deleting all mails empties the mailbox', async () => {
  // A mail without a gift has to disappear too, although there is nothing to claim from it. The id
  // '0' below addresses all mails.
  sendMail(me, '没有礼物', '');
  await visitor.request(C2S_GetMailItem.create({ MailId: '0' }), S2C_GetMailItem);
  await visitor.request(C2S_DeleteMail.create({ MailId: '0' }), S2C_DeleteMail);
  expect(getMailbox(me).mails).toEqual([]);
});

test('a pet lent to friends earns its owner a reward once a day when a friend fights with it', async () => {
  const claim = async () => (await visitor.request(C2S_GetHelpPetTimesReward.create({ RewardIndex: 0 }), S2C_GetHelpPetTimesReward)).RewardList.length;
  // No pet is lent yet, so this help must not count; the record further down shows one use, not
  // two.
  countHelp(me);
  expect(await claim()).toBe(0);
  getSocialState(me).lent = me.state.pets[0]!.Guid;
  countHelp(me);
  expect(getHelpRecord(me)).toEqual({ FriendUseCount: 1, RewardProgress: 1, CanGetReward: 1 });
  expect([await claim(), await claim()]).toEqual([2, 0]);
  expect(getHelpRecord(me)).toEqual({ FriendUseCount: 1, RewardProgress: 1, CanGetReward: 0 });
});

test('each day bots send new flowers, and the uses of the lent pet are counted from zero', async () => {
  const collect = async () => (await visitor.request(C2S_GetFlower.create({ IsAll: true }), S2C_GetFlower)).FriendList.length;
  // Help isn't counted without a lent pet, so no new use can hide whether the daily reset worked.
  getSocialState(me).lent = '';
  world.jump(86_400);
  world.jump(2);
  const waiting = getFlowerState(me).waiting.length;
  expect(waiting).toBeGreaterThan(0);
  // The second collection finds nothing, and the counter, read after both, has risen by one for
  // each flower and not by more.
  expect([await collect(), await collect(), me.state.numbers[328]]).toEqual([waiting, 0, waiting]);
  expect(getHelpRecord(me).FriendUseCount).toBe(0);
});

test('two players who invite each other become friends once, and flowers wait for players who are offline', async () => {
  // The newcomer is found as the only other player online, so earlier tests must not leave a
  // visitor connected.
  const guest = await Visitor.enter(server, 'late'), late = [...world.online.values()].find((who) => who !== me)!;
  const { Apply, Accept } = FriendStatusFlag;
  // Both players apply before either accepts, so the second acceptance meets a friendship that
  // already exists. It must still succeed without adding a second entry.
  for (const Flag of [Apply, Accept]) {
    for (const [one, { id: PlayerId }] of [[visitor, late], [guest, me]] as const) expect((await one.request(C2S_ChangeFriendStatus.create({ PlayerId, Flag }), S2C_ChangeFriendStatus)).Code).toBe(1);
  }
  expect([me, late].map((who) => getSocialState(who).friends.filter((id) => id === me.id || id === late.id).length)).toEqual([1, 1]);
  guest.close();
  await expect.poll(() => late.link).toBeNull();
  world.jump(86_400);
  await visitor.request(C2S_SendFlower.create({ PlayerId: late.id }), S2C_SendFlower);
  const again = await Visitor.enter(server, 'late');
  expect((await again.request(C2S_GetFlower.create({ PlayerId: me.id }), S2C_GetFlower)).FriendList).toEqual([me.id]);
  again.close();
});

test('a refused friend request can be sent again, and stays pending while the friend list is full', async () => {
  const guest = await Visitor.enter(server, 'newcomer'), other = [...world.online.values()].find((who) => who.player.Name === 'newcomer')!;
  const change = (who: Visitor, { id: PlayerId }: typeof me, Flag: number) => who.request(C2S_ChangeFriendStatus.create({ PlayerId, Flag }), S2C_ChangeFriendStatus);
  const { Apply, Accept, Reject, Delete } = FriendStatusFlag;
  await change(guest, me, Apply);
  // The wait begins before the refusal is sent, so that the message can't arrive unnoticed. The
  // guest's list of applications must be empty for a new one to be possible.
  const refused = guest.waitForMessage(S2C_AllFriendData);
  await change(visitor, other, Reject);
  expect((await refused).FriendAppliedList).toEqual([]);

  // Hearts are stored by player id apart from the friend list, so a value set before the
  // friendship has to show up in the notice about the new friend.
  getSocialState(me).hearts = { [other.id]: 7 };
  const isFound = visitor.waitForMessage(S2C_SyncChangeFriendStatus, ({ FriendBaseInfo: friend }) => friend?.PlayerId === other.id && friend.Friendly === 7);
  await change(guest, me, Apply);
  await change(visitor, other, Accept);
  await isFound;
  const renamed = visitor.waitForMessage(S2C_AllFriendData, ({ FriendList }) => FriendList.some(({ PlayerName }) => PlayerName === '新名字'));
  // The name is changed directly, without a request, so only the periodic update of friend data
  // can bring it to the visitor.
  other.player.Name = '新名字';
  world.jump(5);
  await renamed;

  await change(visitor, other, Delete);
  await change(guest, me, Apply);
  const { friends } = getSocialState(me);
  // Fifty made-up ids fill the list. They go into a new array, so `friends` keeps the real ones to
  // be put back at the end.
  getSocialState(me).friends = Array.from({ length: 50 }, (_, i) => `${i}`);
  expect((await change(visitor, other, Accept)).Code).toBe(ErrorCode.Err_Friends_Full);
  expect((await visitor.request(C2S_ChangeAllApplyFriendStatus.create(), S2C_ChangeAllApplyFriendStatus)).Code).toBe(ErrorCode.Err_Friends_Full);
  expect(getSocialState(me).asked).toContain(other.id);
  // With room for one more friend, the second request stays too.
  getSocialState(me).friends.pop();
  // With 49 friends, the bot takes the last place. The player after it stays in `asked`, and the
  // answer reports a full list although one request was accepted.
  getSocialState(me).asked = [getBots(world).find(({ id }) => !friends.includes(id))!.id, other.id];
  expect((await visitor.request(C2S_ChangeAllApplyFriendStatus.create(), S2C_ChangeAllApplyFriendStatus)).Code).toBe(ErrorCode.Err_Friends_Full);
  expect([getSocialState(me).friends.length, getSocialState(me).asked]).toEqual([50, [other.id]]);
  getSocialState(me).friends = friends;
  guest.close();
});

test('a player much stronger than all friends gets a friend request from one bot of similar strength', () => {
  me.player.BattlePetList = Array.from({ length: 4 }, () => meet(101005, { Level: 70, Star: 7 }));
  // `asked` is a copy, because `newOnes` needs the list as it was before `newDay` added to it.
  const { friends } = getSocialState(me), asked = [...getSocialState(me).asked], newOnes = () => getSocialState(me).asked.filter((id) => !asked.includes(id));
  newDay(me);
  // The second day must not bring another stranger while the first request is still unanswered.
  newDay(me);
  const [stranger, ...more] = newOnes();
  expect([more, getSocialState(me).friends]).toEqual([[], friends]);
  // Similar strength means here that the bot has more than half of the player's power.
  expect(getTeamPower(world.character(stranger!)!) * 2).toBeGreaterThan(getTeamPower(me));
  // The request is withdrawn and its sender blocked, so the next day has to bring one again.
  // `asked` is copied once more, or a request added to it would also be in the list that `newOnes`
  // compares with.
  Object.assign(getSocialState(me), { asked: [...asked], blocked: [...getSocialState(me).blocked, stranger] });
  newDay(me);
  expect(newOnes()).toHaveLength(1);
});

test('chat lines missed during a disconnect arrive on reconnect, except those of blocked players', async () => {
  visitor.close();
  await expect.poll(() => me.link).toBeNull();
  speak(getBots(world)[1]!, ChatChannel.fullService, '有人吗');
  getSocialState(me).blocked.push(getBots(world)[2]!.id);
  speak(getBots(world)[2]!, ChatChannel.fullService, '有人吗');
  const push = vi.spyOn(me, 'push');
  // The hooks are called directly instead of reconnecting. Both bots said the same text while the
  // player was away, so exactly one match means that the blocked bot's line was left out.
  for (const m of world.modules) m.resume?.(me);
  expect(push.mock.calls.filter(([message]) => (message as S2C_SyncChatInfo).Text === '有人吗')).toHaveLength(1);
});
