import { BattleSkill } from '@proto';
import type { SkillConfig } from '@/config/index.ts';
import { typeEffect } from '@/config/queries/types.ts';
import { BattleActionStatus, EFFECT_HIT_STATUS_效果拔群, HitStatus } from '@/data/battle/kinds.ts';
import type { Action } from './action.ts';
import { bring, isWorth } from './effects.ts';
import type { Field } from './field.ts';
import type { Fighter } from './fighter.ts';
import { states } from './states.ts';
import { blocks, trigger } from './traits.ts';
import { weathers } from './weather.ts';

/** Values of a skill's `Style`. */
const PHYSICAL = 1;
const STATUS = 3;
/** Values of a skill's `Target`. 1 means a single opponent. */
const SEVERAL = 2;
const SELF = 3;

const BLOW_ENERGY = 20;
const STRUCK_ENERGY = 10;
const CRITICAL = { chance: 6, step: 12, factor: 1.5 };
/** Most opponents that one move hits. The client waits for each of them, and with more it would wait longer than the move's effect is visible. */
const MOST_STRUCK = 3;
/** Damage factor for each target of a move that hits several opponents. */
const SPREAD = 0.6;
const PLAIN_POWER = 40;

export function turn(who: Fighter, field: Field): void {
  field.act(who, BattleActionStatus.开始行动_1);
  const held = [...who.states.keys()].find((id) => field.chance.percent(states[id]!.stops ?? 0));
  if (held) {
    field.act(who, BattleActionStatus.触发身上buff_5, (action) => {
      if (states[held]!.turnsOnItself) action.hurt(who, who.stat('Atk') / 3);
      if (who.hp > 0) action.state(who, held);
    });
  } else strike(who, field);
  if (who.stands) endOfTurn(who, field);
}

function endOfTurn(who: Fighter, field: Field): void {
  for (const [id, state] of who.states) {
    const { hurts, worsens } = states[id]!;
    state.been++;
    if (hurts && who.stands) field.act(who, BattleActionStatus.触发身上buff_5, (action) => action.hurt(who, who.most * hurts * (worsens ? state.been : 1)));
  }
  const mends = who.special('mend');
  if (mends && who.stands && who.hp < who.most) field.act(who, BattleActionStatus.触发身上buff_5, (action) => action.heal(who, mends));
  field.act(who, BattleActionStatus.行动结束_4, (action) => {
    if (!who.stands) return;
    for (const [id, state] of who.states) if (--state.left <= 0) action.endState(who, id);
  });
}

/** Chooses the pet's move. The pet picks a special move, and uses its plain move until it has enough energy for the special one. */
function choose(who: Fighter, field: Field) {
  const isUseful = ({ skill, left }: Fighter['specials'][number]) => left > 0 && aims(who, skill, field).length > 0;
  if (!who.wish || !isUseful(who.wish)) who.wish = field.chance.pick(who.specials.filter(isUseful));
  if (!who.wish || who.energy < who.wish.skill.Cost) return who.blow;
  const move = who.wish;
  who.wish = undefined;
  move.left--;
  return move;
}

/** Returns the possible targets of a move. A move without damage needs targets that it would change. */
function aims(who: Fighter, skill: SkillConfig | undefined, field: Field): Fighter[] {
  const all = skill?.Target === SELF ? [who] : field.enemies(who);
  return skill?.Style === STATUS ? all.filter((on) => skill.Result_id.some((id) => isWorth(id, on, who, field))) : all;
}

function strike(who: Fighter, field: Field): void {
  const move = choose(who, field);
  const skill = move?.skill;
  const targets = field.chance.some(aims(who, skill, field), skill?.Target === SEVERAL ? MOST_STRUCK : 1);
  const struck: Fighter[] = [];
  const happens = (action: Action) => {
    for (const target of targets) {
      if (skill?.Style !== STATUS && !blow(who, target, move?.power ?? PLAIN_POWER, skill, action, field)) continue;
      if (skill?.Style !== STATUS) struck.push(target);
      skill?.Result_id.forEach((id, i) => {
        if (field.chance.percent(skill.Resulttriggerpro[i] ?? 100)) bring(id, Number(skill.Resultpar[i]) || skill.Round[i] || 0, target, action, field, who);
      });
    }
  };
  field.act(who, BattleActionStatus.开始释放技能_2, happens, skill && BattleSkill.create({ SkillId: skill.Id }));
  if (who.stands) field.act(who, BattleActionStatus.结束释放技能_3, (action) => action.charge(who, skill?.Powerpoint ? -skill.Cost : BLOW_ENERGY));
  for (const target of struck) {
    if (target.stands) trigger('on_hit', target, field, who);
    if (target.stands) trigger('on_low', target, field, who);
  }
}

/** Strikes a target. Returns false if the strike misses or is blocked. */
function blow(who: Fighter, target: Fighter, power: number, skill: SkillConfig | undefined, action: Action, field: Field): boolean {
  const { chance } = field;
  const weather = weathers[field.weather];
  const type = skill?.Type ?? 1;
  const sight = (weather?.sight ?? 1) * (who.factor('HitRate') / target.factor('AvoidRate')) * (1 - target.special('dodge'));
  if (!chance.percent((skill?.Hitrate || 100) * sight)) return miss(HitStatus.MISS);
  const blows = weather?.blows?.[type] ?? 1;
  if (!blows || blocks(target, field)) return miss(HitStatus.免疫);
  const isPhysical = !skill || skill.Style === PHYSICAL;
  const attack = who.stat(isPhysical ? 'Atk' : 'MAtk') * (isPhysical && who.states.has('burn') ? 0.7 : 1);
  const defence = target.stat(isPhysical ? 'Def' : 'MDef');
  const effect = target.types.reduce((factor, defends) => factor * typeEffect(type, defends), 1);
  const isCritical = chance.percent(CRITICAL.chance + CRITICAL.step * who.stages.CriticalHit + 100 * who.special('critical'));
  const strength = ((attack * power * field.heat) / 50) * (attack / (attack + defence)) * (0.85 + chance.next() * 0.15);
  const gear = (1 + who.special('damage') + (isPhysical ? 0 : who.special('magic'))) * (1 - target.special('guard'));
  const damage = strength * gear * effect * blows * (isCritical ? CRITICAL.factor : 1) * (skill?.Target === SEVERAL ? SPREAD : 1);
  action.hurt(target, damage, isCritical ? HitStatus.暴击 : HitStatus.正常, effect > 1 ? EFFECT_HIT_STATUS_效果拔群 : 0);
  action.charge(target, STRUCK_ENERGY);
  return true;

  function miss(status: number): false {
    action.spare(target, status);
    return false;
  }
}
