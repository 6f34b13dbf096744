/*
 * Lets a new player pick sex and name, then registers the character on the chosen game server. The
 * checks on the name run first; then the window connects and logs in, and its callback sends
 * C2S_CreatePlayer, because the request needs that connection. A created or already existing
 * character leads on to loadPlayer. The page itself holds the name and the sex, and createPlayer
 * reads them when the login is done, not at the click.
 */
import { C2S_CreatePlayer, Player, S2C_CreatePlayer } from '@proto';
import { getNameWidth } from '@/config/queries/formats.ts';
import { SensorMgr } from '@/config/sensor-mgr.ts';
import { GetRandnameTable } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { Helper } from '@/framework/helper.ts';
import { current, PlatformOS } from '@/framework/host/bridge.ts';
import { MathUtil } from '@/framework/math.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { Handler } from '@/platform/handler.ts';
import { parts, type UIComponent, UIPackage } from '@/platform/ui/index.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import type { UI_登陆_主界面 } from './main-window.ts';
import { LoginPageIndex } from './pages.ts';

const [MIN_NAME_WIDTH, MAX_NAME_WIDTH] = [2, 12];
const COMPONENT_ADDRESS = '登陆/登陆_创建新角色';

/** The page where a new player chooses sex and name. */
export class CreatePlayerUI {
  private page: UIComponent | null = null;

  constructor(private readonly window: UI_登陆_主界面) {}
  private get ui() {
    return parts(this.page, COMPONENT_ADDRESS);
  }

  private init(): void {
    const holder = this.window.ui.createplayer;
    this.page = holder.addChild(UIPackage.createObject('登陆', '登陆_创建新角色') as UIComponent);
    this.page.makeFullScreen();
    data().newRole = false;
    const { ui } = this;
    // The class of portraits has a method for this, but it belongs to the game's code, which may still be loading.
    for (const [sex, portrait] of [ui.girl, ui.man].entries()) {
      parts(portrait).head.icon = UrlConst.getPlayerIconUrl(null, sex);
      portrait.icon = UrlConst.getFrameUrl();
    }
    ui.input_playername.on('blur', this, this.checkIsLimit);
    ui.btn_randomplayername.onClick(this, this.onRandomPlayerName);
    ui.btn_createplayer.onClick(this, this.onClickCreatePlayer);
  }

  show(): void {
    // Built at the first show and then reused, so the handlers are attached once.
    if (!this.page) this.init();
    this.window.ui.ctrl.page.selectedIndex = LoginPageIndex.PAGE_INDEX_创建角色;
    this.ui.ctrl.sex.selectedIndex = 1;
    const { isTest, userInfo } = current.bridge;
    if (isTest || !userInfo?.nickName) return this.onRandomPlayerName();
    this.ui.input_playername.text = userInfo.nickName;
    this.checkIsLimit();
  }

  /** Returns whether the name is too short or too long, and shows a hint if so. */
  checkIsLimit(): boolean {
    // Both limits are allowed: widths 2 and 12 pass, 1 and 13 don't.
    const width = getNameWidth(this.ui.input_playername.text), wrong = width < MIN_NAME_WIDTH || width > MAX_NAME_WIDTH;
    this.ui.ctrl.tip.selectedPage = wrong ? 'true' : 'false';
    return wrong;
  }
  onRandomPlayerName(): void {
    // Takes the row ids to run from 1 to count. Two draws mix the rows: with 17 and 42 the name
    // joins Firstname of row 17 and Lastname of row 42, and a missing row adds nothing.
    const names = GetRandnameTable(), count = names.all().length, draw = () => names.Get(MathUtil.randomInt(1, count));
    // An empty table leaves the text in the input alone.
    if (count) this.ui.input_playername.text = (draw()?.Firstname ?? '') + (draw()?.Lastname ?? '');
    this.checkIsLimit();
  }

  onClickCreatePlayer(): void {
    const name = this.ui.input_playername.text;
    if (!Helper.TrimAll(name)) return void (this.ui.ctrl.tip.selectedPage = 'true');
    if (!SensorMgr.getInstance().IsValid(name)) return UIMgr.getInstance().showListTip('名字不能被使用!');
    if (this.checkIsLimit()) return;
    void this.window.loginGameServer((loggedIn) => {
      if (loggedIn) return this.createPlayer();
      UIMgr.getInstance().closeWait();
      UIMgr.getInstance().showListTip('创角失败：无法连接到服务器');
    });
  }

  createPlayer(): void {
    // 1 is sent for a mini game on iOS, 2 for everything else.
    const { bridge } = current, platform = bridge.isMiniGame && bridge.getPlatform() === PlatformOS.IOS ? 1 : 2;
    // loginGameServer gives up when no server is chosen, so currentSelectServer is set by now.
    const request = C2S_CreatePlayer.create({
      Player: Player.create({ Name: this.ui.input_playername.text, Sex: this.ui.ctrl.sex.selectedIndex }),
      SubChannel: bridge.getChannelId(), PlatformId: platform, PlatformType: platform,
      Channel: data().getCreatePlayerChannel(), ShowSvrId: this.window.currentSelectServer!.ServerId,
    });
    UIMgr.getInstance().showWait();
    NetMgr.getInstance().Send(request, S2C_CreatePlayer, Handler.create(this, this.onS2C_CreatePlayer), false);
  }
  onS2C_CreatePlayer({ Code }: S2C_CreatePlayer): void {
    UIMgr.getInstance().closeWait();
    // If the character already exists, it was created in another tab, or by a request whose answer got lost.
    if (Code === ErrorCode.Err_CreatePlayer_Exist) return this.window.loadPlayer();
    if (Code !== ErrorCode.Sucess) return UIMgr.getInstance().showErrorCode(Code);
    current.bridge.sdkSendEvent('gameStep', 'Create_Role');
    // Set before loadPlayer, whose answer uses it to report a new character to the host and then
    // clears it.
    data().newRole = true;
    this.window.loadPlayer();
  }
}
