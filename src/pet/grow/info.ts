/*
 * Shows one pet with its aptitudes, equipment and stone, and leads to the windows that change it.
 * The raising window is opened through the shared `tabIndex` of `BagMgr`, which tells it where to
 * start. All drawing goes through `refresh`, which does nothing without a pet.
 */
import { BagMgr } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { parts } from '@/platform/ui/index.ts';
import { openWindow, RedPointConst, RedPointSystem, showUIWithQueue, UIMgr, UIQueueName, Win } from '@/ui/index.ts';
import { showAptitude } from '../evolve/aptitude-bars.ts';
import { UI_背包_精灵培养 } from './old-hub.ts';
import { PetWindow } from './pet-window.ts';

const EQUIPMENT_TAB = 1;

/** The first of the older pet windows: shows the pet's aptitudes, with buttons for the windows that raise it. */
export class UI_背包_精灵信息 extends Win('背包/背包_精灵信息', PetWindow) {
  override onAwake(): void {
    super.onAwake();
    const { btn_cultivate, btn_polishedself, btn_awake, btn_equip, btn_mega, btn_help } = this.ui;
    parts(btn_mega).ctrl.kind.setPage('MEGA');
    btn_cultivate.onClick(this, () => this.openRaising(BagMgr.getInstance().tabIndex));
    // Opens the same window as `btn_cultivate`, but at a fixed tab instead of the remembered one.
    btn_equip.onClick(this, () => this.openRaising(EQUIPMENT_TAB));
    btn_mega.onClick(this, () => this.openMegaForm());
    btn_polishedself.onClick(this, () => openWindow('UI_背包_资质融合'));
    btn_awake.onClick(this, () => openWindow('UI_背包_精灵觉醒'));
    btn_help.onClick(this, () => UIMgr.getInstance().openExplain('精灵-六维属性'));
    this.refresh(true);
  }
  private openRaising(tab: number): void {
    // Must be set before the window opens, because its `onShow` reads the index to select the tab.
    BagMgr.getInstance().tabIndex = tab;
    showUIWithQueue(UI_背包_精灵培养, UIQueueName.背包_精灵培养);
  }

  /**
   * `cry` is set on opening and on a step to another pet. `redraw` leaves it out, so an update of
   * the same pet is silent.
   */
  refresh(cry = false): void {
    const pet = this.getCurrentPetInfo(), { ui } = this;
    if (!pet) return;
    this.showPet(false);
    showAptitude(ui.list_baseBar, pet);
    RedPointSystem.setRedPoint(ui.btn_cultivate, RedPointConst.BAG_KIVARON_FOSTER, pet.guidS);
    if (cry) AudioMgr.inst.playPetCryById(pet.id);
    this.showEquipment(ui.btn_equip);
    this.showStone(ui.btn_mega);
  }
  protected override redraw(): void {
    this.refresh();
  }
  protected override onStep(): void {
    this.refresh(true);
  }
}
