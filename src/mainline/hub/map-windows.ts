/*
 * Two windows lead from the lands to their levels: a tap on a land in the first opens the second
 * with the land's id. The second lists the land's levels and scrolls to the one where the team is.
 * `onShow` sets `levelids` before it follows `showLevels`, which fills the rows from them.
 */
import { getMainLevel } from '@/config/queries/mainline.ts';
import { GetMainMapTable } from '@/config/index.ts';
import { data } from '@/data/index.ts';
import { openWindow, Win } from '@/ui/index.ts';
import { LevelState } from './level-row.ts';

/** Map of all lands. */
export class UI_战斗_地图 extends Win('战斗/战斗_地图') {
  override onAwake(): void {
    super.onAwake();
    this.ui.com_map.initMap({ onSceneBtn: (map) => openWindow('UI_战斗_地图关卡', map), showHangupLocation: true });
  }
}

/** The levels of one land. */
export class UI_战斗_地图关卡 extends Win('战斗/战斗_地图关卡') {
  override configRes = ['normalPetGroup'];
  levelids: readonly number[] = [];

  override onAwake(): void {
    super.onAwake();
    this.ui.list_levels.setVirtual();
  }
  override onShow(map: number): void {
    const { list_levels, extension, frame } = this.ui, row = GetMainMapTable().Get_mapId(map)?.[0];
    // Drops levels without a config row, on which `showLevels` relies.
    this.levelids = row?.MapLevelIdList.filter(getMainLevel) ?? [];
    frame.title = row?.MapName ?? '';
    this.follow(this.showLevels);
    const at = this.levelids.indexOf(data().hangupData.currentHangupLevelId);
    // The index is -1 when the team is in another land.
    if (at >= 0) list_levels.scrollToView(at, true, true);
    extension.refresh(map);
  }
  private showLevels(): void {
    const { hangupData } = data();
    this.ui.list_levels.fill(this.levelids, (cell, id, i) => {
      // The team's level is tested first, because it also lies within the unlocked range.
      cell.Init(i + 1, getMainLevel(id)!, id === hangupData.currentHangupLevelId ? LevelState.here : id <= hangupData.getMaxHangupLevelId() ? LevelState.passed : LevelState.locked);
    });
  }
}
