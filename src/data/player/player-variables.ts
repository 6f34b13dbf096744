import type { S2C_VariableList, Variable, VariableMap } from '@proto';
import { GetAdvertisingTable } from '@/config/tables/index.ts';
import { Helper } from '@/framework/helper.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { TaskStatus } from '../enums.ts';

/** Counters, flags and small tables that the server keeps for the player. The client never changes them by itself. */
export class PlayerVariables {
  readonly s2c_variable = new Map<number, number>();
  readonly s2c_variables = new Map<number, number[]>();
  readonly s2c_variablesMaps = new Map<number, Variable[]>();

  /** Variables that the message lacks keep their values. */
  initVariables({ VariableList, VariablesList, VariableMap }: S2C_VariableList): void {
    for (const { Key, Value } of VariableList) this.s2c_variable.set(Key, Value);
    for (const { Key, Value } of VariablesList) this.s2c_variables.set(Key, Value);
    for (const { Key, Value } of VariableMap) this.s2c_variablesMaps.set(Key, Value);
  }

  mergeVariableMap({ Key, Value }: VariableMap): void {
    const held = this.s2c_variablesMaps.get(Key);
    if (!held) return void this.s2c_variablesMaps.set(Key, Value);
    for (const pair of Value) {
      const same = held.find((p) => p.Key === pair.Key);
      if (same) same.Value = pair.Value;
      else held.push(pair);
    }
  }

  getVariable(id: number): number {
    return this.s2c_variable.get(id) ?? 0;
  }
  getVariables(id: number): number[] {
    return this.s2c_variables.get(id) ?? [];
  }
  private getMapValue(id: number, key: number): number {
    return this.s2c_variablesMaps.get(id)?.find((p) => p.Key === key)?.Value ?? 0;
  }

  /** How many of an item the player has bought at the exchange today. */
  getExchangeNumOfVariablesMap(key: number): number {
    return this.getMapValue(PlayerVariableId.兑换道具数量, key);
  }
  /** Returns how many treasure hunts the player has finished early for free today, not how many are left. */
  getFreeTimesOfVariablesMap(_star?: number): number {
    return this.getVariable(PlayerVariableId.寻宝队免费次数);
  }

  /** Rewarded ads of a kind that are left today. */
  getADCount(adType: number): number | undefined {
    const row = this.getADData(adType);
    return row && row.LimitedDaily - this.getMapValue(PlayerVariableId.观看广告次数, adType);
  }
  /** Whether this edition shows ads and some of this kind are left today. */
  canWatchAD(adType: number): boolean {
    return Helper.isAdOpen() && (this.getADCount(adType) ?? 0) > 0;
  }
  getADData(adType: number) {
    return GetAdvertisingTable().Get_type(adType)?.[0];
  }

  /** State of the reward for catching every pet of a map: 0 not earned yet, 1 can be claimed, 2 claimed. */
  getCollectPetRewardState(catchMap: number): 0 | 1 | 2 {
    const state = this.getMapValue(PlayerVariableId.捕捉收集奖励领取状态, catchMap);
    return state === TaskStatus.完成未领奖 ? 1 : state === TaskStatus.完成已领奖 ? 2 : 0;
  }
}
