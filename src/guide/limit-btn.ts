import { limitOfButton, LimitType } from '@/config/queries/limits.ts';
import type { BtnlimitConfig } from '@/config/tables/index.ts';
import { CopyrightMgr } from '@/framework/copyright.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetId } from '@/net/net-regist.ts';
import { UIButton } from '@/platform/ui/index.ts';
import { refuse } from '@/ui/windows/motion.ts';
import { checkIsMeetLimit } from './limits.ts';

/** The button of a function that opens in the course of the game: gray until then, and a tap tells what is missing. */
export class limitBtn extends UIButton {
  cfg: BtnlimitConfig | null = null;
  /** True: taps are passed over, as while the city is dragged. */
  func_check_no_click: (() => boolean) | null = null;

  override setup_afterAdd(): void {
    super.setup_afterAdd();
    CopyrightMgr.getInstance().uiCopyright(this);
    this.cfg = limitOfButton(this.name) ?? null;
    if (!this.cfg) return;
    ListenerMgr.inst.on(GameEventType.CHECK_LIMITBTN_REFRESH, this, this.refresh);
    if (this.cfg.OpenlimitType.includes(LimitType.精灵等级)) NetMgr.getInstance().Listen(NetId.S2C_Upgrade, this, this.refresh);
    this.refresh();
  }

  refresh(): void {
    this.touchable = true;
    this.grayed = !!this.cfg && !checkIsMeetLimit(this.cfg.OpenlimitType, this.cfg.OpenlimitValue);
  }

  /** A locked tab doesn't switch, and nobody else hears of the tap. */
  protected override clicked(event: Parameters<UIButton['clicked']>[0]): void {
    if (this.func_check_no_click?.()) return;
    if (this.cfg && this.grayed) {
      // What was missing may have come since.
      if (!checkIsMeetLimit(this.cfg.OpenlimitType, this.cfg.OpenlimitValue, true)) return refuse(this);
      this.refresh();
    }
    super.clicked(event);
  }

  override dispose(): void {
    ListenerMgr.inst.offAllCaller(this);
    super.dispose();
  }
}
