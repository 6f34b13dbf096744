/*
 * Fills `kivas` with a row for each entry of the room's `ShinyUpList`, hides it if there are none,
 * and opens a tip with species and level when a row is clicked.
 */
import { getPetMiniUrl } from '@/config/queries/icons.ts';
import { getRarityId } from '@/config/queries/items.ts';
import { data } from '@/data/index.ts';
import { type Parts, parts } from '@/platform/ui/index.ts';
import { showUI } from '@/ui/index.ts';
import { UI_捕捉_提示闪光概率 } from '../tips.ts';

const ROW_HEIGHT = 96, ROW_GAP = 1;

/** Lists the species whose shiny form appears more often in this room. */
export function showShinyBoosts({ kivas }: Pick<Parts<'捕捉/捕捉_房间界面'>, 'kivas'>): void {
  const raised = data().roomData.roomInfo?.ShinyUpList ?? [];
  kivas.visible = raised.length > 0;
  // The gap is counted for the last row too: 3 entries give 3 * 97 = 291.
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
