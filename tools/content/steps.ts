import { PAINTERS } from './step.ts';

/** One part of the content build: `steps/<name>.ts` exports its `run`. */
export interface Step {
  name: string;
  /** Files and folders (from the repository's root) that its output depends on, besides its own file. */
  inputs: string[];
  /** Steps whose output it reads. */
  after?: string[];
  /** What it reads of their output, where that isn't all: it stays as it is when only other files change. */
  reads?: string[];
  /** Takes seconds: runs in a process of its own, beside others. */
  slow?: true;
}

const table = (name: string) => `build/world/res/config_data/${name}.json`;

/** Those that take longest first: they begin first. */
const known: Step[] = [
  { name: 'music', slow: true, inputs: ['content/sound/music.ts', 'tools/content/sound'] },
  { name: 'tables', inputs: ['content/tables', 'content/art/species.ts', 'tools/tables', 'tools/content/tables', 'tools/content/check'] },
  { name: 'icons', slow: true, inputs: PAINTERS, after: ['tables'], reads: ['item', 'skill', 'avatar'].map(table) },
  { name: 'pictures', slow: true, inputs: [...PAINTERS, 'content/pictures/big.xml', 'src/framework/paths'] },
  { name: 'battles', slow: true, inputs: ['content/scenes/battle', 'content/art/species.ts', 'tools/content/scenes', 'tools/content/art', 'src/platform/scene3d/gltf.ts'] },
  { name: 'scenes', slow: true, inputs: ['content/scenes', 'content/art', 'content/pictures/items.ts', 'tools/content/scenes', 'tools/content/art', 'src/platform/scene3d/gltf.ts'] },
  { name: 'sprites', slow: true, inputs: ['content/art', 'tools/content/art'] },
  { name: 'sound', slow: true, inputs: ['content/sound/effects.ts', 'content/art/species.ts', 'src/framework/paths', 'tools/content/sound'], after: ['tables', 'music'], reads: [table('skill')] },
  { name: 'proto', inputs: ['proto'] },
  { name: 'ui', inputs: [...PAINTERS, 'content/ui', 'tools/content/ui', 'src/platform/ui/format.ts'] },
  { name: 'packages', inputs: [], after: ['ui', 'icons'] },
  { name: 'font', slow: true, inputs: [], after: ['tables', 'ui'] },
  { name: 'packs', inputs: [], after: ['tables', 'scenes', 'battles'] },
  { name: 'tips', inputs: ['src', 'tools/content/check/tips.ts'], after: ['tables'] },
];

export const steps: Step[] = [...known, { name: 'manifest', inputs: [], after: known.map((s) => s.name) }];
