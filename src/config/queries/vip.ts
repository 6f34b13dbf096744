import { ConfigHelper } from '@/framework/config-helper.ts';
import { player } from '@/framework/higher-layers.ts';
import { UiConst } from '../UiConst.ts';
import { GetCard_rewardTable, GetVip_extra_rewardTable, GetVipdescTable, GetVipprivilegeTable } from '../tables/index.ts';

export const GetCardRewardInfo = (card: number) => GetCard_rewardTable().Get_card_type(card)?.[0];
export const getVipExtraReward = (level: number) => GetVip_extra_rewardTable().Get(level);
export const getVipDesc = (level: number): string[] => GetVipdescTable().all().map((row) => row[`VIP${level}`] ?? '').filter((text) => !!text);
/** Value of a privilege at a VIP level; 0 when there is no such privilege. */
export function getPrivilegeAt(key: string, level: number): number {
  const row = GetVipprivilegeTable().Get_KEY(key)?.[0];
  if (!row) console.warn(`${key} not found`);
  return ConfigHelper.getVipprivilegeByLv(row, level) ?? 0;
}
/** Value of a privilege at the player's own VIP level. */
export const getVipPrivilege = (key: string): number => getPrivilegeAt(key, player.vip());

/** VIP experience that is needed to reach a level. One point is one yuan paid. */
export function getVipLevelExp(level: number): number {
  let sum = 0;
  for (let vip = 1; vip <= level; vip++) sum += getPrivilegeAt('VIPNeedChargecrystal', vip);
  return sum;
}
export function getVipLevel(exp: number): number {
  let level = 0;
  while (level < UiConst.MAX_VIP && exp >= getVipLevelExp(level + 1)) level++;
  return level;
}
