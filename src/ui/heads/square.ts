import type { CatchRoomPlayerInfo, ExpeditionDefendTeam, FriendBaseInfo, Player, RankPlayerInfo } from '@proto';
import { CP } from '@/config/queries/formats.ts';
import { UiConst } from '@/config/UiConst.ts';
import { parts, UIButton, type UIComponent } from '@/platform/ui/index.ts';
import { child } from '../presenters/children.ts';
import { fillHead, openPlayerCard } from './fill.ts';
import type { HeadInfo, PlayerRecord } from './player.ts';

type Maybe<T> = T | null | undefined;

/** Shows a player's portrait, and the name if `showName` is set. */
export class Extension_玩家头像信息方形头像 extends UIButton {
  RefreshByNetPlayer(record: Maybe<Player | PlayerRecord>): void {
    this.fill(record);
  }
  RefreshByGlobalRankPlayerInfo(record: Maybe<PlayerRecord>, showName = false): void {
    this.fill(record, { showName });
  }
  RefreshByRankPlayerInfo(record: Maybe<RankPlayerInfo>, showName = false): void {
    this.fill(record, { showName });
  }
  RefreshByFriendInfo(record: Maybe<FriendBaseInfo>): void {
    this.fill(record);
  }
  /** In a catch room all players without a picture get the same default one. */
  RefreshByCatchPlayerInfo(record: Maybe<CatchRoomPlayerInfo>): void {
    this.fill(record && { ...record, PlayerSex: 0 });
  }
  RefreshByExpeditionInfo(record: Maybe<ExpeditionDefendTeam>): void {
    this.fill(record, { hasCard: false });
  }
  showPlayerDetail(playerId: string, serverId: number): void {
    openPlayerCard(this, playerId, serverId);
  }

  protected fill(record: Maybe<PlayerRecord>, { hasCard = true, showName = false } = {}): HeadInfo | null {
    const player = fillHead(this, record, hasCard);
    const name = child(this, 'txt_name');
    if (name && player) {
      name.text = player.name;
      name.visible = showName;
    }
    return player;
  }
}

export class Extension_玩家头像信息方形战力排行榜 extends Extension_玩家头像信息方形头像 {
  override RefreshByGlobalRankPlayerInfo(record: Maybe<PlayerRecord>, showName = false): void {
    super.RefreshByGlobalRankPlayerInfo(record, showName);
    if (record) parts(this, '通用/通用_人物头像_战力排行榜').txt_power.setVars({ power: CP(record.MaxFight ?? 0, 1, false) });
  }
}

/** A portrait that also shows the colour of the player's camp. */
export class Extension_玩家头像信息方形头像道馆 extends Extension_玩家头像信息方形头像 {
  private readonly ui = parts(this, '通用/通用_人物头像_方形头像道馆');
  /** The badge of a gym's visitors. Its controller `us` shows whether they are trainers or challengers. */
  relationCamp: UIComponent;

  override constructFromXML(): void {
    super.constructFromXML();
    this.relationCamp = this.ui.relation;
  }
  override RefreshByNetPlayer(record: Maybe<Player | PlayerRecord>): void {
    const player = this.fill(record);
    if (player) this.ui.ctrl.camp.setPage(UiConst.getCampIconIndex(player.camp));
  }
}
