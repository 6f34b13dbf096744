import { parts, UIComponent } from '@/platform/ui/index.ts';

/** Two numbers such as "3/5": how many the player has, and how many are needed. */
export class Extension_通用_消耗数字 extends UIComponent {
  private readonly ui = parts(this, '通用/通用_消耗数字');

  SetValue(first: number, second: number): void {
    this.ui.txt_first.text = String(first);
    this.ui.txt_second.text = `/${second}`;
  }
  SetRed(on: boolean): void {
    this.ui.ctrl.red.setSelectedIndex(on ? 1 : 0);
  }
}
