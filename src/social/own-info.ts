import type { Player } from '@proto';
import { clientFormat, CP } from '@/config/queries/formats.ts';
import { UiConst } from '@/config/UiConst.ts';
import { GameDataMgr } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { Helper } from '@/framework/helper.ts';
import { host } from '@/platform/host.ts';
import type { UILabel, UIProgressBar } from '@/platform/ui/index.ts';
import type { Character2D } from '@/ui/figures/index.ts';
import type { Extension_玩家头像信息全 } from '@/ui/heads/full.ts';
import { Win } from '@/ui/index.ts';
import { showCamp } from '@/ui/presenters/camp.ts';
import { child, setVars, turn, write } from '@/ui/presenters/host.ts';
import { openWindow } from '@/ui/roads/road.ts';
import { showFigure } from './figure.ts';

const NONE = '无';
/** Characters of a server's name that fit at the usual letter size. */
const LONG_NAME = 7;
const rankText = (rank: number) => (rank ? clientFormat('季赛排名', rank) : NONE);

function platformName(): string {
  if (/android/i.test(host.userAgent)) return 'Android';
  if (/iphone|ipad|ipod/i.test(host.userAgent)) return 'IOS';
  return host.isMobile ? 'Test' : 'PC';
}

/** The player's own profile, and the ways to change it. */
export class 玩家信息_主界面 extends Win('玩家信息/玩家信息_主界面') {
  private figure: Character2D | null = null;

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.btn_changeName.onClick(this, () => openWindow('玩家信息_使用改名卡'));
    ui.btn_changeFrame.onClick(this, () => openWindow('玩家信息_更换头像框'));
    ui.btn_changeIcon.onClick(this, () => openWindow('玩家信息_更换头像'));
    ui.btn_setting.onClick(this, () => openWindow('玩家信息_设置'));
    ui['btn_ copy'].onClick(this, () => void Helper.copyToClipboard(this.player.ShowId));
    ListenerMgr.inst.on(GameEventType.PlayerInfo_update, this, this.onShow);
  }

  override onShow(): void {
    const { ui, player } = this;
    (ui.label_info as unknown as Extension_玩家头像信息全).RefreshByNetPlayer(player);
    const { value, max } = GameDataMgr.getInstance().playerData.getExpBarInfo();
    ui.bar.max = max;
    ui.bar.value = value;
    ui.zan.text = String(player.PraiseCount);
    setVars(ui.ID, { id: player.ShowId });
    this.figure?.disponse();
    this.figure = showFigure(child(ui.label_palyerAvatar, 'avatar')!, player.MapImage);
    this.showRecord(player);
    this.showAccount(player);
  }

  private showRecord(player: Player): void {
    const { list_myInfo: list } = this.ui;
    write(list, 'CP', CP(GameDataMgr.getInstance().playerData.cp, 1, false));
    (child(child(list, '图鉴'), 'bar') as UIProgressBar).value = 100 * player.PetMapComplete;
    const vip = child(list, 'VIP');
    turn(vip, 'Vip', player.VipLevel > 0 ? 1 : 0);
    setVars(vip, { num: player.VipLevel });
    write(vip, 'label_vip', player.VipLevel);
    write(list, '捉宠', rankText(player.CatchPetPkRank));
    write(list, '赛季', rankText(player.SeasonLeagueRank));
    write(list, '道馆', player.CampOccupyCount > 0 ? `占领${player.CampOccupyCount}座` : NONE);

    const camp = UiConst.getFullCampId(player.Camp, player.DefaultLand), row = child(list, '阵营');
    turn(row, 'zy', camp ? 1 : 0);
    showCamp(child(row, 'qz'), child(row, 'mapName'), camp);
  }

  private showAccount(player: Player): void {
    const { list_idInfo: list } = this.ui;
    const server = GameDataMgr.getInstance().accountData.GetServerById(player.RealSvrId);
    const serverName = server ? `${server.ServerId}服-${server.SvrName}` : '';
    write(list, '平台', platformName());
    write(list, '游戏服', serverName);
    if (serverName.length > LONG_NAME) (child(list, '游戏服') as UILabel).fontSize = 16;
    write(list, '创建时间', Helper.timeToStrDay(player.CreateTime));
    write(list, '游戏时长', Helper.timeDurationToMin(player.OnlineTime) || `0${ConfigHelper.getClientTip('时间分')}`);
  }

  private get player(): Player {
    return GameDataMgr.getInstance().playerData.info.Player!;
  }

  override onDestroy(): void {
    super.onDestroy();
    this.figure?.disponse();
    this.figure = null;
  }
}
