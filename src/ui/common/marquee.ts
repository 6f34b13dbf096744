import type { S2C_SyncChatInfo } from '@proto';
import { LayerName } from '@/framework/constants.ts';
import { killTweens, tween } from '@/platform/tween.ts';
import { parts } from '@/platform/ui/index.ts';
import { announcement } from './announcement.ts';
import { Win } from '../win.ts';

const MS_PER_PIXEL = 30;

/** Announcements that run across the screen one after the other, scene changes or not. */
export class UI_通用_跑马灯 extends Win('通用/通用_跑马灯') {
  override layerName = LayerName.Loading;
  override configRes = ['system_message'];
  override defaultSize = false;
  override mDontDestroyAtCloseAll = true;
  /** The running one first. */
  private allMsg: S2C_SyncChatInfo[] = [];

  private get line() {
    return parts(this.ui.paomadeng).paomadeng;
  }

  /** No frame and no zoom. */
  override onAwake(): void {
    this.view!.touchable = false;
  }
  override onShow(message: S2C_SyncChatInfo): void {
    this.allMsg.push(message);
    if (this.allMsg.length === 1) this.run();
  }

  private run(): void {
    const [message] = this.allMsg;
    if (!message) return this.closeWin();
    const text = announcement(message);
    if (text === null) return this.next();
    const { line } = this;
    const width = this.ui.paomadeng.sourceWidth;
    line.text = text;
    line.x = width;
    this.ui.ctrl.show.setSelectedIndex(1);
    const way = width + line.width;
    tween(line, { x: -line.width }, (way * MS_PER_PIXEL) / 1000).ease('linear').onEnd(() => this.next());
  }
  private next(): void {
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
