import { type S2C_MailInfo, S2C_MailList } from '@proto';
import { combineCost } from '@/config/queries/costs.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, toStacks, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { getMailbox, sendMail } from '../../character/mail.ts';
import type { Handlers } from '../../module.ts';

/** `MailId` that stands for all mails. */
const ALL_MAILS = '0';

/** Items of the welcome mail: balls, crystals and a portrait frame. */
const WELCOME: Stack[] = [[201001, 20], [2, 100], [871001, 1]];

export function load(me: Character): void {
  const mine = getMailbox(me);
  if (!mine.greeted) sendMail(me, '欢迎来到佩洛林', '训练师，你好！\n路上带着这些吧，祝你旅途愉快。', WELCOME);
  mine.greeted = true;
  me.push(S2C_MailList.create({ MailList: mine.mails }));
}
/** `C2S_ReadMail` has no response, so clients don't notice if a disconnect has swallowed the request: sends the mails again. */
export const resume = load;

const hasUnclaimedItems = (mail: S2C_MailInfo) => mail.ItemList.length > 0 && !mail.IsGet;

export const handlers: Handlers = {
  C2S_ReadMail(me, { MailId }) {
    for (const mail of getMailbox(me).mails) if (mail.MailId === MailId) mail.IsRead = 1;
  },
  C2S_GetMailItem(me, { MailId }) {
    const meant = getMailbox(me).mails.filter((m) => (MailId === ALL_MAILS ? !m.IsImportant || m.IsRead : m.MailId === MailId)), taken = meant.filter(hasUnclaimedItems);
    if (!taken.length) return ErrorCode.Err_NoComplete;
    // Clients also mark mails without items as read. If the server didn't, these would come back after the player has deleted all.
    for (const mail of meant) mail.IsGet = mail.IsRead = 1;
    return { ItemList: give(me, toStacks(combineCost(taken.flatMap((m) => m.ItemList.map((i) => ({ id: i.ItemId, num: i.ItemNum })))))) };
  },
  C2S_DeleteMail(me, { MailId }) {
    const mine = getMailbox(me);
    mine.mails = mine.mails.filter((m) => (MailId === ALL_MAILS ? !m.IsRead || hasUnclaimedItems(m) : m.MailId !== MailId || hasUnclaimedItems(m)));
  },
};
