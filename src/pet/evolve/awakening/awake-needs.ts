import { arr2Cost, type CostEntry } from '@/config/queries/costs.ts';
import { getAwakeRow } from '@/config/queries/pets/pet-costs.ts';
import type { BagPet } from '@/data/index.ts';
import type { UIButton, UIList } from '@/platform/ui/index.ts';
import { openWindow, UIMgr } from '@/ui/index.ts';
import { WindowEffects } from '@/ui/figures/window-effects.ts';
import { showPrice } from '@/ui/presenters/costs.ts';
import type { ChosenPets, VT_觉醒精灵素材 } from './awake-slot.ts';

const isCurrency = (item: number) => item < 100;

/** Costs of a pet's next awakening: pets that the player selects, and items. */
export class AwakeNeeds {
  /** Guids of the selected pets. Key: slot. A slot has an entry as soon as the player has confirmed its window. */
  readonly chosenPets: ChosenPets = new Map();
  cost: CostEntry[] = [];
  private effects: WindowEffects[] = [];

  constructor(private readonly slots: UIList<VT_觉醒精灵素材>, private readonly items: UIList<UIButton>) {}

  show(pet: BagPet): void {
    const row = getAwakeRow(pet.rarity, pet.info.AwakeLevel);
    this.chosenPets.clear();
    this.clearEffects();
    this.slots.fill(row?.ConsumeCount ?? [], (slot, count, i) => slot.init(i, pet.guidS, row!.ConsumeRareRequest[i]!, row!.ConsumeStarRequest[i]!, count, this.chosenPets, () => this.checkSlots()));
    this.checkSlots();
    this.cost = (row && arr2Cost(row.ExConsumeid, row.ExConsumenum)) ?? [];
    this.items.fill(this.cost, (button, need) => {
      showPrice(button, need);
      // Currencies can't be merged from lower grades, so a tap shows other ways to get them.
      button.setClick(() => (isCurrency(need.id) ? UIMgr.getInstance().open获取途径(need.id, need.num) : openWindow('UI_背包_觉醒材料', need)));
    });
  }
  /** Updates the slots after the player's choice, or when the player has gained or lost pets. */
  checkSlots(): void {
    for (const slot of this.slots.children) slot.checkState(this.chosenPets);
  }

  /** Whether the player has confirmed a choice for every slot. */
  get isComplete(): boolean {
    return this.chosenPets.size === this.slots.numItems;
  }
  get guids(): string[] {
    return [...this.chosenPets.values()].flat();
  }
  playEffects(): void {
    this.effects = this.slots.children.map((slot) => new WindowEffects(slot));
    for (const effect of this.effects) void effect.play('UI_juexing_01');
  }
  clearEffects(): void {
    for (const effect of this.effects.splice(0)) effect.clear();
  }
}
