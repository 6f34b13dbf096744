import { GetLoadingtipTable } from '@/config/tables/index.ts';
import { data, loginNote } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { startup } from '@/framework/higher-layers.ts';
import { current } from '@/framework/host/bridge.ts';
import { LoadType, PackType } from '@/framework/resources/res-info.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { loader } from '@/platform/load/loader.ts';
import { systemTimer } from '@/platform/timer.ts';
import { getUI } from '@/ui/functions.ts';
import { UI_切换场景加载 } from '@/ui/loading/scene-loading.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { isDaytime } from './daytime.ts';
import { loadCityAhead } from './load-city-ahead.ts';
import { UI_登陆_主界面 } from './main-window.ts';

const LOAD_FAILED_TEXT = '进入场景加载存在错误..';
/** Time in which the loading window, which opens like a curtain, still hides most of the screen. */
const CURTAIN_MS = 1000;
/** From this level on, a memory warning means that the host may soon end the game. */
const LOW_MEMORY_LEVEL = 11;

/** The login: entered at the start, and whenever the player comes back from the game. */
export class LoginScene extends BaseScene {
  static override readonly key = 'LoginScene';
  /** Whether the login has been entered before. Some preparations are made only the first time. */
  static _init_once = false;
  override firstWind = UI_登陆_主界面;
  override _is_need_comm_assets = false;

  override OnInit(): void {
    const group = this.needLoadRes.addPackage('comm_login', '通用').addPackage('login', '登陆');
    group.addTableArchive('login');
    const day = isDaytime(new Date().getHours());
    GameTimeMgr.getInstance().initLoginSceneStyle(day);
    group.add(day ? UrlConst.BigPic_登录背景图 : UrlConst.BigPic_登录背景图2, LoadType.IMAGE);
    if (ResMgr.getInstance().useConfigZipFile) group.add('res/plf/config_data.zip', PackType.PLFZIP, true);
  }

  override OnEnter(): void {
    SceneMgr.getInstance().setCurrentScene(null);
    const note = loginNote.showShowPreError;
    if (note) systemTimer.once(CURTAIN_MS, this, () => UIMgr.getInstance().showPopupTipWindow1Btn('提示', note));
    loginNote.showShowPreError = '';
    NetMgr.getInstance().kickass = false;
    BaseScene.errorEnterCallback = () => {
      loginNote.showShowPreError = LOAD_FAILED_TEXT;
      startup.backToLoginScene();
    };
    if (getUI(UI_切换场景加载)) ListenerMgr.inst.once(ListenerType.LoadingGone, this, preloadGame);
    else preloadGame();
    UI_切换场景加载.Tips = GetLoadingtipTable().all().map((row) => row.Content);
    if (LoginScene._init_once) return;
    LoginScene._init_once = true;
    current.bridge.onMemoryWarning(({ level }) => {
      if (level < LOW_MEMORY_LEVEL) return;
      const { runtimeConfig } = data();
      runtimeConfig.cachedHomeScene = runtimeConfig.cachedHangupScene = false;
      current.bridge.gcNum++;
    });
  }
}

/** Loads the game's code and the city while the player is on the login page, without holding up that page. */
function preloadGame(): void {
  void loader.completeManifest().then(loadCityAhead, () => {});
  startup.gameReady().then(installCommands, (error: unknown) => console.error("[login] the game's code couldn't be loaded:", error));
}

async function installCommands(): Promise<void> {
  const { GmSystem } = await import('@/systems/gm-system.ts');
  GmSystem.init();
}
