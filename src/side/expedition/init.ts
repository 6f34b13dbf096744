/*
 * Registers the expedition's components, windows, scene and red point. `isWaiting` serves twice:
 * it is the condition handed to the red point, and while it is false it lets the second callback
 * ask for the expedition data. The interface declarations take their types from the registered
 * objects, so a new window or component needs an entry only there.
 */
import { FeatureRedPointIndex } from '@/data/enums.ts';
import { data } from '@/data/index.ts';
import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import { ItemId } from '@/framework/ids.ts';
import { registerScene } from '@/framework/scenes/scene-registry.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, RedPointConst, registerRedPoints, registerWindows } from '@/ui/index.ts';
import { Extension_远征挑战 } from './challenge.ts';
import { UI_远征_层信息, VT_远征_层 } from './floor-row.ts';
import { YuanZhengScene } from './scene.ts';
import { UI_远征_队伍状态 } from './squad.ts';
import { Extension_远征补给, UI_远征_补给选择 } from './supply.ts';
import { UI_远征_主界面 } from './window.ts';

const windows = { UI_远征_主界面, UI_远征_队伍状态, UI_远征_层信息, UI_远征_补给选择 };
/**
 * The keys are layout paths and must match those that the classes pass to `parts`.
 */
const components = { '远征/远征_挑战': Extension_远征挑战, '远征/远征_补给选择': Extension_远征补给, '远征/listitem_远征_层': VT_远征_层 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

/** Whether the player has a ticket for a new journey or can open a box. */
const isWaiting = () => data().bagData.getItemAmount(ItemId.远征入场券) > 0 || data().expeditionData.claimableBox >= 0;

export function init(): void {
  bindComponents(components);
  registerWindows(windows);
  registerScene(YuanZhengScene);
  // The second callback calls `getExpeditionData` only if the feature is unlocked and nothing is
  // waiting yet; once a ticket or box is known, the call is skipped.
  registerRedPoints(
    { [RedPointConst.MAIN_CITY_TITLE_YUANZHENG]: () => data().activity.isFeatureRed(FeatureRedPointIndex.Expedition, isWaiting) },
    () => isFeatureUnlocked('btn_expedition') && !isWaiting() && data().expeditionData.getExpeditionData(),
  );
}
