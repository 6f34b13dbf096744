import { C2S_MergeShard, type Pet, Skill } from '@proto';
import { GetGlobalTable, GetPetAwakeDefaultTable, GetPetAwakeLevelTable, GetPetevolutionTable, GetPetskillTable, GetSkillTable } from '@/config/index.ts';
import { arr2Cost, type CostEntry } from '@/config/queries/costs.ts';
import { getRarityId } from '@/config/queries/items.ts';
import { getLvCost, getPetMaxLvByStar, getStarLimit, getStarUpCost, getUpgradeOneLvCost } from '@/config/queries/pets/pet-costs.ts';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { amount, give, pay, toStacks } from '../../server/character/bag.ts';
import type { Character } from '../../server/character/character.ts';
import { count } from '../../server/character/tasks.ts';
import { newPet, refreshStats } from '../../server/character/pets.ts';
import { isOpen } from '../../server/character/progress.ts';

/** The scripted player's team: chooses its pets and raises them. */
export class Team {
  constructor(
    private readonly me: Character,
    private readonly sendRequest: (request: object) => unknown,
    private readonly recordFirst: (what: string) => void,
  ) {}

  get pets(): Pet[] {
    return this.me.player.BattlePetList.flatMap(({ Guid }) => this.me.state.pets.find((pet) => pet.Guid === Guid) ?? []);
  }
  get strength(): number {
    return this.pets.reduce((all, pet) => all + getIPetFightPower(pet), 0);
  }
  /** Whether the team has a free place. */
  get isOpen(): boolean {
    return this.pets.length < this.placeCount;
  }
  private get placeCount(): number {
    return (GetGlobalTable().Get_key('battleTeamUnlockLevels')?.[0]?.Param ?? []).filter((level) => this.me.player.Level >= level).length;
  }

  /** Puts the rarest pets into the team. Pets outside of it go back to level 1, and the player gets back what their levels have cost. */
  choose(): void {
    const { me } = this;
    const { placeCount: places } = this;
    if (places > 3) this.recordFirst(`place ${places} in the team`);
    const best = [...me.state.pets].sort((a, b) => getFinalRarity(b.ConfigId) - getFinalRarity(a.ConfigId) || b.Level - a.Level).slice(0, places);
    for (const pet of me.state.pets) {
      if (best.includes(pet) || pet.Level === 1) continue;
      give(me, toStacks(getLvCost(1, pet.Level)));
      pet.Level = 1;
      refreshStats(pet);
    }
    me.player.BattlePetList = best;
  }

  /** Raises one pet by one step, beginning with the lowest level. Returns false if no step can be paid. */
  raiseWeakest(): boolean {
    for (const pet of this.pets.sort((a, b) => getComparedLevel(a) - getComparedLevel(b))) if (this.upgradePet(pet)) return true;
    return false;
  }

  private upgradePet(pet: Pet): boolean {
    const { me } = this;
    const grown = GetPetevolutionTable().Get(pet.ConfigId)!;
    const next = GetPetevolutionTable().Get(grown.Evolution_id);
    if (next && pet.Level >= next.Levelneed && isOpen(me, 'btn_evolution') && this.payCost(arr2Cost(grown.Consumeid, grown.Consumenum))) {
      const { Rarity, PetRaceType } = newPet(me.world, next.Id);
      Object.assign(pet, { ConfigId: next.Id, Rarity, PetRaceType });
      this.recordFirst('first evolution');
    } else if (pet.Level < getPetMaxLvByStar(pet.Star)! && this.payCost(getUpgradeOneLvCost(pet.Level))) {
      pet.Level++;
      count(me, TaskConditionType.精灵升级x次);
    } else if (pet.Star < getStarLimit(pet.Rarity, pet.AwakeLevel) && this.payCost(getStarUpCost(pet.ConfigId, pet.Rarity, pet.Star + 1) ?? [])) {
      pet.Star++;
      count(me, TaskConditionType.精灵升星x次);
    } else if (isOpen(me, 'btn_awake') && pet.AwakeLevel < GetPetAwakeDefaultTable().Get(pet.Rarity)!.AwakeLimited && this.payAwakening(pet)) {
      pet.AwakeLevel++;
      arm(pet);
      this.recordFirst('first awakening');
    } else return false;
    refreshStats(pet);
    return true;
  }

  /** Pays for an awakening, which also costs spare pets. Returns whether the player could pay it. */
  private payAwakening(pet: Pet): boolean {
    const { me } = this;
    const row = GetPetAwakeLevelTable().all().find((one) => one.RareType === pet.Rarity && one.Awake_level === pet.AwakeLevel)!;
    const spare = me.state.pets.filter((one) => !this.pets.includes(one) && !one.IsBorn).sort((a, b) => a.Rarity - b.Rarity);
    const used: Pet[] = [];
    for (const [i, rarity] of row.ConsumeRareRequest.entries()) used.push(...spare.filter((one) => one.Rarity >= rarity && !used.includes(one)).slice(0, row.ConsumeCount[i]));
    const needed = row.ConsumeCount.reduce((all, one) => all + one, 0);
    const price = arr2Cost(row.ExConsumeid, row.ExConsumenum) ?? [];
    if (used.length < needed) return false;
    for (const { id, num } of price) if (amount(me, id) < num) this.sendRequest(C2S_MergeShard.create({ MergeItemId: id, MergeItemNum: num - amount(me, id) }));
    if (!this.payCost(price)) return false;
    me.state.pets = me.state.pets.filter((one) => !used.includes(one));
    return true;
  }

  private payCost(cost: CostEntry[] | undefined): boolean {
    return !!cost && pay(this.me, toStacks(cost)) === 1;
  }
}

/** Level by which pets are compared: the one with the lowest is upgraded first. The starter pet may be five levels ahead of the others. */
const getComparedLevel = (pet: Pet) => pet.Level - (pet.IsBorn ? 5 : 0);
/** Gives the pet its open skills and activates the strongest. */
function arm(pet: Pet): void {
  const { Skill: skills = [], Skill_lv: opens = [] } = GetPetskillTable().Get(pet.ConfigId) ?? {};
  const open = skills.filter((_, i) => (opens[i] ?? 0) <= pet.AwakeLevel);
  const power = (skill: number) => GetSkillTable().Get(skill)?.Property ?? 0;
  const strongest = Math.max(...open.map(power));
  pet.PetSkill = open.map((SkillId) => Skill.create({ SkillId, IsUse: power(SkillId) === strongest ? 1 : 0, PP: GetSkillTable().Get(SkillId)?.Powerpoint ?? 0 }));
}

/** Rarity of the last form that a creature can evolve into. */
export function getFinalRarity(species: number): number {
  const next = GetPetevolutionTable().Get(species)?.Evolution_id;
  return next ? getFinalRarity(next) : (getRarityId(species) ?? 0);
}
