import { BagMgr } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { getUI, openWindow, RedPointConst, Win } from '@/ui/index.ts';
import { pages, type PetPage } from './pages.ts';
import { PetHub } from './pet-hub.ts';

/** The older window to raise a pet: five pages, and a tab that leads to its evolution. */
export class UI_背包_精灵培养 extends Win('背包/背包_精灵培养', PetHub) {
  protected override makePages(): [string, PetPage][] {
    return Object.entries(pages.old).map(([tab, make]) => [tab, make(this)]);
  }
  override onAwake(): void {
    super.onAwake();
    const { btn_polished, toggle_usediamond } = this.ui;
    btn_polished.onClick(this, () => this.page?.onPolished?.());
    toggle_usediamond.onClick(this, () => this.page?.onDiamondPolished?.());
  }
  override onShow(): void {
    super.onShow();
    this.cry();
  }

  protected override onTab(): void {
    const { ctrl_tab } = this;
    if (ctrl_tab.selectedPage !== '进化' || this.list_prob.getChild('btn_evolution')?.grayed) return super.onTab();
    // The evolution has its own window. When that window closes, the player is back here, on the first tab.
    ctrl_tab.setPage(0);
    BagMgr.getInstance().tabIndex = 0;
    openWindow('UI_背包_精灵进化');
    if (getUI(UI_背包_精灵培养) === this) this.page?.refreshUI();
  }
  protected override onStep(): void {
    super.onStep(true);
    this.cry();
  }
  private cry(): void {
    AudioMgr.inst.playPetCryById(this.getCurrentPetInfo()?.id ?? 0);
  }

  protected override checkRedPoint(): void {
    super.checkRedPoint();
    const pet = this.getCurrentPetInfo();
    if (!pet) return;
    this.checkTab('btn_equipment', RedPointConst.BAG_KIVARON_EQUIPMENT, pet);
    this.checkTab('btn_evolution', RedPointConst.BAG_KIVARON_EVO);
  }
}
