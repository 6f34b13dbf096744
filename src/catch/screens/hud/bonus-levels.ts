import type { BallUpLevel, ShinyPetUp } from '@proto';
import { getPetMiniUrl } from '@/config/queries/icons.ts';
import { getRarityId } from '@/config/queries/items.ts';
import { data } from '@/data/index.ts';
import { type Parts, parts } from '@/platform/ui/index.ts';
import { showUI } from '@/ui/index.ts';
import { UI_捕捉_提示闪光概率 } from '../tips.ts';

const ROW_HEIGHT = 96, ROW_GAP = 1;

/** Returns the list with `change` in place of the entry that `isSame` finds, or appended if there is none. A level of 0 removes the entry. */
function merge<T extends { UpLevel: number }>(list: T[], change: T, isSame: (entry: T) => boolean): T[] {
  const at = list.findIndex(isSame), index = at < 0 ? list.length : at;
  return list.toSpliced(index, 1, ...(change.UpLevel > 0 ? [change] : []));
}

export function updateBallLevel(change: BallUpLevel): void {
  const { me } = data().roomData;
  if (me) me.BallUpList = merge(me.BallUpList, change, ({ BallId }) => BallId === change.BallId);
}
export function updateShinyLevel(change: ShinyPetUp): void {
  const { roomInfo } = data().roomData;
  if (roomInfo) roomInfo.ShinyUpList = merge(roomInfo.ShinyUpList, change, ({ PetId }) => PetId === change.PetId);
}

/** Lists the species whose shiny form appears more often in this room. */
export function showShinyBoosts({ kivas }: Pick<Parts<'捕捉/捕捉_房间界面'>, 'kivas'>): void {
  const raised = data().roomData.roomInfo?.ShinyUpList ?? [];
  kivas.visible = raised.length > 0;
  kivas.height = raised.length * (ROW_HEIGHT + ROW_GAP);
  kivas.fill(raised, (row, { PetId, UpLevel }) => {
    row.icon = getPetMiniUrl(PetId);
    const { rate, rarity, shiny } = parts(row).ctrl;
    rate.setPage(UpLevel);
    rarity.setPage(getRarityId(PetId) ?? 0);
    shiny.setPage(1);
    row.setClick(() => showUI(UI_捕捉_提示闪光概率, PetId, UpLevel));
  });
}
