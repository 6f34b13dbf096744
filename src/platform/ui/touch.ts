import { type StagePointer, stage } from '../stage/stage.ts';
import { UIButton } from './elements/button.ts';
import { UIComponent } from './component.ts';
import { uiConfig } from './config.ts';
import { UIEvent, type UIEventType } from './event.ts';
import { getLineage, type UIObject } from './object.ts';
import type { UIRoot } from './root.ts';
import type { ScrollPane } from './scroll.ts';
import { UISlider } from './elements/slider.ts';

/** Turns the stage's pointer into taps, drags and scrolling of UI objects. */
export class Touch {
  /** The pressed object and its ancestors, innermost first. */
  private pressedObjects: UIObject[] = [];
  private hoveredObjects: UIObject[] = [];
  private pressedButton: UIButton | null = null;
  private pressedSlider: UISlider | null = null;
  private scrolledPane: ScrollPane | null = null;
  private draggedObject: UIObject | null = null;
  private pointerId = -1;
  private readonly start = { x: 0, y: 0 };
  private x = 0;
  private y = 0;
  private pressedAt = 0;
  private movedAt = 0;
  /** Whether the current press can't become a tap any more, for example because it scrolls a list. */
  private isTapCancelled = false;
  private tapTarget: UIObject | null = null;

  constructor(private readonly root: UIRoot) {
    stage.on('down', this, this.down);
    stage.on('move', this, this.move);
    stage.on('up', this, this.up);
    stage.on('click', this, this.click);
    stage.on('out', this, () => this.updateHover(null, this.x, this.y));
    stage.on('wheel', this, this.wheel);
  }

  private down(e: StagePointer): void {
    if (this.pressedObjects.length && this.pointerId !== e.id) return;
    Object.assign(this.root.pointer, { x: e.x, y: e.y });
    const target = this.root.hitTest(e.x, e.y);
    // A tooltip would cover what this press opens. If the finger is held, a new one appears later.
    this.root.hideTooltip();
    this.root.closePopupsAbove(target);
    this.pointerId = e.id;
    this.isTapCancelled = this.root.isHasty(e.x, e.y, e.at);
    this.start.x = this.x = e.x;
    this.start.y = this.y = e.y;
    this.pressedAt = this.movedAt = e.at;
    this.pressedObjects = getLineage(target);
    this.updateHover(target, e.x, e.y);
    const meant = this.isTapCancelled ? [] : this.pressedObjects;
    this.pressedButton = meant.find((o) => o instanceof UIButton) ?? null;
    this.pressedButton?.setPointerState(true, true);
    this.pressedSlider = meant.find((o) => o instanceof UISlider) ?? null;
    this.pressedSlider?.slideTo(e.x, e.y);
    for (const o of this.pressedObjects) {
      const pane = o instanceof UIComponent ? o.scrollPane : null;
      // Touching a moving list only stops it and isn't a tap.
      if (pane?.isMoving && pane.touchable) {
        this.isTapCancelled = true;
        pane.grab();
      }
    }
    target?.bubble(new UIEvent('down', target, e.x, e.y));
  }

  private move(e: StagePointer): void {
    if (this.pressedObjects.length && this.pointerId !== e.id) return;
    Object.assign(this.root.pointer, { x: e.x, y: e.y });
    if (!this.pressedObjects.length) {
      this.updateHover(this.root.hitTest(e.x, e.y), e.x, e.y);
      return;
    }
    const dx = e.x - this.x;
    const dy = e.y - this.y;
    if (this.pressedSlider) this.pressedSlider.slideTo(e.x, e.y);
    else if (!this.scrolledPane && !this.draggedObject) this.startDragOrScroll(e);
    if (this.draggedObject) this.drag(this.draggedObject, dx, dy, e);
    else if (this.scrolledPane) this.scrolledPane.drag(dx, dy, e.at - this.movedAt);
    this.x = e.x;
    this.y = e.y;
    this.movedAt = e.at;
    this.notify('move', this.pressedObjects[0]!, e);
  }

  /** When the finger has moved too far for a tap: starts to drag the innermost draggable object, or to scroll the innermost list that can move this way. */
  private startDragOrScroll(e: StagePointer): void {
    if (!this.root.hasWandered(this.start)) return;
    const dx = e.x - this.start.x;
    const dy = e.y - this.start.y;
    for (const o of this.pressedObjects) {
      if (o.draggable) {
        this.draggedObject = o;
        this.cancelTap();
        o.bubble(new UIEvent('dragStart', o, e.x, e.y));
        return;
      }
      const pane = o instanceof UIComponent ? o.scrollPane : null;
      if (!pane?.canDrag(dx, dy)) continue;
      this.scrolledPane = pane;
      pane.grab();
      this.cancelTap();
      return;
    }
  }
  private cancelTap(): void {
    this.isTapCancelled = true;
    this.root.hideTooltip();
    this.pressedButton?.setPointerState(false, false);
    this.pressedButton = null;
  }

  private drag(o: UIObject, dx: number, dy: number, e: StagePointer): void {
    if (o.isDisposed || !o.parent) return;
    const a = o.parent.stageToLocal(e.x - dx, e.y - dy);
    const b = o.parent.stageToLocal(e.x, e.y);
    let x = o.x + b.x - a.x;
    let y = o.y + b.y - a.y;
    const bounds = o.dragBounds;
    if (bounds) {
      x = Math.max(bounds.x, Math.min(x, bounds.x + bounds.width - o.width));
      y = Math.max(bounds.y, Math.min(y, bounds.y + bounds.height - o.height));
    }
    o.setXY(x, y);
    this.notify('dragMove', o, e);
  }

  private up(e: StagePointer): void {
    if (!this.pressedObjects.length || this.pointerId !== e.id) return;
    const { pressedObjects, draggedObject } = this;
    // If the system has cancelled the touch, the finger counts as having left the objects, not as lifted above one of them.
    if (e.isCancelled) this.updateHover(null, e.x, e.y);
    else Object.assign(this.root.pointer, { x: e.x, y: e.y });
    // A thumb rolls during a tap and may lift beside the button. If it has moved only a little, the position of the press counts.
    const at = this.root.hasWandered(this.start) ? e : this.start;
    const under = e.isCancelled ? null : this.root.hitTest(at.x, at.y);
    // A finger held to read the tooltip doesn't tap. The time is checked too, because on a busy page a tooltip can appear during a short tap.
    const hasRead = this.root.isTooltipShown && e.at - this.pressedAt >= uiConfig.holdDelay;
    this.tapTarget = this.isTapCancelled || hasRead ? null : findTapTarget(pressedObjects, under);
    this.pressedObjects = [];
    this.scrolledPane = this.draggedObject = this.pressedSlider = null;
    this.pressedButton?.setPointerState(false, getLineage(under).includes(this.pressedButton));
    this.pressedButton = null;
    // A pane that was moving when it was pressed has stopped, perhaps past its end or between two pages. Released, it moves on to a valid position.
    for (const o of pressedObjects) if (o instanceof UIComponent) o.scrollPane?.release(e.at - this.movedAt);
    if (draggedObject && !draggedObject.isDisposed) draggedObject.bubble(new UIEvent('dragEnd', draggedObject, e.x, e.y));
    under?.bubble(new UIEvent('up', under, e.x, e.y));
    // If the finger lifts elsewhere, the pressed objects are notified as well.
    const notified = getLineage(under);
    for (const o of pressedObjects) if (!notified.includes(o) && !o.isDisposed) o.dispatch(new UIEvent('up', pressedObjects[0]!, e.x, e.y));
    this.updateHover(under, e.x, e.y);
  }

  /** The stage raises "click" after all "up" listeners have run. */
  private click(e: StagePointer): void {
    const target = this.tapTarget;
    this.tapTarget = null;
    // The tap is reported where the press began, because the finger may have lifted beside the object.
    const tap = { ...this.start, at: e.at };
    if (target && !target.isDisposed && target.isOnStage && !this.root.isIgnored(tap)) this.root.tap(target, tap);
    // The tap may have opened something under the pointer, which the tooltip of the object below would cover.
    if (target) this.updateHover(this.root.hitTest(e.x, e.y), e.x, e.y);
  }

  private wheel(e: StagePointer): void {
    for (const o of getLineage(this.root.hitTest(e.x, e.y))) {
      const pane = o instanceof UIComponent ? o.scrollPane : null;
      if (pane && (pane.canDrag(0, e.deltaY) || pane.canDrag(e.deltaY, 0))) return pane.scrollByWheel(e.deltaY);
    }
  }

  private updateHover(target: UIObject | null, x: number, y: number): void {
    if (target === (this.hoveredObjects[0] ?? null)) return;
    const before = this.hoveredObjects;
    const now = (this.hoveredObjects = getLineage(target));
    for (const o of before) if (!now.includes(o) && !o.isDisposed) this.notifyCrossing('out', o, x, y);
    for (const o of now) if (!before.includes(o)) this.notifyCrossing('over', o, x, y);
    const tip = now.find((o) => o.tooltipText);
    if (tip !== before.find((o) => o.tooltipText)) this.root.showTooltip(tip?.tooltipText ?? '', this.pressedObjects.length ? uiConfig.holdDelay : uiConfig.tooltipDelay);
  }
  private notifyCrossing(type: 'over' | 'out', o: UIObject, x: number, y: number): void {
    if (o instanceof UIButton) o.setPointerState(type === 'over' && this.pressedButton === o, type === 'over');
    o.dispatch(new UIEvent(type, o, x, y));
  }
  private notify(type: UIEventType, target: UIObject, e: StagePointer): void {
    for (let o: UIObject | null = target; o; o = o.parent) {
      if (o.hasListener(type)) return target.bubble(new UIEvent(type, target, e.x, e.y));
    }
  }
}

/** A tap belongs to the innermost object that was both pressed and released. */
function findTapTarget(pressed: readonly UIObject[], under: UIObject | null): UIObject | null {
  for (; under; under = under.parent) if (pressed.includes(under)) return under;
  return null;
}
