/*
 * Keeps the player's mails: a list from the server replaces them all, while a single new mail goes
 * to the end and fires `Email_update`.
 */
import type { S2C_MailInfo, S2C_MailList } from '@proto';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';

export class EmailData {
  mails: S2C_MailInfo[] | null = null;

  updateData({ MailList }: S2C_MailList): void {
    this.mails = MailList;
  }
  addNewEmail(mail: S2C_MailInfo): void {
    // After a reconnect the last ones may come twice.
    this.mails = [...(this.mails ?? []).filter((m) => m.MailId !== mail.MailId), mail];
    ListenerMgr.inst.event(GameEventType.Email_update);
  }
  /**
   * A mail drops out only when both flags are set.
   */
  getUnreadAndUngetMailList(): S2C_MailInfo[] {
    return (this.mails ?? []).filter((mail) => !mail.IsRead || !mail.IsGet);
  }
}
