import { updateTimer } from '@/platform/timer.ts';
import { type UIComponent, type UIObject, uiRoot } from '@/platform/ui/index.ts';
import { BaseUI, Win } from '@/ui/index.ts';
import { GuideHandDir } from './kinds.ts';
import { isSeen } from './mask/target.ts';
import { FunctionOpenMgr } from './scheduler.ts';

/** Where the hand is held, by the direction that it points from. */
const HELD: Partial<Record<number, readonly [x: number, y: number]>> = {
  [GuideHandDir.上]: [0.5, 0], [GuideHandDir.下]: [0.5, 1], [GuideHandDir.左]: [0, 0], [GuideHandDir.右]: [1, 0],
};

/** Puts a hand's tip on a point of its parent. */
export function pointAt(hand: UIObject, direction: number, x: number, y: number): void {
  const pivot = HELD[direction];
  if (pivot) hand.setPivot(...pivot, true);
  else if (direction !== GuideHandDir.无) console.log('未知方向');
  hand.setXY(x, y);
}

/** Those that wait, the oldest first. */
const hands = new Set<UI_通用_引导手>();

/** The hand that waits on a button, while no guide plays; one in a window. It lives in the button's window: what covers the one covers the other. */
export class UI_通用_引导手 extends Win('通用/引导_手', BaseUI) {
  override isFullScreen = false;
  override mDontDestroyAtCloseAll = true;

  override onShow(direction: number, button: UIObject): void {
    const view = this.view!;
    this.ui.ctrl.pos.turn(direction);
    view.touchable = false;
    windowOf(button).addChild(view);
    const follow = () => {
      const { x, y } = view.parent!.stageToLocal(...middleOf(button));
      pointAt(view, direction, x, y);
      const others = [...hands].slice(0, [...hands].indexOf(this));
      view.visible = isSeen(button) && !FunctionOpenMgr.getInstance().isGuiding && !others.some(({ view: other }) => other!.visible && other!.parent === view.parent);
    };
    hands.add(this);
    follow();
    updateTimer.frameLoop(1, this, follow);
  }
  override onDestroy(): void {
    super.onDestroy();
    hands.delete(this);
  }
}
/** Windows stand on the layers of the screen's root. */
export function windowOf(button: UIObject): UIComponent {
  let at = button.parent!;
  while (at.parent?.parent?.parent && at.parent.parent.parent !== uiRoot) at = at.parent;
  return at;
}
function middleOf(button: UIObject): [number, number] {
  const { x, y } = button.localToStage(button.width / 2, button.height / 2);
  return [x, y];
}
