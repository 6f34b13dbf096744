import type { HostObject, SDKBase } from '@/framework/host/bridge.ts';

const SUB_PACKAGES = ['protobuf', 'font'];
const UPDATE_FAILED_TEXT = '更新失败，请退出重试，Thanks♪(･ω･)ﾉ';
/** A download that makes no progress for this long counts as failed, so that the start doesn't wait for ever. */
const STALL_TIMEOUT_MS = 30_000;

function showFatalError(bridge: SDKBase, title: string): void {
  bridge.hideLoading();
  bridge.showModal({ title, content: UPDATE_FAILED_TEXT, showCancel: false, success: () => bridge.exitMiniProgram() });
}

/** Loads the parts of the program that the host fetches separately, then calls `done` once. */
export function loadSubPackages(bridge: SDKBase, done: () => void): void {
  const host = bridge.base!;
  const pendingPackages = new Set(SUB_PACKAGES);
  let failed = false;
  const fail = () => {
    if (failed) return;
    failed = true;
    showFatalError(bridge, '微信分包下载失败');
  };
  bridge.showLoading({ title: '分包资源准备中...' });
  for (const name of SUB_PACKAGES) {
    let stallTimer = setTimeout(fail, STALL_TIMEOUT_MS);
    const stopTimerThen = (act: () => void) => () => {
      clearTimeout(stallTimer);
      act();
    };
    const loaded = stopTimerThen(() => {
      if (failed || !pendingPackages.delete(name) || pendingPackages.size) return;
      bridge.hideLoading();
      done();
    });
    // Old hosts have everything in one package.
    if (!host.loadSubpackage) {
      loaded();
      continue;
    }
    const task: HostObject | undefined = host.loadSubpackage({ name, success: loaded, fail: stopTimerThen(fail) });
    task?.onProgressUpdate?.(({ progress }: { progress: number }) => {
      console.log(`${name} ${progress}%`);
      clearTimeout(stallTimer);
      if (pendingPackages.has(name)) stallTimer = setTimeout(fail, STALL_TIMEOUT_MS);
    });
  }
}

/** Lets the host download a newer version of the program. It is applied when the player confirms the restart. */
export function handleUpdates(bridge: SDKBase): void {
  const updates: HostObject | undefined = bridge.base!.getUpdateManager?.();
  if (!updates) return;
  updates.onCheckForUpdate((answer: { hasUpdate: boolean }) => answer.hasUpdate && bridge.showLoading({ title: '新版本更新中...' }));
  updates.onUpdateReady(() => {
    bridge.hideLoading();
    bridge.showModal({ title: '更新提示', content: '新版本已经准备好，是否重启应用？', showCancel: false, success: () => updates.applyUpdate() });
  });
  updates.onUpdateFailed(() => showFatalError(bridge, '更新提示'));
}
