/*
 * Draws the rows of the two gym list windows and of their record lists. The two gym rows delegate
 * to the parts of their view and share `showPets` for the defenders, while the record row fills
 * its own texts and icon. Rows keep no data between calls: the windows pass in the gym or record,
 * and callbacks carry clicks back to them.
 */
import type { GymInfo, GymPlayerInfo, GymRecord } from '@proto';
import { getPetMiniUrl } from '@/config/queries/icons.ts';
import { FULL_DRIVE_PERCENT, getGymRow } from '@/config/queries/modes/gyms.ts';
import { Helper } from '@/framework/helper.ts';
import { escapeMarkup } from '@/platform/ui/letters/markup.ts';
import { parts, UIComponent, type UIList } from '@/platform/ui/index.ts';
import type { Of } from '@/platform/ui/files/views.ts';
import { setSmallStars } from '@/ui/presenters/stars.ts';
import { closeWindow } from '@/ui/index.ts';
import { countOwnPets } from '../halls/earnings.ts';
import { goToGym } from '../halls/head.ts';

/**
 * Value of `RecordType` for which the row uses page 1 of `type` and leaves the player icon as it
 * is.
 */
const RECORD_TYPE_LOST = 4;

/** Shows a gym's defenders as small pictures, followed by its free slots. */
function showPets(list: UIList<Of<'道馆/阵营_小精灵', UIComponent>>, { GymPetList: pets, PetMaxCount: slotCount }: GymInfo): void {
  // The larger number decides how many cells there are. With 6 slots and 4 pets, the last two
  // cells get `undefined` and show as empty; with more pets than slots, every pet still gets a
  // cell.
  list.fill(Array.from({ length: Math.max(slotCount, pets.length) }, (_, i) => pets[i]), (cell, pet) => {
    const { ctrl, icon, hp, stars } = parts(cell), data = pet?.PetData;
    // An entry without `PetData` counts as empty too. The page is set before the early return, so
    // that a cell is marked correctly in both cases.
    ctrl.isEmpty.setPage(!data);
    if (!pet || !data) return;
    ctrl.shiny.setPage(data.Shiny === 1 ? 1 : 0);
    icon.url = getPetMiniUrl(data.ConfigId);
    setSmallStars(stars, data.Star);
    // Caps the bar at the full value, because `DriveValue` may be higher.
    hp.value = Math.min(FULL_DRIVE_PERCENT, pet.DriveValue);
  });
}

/** Row for one of the player's own gyms. */
export class VT_我的道馆 extends UIComponent {
  private readonly ui = parts(this, '道馆/listitem_我的道馆');

  show(gym: GymInfo, ownGym: GymPlayerInfo, onLeave: () => void, onClaim: () => void): void {
    this.ui.head.show(gym, onLeave);
    showPets(this.ui.pets, gym);
    this.ui.holders.show(gym);
    this.ui.earned.show(ownGym, countOwnPets(gym), onClaim);
  }
}
/** Row for a gym that the player's camp holds. */
export class VT_阵营道馆 extends UIComponent {
  private readonly ui = parts(this, '道馆/listitem_阵营道馆');

  show(gym: GymInfo, onLeave: () => void): void {
    const { head, pets, holders } = this.ui;
    head.show(gym, onLeave);
    showPets(pets, gym);
    holders.show(gym);
  }
}

/** Row for one record of a gym: what happened, and which player did it. */
export class VT_阵营_动态 extends UIComponent {
  private readonly ui = parts(this, '道馆/listitem_阵营状态');

  initByGymRecord({ RecordType, GymGuid, PlayerInfo, RecordTime }: GymRecord): void {
    const { ctrl, playerIcon, local, time, go } = this.ui;
    // Record types count from 1 and pages from 0, so type 4 shows page 3.
    ctrl.recordType.setPage(RecordType - 1);
    ctrl.type.setPage(RecordType === RECORD_TYPE_LOST ? 1 : 0);
    if (RecordType !== RECORD_TYPE_LOST) playerIcon.RefreshByNetPlayer(PlayerInfo);
    // The player's name is escaped so that markup characters in it appear as plain text. A gym
    // without a config row gets an empty name.
    local.setVars({ player: escapeMarkup(PlayerInfo?.PlayerName ?? ''), local: getGymRow(GymGuid)?.GymName ?? '' });
    time.setVars({ time: Helper.timeToStrMin(RecordTime) });
    go.setClick(() => {
      // The row doesn't know which of the two windows holds it, so it closes both before it goes
      // to the gym.
      for (const window of ['UI_道馆_我的道馆', 'UI_道馆_我的阵营']) closeWindow(window);
      goToGym(GymGuid);
    });
  }
}
