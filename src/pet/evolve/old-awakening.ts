/*
 * Draws the selected pet at its present and next awakening level, and sends the request that
 * awakens it. `refresh` draws from local data and runs again on bag events. `preview` asks the
 * server for the planned stats and writes them over the list that `refresh` drew. After a
 * successful awakening the next preview is fetched and the gained skills are shown.
 */
import { C2S_Awake, S2C_Awake } from '@proto';
import { PetPropertyIndex } from '@/config/enums.ts';
import type { CostEntry } from '@/config/queries/costs.ts';
import { serializeBaseProperty } from '@/config/queries/pets.ts';
import { BagMgr, type BagPet, GameDataMgr } from '@/data/index.ts';
import { GameEventType } from '@/framework/events.ts';
import { parts } from '@/platform/ui/index.ts';
import { openWindow, UIMgr, Win } from '@/ui/index.ts';
import { refuse } from '@/ui/motion.ts';
import { setPetAwakeName } from '@/ui/presenters/awakening.ts';
import { Effects } from '@/ui/figures/window-effects.ts';
import { askPet } from '../grow/request.ts';
import { AwakeNeeds } from './awake-needs.ts';
import { gainedSkills, isFullyAwake } from './awake-rules.ts';
import { showAwakeStats } from './awake-stats.ts';
import { showNewSkills } from './new-skill.ts';

/** The older family's window for awakening, which shows the next level beside the pet. */
export class UI_背包_精灵觉醒 extends Win('背包/背包_精灵觉醒') {
  private needs: AwakeNeeds;
  private light: Effects;
  /** The pet and its level that the requirements were drawn for. */
  private stage = '';

  /**
   * Read anew on each use, so a method works on the pet that is selected at that moment.
   */
  private get pet(): BagPet | null {
    return BagMgr.getInstance().PetSelected;
  }

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    this.needs = new AwakeNeeds(ui.list_cost, ui.list_money);
    this.light = new Effects(ui.graph_lvUp);
    ui.awake.onClick(this, this.awake);
    this.refresh();
    for (const change of [GameEventType.Bag_petInfoChange, GameEventType.Bag_item]) this.listen(change, () => this.refresh());
    this.listen(GameEventType.PetAwakeSelected, () => this.needs.checkSlots());
    this.preview();
  }
  howToGetItem(cost: CostEntry): void {
    openWindow('UI_背包_觉醒材料', cost);
  }

  private refresh(): void {
    const { pet, ui } = this;
    if (!pet) return;
    const { AwakeLevel: level } = pet.info, isMax = isFullyAwake(pet);
    ui.ctrl.isMax.turn(isMax);
    showAwakeStats(ui.list_prop, pet.getPropertyArr01(PetPropertyIndex.level));
    [ui.com_curInfo, ui.com_nextInfo].forEach((side, i) => {
      const { vt_pet, text_name } = parts(side, '背包/背包_觉醒精灵');
      vt_pet.init(pet, false, false);
      // Side 0 gets the present level and side 1 the next: 3 and 4 for a pet at level 3. A fully
      // awakened pet shows its own level on both sides.
      setPetAwakeName(text_name, pet.id, level + (isMax ? 0 : i));
    });
    const stage = `${pet.guidS} ${level}`;
    // A bag event that changes neither pet nor level goes through `showItems` instead of `show`. A
    // fully awakened pet has no requirements to draw.
    if (!isMax && stage !== this.stage) this.needs.show(pet);
    else if (!isMax) this.needs.showItems(pet);
    this.stage = stage;
  }
  private preview(): void {
    const { pet } = this;
    if (!pet || isFullyAwake(pet)) return;
    // The empty `fail` handler leaves the stats from `refresh` in place.
    askPet(this, C2S_Awake.create({ PetGuid: pet.guidS, Preview: 1 }), S2C_Awake, ({ PlanBaseProperty: plan }) => {
      if (plan) showAwakeStats(this.ui.list_prop, pet.getPropertyArr01(PetPropertyIndex.level), serializeBaseProperty(plan));
    }, { fail() {} });
  }

  private awake(): void {
    const { pet, needs } = this;
    if (!pet) return;
    if (!needs.isChosen) return refuse(this.ui.awake);
    // Read before sending, so the `short` handler uses the cost from the moment of the press, even
    // if the requirements have been redrawn since.
    const { cost } = needs;
    askPet(this, C2S_Awake.create({ PetGuid: pet.guidS, ConsumeGuidList: needs.guids }), S2C_Awake, () => {
      void this.light.play('UI_jinglingjuexing');
      this.preview();
      // `pet` has been held since the press, while `now` is what the bag stores under the same
      // guid after the answer. If the bag no longer has it, the empty list makes `showNewSkills`
      // close its window instead of opening it.
      const now = GameDataMgr.getInstance().bagData.GetPetByGuid(pet.guidS);
      showNewSkills(now ? gainedSkills(pet, now) : [], false);
    }, { short: () => UIMgr.getInstance().showGetWayByCost(cost) });
  }
}
