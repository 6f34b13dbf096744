/*
 * Connects the catch room to the rest of the program. `init` registers the room's scene, window
 * and components, listens for catch results, and then fills the shared objects `featureHooks` and
 * `catchRoom`, through which other modules reach the room without importing it. Requests to enter
 * and rejoin go to the `CatchRoomMgr` singleton, while the other calls go to the current scene.
 */
import { CatchPlayerStatus, CatchRoomType } from '@/data/enums.ts';
import { catchRoom } from '@/data/higher-layers.ts';
import { registerScene } from '@/framework/scenes/scene-registry.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetId } from '@/net/net-regist.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { featureHooks } from '@/ui/higher-layers.ts';
import { bindComponents } from '@/ui/windows/components.ts';
import { registerWindows } from '@/ui/windows/registry.ts';
import { Extension_扔球冷却条 } from './throws/cool-down.ts';
import { VT_捕捉_概率UP } from './figures/event-cell.ts';
import { UI_通用_默认捕捉房间界面 } from './default-window.ts';
import { CatchRoomMgr } from './manager.ts';
import './room-objects.ts';
import { CatchRoomScene } from './scene.ts';
import { recordCatch } from './throws/outcomes.ts';

const windows = { UI_通用_默认捕捉房间界面 };
const components = { '通用/通用_Extension_扔球冷却条': Extension_扔球冷却条, '通用/btn_捕捉_概率UP': VT_捕捉_概率UP } as const;
/**
 * Merges the keys of both tables into the view types, so a new entry above is typed without a
 * change here.
 */
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  registerScene(CatchRoomScene);
  registerWindows(windows);
  bindComponents(components);
  NetMgr.getInstance().Listen(NetId.S2C_CatchPet, recordCatch, recordCatch);
  const room = CatchRoomMgr.getInstance();
  // Fills the existing object in place, so modules that have already imported it see the functions
  // too.
  Object.assign(featureHooks, {
    enterCatchRoom: (map) => room.enterCatchRoom(CatchPlayerStatus.捕捉, map, CatchRoomType.普通捕捉),
    enterWaitingRoom: (map, waiting, done) => room.enterPKWaitingRoom(map, waiting, done),
    enterCatchRoomByFriendId: (status, friend) => room.enterCatchRoomByFriendId(status, friend),
  } satisfies Partial<typeof featureHooks>);
  Object.assign(catchRoom, {
    // True as soon as the scene exists, even while `isReady` is still false. `CatchRoomMgr` uses
    // it to choose between switching rooms and opening the scene.
    isOpen: () => CatchRoomScene.getInstance() !== null,
    isReady: () => !!CatchRoomScene.getInstance()?.isReady,
    switchRoom: () => CatchRoomScene.getInstance()?.switchRoom(),
    onRejoinOffered: (notice) => room.onS2C_ReconnectCatchRoom(notice),
    onRejoinAnswered: (answer, enter) => room.reconnectCatchRoom(answer, enter),
    // Without a scene this falls to the else branch, where `?.` makes it do nothing.
    toggleAutoCatch() {
      const scene = CatchRoomScene.getInstance();
      if (scene?._autoCatchStart) scene.autoCatchStop();
      else scene?.autoCatchStart();
    },
  } satisfies typeof catchRoom);
}
