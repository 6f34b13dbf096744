// The bare PixiJS windows use PixiJS's own texts, which the game doesn't. The renderer must know them when it is created.
import 'pixi.js/text';
import { errorReporting } from '@/platform/error-reporting.ts';
import { loader } from '@/platform/load/loader.ts';
import { stage } from '@/platform/stage/stage.ts';
import { roundSettings } from './compare.ts';
import type { Result, Row } from './row.ts';

const rowLoaders = import.meta.glob<{ row: Row }>(['./rows/*.ts', '!./rows/*.node.ts']);

errorReporting.strict = true;
loader.basePath = '/world/';

async function runRow(file: string, roundFactor: number): Promise<Result> {
  let title = file;
  roundSettings.factor = roundFactor;
  try {
    const { row } = await rowLoaders[file]!();
    title = row.title;
    return { title, goal: row.goal, unit: row.unit, value: await row.run() };
  } catch (error) {
    return { title, goal: 0, error: error instanceof Error ? error.message : String(error) };
  }
}

await stage.init(document.querySelector('canvas')!);
Object.assign(globalThis, { bench: { files: Object.keys(rowLoaders), runRow } });
