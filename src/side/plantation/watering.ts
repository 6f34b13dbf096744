import { clearTimers } from '@/platform/timer.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';

/** `wateringAngle`: upper limits of the needle's angle in degrees. `wateringTimes`: the grade up to the limit with the same index; 0 beyond the last. */
const wateringAngle = [-40, -14, 14, 41, 66];
const wateringTimes = [0, 1, 2, 1, 0];

export const getWateringGrade = (degrees: number): number => wateringTimes[wateringAngle.findIndex((bound) => degrees < bound)] ?? 0;

/** Mini-game for watering: a needle swings, and the player stops it. */
export class extension_浇水界面 extends UIComponent {
  /** Called with the grade, from 0 to 2. */
  onStopCallBack: ((grade: number) => void) | null = null;
  private readonly ui = parts(this, '种植园/种植园_浇水');

  override constructFromXML(): void {
    super.constructFromXML();
    this.ui.stop.onClick(this, this.stop);
    this.ui.block.onClick(this, this.onHide);
  }
  show(seconds: number): void {
    this.ui.vt.updatePlantState(seconds);
    this.visible = true;
    this.ui.trans.tween.play(null, -1);
  }
  private stop(): void {
    this.ui.trans.tween.pause();
    const grade = getWateringGrade(this.ui.obj_index.rotation);
    this.onHide();
    this.onStopCallBack?.(grade);
  }
  onHide(): void {
    this.visible = false;
    this.ui.trans.tween.stop();
    clearTimers(this);
  }
}
