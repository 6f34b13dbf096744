import { loader } from '../../load/loader.ts';
import type { Picture } from '../../stage/texture.ts';
import { type Art, getFileArt } from '../art.ts';
import { findArt } from '../files/package.ts';

/** Finds a picture for use inside a text: a package item, or a file that has already been loaded. */
export function findTextArt(address: string): Art | null {
  if (address.startsWith('ui://')) return findArt(address);
  const picture = loader.get<Picture>(address);
  return picture?.image ? getFileArt(picture) : null;
}
