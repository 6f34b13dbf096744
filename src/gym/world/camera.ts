import { Vector3 } from 'three';
import { stageToGround, getVerticalSize } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';
import { uiRoot, type UIObject } from '@/platform/ui/index.ts';
import { DragCamera } from '@/ui/scenes/drag-camera.ts';

interface Point {
  x: number;
  y: number;
}
/** Distance by which the camera stays behind the point that it looks at, as a multiple of the view's height. */
const CAMERA_DISTANCE = 0.625;
const dragStart = new Vector3(), dragEnd = new Vector3();

/** Lets the player drag the gym world: the ground stays under the finger, and stops when the finger stops. */
export class GymCamera extends DragCamera {
  /** Limits of the camera's position. `y` is the world's z. */
  readonly leftTop: Point = { x: 0, y: 0 };
  readonly rightBottom: Point = { x: 0, y: 0 };
  /** Called after each move. */
  movingCallback: (() => void) | null = null;
  private labels: readonly UIObject[] = [];
  private corners: readonly [Point, Point] = [this.leftTop, this.rightBottom];

  /** Sets the limits from the corners of the open lands. */
  initLimitPos(leftTop: Point, rightBottom: Point): void {
    this.corners = [leftTop, rightBottom];
    this.fitView();
  }
  /** Adapts the limits to the shape of the screen, which decides how much of the land is visible. */
  fitView(): void {
    const [leftTop, rightBottom] = this.corners, { localPosition: at } = this.node;
    const h = getVerticalSize(this.node) / 2, w = (stage.width / stage.height) * h;
    Object.assign(this.leftTop, { x: leftTop.x + 0.9 * w, y: leftTop.y + 1.75 * h });
    Object.assign(this.rightBottom, { x: rightBottom.x, y: rightBottom.y + h });
    this.isMoving = false;
    this.moveTo(at.x, at.z);
  }
  /** Listens to the labels too, because a drag may begin on a label or cross one. */
  initMainUI({ gyms }: { gyms: readonly { ui: UIObject }[] }): void {
    this.labels = gyms.map(({ ui }) => ui);
    for (const label of this.labels) this.addTouchTarget(label);
  }

  focusOnPosition(x: number, z: number): void {
    this.moveTo(x, z + CAMERA_DISTANCE * getVerticalSize(this.node));
  }
  protected override follow(dx: number, dy: number): void {
    const { pointer } = uiRoot, { localPosition: at } = this.node;
    if (!stageToGround(this.node, pointer.x - dx, pointer.y - dy, 0, dragStart) || !stageToGround(this.node, pointer.x, pointer.y, 0, dragEnd)) return;
    this.moveTo(at.x + dragStart.x - dragEnd.x, at.z + dragStart.z - dragEnd.z);
  }
  private moveTo(x: number, z: number): void {
    const { leftTop, rightBottom, node: { localPosition: at } } = this;
    at.x = Math.max(leftTop.x, Math.min(x, rightBottom.x));
    at.z = Math.max(leftTop.y, Math.min(z, rightBottom.y));
    this.movingCallback?.();
  }

  override onDestroy(): void {
    for (const label of this.labels) if (!label.isDisposed) this.removeTouchTarget(label);
    this.movingCallback = null;
    super.onDestroy();
  }
}
