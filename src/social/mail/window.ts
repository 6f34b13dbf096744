import { C2S_DeleteMail, C2S_GetMailItem, C2S_ReadMail, type S2C_MailInfo, S2C_DeleteMail, S2C_GetMailItem } from '@proto';
import { fillSlots } from '@/config/queries/formats.ts';
import { GetPvpScoresectionCfg } from '@/config/queries/modes/modes.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { data } from '@/data/index.ts';
import { ALL_MAILS, EmailData, mailWaits } from '@/data/social/email-data.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { Helper } from '@/framework/helper.ts';
import { ask } from '@/net/ask.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { parts, UIButton } from '@/platform/ui/index.ts';
import { QoViTool } from '@/ui/figures/index.ts';
import { RedPointConst, RedPointSystem, UIMgr, Win } from '@/ui/index.ts';

const LEAGUE_MAIL = 10;
const LEVEL_MAIL = 34;

const titleOf = (mail: S2C_MailInfo) => (mail.MailConfigId ? EmailData.getEmailConfigInfo(mail.MailConfigId).Title : mail.Title);

/** Text of a mail. If the mail has a template, `Context` contains the values for it, joined by "|". */
function textOf({ MailConfigId, Context }: S2C_MailInfo): string {
  if (!MailConfigId) return Context;
  const values = Context.split('|');
  if (MailConfigId === LEAGUE_MAIL) return fillSlots(template(MailConfigId), ...values.map((id) => GetPvpScoresectionCfg(Number(id))?.Section ?? ''));
  if (MailConfigId === LEVEL_MAIL) values[0] = getMainLevel(Number(values[0]))?.MapName ?? '';
  return fillSlots(template(MailConfigId), ...values);
}
const template = (id: number) => EmailData.getEmailConfigInfo(id).Desc;

export class VT_邮箱_邮箱标签 extends UIButton {
  private readonly ui = parts(this, '邮箱/邮箱_VT_邮箱标签');

  init(mail: S2C_MailInfo): void {
    this.title = titleOf(mail);
    this.ui.ctrl.read.turn(mail.IsRead);
    this.ui.ctrl.hasAttachment.turn(mailWaits(mail));
  }
}

/** The mailbox: a list of mails, the chosen one below it. */
export class UI_邮箱_主界面 extends Win('邮箱/邮箱_主界面') {
  override configRes = ['mail'];
  private chosen = 0;
  /** Id of the mail that is shown. Its index `chosen` changes when new mails arrive. */
  private shown = '';

  private get data(): EmailData {
    return data().emailData;
  }
  private get mails(): S2C_MailInfo[] {
    return this.data.mails ?? [];
  }
  private get mail(): S2C_MailInfo | undefined {
    return this.mails[this.chosen];
  }

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.list.setVirtual();
    ui.list.onClickItem(this, () => this.choose(ui.list.selectedIndex));
    ui.oneclick.onClick(this, () => this.claim(ALL_MAILS));
    ui.btn_get.onClick(this, () => this.claim(this.shown));
    ui.deleteAll.onClick(this, () => this.delete(ALL_MAILS));
    ui.btn_delete.onClick(this, () => this.delete(this.shown));
    this.listen(GameEventType.Email_update, this.renew);
    CopyrightMgr.getInstance().uiCopyright(this.view);
    this.refreshTabs();
    this.chooseAgain();
  }

  private refreshTabs(): void {
    const { ui, data, mails } = this;
    mails.sort((a, b) => b.CreateTime - a.CreateTime);
    const at = mails.findIndex(({ MailId }) => MailId === this.shown);
    if (at >= 0) this.chosen = at;
    ui.list.fill(mails, (row, mail) => row.init(mail));
    if (at >= 0) ui.list.selectedIndex = at;
    ui.ctrl.oneClickStyle.turn(data.getOneClickState());
    ui.ctrl.isEmpty.turn(!mails.length);
    RedPointSystem.markDirty(RedPointConst.MAIL);
  }

  /** Called when new mails arrive, or all mails again after a reconnect. The mail that is shown may be gone or claimed then. */
  private renew(): void {
    this.refreshTabs();
    if (this.mail?.MailId === this.shown) this.showMail();
    else this.chooseAgain();
  }
  private chooseAgain(): void {
    if (!this.mails.length) return this.showMail();
    if (this.chosen >= this.mails.length) this.chosen = this.mails.length - 1;
    this.ui.list.selectedIndex = this.chosen;
    this.choose(this.chosen);
  }
  private choose(index: number): void {
    if (index < 0) return;
    this.chosen = index;
    this.showMail();
    const { mail } = this;
    if (!mail || mail.IsRead) return;
    mail.IsRead = 1;
    this.refreshTabs();
    NetMgr.getInstance().Send(C2S_ReadMail.create({ MailId: mail.MailId }));
  }

  private showMail(): void {
    const { ui, mail } = this;
    ui.ctrl.showInfo.turn(!!mail);
    if (!mail) return;
    this.shown = mail.MailId;
    const waits = mailWaits(mail);
    ui.title.text = titleOf(mail);
    ui.label_desc.text = QoViTool.html2str(textOf(mail));
    ui.time.text = Helper.timeToStrMin(mail.CreateTime);
    ui.ctrl.hasAttach.turn(waits);
    ui.ctrl.canGet.turn(waits && this.data.mailGetState(mail.MailId));
    ui.list_attachRewards.fill(waits ? mail.ItemList : [], (cell, item) => cell.Init(item));
  }

  private claim(id: string): void {
    const { data } = this, meant = data.meant(id);
    ask(this, C2S_GetMailItem.create({ MailId: id }), S2C_GetMailItem, ({ ItemList }) => {
      data.getReward(id, meant);
      this.refreshAll();
      UIMgr.getInstance().showRewardItemsPopup(ItemList);
    });
  }
  private delete(id: string): void {
    const { data } = this, meant = data.meant(id);
    ask(this, C2S_DeleteMail.create({ MailId: id }), S2C_DeleteMail, () => {
      data.deleteEmail(id, meant);
      this.refreshAll();
    });
  }
  private refreshAll(): void {
    this.refreshTabs();
    this.chooseAgain();
  }

  override onDestroy(): void {
    super.onDestroy();
    ListenerMgr.inst.event(GameEventType.RedPointUpdate_ShortCut);
  }
}
