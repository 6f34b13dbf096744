/*
 * Fills player portraits from the differently shaped records that messages carry. The refresh
 * methods hand their record to `fill`, which lets `fillHead` do the parts shared with other
 * portraits and then adds name, sex, camp and friend details. Subclasses add entry points, or
 * write a power text once `fill` is done. No record is kept here, so newer data appears only after
 * another refresh call.
 */
import type { BattleInitTeam, FriendBaseInfo, Player, S2C_NoticePlayerCompareFight, SimplePlayerInfo } from '@proto';
import { CP } from '@/config/queries/formats.ts';
import { data } from '@/data/index.ts';
import { UIComponent } from '@/platform/ui/index.ts';
import { showCamp } from '../presenters/camp.ts';
import { child, setVars, setPage, setChildText } from '../presenters/children.ts';
import { fillHead, openPlayerCard } from './fill.ts';
import type { PlayerRecord } from './player.ts';

type Maybe<T> = T | null | undefined;

/** Shows a player's portrait, name, camp and sex. */
export class Extension_玩家头像信息全 extends UIComponent {
  /** Shows a character from the login server's list. */
  RefreshByLoginServerAccountPlayer(record: Maybe<PlayerRecord>): void {
    this.fill(record, false);
  }
  RefreshByNetPlayer(record: Maybe<Player | PlayerRecord>): void {
    this.fill(record);
  }
  RefreshByFriendInfo(record: Maybe<FriendBaseInfo>): void {
    this.fill(record);
  }
  showPlayerDetail(playerId: string, serverId: number): void {
    openPlayerCard(this, playerId, serverId);
  }

  /**
   * Without a record, `fillHead` hides the portrait and returns null, and the parts below keep
   * their old content unseen.
   */
  protected fill(record: Maybe<PlayerRecord>, hasCard = true): void {
    const player = fillHead(this, record, hasCard);
    if (!player) return;
    setChildText(this, 'txt_playerName', player.name);
    setPage(child(this, 'sex'), 'sex', player.sex);
    setPage(this, 'hideCamp', !player.camp);
    showCamp(child(this, 'qizi'), child(this, 'mapName'), player.camp);
    // These fields are read from the raw record because `readPlayer` doesn't pass them on. The
    // record can't be null here, as `player` exists.
    const { IsOnline, Friendly, PlayerId } = record!;
    setPage(child(this, 'label_online'), 'online', IsOnline === 1);
    setVars(child(this, 'label_lovecount'), { count: Friendly ?? 0 });
    // Needs the record's own `PlayerId`: a record that has only `Id` turns the mark off.
    setPage(this, 'inCatch', !!PlayerId && !!data().friendData.getFriendIsCatchByPlayerId(PlayerId));
  }
}

export class Extension_玩家头像信息在线 extends Extension_玩家头像信息全 {}

export class Extension_玩家头像信息名字 extends Extension_玩家头像信息全 {
  RefreshByS2C_NoticePlayerCompareFight(record: Maybe<S2C_NoticePlayerCompareFight>): void {
    this.fill(record);
  }
  RefreshBySimplePlayerInfo(record: Maybe<SimplePlayerInfo>): void {
    this.fill(record);
  }
}

/** A portrait that also shows the player's combat power. */
export class Extension_玩家头像信息战力 extends Extension_玩家头像信息全 {
  RefreshByNetPlayerWithFight(record: Maybe<Player | PlayerRecord>, power: number): void {
    this.fill(record);
    this.showPower(power);
  }
  RefreshByGlobalRankPlayerInfo(record: Maybe<PlayerRecord>, power = 0): void {
    this.fill(record);
    // A power of 0 counts as not given: with 0 and a `MaxFight` of 5000, the text shows 5000.
    this.showPower(power || (record?.MaxFight ?? 0));
  }
  /** Shows one side of a battle, with the combat power of its whole team. */
  RefreshByBattleInitTeam(record: Maybe<BattleInitTeam>): void {
    this.fill(record, false);
    // Pets of 9000 and 999 give 9999. A pet without `Fight` adds 0, and a missing record or list
    // gives 0.
    this.showPower((record?.PetList ?? []).reduce((sum, pet) => sum + (pet.Fight || 0), 0));
  }
  private showPower(power: number): void {
    setChildText(this, 'txt_power', CP(power));
  }
}
