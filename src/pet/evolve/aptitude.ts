import { PetPropertyIndex } from '@/config/enums.ts';
import { getPetGoodScoreByRarity, getPetGrouthMax } from '@/config/queries/growth.ts';
import type { BagPet } from '@/data/index.ts';
import { parts, type UILabel, type UIList } from '@/platform/ui/index.ts';
import { GetJsonInfo } from '@/ui/GetJsonInfo.ts';
import { showUIWithQueue, UIMgr, UIQueueName } from '@/ui/index.ts';
import type { UI_背包_精灵 } from '../grow/hub.ts';
import type { PetPage } from '../grow/pages.ts';
import { UI_背包_资质融合 } from './fusion.ts';

/** What a pet was born with, stat by stat. */
export class PAGE_资质 implements PetPage {
  private readonly ui = parts(this.hub.ui.com_zz);

  constructor(private readonly hub: UI_背包_精灵) {
    this.ui.btn_help.onClick(this, () => UIMgr.getInstance().openExplain('精灵-六维属性'));
    this.ui.btn_ok.onClick(this, () => showUIWithQueue(UI_背包_资质融合, UIQueueName.背包_精灵培养));
  }
  refreshUI(): void {
    const pet = this.hub.getCurrentPetInfo();
    this.hub.setLabelListIds([]);
    if (pet) showAptitude(this.ui.list_baseBar, pet);
  }
  onPetChanged(): void {
    this.refreshUI();
  }
}

export function showAptitude(list: UIList<UILabel>, pet: BagPet): void {
  const most = getPetGrouthMax(pet.rarity) ?? 0, good = getPetGoodScoreByRarity(pet.rarity) ?? Infinity;
  const stats = pet.getPropertyArr01(PetPropertyIndex.level);
  pet.getPropertyArr01(PetPropertyIndex.growth).forEach((value, i) => {
    const row = list.getChildAt(i)!;
    GetJsonInfo.initBarOfCom(row, value, stats[i] ?? 0, most);
    parts(row, '背包/背包_资质条').ctrl.good.turn(value >= good);
  });
}
