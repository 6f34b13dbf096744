import { C2S_ChangePetLock, S2C_ChangePetLock } from '@proto';
import { getPetMaxLvByStar } from '@/config/queries/pets/pet-costs.ts';
import { getMegaForms, getPetGifId, isShinyPet } from '@/config/queries/pets/pets.ts';
import { BagMgr, type BagPet, data, type Equipment } from '@/data/index.ts';
import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { GameEventType } from '@/framework/events.ts';
import type { UIButton } from '@/platform/ui/index.ts';
import type { GifPet } from '@/ui/figures/GifPet.ts';
import { openWindow, UIMgr, Win } from '@/ui/index.ts';
import { sendPetRequest } from './request.ts';

const bag = () => data().bagData;

/**
 * Base of the pet windows: shows the pet selected in the bag, its lock and its skill plate, and leads to the pets before and after it.
 * Don't store the result of `getCurrentPetInfo`: every update from the server replaces the pet's object.
 */
export class PetWindow extends Win('背包/背包_精灵底') {
  private animation: GifPet | null = null;
  private shownPetKey = '';

  override onAwake(): void {
    super.onAwake();
    const { btn_last, btn_next, com_petStage, panel } = this.ui;
    btn_last.onClick(this, this.onLast);
    btn_next.onClick(this, this.onNext);
    com_petStage.btn_lock.onClick(this, this.toggleLock);
    panel.onClick(this, () => openWindow('UI_背包_技能', this.getCurrentPetInfo()?.guidS ?? ''));
    this.listen(GameEventType.Bag_petInfoChange, () => this.redraw());
  }

  getCurrentPetInfo(): BagPet | null {
    return BagMgr.getInstance().PetSelected;
  }
  /** Updates everything that the window shows of its pet. Each window overrides this. */
  protected redraw(): void {}

  /** Shows the pet. Its animation doesn't start again as long as the pet looks the same. */
  protected showPet(withMaximum = true): void {
    const pet = this.getCurrentPetInfo(), { com_petStage: stage, panel, btn_last, btn_next } = this.ui, mgr = BagMgr.getInstance();
    if (!pet) return;
    const maximum = withMaximum ? (getPetMaxLvByStar(pet.info.Star) ?? null) : null;
    const inTeam = data().playerData.teamGuids.includes(pet.guidS), petKey = `${pet.guidS} ${getPetGifId(pet)}`;
    if (petKey === this.shownPetKey) stage.initPetStageInfo(pet, maximum, inTeam);
    else {
      this.animation?.disponse();
      this.animation = stage.initPetStage(pet, maximum, inTeam);
      this.shownPetKey = petKey;
    }
    panel.refreshByBagPet(pet);
    btn_last.visible = mgr.hasNeighbor(-1);
    btn_next.visible = mgr.hasNeighbor(1);
  }

  // --- the previous and the next pet ------------------------------------------------------------------------------

  /** Shows the previous pet of the list, not the last one. */
  onLast(): void {
    this.onStep(BagMgr.getInstance().step(-1));
  }
  onNext(): void {
    this.onStep(BagMgr.getInstance().step(1));
  }
  protected onStep(_moved: boolean): void {}

  // --- the lock ---------------------------------------------------------------------------------------------------

  private toggleLock(): void {
    const pet = this.getCurrentPetInfo();
    if (!pet) return;
    const showLockTip = (lock: number) => UIMgr.getInstance().showListTip(ConfigHelper.getClientTip(lock ? '精灵已标记为锁定' : '精灵已标记解锁'));
    sendPetRequest(this, C2S_ChangePetLock.create({ Guid: pet.guidS, Lock: pet.info.Lock ? 0 : 1 }), S2C_ChangePetLock, undefined, {
      spinner: false,
      keep({ Lock }) {
        const now = bag().GetPetByGuid(pet.guidS);
        if (now) bag().setLock(now, Lock);
        showLockTip(Lock);
      },
    });
  }

  // --- equipment and mega stone -----------------------------------------------------------------------------------

  protected showEquipment(button: UIButton, shiny = false): void {
    const pet = this.getCurrentPetInfo();
    button.visible = !!pet && isFeatureUnlocked('btn_equipment') && (!shiny || isShinyPet(pet.info));
    const worn = pet && (bag().getItemByGuid(shiny ? pet.info.ShinyEquipGuid : pet.info.EquipGuid, ItemClassify.EQUIPMENT) as Equipment | null);
    UIMgr.getInstance().refreshMegaEquipBtn(button, worn?.id ?? 0, worn?.level, worn?.star);
  }
  protected showStone(button: UIButton): void {
    const pet = this.getCurrentPetInfo();
    button.visible = !!pet && isFeatureUnlocked('btn_evolution') && this.megaForms.length > 0;
    UIMgr.getInstance().refreshMegaEquipBtn(button, (pet && bag().getItemByGuid(pet.info.EquipStone, ItemClassify.PROP)?.id) ?? 0);
  }
  private get megaForms(): readonly number[] {
    return getMegaForms(this.getCurrentPetInfo()?.id ?? 0);
  }
  protected openMegaForm(): void {
    const [form] = this.megaForms;
    if (!form) return;
    BagMgr.getInstance().tabIndex = 0;
    openWindow('UI_背包_精灵进化', form);
  }
}
