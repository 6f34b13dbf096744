import { type BattleInitPet, BattlePetProperty, type Item } from '@proto';
import { GetEquipmentTable, GetPetTable, GetSkillTable, type SkillConfig } from '@/config/index.ts';
import { getMegaForm } from '@/config/queries/pets/pets.ts';
import { getEquipmentStats } from '../character/pets.ts';

/** Values that a fight raises and lowers in stages, named like the fields of `BattlePet`. */
export type Stage = 'Atk' | 'MAtk' | 'Def' | 'MDef' | 'Speed' | 'HitRate' | 'AvoidRate' | 'CriticalHit';
export type Stat = Extract<Stage, keyof BattlePetProperty>;
export const STATS = ['Atk', 'MAtk', 'Def', 'MDef', 'Speed'] as const satisfies Stat[];
/** Special effects of equipment: `S_id` in the equipment table. */
export type EquipmentEffect = 'damage' | 'magic' | 'guard' | 'dodge' | 'critical' | 'mend';
const MAX_STAGE = 6;

interface Move {
  skill: SkillConfig;
  power: number;
  /** How often a special move can still be used in this fight. */
  usesLeft: number;
}

/** One pet in a fight. */
export class Fighter {
  readonly guid: string;
  readonly maxHp: number;
  hp: number;
  energy: number;
  readonly maxEnergy: number;
  types: readonly number[];
  /** Equipment that the pet wears. Shiny equipment can't be removed in a fight. */
  equipment: readonly Item[];
  traits: number[];
  isOnField = false;
  /** The plain move, which costs no energy. */
  readonly basicMove: Move | undefined;
  readonly specialMoves: Move[];
  /** The special move for which the pet saves its energy. */
  plannedMove: Move | undefined;
  /** Active states. Key: id in the result table. */
  readonly states = new Map<string, { turnsLeft: number; turnsLasted: number }>();
  readonly stages: Record<Stage, number> = { Atk: 0, MAtk: 0, Def: 0, MDef: 0, Speed: 0, HitRate: 0, AvoidRate: 0, CriticalHit: 0 };
  /** Traits that have already acted. Some act only once in a fight. */
  readonly usedTraits = new Set<number>();
  private readonly stats: BattlePetProperty;

  constructor(pet: BattleInitPet, readonly side: 0 | 1) {
    const data = pet.PetData!;
    this.guid = data.Guid;
    this.stats = { ...(pet.BattleTempProperty ?? pet.BattleBaseProperty!) };
    this.maxHp = pet.BattleBaseProperty!.Hp;
    this.hp = this.stats.Hp;
    this.energy = pet.CurActionPoint;
    this.maxEnergy = pet.MaxActionPoint;
    this.types = data.PetRaceType;
    this.equipment = pet.Equipment;
    const form = data.EquipStoneConfigId ? getMegaForm(data.ConfigId, data.EquipStoneConfigId) : 0;
    this.traits = [...data.UseFeaturesList, ...(GetPetTable().Get(form)?.Features.slice(0, 1) ?? [])];
    const moves = pet.Skills.flatMap(({ SkillId }): Move[] => {
      const skill = GetSkillTable().Get(SkillId);
      const own = data.PetSkill.find((s) => s.SkillId === SkillId);
      return skill ? [{ skill, power: own?.RealPower || skill.Property, usesLeft: own?.PP || skill.Powerpoint }] : [];
    });
    this.basicMove = moves.find((move) => !move.skill.Powerpoint);
    this.specialMoves = moves.filter((move) => move.skill.Powerpoint);
  }

  get isActive(): boolean {
    return this.isOnField && this.hp > 0;
  }
  /** Returns a stat, raised or lowered by its stage. Paralysis halves the speed. */
  stat(name: Stat): number {
    return this.stats[name] * this.getStageFactor(name) * (name === 'Speed' && this.states.has('paralysis') ? 0.5 : 1);
  }
  getStageFactor(name: Stage): number {
    const stage = this.stages[name];
    return stage < 0 ? 5 / (5 - stage) : (5 + stage) / 5;
  }
  /** Sum of a special effect over all equipment: 0.1 means 10 %. */
  getEquipmentEffect(effect: EquipmentEffect): number {
    return this.equipment.reduce((sum, { Id, Quality }) => {
      const row = GetEquipmentTable().Get(Id);
      // The table contains tenths of a percent.
      return row?.S_id[0] === effect ? sum + (row[`S_lv${Quality}`]?.[0] ?? 0) / 1000 : sum;
    }, 0);
  }
  get removableEquipment(): Item | undefined {
    return this.equipment.find(({ Id }) => !GetEquipmentTable().Get(Id)?.IsShinyEquip);
  }
  /** Removes the pet's equipment for this fight, together with the stats that it gave, except health. */
  disarm(): void {
    const { removableEquipment: armed } = this;
    if (!armed) return;
    const gains = getEquipmentStats([armed]);
    for (const name of STATS) this.stats[name] = Math.max(1, this.stats[name] - gains[name]);
    this.equipment = this.equipment.filter((piece) => piece !== armed);
  }
  /** Changes a stage by some steps. Returns false if it is already at its limit. */
  changeStage(name: Stage, steps: number): boolean {
    const to = Math.max(-MAX_STAGE, Math.min(MAX_STAGE, this.stages[name] + steps));
    if (to === this.stages[name]) return false;
    this.stages[name] = to;
    return true;
  }
}
