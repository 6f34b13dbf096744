import { loader } from '../loader.ts';
import type { Picture } from '../texture.ts';
import { type Art, fileArt } from './art.ts';
import { findArt } from './package.ts';

/** A picture inside a text: of a package, or a file that has been loaded. */
export function textArt(address: string): Art | null {
  if (address.startsWith('ui://')) return findArt(address);
  const picture = loader.get<Picture>(address);
  return picture?.image ? fileArt(picture) : null;
}
