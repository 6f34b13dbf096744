import { loader } from '@/platform/load/loader.ts';
import { UIPackage } from '@/platform/ui/index.ts';
import { GameConst } from '../constants.ts';
import { isLoadingPackage } from '../host/settings.ts';

/** Makes a UI package usable once its files are loaded. If the package was added before, its freed pictures load again when something shows them. */
export async function addPackage(file: string): Promise<UIPackage | null> {
  const path = GameConst.UIPK_DIR + file;
  const added = UIPackage.add(path) ?? ((await reloadIfDamaged(`${path}.txt`)) ? UIPackage.add(path) : null);
  // Still damaged: drop the file, so that the next caller loads it again.
  if (!added) loader.markDamaged(`${path}.txt`);
  return added;
}

/** Like `addPackage`, but also loads all pictures and keeps them until `unloadPackage`. Resolves to whether all are loaded. */
export async function loadPackage(file: string): Promise<boolean> {
  return !!(await (await addPackage(file))?.loadAssets());
}

/** If a package description is loaded but can't be read, downloads it again. */
async function reloadIfDamaged(url: string): Promise<boolean> {
  if (!loader.has(url)) return false;
  loader.markDamaged(url);
  return loader.load([{ url, type: 'buffer' }]);
}

/** Frees the pictures of a package as soon as no open window shows them. The package itself stays known. */
export function unloadPackage(file: string): void {
  for (const p of UIPackage.all()) if (p.path === GameConst.UIPK_DIR + file) p.unloadAssets();
}

/** Forgets all packages except the loading package, because the next start may load new versions of them. */
export function forgetPackages(): void {
  for (const p of UIPackage.all()) if (!isLoadingPackage(p.path)) UIPackage.remove(p.name);
}

/** Whether a file is a picture of a known package. Such a picture is freed only with its package. */
export function isPackagePicture(url: string): boolean {
  return [...UIPackage.all()].some((p) => url.startsWith(`${p.path}_atlas`));
}

/** "res/uipk/comm.txt" is the package file "comm". */
export function getPackageFile(url: string): string {
  return url.slice(url.lastIndexOf('/') + 1, url.lastIndexOf('.'));
}
