import type { Canvas } from '@napi-rs/canvas';
import { SHINY, species } from '../../../../content/art/species.ts';
import { pixelDrawing } from './pixel.ts';

const done = new Map<number, Promise<Canvas>>();

/** The creature of a pet id (its shiny twin too), as pixel art looking at the player. */
export function creature(id: number): Promise<Canvas> {
  let image = done.get(id);
  if (!image) {
    const own = species.find((s) => s.id === id), plain = own ?? species.find((s) => s.id + SHINY === id) ?? species[0]!;
    done.set(id, (image = pixelDrawing(40, `noto:${plain.look.icon}`, (plain.look.hue ?? 0) + (own ? 0 : 70))));
  }
  return image;
}
