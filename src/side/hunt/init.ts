/*
 * Makes the treasure-hunt windows, row classes and red point known to the UI. The maps below serve
 * twice: at run time for registration, and in the type declarations, which give the names their
 * classes.
 */
import { getTreasureInfo } from '@/config/queries/modes/modes.ts';
import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, RedPointConst, registerRedPoints, registerWindows, UIQueueName } from '@/ui/index.ts';
import { UI_寻宝队_任务详情, UI_寻宝队_派遣精灵 } from './dispatch.ts';
import { VT_寻宝队_任务, VT_寻宝队_任务条件, VT_寻宝队_派遣的精灵 } from './rows.ts';
import { UI_寻宝队_主界面 } from './window.ts';

const windows = { UI_寻宝队_主界面, UI_寻宝队_派遣精灵, UI_寻宝队_任务详情 };
/**
 * Two row layouts share one class, which therefore has to cope with parts that only one of them
 * has.
 */
const components = {
  '寻宝队/寻宝队_vt_任务': VT_寻宝队_任务, '寻宝队/寻宝队_vt_任务02': VT_寻宝队_任务, '寻宝队/寻宝队_vt_任务条件标签': VT_寻宝队_任务条件, '寻宝队/寻宝队_vt_派遣队列': VT_寻宝队_派遣的精灵,
} as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

/** Whether a party has finished its task. */
const isPartyBack = () => !!data().searchData.taskArr?.some(({ StartTime, TreasureCfgId }) => StartTime > 0 && GameTimeMgr.getInstance().secondTime - StartTime >= (getTreasureInfo(TreasureCfgId)?.TaskTime ?? Infinity));

export function init(): void {
  bindComponents(components);
  registerWindows(windows, { UI_寻宝队_派遣精灵: UIQueueName.寻宝队, UI_寻宝队_任务详情: UIQueueName.寻宝队 });
  // The data is requested only once the feature is unlocked. Until taskArr exists isPartyBack is
  // false, and a task without a config row never counts as finished, since its duration falls back
  // to Infinity.
  registerRedPoints({ [RedPointConst.TITLE_TREASURE]: isPartyBack }, () => isFeatureUnlocked('btn_search') && data().searchData.getSearchData(null, false));
}
