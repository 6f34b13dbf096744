import { UIPackage } from '@/platform/ui/index.ts';
import { GameConst } from './constants.ts';

/** How many living windows use each package file. */
const users = new Map<string, number>();

/** Makes a package usable whose files are loaded; one that is there already gets its pictures back. */
export function addPackage(file: string): void {
  UIPackage.add(GameConst.UIPK_DIR + file).loadAssets();
}

export function usePackage(file: string): void {
  addPackage(file);
  users.set(file, (users.get(file) ?? 0) + 1);
}

export function leavePackage(file: string): void {
  const left = (users.get(file) ?? 0) - 1;
  if (left > 0) users.set(file, left);
  else users.delete(file);
}

/** Frees the pictures of a package unless a living window shows them; the package itself stays known. */
export function unloadPackage(file: string): void {
  if (!users.has(file)) UIPackage.find(GameConst.UIPK_DIR + file)?.unloadAssets();
}

/** "res/uipk/comm.txt" is the package file "comm". */
export function packageFileOf(url: string): string {
  return url.slice(url.lastIndexOf('/') + 1, url.lastIndexOf('.'));
}
