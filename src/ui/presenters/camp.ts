import { UiConst } from '@/config/UiConst.ts';
import type { UIObject } from '@/platform/ui/index.ts';
import { setPage } from './children.ts';

/** Shows a camp's flag and the name of its land. Without a camp the flag is blank. */
export function showCamp(flag: UIObject | null, land: UIObject | null, camp: number): void {
  setPage(flag, 'color', camp > 0 ? UiConst.getCampIconIndex(camp) + 1 : 0);
  if (camp > 0) setPage(land, 'mapid', UiConst.getGymDefaultLandByCampId(camp) - 1);
}
