import { GetOpeningTable } from '@/config/tables/index.ts';
import { LayerName } from '@/framework/constants.ts';
import { current } from '@/framework/host/bridge.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { systemTimer } from '@/platform/timer.ts';
import { BaseUI, closeUIInstance, Win } from '@/ui/index.ts';

const MS_PER_LETTER = 80;
/** Row id after the last row of the speech. */
const END_ROW_ID = 2;

/** The speech that welcomes a new player, written letter by letter. */
export class 开场白 extends Win('登陆/开场白', BaseUI) {
  override layerName = LayerName.PopUp;
  /** Called once when the speech is over or skipped. */
  private callback: (() => void) | null = null;
  /** `index1`: id of the current row, from 1. `index0`: current line of that row. At the beginning of row 1 the pet comes out of its ball. */
  private index1 = 0;
  private index0 = -1;
  /** Number of letters of the current line that are shown. `Infinity` shows the whole line. */
  private dialog_len = 0;
  private isPrintEnd = true;

  private get lines(): readonly string[] {
    return GetOpeningTable().Get(this.index1)?.Lines ?? [];
  }

  override onAwake(): void {
    const { ui } = this;
    ui.jumptext.icon = UrlConst.FONT_JUMP_PASS;
    ui.jumptext.onClick(this, this.OnBreak);
    ui.talk.onClick(this, this.OnTalkNext);
    ui.bg.onClick(this, this.OnTalkNext);
    current.bridge.sdkSendEvent('gameStep', 'boshi_newAccount');
    systemTimer.once(500, this, () => (ui.ctrl.showBoss.selectedPage = 'true'));
    systemTimer.once(750, this, this.begin);
  }
  override onShow(background: string, done: () => void): void {
    this.ui.bg.url = background;
    this.callback = done;
  }
  private begin(): void {
    this.ui.ctrl.showTalk.selectedPage = 'true';
    this.OnTalkNext();
  }

  OnTalkNext(): void {
    if (this.ui.ctrl.showTalk.selectedPage === 'false') return;
    if (!this.isPrintEnd) {
      this.dialog_len = Infinity;
      return this.printDialog();
    }
    if (++this.index0 >= this.lines.length) {
      this.index0 = 0;
      if (++this.index1 >= END_ROW_ID || !this.lines.length) return this.OnBreak();
      if (this.index1 === 1) this.showPet();
    }
    this.dialog_len = 0;
    this.isPrintEnd = false;
    this.ui.talk.title = '';
    systemTimer.loop(MS_PER_LETTER, this, this.printDialog);
  }
  private showPet(): void {
    const { ball, trans } = this.ui;
    ball.visible = true;
    ball.setPlaySettings(0, -1, 1, 0, () => (ball.visible = false));
    ball.playing = true;
    trans.showPet.play();
  }

  printDialog(): void {
    const line = this.lines[this.index0] ?? '';
    this.isPrintEnd = ++this.dialog_len > line.length;
    this.ui.talk.title = line.slice(0, this.dialog_len);
    if (this.isPrintEnd) systemTimer.clear(this, this.printDialog);
  }

  /** Ends the speech, because the player has skipped it or read all of it. */
  OnBreak(): void {
    this.ui.ctrl.showTalk.selectedPage = 'false';
    const { callback } = this;
    this.callback = null;
    callback?.();
    closeUIInstance(this);
  }
}
