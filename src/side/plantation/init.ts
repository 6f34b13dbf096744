/*
 * Connects the garden's windows and components to the UI system and sets up the red point on its
 * main city entry. The objects below serve twice, as the lists to register and as the source of
 * the types, so a class added there is known in both places.
 */
import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import { FeatureRedPointIndex } from '@/data/enums.ts';
import { data } from '@/data/index.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, RedPointConst, registerRedPoints, registerWindows, UIQueueName } from '@/ui/index.ts';
import { VT_种植园_土地, VT_种植园_好友土地 } from './plot.ts';
import { UI_种植园_种植记录, VT_种植园_种植记录 } from './diary.ts';
import { UI_种植园_好友种植园详情 } from './friend-garden.ts';
import { UI_种植园_好友种植园列表, VT_种植园_好友列表对象 } from './friends.ts';
import { UI_种植园_赠与好友, VT_种植园_赠与好友 } from './gift.ts';
import { UI_种植园_仓库, UI_种植园_兑换种子 } from './seeds.ts';
import { extension_偷取 } from './steal.ts';
import { extension_浇水界面 } from './watering.ts';
import { UI_种植园_主界面 } from './window.ts';

/**
 * These windows share the 种植园 queue. The main window is registered without one.
 */
const queuedWindows = { UI_种植园_仓库, UI_种植园_兑换种子, UI_种植园_赠与好友, UI_种植园_种植记录, UI_种植园_好友种植园列表, UI_种植园_好友种植园详情 };
const windows = { UI_种植园_主界面, ...queuedWindows };
const components = {
  '种植园/种植园_vt_土地': VT_种植园_土地, '种植园/种植园_vt_好友': VT_种植园_好友土地, '种植园/种植园_浇水': extension_浇水界面, '种植园/种植园_偷取': extension_偷取,
  '种植园/VT_好友种植园': VT_种植园_好友列表对象, '种植园/VT_赠与好友': VT_种植园_赠与好友, '种植园/VT_种植记录': VT_种植园_种植记录,
} as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  registerWindows(windows, Object.fromEntries(Object.keys(queuedWindows).map((name) => [name, UIQueueName.种植园])));
  // A function and not a value, so the farm data is read each time the red point is checked.
  const isWaiting = () => data().farmData.hasWork || data().farmData.checkNote;
  registerRedPoints({ [RedPointConst.MAIN_CITY_TITLE_PLANT]: () => data().activity.isFeatureRed(FeatureRedPointIndex.PLANT, isWaiting) }, () => {
    // Players without the feature cause no garden requests.
    if (!isFeatureUnlocked('btn_plant')) return;
    data().farmData.getMyDatas(null, true);
    data().farmData.getFriendsData(null, true);
  });
}
