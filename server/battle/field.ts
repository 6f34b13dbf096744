import { type BattleInitTeam, BattlePetRecord, type BattleSkill } from '@proto';
import { BattleActionStatus, MAX_FIELD_PETS } from '@/data/battle/codes.ts';
import { Action } from './action.ts';
import type { SeededRandom } from './chance.ts';
import { Fighter } from './fighter.ts';
import { triggerTraits } from './traits.ts';

/** State of a running fight: both teams, the weather and the actions of the current round. */
export class Battlefield {
  weather = '';
  weatherRoundsLeft = 0;
  /** Damage factor: 1 in the first rounds, then rising. */
  damageFactor = 1;
  actions: BattlePetRecord[] = [];
  readonly teams: readonly [Fighter[], Fighter[]];

  constructor(own: BattleInitTeam, other: BattleInitTeam, readonly chance: SeededRandom) {
    const team = (side: 0 | 1) => [own, other][side]!.PetList.map((pet) => new Fighter(pet, side));
    this.teams = [team(0), team(1)];
    for (const fighters of this.teams) for (const fighter of fighters.slice(0, MAX_FIELD_PETS)) fighter.isOnField = true;
  }

  getActiveFighters(side: 0 | 1): Fighter[] {
    return this.teams[side].filter((f) => f.isActive);
  }
  getAllActiveFighters(): Fighter[] {
    return [...this.getActiveFighters(0), ...this.getActiveFighters(1)];
  }
  getActiveEnemies(of: Fighter): Fighter[] {
    return this.getActiveFighters(of.side === 0 ? 1 : 0);
  }

  /** Records an action and what happens in it. Then replaces the pets that have fallen, in the same order as the client. */
  runAction(who: Fighter, PetStatus: number, happens?: (action: Action) => void, UseSkill?: BattleSkill): void {
    const record = BattlePetRecord.create({ ActionPet: who.guid, PetStatus, UseSkill });
    this.actions.push(record);
    const action = new Action(record);
    happens?.(action);
    const changes = action.fallenFighters.map((fallen) => ({ fallen, next: this.replace(fallen) }));
    for (const { fallen, next } of changes) {
      triggerTraits('on_die', fallen, this);
      if (!next) continue;
      this.runAction(fallen, BattleActionStatus.下阵_7);
      this.runAction(next, BattleActionStatus.上阵_6);
      triggerTraits('on_debut', next, this);
    }
  }

  private replace(fallen: Fighter): Fighter | undefined {
    const next = this.teams[fallen.side].find((f) => !f.isOnField && f.hp > 0);
    fallen.isOnField = false;
    if (next) next.isOnField = true;
    return next;
  }
}
