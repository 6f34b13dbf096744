/*
 * Fills a virtual list with the pets it is given and hands the guids of the selected ones to a
 * callback when the player confirms. The player's earlier choice for the slot is selected again on
 * opening, while pets from other slots are shown as untouchable. The same `draw` serves the
 * opening and later updates, so it has to carry the selection over. The slot's own entry in
 * `chosenPets` is only read here; storing the new choice is left to the callback.
 */
import { enableDecompose, requestEnableDecomposeInfo } from '@/config/queries/busy-pets.ts';
import type { BagPet } from '@/data/index.ts';
import { GameEventType } from '@/framework/events.ts';
import type { UIEvent } from '@/platform/ui/index.ts';
import { showRefusal } from '@/ui/windows/window-animations.ts';
import { Win } from '@/ui/index.ts';
import type { ChosenPets } from './awake-slot.ts';

/** The player selects pets for one slot of an awakening. Pets that lie in other slots or are needed elsewhere can't be selected. */
export class UI_背包_觉醒精灵选择 extends Win('背包/背包_觉醒精灵选择') {
  private pets: readonly BagPet[] = [];
  private maxCount = 0;
  private isExcluded: (pet: BagPet) => boolean = () => false;
  private onChosen: ((guids: string[]) => void) | null = null;

  override onAwake(): void {
    super.onAwake();
    const { list, btn_ok } = this.ui;
    list.setVirtual();
    list.onClickItem(this, this.onPick);
    btn_ok.onClick(this, this.confirm);
    this.listen(GameEventType.PetsInModes_update, this.draw);
    requestEnableDecomposeInfo();
  }
  override onShow(guid: string, pets: readonly BagPet[], chosenPets: ChosenPets, slot: number, maxCount: number, tip: string, onChosen: (guids: string[]) => void): void {
    // With slot 0 holding [a] and slot 1 holding [b, c], opening slot 0 gives `mine` = [a] and
    // `elsewhere` = [b, c]: a can still be deselected, b and c can't be taken.
    const mine = chosenPets.get(slot) ?? [], elsewhere = [...chosenPets.values()].flat().filter((other) => !mine.includes(other));
    // Kept as a function, not a finished list, so that each later `draw` asks `enableDecompose`
    // again.
    this.isExcluded = (pet) => pet.guidS === guid || elsewhere.includes(pet.guidS) || !enableDecompose(pet);
    Object.assign(this, { pets, maxCount, onChosen });
    this.ui.txt_tip.text = tip;
    this.draw();
    // Comes after `draw`, because the indexes refer to the list as filled with `pets`.
    pets.forEach((pet, i) => mine.includes(pet.guidS) && this.ui.list.addSelection(i));
  }

  private draw(): void {
    const { list } = this.ui, selected = list.getSelection();
    list.fill(this.pets, (cell, pet) => {
      cell.init(pet, true, false);
      cell.set3State(this.isExcluded(pet) ? 'unTouchable' : 'true');
    });
    for (const i of selected) list.addSelection(i);
  }
  /** Refuses a pet if enough pets are selected already. */
  private onPick({ data }: UIEvent): void {
    const { list } = this.ui;
    // The tapped pet already counts as selected here. With a maximum of 3, the fourth tap gives a
    // length of 4 and is undone.
    if (list.getSelection().length <= this.maxCount) return;
    // A virtual list reuses its cells, so the cell's child index has to be converted to an item
    // index first.
    list.removeSelection(list.childIndexToItemIndex(list.getChildIndex(data)));
    showRefusal(this.ui.txt_tip);
  }
  private confirm(): void {
    // Indexes without a pet are dropped instead of passing on undefined guids.
    const chosen = this.ui.list.getSelection().flatMap((i) => this.pets[i]?.guidS ?? []);
    this.closeWin();
    this.onChosen?.(chosen);
  }
}
