import { loader } from '@/platform/load/loader.ts';
import { UIPackage } from '@/platform/ui/index.ts';
import { GameConst } from '../constants.ts';

/** Makes a package usable whose files are loaded; one that is there already gets its pictures back when something shows them. */
export async function addPackage(file: string): Promise<UIPackage | null> {
  const path = GameConst.UIPK_DIR + file;
  const added = UIPackage.add(path) ?? ((await loadAgain(`${path}.txt`)) ? UIPackage.add(path) : null);
  // Still damaged: it must not count as loaded for whoever wants it next.
  if (!added) loader.distrust(`${path}.txt`);
  return added;
}

/** The same, and its pictures stay until `unloadPackage`; answers when all are there. Only the description tells how many atlases there are. */
export async function loadPackage(file: string): Promise<boolean> {
  return !!(await (await addPackage(file))?.loadAssets());
}

/** For a description that has arrived and can't be read. */
async function loadAgain(url: string): Promise<boolean> {
  if (!loader.has(url)) return false;
  loader.distrust(url);
  return loader.load([{ url, type: 'buffer' }]);
}

/** Frees the pictures of a package as soon as no living window shows them; the package itself stays known. */
export function unloadPackage(file: string): void {
  for (const p of UIPackage.all()) if (p.path === GameConst.UIPK_DIR + file) p.unloadAssets();
}

/** An atlas of a package that is known: it goes with that, and only then. */
export function isPackagePicture(url: string): boolean {
  return [...UIPackage.all()].some((p) => url.startsWith(`${p.path}_atlas`));
}

/** "res/uipk/comm.txt" is the package file "comm". */
export function packageFileOf(url: string): string {
  return url.slice(url.lastIndexOf('/') + 1, url.lastIndexOf('.'));
}
