import { GetCatchEventFirstWinTable, GetCatchMapTable, GetCatchRandomEventGroupTable } from '../tables/index.ts';

export const getMapCfg = (map: number) => GetCatchMapTable().Get(map);
export const getMapName = (map: number) => getMapCfg(map)?.MapName;
export const getCatchEventInfo = (id: number) => GetCatchRandomEventGroupTable().Get(id);
export const getCatchEventFirstWin = () => GetCatchEventFirstWinTable().Get(1);
