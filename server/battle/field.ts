import { type BattleInitTeam, BattlePetRecord, type BattleSkill } from '@proto';
import { BattleActionStatus, FIELD_SIZE } from '@/data/battle/kinds.ts';
import { Action } from './action.ts';
import type { Chance } from './chance.ts';
import { Fighter } from './fighter.ts';
import { trigger } from './traits.ts';

/** State of a running fight: both teams, the weather and the actions of the current round. */
export class Field {
  weather = '';
  weatherLeft = 0;
  /** Damage factor: 1 in the first rounds, then rising. */
  heat = 1;
  actions: BattlePetRecord[] = [];
  readonly teams: readonly [Fighter[], Fighter[]];

  constructor(own: BattleInitTeam, other: BattleInitTeam, readonly chance: Chance) {
    const team = (side: 0 | 1) => [own, other][side]!.PetList.map((pet) => new Fighter(pet, side));
    this.teams = [team(0), team(1)];
    for (const fighters of this.teams) for (const fighter of fighters.slice(0, FIELD_SIZE)) fighter.onField = true;
  }

  standing(side: 0 | 1): Fighter[] {
    return this.teams[side].filter((f) => f.stands);
  }
  all(): Fighter[] {
    return [...this.standing(0), ...this.standing(1)];
  }
  enemies(of: Fighter): Fighter[] {
    return this.standing(of.side === 0 ? 1 : 0);
  }

  /** Records an action and what happens in it. Then replaces the pets that have fallen, in the same order as the client. */
  act(who: Fighter, PetStatus: number, happens?: (action: Action) => void, UseSkill?: BattleSkill): void {
    const record = BattlePetRecord.create({ ActionPet: who.guid, PetStatus, UseSkill });
    this.actions.push(record);
    const action = new Action(record);
    happens?.(action);
    const changes = action.fallen.map((fallen) => ({ fallen, next: this.replace(fallen) }));
    for (const { fallen, next } of changes) {
      trigger('on_die', fallen, this);
      if (!next) continue;
      this.act(fallen, BattleActionStatus.下阵_7);
      this.act(next, BattleActionStatus.上阵_6);
      trigger('on_debut', next, this);
    }
  }

  private replace(fallen: Fighter): Fighter | undefined {
    const next = this.teams[fallen.side].find((f) => !f.onField && f.hp > 0);
    fallen.onField = false;
    if (next) next.onField = true;
    return next;
  }
}
