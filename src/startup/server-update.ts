/*
 * Takes a starting game from the server's answer to the login scene: it requests the update data,
 * stores the settings from it, loads a version manifest and then changes the scene. Each step
 * begins only when the one before has succeeded. A failed request or manifest leads to a dialog
 * that begins again with the request, while a login scene that fails to load restarts the whole
 * game.
 */
import { clearTables } from '@/config/table.ts';
import { startup } from '@/framework/higher-layers.ts';
import { CommScene } from '@/framework/scenes/comm-scene.ts';
import { Definition } from '@/framework/constants.ts';
import { CopyrightMgr, type ServerUpdate } from '@/framework/host/copyright.ts';
import { current } from '@/framework/host/bridge.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { getSceneClass } from '@/framework/scenes/scene-registry.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { checkNeedUseCDN, getDefaultVersionFile, startSettings, version } from '@/framework/host/settings.ts';
import { getExtension, getResFlag } from '@/framework/host/switches.ts';
import { host } from '@/platform/host.ts';
import { request } from '@/platform/load/http.ts';
import { loader } from '@/platform/load/loader.ts';
import { storage } from '@/platform/storage.ts';
import { debugConsole } from './debug-console.ts';

/**
 * There is no cancel button, so confirming is the only choice offered.
 */
const showRetryDialog = (title: string, content: string, success: () => void) => current.bridge.showModal({ title, content, showCancel: false, success });

/** Asks the server which content to show, then goes on to the login scene. After a failure the player can try again. */
export async function startServerUpdate(): Promise<void> {
  const { bridge } = current;
  bridge.showLoading({ title: '服务器准备中...' });
  const url = startSettings.GAME_SERVER_UPDATE_URL;
  if (!url) console.error('启动服务器更新错误!找不到更新URL...');
  // Without a URL the answer is null: both checks below are skipped and the retry dialog opens.
  const answer = url ? await request<ServerUpdate>({ url, type: 'json' }) : null;
  bridge.hideLoading();
  if (answer?.ok && isComplete(answer.data)) return onServerUpdate(answer.data);
  if (answer) console.error('服务器更新失败', answer.ok ? answer.data : answer.error);
  // The promise doesn't wait for the player. It resolves once the dialog is requested, and a retry
  // is a separate run.
  showRetryDialog('通讯失败', '服务器通讯失败请重试Thanks♪(･ω･)ﾉ', startServerUpdate);
}

function isComplete(answer: ServerUpdate | null): answer is ServerUpdate {
  // `cdn` is required only when it will be used, because `onServerUpdate` calls `endsWith` on it.
  // A null answer makes the fields undefined, so the check fails instead of throwing.
  const needed = [answer?.version, answer?.extension, answer?.server, ...(checkNeedUseCDN() ? [answer?.cdn] : [])];
  return needed.every((field) => typeof field === 'string');
}

function onServerUpdate(answer: ServerUpdate): Promise<void> {
  console.log(`服务器更新:${JSON.stringify(answer)}`);
  const review = CopyrightMgr.getInstance();
  review.svrData = answer;
  review.isCopyright = getExtension('copyright') === 'true';
  // Tables that are already built hold the rows of the previous content.
  clearTables();
  storage.set('appVersion', answer.version);
  Definition.DEBUG_CONSOLE_ENABLE = getExtension('gm') === 'true';
  if (Definition.DEBUG_CONSOLE_ENABLE) debugConsole.install();
  debugConsole.alerts(Definition.DEBUG_CONSOLE_ENABLE);
  // Makes the path end in exactly one added slash if it has none: 'a/b' becomes 'a/b/', and 'a/b/'
  // stays. It has to be set before the manifest is read.
  if (checkNeedUseCDN()) loader.basePath = answer.cdn.endsWith('/') ? answer.cdn : `${answer.cdn}/`;
  return loadManifest(chooseManifest());
}

function chooseManifest(): string {
  // A flag counts only with the CDN in use and outside a host shell. Otherwise the default file is
  // chosen.
  const flag = checkNeedUseCDN() && !host.shell ? getResFlag() : '';
  if (flag) {
    version.GAME_RES_VERSION = flag;
    const file = `version_${flag}.json`;
    console.log(`使用下载网路的version文件名称=${file}`);
    return file;
  }
  const file = getDefaultVersionFile();
  console.log(`使用默认包的version文件名称=${file}`);
  // 'version_12.json' gives '12'. 'version.json' needs its own case, since the replacements would
  // turn it into 'version'.
  version.GAME_RES_VERSION = file === 'version.json' ? '0' : file.replace('version_', '').replace('.json', '');
  return file;
}

async function loadManifest(file: string): Promise<void> {
  // Otherwise the loader would first load the rest of the previous manifest, which the server may no longer have.
  loader.manifest = {};
  try {
    const manifest = await loader.read(file, 'json');
    // Null and arrays also have the type 'object', so they are ruled out separately. Throwing here
    // treats a malformed file like a failed download.
    if (!manifest || typeof manifest !== 'object' || Array.isArray(manifest)) throw new Error(`${file} holds no JSON object`);
    loader.manifest = manifest as Record<string, string>;
  } catch (error) {
    console.error('version文件下载失败.', error);
    return showRetryDialog('版本文件出错', '下载版本文件出错请重试Thanks♪(･ω･)ﾉ', startServerUpdate);
  }
  current.bridge.sendLoadingLog('progressEnd');
  // `?tables` without a value is enough, as only null means absent. The import isn't awaited, so
  // the list doesn't delay the login scene.
  if (host.queryParam('tables') !== null) void import('./table-list.ts');
  SceneMgr.getInstance().init(CommScene.getCommLoadAssetGroup());
  // Set before `GoTo`, so that a failure of this very load reaches it.
  BaseScene.errorEnterCallback = onLoadFailed;
  SceneMgr.getInstance().GoTo(getSceneClass('LoginScene'));
}

/** Used until the login scene is entered, which sets an `errorEnterCallback` of its own. */
function onLoadFailed(): void {
  console.error('GameStart启动进入游戏加载失败了...重新尝试...');
  showRetryDialog('加载失败', '加载失败请重试♪(･ω･)ﾉ', () => {
    // The scene is left before the resources are destroyed, and only then does the game start
    // anew.
    SceneMgr.getInstance().LeaveCurrentScene();
    ResMgr.getInstance().destroyAll();
    startup.StartGame();
  });
}
