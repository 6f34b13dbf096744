/*
 * Lists the possible forms, plays the cry of the one tapped and passes the confirmed one to a
 * callback. The list's selected index is the only record of the choice, and `chosenForm`
 * translates it into a form.
 */
import { AudioMgr } from '@/framework/audio.ts';
import type { GifPet } from '@/ui/figures/index.ts';
import { getWindow, Win } from '@/ui/index.ts';
import { initBranchList } from '@/ui/presenters/pets.ts';

/** The player chooses which of several forms a pet evolves into. */
export class UI_背包_进化分支 extends Win('背包/背包_精灵_进化分支') {
  private forms: readonly number[] = [];
  private onChosen: ((form: number) => void) | null = null;
  private pets: GifPet[] = [];

  override onAwake(): void {
    super.onAwake();
    const { list_evolution, btn_comfirm } = this.ui;
    list_evolution.onClickItem(this, () => AudioMgr.inst.playPetCryById(this.chosenForm));
    btn_comfirm.onClick(this, () => {
      // Reads the choice while the list still exists, before the window closes.
      this.onChosen?.(this.chosenForm);
      this.closeWin();
    });
  }
  override onShow(forms: readonly number[], onChosen: (form: number) => void): void {
    if (!forms?.length) return;
    const { list_evolution: list } = this.ui;
    // The figures of an earlier call are released before `initBranchList` creates new ones.
    for (const pet of this.pets) pet.disponse();
    this.forms = forms;
    this.onChosen = onChosen;
    this.pets = initBranchList(list, forms);
    list.selectedIndex = 0;
  }
  private get chosenForm(): number {
    // With nothing selected the index finds no form, and the first one is taken.
    return this.forms[this.ui.list_evolution.selectedIndex] ?? this.forms[0]!;
  }

  override closeWin(): void {
    super.closeWin();
    const below = getWindow('UI_背包_精灵进化');
    // Makes the evolution window visible again, whether the player confirmed or just closed this
    // one.
    if (below?.view) below.view.visible = true;
  }
}
