import { Vector3 } from 'three';
import { BaseUI, Win } from '@/ui/index.ts';
import type { GuideCatchRoom, StagePoint } from './scene.ts';

const 超级球 = 201002;

/** Lets the player throw at a single pet; the guide's mask forwards the tap. The first throw catches the pet. */
export class UI_引导_辅助捕捉界面 extends Win('通用/通用_引导_辅助捕捉界面', BaseUI) {
  override isFullScreen = false;

  override onShow(room: GuideCatchRoom, at: StagePoint): void {
    this.setPos(at.x, at.y);
    const end = new Vector3().copy(room.targetPosition).setZ(room.targetPosition.z - 0.5);
    this.ui.btn_choosePet.onClick(this, () => room.throwAt(0, end, 超级球, true));
  }
  /** Places the button so that its lower edge is centred on this point of the stage. */
  setPos(x: number, y: number): void {
    const { btn_choosePet: button } = this.ui, at = this.view!.stageToLocal(x, y);
    button.setXY(at.x - button.width / 2, at.y - button.height);
  }
}
