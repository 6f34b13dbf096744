/*
 * Draws one floor of the tower and handles the taps on it: fight, choose the floor for collecting
 * keys, collect them, or look up their chances. `refreshBySkyLevel` picks the state of the row
 * from the shared `skyTowerInfo` and fills in the parts that belong to it. Answers from the server
 * are written back into that same object, not into the row.
 */
import { C2S_ChangeSkyTowerHangupFloor, C2S_GetSkyTowerHangupReward, S2C_ChangeSkyTowerHangupFloor, S2C_GetSkyTowerHangupReward } from '@proto';
import { GetSkyTowerMonstersTable, GetSkyTowerTable } from '@/config/index.ts';
import { CP } from '@/config/queries/formats.ts';
import { getVipPrivilege } from '@/config/queries/vip.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemId } from '@/framework/ids.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { clearFigure, setPetGif2Loader } from '@/ui/figures/index.ts';
import { showFigure } from '@/ui/figures/show-figure.ts';
import { showTimeLeft } from '@/ui/countdown.ts';
import { UIMgr } from '@/ui/index.ts';
import { challenge } from './challenge.ts';
import { UI_爬塔_秘钥信息 } from './key-info.ts';

/**
 * Needs loaded tower data. The window keeps to this by filling no rows while `skyTowerInfo` is
 * missing.
 */
const info = () => data().skyTowerData.skyTowerInfo!;

/** Row for one floor of the tower. */
export class VT_爬塔_层 extends UIComponent {
  private readonly ui = parts(this, '爬塔/listitem_爬塔_层');
  /**
   * The list is virtual, so a row can be given another floor while the player scrolls. The tap
   * handlers therefore read this field at the time of the tap.
   */
  private floor = 0;

  override constructFromXML(): void {
    super.constructFromXML();
    const { key, fight, keys, keyDropPercent, keyDropPercent2, loader_victory, loader_vic } = this.ui;
    loader_victory.url = UrlConst.BigPic_精灵背景_彩;
    loader_vic.url = UrlConst.BigPic_战斗胜利;
    key.onClick(this, this.setIdleFloor);
    keys.onClick(this, this.collectKeys);
    fight.onClick(this, () => challenge(this.floor));
    for (const chance of [keyDropPercent, keyDropPercent2]) chance.onClick(this, this.showChances);
  }

  /** Floors from `firstLockedFloor` on are locked, and so are those above `nextBossFloor`. 0 means that there is no such limit. */
  refreshBySkyLevel(floor: number, firstLockedFloor: number, nextBossFloor: number): void {
    this.floor = floor;
    const { ui } = this, row = GetSkyTowerTable().Get(floor), { CurPassFloor: passed, CurHangupFloor: hangupFloor } = info();
    ui.floor.setVars({ floor });
    // Rates are in ten-thousandths: 2550 becomes "25.5".
    for (const text of [ui.keyDropPercent, ui.keyDropPercent2]) text.setVars({ percent: ((row?.HangupKeyRate[0] ?? 0) / 100).toFixed(1) });
    // With 12 floors passed, a boss on 15 and the first locked floor at 23, floors 13 to 15 are
    // open and 16 to 23 are locked.
    const isLocked = (firstLockedFloor && floor >= firstLockedFloor) || (nextBossFloor && floor > nextBossFloor);
    // The order matters: a passed floor is never shown as locked or as a boss, and a locked boss
    // floor shows the lock.
    const state = floor <= passed ? (floor === hangupFloor ? 'key' : 'pass') : isLocked ? 'lock' : row?.IsBoss ? 'boss' : 'normal';
    ui.ctrl.state.setPage(state);
    ui.ctrl.player.setPage('false');
    parts(ui.fight).ctrl.next.setPage(floor === passed + 1);
    // `null` is passed for the other states, because a reused row may still hold the player's
    // figure from its last floor.
    showFigure(ui.player, state === 'key' ? data().playerData.info.Player?.MapImage : null, 3);
    this.showKeys();
    if (state === 'boss' || state === 'normal') this.showEnemy(row?.ShowPetId ?? 0);
    else clearFigure(ui.pet);
  }

  private showKeys(): void {
    const { CurHangupFloor, HangupBoxReward: held, NextDropKeyTime } = info(), { keys, num, time, full } = this.ui;
    // Keys gather on a single floor, so the other rows leave these parts alone.
    if (this.floor !== CurHangupFloor) return;
    const current = held.reduce((sum, { ItemNum }) => sum + ItemNum, 0), max = getVipPrivilege('SkyTowerKeyDropMax');
    // Turns amounts into single keys: two of one kind and one of another give three cells.
    keys.fill(held.flatMap(({ ItemId: id, ItemNum }) => Array<number>(ItemNum).fill(id)), (cell, id) => parts(cell).ctrl.key.setPage(id - ItemId.爬塔秘宝钥匙));
    // VIPs can hold more keys than fit side by side: then the keys overlap.
    const wide = keys.children[0]?.width ?? 0;
    // For a list 300 wide and keys 50 wide, 10 keys give 250 / 9 - 50, a gap of about -22, so that
    // the last key ends at the edge. Three keys give 75, which is cut to 0, so they stand side by
    // side. The inner `Math.max` prevents a division by zero for a single key.
    keys.columnGap = Math.min(0, (keys.width - wide) / Math.max(1, current - 1) - wide);
    num.setVars({ current, max });
    full.visible = current >= max;
    showTimeLeft(time, NextDropKeyTime);
  }
  private showEnemy(pet: number): void {
    const { ui, floor } = this;
    // Index 0 belongs to the first floor that isn't passed yet. A floor without a known strength
    // shows 0.
    ui.power.text = CP(info().CurBattleFloorEnemyFight[floor - info().CurPassFloor - 1] ?? 0);
    // Shows the highest level among the enemies, and 1 if the table has none for this floor.
    ui.level.setVars({ level: Math.max(1, ...(GetSkyTowerMonstersTable().Get_towerFloor(floor) ?? []).map((row) => row.Monsterlv)) });
    setPetGif2Loader(ui.pet, pet, 1.25);
  }
  private showChances(): void {
    const row = GetSkyTowerTable().Get(this.floor);
    if (row) UI_爬塔_秘钥信息.Show(row);
  }

  private setIdleFloor(): void {
    // The floor is copied before the dialog opens, because the row may show another one by the
    // time the player confirms.
    const { floor } = this, [title, text] = ['爬塔挂机标题', '爬塔挂机内容'].map(ConfigHelper.getClientTip);
    UIMgr.getInstance().showPopupTipWindow2Btn(title!, text!, null, () => {
      const keep = ({ NewFloor, NextDropKeyTime }: S2C_ChangeSkyTowerHangupFloor) => Object.assign(info(), { CurHangupFloor: NewFloor, NextDropKeyTime });
      ask(this, C2S_ChangeSkyTowerHangupFloor.create({ NewFloor: floor }), S2C_ChangeSkyTowerHangupFloor, undefined, { keep });
    });
  }
  private collectKeys(): void {
    // With nothing to collect, no request is sent.
    if (!info().HangupBoxReward.length) return;
    ask(this, C2S_GetSkyTowerHangupReward.create(), S2C_GetSkyTowerHangupReward, ({ HangupBoxReward }) => UIMgr.getInstance().showRewardItemsPopup(HangupBoxReward), {
      // Empties the held keys locally and takes over the new drop time, so that the same keys
      // aren't offered again.
      keep: ({ NextDropKeyTime }) => Object.assign(info(), { HangupBoxReward: [], NextDropKeyTime }),
    });
  }
}
