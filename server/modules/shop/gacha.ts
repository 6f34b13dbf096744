/*
 * Draws prizes from gacha machines, for a price or for watching an ad, and counts each machine's
 * draws since its last top prize. Both ways end in `drawMany`, which calls `drawPrize` for each
 * draw and gives all the prizes together. The counts are saved per player, and `load` sends them
 * to the client.
 */
import { type RewardItem, S2C_Lottery, S2C_LotteryInfo } from '@proto';
import { GetGashaponluckyTable, GetGashaponTable, GetGetgashaponTable } from '@/config/index.ts';
import { AdType } from '@/config/enums.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, pay, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { adRewards } from '../activity/ads.ts';
import { count } from '../../character/tasks.ts';

/** `unlucky`: draws since the last top prize, by machine. The count isn't reset at midnight. */
const getGachaState = (me: Character) => me.getSaved('gacha', () => ({ unlucky: {} as Record<number, number> }));

function getMachineInfos(me: Character): S2C_LotteryInfo {
  // A machine can have several rows, one for each number of draws on sale, so the set reduces them
  // to one entry.
  const machines = new Set(GetGetgashaponTable().all().map((row) => row.Type));
  return S2C_LotteryInfo.create({ Infos: [...machines].map((Type) => ({ Type, Count: getGachaState(me).unlucky[Type] ?? 0 })) });
}
export function load(me: Character): void {
  me.push(getMachineInfos(me));
}

/** Draws one prize. After a certain number of draws without a top prize, the next draw is sure to bring one. */
function drawPrize(me: Character, machine: number): Stack[] {
  const prizes = GetGashaponTable().Get_Order(machine) ?? [], { unlucky } = getGachaState(me), before = unlucky[machine] ?? 0;
  // With a `Luckytime` of 10, counts 0 to 9 draw from all prizes and a count of 10 only from the
  // top ones. A machine without a row never reaches Infinity.
  const isSure = before >= (GetGashaponluckyTable().Get_typeid(machine)?.[0]?.Luckytime ?? Infinity);
  const prize = me.world.draw(isSure ? prizes.filter((row) => row.Jackpot) : prizes, (row) => row.Probability);
  if (!prize) return [];
  unlucky[machine] = prize.Jackpot ? 0 : before + 1;
  return [[prize.ItemId, prize.DropCount]];
}
function drawMany(me: Character, machine: number, times: number): { ItemList: RewardItem[]; CurrentCount: number } {
  // The draws run one after another, because each reads the count that the last one left. If only
  // the third of ten brings a top prize, the count ends at 7.
  const won = Array.from({ length: times }, () => drawPrize(me, machine)).flat();
  count(me, TaskConditionType.扭x次x类型, times);
  return { ItemList: give(me, won), CurrentCount: getGachaState(me).unlucky[machine] ?? 0 };
}

export const handlers: Handlers = {
  C2S_Lottery(me, { Type, Count }) {
    // The price is looked up by number of draws too, so only numbers that the table offers are
    // accepted.
    const price = GetGetgashaponTable().Get_type_count(Type, Count)?.[0];
    if (!price) return ErrorCode.Err_Param;
    const paid = pay(me, [[price.Reduceitemid, price.Quantity]]);
    return paid === ErrorCode.Sucess ? drawMany(me, Type, Count) : paid;
  },
};

adRewards.set(AdType.免费扭蛋机, (me, machine) => {
  if (!GetGetgashaponTable().Get_type(machine)) return ErrorCode.Err_Param;
  me.push(S2C_Lottery.create({ Code: ErrorCode.Sucess, ...drawMany(me, machine, 1) }));
  // The prizes are already in the message pushed above.
  return [];
});

export const commands: Commands = {
  /** Sets the number of draws since the last top prize. */
  unlucky(me, machine, draws = 10) {
    getGachaState(me).unlucky[Number(machine)] = Number(draws);
    load(me);
  },
};
