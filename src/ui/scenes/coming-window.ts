import { parts } from '@/platform/ui/index.ts';
import { BaseUI } from '../base-ui.ts';
import { showBars } from './bars.ts';

export class UI_场景 extends BaseUI {
  static override readonly key = 'UI_场景';
  override resName = 'comm';
  override packageName = '通用';
  override componentName = '通用_场景';

  override onShow(title: string, background: string): void {
    const ui = parts(this.view, '通用/通用_场景');
    ui.title.text = title;
    ui.bg.url = background;
    showBars(ui);
  }
}
