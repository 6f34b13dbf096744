/*
 * Fills a painted place with what `onShow` is given: title, background, strollers and an optional
 * note, whose function runs again at each of the two bag events.
 */
import { GameEventType } from '@/framework/events.ts';
import { BaseUI } from '../windows/base-ui.ts';
import { Win } from '../windows/win.ts';
import { showBars } from './bars.ts';
import { Folk, type Stroll } from './folk.ts';

export class UI_场景 extends Win('通用/通用_场景', BaseUI) {
  private folk: Folk | null = null;
  private note?: () => string;

  override onAwake(): void {
    for (const change of [GameEventType.Bag_item, GameEventType.Bag_petInfoChange]) this.listen(change, this.tell);
  }

  override onShow(title: string, background: string, strolls: readonly Stroll[], note?: () => string): void {
    const { ui } = this;
    ui.title.text = title;
    ui.bg.url = background;
    // The window can be shown again without being destroyed; the earlier figures and their frame
    // loop must go first.
    this.folk?.dispose();
    this.folk = new Folk(ui.folk, strolls);
    showBars(ui.Menu, ui.PlayerInfo);
    this.note = note;
    this.tell();
  }
  private tell(): void {
    if (this.note) this.ui.note.text = this.note();
  }
  override onDestroy(): void {
    this.folk?.dispose();
    this.folk = null;
  }
}
