/*
 * Lists the pieces handed to it, describes the selected one, and reports its guid through
 * `onChosen` on confirmation. The selection lives in the list's `selectedIndex`, from which
 * `piece` is derived. No request is sent here: the caller's callback decides what happens to the
 * guid.
 */
import { getDesc, getName } from '@/config/queries/items.ts';
import { data, type Equipment } from '@/data/index.ts';
import { Win } from '@/ui/index.ts';
import { showPiece } from './wear.ts';

/** The player selects a piece of equipment for a pet that wears none. */
export class UI_背包_装备选择 extends Win('背包/背包_装备选择') {
  private pieces: readonly Equipment[] = [];

  override onAwake(): void {
    super.onAwake();
    const { list, btn_confirm } = this.ui;
    list.setVirtual();
    list.onClickItem(this, this.showDescription);
    btn_confirm.onClick(this, this.confirm);
  }
  override onShow(pieces: readonly Equipment[], onChosen?: ((guid: string) => void) | null, shiny = false): void {
    const { list, ctrl } = this.ui;
    this.pieces = pieces;
    this.onChosen = onChosen;
    ctrl.shiny.setPage(shiny ? 1 : 0);
    list.fill(pieces, (cell, piece) => {
      showPiece(cell, piece);
      cell.showSelected();
    });
    // With no pieces the index is -1 and `piece` is undefined, so the description is hidden and
    // confirming merely closes the window.
    list.selectedIndex = pieces.length ? 0 : -1;
    this.showDescription();
  }
  private onChosen: ((guid: string) => void) | null | undefined;

  private get piece(): Equipment | undefined {
    return this.pieces[this.ui.list.selectedIndex];
  }
  private showDescription(): void {
    // A wearer is looked up only for a worn piece. If it is found, the description adds that the
    // piece will be moved over from that pet.
    const { desc } = this.ui, { piece } = this, wearer = piece?.isArm && data().bagData.GetPetByGuid(piece.usePetguid);
    desc.visible = !!piece;
    if (piece) desc.text = (getDesc(piece.id) ?? '') + (wearer ? `\n现在戴在${getName(wearer.id)}身上，会换过来` : '');
  }
  private confirm(): void {
    if (this.piece) this.onChosen?.(this.piece.guidS);
    this.closeWin();
  }
}
