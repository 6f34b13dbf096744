import { tween } from '@/platform/tween.ts';
import { type UIObject, uiRoot } from '@/platform/ui/index.ts';
import { BaseUI } from './base-ui.ts';
import { closeUIInstance } from './functions.ts';

/** A pop-up that zooms in from the middle; a tap beside it closes it. */
export class BaseWin02 extends BaseUI {
  block: UIObject | null = null;

  override onAwake(..._args: any[]): void {
    this.block = this.getChild('block');
    this.block?.onClick(this, () => this.closeWin());
    this.dotween();
  }

  dotween(): void {
    const view = this.view!;
    this.fitScreen();
    view.setPivot(0.5, 0.5);
    if (this.block) {
      // The view begins at a tenth of its size; the block has to cover the screen all the same.
      this.block.setScale(15, 15);
      this.block.alpha = 0.5;
    }
    view.setScale(0.1, 0.1);
    tween(view, { scaleX: 1, scaleY: 1 }, 0.3).ease('quadOut');
  }

  override fitScreen(): void {
    this.placeInMiddle();
    this.block?.setSize(uiRoot.width, uiRoot.height);
  }

  closeWin(): void {
    closeUIInstance(this);
  }
}
