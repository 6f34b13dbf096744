/*
 * Starts the page: prepares the canvas, shows a loading window without the game's font, brings up
 * the host and the network, and then hands over to `StartGame`, which is also wired in for later
 * restarts. Failures before any window can be drawn end in a plain message on the page or in a
 * reload.
 */
import { version as gameVersion } from '../../package.json';
import { current } from '@/framework/host/bridge.ts';
import { version } from '@/framework/host/settings.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetProto } from '@/net/net-proto.ts';
import { NetRegist } from '@/net/net-regist.ts';
import { host } from '@/platform/host.ts';
import { systemTimer } from '@/platform/timer.ts';
import { stage } from '@/platform/stage/stage.ts';
import { storage } from '@/platform/storage.ts';
import { debugConsole } from './debug-console.ts';
import { loadGame, initLogin } from './features.ts';
import { preloadFirstFiles } from './first-files.ts';
import { LoadLoadingScene, registerLoadingFiles } from './loading-scene.ts';
import { showPageMessage } from './page-message.ts';
import { startServerUpdate } from './server-update.ts';
import { wireLayers } from './wiring.ts';

/** Shows the loading window with the game's font, then asks the server which content to show. */
async function StartGame(): Promise<void> {
  // False means that the loading package itself is missing; a font that fails is only logged.
  if (await LoadLoadingScene()) await startServerUpdate();
  else showPageMessage('加载失败请重试♪(･ω･)ﾉ');
}

async function main(): Promise<void> {
  version.GameVer = gameVersion;
  console.log(`浏览器名称：${navigator.userAgent}`);
  // Draws one pixel for each CSS pixel on iOS 14, whatever the resolution of the device.
  if (/iPhone OS 14/.test(navigator.userAgent)) stage.isFullResolution = false;
  if (host.isMobile) NetProto.DEBUG_NET = false;
  preloadFirstFiles();
  // `toSorted` stands for the whole group of newer functions. The download starts here and is
  // awaited only after `stage.init`, so both run at once; a failure becomes false instead of an
  // exception.
  const isComplete = 'toSorted' in Array.prototype || import('./older-browsers.ts').then(() => true, () => false);
  const probing = host.queryParam('probe') === null ? null : import('./probe.ts');
  try {
    await stage.init(document.querySelector('canvas')!);
  } catch (error) {
    console.error("the browser can't draw the game:", error);
    return showPageMessage('游戏需要WebGL 2。请更新浏览器，或在设置中打开硬件加速。');
  }
  // This browser needs `older-browsers.ts`, which couldn't be loaded: `index.html` reloads the page.
  if (!(await isComplete)) return void dispatchEvent(new Event('damagedscript'));
  await probing;
  if (host.queryParam('debug') === 'true') debugConsole.toggle();
  registerLoadingFiles();
  wireLayers({ StartGame: () => void StartGame(), gameReady: loadGame });
  initLogin();
  const { bridge } = current;
  // The first frame is drawn before anything loads.
  const loadingShown = new Promise<void>((shown) => systemTimer.frameOnce(1, null, () => void LoadLoadingScene(true).then(() => shown())));
  // The host starts up without waiting for the loading window; the two meet at `Promise.all`.
  const hostReady = new Promise<void>((ready) => bridge.init(ready));
  bridge.sdkSendEvent('gameStep', 'first_frame');
  // One more frame passes first, so that the canvas has drawn the loading window before `opening`
  // goes.
  void loadingShown.then(() => systemTimer.frameOnce(1, null, () => document.getElementById('opening')?.remove()));
  await Promise.all([loadingShown, hostReady]);

  bridge.sendLoadingLog('progressStart');
  if (!storage.get('login_code')) bridge.sdkSendEvent('gameStep', 'first_loading');
  bridge.setKeepScreenOn(true);
  NetMgr.getInstance().init(new NetRegist());
  // Loads the loading scene a second time, now with the font that was skipped above.
  await StartGame();
}

void main();
