import { type BattleInitTeam, BattleRoundRecord } from '@proto';
import { BattleActionStatus, BattleBuffStatus, BattleRoundResult } from '@/data/battle/kinds.ts';
import { Chance } from './chance.ts';
import { changeWeather } from './effects.ts';
import { Field } from './field.ts';
import type { Fighter } from './fighter.ts';
import { trigger } from './traits.ts';
import { turn } from './turn.ts';
import { weathers } from './weather.ts';

/** Seeds go from 0 up to this. */
export const SEEDS = 0x7fffffff;
const MOST_ROUNDS = 30;
/** After this many rounds damage rises with each round. Otherwise equal teams that heal and protect themselves would fight on and on. */
const CALM_ROUNDS = 5;
const HEAT = 0.2;
/** Energy that each pet gains per round: `ROUND_ENERGY` and a random part of `LUCKY_ENERGY`, so that special moves come at different times. */
const ROUND_ENERGY = 10;
const LUCKY_ENERGY = 30;
/** Share of its full health that rough weather costs a pet each round. */
const ROUGH = 0.05;

export interface Outcome {
  won: boolean;
  rounds: BattleRoundRecord[];
  /** Health and energy that each pet has left. Key: guid. */
  left: Map<string, { Hp: number; ActionPoint: number }>;
}

/**
 * Calculates a whole fight. The same teams and seed give the same fight. In each round the fastest pet acts first.
 * The first team is the attacker: it loses if any opponent is left after the last round.
 */
export function fight(own: BattleInitTeam, other: BattleInitTeam, seed: number): Outcome {
  const field = new Field(own, other, new Chance(seed));
  const rounds: BattleRoundRecord[] = [];
  const goesOn = () => field.standing(0).length > 0 && field.standing(1).length > 0;
  while (!rounds.length || (goesOn() && rounds.length < MOST_ROUNDS)) {
    field.actions = [];
    field.heat = 1 + HEAT * Math.max(0, rounds.length + 1 - CALM_ROUNDS);
    if (goesOn()) round(field, !rounds.length);
    rounds.push(BattleRoundRecord.create({ CurRound: rounds.length + 1, BattleActionList: field.actions }));
  }
  const won = !field.standing(1).length;
  const [winner, loser] = won ? [own, other] : [other, own];
  Object.assign(rounds.at(-1)!, { Result: BattleRoundResult.正常结束, WinnerPlayerId: winner.PlayerId, LoserPlayerId: loser.PlayerId });
  return { won, rounds, left: new Map(field.teams.flat().map((f) => [f.guid, { Hp: f.hp, ActionPoint: f.energy }])) };
}

function round(field: Field, isFirst: boolean): void {
  const order = bySpeed(field);
  field.act(order[0]!, BattleActionStatus.回合开始_8, (action) => {
    for (const fighter of order) action.charge(fighter, ROUND_ENERGY + Math.floor(field.chance.next() * LUCKY_ENERGY));
  });
  for (const fighter of order) if (fighter.stands) trigger(isFirst ? 'on_debut' : 'on_round', fighter, field);
  for (const fighter of order) if (fighter.stands && field.enemies(fighter).length) turn(fighter, field);
  if (field.weather) endOfWeather(field);
}

function bySpeed(field: Field): Fighter[] {
  const speeds = new Map(field.all().map((f) => [f, f.stat('Speed') * (1 + field.chance.next() / 10)]));
  return [...speeds.keys()].sort((a, b) => speeds.get(b)! - speeds.get(a)!);
}

function endOfWeather(field: Field): void {
  const [first, second] = field.all();
  if (!first) return;
  if (--field.weatherLeft <= 0) return field.act(first, BattleActionStatus.回合结束_9, (action) => changeWeather('', 0, action, field));
  const { spares } = weathers[field.weather]!;
  if (!spares) return;
  const hurt = field.all().filter((f) => !f.types.some((type) => spares.includes(type)));
  if (!hurt.length) return;
  // The client would report that `first`, the acting pet, hurts itself. So its own damage comes in an action of the second pet.
  field.act(first, BattleActionStatus.回合结束_9, (action) => {
    action.weather(field.weather, BattleBuffStatus.触发效果);
    for (const fighter of hurt) if (fighter !== first) action.hurt(fighter, fighter.most * ROUGH);
  });
  if (hurt.includes(first)) field.act(second ?? first, BattleActionStatus.回合结束_9, (action) => action.hurt(first, first.most * ROUGH));
}
