import { Win } from '@/ui/index.ts';
import { silenceToday } from '@/ui/once-a-day.ts';

/** Warning that the player can silence for a day. `key`: storage key that remembers this. */
export class UI_通用_每日警告 extends Win('通用/通用_警告') {
  private key = '';
  private onConfirm: (() => void) | null = null;

  override onAwake(): void {
    super.onAwake();
    this.ui.btn_confirm.onClick(this, () => {
      this.onConfirm?.();
      this.closeWin();
    });
  }
  override onShow(key: string, text: string, onConfirm: () => void): void {
    Object.assign(this, { key, onConfirm });
    this.ui.txt_desc.text = text;
  }
  override onDestroy(): void {
    super.onDestroy();
    if (this.ui.toggle.selected) silenceToday(this.key);
  }
}
