import { petTypes, species } from '../../art/species.ts';
import { statOf } from '../../../src/config/stats.ts';
import { skillOf } from '../ids.ts';
import { speciesOf } from './maps.ts';
import { baseStats, levelToBecome } from '../pets/pets.ts';
import { featuresOf } from '../pets/skills.ts';
import type { Row } from '../source.ts';

const STATS = ['Hp', 'Atk', 'Def', 'Matk', 'Mdef', 'Speed'];
const six = (kind: string, value: number): Row => Object.fromEntries(STATS.map((stat) => [`${stat}_${kind}`, Math.round(value)]));

/** Place among its type's skills of the one that it uses. Not all creatures learn at one level: bosses mustn't become twice as hard from one to the next. */
const moveAt = (pet: number, level: number): number => {
  const slow = pet % 5;
  return level > 82 + slow * 12 ? 4 : level > 30 + slow * 6 ? 3 : 2;
};

/** An opponent's creature: all its training follows from its level. */
function monster(pet: number, level: number, more: Row = {}, ahead = 0): Row {
  const { types, rarity } = speciesOf(pet);
  const type = petTypes.indexOf(types[0]!) + 1;
  return {
    Petid: pet,
    Monsterlv: level,
    Star: Math.min(12, Math.floor(level / 10)),
    WakeupLv: Math.min(19, Math.floor(Math.max(0, level - 20) / 8)),
    ...six('init', Math.min(31, 5 + level / 3)),
    ...six('seer', Math.min(150, Math.max(0, level - 20) * 2)),
    ...six('grow', 60 + rarity * 20),
    // A special move from the start on, stronger ones when a player's pets can have them; a calm one and a trait for those who have been trained longer.
    Skill_list: skillOf(type, moveAt(pet, level + ahead)),
    Skill_list2: level > 8 && (pet + level) % 3 === 0 ? skillOf(type, 5) : 0,
    Features: level > 12 ? featuresOf(speciesOf(pet))[0]! : 0,
    Character: 1,
    ...more,
  };
}

/** The form that a creature has at a level: wild ones grow up as the player does. */
function grownAt(pet: number, level: number): number {
  const next = species.find((s) => s.from === pet && !s.mega);
  if (!next) return pet;
  return level >= levelToBecome(next.rarity) + 4 ? grownAt(next.id, level) : pet;
}

/** Combat power of an opponent, worked out as the server does. */
const powerOf = (row: Row): number => {
  const base = baseStats(speciesOf(Number(row.Petid)));
  const raised = { Level: Number(row.Monsterlv), Star: Number(row.Star), AwakeLevel: Number(row.WakeupLv) };
  const stat = (name: string) =>
    statOf({ base: Number(base[name]), individual: Number(row[`${name}_init`]), effort: Number(row[`${name}_seer`]), aptitude: Number(row[`${name}_grow`]) }, raised, name === 'Hp');
  return STATS.reduce((sum, name) => sum + Math.floor(stat(name)), 0);
};
/** The same for a whole team. */
export const strengthOf = (team: Row[]) => team.reduce((sum, row) => sum + powerOf(row), 0);

/** A team of just that strength: the level comes close, aptitudes do the rest. The first one leads by two levels. Their moves may be `ahead` of their levels. */
export function teamOf(pets: number[], strength: number, more: Row = {}, ahead = 0): Row[] {
  const at = (level: number) => pets.map((pet, i) => monster(grownAt(pet, level), level + (i ? 0 : 2), more, ahead));
  let level = 1;
  while (level < 200 && strengthOf(at(level)) < strength) level++;
  const team = at(level);
  const without = strengthOf(team.map((row) => ({ ...row, ...six('grow', 0) })));
  const factor = (strength - without) / (strengthOf(team) - without);
  return team.map((row) => ({ ...row, ...six('grow', Number(row.Hp_grow) * factor) }));
}
