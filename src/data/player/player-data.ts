import { Item, type Player, S2C_Player, type S2C_CommItem } from '@proto';
import { getLvInfoByExp, getPlayerLvTotalExp } from '@/config/queries/player-level.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ItemId } from '@/framework/ids.ts';
import type { BagPet } from '../bag/items.ts';
import { PlayerVariables } from './player-variables.ts';
import { QuickUserInfo } from './quick-user-info.ts';
import { gameData } from '../root.ts';

/** The player's own record as the server keeps it. Empty until the player has been loaded. */
export class PlayerData extends PlayerVariables {
  info: S2C_Player = S2C_Player.create({ Player: {} });
  /** The level that the last level-up window showed. */
  preLv = 0;
  /** Whether the player has reached a new level that will be announced in a moment. */
  hasPendingLevelUp = false;
  private loadedAt = 0;

  initPlayerData(message: S2C_Player): void {
    if (!message.Player) return console.error('[玩家] S2C_Player 没有玩家数据');
    const hasUnseenLevel = this.hasPendingLevelUp || this.Lv > this.preLv;
    this.info = message;
    this.loadedAt = performance.now();
    const { record } = this;
    this.initCurrencyMap(record.CommItem);
    gameData().bagData.insertItem(Item.create({ Id: ItemId.角色经验, Guid: String(ItemId.角色经验), Count: record.PlayerExp }));
    gameData().runtimeConfig.InitAfterPlayerLoadDone(record);
    if (!hasUnseenLevel) this.preLv = record.Level;
    // The server also sends the record when it has put a newcomer's first pet into the team.
    ListenerMgr.inst.event(GameEventType.BattleTeamChanged);
  }
  initCurrencyMap(items: readonly Item[]): void {
    for (const item of items) gameData().bagData.insertItem({ ...item, Guid: String(item.Id) });
  }
  /** Called when a currency has changed. Its amount is in the bag; only VIP experience is stored here too. */
  updataCurrency({ Id, Num }: S2C_CommItem): void {
    if (Id === ItemId.VIP经验) this.record.VipExp = Num;
  }

  /** Seconds that the player has been online in all, including those since the server sent `OnlineTime`. */
  get onlineSeconds(): number {
    return this.record.OnlineTime + Math.floor((performance.now() - this.loadedAt) / 1000);
  }
  /** Guids of the battle team, in team order. */
  get teamGuids(): string[] {
    return this.record.BattlePetList.map((pet) => pet.Guid);
  }
  GetBattlePets(): BagPet[] {
    return gameData().bagData.getPetsByGuids(this.teamGuids);
  }
  get power(): number {
    return this.GetBattlePets().reduce((sum, pet) => sum + pet.getBattle, 0);
  }
  get cp(): number {
    return this.power;
  }

  get id(): string {
    return this.record.Id;
  }
  get Lv(): number {
    return this.record.Level;
  }
  /** The same level as `Lv`, but it can be set. */
  get tempLv(): number {
    return this.record.Level;
  }
  set tempLv(level: number) {
    this.record.Level = level;
  }
  get name(): string {
    return this.record.Name;
  }
  set name(name: string) {
    this.record.Name = name;
  }
  get icon(): string {
    return this.record.Icon;
  }
  set icon(icon: string) {
    this.record.Icon = icon;
  }
  get vip(): number {
    return this.record.VipLevel;
  }
  set vip(level: number) {
    this.record.VipLevel = level;
  }
  set frame(frame: number) {
    this.record.HeadBorderId = frame;
  }
  get vipExp(): number {
    return this.record.VipExp;
  }
  get sex(): number {
    return this.record.Sex;
  }
  get exp(): number {
    return gameData().bagData.getItemAmount(ItemId.角色经验);
  }

  /** Experience gained within the level, and the amount that the level needs. On the last level the gain is capped at that amount. */
  getExpBarInfo(): { value: number; max: number } {
    const max = getLvInfoByExp(this.exp)?.Exp ?? 0;
    return { value: Math.min(this.exp - getPlayerLvTotalExp(this.Lv - 1), max), max };
  }
  /** `getExpBarInfo` in percent, for progress bars. */
  get expPercent(): number {
    const { value, max } = this.getExpBarInfo();
    return max ? (100 * value) / max : 0;
  }
  updateCatchPkRank(rank: number): void {
    this.record.CatchPetPkRank = rank;
  }
  updateSeasonLeagueRank(rank: number): void {
    this.record.SeasonLeagueRank = rank;
  }
  getQuckUserInfo(): QuickUserInfo {
    return new QuickUserInfo();
  }

  private get record(): Player {
    return this.info.Player!;
  }
}
