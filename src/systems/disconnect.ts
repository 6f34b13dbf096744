import { closeWindow, UIMgr } from '@/ui/index.ts';
import { C2S_LoadPlayer, S2C_LoadPlayerDone } from '@proto';
import { data } from '@/data/index.ts';
import { road, windows } from '@/framework/above.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { LayerName } from '@/framework/constants.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { BaseSystem } from '@/framework/system.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetMgr, socketAddress } from '@/net/net-mgr.ts';
import { Handler } from '@/platform/handler.ts';
import { stage } from '@/platform/stage/stage.ts';
import { systemTimer } from '@/platform/timer.ts';

/** Time for the new link to say its key. */
const KEY_MS = 15_000;
/** So long a device that has lost its network looks for one, and how often. */
const OFFLINE_MS = 15_000;
const LOOK_MS = 1000;
const isOffline = () => (globalThis.navigator as Navigator | undefined)?.onLine === false;
const ENDINGS = [ListenerType.Net_OnClose, ListenerType.Net_Error, ListenerType.Net_DisConnect];
const NAMES: Partial<Record<number, string>> = { [SceneId.catch]: 'catch', [SceneId.battle]: 'battle' };

/** A dropped link gets one try to come back. When that fails the player can only log in again. */
export class NetDisconnectSystem extends BaseSystem {
  isReconnecting = false;
  errorPopupWin: { view?: unknown } | null = null;
  private looksAgain = false;
  private looksUntil = 0;

  override onInit(): void {
    this.resetListeners();
    stage.on('focus', this, this.awake);
  }

  /** Back to the two standing listeners; whatever a try has registered goes. */
  private resetListeners(): void {
    ListenerMgr.inst.offAllCaller(this);
    systemTimer.clear(this, this.failed);
    systemTimer.clear(this, this.connect);
    systemTimer.clear(this, this.reconnect);
    ListenerMgr.inst.on(ListenerType.Net_DisConnect, this, this.dropped);
    ListenerMgr.inst.on(ListenerType.Net_CustomDisconnect, this, this.leftByHand);
  }

  private leftByHand(): void {
    GameTimeMgr.getInstance().stopGameTime();
    this.isReconnecting = false;
    systemTimer.clear(this, this.decide);
    this.resetListeners();
  }

  private dropped(): void {
    if (NetMgr.getInstance().kickass) return console.log('主动踢人');
    if (this.isReconnecting) return console.log('已经在重连中不能重复重连.');
    if (this.isDialogUp) return console.log('断线重连弹窗已弹出来不能重连了.');
    console.log('[net]开始触发断线重连处理.....');
    ListenerMgr.inst.event(ListenerType.Net_Reconnect_Start);
    windows.showWait(true);
    systemTimer.callLater(this, this.decide);
  }

  /** Outside the main scenes nothing could go on: the player is still logging in. */
  private decide(): void {
    const scene = SceneMgr.getInstance().CurrentScene;
    if (scene === null || scene < 0) this.showLost();
    else this.reconnect();
  }

  private reconnect(): void {
    windows.showTip(ConfigHelper.getClientTip('网络重连'));
    // Raises the event of a deliberate end, which drops the listeners of this system: register afterwards.
    NetMgr.getInstance().Disconnect();
    // A request that waited its turn goes out meanwhile and reports the same drop: a second try would end this one.
    systemTimer.clear(this, this.decide);
    ListenerMgr.inst.on(ListenerType.Net_OnConnectSuccess, this, this.reload);
    for (const ending of ENDINGS) ListenerMgr.inst.on(ending, this, this.refused);
    windows.showWait(true);
    this.isReconnecting = true;
    this.looksUntil = Date.now() + OFFLINE_MS;
    this.connect();
  }
  private connect(): void {
    this.looksAgain = false;
    systemTimer.once(KEY_MS, this, this.failed);
    const { connectTCPAddr } = data().accountData;
    if (connectTCPAddr) NetMgr.getInstance().Connect(socketAddress(connectTCPAddr));
    else this.failed();
  }
  /** What fails for want of a network wasn't a try. */
  private refused(): void {
    if (this.looksAgain) return;
    if (!isOffline() || Date.now() > this.looksUntil) return this.failed();
    this.looksAgain = true;
    systemTimer.once(LOOK_MS, this, this.connect);
  }
  /** Nor was what the phone has slept through: its first frame would end it. */
  private awake(): void {
    if (!this.isReconnecting) return;
    this.resetListeners();
    systemTimer.callLater(this, this.reconnect);
  }

  private reload(): void {
    systemTimer.clear(this, this.failed);
    const net = NetMgr.getInstance(), root = data();
    const { accountData: account, playerData } = root;
    const request = { IsAll: 0, AccountName: account.accountId, ReConnectPid: playerData.id, Token: account.getToken(), PlatformType: root.getPlatformFlag(), Heard: net.heard };
    const answered = ({ Code }: S2C_LoadPlayerDone) => this.end(Code === ErrorCode.Sucess);
    net.Send(C2S_LoadPlayer.create(request), S2C_LoadPlayerDone, Handler.create(null, answered));
  }

  private failed(): void {
    this.end(false);
  }
  /** A failing link tells it several times. */
  private end(succeeded: boolean): void {
    if (!this.isReconnecting) return console.log('重连回调结果已经通知过了.');
    this.isReconnecting = false;
    if (!succeeded) {
      NetMgr.getInstance().Disconnect();
      return this.showLost();
    }
    this.resetListeners();
    const { heard } = NetMgr.getInstance();
    heard.splice(0, heard.length - 1);
    // A phone that slept has lost time.
    GameTimeMgr.getInstance().ask();
    // What is asked for again raises it anew.
    windows.showWait(false);
    ListenerMgr.inst.event(ListenerType.Net_Reconnect_Succ);
    console.log(`重连成功-${NAMES[SceneMgr.getInstance().CurrentScene ?? -1] ?? '其他'}`);
  }

  private get isDialogUp(): boolean {
    return !!this.errorPopupWin?.view;
  }
  private showLost(): void {
    if (this.isDialogUp) return;
    this.resetListeners();
    windows.showWait(false);
    const again = () => {
      console.log('返回登录场景');
      road.backToLoginScene(true);
    };
    const title = ConfigHelper.getClientTip('网络断开');
    const text = ConfigHelper.getNetCodeTipByKey('Err_NetWork_Error');
    try {
      this.errorPopupWin = UIMgr.getInstance().showPopupTipWindow1Btn(title, text, again, LayerName.SceneLoading, false);
    } catch (error) {
      console.error('断线重连弹窗打开失败', error);
      return again();
    }
    systemTimer.frameOnce(1, this, this.clearWay);
  }
  /** Windows that the same frame has opened would keep the player from the dialog. */
  private clearWay(): void {
    windows.showWait(false);
    closeWindow('UI_通用_引导遮罩');
  }
}
