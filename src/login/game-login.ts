import { C2S_LoadPlayer, C2S_LoginAccountReq, S2C_LoadPlayerDone, S2C_LoginAccountResp } from '@proto';
import type { GameServer } from '@/data/player/account-data.ts';
import { data } from '@/data/index.ts';
import { startup } from '@/framework/higher-layers.ts';
import { CommScene } from '@/framework/scenes/comm-scene.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { current } from '@/framework/host/bridge.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { getSceneClass } from '@/framework/scenes/scene-registry.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetMgr, toSocketUrl } from '@/net/net-mgr.ts';
import { Handler } from '@/platform/handler.ts';
import { gameTimer, systemTimer } from '@/platform/timer.ts';
import { BaseUI, closeUIInstance, UIMgr } from '@/ui/index.ts';

const KEY_TIMEOUT_MS = 15_000;
const SECOND_REQUEST_DELAY_MS = 500;

/** Connects to the chosen server, logs in and loads the player. If the login is refused, the player stays on the login page. */
export class GameServerLogin extends BaseUI {
  currentSelectServer: GameServer | null = null;
  showLoginAccount(): void {}

  protected listenToConnection(): void {
    this.listen(ListenerType.Net_OnConnectSuccess, this.onNetConnectSuccess);
    for (const end of [ListenerType.Net_OnClose, ListenerType.Net_Error]) this.listen(end, this.onNetError);
  }

  /** Calls back at most once: true when the game server has let the account in, false when the connection failed. If the server refuses the account, nothing is called. */
  async loginGameServer(result: (loggedIn: boolean) => void): Promise<void> {
    const server = this.currentSelectServer;
    if (!server?.TCPAddr) return UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('服务器已关闭'));
    const net = NetMgr.getInstance(), bus = ListenerMgr.inst;
    net.Disconnect();
    UIMgr.getInstance().showWait();
    if (this.onLoginResult) bus.off(GameEventType.LOGIN_GAME_SERVER_RESULT, this, this.onLoginResult);
    this.onLoginResult = result;
    bus.once(GameEventType.LOGIN_GAME_SERVER_RESULT, this, result);
    const ready = await this.loadGame();
    // Meanwhile the player may have left the page or pressed the button again.
    if (!this.view || this.onLoginResult !== result) return;
    if (!ready) return BaseScene.errorEnterCallback?.();
    data().accountData.connectTCPAddr = server.TCPAddr;
    systemTimer.once(KEY_TIMEOUT_MS, this, this.onKeyTimeout);
    net.Connect(toSocketUrl(server.TCPAddr));
  }
  private onLoginResult: ((loggedIn: boolean) => void) | null = null;

  /** Loads the code and the files that all windows of the game share. Returns whether that worked. */
  protected async loadGame(): Promise<boolean> {
    return (await Promise.all([loadGameCode(), this.loadCommon()])).every(Boolean);
  }
  private loadCommon(): Promise<boolean> {
    const group = CommScene.getCommLoadAssetGroup();
    return new Promise((done) => {
      group.onCompletion(Handler.create(null, (ok: boolean) => {
        if (ok) group.startAddUipkPackagesAfterDone();
        done(ok);
      })).start();
    });
  }

  /** Called when the server has accepted the connection but hasn't sent its key in time. */
  private onKeyTimeout(): void {
    console.error(`[login] the game server sent no message Key within ${KEY_TIMEOUT_MS / 1000} seconds. It must be the first binary frame.`);
    NetMgr.getInstance().socket.closeQuietly();
    this.onNetError();
  }

  onNetConnectSuccess(): void {
    systemTimer.clear(this, this.onKeyTimeout);
    const server = this.currentSelectServer;
    if (!server) return console.warn('连接上了游戏服务器，但没有选择服务器');
    const root = data(), { accountData } = root;
    accountData.currentSelectServerId = server.ServerId;
    const request = C2S_LoginAccountReq.create({
      Account: accountData.accountId, Token: accountData.getToken(), SerialToken: accountData.serialWaitToken, Version: 'v0.1',
      Channel: root.getCreatePlayerChannel(), ShowSvrId: server.ServerId, SubChannel: current.bridge.getChannelId(),
    });
    UIMgr.getInstance().showWait();
    NetMgr.getInstance().Send(request, S2C_LoginAccountResp, Handler.create(this, this.onS2C_LoginAccountResp), false);
  }

  /** Two requests make a login: the answer to the first brings a token, the second sends that token and logs in. */
  onS2C_LoginAccountResp({ Code, SerialToken }: S2C_LoginAccountResp): void {
    if (Code !== ErrorCode.Sucess && Code !== ErrorCode.Err_Server_OverLoad) {
      console.error(`登陆游戏服务器出错:${Code}`);
      NetMgr.getInstance().Disconnect();
      data().accountData.serialWaitToken = '';
      UIMgr.getInstance().closeWait();
      UIMgr.getInstance().showErrorCode(Code);
      // The account has to log in again, because only that brings a new token.
      if (Code === ErrorCode.Err_LoginGSResult_Token) this.showLoginAccount();
      return;
    }
    const { accountData } = data();
    if (accountData.serialWaitToken) return ListenerMgr.inst.event(GameEventType.LOGIN_GAME_SERVER_RESULT, true);
    if (!SerialToken) console.error('[login] S2C_LoginAccountResp holds no SerialToken, so the client asks again until it does');
    accountData.serialWaitToken = SerialToken;
    gameTimer.once(SECOND_REQUEST_DELAY_MS, this, this.onNetConnectSuccess);
  }

  onNetError(): void {
    systemTimer.clear(this, this.onKeyTimeout);
    gameTimer.clear(this, this.onNetConnectSuccess);
    UIMgr.getInstance().closeWait();
    ListenerMgr.inst.event(GameEventType.LOGIN_GAME_SERVER_RESULT, false);
  }

  loadPlayer(): void {
    const root = data();
    const request = C2S_LoadPlayer.create({ IsAll: 1, PlatformType: root.getPlatformFlag(), OpenId: root.accountData.openid });
    NetMgr.getInstance().Send(request, S2C_LoadPlayerDone, Handler.create(this, this.onPlayerLoaded));
  }

  private onPlayerLoaded({ Code }: S2C_LoadPlayerDone): void {
    UIMgr.getInstance().closeWait();
    if (Code !== ErrorCode.Sucess) return console.log('加载角色失败');
    const root = data(), { bridge } = current;
    closeUIInstance(this);
    if (root.newRole) bridge.UpDataUserInfo(true);
    root.newRole = false;
    bridge.UpDataUserInfo(false);
    SceneMgr.getInstance().GoTo(getSceneClass('BattleScene'));
  }
}

const loadGameCode = () => startup.gameReady().then(() => true, (error: unknown) => {
  console.error("[login] the game's code couldn't be loaded:", error);
  return false;
});
