/*
 * Draws the player's profile and opens the windows that change parts of it. `onShow` hands
 * `showProfile` to `follow`. It fills the upper part itself, then lets `showStats` and
 * `showAccount` fill one list each. The window keeps no copy of the player: the `player` getter
 * reads the current record at each use, and newer values from other data objects take precedence
 * where they exist.
 */
import type { Player } from '@proto';
import { clientFormat, CP } from '@/config/queries/formats.ts';
import { UiConst } from '@/config/UiConst.ts';
import { data } from '@/data/index.ts';
import { Helper } from '@/framework/helper.ts';
import { host } from '@/platform/host.ts';
import { parts } from '@/platform/ui/index.ts';
import { Win } from '@/ui/index.ts';
import { showCamp } from '@/ui/presenters/camp.ts';
import { openWindow } from '@/ui/navigation/navigate.ts';
import { showFigure } from '@/ui/figures/show-figure.ts';

/**
 * Stands in for a rank or a number of gyms that isn't above 0.
 */
const NONE = '无';
/** A server's name that is longer than this is written smaller. */
const MAX_FULL_SIZE_NAME_LENGTH = 7;
/**
 * A rank of 0 or less counts as unranked.
 */
const formatRank = (rank: number) => (rank > 0 ? clientFormat('季赛排名', rank) : NONE);

/**
 * The user agent decides first. A mobile host whose user agent names neither system gets 'Test',
 * and a host that isn't mobile gets 'PC'.
 */
function getPlatformName(): string {
  if (/android/i.test(host.userAgent)) return 'Android';
  if (/iphone|ipad|ipod/i.test(host.userAgent)) return 'IOS';
  return host.isMobile ? 'Test' : 'PC';
}

/** The player's own profile, with buttons to change it. */
export class 玩家信息_主界面 extends Win('玩家信息/玩家信息_主界面') {
  override configRes = ['Kivadex'];

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    // `as const` keeps the names as literal types, so that `ui[name]` and `openWindow` are checked
    // against existing buttons and windows.
    for (const [name, window] of [['btn_changeName', '玩家信息_使用改名卡'], ['btn_changeFrame', '玩家信息_更换头像框'], ['btn_changeIcon', '玩家信息_更换头像'], ['btn_setting', '玩家信息_设置']] as const) {
      ui[name].onClick(this, () => openWindow(window));
    }
    // The space belongs to the button's name. The id is read at the click, not when the window is
    // built.
    ui['btn_ copy'].onClick(this, () => void Helper.copyToClipboard(this.player.ShowId));
  }

  override onShow(): void {
    this.follow(this.showProfile);
  }
  private showProfile(): void {
    const { ui, player } = this;
    ui.label_info.RefreshByNetPlayer(player);
    const { value, max } = data().playerData.getExpBarInfo();
    ui.bar.max = max;
    ui.bar.value = value;
    ui.zan.text = String(player.PraiseCount);
    ui.ID.setVars({ id: player.ShowId });
    showFigure(parts(ui.label_palyerAvatar).avatar, player.MapImage);
    this.showStats(player);
    this.showAccount(player);
  }

  private showStats(player: Player): void {
    const rows = parts(this.ui.list_myInfo), vip = parts(rows.VIP), { gymData, kivaDexData } = data();
    // `player` shows the state at the login; `gymData` is newer.
    const gyms = gymData.myInfo?.PlayerGymList.length ?? player.CampOccupyCount;
    rows.CP.title = CP(data().playerData.cp, 1, false);
    // A ratio of 0.25 sets the bar to 25. `??` falls back only on null or undefined, so a
    // collected ratio of 0 is still shown as 0.
    parts(rows.图鉴).bar.value = 100 * (kivaDexData.collectedRatio ?? player.PetMapComplete);
    // The control has one page for level 0 and one for all levels above it. The level itself is
    // written below.
    vip.ctrl.Vip.setPage(player.VipLevel > 0 ? 1 : 0);
    rows.VIP.setVars({ num: player.VipLevel });
    vip.label_vip.title = String(player.VipLevel);
    rows.捉宠.title = formatRank(player.CatchPetPkRank);
    rows.赛季.title = formatRank(player.SeasonLeagueRank);
    rows.道馆.title = gyms > 0 ? `占领${gyms}座` : NONE;

    const camp = UiConst.getFullCampId(player.Camp, player.DefaultLand), { qz, mapName, ctrl } = parts(rows.阵营);
    ctrl.zy.setPage(camp ? 1 : 0);
    showCamp(qz, mapName, camp);
  }

  private showAccount(player: Player): void {
    const rows = parts(this.ui.list_idInfo);
    const server = data().accountData.GetServerById(player.RealSvrId);
    // Server 3 named "abcdef" gives nine characters, which is over the limit of seven, so the font
    // shrinks. With a one-digit id, four characters are left for the name at full size. An unknown
    // server leaves the row blank.
    const serverName = server ? `${server.ServerId}服-${server.SvrName}` : '';
    rows.平台.title = getPlatformName();
    rows.游戏服.title = serverName;
    if (serverName.length > MAX_FULL_SIZE_NAME_LENGTH) rows.游戏服.fontSize = 16;
    rows.创建时间.title = Helper.timeToStrDay(player.CreateTime);
    rows.游戏时长.title = Helper.timeSpanToMin(data().playerData.onlineSeconds);
  }

  private get player(): Player {
    // `info.Player` must be set before this window opens, because the `!` only silences the type
    // check.
    return data().playerData.info.Player!;
  }
}
