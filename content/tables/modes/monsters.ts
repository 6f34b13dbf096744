import { petTypes, species } from '../../art/species.ts';
import { calculateStat } from '../../../src/config/stats.ts';
import { skillOf } from '../ids.ts';
import { speciesOf } from './maps.ts';
import { baseStats, levelToBecome } from '../pets/pets.ts';
import { featuresOf } from '../pets/skills.ts';
import type { Row } from '../source.ts';

const STATS = ['Hp', 'Atk', 'Def', 'Matk', 'Mdef', 'Speed'];
const fillStats = (kind: string, value: number): Row => Object.fromEntries(STATS.map((stat) => [`${stat}_${kind}`, Math.round(value)]));

/**
 * Which of its type's skills a creature uses. Creatures get better skills at different levels, otherwise one boss could be twice as hard
 * as the one before.
 */
const moveAt = (pet: number, level: number): number => {
  const slow = pet % 5;
  return level > 82 + slow * 12 ? 4 : level > 30 + slow * 6 ? 3 : 2;
};

/** A creature of an opponent. All its training depends on its level. */
function monster(pet: number, level: number, more: Row = {}, ahead = 0): Row {
  const { types, rarity } = speciesOf(pet);
  const type = petTypes.indexOf(types[0]!) + 1;
  return {
    Petid: pet,
    Monsterlv: level,
    Star: Math.min(12, Math.floor(level / 10)),
    WakeupLv: Math.min(19, Math.floor(Math.max(0, level - 20) / 8)),
    ...fillStats('init', Math.min(31, 5 + level / 3)),
    ...fillStats('seer', Math.min(150, Math.max(0, level - 20) * 2)),
    ...fillStats('grow', 60 + rarity * 20),
    // All creatures have a special move, a stronger one at levels where players' pets can have it. At higher levels they also have a trait,
    // and some have a move that does no damage.
    Skill_list: skillOf(type, moveAt(pet, level + ahead)),
    Skill_list2: level > 8 && (pet + level) % 3 === 0 ? skillOf(type, 5) : 0,
    Features: level > 12 ? featuresOf(speciesOf(pet))[0]! : 0,
    Character: 1,
    ...more,
  };
}

/** Returns the form that a creature has at a level, because wild creatures evolve too. */
function getFormAtLevel(pet: number, level: number): number {
  const next = species.find((s) => s.from === pet && !s.mega);
  if (!next) return pet;
  return level >= levelToBecome(next.rarity) + 4 ? getFormAtLevel(next.id, level) : pet;
}

/** Combat power of an opponent's creature, calculated as on the server. */
const powerOf = (row: Row): number => {
  const base = baseStats(speciesOf(Number(row.Petid)));
  const raised = { Level: Number(row.Monsterlv), Star: Number(row.Star), AwakeLevel: Number(row.WakeupLv) };
  const stat = (name: string) =>
    calculateStat({ base: Number(base[name]), individual: Number(row[`${name}_init`]), effort: Number(row[`${name}_seer`]), aptitude: Number(row[`${name}_grow`]) }, raised, name === 'Hp');
  return STATS.reduce((sum, name) => sum + Math.floor(stat(name)), 0);
};
/** Combat power of a whole team. */
export const strengthOf = (team: Row[]) => team.reduce((sum, row) => sum + powerOf(row), 0);

/**
 * Makes a team of exactly this strength: the pets' level brings it close, their aptitudes make up the difference. The first pet is two levels above
 * the others. `ahead`: the pets have moves as if their level were higher by this number.
 */
export function teamOf(pets: number[], strength: number, more: Row = {}, ahead = 0): Row[] {
  const at = (level: number) => pets.map((pet, i) => monster(getFormAtLevel(pet, level), level + (i ? 0 : 2), more, ahead));
  let level = 1;
  while (level < 200 && strengthOf(at(level)) < strength) level++;
  const team = at(level);
  const without = strengthOf(team.map((row) => ({ ...row, ...fillStats('grow', 0) })));
  const factor = (strength - without) / (strengthOf(team) - without);
  return team.map((row) => ({ ...row, ...fillStats('grow', Number(row.Hp_grow) * factor) }));
}
