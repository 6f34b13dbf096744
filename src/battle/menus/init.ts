import type { Made } from '@/platform/ui/index.ts';
import { registerWindows } from '@/ui/index.ts';
import { UI_战斗_结算 } from './settlement.ts';

const windows = { UI_战斗_结算 };
declare module '@/ui/registry.ts' {
  interface Windows extends Made<typeof windows> {}
}

export function init(): void {
  registerWindows(windows);
}
