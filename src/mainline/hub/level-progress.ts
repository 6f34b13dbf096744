import { getMainLevel } from '@/config/queries/mainline.ts';
import { data } from '@/data/index.ts';
import { type Controller, parts, UIComponent } from '@/platform/ui/index.ts';

/** Pages of the controller `btnShow`: what the player can do next. `BTN_SHOW_NULL`: nothing. */
export const BTN_SHOW_NULL = 0;
/** No button, only the progress bar: the furthest level still has trainers, and the team meets them by itself. */
const BTN_SHOW_NORMAL = 1;
export const BTN_SHOW_BOSS = 2;
/** A button that leads to the furthest level, because the team idles on an earlier one. */
export const BTN_SHOW_NEXT = 3;

/** Shows where the team is and how many of the level's trainers it has beaten. */
export class Extension_战斗进度条 extends UIComponent {
  ctrl_btnshow: Controller;
  private readonly ui = parts(this, '战斗/战斗_进度条');

  override constructFromXML(): void {
    super.constructFromXML();
    this.ctrl_btnshow = this.ui.ctrl.btnShow;
  }

  private get hangupData() {
    return data().hangupData;
  }
  getCurrentLevelName(): string {
    return getMainLevel(this.hangupData.currentHangupLevelId)?.MapName ?? '';
  }
  getCurrentProcessValue(): number {
    const { hangupData } = this;
    if (!hangupData.isCurrentHangupAtMaxLevelId()) return 1;
    return hangupData.isCurrentMaxNpcIndexIsBoss() ? this.getCurrentProcessMax() : hangupData.currentHangupNpcIndex;
  }
  getCurrentProcessMax(): number {
    const { hangupData } = this;
    return hangupData.isCurrentHangupAtMaxLevelId() ? (getMainLevel(hangupData.currentHangupLevelId)?.NpcId.length ?? 0) : 1;
  }
  getWavesLeft(): number {
    return this.getCurrentProcessMax() - this.getCurrentProcessValue();
  }

  refresh(): void {
    const { hangupData, ui } = this;
    if (!hangupData.info) return;
    ui.txt_level.text = this.getCurrentLevelName();
    ui.progress_level.max = this.getCurrentProcessMax();
    ui.progress_level.value = this.getCurrentProcessValue();
    ui.wave.setVars({ count: this.getWavesLeft() });
    const bossWaits = hangupData.isCurrentMaxNpcIndexIsBoss() && !hangupData.isCurrentWannaBeatNpcIsBoss();
    this.ctrl_btnshow.setPage(!hangupData.isCurrentHangupAtMaxLevelId() ? BTN_SHOW_NEXT : bossWaits ? BTN_SHOW_BOSS : BTN_SHOW_NORMAL);
  }
}
