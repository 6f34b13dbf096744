/*
 * Binds each pet's button to a throw at that pet's place, matching the lists by index. The first
 * counted throw hides the other two pets' buttons and hands, so the second goes to the same pet,
 * catches it and closes the window. The guide hears of both throws.
 */
import type { Vector3 } from 'three';
import { guide } from '@/data/index.ts';
import { LayerName } from '@/framework/constants.ts';
import { ItemId } from '@/framework/ids.ts';
import { BaseUI, closeUIInstance, Win } from '@/ui/index.ts';
import type { GuideCatchRoom, Place } from './scene.ts';

/** Number of the throw that catches the pet. */
const NEEDED = 2;
const BUTTONS = [1, 2, 3] as const;

/** Lets the player choose one of three pets by throwing at it. Lies above the guide's mask, and stays hidden until the guide shows it. */
export class UI_引导_辅助捕捉界面三选一 extends Win('通用/通用_引导_辅助捕捉界面三选一', BaseUI) {
  override layerName = LayerName.Guide;
  private thrown = 0;

  override onShow(room: GuideCatchRoom, ids: readonly number[], places: readonly Vector3[], seen: readonly Place[]): void {
    const { ui } = this;
    seen.forEach(({ x, y }, i) => {
      this.setPosi(i, x, y);
      ui[`btn_s${BUTTONS[i]!}`].onClick(this, () => this.throwAt(room, i, ids[i]!, places[i]!));
    });
    this.setPos(seen[1]!.x, seen[1]!.y);
    this.view!.visible = false;
  }
  private throwAt(room: GuideCatchRoom, index: number, pet: number, at: Vector3): void {
    // Must return before the count rises: a tap ignored while a ball is out would otherwise use up
    // a throw.
    if (room.ball || !guide.canThrow()) return;
    this.thrown++;
    room.throwAt(index, at, ItemId.精灵球, this.thrown === NEEDED);
    BUTTONS.forEach((number, i) => {
      if (i !== index) this.ui[`btn_s${number}`].visible = this.ui[`s${number}`].visible = false;
    });
    guide.thrown(pet);
    if (this.thrown === NEEDED) closeUIInstance(this);
  }

  setPos(x: number, y: number): void {
    this.stand(this.ui.btn_choosePet, x, y);
  }
  setPosi(index: number, x: number, y: number): void {
    const number = BUTTONS[index]!, hand = this.ui[`s${number}`];
    this.stand(this.ui[`btn_s${number}`], x, y);
    const at = this.view!.stageToLocal(x, y);
    // The hand's upper edge meets the point where the button's lower edge ends.
    hand.setXY(at.x - hand.width / 2, at.y);
  }
  private stand(button: { width: number; height: number; setXY(x: number, y: number): void }, x: number, y: number): void {
    const at = this.view!.stageToLocal(x, y);
    // A button 200 wide and 80 high for local point (300, 500) goes to (200, 420).
    button.setXY(at.x - button.width / 2, at.y - button.height);
  }
}
