/*
 * Plays one pet's turn. A state may cost the pet its move; otherwise it chooses a move and
 * targets, rolls each hit and applies the effects. Traits of the pets that were hit follow once
 * the strike is over. A pet that is still active then suffers its states, heals and counts the
 * states down. Steps are reported through `field.runAction`, so their order here is the order of
 * the recorded actions.
 */
import { BattleSkill } from '@proto';
import type { SkillConfig } from '@/config/index.ts';
import { getTypeEffectiveness } from '@/config/queries/type-effect.ts';
import { BattleActionStatus, EFFECT_HIT_STATUS_效果拔群, HitStatus } from '@/data/battle/codes.ts';
import type { Action } from './action.ts';
import { applyEffect, isWorth } from './effects.ts';
import type { Battlefield } from './field.ts';
import type { Fighter } from './fighter.ts';
import { states } from './states.ts';
import { blocksHit, triggerTraits } from './traits.ts';
import { weathers } from './weather.ts';

/** Values of a skill's `Style`. */
const STYLE_PHYSICAL = 1;
const STYLE_STATUS = 3;
/** Values of a skill's `Target`. 1 means a single opponent. */
const TARGET_SEVERAL = 2;
const TARGET_SELF = 3;

const BASIC_MOVE_ENERGY = 20;
const ENERGY_WHEN_HIT = 10;
/**
 * In percent, except `factor`: a pet at critical stage 1 has a chance of 6 + 12 = 18.
 */
const CRITICAL = { chance: 6, step: 12, factor: 1.5 };
/** Most opponents that one move hits. The client waits for each of them, and with more it would wait longer than the move's effect is visible. */
const MAX_TARGETS = 3;
/** Damage factor of moves that can hit several opponents. */
const MULTI_TARGET_FACTOR = 0.6;
/**
 * Used when the pet has no basic move. Such a strike counts as physical and of type 1.
 */
const PLAIN_POWER = 40;

export function playTurn(who: Fighter, field: Battlefield): void {
  field.runAction(who, BattleActionStatus.开始行动_1);
  // Each state rolls on its own until one succeeds, so paralysis (25) and confusion (33) together
  // stop the pet in about half of its turns.
  const stoppingState = [...who.states.keys()].find((id) => field.chance.percent(states[id]!.skipTurnPercent ?? 0));
  if (stoppingState) {
    field.runAction(who, BattleActionStatus.触发身上buff_5, (action) => {
      if (states[stoppingState]!.hurtsItself) action.hurt(who, who.stat('Atk') / 3);
      // The pet may have knocked itself out just before.
      if (who.hp > 0) action.recordActiveState(who, stoppingState);
    });
  } else strike(who, field);
  if (who.isActive) endTurn(who, field);
}

/**
 * Runs even after a lost turn, so states also wear off while they stop the pet.
 */
function endTurn(who: Fighter, field: Battlefield): void {
  for (const [id, state] of who.states) {
    const { damageShare, isWorsening } = states[id]!;
    state.turnsLasted++;
    // `turnsLasted` is raised first, so a worsening share of 0.05 takes 10, 20, then 30 from a pet
    // with 200 full health. An earlier state may already have felled the pet, hence the check.
    if (damageShare && who.isActive) field.runAction(who, BattleActionStatus.触发身上buff_5, (action) => action.hurt(who, who.maxHp * damageShare * (isWorsening ? state.turnsLasted : 1)));
  }
  const healing = who.getEquipmentEffect('mend');
  if (healing && who.isActive && who.hp < who.maxHp) field.runAction(who, BattleActionStatus.触发身上buff_5, (action) => action.heal(who, healing));
  field.runAction(who, BattleActionStatus.行动结束_4, (action) => {
    if (!who.isActive) return;
    for (const [id, state] of who.states) if (--state.turnsLeft <= 0) action.endState(who, id);
  });
}

/** Chooses the pet's move. The pet picks a special move, and uses its plain move until it has enough energy for the special one. */
function chooseMove(who: Fighter, field: Battlefield) {
  const isUseful = ({ skill, usesLeft }: Fighter['specialMoves'][number]) => usesLeft > 0 && findTargets(who, skill, field).length > 0;
  // A plan is kept over several turns while the pet saves energy, and replaced only when it has no
  // uses or targets left.
  if (!who.plannedMove || !isUseful(who.plannedMove)) who.plannedMove = field.chance.pick(who.specialMoves.filter(isUseful));
  if (!who.plannedMove || who.energy < who.plannedMove.skill.Cost) return who.basicMove;
  const move = who.plannedMove;
  who.plannedMove = undefined;
  // The use is spent here, before the hit is rolled, so a miss costs it too.
  move.usesLeft--;
  return move;
}

/** Returns the possible targets of a move. A move without damage needs targets that it would change. */
function findTargets(who: Fighter, skill: SkillConfig | undefined, field: Battlefield): Fighter[] {
  const all = skill?.Target === TARGET_SELF ? [who] : field.getActiveEnemies(who);
  return skill?.Style === STYLE_STATUS ? all.filter((on) => skill.Result_id.some((id) => isWorth(id, on, who, field))) : all;
}

function strike(who: Fighter, field: Battlefield): void {
  const move = chooseMove(who, field);
  const skill = move?.skill;
  const targets = field.chance.pickSome(findTargets(who, skill, field), skill?.Target === TARGET_SEVERAL ? MAX_TARGETS : 1);
  const hitTargets: Fighter[] = [];
  const happens = (action: Action) => {
    for (const target of targets) {
      // Moves without damage skip the hit roll, so they can't miss or be blocked here, and they
      // don't set off the traits below.
      if (skill?.Style !== STYLE_STATUS && !hitTarget(who, target, move?.power ?? PLAIN_POWER, skill, action, field)) continue;
      if (skill?.Style !== STYLE_STATUS) hitTargets.push(target);
      skill?.Result_id.forEach((id, i) => {
        // A missing chance counts as 100. If `Resultpar` is 0 or not a number, `Round` is the
        // effect's value.
        if (field.chance.percent(skill.Resulttriggerpro[i] ?? 100)) applyEffect(id, Number(skill.Resultpar[i]) || skill.Round[i] || 0, target, action, field, who);
      });
    }
  };
  field.runAction(who, BattleActionStatus.开始释放技能_2, happens, skill && BattleSkill.create({ SkillId: skill.Id }));
  // Moves without `Powerpoint` bring energy instead of costing it.
  if (who.isActive) field.runAction(who, BattleActionStatus.结束释放技能_3, (action) => action.addEnergy(who, skill?.Powerpoint ? -skill.Cost : BASIC_MOVE_ENERGY));
  for (const target of hitTargets) {
    if (target.isActive) triggerTraits('on_hit', target, field, who);
    if (target.isActive) triggerTraits('on_low', target, field, who);
  }
}

/** Strikes a target. Returns false if the strike misses or is blocked. */
function hitTarget(who: Fighter, target: Fighter, power: number, skill: SkillConfig | undefined, action: Action, field: Battlefield): boolean {
  const { chance } = field;
  const weather = weathers[field.weather];
  const type = skill?.Type ?? 1;
  const hitFactor = (weather?.hitFactor ?? 1) * (who.getStageFactor('HitRate') / target.getStageFactor('AvoidRate')) * (1 - target.getEquipmentEffect('dodge'));
  // A `Hitrate` of 0 counts as 100. In fog (0.7), against a dodge of 0.1, 100 becomes 63.
  if (!chance.percent((skill?.Hitrate || 100) * hitFactor)) return miss(HitStatus.MISS);
  const weatherFactor = weather?.damageFactors?.[type] ?? 1;
  // A weather factor of 0 makes the target immune, and its blocking traits are then not rolled.
  if (!weatherFactor || blocksHit(target, field)) return miss(HitStatus.免疫);
  const isPhysical = !skill || skill.Style === STYLE_PHYSICAL;
  const attack = who.stat(isPhysical ? 'Atk' : 'MAtk') * (isPhysical && who.states.has('burn') ? 0.7 : 1);
  const defence = target.stat(isPhysical ? 'Def' : 'MDef');
  // A pet with two types multiplies both factors: 2 and 0.5 cancel out.
  const effect = target.types.reduce((factor, defends) => factor * getTypeEffectiveness(type, defends), 1);
  const isCritical = chance.percent(CRITICAL.chance + CRITICAL.step * who.stages.CriticalHit + 100 * who.getEquipmentEffect('critical'));
  // Attack counts twice, so it raises damage more than proportionally. With attack and defence
  // 100, power 40 and `damageFactor` 1, this is 80 * 0.5 = 40, scaled down at random to no less
  // than 34.
  const strength = ((attack * power * field.damageFactor) / 50) * (attack / (attack + defence)) * (0.85 + chance.next() * 0.15);
  const gear = (1 + who.getEquipmentEffect('damage') + (isPhysical ? 0 : who.getEquipmentEffect('magic'))) * (1 - target.getEquipmentEffect('guard'));
  const damage = strength * gear * effect * weatherFactor * (isCritical ? CRITICAL.factor : 1) * (skill?.Target === TARGET_SEVERAL ? MULTI_TARGET_FACTOR : 1);
  action.hurt(target, damage, isCritical ? HitStatus.暴击 : HitStatus.正常, effect > 1 ? EFFECT_HIT_STATUS_效果拔群 : 0);
  action.addEnergy(target, ENERGY_WHEN_HIT);
  return true;

  function miss(status: number): false {
    action.recordMiss(target, status);
    return false;
  }
}
