/*
 * Lists the catch maps, each with the legendary pets of its group. Control runs downwards: the
 * window fills its list with map rows, each row looks up its group and fills a list of pet cells,
 * and each cell checks the radar's data to see whether its pet has been found.
 */
import { GetCatchMapTable, GetLegendPetGroupTable } from '@/config/index.ts';
import { getPetMiniUrl } from '@/config/queries/icons.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import { getMapCfg } from '@/config/queries/catching.ts';
import { clientFormat } from '@/config/queries/formats.ts';
import { CatchMapType, data } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { parts, UIButton, UILabel } from '@/platform/ui/index.ts';
import { Win } from '@/ui/index.ts';

/** A legendary pet that lives in a land. Its name and picture stay hidden until the radar has found it. */
export class VT_捕捉_探测精灵 extends UIButton {
  private readonly ui = parts(this, '通用/btn_捕捉_探测精灵对象');

  override constructFromXML(): void {
    super.constructFromXML();
    CopyrightMgr.getInstance().uiCopyright(this);
  }
  init(pet: number): void {
    const isFound = data().catchSceneData.radarPet.List.some(({ PetId }) => PetId === pet);
    this.ui.ctrl.ctrl_visible.setPage(isFound);
    // Sets empty values for a pet not found, so a reused cell doesn't reveal the name or picture
    // of an earlier one.
    this.title = isFound ? (getItemNameById(pet) ?? '') : '';
    this.icon = isFound ? getPetMiniUrl(pet) : '';
  }
}

export class VT_捕捉_探测地图 extends UILabel {
  private readonly ui = parts(this, '捕捉/VT_捕捉_探测地图');

  init(map: number, _index: number): void {
    const row = getMapCfg(map), { list, none, ctrl } = this.ui;
    if (!row) return;
    const legends = GetLegendPetGroupTable().Get_group(row.Group) ?? [];
    // Locks maps beyond the furthest one reached: if that is 5, map 5 is open and map 6 is locked.
    ctrl.ctrl_lock.setPage(map > data().hangupData.getMaxHungupMapId() ? 1 : 0);
    this.title = clientFormat('通关', row.MapName);
    list.fill(legends, (cell, { PetId }) => cell.init(PetId));
    // Set on each call, because the row may have shown another map before.
    none.visible = !legends.length;
  }
}

/** Lists the lands that the radar can search, with the legendary pets that live there. */
export class UI_捕捉_探测范围 extends Win('捕捉/捕捉_探测范围') {
  override onShow(): void {
    const { list } = this.ui;
    list.setVirtual();
    list.fill(GetCatchMapTable().Get_mapType(CatchMapType.捕捉场景) ?? [], (row, { Id }, i) => row.init(Id, i));
  }
}
