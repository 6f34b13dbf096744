import type { S2C_SyncChatInfo } from '@proto';
import { LayerName } from '@/framework/constants.ts';
import { systemTimer } from '@/platform/timer.ts';
import { killTweens, tween } from '@/platform/tween.ts';
import { parts } from '@/platform/ui/index.ts';
import { BaseWin } from '../windows/base-win.ts';
import { uiList } from '../windows/window-files.ts';
import { formatAnnouncement } from './announcement.ts';
import { Win } from '../windows/win.ts';

const MS_PER_PIXEL = 30;
/** While a pop-up is open, the line moves down by this many pixels, to the screen's lower edge. There it doesn't cover the pop-up's buttons. */
const POPUP_OFFSET_Y = 108;

/** Runs announcements across the screen one after the other. Scene changes don't interrupt it. */
export class UI_通用_跑马灯 extends Win('通用/通用_跑马灯') {
  override layerName = LayerName.Loading;
  override configRes = ['system_message'];
  override defaultSize = false;
  override mDontDestroyAtCloseAll = true;
  /** The message that is running, followed by the queued messages. */
  private allMsg: S2C_SyncChatInfo[] = [];

  private get line() {
    return parts(this.ui.paomadeng).paomadeng;
  }

  /** Doesn't call `super.onAwake`: this window has no frame and no opening animation. */
  override onAwake(): void {
    this.view!.touchable = false;
    systemTimer.frameLoop(1, this, this.avoidPopup);
    this.avoidPopup();
  }
  private avoidPopup(): void {
    const covered = uiList.some((window) => window instanceof BaseWin && window.defaultSize && window.view?.isShown);
    this.view!.y = covered ? POPUP_OFFSET_Y : 0;
  }
  override onShow(message: S2C_SyncChatInfo): void {
    this.allMsg.push(message);
    if (this.allMsg.length === 1) this.run();
  }

  private run(): void {
    const [message] = this.allMsg;
    if (!message) return this.closeWin();
    const text = formatAnnouncement(message);
    if (text === null) return this.showNext();
    const { line } = this;
    const width = this.ui.paomadeng.sourceWidth;
    line.text = text;
    line.x = width;
    this.ui.ctrl.show.setSelectedIndex(1);
    const distance = width + line.width;
    tween(line, { x: -line.width }, (distance * MS_PER_PIXEL) / 1000).ease('linear').onEnd(() => this.showNext());
  }
  private showNext(): void {
    this.ui.ctrl.show.setSelectedIndex(0);
    this.allMsg.shift();
    this.run();
  }

  override onDestroy(): void {
    killTweens(this.line);
    this.allMsg = [];
    super.onDestroy();
  }
}
