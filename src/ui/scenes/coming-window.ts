import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { BaseUI } from '../base-ui.ts';
import { Win } from '../win.ts';
import { showBars } from './bars.ts';
import { Folk, type Stroll } from './folk.ts';

export class UI_场景 extends Win('通用/通用_场景', BaseUI) {
  private folk: Folk | null = null;

  override onShow(title: string, background: string, strolls: readonly Stroll[], note?: () => string): void {
    const { ui } = this;
    ui.title.text = title;
    ui.bg.url = background;
    this.folk?.dispose();
    this.folk = new Folk(ui.folk, strolls);
    showBars(ui);
    if (!note) return;
    const tell = () => (ui.note.text = note());
    for (const change of [GameEventType.Bag_item, GameEventType.Bag_petInfoChange]) ListenerMgr.inst.on(change, this, tell);
    tell();
  }
  override onDestroy(): void {
    this.folk?.dispose();
    this.folk = null;
  }
}
