import { AudioMgr } from '@/framework/audio.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { killTweens, tween, tweenValues } from '@/platform/tween.ts';
import { type UIComponent, UIList, type UIObject } from '@/platform/ui/index.ts';

const RISING_ROWS = 8;

/**
 * Draws an object away from its place, which stays what it is: taps, layout and pins know nothing of it, and whatever
 * moves the object brings it back.
 */
export function shift(o: UIObject, x: number, y: number): void {
  if (!o.isDisposed) o.display.pivot.set(o.pivotX * o.width - x, o.pivotY * o.height - y);
}

/** Until a window has come, a tap beside it is meant for what it covers. */
export const arriving = new WeakSet<UIObject>();

/** A window comes in: larger, clearer, its first rows one after the other. */
export function arrive(view: UIComponent, animated: boolean, done?: () => void): void {
  killTweens(view, 'scaleX', 'alpha');
  view.setPivot(0.5, 0.5);
  if (!animated) {
    arriving.delete(view);
    view.setScale(1, 1);
    view.alpha = 1;
    return done?.();
  }
  arriving.add(view);
  view.setScale(0.86, 0.86);
  view.alpha = 0;
  tween(view, { alpha: 1 }, 0.12);
  tween(view, { scaleX: 1, scaleY: 1 }, 0.22).ease('backOut').onEnd(() => {
    arriving.delete(view);
    done?.();
  });
  // The rows come with the window's first data, after this.
  tweenValues(view, 0, 1, 0.02).onEnd(() => view.children.forEach((child) => child instanceof UIList && riseRows(child)));
}
function riseRows(list: UIList): void {
  list.children.slice(0, RISING_ROWS).forEach((row, i) => {
    shift(row, 0, 16);
    tweenValues(row, 16, 0, 0.16, ([y]) => shift(row, 0, y!)).delay(i * 0.03);
  });
}

/** Views that still fade while their windows have ended. */
export const leaving = new WeakSet<UIObject>();

/** What is still to be done when they have gone. */
const ends = new Map<UIComponent, () => void>();

/** From now on taps reach what lies below. */
export function letThrough(view: UIComponent, done: () => void): void {
  view.touchable = false;
  leaving.add(view);
  ends.set(view, done);
}
export function leave(view: UIComponent, done: () => void): void {
  killTweens(view);
  letThrough(view, done);
  view.setPivot(0.5, 0.5);
  tween(view, { scaleX: 0.94, scaleY: 0.94, alpha: 0 }, 0.11).onEnd(() => end(view));
}
function end(view: UIComponent): void {
  const done = ends.get(view);
  hasLeft(view);
  done?.();
}
/** Nothing is left to be done. */
export const hasLeft = (view: UIComponent) => void ends.delete(view);
/** At once: another scene takes away the pictures that they still show. */
export function endLeaving(): void {
  // The end of a window's last frame is the beginning of its fading: a view comes up twice.
  for (const view of ends.keys()) {
    killTweens(view);
    end(view);
  }
}

/** What can't be done now shakes its head. */
export function refuse(o: UIObject): void {
  AudioMgr.inst.playSound(UrlConst.Audio_不行);
  killTweens(o, 'refuse');
  tweenValues(o, 0, 1, 0.24, ([t]) => shift(o, Math.sin(t! * Math.PI * 6) * 6 * (1 - t!), 0), ['refuse']).ease('linear');
}
