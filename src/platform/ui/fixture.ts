import { createCanvas } from '@napi-rs/canvas';
import { stage } from '../stage/stage.ts';
import { loader } from '../load/loader.ts';
import { Picture, type ImageLike } from '../stage/texture.ts';
import type { ComponentData, NodeData, PackageData } from './files/format.ts';
import { UIPackage } from './files/package.ts';

/** Number of packages made so far, which makes their names unique. */
let packageCount = 0;

export function child(type: NodeData['type'], name: string, more: Partial<NodeData> = {}): NodeData {
  return { type, name, xy: [0, 0], size: [100, 40], ...more };
}

export function createTextData(value: string): NodeData['text'] {
  return { value, size: 20, color: '#000000', fit: 'both' };
}

/** Adds a small package for tests and returns its name. Its pictures are `red` and `blue` (plain) and `panel` (nine-slice). */
export function addTestPackage(components: Record<string, ComponentData>, more: Partial<PackageData> = {}): string {
  if (!stage.ui.parent) stage.initHeadless();
  const file = `fixture${++packageCount}`;
  const data: PackageData = {
    name: file, file, atlases: 1,
    pictures: { red: { at: [0, 0, 0, 16, 16] }, blue: { at: [0, 16, 0, 16, 16] }, panel: { at: [0, 0, 0, 32, 32], nine: [8, 8, 8, 8] } },
    components, ...more,
  };
  loader.set(`${file}.txt`, new TextEncoder().encode(JSON.stringify(data)));
  loader.set(`${file}_atlas0.png`, new Picture(`${file}_atlas0.png`, createCanvas(64, 64) as unknown as ImageLike));
  UIPackage.add(file);
  return file;
}
