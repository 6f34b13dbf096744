import { sortItems } from '@/config/queries/sorting.ts';
import { data, guide } from '@/data/index.ts';
import { GameEventType } from '@/framework/events.ts';
import { parts } from '@/platform/ui/index.ts';
import { openWindow, RedPointConst, RedPointSystem, Win } from '@/ui/index.ts';
import { openWindowInQueue } from '@/ui/navigation/navigate.ts';
import { equipPiece } from '../gear/wear.ts';
import { pages, type PetPage } from './pages.ts';
import { PetHub } from './pet-hub.ts';

/** Window of one pet: its equipment, its other forms, and a page for each way to raise it. */
export class UI_背包_精灵 extends Win('背包/背包_精灵', PetHub) {
  static tabIndex = 0;

  protected override get rememberedTab(): number {
    return UI_背包_精灵.tabIndex;
  }
  protected override set rememberedTab(index: number) {
    UI_背包_精灵.tabIndex = index;
  }
  protected override makePages(): [string, PetPage][] {
    return Object.entries(pages.new).map(([tab, make]) => [tab, make(this)]);
  }

  override onAwake(): void {
    super.onAwake();
    const { btn_equip, btn_equip_shiny, btn_mega, btn_evolution } = this.ui;
    parts(btn_equip_shiny).ctrl.kind.setPage('闪光');
    parts(btn_mega).ctrl.kind.setPage('MEGA');
    btn_equip.onClick(this, () => this.openEquipment(false));
    btn_equip_shiny.onClick(this, () => this.openEquipment(true));
    btn_mega.onClick(this, () => this.openMegaForm());
    btn_evolution.onClick(this, () => openWindow('UI_背包_精灵进化'));
    // Equipment and other forms are unlocked on the road, where the team may go on fighting.
    this.listen(GameEventType.HangupLevelChange, this.showSlots);
  }

  override refreshUp(): void {
    super.refreshUp();
    const { ui } = this, skills = this.getCurrentPetInfo()?.info.PetSkill ?? [];
    this.showSlots();
    ui.ctrl.showGuide.setPage(ui.panel.visible && !guide.isGuiding() && !skills.some(({ IsUse }) => IsUse) ? 1 : 0);
  }
  private showSlots(): void {
    const { btn_equip, btn_equip_shiny, btn_mega } = this.ui;
    this.showEquipment(btn_equip);
    this.showEquipment(btn_equip_shiny, true);
    this.showStone(btn_mega);
  }
  protected override checkRedPoint(): void {
    super.checkRedPoint();
    const pet = this.getCurrentPetInfo(), { ui } = this;
    if (!pet) return;
    RedPointSystem.setRedPoint(ui.btn_equip, RedPointConst.BAG_KIVARON_EQUIPMENT, pet);
    RedPointSystem.setRedPoint(ui.btn_evolution, RedPointConst.BAG_KIVARON_EVO, pet.guidS);
    RedPointSystem.setRedPoint(ui.panel, RedPointConst.BAG_KIVARON_SKILL, pet.guidS);
  }

  /** Opens the forge if the pet wears a piece, otherwise a list of pieces to wear. */
  private openEquipment(shiny: boolean): void {
    const pet = this.getCurrentPetInfo();
    if (!pet) return;
    const worn = shiny ? pet.info.ShinyEquipGuid : pet.info.EquipGuid;
    if (Number(worn) > 0) return openWindow('UI_背包_装备锻造_新', worn);
    const usable = data().bagData.getEquipAble(pet.id).filter((equip) => equip.isShiny === shiny);
    // Pieces that no pet wears come first, because the window preselects the first one.
    const free = sortItems(usable).sort((a, b) => Number(a.isArm) - Number(b.isArm));
    openWindowInQueue('UI_背包_装备选择', null, free, (guid: string) => this.equipPiece(guid), shiny);
  }
  private equipPiece(guid: string): void {
    const pet = this.getCurrentPetInfo();
    if (pet) equipPiece(this, pet.guidS, guid);
  }
}
