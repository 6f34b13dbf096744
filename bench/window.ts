import { Container, NineSliceSprite, Rectangle, Sprite, Text, Texture } from 'pixi.js';
import { loader } from '@/platform/load/loader.ts';
import { textPainter, Picture } from '@/platform/stage/texture.ts';
import type { NodeData, PackageData } from '@/platform/ui/files/format.ts';
import { UIPackage } from '@/platform/ui/index.ts';

/** Number of rows in the test window. Each has four objects: row, panel, icon and label. The window exists as a UI package and in bare PixiJS. */
export const ROW_COUNT = 75;
const getRowPosition = (i: number) => [(i % 3) * 210 + 5, Math.floor(i / 3) * 44 + 5] as const;

const label = { size: 18, color: '#ffffff' };
/** Text of a row. All rows differ, as in a real window, because equal texts would share one picture. */
export const getRowText = (i: number) => `Pellorin ${i}`;
const createRow = (i: number): NodeData[] => [
  { type: 'image', name: 'panel', xy: [0, 0], size: [200, 40], src: 'panel' },
  { type: 'image', name: 'icon', xy: [4, 4], size: [32, 32], src: 'icon' },
  { type: 'text', name: 'title', xy: [44, 8], size: [150, 24], text: { ...label, value: getRowText(i), fit: 'none' } },
];
const data: PackageData = {
  name: 'bench', file: 'bench', atlases: 1,
  pictures: { panel: { at: [0, 0, 0, 32, 32], nine: [8, 8, 8, 8] }, icon: { at: [0, 32, 0, 32, 32] } },
  components: {
    ...Object.fromEntries(Array.from({ length: ROW_COUNT }, (_, i) => [`row${i}`, { size: [200, 40], children: createRow(i) }])),
    window: {
      size: [640, 1136],
      children: Array.from({ length: ROW_COUNT }, (_, i) => ({ type: 'component', name: `row${i}`, xy: [...getRowPosition(i)], size: [200, 40], src: `row${i}` })),
    },
    list: { size: [640, 1000], children: [{ type: 'list', name: 'list', xy: [0, 0], size: [640, 1000], list: { item: 'row0', layout: 'column', gapY: 4 } }] },
  },
};

let atlas: Picture | null = null;

export function loadBenchPackage(): Picture {
  if (atlas) return atlas;
  // All texts are painted at once. Postponing some to the next frame would make this one look faster than it is.
  textPainter.isDone = () => true;
  const canvas = document.createElement('canvas');
  canvas.width = 64;
  canvas.height = 32;
  const pen = canvas.getContext('2d')!;
  pen.fillStyle = '#46688c';
  pen.fillRect(1, 1, 30, 30);
  pen.fillStyle = '#f0b040';
  pen.fillRect(36, 4, 24, 24);
  atlas = new Picture('res/uipk/bench_atlas0.png', canvas);
  loader.set(atlas.url, atlas);
  loader.set('res/uipk/bench.txt', JSON.stringify(data));
  UIPackage.add('res/uipk/bench');
  return atlas;
}

/** `first` is the number of the first row's text. Higher numbers give texts that haven't been drawn yet. */
export function createBareWindow(first = 0): Container {
  const source = loadBenchPackage().ui();
  const panel = new Texture({ source, frame: new Rectangle(0, 0, 32, 32) });
  const icon = new Texture({ source, frame: new Rectangle(32, 0, 32, 32) });
  const window = new Container();
  for (let i = 0; i < ROW_COUNT; i++) {
    const row = new Container();
    row.position.set(...getRowPosition(i));
    const back = new NineSliceSprite({ texture: panel, leftWidth: 8, topHeight: 8, rightWidth: 8, bottomHeight: 8, width: 200, height: 40 });
    const picture = new Sprite(icon);
    picture.position.set(4, 4);
    const title = new Text({ text: getRowText(first + i), style: { fontSize: label.size, fill: label.color } });
    title.position.set(44, 8);
    row.addChild(back, picture, title);
    window.addChild(row);
  }
  return window;
}
