import type { Vector3 } from 'three';
import { guide } from '@/data/index.ts';
import { LayerName } from '@/framework/constants.ts';
import { ItemId } from '@/framework/ids.ts';
import { BaseUI, closeUIInstance, Win } from '@/ui/index.ts';
import type { GuideCatchRoom, StagePoint } from './scene.ts';

/** Number of the throw that catches the pet. */
const CATCHING_THROW = 2;
const BUTTON_NUMBERS = [1, 2, 3] as const;

/** Lets the player choose one of three pets by throwing at it. Lies above the guide's mask, and stays hidden until the guide shows it. */
export class UI_引导_辅助捕捉界面三选一 extends Win('通用/通用_引导_辅助捕捉界面三选一', BaseUI) {
  override layerName = LayerName.Guide;
  private throwCount = 0;

  override onShow(room: GuideCatchRoom, ids: readonly number[], places: readonly Vector3[], stagePoints: readonly StagePoint[]): void {
    const { ui } = this;
    stagePoints.forEach(({ x, y }, i) => {
      this.setPosi(i, x, y);
      ui[`btn_s${BUTTON_NUMBERS[i]!}`].onClick(this, () => this.throwAt(room, i, ids[i]!, places[i]!));
    });
    this.setPos(stagePoints[1]!.x, stagePoints[1]!.y);
    this.view!.visible = false;
  }
  private throwAt(room: GuideCatchRoom, index: number, pet: number, at: Vector3): void {
    if (room.ball || !guide.canThrow()) return;
    this.throwCount++;
    room.throwAt(index, at, ItemId.精灵球, this.throwCount === CATCHING_THROW);
    BUTTON_NUMBERS.forEach((number, i) => {
      if (i !== index) this.ui[`btn_s${number}`].visible = this.ui[`s${number}`].visible = false;
    });
    guide.onBallThrown(pet);
    if (this.throwCount === CATCHING_THROW) closeUIInstance(this);
  }

  /** Places the guide's target, a wide area over all three pets. */
  setPos(x: number, y: number): void {
    this.placeButton(this.ui.btn_choosePet, x, y);
  }
  /** Places the button and the hand of one pet. */
  setPosi(index: number, x: number, y: number): void {
    const number = BUTTON_NUMBERS[index]!, hand = this.ui[`s${number}`];
    this.placeButton(this.ui[`btn_s${number}`], x, y);
    const at = this.view!.stageToLocal(x, y);
    hand.setXY(at.x - hand.width / 2, at.y);
  }
  private placeButton(button: { width: number; height: number; setXY(x: number, y: number): void }, x: number, y: number): void {
    const at = this.view!.stageToLocal(x, y);
    button.setXY(at.x - button.width / 2, at.y - button.height);
  }
}
