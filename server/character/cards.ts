import { RechargeType } from '@/config/enums.ts';
import type { Card_rewardConfig } from '@/config/index.ts';
import { GetCardRewardInfo } from '@/config/queries/vip.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import type { Character } from './character.ts';

/** The privilege cards that the player has now. */
export function getPrivilegeCards(me: Character): Card_rewardConfig[] {
  const { numbers } = me.state;
  const owned = [(numbers[PlayerVariableId.月卡周卡时间戳] ?? 0) >= me.world.second && RechargeType.普通月卡, numbers[PlayerVariableId.永久卡标识] === 1 && RechargeType.VP月卡];
  return owned.flatMap((card) => (card ? (GetCardRewardInfo(card) ?? []) : []));
}

/** Percent by which the player's cards raise the team's income of this item. Without `item`: by which they raise the chance to find items. */
export const getCardBonusPercent = (me: Character, item?: number): number =>
  getPrivilegeCards(me).reduce((sum, card) => sum + (item === undefined ? card.Hungup_other_up_num : (card.Hungup_up_num[card.Hungup_up_item.indexOf(item)] ?? 0)), 0);
