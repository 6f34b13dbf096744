/*
 * Registers the windows, row components and red points of the species collection, and declares
 * their types to the UI library.
 */
import type { ItemCollect } from '@proto';
import { data } from '@/data/index.ts';
import { DexBoxState } from '@/data/side/kiva-dex-data.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, RedPointConst, registerRedPoints, registerWindows, UIQueueName } from '@/ui/index.ts';
import { UI_图鉴_精灵信息 } from './card.ts';
import { UI_图鉴_奖励 } from './rewards.ts';
import { VT_图鉴_世代, VT_图鉴_收集奖励, VT_图鉴_精灵icon } from './rows.ts';
import { UI_图鉴_主界面 } from './window.ts';

const windows = { UI_图鉴_主界面, UI_图鉴_精灵信息, UI_图鉴_奖励 };
const components = { '图鉴/图鉴_VT_世代': VT_图鉴_世代, '图鉴/图鉴_VT_精灵icon': VT_图鉴_精灵icon, '图鉴/VT_图鉴_收集奖励': VT_图鉴_收集奖励 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

/**
 * A function rather than a constant, so the data is looked up when a red point is evaluated and
 * not when the module loads.
 */
const getDexData = () => data().kivaDexData;

export function init(): void {
  bindComponents(components);
  registerWindows(windows, { UI_图鉴_精灵信息: UIQueueName.图鉴, UI_图鉴_奖励: UIQueueName.图鉴 });
  registerRedPoints({
    [RedPointConst.MAIN_CITY_TITLE_ATLAS]: () => getDexData().getNewKivadexNum(),
    [RedPointConst.ATLAS_GEN]: (entries: readonly ItemCollect[]) => entries.some(({ IsNew }) => IsNew),
    // Looks at the reward boxes of the currently selected subtype, so a claimable box of another
    // one doesn't light this point.
    [RedPointConst.ATLAS_REWARD]: () => getDexData().getBoxStates(getDexData().subType).includes(DexBoxState.claimable),
  });
}
