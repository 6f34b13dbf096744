/*
 * Lets the player look through a pet's evolution line, evolve the pet and put on or take off a
 * mega stone. `showOwnForm` starts from the selected pet, while the buttons, tabs and branch
 * window move on to other forms. All of these paths end in `show`, which stores the species in
 * `form`, redraws what depends on it and finishes with `showPrice`. The requests use that stored
 * form together with the pet selected in `BagMgr`. While an evolution is pending, `isEvolving`
 * holds back redraws caused by pet changes, and `finish` catches up on them.
 */
import { C2S_PetEquipStone, C2S_PetEvolution, S2C_PetEquipStone, S2C_PetEvolution } from '@proto';
import { getItemNameById } from '@/config/queries/items.ts';
import { lv2Star } from '@/config/queries/pets/pet-costs.ts';
import { getMegaForms, getNextForms, getPetInitBaseInfo, isShinyPet } from '@/config/queries/pets/pets.ts';
import { getPetBaseSkill } from '@/config/queries/pets/skills.ts';
import { GetPetevolutionTable } from '@/config/tables/index.ts';
import { BagMgr, type BagPet } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { GameEventType } from '@/framework/events.ts';
import { UI_背包_物体列表弹窗 } from '@/ui/common/item-picker.ts';
import type { GifPet } from '@/ui/figures/index.ts';
import { showUI, UIMgr, UIQueueName, Win } from '@/ui/index.ts';
import { setListBtnStyle } from '@/ui/presenters/costs.ts';
import { setTabBtnList } from '@/ui/presenters/labels.ts';
import { setSKillUI } from '@/ui/presenters/skills.ts';
import { showList_PetBaseInfo } from '@/ui/presenters/stats.ts';
import { showRefusal } from '@/ui/windows/window-animations.ts';
import { sendPetRequest } from '../grow/request.ts';
import { UI_背包_进化分支 } from './branches.ts';
import { UI_背包_精灵进化特效 } from './evolution-scene.ts';

/**
 * For this code `evolve` shows where to get the missing item instead of a plain error.
 */
const NO_ITEM_CODE = -201;
/** Distance between two buttons that lie one below the other, as a multiple of a button's height. */
const BUTTON_SPACING = 1.5;

const getEvolutionRow = (species: number) => GetPetevolutionTable().Get(species);

/** Shows the forms of a pet's evolution line one by one. Here the pet evolves, or gets the stone of a mega form. */
export class UI_背包_精灵进化 extends Win('背包/背包_精灵进化') {
  /** Species of the form that is shown. */
  private form = 0;
  /**
   * Filled by `showMegaForms`. The tabs are in the same order, so a tab's index is also the index
   * here.
   */
  private megaForms: readonly number[] = [];
  private animation: GifPet | null = null;
  /**
   * The pet object that `showOwnForm` drew last. It is compared by identity, so a replaced object
   * counts as a change even if the guid is the same.
   */
  private shownPet: BagPet | null = null;
  /** True while an evolution is requested. The server sends the evolved pet before its answer, but the cut-scene has to reveal the new form. */
  private isEvolving = false;

  /**
   * Read from `BagMgr` at each use, because the selection can change while the window is open.
   */
  private get pet(): BagPet | null {
    return BagMgr.getInstance().PetSelected;
  }

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.com_pet.btn_lock.visible = false;
    ui.btn_former.onClick(this, () => this.showWithCry(getEvolutionRow(this.form)?.Yet_id));
    ui.btn_next.onClick(this, () => this.showWithCry(getEvolutionRow(this.form)?.Evolution_id));
    ui.btn_mega.onClick(this, () => this.showMegaForms());
    ui.btn_evolution02.onClick(this, this.chooseBranch);
    ui.list_tab.onClickItem(this, () => this.show(this.megaForms[ui.list_tab.selectedIndex]));
    ui.btn_evolution.onClick(this, this.evolve);
    ui.btn_armMega.onClick(this, this.chooseStone);
    ui.btn_unEquip.onClick(this, () => this.setStoneEquipped(this.pet?.info.EquipStone ?? '', false));
    // If the pet's object is still the same, another pet has changed: keep showing the form that the player has chosen.
    this.listen(GameEventType.Bag_petInfoChange, () => this.isEvolving || this.pet === this.shownPet || this.showOwnForm());
  }
  override onShow(form?: number): void {
    // Comes first even if a form is given: it sets `shownPet`, the pet's own stats and the stone
    // button, which `show` doesn't touch.
    this.showOwnForm();
    if (form) this.onBranchConfirm(form);
  }

  /** Shows the pet's own form, or its first mega form if it has any. */
  private showOwnForm(withCry = true): void {
    const { pet, ui } = this, row = pet && getEvolutionRow(pet.id);
    if (!pet || !row) return;
    // The change listener compares with this. If it weren't updated here, a change to another pet
    // would take the player back to the pet's own form.
    this.shownPet = pet;
    this.setLabelListIds(row.Consumeid);
    showList_PetBaseInfo(getPetInitBaseInfo(pet.id, isShinyPet(pet.info)), ui.list_baseInfo);
    this.show(pet.id);
    if (withCry) AudioMgr.inst.playPetCryById(pet.id);
    const stone = pet.info.EquipStoneConfigId;
    ui.ctrl.arm.setPage(stone > 0);
    UIMgr.getInstance().refreshMegaEquipBtn(ui.btn_armMega, stone);
    // Has to follow `show`, because `showMegaForms` takes its starting point from `this.form`. It
    // then replaces the view with the first mega form.
    if (row.Mega_evolution.length) this.showMegaForms();
  }

  // --- forms --------------------------------------------------------------------------------------------------------

  onBranchConfirm(form: number): void {
    // Drawing the same form again would only restart its animation.
    if (form !== this.form) this.show(form);
  }
  private showWithCry(form = 0): void {
    this.show(form);
    AudioMgr.inst.playPetCryById(form);
  }
  private showMegaForms(): void {
    const { list_tab: tabs } = this.ui;
    // Read before `show` below overwrites `this.form` with a mega form.
    this.megaForms = getMegaForms(this.form);
    setTabBtnList(tabs, this.megaForms.length);
    this.megaForms.forEach((form, i) => (tabs.getChildAt(i)!.text = getItemNameById(form) ?? ''));
    tabs.selectedIndex = 0;
    this.show(this.megaForms[0]);
  }

  /**
   * Draws one form and remembers it as the current one. Without a pet or a table row, as for the
   * default 0, the previous view and `form` stay as they are.
   */
  private show(form = 0): void {
    const { pet, ui } = this, row = getEvolutionRow(form);
    if (!pet || !row) return;
    // `Megaevolution` is above 0 for a mega form and is also the id that `chooseStone` passes on
    // to the stone picker.
    const isOwn = form === pet.id, shiny = isShinyPet(pet.info), isMega = row.Megaevolution > 0;
    this.form = form;
    // The old animation is released before its reference is overwritten, since nothing else here
    // holds it.
    this.animation?.disponse();
    // The pet's own form is drawn from the pet itself. Other forms have just a species id, so the
    // pet's shininess is passed along to make the preview match.
    this.animation = isOwn ? ui.com_pet.initPetStage(pet, null) : ui.com_pet.initPetStageById(form, false, shiny);
    ui.label_state.visible = isOwn;
    ui.ctrl.showOtherBaseInfo.setPage(!isOwn);
    ui.ctrl.isMega.setPage(isMega);
    ui.list_tab.visible = isMega && this.megaForms.length > 1;
    showList_PetBaseInfo(getPetInitBaseInfo(form, shiny), ui.list_otherBaseInfo, true);
    ui.list_skill.fill(getPetBaseSkill(form) ?? [], setSKillUI);
    ui.btn_former.visible = row.Yet_id > 0;
    ui.btn_next.visible = row.Evolution_id > 0;
    ui.btn_mega.visible = row.Mega_evolution.length > 0;
    // Needs the visibility of `btn_next` set above. With `btn_next` at y 400 and a height of 60,
    // this button lies at 490, or at 400 if there is no next form.
    ui.btn_mega.y = ui.btn_next.y + (ui.btn_next.visible ? BUTTON_SPACING * ui.btn_next.height : 0);
    // Counts the forms that the predecessor can become, this one included, so more than 1 means
    // that there is an alternative.
    ui.btn_evolution02.visible = getNextForms(row.Yet_id).length > 1;
    this.showPrice(pet, form, row.Levelneed);
  }
  /**
   * The pet can evolve into a direct successor of its current species, not into a form two steps
   * ahead. The level comes from the target's row, but the price from the pet's own row. For
   * example, a pet of level 15 and a target that needs 16 show the tip.
   */
  private showPrice(pet: BagPet, form: number, level: number): void {
    const { ui } = this, own = getEvolutionRow(pet.id)!;
    const next = getNextForms(pet.id), canBecome = next.includes(form), isLevelTooLow = canBecome && pet.info.Level < level;
    ui.btn_evolution.visible = canBecome;
    ui.ctrl.showTip.setPage(isLevelTooLow);
    ui.text_hint.visible = form === pet.id && !own.Megaevolution;
    if (!own.Evolution_id) ui.text_hint.text = '它已经是最后的样子了';
    else ui.text_hint.text = next.length > 1 ? '它能变成不同的样子，点「之后」看看' : '点「之后」，看看它会变成什么样子';
    // The button, tip and hint are already set at this point, so returning leaves no state of an
    // earlier form behind.
    if (!canBecome) return;
    setListBtnStyle(ui.btn_evolution, [{ id: own.Consumeid[0] ?? 0, num: own.Consumenum[0] ?? 0 }], !isLevelTooLow);
    ui.text_tip.setVars({ level, star: lv2Star(level) });
  }

  private chooseBranch(): void {
    const forms = getNextForms(getEvolutionRow(this.form)?.Yet_id ?? 0);
    if (!forms.length) return;
    // Hidden, not closed: the callback still needs this window and its state.
    this.view!.visible = false;
    showUI(UI_背包_进化分支, forms, (form) => this.onBranchConfirm(form));
  }

  /**
   * Requests the shown form as the target. The pet and form are captured at the click, so the
   * cut-scene gets the right species even if the selection changes before the answer.
   */
  private evolve(): void {
    const { pet, form } = this, price = pet && getEvolutionRow(pet.id)?.Consumeid[0];
    if (!pet || this.isEvolving) return;
    // Ends the pending state, then draws the change that the listener skipped. The redraw plays no
    // cry.
    const finish = () => {
      this.isEvolving = false;
      if (this.pet !== this.shownPet) this.showOwnForm(false);
    };
    // Set before sending, so that a second click and an early pet update both find it.
    this.isEvolving = true;
    sendPetRequest(this, C2S_PetEvolution.create({ PetGuid: pet.guidS, TargetId: form }), S2C_PetEvolution, finish, {
      keep: () => void showUI(UI_背包_精灵进化特效, pet.id, form, isShinyPet(pet.info)),
      fail(code) {
        finish();
        // Without a price item there is nothing to point the player to, so the general error is
        // shown.
        if (code === NO_ITEM_CODE && price) UIMgr.getInstance().open获取途径(price, getEvolutionRow(pet.id)!.Consumenum[0]);
        else UIMgr.getInstance().showErrorCode(code);
      },
      lost: finish,
    });
  }

  // --- mega stone ---------------------------------------------------------------------------------------------------

  private chooseStone(): void {
    const { pet } = this, stone = getEvolutionRow(this.form)?.Megaevolution;
    if (!pet || !stone) return;
    // The stone belongs to a form that the pet can't reach yet from its current species, so the
    // choice is refused without a request.
    if (!getMegaForms(pet.id).length) {
      showRefusal(this.ui.btn_armMega);
      return UIMgr.getInstance().showListTip('它要先进化，才能装备MEGA石');
    }
    // The callback may come without a guid, and then nothing is sent.
    UI_背包_物体列表弹窗.ShowStones(stone, UIQueueName.背包_精灵培养, (guid) => guid && this.setStoneEquipped(guid, true));
  }
  /** Puts a mega stone on or takes it off. Also called when the item picker has replaced this window. */
  private setStoneEquipped(EquipStoneGuid: string, on: boolean): void {
    // The pet is looked up when the request is made, so the stone goes to the pet selected at that
    // moment.
    const PetGuid = this.pet?.guidS;
    if (PetGuid) sendPetRequest(this, C2S_PetEquipStone.create({ PetGuid, EquipStoneGuid, Status: on ? 1 : 0 }), S2C_PetEquipStone);
  }
}
