import { returnToPool, takeFromPool } from '@/platform/pool.ts';

/** How the loader decodes a file. */
export const LoadType = { JSON: 'json', IMAGE: 'image', BUFFER: 'buffer', TEXT: 'text', FONT: 'font', SOUND: 'sound' } as const;
export type LoadType = (typeof LoadType)[keyof typeof LoadType];

/** Kinds of archive: `PLFZIP` holds JSON files such as data tables, `PLFBZIP` scene files, `TEXTUREZIP` textures. */
export const PackType = { PLFZIP: 'PLFZIP', PLFBZIP: 'PLFBZIP', TEXTUREZIP: 'TEXTUREZIP' } as const;
export type PackType = (typeof PackType)[keyof typeof PackType];

/** What the loader holds in place of a pack's bytes once its content has been read. */
export const READ_PACK = 'read';

/** Kinds of 3D resource: a scene (.ls) or a prefab (.lh). */
export type Class3d = 'scene' | 'sprite';

export function isPackType(type: string | null): type is PackType {
  return type !== null && type in PackType;
}

/** One resource of a load group. */
export interface ResInfo {
  url: string;
  /** Null for a 3D resource. */
  type: LoadType | PackType | null;
  /** The kind of a pack: loading replaces its `type` by `BUFFER`. */
  myType: PackType | null;
  clas: Class3d | null;
  isKeepMemory: boolean;
  isUIPKPack: boolean;
  uipkPackageName: string | null;
  uipkAutoAddPackage: boolean;
  priority: number;
}

const POOL_NAME = 'ResInfo';

export function acquireResInfo(values: ResInfo): ResInfo {
  return Object.assign(takeFromPool<ResInfo>(POOL_NAME, () => ({}) as ResInfo), values);
}

export function releaseResInfo(info: ResInfo): void {
  returnToPool(POOL_NAME, info);
}
