import { C2S_ReadMail, type S2C_MailInfo, type S2C_MailList } from '@proto';
import { getItemTypeById, getRewardsGrid } from '@/config/queries/items.ts';
import { GetMailTable, type MailConfig } from '@/config/tables/index.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { NetMgr } from '@/net/net-mgr.ts';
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
  }
  addNewEmail(mail: S2C_MailInfo): void {
    this.mails = put(this.mails, mail, ({ MailId }) => MailId);
  }
  /** Mails that are unread or hold unclaimed items. */
  getUnreadAndUngetMailList(): S2C_MailInfo[] {
    return (this.mails ?? []).filter((mail) => !mail.IsRead || hasUnclaimedItems(mail));
  }

  /** Marks a mail as read. Doesn't wait for a response, because there is none. */
  read(mail: S2C_MailInfo): void {
    if (mail.IsRead) return;
    mail.IsRead = 1;
    ListenerMgr.inst.event(ListenerType.StateChange);
    NetMgr.getInstance().Send(C2S_ReadMail.create({ MailId: mail.MailId }));
  }
  /**
   * The ids of the mails that a request for `id` claims or deletes. Call this when the request is sent: mails that arrive before its answer aren't
   * covered.
   */
  getAffectedIds(id: string, action: 'claim' | 'delete'): string[] {
    const isAffected = action === 'claim' ? isInClaimAll : isFinished;
    return id === ALL_MAILS_ID ? (this.mails ?? []).filter(isAffected).map(({ MailId }) => MailId) : [id];
  }
  /** Marks mails as read and their items as claimed. */
  getReward(ids: readonly string[]): void {
    for (const mail of this.mails ?? []) if (ids.includes(mail.MailId)) mail.IsRead = mail.IsGet = 1;
  }
  deleteEmail(ids: readonly string[]): void {
    this.mails = (this.mails ?? []).filter(({ MailId }) => !ids.includes(MailId));
  }

  getOneClickState(): number {
    const claimable = (this.mails ?? []).filter((mail) => hasUnclaimedItems(mail) && isInClaimAll(mail));
    if (claimable.length && fitsInBag(claimable)) return MailOneClickState.ClaimAll;
    return this.mails?.some(isFinished) ? MailOneClickState.DeleteRead : MailOneClickState.None;
  }
  /** Whether the bag has room for a mail's items. */
  mailGetState(id: string): boolean {
    return fitsInBag((this.mails ?? []).filter(({ MailId }) => MailId === id));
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
