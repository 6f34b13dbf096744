import { GetAdvertisingTable } from '@/config/index.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { clearPairs, setPair } from '../../character/variables.ts';

/** Player variable with the number of ads watched today. Key: ad type. */
const AD_VIEWS_VARIABLE = PlayerVariableId.观看广告次数;

export function newDay(me: Character): void {
  clearPairs(me, AD_VIEWS_VARIABLE);
}

/** Key: ad type. Returns what an ad gives in addition to its table row: items, or the response's `Param`. After an error code the ad doesn't count. */
export const adRewards = new Map<number, (me: Character, param: number) => readonly Stack[] | { Param: number } | number>();

export const handlers: Handlers = {
  C2S_WatchAD(me, { AdType, Param }) {
    const row = GetAdvertisingTable().Get_type(AdType)?.[0];
    if (!row) return ErrorCode.Err_Param;
    const watched = me.state.pairs[AD_VIEWS_VARIABLE]?.[AdType] ?? 0;
    if (watched >= row.LimitedDaily) return ErrorCode.Err_Max_Time;
    const own = adRewards.get(AdType)?.(me, Param) ?? [];
    if (typeof own === 'number') return own;
    const items = 'Param' in own ? [] : own;
    setPair(me, AD_VIEWS_VARIABLE, AdType, watched + 1);
    return { RewardList: give(me, [...row.ExItemID.map((id, i): Stack => [id, row.ExItemCount[i]!]), ...items]), Param, ...('Param' in own && own) };
  },
};
