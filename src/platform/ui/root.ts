import { type StagePointer, stage } from '../stage/stage.ts';
import { systemTimer, updateTimer } from '../timer.ts';
import { UIComponent } from './component.ts';
import { uiConfig } from './config.ts';
import { UIEvent } from './event.ts';
import { fontListener } from './letters/layout.ts';
import { getLineage, roots, type UIObject } from './object.ts';
import { UIPackage } from './files/package.ts';
import { clearPaintedTexts } from './letters/painted.ts';
import { getTextResolution } from './letters/textnode.ts';
import { moveTo } from './lists/rows.ts';
import { UIButton } from './elements/button.ts';
import { UIText } from './elements/text.ts';

/** A second tap is hasty if it follows the first within HASTY_MS milliseconds and HASTY_DISTANCE pixels. See `isHasty`. */
const HASTY_MS = 300, HASTY_DISTANCE = 40;
type Tap = Pick<StagePointer, 'x' | 'y' | 'at'>;

/** The object that holds all others. It fills the screen, and shows pop-ups and tooltips above the rest. */
export class UIRoot extends UIComponent {
  private popups: { object: UIObject; beside: UIObject | null }[] = [];
  private closedPopups = new Set<UIObject>();
  private tip: UIObject | null = null;

  constructor() {
    super();
    this.name = 'root';
    roots.main = this;
    stage.ui.addChild(this.display);
    // The stage asks PixiJS what lies under a pointer. For PixiJS, all windows together are one object with this hit area.
    this.display.eventMode = 'static';
    this.display.hitArea = { contains: (x: number, y: number) => this.hitTest(x, y) !== null };
    stage.on('resize', this, this.fitStage);
    this.fitStage();
    this.setOnStage(true);
    fontListener.onFontLoaded = () => updateTimer.callLater(this, this.repaintTexts);
  }
  private repaintTexts(): void {
    clearPaintedTexts();
    forEachText(this, (t) => t.refresh());
  }
  private paintedResolution = 0;
  private fitStage(): void {
    this.setSize(stage.width, stage.height);
    const resolution = getTextResolution();
    if (this.paintedResolution && this.paintedResolution !== resolution) forEachText(this, (t) => t.display.invalidate());
    this.paintedResolution = resolution;
  }

  /** While `touchable` is false, no window takes taps. */
  override hitTest(x: number, y: number): UIObject | null {
    return this.touchable ? super.hitTest(x, y) : null;
  }

  /**
   * Shows a pop-up above everything else: below or above the control `beside`, or in the middle of the screen without one.
   * It closes at a press outside of it or with `hidePopup`, and then raises `hidden`.
   */
  showPopup(popup: UIObject, beside: UIObject | null = null, side: 'auto' | 'up' | 'down' = 'auto'): void {
    this.popups = this.popups.filter((p) => p.object !== popup);
    this.popups.push({ object: popup, beside });
    this.addChild(popup);
    this.setChildIndex(popup, this.numChildren - 1);
    if (!beside) return popup.center();
    const from = beside.localToLocal(this, 0, 0);
    const to = beside.localToLocal(this, beside.width, beside.height);
    const up = side === 'up' || (side === 'auto' && to.y + popup.height > this.height && from.y >= popup.height);
    this.placeInside(popup, from.x, up ? from.y - popup.height : to.y);
  }
  /** Hides one pop-up, or all. */
  hidePopup(popup: UIObject | null = null): void {
    const gone = this.popups.filter((p) => !popup || p.object === popup);
    this.popups = this.popups.filter((p) => !gone.includes(p));
    for (const { object } of gone) {
      this.removeChild(object);
      object.emit('hidden');
    }
  }
  /** Called when a press begins. Closes all pop-ups, or only those above the pop-up that is pressed. */
  closePopupsAbove(target: UIObject | null): void {
    this.closedPopups.clear();
    for (const { object } of this.popups.slice().reverse()) {
      if (getLineage(target).includes(object)) return;
      this.closedPopups.add(object);
      this.hidePopup(object);
    }
  }
  /** Whether the last press has closed this pop-up, or any pop-up if none is given. */
  hasClosedPopup(popup: UIObject | null = null): boolean {
    return popup ? this.closedPopups.has(popup) : this.closedPopups.size > 0;
  }

  /** Shows a tooltip after `delay` milliseconds. An empty text hides it. */
  showTooltip(text: string, delay = uiConfig.tooltipDelay): void {
    this.hideTooltip();
    if (text && uiConfig.tooltipsComponent) systemTimer.once(delay, this, this.showTooltipNow, [text]);
  }
  get isTooltipShown(): boolean {
    return !!this.tip?.parent;
  }
  hideTooltip(): void {
    systemTimer.clear(this, this.showTooltipNow);
    this.tip?.dispose();
    this.tip = null;
  }
  private showTooltipNow(text: string): void {
    const { x, y } = this.pointer;
    // Opening windows slide past a resting pointer, so the object with this tooltip may no longer be under it.
    if (!getLineage(this.hitTest(x, y)).some((o) => o.tooltipText === text)) return;
    const tip = (this.tip = UIPackage.createByUrl(uiConfig.tooltipsComponent));
    if (!tip) return;
    tip.touchable = false;
    this.addChild(tip);
    tip.text = text;
    this.placeInside(tip, x + 10, y - tip.height - 20 > 0 ? y - tip.height - 20 : y + 30);
  }
  /** Last position of the pointer. While several fingers are down, that of the first one. */
  readonly pointer = { x: 0, y: 0 };
  /** Whether the pointer has moved too far from `from` for a tap. */
  hasWandered(from: { x: number; y: number }): boolean {
    return Math.hypot(this.pointer.x - from.x, this.pointer.y - from.y) * stage.scale >= uiConfig.tapSlop;
  }

  /** The object that took the player's tap. Set only while its listeners run, and functions of `continueTap`. */
  tappedObject: UIObject | null = null;
  private lastTap = { target: null as UIObject | null, x: 0, y: 0, at: 0 };
  tap(target: UIObject, { x, y, at }: Tap): void {
    this.tappedObject = findClickable(target);
    if (this.tappedObject) this.lastTap = { target: this.tappedObject, x, y, at };
    target.bubble(new UIEvent('click', target, x, y));
    this.tappedObject = null;
  }
  /** Returns `fn` for a timer that a tap starts, for example during an animation. What `fn` does still counts as done by the tap. */
  continueTap(fn: () => void): () => void {
    const { tappedObject } = this;
    return () => {
      this.tappedObject = tappedObject;
      try {
        fn();
      } finally {
        this.tappedObject = null;
      }
    };
  }
  /**
   * Whether a press here would be the second of two quick taps and hit something that the first has brought under the finger: a question,
   * a window, the button behind. The player can't have read it yet. An object that was there before takes every tap, however quick.
   */
  isHasty(x: number, y: number, at = performance.now()): boolean {
    const { lastTap } = this;
    if (Math.hypot(x - lastTap.x, y - lastTap.y) > HASTY_DISTANCE) return false;
    const there = findClickable(this.hitTest(lastTap.x, lastTap.y));
    return there !== lastTap.target && at - Math.max(lastTap.at, there?.addedToStageAt ?? 0) < HASTY_MS;
  }

  private ignoredArea: { from: { x: number; y: number }; to: { x: number; y: number }; until: number } | null = null;
  /** Ignores taps in the area of this object for `ms` milliseconds, also if the object disappears and others become visible behind it. */
  ignoreTapsOn(object: UIObject, ms = HASTY_MS): void {
    // A disposed object has no area any more.
    if (object.isDisposed) return;
    this.ignoredArea = { from: object.localToStage(0, 0), to: object.localToStage(object.width, object.height), until: performance.now() + ms };
  }
  isIgnored({ x, y, at }: Tap): boolean {
    if (!this.ignoredArea || at >= this.ignoredArea.until) return false;
    const { from, to } = this.ignoredArea;
    return x >= from.x && x <= to.x && y >= from.y && y <= to.y;
  }

  private placeInside(o: UIObject, x: number, y: number): void {
    const left = Math.max(0, Math.min(x, this.width - o.width));
    const top = Math.max(0, Math.min(y, this.height - o.height));
    moveTo(o, left, top);
  }
}

/** Returns the innermost object that reacts to a tap: a button, or one with a click listener. */
function findClickable(target: UIObject | null): UIObject | null {
  return getLineage(target).find((o) => o instanceof UIButton || o.hasListener('click') || o.hasListener('clickItem')) ?? null;
}

function forEachText(o: UIObject, run: (text: UIText) => void): void {
  if (o instanceof UIText) run(o);
  else if (o instanceof UIComponent) for (const c of o.children) forEachText(c, run);
}

export const uiRoot = new UIRoot();
