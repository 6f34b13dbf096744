import type { Canvas } from '@napi-rs/canvas';
import { petIcon } from '../../art/pet.ts';

const done = new Map<number, Promise<Canvas>>();

/** The creature of a pet id (its shiny twin too), as pixel art looking at the player. */
export function creature(id: number): Promise<Canvas> {
  let image = done.get(id);
  if (!image) done.set(id, (image = petIcon(id, 40).then((icon) => icon.canvas())));
  return image;
}
