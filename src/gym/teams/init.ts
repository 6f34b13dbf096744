import type { Made } from '@/platform/ui/index.ts';
import { registerWindows } from '@/ui/index.ts';
import { UI_我的阵容道馆挑战, UI_我的阵容道馆训练 } from './line-ups.ts';
import { UI_我的阵容道馆上阵 } from './placement.ts';

const windows = { UI_我的阵容道馆挑战, UI_我的阵容道馆训练, UI_我的阵容道馆上阵 };
declare module '@/ui/windows/registry.ts' {
  interface Windows extends Made<typeof windows> {}
}

export function init(): void {
  registerWindows(windows);
}
