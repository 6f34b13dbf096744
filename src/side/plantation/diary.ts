import type { PlantationDiary } from '@proto';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getName } from '@/config/queries/items.ts';
import { data } from '@/data/index.ts';
import { Helper } from '@/framework/helper.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { Win } from '@/ui/index.ts';

const STATUS_WATERED = 2;
/** Pages of a row. `PAGE_BY_STATUS`: by kind of entry (`Status`). `SELF_WATERED_PAGE`: for plants that were watered by the player and not by a friend. */
const PAGE_BY_STATUS = [0, 0, 1, 2, 3], SELF_WATERED_PAGE = 4;

export class VT_种植园_种植记录 extends UIComponent {
  private readonly ui = parts(this, '种植园/VT_种植记录');

  init({ FriendBaseInfo, Status, ItemId, itemCount, RecordTime }: PlantationDiary, row: number): void {
    const { playerIcon, ctrl, label_count, time } = this.ui;
    playerIcon.RefreshByFriendInfo(FriendBaseInfo);
    ctrl.state.setPage(Status === STATUS_WATERED && FriendBaseInfo?.PlayerId === data().playerData.id ? SELF_WATERED_PAGE : (PAGE_BY_STATUS[Status] ?? 0));
    ctrl.bgColor.setPage(row % 2 ? 0 : 1);
    label_count.icon = ItemId ? getIconUrlById(ItemId) : '';
    label_count.title = ItemId ? `${getName(ItemId) ?? ''}x${itemCount}` : '';
    time.text = Helper.timeToStrMin(RecordTime);
  }
}

/** What has happened in the player's garden. */
export class UI_种植园_种植记录 extends Win('种植园/种植园_种植记录') {
  override onAwake(): void {
    super.onAwake();
    this.ui.list.setVirtual();
  }
  override onShow(): void {
    data().farmData.getPlantationDiary();
    this.follow(this.draw);
  }
  private draw(): void {
    const { list } = this.ui, scroll = list.scroll!, { maxY } = scroll, { plantationDiary } = data().farmData;
    if (!plantationDiary) return;
    list.fill(plantationDiary, (row, entry, i) => row.init(entry, i));
    // The newest entries are at the end. If the player has scrolled back to older ones, the list stays there.
    if (scroll.maxY > maxY && scroll.posY >= maxY - 1) scroll.scrollToBottom();
  }
}
