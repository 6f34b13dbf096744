import { arr2Cost, type CostEntry } from '@/config/queries/costs.ts';
import { unitConversion } from '@/config/queries/formats.ts';
import { getPropIconUrl } from '@/config/queries/icons.ts';
import { type BagPet, GameDataMgr } from '@/data/index.ts';
import { parts, type UIButton, type UIList } from '@/platform/ui/index.ts';
import { openWindow, UIMgr } from '@/ui/index.ts';
import { Effects } from '@/ui/figures/window-effects.ts';
import { awakeRow } from './awake-rules.ts';
import type { Choice, VT_觉醒精灵素材 } from './awake-slot.ts';

const isCurrency = (item: number) => item < 100;

/** What the next awakening of a pet takes: pets that the player chooses, and items. */
export class AwakeNeeds {
  /** Chosen pets by slot. A slot has its entry once its chooser was confirmed. */
  readonly choice: Choice = new Map();
  cost: CostEntry[] = [];
  private effects: Effects[] = [];

  constructor(private readonly slots: UIList<VT_觉醒精灵素材>, private readonly items: UIList<UIButton>) {}

  show(pet: BagPet): void {
    const row = awakeRow(pet.rarity, pet.info.AwakeLevel);
    this.choice.clear();
    this.clearEffects();
    this.slots.fill(row?.ConsumeCount ?? [], (slot, count, i) => slot.init(i, pet.guidS, row!.ConsumeRareRequest[i]!, row!.ConsumeStarRequest[i]!, count, this.choice));
    this.checkSlots();
    this.showItems(pet);
  }
  /** The bag has changed; what the player has chosen stays. */
  showItems(pet: BagPet): void {
    const row = awakeRow(pet.rarity, pet.info.AwakeLevel);
    this.cost = (row && arr2Cost(row.ExConsumeid, row.ExConsumenum)) ?? [];
    this.items.fill(this.cost, (button, need) => {
      button.icon = getPropIconUrl(need.id);
      button.title = unitConversion(need.num);
      parts(button, '背包/背包_觉醒材料格').ctrl.ctrl_color.turn(GameDataMgr.getInstance().bagData.getItemAmount(need.id) < need.num ? 1 : 0);
      // Gold and the like have no lower grades.
      button.setClick(() => (isCurrency(need.id) ? UIMgr.getInstance().open获取途径(need.id) : openWindow('UI_背包_觉醒材料', need)));
    });
  }
  checkSlots(): void {
    for (const slot of this.slots.children) slot.checkState(this.choice);
  }

  /** Whether the player has been at every slot. */
  get isChosen(): boolean {
    return this.choice.size === this.slots.numItems;
  }
  get guids(): string[] {
    return [...this.choice.values()].flat();
  }
  playEffects(): void {
    this.effects = this.slots.children.map((slot) => new Effects(slot));
    for (const effect of this.effects) void effect.play('UI_juexing_01');
  }
  clearEffects(): void {
    for (const effect of this.effects.splice(0)) effect.clear();
  }
}
