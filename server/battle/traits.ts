import { BattlePet } from '@proto';
import { GetAbilityTable } from '@/config/index.ts';
import { BattleActionStatus } from '@/data/battle/codes.ts';
import { applyEffect } from './effects.ts';
import type { Battlefield } from './field.ts';
import type { Fighter } from './fighter.ts';

/** When a trait acts: `Resulttrigger_id` in the ability table. */
type TraitTrigger = 'on_debut' | 'on_round' | 'on_hit' | 'on_low' | 'on_die' | 'on_blow';
/** Whom a trait affects: `Triggerbufftar` in the ability table. Any other value means the pet itself. */
const TARGET_OPPONENT = 1;
const TARGET_TEAM = 2;
const LOW_HP_SHARE = 1 / 3;

const isTriggered = (moment: TraitTrigger, id: number, field: Battlefield): boolean => {
  const row = GetAbilityTable().Get(id);
  return row?.Resulttrigger_id[0] === moment && field.chance.percent(row.Resulttriggerpro[0] ?? 100);
};

/** Runs the pet's traits for this moment. `opponent`: the pet that struck it; without one, traits against opponents affect a random enemy. */
export function triggerTraits(moment: TraitTrigger, who: Fighter, field: Battlefield, opponent?: Fighter): void {
  for (const id of who.traits) {
    if (!isTriggered(moment, id, field)) continue;
    if (moment === 'on_low' && (who.hp > who.maxHp * LOW_HP_SHARE || who.usedTraits.has(id))) continue;
    const { Result_id, Resultpar, Triggerbufftar: [target] } = GetAbilityTable().Get(id)!;
    const other = opponent ?? field.chance.pick(field.getActiveEnemies(who));
    const on = target === TARGET_TEAM ? field.getActiveFighters(who.side) : target === TARGET_OPPONENT ? (other?.isActive ? [other] : []) : [who];
    if (!on.length) continue;
    who.usedTraits.add(id);
    field.runAction(who, BattleActionStatus.触发特性_10, (action) => {
      // The client reads the trait's id from the first result of the action.
      action.results.push(BattlePet.create({ Guid: who.guid, Features: id }));
      for (const one of on) applyEffect(Result_id[0]!, Number(Resultpar[0]), one, action, field, who);
    });
  }
}

/** Whether one of the pet's traits blocks the hit. */
export const blocksHit = (who: Fighter, field: Battlefield): boolean => who.traits.some((id) => isTriggered('on_blow', id, field));
