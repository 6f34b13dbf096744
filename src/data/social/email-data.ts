import type { S2C_MailInfo, S2C_MailList } from '@proto';
import { getItemTypeById, getRewardsGrid } from '@/config/queries/items.ts';
import { GetMailTable, type MailConfig } from '@/config/tables/index.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { gameData } from '../root.ts';
import { put } from '../put.ts';

/** Mail id that stands for all mails. */
export const ALL_MAILS_ID = '0';
export const MailOneClickState = { ClaimAll: 0, DeleteRead: 1, None: 2 } as const;

export const hasUnclaimedItems = (mail: S2C_MailInfo): boolean => mail.ItemList.length > 0 && !mail.IsGet;
const isFinished = (mail: S2C_MailInfo) => !!mail.IsRead && !hasUnclaimedItems(mail);
/** Whether "claim all" includes the mail. An important one must have been read first. */
const isInClaimAll = (mail: S2C_MailInfo) => !mail.IsImportant || !!mail.IsRead;

export class EmailData {
  mails: S2C_MailInfo[] | null = null;

  updateData({ MailList }: S2C_MailList): void {
    this.mails = MailList;
    // The mailbox may be open when a reconnect brings the mails again.
    ListenerMgr.inst.event(GameEventType.Email_update);
  }
  addNewEmail(mail: S2C_MailInfo): void {
    this.mails = put(this.mails, mail, ({ MailId }) => MailId);
    ListenerMgr.inst.event(GameEventType.Email_update);
  }
  /** Mails that are unread or hold unclaimed items. */
  getUnreadAndUngetMailList(): S2C_MailInfo[] {
    return (this.mails ?? []).filter((mail) => !mail.IsRead || hasUnclaimedItems(mail));
  }

  /** The mails that a request for `id` covers. Call this when the request is sent: mails that arrive before its answer aren't covered. */
  getAffectedMails(id: string): S2C_MailInfo[] {
    return (this.mails ?? []).filter((mail) => id === ALL_MAILS_ID || mail.MailId === id);
  }
  /** Marks mails as read and their items as claimed. */
  getReward(id: string, mails = this.getAffectedMails(id)): void {
    for (const mail of mails) if (id !== ALL_MAILS_ID || isInClaimAll(mail)) mail.IsRead = mail.IsGet = 1;
    ListenerMgr.inst.event(GameEventType.Email_update);
  }
  deleteEmail(id: string, mails = this.getAffectedMails(id)): void {
    this.mails = (this.mails ?? []).filter((mail) => !mails.includes(mail) || (id === ALL_MAILS_ID && !isFinished(mail)));
    ListenerMgr.inst.event(GameEventType.Email_update);
  }

  getOneClickState(): number {
    const claimable = (this.mails ?? []).filter((mail) => hasUnclaimedItems(mail) && isInClaimAll(mail));
    if (claimable.length && fitsInBag(claimable)) return MailOneClickState.ClaimAll;
    return this.mails?.some(isFinished) ? MailOneClickState.DeleteRead : MailOneClickState.None;
  }
  /** Whether the bag has room for a mail's items. */
  mailGetState(id: string): boolean {
    return fitsInBag(this.getAffectedMails(id));
  }

  static getEmailConfigInfo(id: number): MailConfig {
    const row = GetMailTable().Get(id);
    const text = `未配置该id${id}`;
    return row ?? { ...GetMailTable().Get(1)!, Title: text, Desc: text };
  }
}

/** Whether the bag has room for everything that these mails bring. */
function fitsInBag(mails: readonly S2C_MailInfo[]): boolean {
  const cells = new Map<number, number>();
  for (const { ItemId, ItemNum } of mails.flatMap((mail) => mail.ItemList)) {
    const kind = getItemTypeById(ItemId);
    if (kind === undefined) console.log('没获取到该道具的背包类型', ItemId);
    else cells.set(kind, (cells.get(kind) ?? 0) + getRewardsGrid(ItemId, ItemNum));
  }
  return [...cells].every(([kind, count]) => kind === ItemClassify.NOTINBAG || count <= gameData().bagData.getEmptyGridNum(kind));
}
