import { CatchPlayerStatus, data } from '@/data/index.ts';
import { startup } from '@/framework/higher-layers.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { loader } from '@/platform/load/loader.ts';
import { sound } from '@/platform/sound.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { stage } from '@/platform/stage/stage.ts';
import { flushLater, gameTimer, getTimerCount, getTimerRegistrations } from '@/platform/timer.ts';
import { getTweenCount } from '@/platform/tween.ts';
import { UIButton, type UIComponent, UIList, type UIObject, UIPackage, type UIProgressBar, getObjectCount, uiRoot, UIText } from '@/platform/ui/index.ts';
import { featureHooks } from '@/ui/higher-layers.ts';
import { closeWindow, findWindow, showUIAsync, showUIWithQueue } from '@/ui/index.ts';
import { UI_等待菊花 } from '@/ui/loading/spinner.ts';
import { getWindow, getWindowNames } from '@/ui/windows/registry.ts';
import { openingViews, closingViews } from '@/ui/windows/window-animations.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { uiList } from '@/ui/windows/window-files.ts';

let placedObject: UIObject | null = null;
let speedFactor = 1, isFastForward = false;
/** Longest time step in fast motion, in milliseconds. With longer steps, walking figures would move too far. */
const STEP_MS = 50;
const MAX_WAIT_FRAMES = 60;
/** Windows that cover everything while the game waits or loads. */
const COVERS = ['UI_等待菊花', 'UI_切换场景加载', 'UI_战斗切换'];

function fastForward(before: number): void {
  isFastForward = speedFactor > 1;
  if (isFastForward) requestAnimationFrame(() => {
    const now = performance.now();
    passTime((now - before) * (speedFactor - 1), STEP_MS);
    fastForward(now);
  });
}

/** Gives scenario tests, and developers at the browser's console, access to the running game. Loaded with `?probe` in the address. */
export const probe = {
  /** Opens any window or tip: `probe.ui.showListTip('hello')`. */
  ui: UIMgr.getInstance(),
  /** The player's state. */
  state: () => data(),
  /** Opens a registered window in a queue. */
  queue: (name: string, queue: string, ...args: unknown[]) => void showUIWithQueue(findWindow(name)!, queue, ...args),
  /** Opens a registered window. */
  open(name: string, ...args: unknown[]): void {
    const type = findWindow(name);
    if (!type) throw new Error(`no window named ${name} is registered`);
    showUIAsync(type, ...args);
  },
  /** Shows any component in the middle of the screen, to be filled from the console. The next one replaces it. */
  showComponent(address: string): UIObject | null {
    placedObject?.dispose();
    placedObject = UIPackage.createByUrl(`ui://${address}`);
    if (placedObject) uiRoot.addChild(placedObject).center();
    return placedObject;
  },
  windows: () => uiList.filter((w) => w.view?.visible && w.view.isOnStage).map((w) => w.tag!.key),
  /** All texts on the screen, in drawing order: the topmost last. */
  texts: () => getShownTexts(uiRoot),
  /** All texts on the screen, one entry for each window: the topmost window last. */
  textsByWindow: () => [...visibleObjects(uiRoot)].flatMap((o) => {
    const window = uiList.find((w) => w.view === o), words = getShownTexts(o).join(' | ');
    return window && (words || o.touchable) ? [`${window.tag!.key}: ${words}`] : [];
  }),
  /** Where to tap on the page for the topmost object with this name, path ("UI_弹框/btn_confirm") or text. Null if it isn't visible. */
  find(what: string): { x: number; y: number } | null {
    const found = search(what);
    return found ? toPagePoint(found.localToStage(found.width / 2, found.height / 2)) : null;
  },
  /**
   * Like `find`, but waits until the object has stood still for three frames and takes taps, because windows move while they open.
   * If the object never stops moving, its last position is returned.
   */
  async findStill(what: string): Promise<{ x: number; y: number } | null> {
    const { left, top } = stage.canvas!.getBoundingClientRect();
    let at = probe.find(what);
    for (let still = 0, frames = 0; at && still < 3 && frames < MAX_WAIT_FRAMES; frames++) {
      await new Promise(requestAnimationFrame);
      const before = at;
      at = probe.find(what);
      const x = ((at?.x ?? 0) - left) / stage.scale, y = ((at?.y ?? 0) - top) / stage.scale;
      const isReady = at && Math.hypot(at.x - before.x, at.y - before.y) < 1 && !uiRoot.isHasty(x, y) && !uiRoot.isIgnored({ x, y, at: performance.now() });
      still = isReady ? still + 1 : 0;
    }
    return at;
  },
  /** Whether the spinner or a loading window lies over the object and takes its taps. */
  isCovered(what: string): boolean {
    const o = search(what), at = o?.localToStage(o.width / 2, o.height / 2), there = at ? uiRoot.hitTest(at.x, at.y) : null;
    return uiList.some((w) => COVERS.includes(w.tag!.key) && isIn(there, w.view!) && !isIn(o!, w.view!));
  },
  /** Everything that can be tapped now, with its position on the page. */
  taps(): { name: string; x: number; y: number }[] {
    return [...visibleObjects(uiRoot)].filter((o) => o instanceof UIButton || o.hasListener('click')).flatMap((o) => {
      const at = o.localToStage(o.width / 2, o.height / 2);
      return isIn(uiRoot.hitTest(at.x, at.y), o) ? { name: getPath(o), ...toPagePoint(at) } : [];
    });
  },
  text: (what: string) => search(what)?.text ?? null,
  /** Value of a progress bar or slider. */
  value: (what: string) => (search(what) as UIProgressBar | undefined)?.value ?? null,
  /** Path of the music that plays. */
  music: () => sound.musicPath,
  /** Name of the scene that has been entered. */
  scene: () => SceneMgr.getInstance().enteredSceneKey,
  /** Path from which a data table is read at present: the main and the review edition have their own. */
  table: (name: string) => CopyrightMgr.getInstance().configUrl(`res/config_data/${name}.json`),
  /** Runs battles this many times faster. */
  setBattleSpeed: (times: number) => void (gameTimer.scale = times),
  /** Runs the whole game this many times faster, in steps as short as usual. */
  setGameSpeed(times: number): void {
    speedFactor = times;
    if (!isFastForward) fastForward(performance.now());
  },
  /** Enters the catch room where a friend is, as a spectator. */
  watch: (friend: string) => featureHooks.enterCatchRoomByFriendId(CatchPlayerStatus.围观, friend),
  /** The catch room as this page shows it: positions of creatures by number and of players by name, number of balls in the air, position of the camera. */
  room() {
    const { petMap, playerMap, balls, camera } = data().roomData;
    const at = (shown: { x: number; z: number }) => [shown.x, shown.z] as const;
    return {
      pets: Object.fromEntries([...petMap].filter(([, pet]) => pet.isInit).map(([index, pet]) => [index, at(pet.position)])),
      players: Object.fromEntries([...playerMap.values()].map(({ info, position }) => [info.PlayerName, at(position)])),
      balls: balls.length, camera: camera?.getCamera().localPosition.x,
    };
  },
  /** Where to tap on the page for a point on the ground of the catch room. */
  async ground(x: number, z: number): Promise<{ x: number; y: number }> {
    // 3D comes with the game's code, which the login page must not wait for.
    const { worldToStage } = await import('@/platform/scene3d/index.ts'), camera = data().roomData.camera!.getCamera();
    return toPagePoint(worldToStage(camera, camera.position.clone().set(x, 0, z)));
  },
  /** Where to tap on the page for the nearest creature of the catch room that no button covers. Null if there is none or no throw is ready. */
  nearestPet(): { x: number; y: number } | null {
    const { curHp, petMap } = data().roomData, seen = curHp ? [...petMap.values()].filter((pet) => pet.isInit).map((pet) => pet.uiPos) : [];
    const [nearest] = seen.filter(({ x, y }) => x > 130 && x < 510 && y > 170 && y < 690).sort((a, b) => b.y - a.y);
    return nearest ? toPagePoint({ x: nearest.x, y: nearest.y - 6 }) : null;
  },
  /** Moves the view of the city to a house. */
  toHouse: (button: string) => getWindow('UI_主城_主界面')?.moveCameraTo(button),
  /** Moves the view of the gym world to a gym. */
  toGym: (gym: number) => ListenerMgr.inst.event(GameEventType.Camp_Focus_Gym, gym),
  restart: () => startup.backToLoginScene(),
  /** Whether this file is loaded and nothing else is being loaded. */
  isLoaded: (url: string) => loader.has(url) && !loader.isBusy,
  /** Whether the game is idle: it waits for no answer or file, and no window is opening. */
  isIdle: () => !loader.isBusy && !uiList.some((w) => w.tag === UI_等待菊花 || openingViews.has(w.view!)),
  /** Paths of all loaded files. */
  files: () => [...loader.entries()].map(([url]) => url),
  /** Counts that must return to their earlier values when a scene or window has been closed. */
  counts: () => ({
    objects: getObjectCount(),
    resources: [...loader.entries()].length,
    listeners: ListenerMgr.inst.count + stage.listenerCount,
    timers: getTimerCount(),
    tweens: getTweenCount(),
  }),
  /**
   * Draws the windows that follow the player's state once more, and returns what changes by it first. Nothing should: they are drawn again
   * after every message, and players would see them flicker or jump.
   */
  redraw(): string[] {
    flushLater();
    const before = getLook();
    ListenerMgr.inst.event(ListenerType.StateChange);
    flushLater();
    const after = getLook(), isSame = (old: readonly unknown[], now: readonly unknown[] = []) => old.length === now.length && old.every((value, i) => value === now[i]);
    const at = before.findIndex((old, i) => !isSame(old, after[i]));
    return at < 0 ? [] : [`Drawn again, "${before[at]!.join(' ')}" becomes "${after[at]?.join(' ')}"`];
  },
  /**
   * Number of textures that PixiJS holds on the video card, 3D views in windows among them, and of the pictures cut from them, which listen to them.
   * Files and canvases are left out, because they are uploaded when they are first drawn, and freed some time after their last use.
   */
  textures: () => stage.renderer2d!.texture.managedTextures
    .filter((one) => one?.autoGarbageCollect === false && !(one.resource instanceof HTMLCanvasElement))
    .reduce((count, one) => count + one.listenerCount('resize'), 0),
  /** Owners of the listeners and timers that `counts` counts. */
  registrations: () => [...ListenerMgr.inst.registrations, ...stage.listenerRegistrations, ...getTimerRegistrations()],
  allWindows: () => getWindowNames(),
  close: closeWindow,
};

function toPagePoint({ x, y }: { x: number; y: number }): { x: number; y: number } {
  const { left, top } = stage.canvas!.getBoundingClientRect();
  return { x: left + x * stage.scale, y: top + y * stage.scale };
}

/** What a drawing that changes nothing must leave alone: timers, requests, and the look and animations of everything visible. Times may go on. */
function getLook(): unknown[][] {
  const parts = [...visibleObjects(uiRoot)].map((o) => {
    const { scrollPane, controllers = [] } = o as Partial<UIComponent>, text = o instanceof UIText ? o.shownText.replace(/\d+(:\d\d)+|\d+(天|小时|时|分|秒|s)/g, '') : '';
    return [getPath(o), text, o.icon, o.grayed, o.touchable, scrollPane?.posX, scrollPane?.posY, o instanceof UIList && o.selectedIndex, ...controllers.map((one) => one.selectedPage), ...o.display.children];
  });
  return [['counts', parts.length, getObjectCount(), getTimerCount(), getTweenCount(), NetMgr.getInstance().key], ...parts];
}

const isIn = (o: UIObject | null, host: UIObject): boolean => !!o && (o === host || isIn(o.parent, host));
const getShownTexts = (host: UIObject): string[] => [...visibleObjects(host)].flatMap((o) => (o instanceof UIText && o.shownText) || []);

function search(what: string): UIObject | undefined {
  return [...visibleObjects(uiRoot)].filter((o) => (o.text === what || getPath(o).endsWith(`/${what}`)) && !isCutAway(o)).at(-1);
}

/** Whether the middle of the object is cut off by a list, or another parent, in which it has been scrolled away. */
function isCutAway(o: UIObject): boolean {
  const at = o.localToStage(o.width / 2, o.height / 2);
  for (let host = o.parent; host; host = host.parent) {
    const { x, y } = host.stageToLocal(at.x, at.y);
    if (host.isClipped && (x < 0 || y < 0 || x > host.width || y > host.height)) return true;
  }
  return false;
}

function* visibleObjects(o: UIObject): Generator<UIObject> {
  if (!o.isShown || o.alpha === 0 || closingViews.has(o)) return;
  yield o;
  for (const child of (o as UIComponent).children ?? []) yield* visibleObjects(child);
}

/** Path of names from the outermost object to this one. A window's view has the name of the window's class. */
function getPath(o: UIObject): string {
  const window = uiList.find((w) => w.view === o);
  if (window) return `/${window.tag!.key}`;
  return `${o.parent ? getPath(o.parent) : ''}/${o.name}`;
}

/**
 * Draws less often if a script controls the page, because drawing without a video card takes a whole processor core. The page is drawn
 * twice a second while the script is idle or has called `setGameSpeed`, and with `?probe=blind` four times a second at most. The game itself runs as usual.
 */
function limitDrawing(): void {
  const REST_MS = 2000, SELDOM_MS = 500, draw = stage.draw.bind(stage);
  const least = new URLSearchParams(location.search).get('probe') === 'blind' ? 250 : 0;
  let asked = performance.now(), drawn = 0;
  stage.draw = (isBlank) => {
    const now = performance.now();
    if (now - drawn < (speedFactor > 1 || now - asked > REST_MS ? SELDOM_MS : least)) return;
    drawn = now;
    draw(isBlank);
  };
  // Resizing clears the canvas, so it has to be drawn soon.
  stage.on('resize', probe, () => (asked = performance.now()));
  for (const type of ['pointerdown', 'pointermove', 'keydown']) addEventListener(type, () => (asked = performance.now()), true);
  Object.assign(globalThis, { probe: new Proxy(probe, { get: (all, name) => ((asked = performance.now()), Reflect.get(all, name)) }) });
}

Object.assign(globalThis, { probe });
if (navigator.webdriver) limitDrawing();
