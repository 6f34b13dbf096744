/*
 * Draws the aptitudes of the hub's current pet and opens the fusion window through a queue. A
 * change of pet simply runs refreshUI again, which reads the pet from the hub each time.
 */
import { parts } from '@/platform/ui/index.ts';
import { showUIWithQueue, UIMgr, UIQueueName } from '@/ui/index.ts';
import type { UI_背包_精灵 } from '../grow/hub.ts';
import type { PetPage } from '../grow/pages.ts';
import { hasBestAptitude, showAptitude } from './aptitude-bars.ts';
import { UI_背包_资质融合 } from './fusion.ts';

/** Page with a pet's aptitude for each stat. It leads to the fusion, which raises the aptitudes. */
export class PAGE_资质 implements PetPage {
  /**
   * Needs this.hub to be assigned before field initialisers run.
   */
  private readonly ui = parts(this.hub.ui.com_zz);

  constructor(private readonly hub: UI_背包_精灵) {
    this.ui.btn_help.onClick(this, () => UIMgr.getInstance().openExplain('精灵-六维属性'));
    this.ui.btn_ok.onClick(this, () => showUIWithQueue(UI_背包_资质融合, UIQueueName.背包_精灵培养));
  }
  refreshUI(): void {
    const pet = this.hub.getCurrentPetInfo();
    // Runs before the check for a pet, so the labels are cleared even when there is none.
    this.hub.setLabelListIds([]);
    if (!pet) return;
    showAptitude(this.ui.list_baseBar, pet);
    this.ui.ctrl.full.setPage(hasBestAptitude(pet));
  }
  onPetChanged(): void {
    this.refreshUI();
  }
}
