import { closeUI, showUI, Win } from '@/ui/index.ts';
import { BaseUI } from '@/ui/windows/base-ui.ts';

export const Curtain = { half: 0, full: 1 } as const;

/** Dark bars while somebody speaks (`half`), or a curtain while the world changes (`full`). The code that shows it must close it. */
export class UI_道馆_电影镜头 extends Win('道馆/道馆_电影切换', BaseUI) {
  static Show(kind: number): void {
    showUI(this, kind);
  }
  static Close(): void {
    closeUI(this);
  }
  override onShow(kind: number): void {
    const { half, full } = this.ui.trans;
    if (kind === Curtain.half) half.play();
    else if (kind === Curtain.full) full.play();
  }
}
