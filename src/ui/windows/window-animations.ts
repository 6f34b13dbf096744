import { AudioMgr } from '@/framework/audio.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { stage } from '@/platform/stage/stage.ts';
import { killTweens, tween, tweenValues } from '@/platform/tween.ts';
import { type UIComponent, UIList, type UIObject, uiRoot } from '@/platform/ui/index.ts';

const RISING_ROW_COUNT = 8;

/**
 * Draws an object at an offset, without changing its position: taps, layout and pins ignore the offset, and the next change
 * of the position removes it.
 */
export function setDrawOffset(o: UIObject, x: number, y: number): void {
  if (!o.isDisposed) o.display.pivot.set(o.pivotX * o.width - x, o.pivotY * o.height - y);
}

/** Windows whose opening animation still runs. A tap beside them doesn't close them yet: it was meant for what they cover. */
export const openingViews = new WeakSet<UIObject>();

/** Plays the opening animation of a window: it grows and fades in, and its first rows rise one after the other. */
export function animateOpening(view: UIComponent, animated: boolean, done?: () => void): void {
  killTweens(view, 'scaleX', 'alpha');
  view.setPivot(0.5, 0.5);
  if (!animated) {
    openingViews.delete(view);
    view.setScale(1, 1);
    view.alpha = 1;
    return done?.();
  }
  openingViews.add(view);
  view.setScale(0.86, 0.86);
  view.alpha = 0;
  tween(view, { alpha: 1 }, 0.12);
  tween(view, { scaleX: 1, scaleY: 1 }, 0.22).ease('backOut').onEnd(() => {
    openingViews.delete(view);
    done?.();
  });
  // Delayed, because the rows are created with the window's first data, after this call.
  tweenValues(view, 0, 1, 0.02).onEnd(() => view.children.forEach((child) => child instanceof UIList && riseRows(child)));
}
function riseRows(list: UIList): void {
  list.children.slice(0, RISING_ROW_COUNT).forEach((row, i) => {
    setDrawOffset(row, 0, 16);
    tweenValues(row, 16, 0, 0.16, ([y]) => setDrawOffset(row, 0, y!)).delay(i * 0.03);
  });
}

/** Views that still fade out after their windows have ended. */
export const closingViews = new WeakSet<UIObject>();

/** Key: closing view; value: function that completes the closing. */
const closeCallbacks = new Map<UIComponent, () => void>();

/** Lets taps through a closing view. `done` is called if `finishClosing` ends the closing early. */
export function letTapsThrough(view: UIComponent, done: () => void): void {
  view.touchable = false;
  closingViews.add(view);
  closeCallbacks.set(view, done);
}
export function animateClosing(view: UIComponent, done: () => void): void {
  killTweens(view);
  letTapsThrough(view, done);
  view.setPivot(0.5, 0.5);
  tween(view, { scaleX: 0.94, scaleY: 0.94, alpha: 0 }, 0.11).onEnd(() => completeClosing(view));
}
function completeClosing(view: UIComponent): void {
  const done = closeCallbacks.get(view);
  removeCloseCallback(view);
  done?.();
}
export const removeCloseCallback = (view: UIComponent) => void closeCallbacks.delete(view);
/** Ends all closing animations at once, because the next scene frees the pictures that they still show. */
export function finishClosing(): void {
  // The loop may reach a view twice: the callback of a closed window may start to fade out the view, which adds it to the map again.
  for (const view of closeCallbacks.keys()) {
    killTweens(view);
    completeClosing(view);
  }
}

/** Longest time that a slow phone takes to build what a cover has hidden, in milliseconds. */
const LONGEST_BUILD_MS = 2000;
/**
 * Called when a window that has covered the whole screen opens the view. Ignores the taps that were still meant for it: players see it until the
 * next picture is drawn, and need a moment to notice that it is gone. Otherwise such a tap would press a button that nobody has seen yet.
 */
export function ignoreTapsOnCover(): void {
  uiRoot.ignoreTapsOn(uiRoot, LONGEST_BUILD_MS);
  stage.once('drawn', uiRoot, onUncovered);
}
const onUncovered = () => uiRoot.ignoreTapsOn(uiRoot);

/** Shakes an object and plays a sound, to show that its action isn't possible now. */
export function showRefusal(o: UIObject): void {
  AudioMgr.inst.playSound(UrlConst.Audio_不行);
  killTweens(o, 'refuse');
  tweenValues(o, 0, 1, 0.24, ([t]) => setDrawOffset(o, Math.sin(t! * Math.PI * 6) * 6 * (1 - t!), 0), ['refuse']).ease('linear');
}
