import type { Pet } from '@proto';
import { GetGymCoordinatesTable } from '@/config/index.ts';
import { colourOf, GymOccupiedStatus, gymRow, gymSetting, GymType } from '@/config/queries/modes/gyms.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { fight, SEEDS } from '../battle/fight.ts';
import { playerTeam } from '../battle/teams.ts';
import type { Character } from '../character/character.ts';
import { addPet, newPet, removePet } from '../character/pets.ts';
import { neighbours } from '../people/people.ts';
import { team } from '../character/team.ts';
import type { World } from '../world.ts';
import { challenged, defence, trained } from './fights.ts';
import { occupy } from './holding.ts';
import { isOpen, openLands } from './season.ts';
import { colourOfGym, type Gym, gymOf, isOut, isPlayedIn, nativeTeam, tell, visit, Visit } from './war.ts';

/** Share of each tier's gyms that bots (characters that nobody plays) hold when a season begins. */
const HELD: Record<number, number> = { [GymType.Normal]: 0.45, [GymType.Senior]: 0.3, [GymType.Elite]: 0.25, [GymType.Champion]: 0 };
const BEAT_MS = 6000;
const FIGHT_MS = 20_000;
/** Chance that a bot leaves a player's gym alone. */
const KIND = 0.95;
/** Fewest and most levels by which bots' pets are below the leader's. */
const BEHIND = [4, 24] as const;
const MOST_PETS = 3;
const LUCKY = 0.7;

/** Returns the list rotated to a random start. */
function turned<T>(world: World, list: readonly T[]): T[] {
  const first = world.between(0, list.length - 1);
  return [...list.slice(first), ...list.slice(0, first)];
}

/** Creates a bot's pets for a gym. They are of the species in the bot's team, at least as strong as there, and close to the leader's level. */
function train(who: Character, gym: Gym, count: number): Pet[] {
  const { world } = who, best = nativeTeam(world, gym.id).PetList[0]!.PetData!, kinds = [...new Map(team(who).map((pet) => [pet.ConfigId, pet])).values()];
  return turned(world, kinds).slice(0, count)
    .map(({ ConfigId, Level, Star, AwakeLevel }) => newPet(world, ConfigId, { Level: Math.max(Level, best.Level - world.between(...BEHIND)), Star: Math.max(Star, best.Star), AwakeLevel }));
}

/** Puts one or more new pets of a bot into the gym, as long as there is room. Returns false if no pet could stay. */
function moveIn(who: Character, gym: Gym): boolean {
  const before = gym.defenders.length;
  for (const pet of train(who, gym, MOST_PETS)) {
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
export function settle(world: World): void {
  const people = neighbours(world), ableFor = (tier: number) => people.slice(Math.floor((people.length * (tier - 1)) / 4));
  for (const { GymID, Type } of people.length ? GetGymCoordinatesTable().all() : []) {
    if (world.random() >= HELD[Type]!) continue;
    const gym = Object.assign(gymOf(world, GymID)!, { status: GymOccupiedStatus.Neutral });
    // `moveIn` does nothing for bots of another camp, or when the gym is full.
    for (const who of turned(world, ableFor(Type))) moveIn(who, gym);
  }
}

/** Returns what a bot does in the gym after its fight there, or null if the bot shouldn't go to this gym. */
function deedIn(who: Character, gym: Gym): ((won: boolean) => void) | null {
  const { world } = who, { second } = world, own = colourOfGym(world, gym) === colourOf(who.player.Camp), isPlayers = gym.holders.some(({ id }) => world.character(id)?.isPlayer);
  // Bots join gyms of other bots. In players' gyms they only train, so that the free slots stay for players.
  if (gym.status === GymOccupiedStatus.Player && own) return (won) => void ((!isPlayers && moveIn(who, gym)) || trained(gym, who, won));
  if (gym.status === GymOccupiedStatus.Player) {
    const spared = gym.taken + gymSetting('freshProtectedTime')! > second || (isPlayers && world.random() < KIND);
    return spared ? null : (won) => challenged(gym, who, won);
  }
  if (gymRow(gym.id)!.Type === GymType.Champion || gym.killed + gymSetting('priorityOccupyTime')! > second) return null;
  return (won) => {
    if (gym.status === GymOccupiedStatus.Npc) challenged(gym, who, won);
    if (gym.status === GymOccupiedStatus.Neutral) moveIn(who, gym);
  };
}

/** Sends a bot to a gym in a land that an online player can see. The bot fights there for a while, then the result changes the gym. */
function goOut(world: World): void {
  const watching = [...world.online.values()].flatMap(openLands), free = neighbours(world).filter((who) => !isOut(who));
  if (!isOpen(world) || !watching.length || !free.length) return;
  const who = world.pick(free), { GymID } = world.pick(GetGymCoordinatesTable().Get_mapID(world.pick(watching))!), gym = gymOf(world, GymID)!;
  const deed = deedIn(who, gym);
  if (!deed || isPlayedIn(world, gym)) return;
  const isOwn = gym.status === GymOccupiedStatus.Player && colourOfGym(world, gym) === colourOf(who.player.Camp);
  const leave = visit(gym, who, isOwn ? Visit.train : Visit.challenge);
  world.after(FIGHT_MS, () => {
    if (!leave()) return;
    // If a player has begun a fight in this gym, the bot changes nothing.
    if (isPlayedIn(world, gym)) return tell(world, gym.id);
    const won = isOwn || !gym.defenders.length ? world.random() < LUCKY : fight(playerTeam(who, train(who, gym, gym.defenders.length)), defence(world, gym), world.between(0, SEEDS)).won;
    deed(won);
  });
}

export const begin = (world: World): void => void world.every(BEAT_MS, () => goOut(world));
