/*
 * Registers one window class under its own name and adds it to the `Windows` type.
 */
import type { Made } from '@/platform/ui/index.ts';
import { registerWindows } from '@/ui/index.ts';
import { UI_在线奖励_主界面 } from './window.ts';

const windows = { UI_在线奖励_主界面 };
declare module '@/ui/windows/registry.ts' {
  interface Windows extends Made<typeof windows> {}
}

export function init(): void {
  registerWindows(windows);
}
