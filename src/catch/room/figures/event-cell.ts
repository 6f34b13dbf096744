/*
 * Fills a button from the table row of an event. `init` sets title, icon and size; `update` only
 * replaces the remaining time, which the caller has already formatted.
 */
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getItemTypeById } from '@/config/queries/items.ts';
import { getCatchEventInfo } from '@/config/queries/catching.ts';
import { CatchRoomData } from '@/data/catch/catch-room-data.ts';
import { CatchEventType } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { parts, UIButton } from '@/platform/ui/index.ts';
import type { CatchRandomEvent } from '@proto';

const DOUBLE_SCORE_EVENT_ID = 2001;

/** Button that shows a random event of the room and its remaining time. */
export class VT_捕捉_概率UP extends UIButton {
  private readonly ui = parts(this, '通用/btn_捕捉_概率UP');

  init({ TableId, Param }: CatchRandomEvent): void {
    const row = getCatchEventInfo(TableId);
    // Without a row the button keeps its earlier content.
    if (!row) return;
    const isDoubleScore = row.EventId === DOUBLE_SCORE_EVENT_ID;
    const item = isDoubleScore ? Param : (row.Param1[0] ?? 0);
    // Box events show points only for `DOUBLE_SCORE_EVENT_ID`, such as "+50" for an extra score of
    // 50. Other boxes show a general tip, and the remaining events their description.
    this.title = row.EventType !== CatchEventType.捕捉场景出宝箱 ? row.Desc : isDoubleScore ? `+${CatchRoomData.getPetExtraScore(Param, TableId)}` : ConfigHelper.getClientTip('宝箱');
    this.icon = getIconUrlById(item);
    this.ui.ctrl.size.setPage(getItemTypeById(item) === ItemClassify.PET ? 1 : 0);
  }
  update(time: string): void {
    this.ui.txt_time.text = time;
  }
}
