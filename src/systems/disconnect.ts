import { logoutCallbacks, startup, windows } from '@/framework/higher-layers.ts';
import { closeWindow, UIMgr } from '@/ui/index.ts';
import { C2S_LoadPlayer, S2C_LoadPlayerDone } from '@proto';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { LayerName } from '@/framework/constants.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { BaseSystem } from '@/framework/system.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetMgr, toSocketUrl } from '@/net/net-mgr.ts';
import { Handler } from '@/platform/handler.ts';
import { stage } from '@/platform/stage/stage.ts';
import { systemTimer } from '@/platform/timer.ts';

/** Milliseconds that the server has to send the key of a new connection. */
const CONNECT_TIMEOUT_MS = 15_000;
/** A device that is offline tries to connect for MAX_OFFLINE_MS, once every RETRY_INTERVAL_MS. */
const MAX_OFFLINE_MS = 15_000;
const RETRY_INTERVAL_MS = 1000;
const isOffline = () => (globalThis.navigator as Navigator | undefined)?.onLine === false;
const CLOSE_EVENTS = [ListenerType.Net_OnClose, ListenerType.Net_Error, ListenerType.Net_DisConnect];
const SCENE_NAMES: Partial<Record<number, string>> = { [SceneId.catch]: 'catch', [SceneId.battle]: 'battle' };

/** Reconnects once when the connection is lost. If that fails, the player has to log in again. */
export class NetDisconnectSystem extends BaseSystem {
  isReconnecting = false;
  errorPopupWin: { view?: unknown } | null = null;
  private isRetryScheduled = false;
  private retryUntil = 0;

  override onInit(): void {
    this.resetListeners();
    stage.on('focus', this, this.onWake);
    // The logout raises `Net_CustomDisconnect` only if there is a connection. An attempt that waits for one has to end too.
    logoutCallbacks.push(() => this.onManualDisconnect());
  }

  /** Removes the listeners and timers of an attempt. Only the two permanent listeners stay. */
  private resetListeners(): void {
    ListenerMgr.inst.offAllCaller(this);
    systemTimer.clear(this, this.fail);
    systemTimer.clear(this, this.connect);
    systemTimer.clear(this, this.reconnect);
    ListenerMgr.inst.on(ListenerType.Net_DisConnect, this, this.onDisconnect);
    ListenerMgr.inst.on(ListenerType.Net_CustomDisconnect, this, this.onManualDisconnect);
  }

  private onManualDisconnect(): void {
    GameTimeMgr.getInstance().stopGameTime();
    this.isReconnecting = false;
    systemTimer.clear(this, this.reconnectOrGiveUp);
    this.resetListeners();
  }

  private onDisconnect(): void {
    if (NetMgr.getInstance().kickass) return console.log('主动踢人');
    if (this.isReconnecting) return console.log('已经在重连中不能重复重连.');
    if (this.isDialogUp) return console.log('断线重连弹窗已弹出来不能重连了.');
    console.log('[net]开始触发断线重连处理.....');
    ListenerMgr.inst.event(ListenerType.Net_Reconnect_Start);
    windows.showWait(true);
    systemTimer.callLater(this, this.reconnectOrGiveUp);
  }

  /** Reconnects if the player is in a main scene. Elsewhere the player is still logging in, and there is no game to go on with. */
  private reconnectOrGiveUp(): void {
    const scene = SceneMgr.getInstance().CurrentScene;
    if (scene === null || scene < 0) this.showConnectionLost();
    else this.reconnect();
  }

  private reconnect(): void {
    windows.showTip(ConfigHelper.getClientTip('网络重连'));
    // `Disconnect` raises `Net_CustomDisconnect`, which removes the listeners of this system. So register new ones afterwards.
    NetMgr.getInstance().Disconnect();
    // A queued request may have reported the same lost connection again by now. That has queued `reconnectOrGiveUp` once more, which would end this attempt.
    systemTimer.clear(this, this.reconnectOrGiveUp);
    ListenerMgr.inst.on(ListenerType.Net_OnConnectSuccess, this, this.reloadPlayer);
    for (const ending of CLOSE_EVENTS) ListenerMgr.inst.on(ending, this, this.onConnectFailed);
    windows.showWait(true);
    this.isReconnecting = true;
    this.retryUntil = Date.now() + MAX_OFFLINE_MS;
    this.connect();
  }
  private connect(): void {
    this.isRetryScheduled = false;
    systemTimer.once(CONNECT_TIMEOUT_MS, this, this.fail);
    const { connectTCPAddr } = data().accountData;
    if (connectTCPAddr) NetMgr.getInstance().Connect(toSocketUrl(connectTCPAddr));
    else this.fail();
  }
  /** Called when the connection fails. If the device is offline that doesn't end the attempt: it tries again soon. */
  private onConnectFailed(): void {
    if (this.isRetryScheduled) return;
    if (!isOffline() || Date.now() > this.retryUntil) return this.fail();
    this.isRetryScheduled = true;
    systemTimer.once(RETRY_INTERVAL_MS, this, this.connect);
  }
  /** Starts a new attempt when a phone wakes up: the timers of the old one ran out during the sleep and would end it in the first frame. */
  private onWake(): void {
    if (!this.isReconnecting) return;
    this.resetListeners();
    systemTimer.callLater(this, this.reconnect);
  }

  private reloadPlayer(): void {
    systemTimer.clear(this, this.fail);
    const net = NetMgr.getInstance(), root = data();
    const { accountData: account, playerData } = root;
    const request = { IsAll: 0, AccountName: account.accountId, ReConnectPid: playerData.id, Token: account.getToken(), PlatformType: root.getPlatformFlag(), Heard: net.frameCounts };
    const onAnswer = ({ Code }: S2C_LoadPlayerDone) => this.endAttempt(Code === ErrorCode.Sucess);
    net.Send(C2S_LoadPlayer.create(request), S2C_LoadPlayerDone, Handler.create(null, onAnswer));
  }

  private fail(): void {
    this.endAttempt(false);
  }
  /** Ends the attempt. A failing connection leads to several calls; only the first one counts. */
  private endAttempt(succeeded: boolean): void {
    if (!this.isReconnecting) return console.log('重连回调结果已经通知过了.');
    this.isReconnecting = false;
    if (!succeeded) {
      NetMgr.getInstance().Disconnect();
      return this.showConnectionLost();
    }
    this.resetListeners();
    const { frameCounts } = NetMgr.getInstance();
    frameCounts.splice(0, frameCounts.length - 1);
    // The game's clock may be wrong after a phone has slept.
    GameTimeMgr.getInstance().syncTime();
    // Hides the spinner of the reconnect. Requests that are sent again show it again.
    windows.showWait(false);
    ListenerMgr.inst.event(ListenerType.Net_Reconnect_Succ);
    console.log(`重连成功-${SCENE_NAMES[SceneMgr.getInstance().CurrentScene ?? -1] ?? '其他'}`);
  }

  private get isDialogUp(): boolean {
    return !!this.errorPopupWin?.view;
  }
  private showConnectionLost(): void {
    if (this.isDialogUp) return;
    this.resetListeners();
    windows.showWait(false);
    const returnToLogin = () => {
      console.log('返回登录场景');
      startup.backToLoginScene(true);
    };
    const title = ConfigHelper.getClientTip('网络断开');
    const text = ConfigHelper.getNetCodeTipByKey('Err_NetWork_Error');
    try {
      const dialog = (this.errorPopupWin = UIMgr.getInstance().showPopupTipWindow1Btn(title, text, returnToLogin, LayerName.SceneLoading, false));
      // A scene that is still loading closes all other windows when it is entered. Without the dialog the player would go on without a connection.
      dialog.mDontDestroyAtCloseAll = true;
    } catch (error) {
      console.error('断线重连弹窗打开失败', error);
      return returnToLogin();
    }
    systemTimer.frameOnce(1, this, this.closeOverlays);
  }
  /** Closes the spinner and the guide's mask, which may have opened in the same frame and would block the dialog. */
  private closeOverlays(): void {
    windows.showWait(false);
    closeWindow('UI_通用_引导遮罩');
  }
}
