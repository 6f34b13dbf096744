import { updateTimer } from '@/platform/timer.ts';
import { type UIComponent, type UIObject, uiRoot } from '@/platform/ui/index.ts';
import { BaseUI, Win } from '@/ui/index.ts';
import { GuideHandDir } from './kinds.ts';
import { isVisibleOnStage } from './mask/target.ts';
import { FunctionOpenMgr } from './scheduler.ts';

/** Pivot of the hand in fractions of its size, by the direction in which it points. */
const HAND_PIVOTS: Partial<Record<number, readonly [x: number, y: number]>> = {
  [GuideHandDir.上]: [0.5, 0], [GuideHandDir.下]: [0.5, 1], [GuideHandDir.左]: [0, 0], [GuideHandDir.右]: [1, 0],
};

/** Sets the pivot of a hand by its direction, so that the fingertip lies at the hand's position. */
export function setHandDirection(hand: UIObject, direction: number): void {
  const pivot = HAND_PIVOTS[direction];
  if (pivot) hand.setPivot(...pivot, true);
  else if (direction !== GuideHandDir.无) console.log('未知方向');
}

/** Hands of all waiting guides, the oldest first. */
const hands = new Set<UI_通用_引导手>();

/**
 * A hand that points at the button of a waiting guide. It is hidden while a guide plays, and of several hands in a window only the oldest is visible.
 * The hand is a child of the button's window, so that whatever covers the button covers the hand too.
 */
export class UI_通用_引导手 extends Win('通用/引导_手', BaseUI) {
  override isFullScreen = false;
  override mDontDestroyAtCloseAll = true;

  override onShow(direction: number, button: UIObject): void {
    const view = this.view!;
    this.ui.ctrl.pos.setPage(direction);
    view.touchable = false;
    findParentWindow(button).addChild(view);
    setHandDirection(view, direction);
    const follow = () => {
      const { x, y } = view.parent!.stageToLocal(...getCenter(button));
      view.setXY(x, y);
      const others = [...hands].slice(0, [...hands].indexOf(this));
      view.visible = isVisibleOnStage(button) && !FunctionOpenMgr.getInstance().isGuiding && !others.some(({ view: other }) => other!.visible && other!.parent === view.parent);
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
/** Returns the window that contains the button: a child of one of the screen's layers. */
export function findParentWindow(button: UIObject): UIComponent {
  let at = button.parent!;
  while (at.parent?.parent?.parent && at.parent.parent.parent !== uiRoot) at = at.parent;
  return at;
}
function getCenter(button: UIObject): [number, number] {
  const { x, y } = button.localToStage(button.width / 2, button.height / 2);
  return [x, y];
}
