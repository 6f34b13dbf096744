import { S2C_VariableChange, S2C_VariableMapChange, S2C_VariablesChange } from '@proto';
import type { Character } from './character.ts';

/* The player's variables of three kinds. These functions change a variable and notify the client. */

export function setNumber(me: Character, id: number, value: number): void {
  me.state.numbers[id] = value;
  me.push(S2C_VariableChange.create({ Variable: { Key: id, Value: value } }));
}
export function setList(me: Character, id: number, value: number[]): void {
  me.state.lists[id] = value;
  me.push(S2C_VariablesChange.create({ Variables: { Key: id, Value: value } }));
}
export function setPair(me: Character, id: number, key: number, value: number): void {
  (me.state.pairs[id] ??= {})[key] = value;
  me.push(S2C_VariableMapChange.create({ VariableMap: { Key: id, Value: [{ Key: key, Value: value }] } }));
}

/** Sets all values of a pair variable to 0, for example daily counts on a new day. */
export function clearPairs(me: Character, id: number): void {
  for (const key of Object.keys(me.state.pairs[id] ?? {})) setPair(me, id, Number(key), 0);
}
