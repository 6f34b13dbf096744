import { C2S_BindTel, S2C_BindTel } from '@proto';
import { data } from '@/data/index.ts';
import { ActBackType } from '@/data/enums.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ask } from '@/net/ask.ts';
import { countDown } from '@/ui/countdown.ts';
import { UIMgr, Win } from '@/ui/index.ts';

const ACTIVITY_TYPE = ActBackType.Act_Back_Type_绑定手机;
const PHONE_DIGITS = 11;
const RESEND_SECONDS = 60;

/** Binds a phone number to the account, once, for a reward. */
export class UI_绑定手机 extends Win('通用/通用_绑定到手机') {
  override onAwake(): void {
    super.onAwake();
    this.OffClickBlockEvent();
    const { ui } = this;
    ui.frame.title = '绑定手机';
    ui.ctrl.tip.selectedIndex = 1;
    ui.btn_yanzhengma.onClick(this, () => this.SendMessageCode('getCode'));
    ui.btn_yes.onClick(this, () => this.SendMessageCode('bind'));
  }
  override onShow(): void {
    data().activity.getActDetailByType(ACTIVITY_TYPE, ({ Param, Items: [gift] }) => {
      if (this.view && !Param && gift) this.ui.costs.fill(gift.Items, (cell, reward) => cell.Init(reward));
    });
  }

  /** Requests a code by text message (`getCode`), or sends the typed code to bind the number (`bind`). */
  SendMessageCode(what: string): void {
    const { ui } = this, Tel = ui.txt_phone.text, isCodeRequest = what === 'getCode';
    if (Tel.length !== PHONE_DIGITS) return UIMgr.getInstance().showListTip('输入正确手机号码');
    if (isCodeRequest) this.startCountdown();
    else if (!ui.txt_yanzhengma.text) return UIMgr.getInstance().showListTip('请先获取验证码');
    const request = C2S_BindTel.create(isCodeRequest ? { Tel } : { Tel, VerifyCode: ui.txt_yanzhengma.text });
    ask(this, request, S2C_BindTel, ({ Code }) => {
      UIMgr.getInstance().showErrorCode(Code);
      if (!isCodeRequest) this.closeWin();
    }, { keep() {
      const activity = data().activity.getDetail(ACTIVITY_TYPE);
      if (activity && !isCodeRequest) activity.Param = Tel;
    } });
  }

  /** Disables the button for a code. The countdown runs to its end even if the server refuses the request. */
  private startCountdown(): void {
    const button = this.ui.btn_yanzhengma;
    countDown(this, GameTimeMgr.getInstance().secondTime + RESEND_SECONDS, (left) => {
      button.enabled = !left;
      button.title = left ? String(left) : '发送验证码';
    });
  }
}
