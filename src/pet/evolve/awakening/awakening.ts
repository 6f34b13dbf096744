/*
 * Lets the player pay for the next awakening of the hub's current pet and shows the outcome.
 * `refreshUI` compares the two levels and has `AwakeNeeds` fill the slots and costs; `awakenPet`
 * reads the chosen guids from there and sends them. After a success the effects play first, the
 * success window is queued after 500 ms, and the page is redrawn after 1000 ms. A pet at its last
 * level gets a separate view without costs.
 */
import { C2S_Awake, S2C_Awake } from '@proto';
import type { CostEntry } from '@/config/queries/costs.ts';
import { getSkillSlotCount } from '@/config/queries/pets/skills.ts';
import { data } from '@/data/index.ts';
import { ListenerMgr } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { clearTimers, gameTimer, systemTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { openWindow, showUI, showUIWithQueue, UIMgr, UIQueueName } from '@/ui/index.ts';
import { showRefusal } from '@/ui/windows/window-animations.ts';
import type { UI_背包_精灵 } from '../../grow/hub.ts';
import type { PetPage } from '../../grow/pages.ts';
import { sendPetRequest } from '../../grow/request.ts';
import { AwakeNeeds } from './awake-needs.ts';
import { UI_背包_觉醒说明 } from './awake-preview.ts';
import { describeAwakeGains, getGainedSkills, isFullyAwake, MAX_AWAKE_LEVEL } from './awake-rules.ts';
import { UI_背包_觉醒成功 } from './awake-success.ts';

const SUCCESS_DELAY_MS = 500;
const REDRAW_DELAY_MS = 1000;

/** Page that raises a pet to its next awakening level, which costs other pets and items. */
export class PAGE_觉醒 implements PetPage {
  private readonly ui = parts(this.hub.ui.com_jx);
  private readonly needs = new AwakeNeeds(this.ui.list_cost, this.ui.list_money);
  private isDestroyed = false;

  constructor(private readonly hub: UI_背包_精灵) {
    this.ui.awake.onClick(this, this.awakenPet);
    this.ui.btn_info.onClick(this, this.preview);
  }
  howToGetItem(cost: CostEntry): void {
    openWindow('UI_背包_觉醒材料', cost);
  }

  refreshUI(): void {
    if (this.isDestroyed) return;
    // A refresh that happens now makes a pending delayed one needless.
    gameTimer.clear(this, this.redraw);
    const { ui } = this, pet = this.hub.getCurrentPetInfo();
    if (!pet) return;
    const { rarity, info: { AwakeLevel: level, Star } } = pet, next = Math.min(MAX_AWAKE_LEVEL, level + 1);
    const isFull = isFullyAwake(pet);
    ui.ctrl.max.setPage(isFull ? 1 : 0);
    if (isFull) {
      // Returns before `needs.show`, so the labels for costs have to be emptied here.
      this.hub.setLabelListIds([]);
      ui.pet_max.init(pet, true, false);
      return;
    }
    const slotCount = getSkillSlotCount(rarity, level), nextSlotCount = getSkillSlotCount(rarity, next);
    // `awakenPet` reads this page again to decide whether the success window animates a new slot,
    // so 1 must keep meaning that the count changes.
    ui.ctrl.skill.setPage(slotCount === nextSlotCount ? 0 : 1);
    ui.txt_cur_skill.text = String(slotCount);
    ui.txt_next_skill.text = String(nextSlotCount);
    ui.txt_gains.text = describeAwakeGains(pet);
    ui.left.refresh(pet, level, Star);
    ui.right.refresh(pet, next, Star);
    // Empties the player's choice and sets `needs.cost`, which the next line reads.
    this.needs.show(pet);
    // Only the first cost gets a label. Without costs the list is empty.
    this.hub.setLabelListIds(this.needs.cost.slice(0, 1).map(({ id }) => id));
  }
  onPetChanged(): void {
    // Checks the slots only, so that the pets selected so far stay selected.
    this.needs.checkSlots();
  }
  /** Redraws the page a moment later, when the effects of the awakening have been seen. */
  private redrawSoon(): void {
    gameTimer.once(REDRAW_DELAY_MS, this, this.redraw);
  }
  private redraw(): void {
    this.hub.refreshPage(this);
  }

  private awakenPet(): void {
    const { needs } = this, pet = this.hub.getCurrentPetInfo();
    if (!pet) return;
    if (!needs.isComplete) return showRefusal(this.ui.awake);
    // Everything the answer needs is read now: the guids before the selection is cleared, the page
    // and the costs before a redraw can replace them.
    const unlocksSlot = this.ui.ctrl.skill.selectedIndex === 1, { cost } = needs, guids = needs.guids;
    // With at least one slot, `isComplete` is now false, so a second tap is refused until the
    // player has chosen again.
    needs.chosenPets.clear();
    sendPetRequest(this.hub, C2S_Awake.create({ PetGuid: pet.guidS, ConsumeGuidList: guids }), S2C_Awake, () => {
      needs.playEffects();
      this.redrawSoon();
      // The timer has no owner: players who close the pet's window at once still see the result.
      systemTimer.once(SUCCESS_DELAY_MS, null, () => {
        // `pet` was taken before the request; looking it up again by guid gives the state after
        // it. If it is no longer in the bag, no window opens.
        const now = data().bagData.GetPetByGuid(pet.guidS);
        if (now) showUIWithQueue(UI_背包_觉醒成功, UIQueueName.背包_精灵培养, pet, now, getGainedSkills(pet, now.info.AwakeLevel), unlocksSlot ? 0 : 1);
      });
    }, {
      notEnough: () => {
        UIMgr.getInstance().showGetWayByCost(cost);
        this.redrawSoon();
      },
      fail: (code) => {
        UIMgr.getInstance().showErrorCode(code);
        this.redrawSoon();
      },
      // Failures redraw as well, because the selection was cleared before sending and the slots
      // would still show the old choice.
      lost: () => this.redrawSoon(),
    });
  }
  private preview(): void {
    const pet = this.hub.getCurrentPetInfo();
    // With `Preview` set, the answer is used only to show the planned stats. Failures are ignored
    // silently.
    if (pet) ask(this, C2S_Awake.create({ PetGuid: pet.guidS, Preview: 1 }), S2C_Awake, (answer) => showUI(UI_背包_觉醒说明, answer), { fail() {} });
  }

  onDestroy(): void {
    // Makes later calls of `refreshUI` return at once, since the hub's callbacks may still arrive.
    this.isDestroyed = true;
    clearTimers(this);
    ListenerMgr.inst.offAllCaller(this);
    this.needs.clearEffects();
  }
}
