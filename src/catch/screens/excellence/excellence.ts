/*
 * Shows a countdown and a list of pets that both depend on whether the event is running.
 * `showTime` runs at opening, when the details arrive and then every second, and picks `showRooms`
 * or `showTodaysPets`, which both end in `fill`. Until `actInfo` has arrived, only the countdown
 * and the page are updated.
 */
import { C2S_FastIntoExcellenceRoom, type ExcellenceComeData, type S2C_BackActCommGetInfo } from '@proto';
import { CatchRoomMgr } from '@/catch/room/manager.ts';
import { timeFormat } from '@/config/queries/formats.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import { getMapName } from '@/config/queries/catching.ts';
import { CatchPlayerStatus, data } from '@/data/index.ts';
import { gameTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { type GifPet, setPetGif2Loader } from '@/ui/figures/index.ts';
import { showUIAsync, Win } from '@/ui/index.ts';
import { UI_捕捉_超越来袭玩法介绍 } from './excellence-rules.ts';

const PET_SCALE = 1.3;

/** Window of the excellence event: the time until rare pets appear, today's pets, and on which maps they are. */
export class UI_捕捉_超越来袭 extends Win('捕捉/捕捉_超越来袭') {
  private actInfo: S2C_BackActCommGetInfo | null = null;
  private pets: GifPet[] = [];
  /** Identifies the pets that the list shows. The list is rebuilt only when they change. */
  private shownKey = '';

  private get data() {
    return data().catchSceneData;
  }

  override onAwake(): void {
    super.onAwake();
    this.ui.btn_start.onClick(this, this.enter);
  }
  override onClickHelp(): void {
    showUIAsync(UI_捕捉_超越来袭玩法介绍);
  }
  override onShow(): void {
    this.data.getChaoyueData((detail) => {
      // The window may have been closed while the details were on their way.
      if (!this.view) return;
      this.actInfo = detail;
      data().activity.updateActDetail(detail);
      this.showTime();
    });
    // Shows the countdown at once, without waiting for the details.
    this.showTime();
    gameTimer.loop(1000, this, this.showTime);
  }

  private showTime(): void {
    const time = this.data.getOpenChaoyueTime(), isOpen = time > 0, { ctrl, txt_rest, txt_desc } = this.ui;
    ctrl.start.setPage(isOpen ? 1 : 0);
    // The sign of the time picks the text and is then dropped: 90 goes to `txt_rest` and -90 to
    // `txt_desc`, both formatted from 90.
    (isOpen ? txt_rest : txt_desc).setVars({ time: timeFormat(Math.abs(time)) });
    if (isOpen) this.showRooms();
    else this.showTodaysPets();
  }
  private showTodaysPets(): void {
    if (this.actInfo) this.fill('today', this.data.getChaoyuePetIds(Number(this.actInfo.Param)).map((PetId) => ({ PetId })));
  }
  private showRooms(): void {
    // Entries with nothing remaining are left out.
    const rooms = this.data.chaoyueData?.List.filter(({ RemainCount }) => RemainCount > 0);
    if (this.actInfo && rooms) this.fill('rooms', rooms);
  }
  private fill(kind: 'today' | 'rooms', entries: (Pick<ExcellenceComeData, 'PetId'> & Partial<ExcellenceComeData>)[]): void {
    // An example is `rooms 101001,101002`. The kind belongs to the key because the same pets get
    // other texts in the other list. Without the key, the animations would be created anew every
    // second.
    const key = `${kind} ${entries.map(({ PetId }) => PetId)}`;
    if (key === this.shownKey) return;
    this.shownKey = key;
    // `splice(0)` empties the array while it hands out the old animations, so that afterwards
    // `pets` holds just those of the new rows.
    for (const pet of this.pets.splice(0)) pet.disponse();
    this.ui.list_item.fill(entries, (row, { PetId, MapId, RemainCount }) => {
      const { loader_pet, txt_name, txt_num, txt_addr } = parts(row), isHere = MapId !== undefined;
      this.pets.push(setPetGif2Loader(loader_pet, PetId, PET_SCALE));
      // Only entries of rooms have a `MapId`. Today's pets show their name in place of number and
      // map.
      txt_num.visible = txt_addr.visible = isHere;
      txt_name.text = isHere ? '' : (getItemNameById(PetId) ?? '');
      txt_num.setVars({ num: RemainCount ?? 0 });
      txt_addr.text = (MapId && getMapName(MapId)) || '';
    });
  }

  /** Enters a room of the event. The server chooses a room that isn't full. */
  private enter(): void {
    CatchRoomMgr.getInstance().enter(CatchPlayerStatus.捕捉, C2S_FastIntoExcellenceRoom.create());
  }
}
