import { GetCatchEventFirstWinTable, GetCatchMapTable, GetCatchRandomEventGroupTable } from '../tables/index.ts';

/** Seconds that a legendary pet stays after the radar has found it. */
export const LEGEND_STAY_SECONDS = 3600;

export const getMapCfg = (map: number) => GetCatchMapTable().Get(map);
export const getMapName = (map: number) => getMapCfg(map)?.MapName;
export const getCatchEventInfo = (id: number) => GetCatchRandomEventGroupTable().Get(id);
export const getCatchEventFirstWin = () => GetCatchEventFirstWinTable().Get(1);
