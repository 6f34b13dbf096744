import { BattleBuff, BattlePet, BattlePetRecord } from '@proto';
import { Change, HitStatus } from '@/data/battle/kinds.ts';
import { type Fighter, type Stage, STATS } from './fighter.ts';

const BEGINS = 1;
const ENDS = 2;

/** One action of a round: changes the fighters and records the changes for the client. */
export class Action {
  readonly fallen: Fighter[] = [];

  constructor(private readonly record: BattlePetRecord) {}

  get results(): BattlePet[] {
    return this.record.Owner;
  }

  /** Takes `amount` health points. Only whole points, so that the client gets the same result. */
  hurt(who: Fighter, amount: number, SkillStatus: number = HitStatus.正常, EffectStatus = 0): void {
    const loss = Math.min(who.hp, Math.max(1, Math.floor(amount)));
    who.hp -= loss;
    Object.assign(this.note(who, 'FloatHp'), { FloatHp: -loss, SkillStatus, EffectStatus });
    if (who.hp <= 0) this.fallen.push(who);
  }
  spare(who: Fighter, SkillStatus: number): void {
    Object.assign(this.note(who, 'FloatHp'), { SkillStatus });
  }
  heal(who: Fighter, share: number): void {
    const gain = Math.min(who.most - who.hp, Math.floor(who.most * share));
    if (gain <= 0) return;
    who.hp += gain;
    this.note(who, 'FloatHp').FloatHp = gain;
  }
  charge(who: Fighter, points: number): void {
    const gain = Math.min(who.mostEnergy - who.energy, points);
    if (!gain || who.hp <= 0) return;
    who.energy += gain;
    this.note(who, 'ActionPoint').ActionPoint += gain;
  }
  stage(who: Fighter, name: Stage, steps: number): void {
    if (this.changeStats(who, () => who.move(name, steps))) this.note(who, name)[name] = who.stages[name];
  }
  /** Records that a state begins or is still active. */
  state(who: Fighter, id: string): void {
    this.tell(who, id, BEGINS);
  }
  endState(who: Fighter, id: string): void {
    if (who.states.delete(id)) this.tell(who, id, ENDS);
  }
  disarm(who: Fighter): void {
    if (!who.armed) return;
    this.changeStats(who, () => who.disarm());
    this.note(who, 'Equip').EquipId = 0;
  }
  silence(who: Fighter): void {
    if (!who.traits.length) return;
    who.traits = [];
    this.note(who, 'Features').Features = 0;
  }
  retype(who: Fighter, types: readonly number[]): void {
    who.types = types;
    this.note(who, 'PetTypes').PetType = [...types];
  }
  weather(ResultId: string, BuffStatus: number): void {
    this.record.SpaceBuff.push(BattleBuff.create({ ResultId, BuffStatus }));
  }

  private changeStats<T>(who: Fighter, change: () => T): T {
    const before = STATS.map((name) => who.stat(name)), changed = change();
    STATS.forEach((name, i) => {
      const gain = who.stat(name) - before[i]!;
      if (gain) this.note(who, `Float${name}`)[`Float${name}`] += gain;
    });
    return changed;
  }
  private tell(who: Fighter, ResultId: string, BuffStatus: number): void {
    this.note(who, 'BattleBuffList').BattleBuffList.push(BattleBuff.create({ ResultId, BuffStatus, PetId: who.guid }));
  }
  /** Returns the pet's entry in this action and marks `field` as changed. */
  private note(who: Fighter, field: keyof typeof Change): BattlePet {
    let result = this.results.find((r) => r.Guid === who.guid);
    if (!result) this.results.push((result = BattlePet.create({ Guid: who.guid })));
    result.ChangePropertyValue |= Change[field];
    return result;
  }
}
