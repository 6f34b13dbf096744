/*
 * Connects the guides to the rest of the program at start-up. `init` binds the notice components,
 * registers the guide windows and fills the shared `guide` object, whose callers then reach the
 * scheduler and the mask through it. Limit buttons are bound once here and again at each scene
 * change, and a logout disposes the scheduler.
 */
import { GetBtnlimitTable } from '@/config/tables/index.ts';
import { guide } from '@/data/higher-layers.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { logoutCallbacks } from '@/framework/higher-layers.ts';
import { bindComponent, type InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, getWindow, registerWindows } from '@/ui/index.ts';
import { UI_通用_引导手 } from './hand.ts';
import { limitBtn } from './limit-btn.ts';
import { checkIsMeetLimit } from './limits.ts';
import { UI_通用_引导遮罩 } from './mask/window.ts';
import { Extension_即将开启, UI_通用_即将开启界面 } from './notices/coming-soon.ts';
import { Extension_引导_开启信息 } from './notices/info-list.ts';
import { UI_通用_开启新功能 } from './notices/new-function.ts';
import { FunctionOpenMgr } from './scheduler.ts';

const windows = { UI_通用_引导遮罩, UI_通用_引导手, UI_通用_开启新功能, UI_通用_即将开启界面 };
const components = { '通用/通用_引导_显示开放信息': Extension_引导_开启信息, '通用/通用_引导_即将开启': Extension_即将开启 } as const;
/**
 * Merging these types lets lookups by name, such as `getWindow('UI_通用_引导遮罩')`, return the matching
 * class. Entries added to the two objects above are typed without further work.
 */
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  registerWindows(windows);
  // Both are looked up at each call, because a stored scheduler would be stale after a logout and
  // the mask may not be there.
  const guides = () => FunctionOpenMgr.getInstance(), mask = () => getWindow('UI_通用_引导遮罩');
  Object.assign(guide, {
    checkIsMeetLimit,
    isGuiding: () => guides().isGuiding,
    isNeedStopHangup: () => guides().isNeedStopHangup,
    init: () => guides().init(),
    open引导: (id) => guides().open引导(id),
    openClickGuide: (id) => void guides().openClickGuide(id),
    refreshSkipButton: () => mask()?.refreshSkipButton(),
    // Without a mask no guide restricts the throw, so the answer is true.
    canThrow: () => mask()?.enableClickTarget() ?? true,
    onBallThrown(pet) {
      const playing = mask();
      if (!playing) return;
      // Must be set before the tap is passed on, because `GuideReporter.send` reads the mask's
      // `petId` for the starter guide.
      playing.petId = pet;
      playing.onClickTarget();
    },
  } satisfies Partial<typeof guide>);
  logoutCallbacks.push(() => FunctionOpenMgr.dispose());
  bindLimitButtons();
  // After a return to the login, the table may be a newer one or that of another edition.
  ListenerMgr.inst.on(ListenerType.SceneChange, limitBtn, bindLimitButtons);
}

/** Makes a `limitBtn` of each button component that the table names. */
function bindLimitButtons(): void {
  for (const { BtnUrl } of GetBtnlimitTable().all()) if (BtnUrl) bindComponent(BtnUrl, limitBtn);
}
