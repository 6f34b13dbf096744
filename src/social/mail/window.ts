import { C2S_DeleteMail, C2S_GetMailItem, C2S_ReadMail, type S2C_MailInfo, S2C_DeleteMail, S2C_GetMailItem } from '@proto';
import { fillPlaceholders } from '@/config/queries/formats.ts';
import { GetPvpScoresectionCfg } from '@/config/queries/modes/modes.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { data } from '@/data/index.ts';
import { ALL_MAILS_ID, EmailData, hasUnclaimedItems } from '@/data/social/email-data.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { Helper } from '@/framework/helper.ts';
import { ask } from '@/net/ask.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { parts, UIButton } from '@/platform/ui/index.ts';
import { QoViTool } from '@/ui/figures/index.ts';
import { RedPointConst, RedPointSystem, UIMgr, Win } from '@/ui/index.ts';

const LEAGUE_MAIL_ID = 10;
const LEVEL_MAIL_ID = 34;

const getMailTitle = (mail: S2C_MailInfo) => (mail.MailConfigId ? EmailData.getEmailConfigInfo(mail.MailConfigId).Title : mail.Title);

/** Text of a mail. If the mail has a template, `Context` contains the values for it, joined by "|". */
function getMailText({ MailConfigId, Context }: S2C_MailInfo): string {
  if (!MailConfigId) return Context;
  const values = Context.split('|');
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
  private chosenIndex = 0;
  /** Id of the mail that is shown. Its index `chosenIndex` changes when new mails arrive. */
  private shownId = '';

  private get data(): EmailData {
    return data().emailData;
  }
  private get mails(): S2C_MailInfo[] {
    return this.data.mails ?? [];
  }
  private get selectedMail(): S2C_MailInfo | undefined {
    return this.mails[this.chosenIndex];
  }

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.list.setVirtual();
    ui.list.onClickItem(this, () => this.choose(ui.list.selectedIndex));
    ui.oneclick.onClick(this, () => this.claim(ALL_MAILS_ID));
    ui.btn_get.onClick(this, () => this.claim(this.shownId));
    ui.deleteAll.onClick(this, () => this.delete(ALL_MAILS_ID));
    ui.btn_delete.onClick(this, () => this.delete(this.shownId));
    this.listen(GameEventType.Email_update, this.onMailsUpdate);
    CopyrightMgr.getInstance().uiCopyright(this.view);
    this.refreshList();
    this.restoreSelection();
  }

  private refreshList(): void {
    const { ui, data, mails } = this;
    mails.sort((a, b) => b.CreateTime - a.CreateTime);
    const at = mails.findIndex(({ MailId }) => MailId === this.shownId);
    if (at >= 0) this.chosenIndex = at;
    ui.list.fill(mails, (row, mail) => row.init(mail));
    if (at >= 0) ui.list.selectedIndex = at;
    ui.ctrl.oneClickStyle.setPage(data.getOneClickState());
    ui.ctrl.isEmpty.setPage(!mails.length);
    RedPointSystem.markDirty(RedPointConst.MAIL);
  }

  /** Called when new mails arrive, all mails again after a reconnect, or the player has claimed or deleted some. The mail that is shown may be gone or claimed then. */
  private onMailsUpdate(): void {
    this.refreshList();
    if (this.selectedMail?.MailId === this.shownId) this.showMail();
    else this.restoreSelection();
  }
  private restoreSelection(): void {
    if (!this.mails.length) return this.showMail();
    if (this.chosenIndex >= this.mails.length) this.chosenIndex = this.mails.length - 1;
    this.ui.list.selectedIndex = this.chosenIndex;
    this.choose(this.chosenIndex);
  }
  private choose(index: number): void {
    if (index < 0) return;
    this.chosenIndex = index;
    this.showMail();
    const { selectedMail: mail } = this;
    if (!mail || mail.IsRead) return;
    mail.IsRead = 1;
    this.refreshList();
    NetMgr.getInstance().Send(C2S_ReadMail.create({ MailId: mail.MailId }));
  }

  private showMail(): void {
    const { ui, selectedMail: mail } = this;
    ui.ctrl.showInfo.setPage(!!mail);
    if (!mail) return;
    this.shownId = mail.MailId;
    const hasItems = hasUnclaimedItems(mail);
    ui.title.text = getMailTitle(mail);
    ui.label_desc.text = QoViTool.html2str(getMailText(mail));
    ui.time.text = Helper.timeToStrMin(mail.CreateTime);
    ui.ctrl.hasAttach.setPage(hasItems);
    ui.ctrl.canGet.setPage(hasItems && this.data.mailGetState(mail.MailId));
    ui.list_attachRewards.fill(hasItems ? mail.ItemList : [], (cell, item) => cell.Init(item));
  }

  private claim(id: string): void {
    const { data } = this, mails = data.getAffectedMails(id);
    ask(this, C2S_GetMailItem.create({ MailId: id }), S2C_GetMailItem, ({ ItemList }) => UIMgr.getInstance().showRewardItemsPopup(ItemList), { keep: () => data.getReward(id, mails) });
  }
  private delete(id: string): void {
    const { data } = this, mails = data.getAffectedMails(id);
    ask(this, C2S_DeleteMail.create({ MailId: id }), S2C_DeleteMail, undefined, { keep: () => data.deleteEmail(id, mails) });
  }

  override onDestroy(): void {
    super.onDestroy();
    ListenerMgr.inst.event(GameEventType.RedPointUpdate_ShortCut);
  }
}
