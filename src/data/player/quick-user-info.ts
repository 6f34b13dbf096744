/*
 * Copies account, bag and player data into strings once, on construction, so later changes need a
 * new object.
 */
import { ItemId } from '@/framework/ids.ts';
import { gameData } from '../root.ts';

/** What an app shell is told about the player, as a JSON object with its fields in this order. */
export class QuickUserInfo {
  serverID = '';
  serverName = '';
  gameRoleName = '';
  gameRoleID = '';
  gameRoleBalance = '';
  vipLevel = '';
  gameRoleLevel = '';
  partyName = '';
  roleCreateTime = '';
  partyId = '';
  gameRoleGender = '';
  gameRolePower = '';
  partyRoleId = '';
  partyRoleName = '';
  profession = '';
  professionId = '';
  friendlist = '';

  constructor() {
    const { accountData, bagData, playerData } = gameData();
    // `PlayerData` starts with an empty record and rejects messages without one, so `Player` is
    // set even before loading.
    const player = playerData.info.Player!;
    this.serverID = String(accountData.lastSvrid);
    console.log(`quick lastsvrid = ${this.serverID}`);
    // Stays empty if the server list hasn't arrived or lacks this id.
    this.serverName = accountData.GetServerById(accountData.lastSvrid)?.SvrName ?? '';
    this.gameRoleName = player.Name;
    this.gameRoleID = player.Id;
    this.gameRoleBalance = String(bagData.getItemAmount(ItemId.水晶));
    this.vipLevel = String(player.VipLevel);
    this.gameRoleLevel = String(player.Level);
    this.roleCreateTime = String(player.CreateTime);
    this.gameRoleGender = player.Sex === 0 ? '女' : '男';
    // Taken from the player's record, unlike `playerData.power`, which sums the pets now in the
    // team.
    this.gameRolePower = String(player.MaxFight);
  }
}
