import { type UIObject, uiRoot } from '@/platform/ui/index.ts';
import { BaseUI } from './base-ui.ts';
import { closeUIInstance } from '../functions.ts';
import { animateOpening, openingViews } from './window-animations.ts';

/** A pop-up that zooms in from the middle. A tap on the dark layer behind it (`block`) closes it. */
export class BaseWin02 extends BaseUI {
  block: UIObject | null = null;

  override onAwake(..._args: any[]): void {
    this.block = this.getChild('block');
    this.block?.onClick(this, () => openingViews.has(this.view!) || this.closeWin());
    this.dotween();
  }

  dotween(): void {
    this.fitScreen();
    this.block?.setScale(1.5, 1.5);
    animateOpening(this.view!, this.needShowAnimation);
  }
  override onShowDestroyAnimation(): boolean {
    this.hasFadeOut = true;
    return false;
  }

  override fitScreen(): void {
    this.placeInMiddle();
    this.block?.setSize(uiRoot.width, uiRoot.height);
  }

  closeWin(): void {
    closeUIInstance(this);
  }
}
