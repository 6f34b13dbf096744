import { BattlePet } from '@proto';
import { GetAbilityTable } from '@/config/index.ts';
import { BattleActionStatus } from '@/data/battle/kinds.ts';
import { bring } from './effects.ts';
import type { Field } from './field.ts';
import type { Fighter } from './fighter.ts';

/** When a trait acts: `Resulttrigger_id` in the ability table. */
type Moment = 'on_debut' | 'on_round' | 'on_hit' | 'on_low' | 'on_die' | 'on_blow';
/** Whom a trait affects: `Triggerbufftar` in the ability table. Any other value means the pet itself. */
const OPPONENT = 1;
const TEAM = 2;
const LOW = 1 / 3;

const acts = (moment: Moment, id: number, field: Field): boolean => {
  const row = GetAbilityTable().Get(id);
  return row?.Resulttrigger_id[0] === moment && field.chance.percent(row.Resulttriggerpro[0] ?? 100);
};

/** Runs the pet's traits for this moment. `opponent`: the pet that struck it; without one, traits against opponents affect a random enemy. */
export function trigger(moment: Moment, who: Fighter, field: Field, opponent?: Fighter): void {
  for (const id of who.traits) {
    if (!acts(moment, id, field)) continue;
    if (moment === 'on_low' && (who.hp > who.most * LOW || who.spent.has(id))) continue;
    const { Result_id, Resultpar, Triggerbufftar: [target] } = GetAbilityTable().Get(id)!;
    const other = opponent ?? field.chance.pick(field.enemies(who));
    const on = target === TEAM ? field.standing(who.side) : target === OPPONENT ? (other?.stands ? [other] : []) : [who];
    if (!on.length) continue;
    who.spent.add(id);
    field.act(who, BattleActionStatus.触发特性_10, (action) => {
      // The client reads the trait's id from the first result of the action.
      action.results.push(BattlePet.create({ Guid: who.guid, Features: id }));
      for (const one of on) bring(Result_id[0]!, Number(Resultpar[0]), one, action, field, who);
    });
  }
}

/** Whether one of the pet's traits blocks the hit. */
export const blocks = (who: Fighter, field: Field): boolean => who.traits.some((id) => acts('on_blow', id, field));
