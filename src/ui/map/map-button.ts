import type { ExcellenceComeData } from '@proto';
import { PetGifAlign } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { parts, UIButton } from '@/platform/ui/index.ts';
import { clearFigure, setPetGif2Loader } from '../figures/index.ts';

/** A land's sign on the world map. */
export class VT_捕捉_地图按钮 extends UIButton {
  private readonly ui = parts(this, '通用/btn_地图位置');

  override constructFromXML(): void {
    super.constructFromXML();
    CopyrightMgr.getInstance().uiCopyright(this);
  }

  setOpenState(open: boolean): void {
    this.ui.ctrl.ctrl_open.setPage(open);
    this.touchable = open;
  }
  /** Marks the land of the idle fights, or the land that is chosen for catching. */
  setCurHangupState(on: boolean): void {
    this.ui.ctrl.ctrl_curHangupState.setPage(on);
  }

  /** Shows the excellence event, in which rare pets appear at fixed hours: this land's pet, and how many players are there. */
  setChaoyue({ PetId, CurPlayerCount, PlayerMaxCount, RemainCount }: ExcellenceComeData): void {
    const { ctrl, txt_count, icon } = this.ui;
    ctrl.chaoyue.setPage(RemainCount > 0 ? 1 : 0);
    if (RemainCount <= 0) return;
    txt_count.setVars({ cur: CurPlayerCount, max: PlayerMaxCount });
    setPetGif2Loader(icon, PetId, 0.8, PetGifAlign.bottom);
  }
  hideChaoyue(): void {
    this.ui.ctrl.chaoyue.setPage(0);
    clearFigure(this.ui.icon);
  }
}
