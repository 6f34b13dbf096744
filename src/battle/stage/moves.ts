import type { Vector3 } from 'three';
import type { Node3D, UnlitMaterial } from '@/platform/scene3d/index.ts';
import { gameTimer } from '@/platform/timer.ts';
import { killTweens, type Tween, tweenValues } from '@/platform/tween.ts';

/* Movements of a pet's figure besides its looping animation. The pet owns the tweens, which end with it and run on game time. */

const BLINKS = 8;

/** Arrival: the figure starts flat, grows slightly too tall, and settles. */
export function popUp(pet: object, root: Node3D): void {
  tweenValues(pet, 0.4, 1, 0.28, ([grown]) => root.localScale.set(1.5 - 0.5 * grown!, grown!, 1), ['size']).ease('backOut').useClock(gameTimer);
}

/** Reaction to a hit: the figure flashes white and half transparent by turns. */
export function blink(pet: object, surface: UnlitMaterial): void {
  killTweens(pet, 'light');
  tweenValues(pet, 0, BLINKS, 0.5, ([blinks], part) => {
    const on = part < 1 && Math.floor(blinks!) % 2 === 0, off = part < 1 && !on;
    surface.setBrightness(on ? 2 : 1);
    surface.alpha = off ? 0.35 : 1;
  }, ['light']).ease('linear').useClock(gameTimer);
}

/** Attack: the figure jumps towards the other side, wobbles there and returns. */
export function lunge(pet: object, root: Node3D, home: Vector3, [x, z]: readonly [number, number]): void {
  killTweens(pet, 'place', 'size');
  const place = (part: number) => root.localPosition.set(home.x + x * part, home.y, home.z + z * part);
  const move = (from: number, to: number, seconds: number) => tweenValues(pet, from, to, seconds, ([part]) => place(part!), ['place']).useClock(gameTimer);
  const wobble = (part: number) => (part < 1 ? 1 + (Math.random() * 2 - 1) * 0.1 : 1);
  move(0, 1, 0.25).ease('backOut').onEnd(() => {
    tweenValues(pet, 0, 1, 0.15, (_, part) => root.localScale.set(wobble(part), wobble(part), 1), ['size']).ease('linear').useClock(gameTimer).onEnd(() => move(1, 0, 0.1));
  });
}

/** Defeat: the figure darkens, then sinks into the ground. */
export function sink(pet: object, root: Node3D, surface: UnlitMaterial): Tween {
  killTweens(pet, 'light', 'size', 'place');
  surface.alpha = 1;
  surface.setBrightness(0.6);
  return tweenValues(pet, 1, 0, 0.5, ([height]) => root.localScale.set(1.3 - 0.3 * height!, Math.max(0, height!), 1), ['size']).ease('backOut').delay(0.5).useClock(gameTimer);
}
