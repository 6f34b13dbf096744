import type { Canvas } from '@napi-rs/canvas';
import { clothes, feet, heads, people } from '../../../../content/art/wardrobe.ts';
import { poses, wholePerson } from '../../art/person.ts';
import { petIcon } from '../../art/pet.ts';

const done = new Map<number, Promise<Canvas>>();

/** The creature of a pet id (its shiny twin too), as pixel art looking at the player. */
export function creature(id: number): Promise<Canvas> {
  let image = done.get(id);
  if (!image) done.set(id, (image = petIcon(id, 40).then((icon) => icon.canvas())));
  return image;
}

/** A person who looks at the player: somebody of the map by sheet, or a player by the id of the suit. */
export function person(name: string): Canvas {
  const suit = <T extends { id: number }>(parts: readonly T[]) => parts.find((p) => p.id === Number(name));
  return wholePerson(people[name] ?? { head: suit(heads), clothes: suit(clothes), feet: suit(feet) }, 'down', poses.walk[0]!).canvas();
}
