/*
 * Registers the line-up windows and the auto-fight window, and opens the latter when a suitable
 * battle starts.
 */
import { data } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { registerWindows, showUI } from '@/ui/index.ts';
import { GYM_BATTLE_TYPES, UI_道馆_自动 } from './auto-fight.ts';
import { UI_我的阵容道馆挑战, UI_我的阵容道馆训练 } from './line-ups.ts';
import { UI_我的阵容道馆上阵 } from './placement.ts';

const windows = { UI_我的阵容道馆挑战, UI_我的阵容道馆训练, UI_我的阵容道馆上阵, UI_道馆_自动 };
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
}

export function init(): void {
  registerWindows(windows);
  ListenerMgr.inst.on(GameEventType.BattleStarted, windows, () => {
    // Both conditions are needed: `autoGymId` may still be set when a battle of another kind
    // starts, and a gym battle may be fought by hand.
    if (data().gymData.autoGymId > 0 && GYM_BATTLE_TYPES.includes(data().battleData.type)) showUI(UI_道馆_自动);
  });
}
