import { loader } from '../../load/loader.ts';
import type { Picture } from '../../stage/texture.ts';
import { type Art, fileArt } from '../art.ts';
import { findArt } from '../files/package.ts';

/** A picture inside a text: of a package, or a file that has been loaded. */
export function textArt(address: string): Art | null {
  if (address.startsWith('ui://')) return findArt(address);
  const picture = loader.get<Picture>(address);
  return picture?.image ? fileArt(picture) : null;
}
