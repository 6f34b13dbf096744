import { petTypes, species } from '../art/species.ts';
import { skillOf } from './ids.ts';
import { speciesOf } from './maps.ts';
import { featuresOf } from './skills.ts';
import type { Row } from './source.ts';

const STATS = ['Hp', 'Atk', 'Def', 'Matk', 'Mdef', 'Speed'];
const six = (kind: string, value: number): Row => Object.fromEntries(STATS.map((stat) => [`${stat}_${kind}`, Math.round(value)]));

/** An opponent's creature: all its training follows from its level. */
export function monster(pet: number, level: number, more: Row = {}): Row {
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
    // A special move from the start on, a calm one and a trait for those who have been trained longer.
    Skill_list: skillOf(type, level > 40 ? 4 : level > 20 ? 3 : 2),
    Skill_list2: level > 8 && (pet + level) % 3 === 0 ? skillOf(type, 5) : 0,
    Features: level > 12 ? featuresOf(speciesOf(pet))[0]! : 0,
    Character: 1,
    ...more,
  };
}

/** The form that a creature has at a level: wild ones grow up as the player does. */
export function grownAt(pet: number, level: number): number {
  const next = species.find((s) => s.from === pet && !s.mega);
  if (!next) return pet;
  const needed = speciesOf(pet).from ? 36 : 16;
  return level >= needed + 4 ? grownAt(next.id, level) : pet;
}
