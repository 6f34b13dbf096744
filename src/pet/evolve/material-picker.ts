import type { BagPet } from '@/data/index.ts';
import { PetListMode } from '@/ui/cells/pet-list.ts';
import { Win } from '@/ui/index.ts';

/** The player selects a pet that the fusion uses up. */
export class UI_背包_资质融合_选择精灵 extends Win('背包/背包_资质融合_选择精灵') {
  override configRes = ['item'];
  confirmCallBack: ((pet: BagPet) => void) | null = null;

  override onAwake(): void {
    super.onAwake();
    this.ui.btn_confirm.onClick(this, this.confirm);
  }
  /** `taken`: guids of pets that are shown but can't be selected again. */
  override onShow(pets: readonly BagPet[], taken: readonly string[]): void {
    const { list_pets: list } = this.ui;
    list.init(PetListMode.自定义, null, null, [...pets]);
    list.list_pets.emptyText = '没有合适的同属性精灵';
    list.selectedMode = false;
    list.selectPetGuids = taken;
    list.style_selectedPetUntouchable = true;
    list.style_showHighLightBox = true;
    list.refresh();
  }
  private confirm(): void {
    const { selectedInfo: chosen } = this.ui.list_pets;
    if (chosen) this.confirmCallBack?.(chosen);
    this.closeWin();
  }
}
