import { BattleBuffStatus } from '@/data/battle/codes.ts';
import type { Action } from './action.ts';
import type { Battlefield } from './field.ts';
import type { Fighter, Stage } from './fighter.ts';
import { states } from './states.ts';
import { weathers } from './weather.ts';

const DEFAULT_STATE_TURNS = 2;
const WEATHER_ROUNDS = 5;

const statStageChanges: Readonly<Record<string, [Stage, number]>> = {
  atk_up: ['Atk', 1],
  matk_up: ['MAtk', 1],
  def_up: ['Def', 1],
  mdef_up: ['MDef', 1],
  speed_up: ['Speed', 1],
  speed_down: ['Speed', -1],
  hit_up: ['HitRate', 1],
  avoid_up: ['AvoidRate', 1],
  crit_up: ['CriticalHit', 1],
};

const otherEffects: Readonly<Record<string, (on: Fighter, size: number, action: Action, by: Fighter) => void>> = {
  heal: (on, share, action) => action.heal(on, share),
  disarm: (on, _, action) => action.disarm(on),
  silence: (on, _, action) => action.silence(on),
  mimic: (on, _, action, by) => action.retype(by, on.types),
};

/** Applies a row of the result table: a stage, weather, a state or one of `otherEffects`. Depending on that, `size` means steps, rounds, turns or a share. */
export function applyEffect(id: string, size: number, on: Fighter, action: Action, field: Battlefield, by: Fighter): void {
  if (on.hp <= 0) return;
  const stage = statStageChanges[id];
  if (stage) action.changeStage(on, stage[0], stage[1] * (size || 1));
  else if (id in weathers) changeWeather(id, size, action, field);
  else if (id in states) {
    if (!on.states.has(id)) on.states.set(id, { turnsLeft: size || DEFAULT_STATE_TURNS, turnsLasted: 0 });
    action.recordActiveState(on, id);
  } else otherEffects[id]?.(on, size, action, by);
}

/** Ends the old weather before the new one begins, because the client hides its weather sign whenever a weather ends. */
export function changeWeather(id: string, rounds: number, action: Action, field: Battlefield): void {
  if (field.weather === id) return;
  if (field.weather) action.recordWeather(field.weather, BattleBuffStatus.移除);
  field.weather = id;
  field.weatherRoundsLeft = rounds || WEATHER_ROUNDS;
  if (id) action.recordWeather(id, BattleBuffStatus.新增);
}

/** Whether a move without damage is worth using on this pet. False if the effect `id` would change too little. */
export function isWorth(id: string, on: Fighter, by: Fighter, field: Battlefield): boolean {
  const stage = statStageChanges[id];
  if (stage) return on.stages[stage[0]] * stage[1] < 2;
  if (id in weathers) return field.weather !== id;
  if (id === 'heal') return on.hp < on.maxHp * 0.6;
  if (id === 'disarm') return !!on.removableEquipment;
  if (id === 'silence') return on.traits.length > 0;
  if (id === 'mimic') return on.types.join() !== by.types.join();
  return true;
}
