/*
 * Lets the player pick up to `maxCount` pieces from the candidates. Each tap changes the caller's
 * array at once, so closing the window in whatever way keeps the selection, and `onClosed` just
 * tells the caller to redraw. A worn piece takes a detour through the daily warning, whose
 * confirmation calls `add`.
 */
import { getDesc } from '@/config/queries/items.ts';
import { data, type Equipment } from '@/data/index.ts';
import { parts } from '@/platform/ui/index.ts';
import { showUI, Win } from '@/ui/index.ts';
import { isSilencedToday } from '@/ui/once-a-day.ts';
import { showPiece } from './wear.ts';
import { UI_通用_每日警告 } from './daily-warning.ts';

/** The player selects pieces of equipment to use up. The window writes the selection into the caller's array `selectedPieces`. */
export class UI_背包_装备升品选择 extends Win('背包/背包_装备升品选择') {
  private candidates: readonly Equipment[] = [];
  private selectedPieces: Equipment[] = [];
  private maxCount = 0;
  private onClosed: (() => void) | null = null;

  override onAwake(): void {
    super.onAwake();
    this.ui.list.setVirtual();
    this.ui.btn_confirm.onClick(this, this.closeWin);
  }
  override onShow(title: string, candidates: readonly Equipment[], selectedPieces: Equipment[], maxCount: number, onClosed: () => void): void {
    Object.assign(this, { candidates, selectedPieces, maxCount, onClosed });
    this.ui.txt_title.text = title;
    this.draw();
  }

  private draw(): void {
    // The warning's button can call `add` after this window has closed, when there is nothing left
    // to draw on.
    if (!this.view) return;
    const { ui, selectedPieces, maxCount } = this;
    ui.txt_count.setVars({ cur: selectedPieces.length, count: maxCount });
    ui.list.fill(this.candidates, (row, piece) => {
      const { item, ctrl } = parts(row);
      showPiece(item, piece);
      item.touchable = false;
      ctrl.select.setPage(this.getSelectedIndex(piece) < 0 ? 0 : 1);
      row.setClick(() => this.onPieceTap(piece));
    });
  }
  private getSelectedIndex({ guidS }: Equipment): number {
    // Compares guids, so a piece counts as selected even if the candidate is a different object.
    return this.selectedPieces.findIndex((piece) => piece.guidS === guidS);
  }

  private onPieceTap(piece: Equipment): void {
    // The key contains the player's id, so silencing the warning applies to one player.
    const at = this.getSelectedIndex(piece), key = `quality_${data().playerData.id}`;
    this.ui.desc.text = getDesc(piece.id) ?? '';
    // Deselecting never asks. A worn piece is not selected yet when the warning opens, so the
    // `draw` below still shows it unselected.
    if (at >= 0) this.selectedPieces.splice(at, 1);
    else if (piece.isArm && !isSilencedToday(key)) showUI(UI_通用_每日警告, key, '你将消耗穿戴中的装备，请确认后操作', () => this.add(piece));
    else return this.add(piece);
    this.draw();
  }
  /** Selects a piece. If the maximum is reached, the piece that was selected first is dropped. */
  private add(piece: Equipment): void {
    if (this.getSelectedIndex(piece) >= 0) return;
    // With a maximum of 2 and a, b selected, adding c leaves b, c.
    if (this.selectedPieces.length >= this.maxCount) this.selectedPieces.shift();
    this.selectedPieces.push(piece);
    this.draw();
  }

  override onDestroy(): void {
    super.onDestroy();
    this.onClosed?.();
  }
}
