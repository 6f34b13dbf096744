import { type BattleInitPet, BattlePetProperty, type Item } from '@proto';
import { GetEquipmentTable, GetPetevolutionTable, GetPetTable, GetSkillTable, type SkillConfig } from '@/config/index.ts';
import { gainsOf } from '../character/pets.ts';

/** Values that a fight raises and lowers in stages, named like the fields of `BattlePet`. */
export type Stage = 'Atk' | 'MAtk' | 'Def' | 'MDef' | 'Speed' | 'HitRate' | 'AvoidRate' | 'CriticalHit';
export type Stat = Extract<Stage, keyof BattlePetProperty>;
export const STATS = ['Atk', 'MAtk', 'Def', 'MDef', 'Speed'] as const satisfies Stat[];
/** Special effects of equipment: `S_id` in the equipment table. */
export type Special = 'damage' | 'magic' | 'guard' | 'dodge' | 'critical' | 'mend';
const MOST_STAGES = 6;

interface Move {
  skill: SkillConfig;
  power: number;
  /** How often a special move can still be used in this fight. */
  left: number;
}

/** One pet in a fight. */
export class Fighter {
  readonly guid: string;
  readonly most: number;
  hp: number;
  energy: number;
  readonly mostEnergy: number;
  types: readonly number[];
  /** Equipment that the pet wears. Shiny equipment can't be removed in a fight. */
  equipment: readonly Item[];
  traits: number[];
  onField = false;
  /** The plain move, which costs no energy. */
  readonly blow: Move | undefined;
  readonly specials: Move[];
  /** The special move for which the pet saves its energy. */
  wish: Move | undefined;
  /** Active states. Key: id in the result table. `left`: turns that the state still lasts; `been`: turns that it has lasted. */
  readonly states = new Map<string, { left: number; been: number }>();
  readonly stages: Record<Stage, number> = { Atk: 0, MAtk: 0, Def: 0, MDef: 0, Speed: 0, HitRate: 0, AvoidRate: 0, CriticalHit: 0 };
  /** Traits that have already acted. Some act only once in a fight. */
  readonly spent = new Set<number>();
  private readonly stats: BattlePetProperty;

  constructor(pet: BattleInitPet, readonly side: 0 | 1) {
    const data = pet.PetData!;
    this.guid = data.Guid;
    this.stats = { ...(pet.BattleTempProperty ?? pet.BattleBaseProperty!) };
    this.most = pet.BattleBaseProperty!.Hp;
    this.hp = this.stats.Hp;
    this.energy = pet.CurActionPoint;
    this.mostEnergy = pet.MaxActionPoint;
    this.types = data.PetRaceType;
    this.equipment = pet.Equipment;
    const form = data.EquipStoneConfigId ? GetPetevolutionTable().Get_megaevolution(data.EquipStoneConfigId)?.[0]?.Id : 0;
    this.traits = [...data.UseFeaturesList, ...(GetPetTable().Get(form)?.Features.slice(0, 1) ?? [])];
    const moves = pet.Skills.flatMap(({ SkillId }): Move[] => {
      const skill = GetSkillTable().Get(SkillId);
      const own = data.PetSkill.find((s) => s.SkillId === SkillId);
      return skill ? [{ skill, power: own?.RealPower || skill.Property, left: own?.PP || skill.Powerpoint }] : [];
    });
    this.blow = moves.find((move) => !move.skill.Powerpoint);
    this.specials = moves.filter((move) => move.skill.Powerpoint);
  }

  get stands(): boolean {
    return this.onField && this.hp > 0;
  }
  /** Returns a stat, raised or lowered by its stage. */
  stat(name: Stat): number {
    return this.stats[name] * this.factor(name) * (name === 'Speed' && this.states.has('paralysis') ? 0.5 : 1);
  }
  factor(name: Stage): number {
    const stage = this.stages[name];
    return stage < 0 ? 5 / (5 - stage) : (5 + stage) / 5;
  }
  /** Sum of a special effect over all equipment: 0.1 means 10 %. */
  special(effect: Special): number {
    return this.equipment.reduce((sum, { Id, Quality }) => {
      const row = GetEquipmentTable().Get(Id);
      // The table contains tenths of a percent.
      return row?.S_id[0] === effect ? sum + (row[`S_lv${Quality}`]?.[0] ?? 0) / 1000 : sum;
    }, 0);
  }
  get armed(): Item | undefined {
    return this.equipment.find(({ Id }) => !GetEquipmentTable().Get(Id)?.IsShinyEquip);
  }
  /** Removes the pet's equipment for this fight, together with the stats that it gave, except health. */
  disarm(): void {
    const { armed } = this;
    if (!armed) return;
    const gains = gainsOf([armed]);
    for (const name of STATS) this.stats[name] = Math.max(1, this.stats[name] - gains[name]);
    this.equipment = this.equipment.filter((piece) => piece !== armed);
  }
  /** Changes a stage by some steps. Returns false if it is already at its limit. */
  move(name: Stage, steps: number): boolean {
    const to = Math.max(-MOST_STAGES, Math.min(MOST_STAGES, this.stages[name] + steps));
    if (to === this.stages[name]) return false;
    this.stages[name] = to;
    return true;
  }
}
