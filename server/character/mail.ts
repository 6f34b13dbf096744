/*
 * Stores mails in the character's saved data and also pushes each new one to the client.
 */
import { S2C_MailInfo } from '@proto';
import type { Stack } from './bag.ts';
import type { Character } from './character.ts';

export const getMailbox = (me: Character) => me.getSaved('mail', (): { mails: S2C_MailInfo[]; greeted: boolean } => ({ mails: [], greeted: false }));

/** Sends a mail to a character, who need not be playing. */
export function sendMail(me: Character, Title: string, Context: string, gift: Stack[] = []): void {
  const mail = S2C_MailInfo.create({ MailId: me.world.newId(), Title, Context, CreateTime: me.world.second, ItemList: gift.map(([ItemId, ItemNum]) => ({ ItemId, ItemNum })) });
  getMailbox(me).mails.push(mail);
  // While the player is offline, this is at most kept for a reconnect, but the mailbox already has
  // the mail.
  me.push(mail);
}
