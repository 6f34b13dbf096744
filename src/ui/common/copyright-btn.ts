import { CopyrightMgr } from '@/framework/copyright.ts';
import { UIButton } from '@/platform/ui/index.ts';

/** A button that looks different in the review edition. */
export class CopyrightBtn extends UIButton {
  override setup_afterAdd(): void {
    super.setup_afterAdd();
    CopyrightMgr.getInstance().uiCopyright(this);
  }
}
