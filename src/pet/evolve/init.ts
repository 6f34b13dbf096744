/*
 * Makes the windows, components and hub pages for evolution, fusion and awakening known to the UI
 * system. `init` has to run before one of these windows is opened.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows, UIQueueName } from '@/ui/index.ts';
import { registerPages } from '../grow/pages.ts';
import { PAGE_资质 } from './aptitude.ts';
import { UI_背包_觉醒精灵选择 } from './awakening/awake-chooser.ts';
import { Head_觉醒 } from './awakening/awake-head.ts';
import { UI_背包_觉醒材料 } from './awakening/awake-material.ts';
import { UI_背包_觉醒说明 } from './awakening/awake-preview.ts';
import { VT_觉醒精灵素材 } from './awakening/awake-slot.ts';
import { UI_背包_觉醒成功 } from './awakening/awake-success.ts';
import { PAGE_觉醒 } from './awakening/awakening.ts';
import { UI_背包_进化分支 } from './branches.ts';
import { UI_背包_精灵进化 } from './evolution.ts';
import { UI_背包_精灵进化特效 } from './evolution-scene.ts';
import { ExchangePanel } from './exchange.ts';
import { UI_背包_资质融合 } from './fusion.ts';
import { UI_背包_精灵融合特效 } from './fusion-scene.ts';
import { UI_背包_资质融合_选择精灵 } from './material-picker.ts';
import { UI_精灵_开启新技能 } from './new-skill.ts';
import { UI_背包_精灵觉醒 } from './awakening/old-awakening.ts';

/**
 * The keys serve as the names for registration, so a key here has to match the one used for the
 * queue in `init`.
 */
const windows = {
  UI_背包_资质融合, UI_背包_资质融合_选择精灵, UI_背包_精灵融合特效,
  UI_背包_精灵进化, UI_背包_进化分支, UI_背包_精灵进化特效,
  UI_背包_精灵觉醒, UI_背包_觉醒精灵选择, UI_背包_觉醒说明, UI_背包_觉醒成功, UI_背包_觉醒材料, UI_精灵_开启新技能,
};
const components = { '背包/背包_觉醒等级': Head_觉醒, '背包/listitem_觉醒精灵': VT_觉醒精灵素材, '背包/背包_兑换材料': ExchangePanel } as const;
/**
 * Adds the classes to the UI's type maps. Because the types are derived from the two objects
 * above, a new entry there is typed without a change here.
 */
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

const queue = UIQueueName.背包_精灵培养;

export function init(): void {
  bindComponents(components);
  // Four windows share one queue. The others are registered without one.
  registerWindows(windows, { UI_背包_资质融合: queue, UI_背包_精灵进化: queue, UI_背包_精灵觉醒: queue, UI_背包_觉醒材料: queue });
  // Pages are passed as functions, so a page is created when a hub asks for it.
  registerPages({ new: { 觉醒: (hub) => new PAGE_觉醒(hub), 资质: (hub) => new PAGE_资质(hub) } });
}
