/*
 * Draws the mailbox and sends the requests to claim or delete one mail or all of them. `onShow`
 * hands `draw` to `follow`, and `draw` looks the chosen mail up by its id in a newly sorted list.
 * If the id isn't found there, `draw` hands over to `choose`, which takes a neighbour and calls
 * `draw` again. Claiming and deleting leave the window's own fields alone: they change `emailData`
 * through `keep`.
 */
import { C2S_DeleteMail, C2S_GetMailItem, type S2C_MailInfo, S2C_DeleteMail, S2C_GetMailItem } from '@proto';
import { fillPlaceholders } from '@/config/queries/formats.ts';
import { GetPvpScoresectionCfg } from '@/config/queries/modes/modes.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { data } from '@/data/index.ts';
import { ALL_MAILS_ID, EmailData, hasUnclaimedItems } from '@/data/social/email-data.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { Helper } from '@/framework/helper.ts';
import { ask } from '@/net/ask.ts';
import { parts, UIButton } from '@/platform/ui/index.ts';
import { QoViTool } from '@/ui/figures/index.ts';
import { UIMgr, Win } from '@/ui/index.ts';

/**
 * The values of this template are ids of score sections, so `getMailText` replaces them with the
 * rows' `Section`.
 */
const LEAGUE_MAIL_ID = 10;
/**
 * Only the first value of this template is an id, that of a main level. The others go into the
 * text as they are.
 */
const LEVEL_MAIL_ID = 34;

const getMailTitle = (mail: S2C_MailInfo) => (mail.MailConfigId ? EmailData.getEmailConfigInfo(mail.MailConfigId).Title : mail.Title);

/** Text of a mail. If the mail has a template, `Context` contains the values for it, joined by "|". */
function getMailText({ MailConfigId, Context }: S2C_MailInfo): string {
  // Without a template the context is the text itself, so a "|" in it stays.
  if (!MailConfigId) return Context;
  const values = Context.split('|');
  // With the context "3|5", sections 3 and 5 are looked up. An unknown id becomes an empty string
  // instead of being dropped, so that the later values keep their places.
  if (MailConfigId === LEAGUE_MAIL_ID) return fillPlaceholders(getTemplate(MailConfigId), ...values.map((id) => GetPvpScoresectionCfg(Number(id))?.Section ?? ''));
  if (MailConfigId === LEVEL_MAIL_ID) values[0] = getMainLevel(Number(values[0]))?.MapName ?? '';
  return fillPlaceholders(getTemplate(MailConfigId), ...values);
}
const getTemplate = (id: number) => EmailData.getEmailConfigInfo(id).Desc;

export class VT_邮箱_邮箱标签 extends UIButton {
  private readonly ui = parts(this, '邮箱/邮箱_VT_邮箱标签');

  init(mail: S2C_MailInfo): void {
    this.title = getMailTitle(mail);
    this.ui.ctrl.read.setPage(mail.IsRead);
    this.ui.ctrl.hasAttachment.setPage(hasUnclaimedItems(mail));
  }
}

/** The mailbox: a list of mails, the chosen one below it. */
export class UI_邮箱_主界面 extends Win('邮箱/邮箱_主界面') {
  override configRes = ['mail'];
  /**
   * An id and not an index, because a new mail at the top moves the others down.
   */
  private shownId = '';
  /** Index that the shown mail had when it was last drawn. If the mail is gone, the next one takes its place. */
  private shownIndex = 0;

  private get data(): EmailData {
    return data().emailData;
  }
  /** The newest first. */
  private get mails(): S2C_MailInfo[] {
    // `toSorted` copies, so the stored order stays as it is. Each access sorts again, which is why
    // `draw` takes the list once and uses it throughout.
    return (this.data.mails ?? []).toSorted((a, b) => b.CreateTime - a.CreateTime);
  }

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.list.setVirtual();
    ui.list.onClickItem(this, () => this.choose(this.mails[ui.list.selectedIndex]));
    ui.oneclick.onClick(this, () => this.claim(ALL_MAILS_ID));
    ui.btn_get.onClick(this, () => this.claim(this.shownId));
    ui.deleteAll.onClick(this, () => this.delete(ALL_MAILS_ID));
    ui.btn_delete.onClick(this, () => this.delete(this.shownId));
    CopyrightMgr.getInstance().uiCopyright(this.view);
  }
  override onShow(): void {
    this.follow(this.draw);
  }
  private choose(mail: S2C_MailInfo | undefined): void {
    if (!mail) return;
    // Must be set before `draw`, which would otherwise miss the mail again and call `choose`
    // without end.
    this.shownId = mail.MailId;
    this.data.read(mail);
    this.draw();
  }

  private draw(): void {
    const { ui, data, mails } = this, at = mails.findIndex(({ MailId }) => MailId === this.shownId);
    // If the last of five mails (index 4) is deleted, four remain and index 3 is chosen. If index
    // 2 is deleted, the next older mail has moved to index 2 and is chosen.
    if (at < 0 && mails.length) return this.choose(mails[Math.min(this.shownIndex, mails.length - 1)]);
    this.shownIndex = Math.max(0, at);
    ui.list.fill(mails, (row, mail) => row.init(mail));
    ui.list.selectedIndex = at;
    ui.ctrl.oneClickStyle.setPage(data.getOneClickState());
    ui.ctrl.isEmpty.setPage(!mails.length);
    // In an empty mailbox `at` is -1, so this passes undefined and the details are hidden.
    this.showMail(mails[at]);
  }
  private showMail(mail: S2C_MailInfo | undefined): void {
    const { ui } = this;
    ui.ctrl.showInfo.setPage(!!mail);
    if (!mail) return;
    const hasItems = hasUnclaimedItems(mail);
    ui.title.text = getMailTitle(mail);
    ui.label_desc.text = QoViTool.html2str(getMailText(mail));
    ui.time.text = Helper.timeToStrMin(mail.CreateTime);
    ui.ctrl.hasAttach.setPage(hasItems);
    ui.ctrl.canGet.setPage(hasItems && this.data.mailGetState(mail.MailId));
    // Filled even if there is nothing to claim, so that the rewards of the mail shown before don't
    // remain.
    ui.list_attachRewards.fill(hasItems ? mail.ItemList : [], (cell, item) => cell.Init(item));
  }

  private claim(id: string): void {
    // The ids are worked out before the request, so a mail that arrives before the response isn't
    // counted as claimed.
    const { data } = this, ids = data.getAffectedIds(id, 'claim');
    ask(this, C2S_GetMailItem.create({ MailId: id }), S2C_GetMailItem, ({ ItemList }) => UIMgr.getInstance().showRewardItemsPopup(ItemList), { keep: () => data.getReward(ids) });
  }
  private delete(id: string): void {
    // Taken before the request for the same reason as in `claim`.
    const { data } = this, ids = data.getAffectedIds(id, 'delete');
    ask(this, C2S_DeleteMail.create({ MailId: id }), S2C_DeleteMail, undefined, { keep: () => data.deleteEmail(ids) });
  }
}
