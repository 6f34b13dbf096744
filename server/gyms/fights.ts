import type { BattleInitTeam } from '@proto';
import { GymOccupiedStatus, getGymRow } from '@/config/queries/modes/gyms.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { createBattleTeam, createPlayerTeam } from '../battle/teams.ts';
import type { Character } from '../character/character.ts';
import { petOf } from '../character/pets.ts';
import { setNumber } from '../character/variables.ts';
import type { World } from '../world.ts';
import { freeGym } from './occupation.ts';
import { addPrestige, removePrestige } from './prestige.ts';
import { RecordType, addRecord } from './records.ts';
import { saveAndSendGym, type Defender, driveOf, type Gym, getLeaderTeam } from './gym-state.ts';

/** Prestige that a gym gains by a lost and by a won training. */
const TRAINING_PRESTIGE = [60, 200] as const;
/** Prestige that a lost defence costs the gym. */
const DEFEAT_PRESTIGE = 300;
/** Drive that each defender loses in a successful and in a failed defence. */
const DRIVE_LOSS = [5, 20] as const;
/** Part of its stats that a pet without any drive still has. */
const MIN_STATS_SHARE = 0.5;

/** Returns one pet of the defending team, or an empty list if that pet is gone. */
function createDefender(world: World, one: Defender, strength: number) {
  const owner = world.character(one.owner), pet = owner && petOf(owner, one.pet);
  if (!pet) return [];
  const share = strength * (MIN_STATS_SHARE + ((1 - MIN_STATS_SHARE) * driveOf(world, one)) / 100);
  return createPlayerTeam(owner, [pet]).PetList.map((fighter) => {
    const stats = fighter.BattleBaseProperty!;
    for (const stat of ['Hp', 'Atk', 'MAtk', 'Def', 'MDef', 'Speed'] as const) stats[stat] = Math.max(1, Math.round(stats[stat] * share));
    return fighter;
  });
}

/** Returns the gym's defending team. The lower a pet's drive, the lower its stats. `strength`: another factor for the stats. */
export function createDefenceTeam(world: World, gym: Gym, defenders: readonly Defender[] = gym.defenders, strength = 1): BattleInitTeam {
  if (gym.status === GymOccupiedStatus.Npc) return getLeaderTeam(world, gym.id);
  return Object.assign(createBattleTeam({ PlayerId: `gym${gym.id}`, PlayerName: getGymRow(gym.id)!.GymName }, []), { PetList: defenders.flatMap((one) => createDefender(world, one, strength)) });
}

/** Returns the opponent for a training: one random defender, weaker than usual. */
export const createSparringTeam = (world: World, gym: Gym): BattleInitTeam => createDefenceTeam(world, gym, [world.pick(gym.defenders)], 0.7);

const increaseVariable = (who: Character, id: number, by: number): void => setNumber(who, id, (who.state.numbers[id] ?? 0) + by);

/** Applies the result of a challenge to the gym, and adds it to the counts by which the boards rank the attacker. */
export function applyChallenge(gym: Gym, by: Character, won: boolean): void {
  const { world } = by, isHeld = gym.status === GymOccupiedStatus.Player;
  if (isHeld) {
    for (const one of gym.defenders) Object.assign(one, { drive: Math.max(0, driveOf(world, one) - DRIVE_LOSS[won ? 1 : 0]), since: world.second });
    addRecord(by, gym, RecordType.challenged);
  }
  if (won && !(isHeld && removePrestige(gym, DEFEAT_PRESTIGE))) freeGym(gym, by);
  increaseVariable(by, PlayerVariableId.道馆挑战次数, 1);
  if (isHeld && won) increaseVariable(by, PlayerVariableId.道馆挑战扣除声望值, DEFEAT_PRESTIGE);
  saveAndSendGym(world, gym);
}

/** Applies the result of a training to the gym, and adds it to the counts by which the boards rank the player. */
export function applyTraining(gym: Gym, by: Character, won: boolean): void {
  const prestige = TRAINING_PRESTIGE[won ? 1 : 0];
  addPrestige(gym, prestige);
  increaseVariable(by, PlayerVariableId.道馆训练次数, 1);
  increaseVariable(by, PlayerVariableId.道馆训练增加声望值, prestige);
  addRecord(by, gym, RecordType.trained);
  saveAndSendGym(by.world, gym);
}
