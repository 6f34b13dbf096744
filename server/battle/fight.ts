import { type BattleInitTeam, BattleRoundRecord } from '@proto';
import { BattleActionStatus, BattleBuffStatus, BattleRoundResult } from '@/data/battle/codes.ts';
import { SeededRandom } from './chance.ts';
import { changeWeather } from './effects.ts';
import { Battlefield } from './field.ts';
import type { Fighter } from './fighter.ts';
import { triggerTraits } from './traits.ts';
import { playTurn } from './turn.ts';
import { weathers } from './weather.ts';

/** Seeds go from 0 up to this. */
export const MAX_SEED = 0x7fffffff;
const MAX_ROUNDS = 30;
/** After this many rounds damage rises with each round. Otherwise equal teams that heal and protect themselves would fight on and on. */
const CONSTANT_DAMAGE_ROUNDS = 5;
const DAMAGE_RISE_PER_ROUND = 0.2;
/** Energy that each pet on the field gains per round: `ROUND_ENERGY` and a random part of `MAX_RANDOM_ENERGY`, so that special moves come at different times. */
const ROUND_ENERGY = 10;
const MAX_RANDOM_ENERGY = 30;
/** Share of its full health that rough weather costs a pet each round. */
const WEATHER_DAMAGE_SHARE = 0.05;

export interface Outcome {
  won: boolean;
  rounds: BattleRoundRecord[];
  /** Health and energy that each pet has left. Key: guid. */
  remaining: Map<string, { Hp: number; ActionPoint: number }>;
}

/**
 * Calculates a whole fight. The same teams and seed give the same fight. In each round the pets act in the order of their speed, to which chance adds
 * up to a tenth.
 * The first team is the attacker: it loses if any opponent is left after the last round.
 */
export function fight(own: BattleInitTeam, other: BattleInitTeam, seed: number): Outcome {
  const field = new Battlefield(own, other, new SeededRandom(seed));
  const rounds: BattleRoundRecord[] = [];
  const isUndecided = () => field.getActiveFighters(0).length > 0 && field.getActiveFighters(1).length > 0;
  while (!rounds.length || (isUndecided() && rounds.length < MAX_ROUNDS)) {
    field.actions = [];
    field.damageFactor = 1 + DAMAGE_RISE_PER_ROUND * Math.max(0, rounds.length + 1 - CONSTANT_DAMAGE_ROUNDS);
    if (isUndecided()) playRound(field, !rounds.length);
    rounds.push(BattleRoundRecord.create({ CurRound: rounds.length + 1, BattleActionList: field.actions }));
  }
  const won = !field.getActiveFighters(1).length;
  const [winner, loser] = won ? [own, other] : [other, own];
  Object.assign(rounds.at(-1)!, { Result: BattleRoundResult.正常结束, WinnerPlayerId: winner.PlayerId, LoserPlayerId: loser.PlayerId });
  return { won, rounds, remaining: new Map(field.teams.flat().map((f) => [f.guid, { Hp: f.hp, ActionPoint: f.energy }])) };
}

function playRound(field: Battlefield, isFirst: boolean): void {
  const order = sortBySpeed(field);
  field.runAction(order[0]!, BattleActionStatus.回合开始_8, (action) => {
    for (const fighter of order) action.addEnergy(fighter, ROUND_ENERGY + Math.floor(field.chance.next() * MAX_RANDOM_ENERGY));
  });
  for (const fighter of order) if (fighter.isActive) triggerTraits(isFirst ? 'on_debut' : 'on_round', fighter, field);
  for (const fighter of order) if (fighter.isActive && field.getActiveEnemies(fighter).length) playTurn(fighter, field);
  if (field.weather) applyWeather(field);
}

function sortBySpeed(field: Battlefield): Fighter[] {
  const speeds = new Map(field.getAllActiveFighters().map((f) => [f, f.stat('Speed') * (1 + field.chance.next() / 10)]));
  return [...speeds.keys()].sort((a, b) => speeds.get(b)! - speeds.get(a)!);
}

function applyWeather(field: Battlefield): void {
  const [first, second] = field.getAllActiveFighters();
  if (!first) return;
  if (--field.weatherRoundsLeft <= 0) return field.runAction(first, BattleActionStatus.回合结束_9, (action) => changeWeather('', 0, action, field));
  const { immuneTypes } = weathers[field.weather]!;
  if (!immuneTypes) return;
  const hurtFighters = field.getAllActiveFighters().filter((f) => !f.types.some((type) => immuneTypes.includes(type)));
  if (!hurtFighters.length) return;
  // If `first`, the acting pet, were among those hurt here, the client would report that it hurts itself. So the damage to `first` comes in an action
  // of the second pet.
  field.runAction(first, BattleActionStatus.回合结束_9, (action) => {
    action.recordWeather(field.weather, BattleBuffStatus.触发效果);
    for (const fighter of hurtFighters) if (fighter !== first) action.hurt(fighter, fighter.maxHp * WEATHER_DAMAGE_SHARE);
  });
  if (hurtFighters.includes(first)) field.runAction(second ?? first, BattleActionStatus.回合结束_9, (action) => action.hurt(first, first.maxHp * WEATHER_DAMAGE_SHARE));
}
