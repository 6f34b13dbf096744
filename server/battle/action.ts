/*
 * Applies the changes of one action to the fighters and writes them into the record that the
 * client gets. Methods that change a `Fighter` note the result through `markChanged`, which keeps
 * one entry per pet and joins the flags of its changed fields. Healing, energy and stage steps
 * that change nothing leave no entry. Pets that fall are collected in `fallenFighters`, from which
 * the battlefield replaces them once the action is over.
 */
import { BattleBuff, BattlePet, BattlePetRecord } from '@proto';
import { BattleBuffStatus, ChangeFlag, HitStatus } from '@/data/battle/codes.ts';
import { type Fighter, type Stage, STATS } from './fighter.ts';

/** One action of a round: changes the fighters and records the changes for the client. */
export class Action {
  readonly fallenFighters: Fighter[] = [];

  constructor(private readonly record: BattlePetRecord) {}

  get results(): BattlePet[] {
    return this.record.Owner;
  }

  /** Takes `amount` health points, but at least one. Only whole points, so that the client gets the same result. */
  hurt(who: Fighter, amount: number, SkillStatus: number = HitStatus.正常, EffectStatus = 0): void {
    // With 30 health left, an amount of 12.7 costs 12 and 0.4 costs 1. With 5 left, 40 costs 5, so
    // `hp` stops at zero.
    const loss = Math.min(who.hp, Math.max(1, Math.floor(amount)));
    who.hp -= loss;
    // `FloatHp` is set, not added up: a later change of this pet's health in the same action
    // replaces it.
    Object.assign(this.markChanged(who, 'FloatHp'), { FloatHp: -loss, SkillStatus, EffectStatus });
    if (who.hp <= 0) this.fallenFighters.push(who);
  }
  recordMiss(who: Fighter, SkillStatus: number): void {
    Object.assign(this.markChanged(who, 'FloatHp'), { SkillStatus });
  }
  heal(who: Fighter, share: number): void {
    // At 170 of 200 health a share of 0.25 would give 50, but only the missing 30 are added and
    // reported.
    const gain = Math.min(who.maxHp - who.hp, Math.floor(who.maxHp * share));
    if (gain <= 0) return;
    who.hp += gain;
    this.markChanged(who, 'FloatHp').FloatHp = gain;
  }
  addEnergy(who: Fighter, points: number): void {
    const gain = Math.min(who.maxEnergy - who.energy, points);
    if (!gain || who.hp <= 0) return;
    who.energy += gain;
    this.markChanged(who, 'ActionPoint').ActionPoint += gain;
  }
  changeStage(who: Fighter, name: Stage, steps: number): void {
    // Going from stage 0 to 1 turns an attack of 100 into 120: `FloatAtk` gets the gain of 20,
    // `Atk` the new stage 1. At the limit `changeStage` returns false and nothing is recorded.
    if (this.changeStats(who, () => who.changeStage(name, steps))) this.markChanged(who, name)[name] = who.stages[name];
  }
  /** Records that a state begins or is still active. */
  recordActiveState(who: Fighter, id: string): void {
    this.recordState(who, id, BattleBuffStatus.新增);
  }
  endState(who: Fighter, id: string): void {
    if (who.states.delete(id)) this.recordState(who, id, BattleBuffStatus.移除);
  }
  disarm(who: Fighter): void {
    if (!who.removableEquipment) return;
    this.changeStats(who, () => who.disarm());
    this.markChanged(who, 'Equip').EquipId = 0;
  }
  silence(who: Fighter): void {
    if (!who.traits.length) return;
    who.traits = [];
    this.markChanged(who, 'Features').Features = 0;
  }
  retype(who: Fighter, types: readonly number[]): void {
    who.types = types;
    // Copied, because `types` can be the very array that another pet uses.
    this.markChanged(who, 'PetTypes').PetType = [...types];
  }
  recordWeather(ResultId: string, BuffStatus: number): void {
    this.record.SpaceBuff.push(BattleBuff.create({ ResultId, BuffStatus }));
  }

  private changeStats<T>(who: Fighter, change: () => T): T {
    // The old values must be read before `change` runs, because `stat` computes from the current
    // stages and stats.
    const before = STATS.map((name) => who.stat(name)), changed = change();
    STATS.forEach((name, i) => {
      const gain = who.stat(name) - before[i]!;
      if (gain) this.markChanged(who, `Float${name}`)[`Float${name}`] += gain;
    });
    return changed;
  }
  private recordState(who: Fighter, ResultId: string, BuffStatus: number): void {
    this.markChanged(who, 'BattleBuffList').BattleBuffList.push(BattleBuff.create({ ResultId, BuffStatus, PetId: who.guid }));
  }
  /** Returns the pet's entry in this action and marks `field` as changed. */
  private markChanged(who: Fighter, field: keyof typeof ChangeFlag): BattlePet {
    let result = this.results.find((r) => r.Guid === who.guid);
    if (!result) this.results.push((result = BattlePet.create({ Guid: who.guid })));
    result.ChangePropertyValue |= ChangeFlag[field];
    return result;
  }
}
