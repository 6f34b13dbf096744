import type { Canvas } from '@napi-rs/canvas';
import { clothes, feet, heads, people, portraitOfHead } from '../../../../content/art/wardrobe.ts';
import { drawCloseUp, type Outfit, poses, drawWholePerson } from '../../art/person.ts';
import { drawPetIcon } from '../../art/pet.ts';

const canvasCache = new Map<number, Promise<Canvas>>();

/** Draws a pet as pixel art, seen from the front. Shiny pets have ids of their own. */
export function drawPetCanvas(id: number): Promise<Canvas> {
  let image = canvasCache.get(id);
  if (!image) canvasCache.set(id, (image = drawPetIcon(id, 40).then((icon) => icon.canvas())));
  return image;
}

/** Outfit of a person on the map, by the name of their sheet, or of a player, by the id of a suit. */
function outfitOf(name: string): Outfit {
  const suit = <T extends { id: number }>(parts: readonly T[]) => parts.find((p) => p.id === Number(name));
  return people[name] ?? { head: suit(heads), clothes: suit(clothes), feet: suit(feet) };
}
/** Draws a person who looks at the player. `times`: size, as a multiple of the size on the map. */
export function drawPersonCanvas(name: string, times: 1 | 2 | 3): Canvas {
  return (times === 1 ? drawWholePerson(outfitOf(name), 'down', poses.walk[0]!) : drawCloseUp(outfitOf(name), times)).canvas();
}
/** Head and shoulders of a player by the id of the portrait. */
export function drawFaceCanvas(portrait: number): Canvas {
  const i = Math.max(0, heads.findIndex(({ id }) => portraitOfHead(id) === portrait)), head = heads[i]!;
  return drawCloseUp({ head, clothes: clothes.find(({ id }) => id === head.id) ?? clothes[i % clothes.length] }, 2).canvas();
}
