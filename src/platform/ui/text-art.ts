import { Rectangle } from 'pixi.js';
import { loader } from '../loader.ts';
import type { Picture } from '../texture.ts';
import { Art } from './art.ts';
import { findArt } from './package.ts';

const loaded = new WeakMap<Picture, Art>();

/** A picture inside a text: of a package, or a file that has been loaded. */
export function textArt(address: string): Art | null {
  if (address.startsWith('ui://')) return findArt(address);
  const picture = loader.get<Picture>(address);
  if (!picture?.image) return null;
  let art = loaded.get(picture);
  if (!art) {
    art = new Art(new Rectangle(0, 0, picture.width, picture.height));
    art.image = picture.image;
    loaded.set(picture, art);
  }
  return art;
}
