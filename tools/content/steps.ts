/** One part of the content build: `steps/<name>.ts` exports its `run`. */
export interface Step {
  name: string;
  /**
   * Files and folders that the step reads, relative to the repository's root.
   * Its own code and everything that this imports are added automatically.
   */
  inputs?: string[];
  /** Steps whose output this step reads. */
  after?: string[];
  /** Files of that output that the step reads. It doesn't run again when only other files change. Default: the whole output. */
  reads?: string[];
  /** Whether the step takes seconds. It then runs in a process of its own, at the same time as others. */
  slow?: true;
}

const table = (name: string) => `build/world/res/config_data/${name}.json`;

/** The slowest steps come first, because steps start in this order. */
const regularSteps: Step[] = [
  { name: 'music', slow: true },
  { name: 'tables', inputs: ['content/tables', 'content/art', 'tools/tables'] },
  { name: 'icons', slow: true, after: ['tables'], reads: ['item', 'skill', 'avatar'].map(table) },
  { name: 'pictures', slow: true, inputs: ['content/pictures/big.xml'] },
  { name: 'battles', slow: true },
  { name: 'scenes', slow: true },
  { name: 'roads', slow: true },
  { name: 'sprites', slow: true },
  { name: 'sound', slow: true, after: ['tables', 'music'], reads: [table('skill')] },
  { name: 'proto', inputs: ['proto'] },
  { name: 'ui', inputs: ['content/ui'] },
  { name: 'packages', after: ['ui', 'icons'] },
  { name: 'font', slow: true, inputs: ['content', 'src', 'server', 'proto'], after: ['tables', 'ui', 'proto'] },
  { name: 'packs', after: ['tables', 'scenes', 'battles', 'roads'] },
  { name: 'tips', inputs: ['src'], after: ['tables', 'ui', 'proto'] },
  { name: 'files', inputs: ['content/ui/comm/scenes'], after: ['tables', 'icons', 'pictures', 'scenes', 'battles', 'roads', 'sprites', 'sound'] },
];

export const steps: Step[] = [...regularSteps, { name: 'manifest', after: regularSteps.map((s) => s.name) }];
