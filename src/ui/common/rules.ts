import type { ExplainConfig } from '@/config/tables/index.ts';
import { Win } from '../windows/win.ts';

/** Shows the rules of a feature. Opened by the help button in the feature's window. */
export class UI_通用_规则说明 extends Win('通用/通用_规则说明') {
  override configRes = ['explain'];

  override onAwake(): void {
    super.onAwake();
    this.ui.block.visible = false;
  }
  override onShow(records: readonly ExplainConfig[]): void {
    this.ui.desc.title = records.map(({ Text }) => Text.replace(/\r\n|\r|\n/g, '<br>')).join('<br>');
  }
}
