/*
 * Registers the bag's scene, components, windows and red points when `init` is called. The two
 * tables feed both the registrations and the global UI types, so the types follow whatever is
 * registered.
 */
import { registerScene } from '@/framework/scenes/scene-registry.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows } from '@/ui/index.ts';
import { VT_背包_客体 } from './fusion-slot.ts';
import { UI_背包_物品详情 } from './item-details.ts';
import { Extension_道具列表 } from './item-grid.ts';
import { UI_背包_MEGA石合成 } from './mega-stones.ts';
import { UI_背包_预览放生精灵 } from './release-preview.ts';
import { UI_背包_预览重置精灵 } from './reset-preview.ts';
import { BagScene } from './scene.ts';
import { UI_背包_主界面 } from './screen.ts';
import { registerBagRedPoints } from '../red-points.ts';

const windows = { UI_背包_主界面, UI_背包_物品详情, UI_背包_MEGA石合成, UI_背包_预览放生精灵, UI_背包_预览重置精灵 };
const components = { '通用/通用_道具列表对象': Extension_道具列表, '背包/背包_VT_资质融合': VT_背包_客体 } as const;
/**
 * Declaration merging adds the tables' classes to the interfaces of the views module. A new table
 * entry is therefore typed without a change here.
 */
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  registerScene(BagScene);
  bindComponents(components);
  registerWindows(windows);
  registerBagRedPoints();
}
