/*
 * Button with two looks, with a pet or without one, and a text for an amount.
 */
import type { BagPet } from '@/data/index.ts';
import { parts, UIButton } from '@/platform/ui/index.ts';

/**
 * The plus sign counts too: `1234` becomes 5 characters and keeps size 20, `12345` becomes 6 and
 * gets 18.
 */
const LONG_TEXT_LENGTH = 5;

/** Slot for a pet that an aptitude fusion uses up. */
export class VT_背包_客体 extends UIButton {
  private readonly ui = parts(this, '背包/背包_VT_资质融合');

  init(pet: BagPet | null): void {
    this.ui.ctrl.choose.setPage(!!pet);
    if (pet) this.ui.btn_pet.init(pet, false, false);
    else parts(this.ui.btn_property).txt_add.text = '';
  }
  setNumText(text: string): void {
    const { txt_add } = parts(this.ui.btn_property), shown = `+${text}`;
    txt_add.fontSize = shown.length > LONG_TEXT_LENGTH ? 18 : 20;
    txt_add.text = shown;
  }
}
