/*
 * Tests the mail data on its own, then the mailbox window together with a mocked server. The setup
 * registers the windows and the mail red point once for both tests. The second test is one long
 * story: each step builds on the mails and the selection that the step before has left, so its
 * steps can't be reordered.
 */
import { beforeAll, expect, test } from 'vitest';
import { RewardItem, S2C_MailInfo, S2C_MailList } from '@proto';
import { EmailData, MailOneClickState } from '@/data/social/email-data.ts';
import { data } from '@/data/index.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { parts } from '@/platform/ui/index.ts';
import { receive, sampleWorld } from '@/ui/fixture.ts';
import { closeUI, getUI, RedPointConst, RedPointSystem, showUI } from '@/ui/index.ts';
import { init as initWindows } from '@/ui/init.ts';
import { init } from './init.ts';
import { UI_邮箱_主界面 } from './window.ts';

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'email');
  initWindows();
  init();
});

const gift = [RewardItem.create({ ItemId: 201001, ItemNum: 1 })];
const mail = (id: string, fields: Partial<S2C_MailInfo>) => S2C_MailInfo.create({ MailId: id, Title: id, ...fields });

test('claiming all leaves an unread important mail; deleting all keeps what is unread or unclaimed', () => {
  // This local name hides the imported `data` function, so the test works on its own EmailData and
  // leaves the shared one alone.
  const data = new EmailData();
  data.mails = [mail('1', { ItemList: gift }), mail('2', { ItemList: gift, IsImportant: true }), mail('3', {}), mail('4', { IsRead: 1 })];
  // Mails 1, 2 and 3 count; mail 4 is read and has no items.
  expect(data.getUnreadAndUngetMailList()).toHaveLength(3);
  data.deleteEmail(['4']);
  data.getReward(data.getAffectedIds('0', 'claim'));
  // Mail 2 is important and stays untouched, while mail 3 is marked as well although it has no
  // items.
  expect(data.mails.map((m) => [m.IsRead, m.IsGet])).toEqual([[1, 1], [0, 0], [1, 1]]);
  expect(data.getOneClickState()).toBe(MailOneClickState.DeleteRead);
  data.deleteEmail(data.getAffectedIds('0', 'delete'));
  expect(data.mails.map((m) => m.MailId)).toEqual(['2']);
});

test('the newest mail opens first and counts as read; templates show their values', () => {
  data().emailData.mails = [mail('old', { CreateTime: 1 }), mail('new', { CreateTime: 2, MailConfigId: 3, Context: '7' })];
  showUI(UI_邮箱_主界面);
  const ui = parts(getUI(UI_邮箱_主界面)!.view, '邮箱/邮箱_主界面');
  // The mail's Context of 7 is put into the text of its template, and the title comes from the
  // template instead of the mail.
  expect([ui.title.text, ui.label_desc.shownText]).toEqual(['排行榜奖励', '恭喜你在本周排行榜中获得第7名！']);
  // The newest mail is at index 0, so index 1 is 'old'.
  ui.list.children[1]!.click();
  expect(ui.title.text).toBe('old');
  expect(data().emailData.mails!.every((m) => m.IsRead)).toBe(true);

  // A new mail moves the list, but the chosen mail stays chosen.
  receive(() => data().emailData.addNewEmail(mail('newest', { CreateTime: 3 })));
  // By time the order is now newest, new, old, which moves the chosen mail from index 1 to 2.
  expect([ui.list.selectedIndex, ui.title.text]).toEqual([2, 'old']);
  const asked: unknown[] = [];
  // Records the request and gives no answer, so the mail isn't deleted and the next step can go on
  // with it.
  mockServer((request) => void asked.push(request));
  ui.btn_delete.click();
  expect(asked).toMatchObject([{ MailId: 'old' }]);

  // After a reconnect the server sends all mails again. The bag has just enough room for the item of this one.
  data().playerData.s2c_variable.set(PlayerVariableId.背包格数 + ItemClassify.PROP, 1);
  const reconnect = () => receive(() => data().emailData.updateData(S2C_MailList.create({ MailList: [mail('old', { IsRead: 1, ItemList: gift })] })));
  reconnect();
  expect([ui.list.numItems, ui.title.text, ui.list_attachRewards.numItems, ui.ctrl.canGet.selectedPage]).toEqual([1, 'old', 1, 'true']);

  // Before the response, a duel may close the mailbox, and the server may send all mails again.
  mockServer((_, answer) => {
    closeUI(UI_邮箱_主界面);
    passTime(50);
    reconnect();
    // The answer comes last, when the window is gone and the mail objects have been replaced. The
    // claim must therefore mark the mail that is in the data now, not the one that was tapped.
    answer();
  });
  ui.btn_get.click();
  expect([data().emailData.mails![0]!.IsGet, RedPointSystem.isRed(RedPointConst.MAIL)]).toEqual([1, false]);
});
