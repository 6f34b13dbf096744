import type { Pet } from '@proto';
import { GetGymCoordinatesTable } from '@/config/index.ts';
import { getCampColour, GymOccupiedStatus, getGymRow, getGymSetting, GymType } from '@/config/queries/modes/gyms.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { fight, MAX_SEED } from '../battle/fight.ts';
import { createPlayerTeam } from '../battle/teams.ts';
import type { Character } from '../character/character.ts';
import { addPet, newPet, removePet } from '../character/pets.ts';
import { getBots } from '../people/people.ts';
import { getMainTeam } from '../character/team.ts';
import type { World } from '../world.ts';
import { applyChallenge, createDefenceTeam, applyTraining } from './fights.ts';
import { occupy } from './occupation.ts';
import { isOpen, getAccessibleLands } from './season.ts';
import { getHoldingCamp, type Gym, gymOf, isVisiting, hasPlayerVisitor, getLeaderTeam, sendGym, startVisit, VisitKind } from './gym-state.ts';

/** Share of each tier's gyms that bots (characters that nobody plays) hold when a season begins. */
const BOT_GYM_SHARE: Record<number, number> = { [GymType.Normal]: 0.45, [GymType.Senior]: 0.3, [GymType.Elite]: 0.25, [GymType.Champion]: 0 };
const VISIT_INTERVAL_MS = 6000;
const FIGHT_MS = 20_000;
/** Chance that a bot leaves a player's gym alone. */
const SPARE_CHANCE = 0.95;
/** Fewest and most levels by which bots' pets are below the leader's. */
const LEVELS_BELOW_LEADER = [4, 24] as const;
const MAX_NEW_PETS = 3;
const WIN_CHANCE = 0.7;

/** Returns the list rotated to a random start. */
function rotateRandomly<T>(world: World, list: readonly T[]): T[] {
  const first = world.randomBetween(0, list.length - 1);
  return [...list.slice(first), ...list.slice(0, first)];
}

/** Creates a bot's pets for a gym. They are of the species in the bot's team, at least as strong as there, and close to the leader's level. */
function createPets(who: Character, gym: Gym, count: number): Pet[] {
  const { world } = who, best = getLeaderTeam(world, gym.id).PetList[0]!.PetData!, kinds = [...new Map(getMainTeam(who).map((pet) => [pet.ConfigId, pet])).values()];
  return rotateRandomly(world, kinds).slice(0, count)
    .map(({ ConfigId, Level, Star, AwakeLevel }) => newPet(world, ConfigId, { Level: Math.max(Level, best.Level - world.randomBetween(...LEVELS_BELOW_LEADER)), Star: Math.max(Star, best.Star), AwakeLevel }));
}

/** Puts one or more new pets of a bot into the gym, as long as there is room. Returns false if no pet could stay. */
function addBotDefenders(who: Character, gym: Gym): boolean {
  const before = gym.defenders.length;
  for (const pet of createPets(who, gym, MAX_NEW_PETS)) {
    addPet(who, pet);
    if (occupy(who, gym, pet.Guid) !== ErrorCode.Sucess) {
      removePet(who, pet);
      break;
    }
    if (who.world.random() < 0.5) break;
  }
  return gym.defenders.length > before;
}

/** Distributes gyms among the bots when a season begins. The camps are mixed, and larger gyms go to stronger bots. */
export function distributeGyms(world: World): void {
  const people = getBots(world), ableFor = (tier: number) => people.slice(Math.floor((people.length * (tier - 1)) / 4));
  for (const { GymID, Type } of people.length ? GetGymCoordinatesTable().all() : []) {
    if (world.random() >= BOT_GYM_SHARE[Type]!) continue;
    const gym = Object.assign(gymOf(world, GymID)!, { status: GymOccupiedStatus.Neutral });
    // `addBotDefenders` does nothing for bots of another camp, or when the gym is full.
    for (const who of rotateRandomly(world, ableFor(Type))) addBotDefenders(who, gym);
  }
}

/** Returns what a bot does in the gym after its fight there, or null if the bot shouldn't go to this gym. */
function planVisit(who: Character, gym: Gym): ((won: boolean) => void) | null {
  const { world } = who, { second } = world, isHeldByOwnCamp = getHoldingCamp(world, gym) === getCampColour(who.player.Camp), isHeldByPlayers = gym.holders.some(({ id }) => world.character(id)?.isPlayer);
  // Bots join gyms of other bots. In players' gyms they only train, so that the free slots stay for players.
  if (gym.status === GymOccupiedStatus.Player && isHeldByOwnCamp) return (won) => void ((!isHeldByPlayers && addBotDefenders(who, gym)) || applyTraining(gym, who, won));
  if (gym.status === GymOccupiedStatus.Player) {
    const spared = gym.taken + getGymSetting('freshProtectedTime')! > second || (isHeldByPlayers && world.random() < SPARE_CHANCE);
    return spared ? null : (won) => applyChallenge(gym, who, won);
  }
  if (getGymRow(gym.id)!.Type === GymType.Champion || gym.killed + getGymSetting('priorityOccupyTime')! > second) return null;
  return (won) => {
    if (gym.status === GymOccupiedStatus.Npc) applyChallenge(gym, who, won);
    if (gym.status === GymOccupiedStatus.Neutral) addBotDefenders(who, gym);
  };
}

/** Sends a bot to a gym in a land that an online player can see. The bot fights there for a while, then the result changes the gym. */
function sendBotToGym(world: World): void {
  const watching = [...world.online.values()].flatMap(getAccessibleLands), free = getBots(world).filter((who) => !isVisiting(who));
  if (!isOpen(world) || !watching.length || !free.length) return;
  const who = world.pick(free), { GymID } = world.pick(GetGymCoordinatesTable().Get_mapID(world.pick(watching))!), gym = gymOf(world, GymID)!;
  const applyResult = planVisit(who, gym);
  if (!applyResult || hasPlayerVisitor(world, gym)) return;
  const isHeldByOwnCamp = gym.status === GymOccupiedStatus.Player && getHoldingCamp(world, gym) === getCampColour(who.player.Camp);
  const leave = startVisit(gym, who, isHeldByOwnCamp ? VisitKind.train : VisitKind.challenge);
  world.after(FIGHT_MS, () => {
    if (!leave()) return;
    // If a player has begun a fight in this gym, the bot changes nothing.
    if (hasPlayerVisitor(world, gym)) return sendGym(world, gym.id);
    const won = isHeldByOwnCamp || !gym.defenders.length ? world.random() < WIN_CHANCE : fight(createPlayerTeam(who, createPets(who, gym, gym.defenders.length)), createDefenceTeam(world, gym), world.randomBetween(0, MAX_SEED)).won;
    applyResult(won);
  });
}

export const startBots = (world: World): void => void world.every(VISIT_INTERVAL_MS, () => sendBotToGym(world));
