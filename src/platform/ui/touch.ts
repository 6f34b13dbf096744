import { type StagePointer, stage } from '../stage/stage.ts';
import { UIButton } from './elements/button.ts';
import { UIComponent } from './component.ts';
import { uiConfig } from './config.ts';
import { UIEvent, type UIEventType } from './event.ts';
import { lineage, type UIObject } from './object.ts';
import type { UIRoot } from './root.ts';
import type { ScrollPane } from './scroll.ts';
import { UISlider } from './elements/slider.ts';

/** Turns the stage's pointer into taps, drags and scrolling of UI objects. */
export class Touch {
  /** The pressed object and its ancestors, innermost first. */
  private pressed: UIObject[] = [];
  private hovered: UIObject[] = [];
  private button: UIButton | null = null;
  private slider: UISlider | null = null;
  private pane: ScrollPane | null = null;
  private dragged: UIObject | null = null;
  private pointer = -1;
  private readonly start = { x: 0, y: 0 };
  private x = 0;
  private y = 0;
  private pressedAt = 0;
  private movedAt = 0;
  /** Whether the current press can't become a tap any more, for example because it scrolls a list. */
  private spent = false;
  private released: UIObject | null = null;

  constructor(private readonly root: UIRoot) {
    stage.on('down', this, this.down);
    stage.on('move', this, this.move);
    stage.on('up', this, this.up);
    stage.on('click', this, this.click);
    stage.on('out', this, () => this.hover(null, this.x, this.y));
    stage.on('wheel', this, this.wheel);
  }

  private down(e: StagePointer): void {
    if (this.pressed.length && this.pointer !== e.id) return;
    Object.assign(this.root.pointer, { x: e.x, y: e.y });
    const target = this.root.hitTest(e.x, e.y);
    // A tooltip would cover what this press opens. If the finger is held, a new one appears later.
    this.root.hideTooltips();
    this.root.pressAt(target);
    this.pointer = e.id;
    this.spent = this.root.isHasty(e.x, e.y, e.at);
    this.start.x = this.x = e.x;
    this.start.y = this.y = e.y;
    this.pressedAt = this.movedAt = e.at;
    this.pressed = lineage(target);
    this.hover(target, e.x, e.y);
    const meant = this.spent ? [] : this.pressed;
    this.button = meant.find((o) => o instanceof UIButton) ?? null;
    this.button?.setPointer(true, true);
    this.slider = meant.find((o) => o instanceof UISlider) ?? null;
    this.slider?.slideTo(e.x, e.y);
    for (const o of this.pressed) {
      const pane = o instanceof UIComponent ? o.pane : null;
      // Touching a moving list only stops it and isn't a tap.
      if (pane?.moving && pane.touchable) {
        this.spent = true;
        pane.grab();
      }
    }
    target?.bubble(new UIEvent('down', target, e.x, e.y));
  }

  private move(e: StagePointer): void {
    if (this.pressed.length && this.pointer !== e.id) return;
    Object.assign(this.root.pointer, { x: e.x, y: e.y });
    if (!this.pressed.length) {
      this.hover(this.root.hitTest(e.x, e.y), e.x, e.y);
      return;
    }
    const dx = e.x - this.x;
    const dy = e.y - this.y;
    if (this.slider) this.slider.slideTo(e.x, e.y);
    else if (!this.pane && !this.dragged) this.begin(e);
    if (this.dragged) this.drag(this.dragged, dx, dy, e);
    else if (this.pane) this.pane.drag(dx, dy, e.at - this.movedAt);
    this.x = e.x;
    this.y = e.y;
    this.movedAt = e.at;
    this.tell('move', this.pressed[0]!, e);
  }

  /** When the finger has moved too far for a tap: starts to drag the innermost draggable object, or to scroll the innermost list that can move this way. */
  private begin(e: StagePointer): void {
    if (!this.root.hasWandered(this.start)) return;
    const dx = e.x - this.start.x;
    const dy = e.y - this.start.y;
    for (const o of this.pressed) {
      if (o.draggable) {
        this.dragged = o;
        this.endTap();
        o.bubble(new UIEvent('dragStart', o, e.x, e.y));
        return;
      }
      const pane = o instanceof UIComponent ? o.pane : null;
      if (!pane?.takes(dx, dy)) continue;
      this.pane = pane;
      pane.grab();
      this.endTap();
      return;
    }
  }
  private endTap(): void {
    this.spent = true;
    this.root.hideTooltips();
    this.button?.setPointer(false, false);
    this.button = null;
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
    this.tell('dragMove', o, e);
  }

  private up(e: StagePointer): void {
    if (!this.pressed.length || this.pointer !== e.id) return;
    const { pressed, dragged } = this;
    // If the system has cancelled the touch, the finger counts as having left the objects, not as lifted above one of them.
    if (e.taken) this.hover(null, e.x, e.y);
    else Object.assign(this.root.pointer, { x: e.x, y: e.y });
    // A thumb rolls during a tap and may lift beside the button. If it has moved only a little, the position of the press counts.
    const at = this.root.hasWandered(this.start) ? e : this.start;
    const under = e.taken ? null : this.root.hitTest(at.x, at.y);
    // A finger held to read the tooltip doesn't tap. The time is checked too, because on a busy page a tooltip can appear during a short tap.
    const hasRead = this.root.showsTip && e.at - this.pressedAt >= uiConfig.holdDelay;
    this.released = this.spent || hasRead ? null : commonOf(pressed, under);
    this.pressed = [];
    this.pane = this.dragged = this.slider = null;
    this.button?.setPointer(false, lineage(under).includes(this.button));
    this.button = null;
    // Releases also the panes that this press has only stopped: they may stand beyond their end or between two pages.
    for (const o of pressed) if (o instanceof UIComponent) o.pane?.release(e.at - this.movedAt);
    if (dragged && !dragged.isDisposed) dragged.bubble(new UIEvent('dragEnd', dragged, e.x, e.y));
    under?.bubble(new UIEvent('up', under, e.x, e.y));
    // The pressed objects get the "up" event too, wherever the finger lifts.
    const heard = lineage(under);
    for (const o of pressed) if (!heard.includes(o) && !o.isDisposed) o.hear(new UIEvent('up', pressed[0]!, e.x, e.y));
    this.hover(under, e.x, e.y);
  }

  /** The stage raises "click" after all "up" listeners have run. */
  private click(e: StagePointer): void {
    const target = this.released;
    this.released = null;
    // The tap is reported where the press began, because the finger may have lifted beside the object.
    const tap = { ...this.start, at: e.at };
    if (target && !target.isDisposed && target.onStage && !this.root.rests(tap)) this.root.tap(target, tap);
    // The tap may have opened something under the pointer, which the tooltip of the object below would cover.
    if (target) this.hover(this.root.hitTest(e.x, e.y), e.x, e.y);
  }

  private wheel(e: StagePointer): void {
    for (const o of lineage(this.root.hitTest(e.x, e.y))) {
      const pane = o instanceof UIComponent ? o.pane : null;
      if (pane && (pane.takes(0, e.deltaY) || pane.takes(e.deltaY, 0))) return pane.wheel(e.deltaY);
    }
  }

  private hover(target: UIObject | null, x: number, y: number): void {
    if (target === (this.hovered[0] ?? null)) return;
    const before = this.hovered;
    const now = (this.hovered = lineage(target));
    for (const o of before) if (!now.includes(o) && !o.isDisposed) this.crossed('out', o, x, y);
    for (const o of now) if (!before.includes(o)) this.crossed('over', o, x, y);
    const tip = now.find((o) => o.tooltips);
    if (tip !== before.find((o) => o.tooltips)) this.root.showTooltips(tip?.tooltips ?? '', this.pressed.length ? uiConfig.holdDelay : uiConfig.tooltipDelay);
  }
  private crossed(type: 'over' | 'out', o: UIObject, x: number, y: number): void {
    if (o instanceof UIButton) o.setPointer(type === 'over' && this.button === o, type === 'over');
    o.hear(new UIEvent(type, o, x, y));
  }
  private tell(type: UIEventType, target: UIObject, e: StagePointer): void {
    for (let o: UIObject | null = target; o; o = o.parent) {
      if (o.hasListener(type)) return target.bubble(new UIEvent(type, target, e.x, e.y));
    }
  }
}

/** A tap belongs to the innermost object that was both pressed and released. */
function commonOf(pressed: readonly UIObject[], under: UIObject | null): UIObject | null {
  for (; under; under = under.parent) if (pressed.includes(under)) return under;
  return null;
}
