/*
 * Shows one piece with its stats and effect, and leads on to the forge, to the choice of a wearer,
 * or to taking the piece off. `onShow` stores the piece and hands `draw` to `follow`. Each `draw`
 * looks the piece up again, so the buttons act on the state that was drawn last.
 */
import { EQUIPMENT_LIMITS, getEquipEffectText } from '@/config/queries/pets/equipment.ts';
import { getDesc } from '@/config/queries/items.ts';
import type { Equipment } from '@/data/index.ts';
import { openWindow, RedPointConst, RedPointSystem, showUIWithQueue, UIQueueName, Win } from '@/ui/index.ts';
import { markItemSeen } from '@/data/bag/mark-seen.ts';
import { showEquipLines } from '@/ui/presenters/equipment.ts';
import { findPiece, showPiece, unequipPiece } from './wear.ts';
import { UI_背包_道具_装备 } from './wearers.ts';

/** Details of a piece of equipment, with buttons to wear it, take it off or improve it. */
export class UI_背包_装备详情 extends Win('背包/背包_装备详情') {
  override dependencies = ['item'];
  private piece: Equipment;

  override onAwake(): void {
    super.onAwake();
    const { btn_merge, btn_equip, btn_unequip } = this.ui;
    btn_merge.onClick(this, () => {
      openWindow('UI_背包_装备锻造_新', this.piece.guidS);
      this.closeWin();
    });
    btn_equip.onClick(this, () => {
      showUIWithQueue(UI_背包_道具_装备, UIQueueName.背包_精灵培养, this.piece);
      this.closeWin();
    });
    // Unlike the other two, this handler does not close the window itself.
    btn_unequip.onClick(this, () => unequipPiece(this, this.piece));
  }
  override onShow(piece: Equipment): void {
    this.piece = piece;
    this.follow(this.draw);
    markItemSeen(piece.itemType, piece.guidS);
  }

  private draw(): void {
    // If the bag no longer has the piece, the last known one stays, so there is still something to
    // draw.
    const piece = (this.piece = findPiece(this.piece.guidS) ?? this.piece);
    const { ui } = this, { id, level, quality } = piece, effect = getEquipEffectText(id, quality);
    showPiece(ui.icon_prop, piece);
    ui.txt_desc.text = getDesc(id) ?? '';
    showEquipLines(ui.list, id, level, quality);
    ui.txt_effect.text = effect ?? '';
    ui.ctrl.effect.setPage(effect !== undefined);
    // Both limits must be reached: a piece at the highest level but a lower quality is not at its
    // maximum.
    ui.ctrl.max.setPage(level === EQUIPMENT_LIMITS.level && quality === EQUIPMENT_LIMITS.quality);
    ui.ctrl.equip.setPage(piece.isArm ? 1 : 0);
    RedPointSystem.setRedPoint(ui.btn_merge, RedPointConst.BAG_ITEM_LVLUP, piece.guidS);
  }
}
