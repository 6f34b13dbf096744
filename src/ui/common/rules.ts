import type { ExplainConfig } from '@/config/tables/index.ts';
import { parts } from '@/platform/ui/index.ts';
import { BaseWin } from '../base-win.ts';

/** The rules of a feature, behind its help button. */
export class UI_通用_规则说明 extends BaseWin {
  static override readonly key = 'UI_通用_规则说明';
  override resName = 'comm';
  override packageName = '通用';
  override componentName = '通用_规则说明';
  override configRes = ['explain'];

  override onAwake(): void {
    super.onAwake();
    parts(this.view, '通用/通用_规则说明').block.visible = false;
  }
  override onShow(records: readonly ExplainConfig[]): void {
    parts(this.view, '通用/通用_规则说明').desc.title = records.map(({ Text }) => Text.replace(/\r\n|\r|\n/g, '<br>')).join('<br>');
  }
}
