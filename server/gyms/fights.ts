import type { BattleInitTeam } from '@proto';
import { GymOccupiedStatus, gymRow } from '@/config/queries/modes/gyms.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { battleTeam, playerTeam } from '../battle/teams.ts';
import type { Character } from '../character/character.ts';
import { petOf } from '../character/pets.ts';
import { setNumber } from '../character/variables.ts';
import type { World } from '../world.ts';
import { fall } from './holding.ts';
import { gain, lose } from './prestige.ts';
import { RecordType, tellRecord } from './records.ts';
import { announce, type Defender, driveOf, type Gym, nativeTeam } from './war.ts';

/** Prestige that a gym gains by a lost and by a won training. */
const TRAINED = [60, 200] as const;
/** Prestige that a lost defence costs the gym. */
const HIT = 300;
/** Drive that each defender loses in a successful and in a failed defence. */
const EFFORT = [5, 20] as const;
/** Part of its stats that a pet without any drive still has. */
const WEAKEST = 0.5;

function defend(world: World, one: Defender, restraint: number) {
  const owner = world.character(one.owner), pet = owner && petOf(owner, one.pet);
  if (!pet) return [];
  const share = restraint * (WEAKEST + ((1 - WEAKEST) * driveOf(world, one)) / 100);
  return playerTeam(owner, [pet]).PetList.map((fighter) => {
    const stats = fighter.BattleBaseProperty!;
    for (const stat of ['Hp', 'Atk', 'MAtk', 'Def', 'MDef', 'Speed'] as const) stats[stat] = Math.max(1, Math.round(stats[stat] * share));
    return fighter;
  });
}

/** Returns the gym's defending team. The lower a pet's drive, the lower its stats; `restraint` lowers them further. */
export function defence(world: World, gym: Gym, defenders: readonly Defender[] = gym.defenders, restraint = 1): BattleInitTeam {
  if (gym.status === GymOccupiedStatus.Npc) return nativeTeam(world, gym.id);
  return Object.assign(battleTeam({ PlayerId: `gym${gym.id}`, PlayerName: gymRow(gym.id)!.GymName }, []), { PetList: defenders.flatMap((one) => defend(world, one, restraint)) });
}

/** Returns the opponent for a training: one random defender, weaker than usual. */
export const sparring = (world: World, gym: Gym): BattleInitTeam => defence(world, gym, [world.pick(gym.defenders)], 0.7);

const raise = (who: Character, id: number, by: number): void => setNumber(who, id, (who.state.numbers[id] ?? 0) + by);

/** Applies the result of a challenge to the gym, and adds it to the counts by which the boards rank the attacker. */
export function challenged(gym: Gym, by: Character, won: boolean): void {
  const { world } = by, isHeld = gym.status === GymOccupiedStatus.Player;
  if (isHeld) {
    for (const one of gym.defenders) Object.assign(one, { drive: Math.max(0, driveOf(world, one) - EFFORT[won ? 1 : 0]), since: world.second });
    tellRecord(by, gym, RecordType.challenged);
  }
  if (won && !(isHeld && lose(gym, HIT))) fall(gym, by);
  raise(by, PlayerVariableId.道馆挑战次数, 1);
  if (isHeld && won) raise(by, PlayerVariableId.道馆挑战扣除声望值, HIT);
  announce(world, gym);
}

/** Applies the result of a training to the gym, and adds it to the counts by which the boards rank the player. */
export function trained(gym: Gym, by: Character, won: boolean): void {
  const prestige = TRAINED[won ? 1 : 0];
  gain(gym, prestige);
  raise(by, PlayerVariableId.道馆训练次数, 1);
  raise(by, PlayerVariableId.道馆训练增加声望值, prestige);
  tellRecord(by, gym, RecordType.trained);
  announce(by.world, gym);
}
