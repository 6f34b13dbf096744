/*
 * Looks up texts and settings in the config tables and hands on the shared rows, so callers must
 * not change them.
 */
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GetExplainTable, GetLoadingtipTable, GetMinganciTable, GetSystem_messageTable } from '../tables/index.ts';

export const getExplain = (topic: string) => GetExplainTable().Get_des(topic);
export const getSystemMsg = (id: number) => GetSystem_messageTable().Get(id);
export const getLoadingTip = (id: number) => GetLoadingtipTable().Get(id)?.Content;
/**
 * Counts the rows, which is not the highest id if ids have gaps. It is 0 while the file isn't
 * loaded.
 */
export const loadingTipsSize = () => GetLoadingtipTable()._Datas.size;
/**
 * Turns a null from the helper into undefined.
 */
export const getGlobalTableParam = (key: string) => ConfigHelper.getGlobalConfigNumArr(key) ?? undefined;
/** Player levels at which battle-team slots open. */
export const getBattleTeamUnlock = () => getGlobalTableParam('battleTeamUnlockLevels');
/** Words that aren't allowed in names and messages. */
export const getSensorWords = (): string[] =>
  GetMinganciTable().all().flatMap((row) => row.Words.split('|')).filter((word) => word !== '');
