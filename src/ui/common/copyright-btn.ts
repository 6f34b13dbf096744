import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { UIButton, UILabel } from '@/platform/ui/index.ts';

/** A button that looks different in the review edition, which the app stores' reviewers see. */
export class CopyrightBtn extends UIButton {
  override setup_afterAdd(): void {
    super.setup_afterAdd();
    CopyrightMgr.getInstance().uiCopyright(this);
  }
}

/** A label that looks different in the review edition, such as the creature of an empty list. */
export class CopyrightLabel extends UILabel {
  override setup_afterAdd(): void {
    super.setup_afterAdd();
    CopyrightMgr.getInstance().uiCopyright(this);
  }
}
