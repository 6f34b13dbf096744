/*
 * Shows the selected pet's awakening in a window of its own, without the hub page. `refresh` draws
 * what is known locally, while `preview` asks the server for the stats at the next level and adds
 * them when the answer arrives. Both run on opening and again whenever a pet's info changes. Since
 * such events also come while the player is choosing pets, `shownPetKey` decides whether the
 * requirements are rebuilt or merely checked.
 */
import { C2S_Awake, S2C_Awake } from '@proto';
import { PetPropertyIndex } from '@/config/enums.ts';
import type { CostEntry } from '@/config/queries/costs.ts';
import { serializeBaseProperty } from '@/config/queries/pets/pets.ts';
import { BagMgr, type BagPet, data } from '@/data/index.ts';
import { GameEventType } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { updateTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { openWindow, UIMgr, Win } from '@/ui/index.ts';
import { showRefusal } from '@/ui/windows/window-animations.ts';
import { WindowEffects } from '@/ui/figures/window-effects.ts';
import { initAddAwakeInfo, initAwakeInfo } from '@/ui/presenters/awakening.ts';
import { sendPetRequest } from '../../grow/request.ts';
import { AwakeNeeds } from './awake-needs.ts';
import { getGainedSkills, isFullyAwake } from './awake-rules.ts';
import { showNewSkills } from '../new-skill.ts';

/** Awakening for the older pet windows. Shows the next level beside the present one. */
export class UI_背包_精灵觉醒 extends Win('背包/背包_精灵觉醒') {
  private needs: AwakeNeeds;
  private light: WindowEffects;
  /** Guid and awakening level of the pet whose requirements are shown. */
  private shownPetKey = '';

  private get pet(): BagPet | null {
    return BagMgr.getInstance().PetSelected;
  }

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    this.needs = new AwakeNeeds(ui.list_cost, ui.list_money);
    this.light = new WindowEffects(ui.graph_lvUp);
    ui.awake.onClick(this, this.awakenPet);
    this.refresh();
    this.listen(GameEventType.Bag_petInfoChange, () => {
      this.refresh();
      // The local data is drawn at once, and only the request for the planned stats is put off.
      updateTimer.callLater(this, this.preview);
    });
    this.preview();
  }
  howToGetItem(cost: CostEntry): void {
    openWindow('UI_背包_觉醒材料', cost);
  }

  private refresh(): void {
    const { pet, ui } = this;
    if (!pet) return;
    const { AwakeLevel: level } = pet.info, isMax = isFullyAwake(pet);
    ui.ctrl.isMax.setPage(isMax);
    initAwakeInfo(ui.com_curInfo, ui.list_prop, pet.getPropertyArr01(PetPropertyIndex.level), pet, level);
    // A fully awake pet has no next values. The texts are blanked after `initAwakeInfo` has filled
    // the rows, and `preview` doesn't ask for new ones.
    if (isMax) for (const row of ui.list_prop.children) parts(row, '背包/背包_觉醒属性').txt_next.text = '';
    // Holds the level too, so that an awakening of the same pet counts as a change: "g1 4" becomes
    // "g1 5".
    const petKey = `${pet.guidS} ${level}`;
    // `needs.show` clears the player's selection, so it runs only for a new key. For the same pet
    // at the same level, `checkSlots` updates the slots and keeps the choice.
    if (!isMax && petKey !== this.shownPetKey) this.needs.show(pet);
    else this.needs.checkSlots();
    this.shownPetKey = petKey;
  }
  private preview(): void {
    const { pet } = this;
    // `isFullyAwake` is also true if the tables lack a row for the next level, so `AwakeLevel + 1`
    // below refers to a level that they describe.
    if (!pet || isFullyAwake(pet)) return;
    ask(this, C2S_Awake.create({ PetGuid: pet.guidS, Preview: 1 }), S2C_Awake, ({ PlanBaseProperty: plan }) => {
      const { com_nextInfo, list_prop } = this.ui;
      // An answer without a plan leaves the rows as `refresh` drew them.
      if (plan) initAddAwakeInfo(com_nextInfo, list_prop, serializeBaseProperty(plan), pet, pet.info.AwakeLevel + 1, pet.getPropertyArr01(PetPropertyIndex.level));
    }, { fail() {}, spinner: false });
  }

  private awakenPet(): void {
    const { pet, needs } = this;
    if (!pet) return;
    if (!needs.isComplete) return showRefusal(this.ui.awake);
    // Taken before the request, because `needs.show` replaces `cost` if the pet changes while the
    // answer is pending.
    const { cost } = needs;
    sendPetRequest(this, C2S_Awake.create({ PetGuid: pet.guidS, ConsumeGuidList: needs.guids }), S2C_Awake, () => {
      void this.light.play('UI_jinglingjuexing');
      const now = data().bagData.GetPetByGuid(pet.guidS);
      // Compares the pet from before the request with its present level. If it can't be found any
      // more, the list of skills is empty.
      showNewSkills(now ? getGainedSkills(pet, now.info.AwakeLevel) : [], false);
    }, { notEnough: () => UIMgr.getInstance().showGetWayByCost(cost) });
  }
}
