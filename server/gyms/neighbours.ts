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

/** Share of each tier's gyms that neighbours hold when a season begins. */
const HELD: Record<number, number> = { [GymType.Normal]: 0.45, [GymType.Senior]: 0.3, [GymType.Elite]: 0.25, [GymType.Champion]: 0 };
const BEAT_MS = 6000;
const FIGHT_MS = 20_000;
/** They leave gyms of players alone most of the time. */
const KIND = 0.95;
/** How many levels their pets stay behind the leader's. */
const BEHIND = [4, 24] as const;
const MOST_PETS = 3;
const LUCKY = 0.7;

/** Once round a list, from a place that chance chooses. */
function turned<T>(world: World, list: readonly T[]): T[] {
  const first = world.between(0, list.length - 1);
  return [...list.slice(first), ...list.slice(0, first)];
}

/** For each gym they train pets of the kinds that they have, until these are a match for its leader's, and as strong as their own. */
function train(who: Character, gym: Gym, count: number): Pet[] {
  const { world } = who, best = nativeTeam(world, gym.id).PetList[0]!.PetData!, kinds = [...new Map(team(who).map((pet) => [pet.ConfigId, pet])).values()];
  return turned(world, kinds).slice(0, count)
    .map(({ ConfigId, Level, Star, AwakeLevel }) => newPet(world, ConfigId, { Level: Math.max(Level, best.Level - world.between(...BEHIND)), Star: Math.max(Star, best.Star), AwakeLevel }));
}

/** One pet after the other, as long as they like and there is room. False when none could stay. */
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

/** The neighbours' share of the world on the first day of a season: the camps are mixed, and the greater a gym, the stronger who holds it. */
export function settle(world: World): void {
  const people = neighbours(world), ableFor = (tier: number) => people.slice(Math.floor((people.length * (tier - 1)) / 4));
  for (const { GymID, Type } of people.length ? GetGymCoordinatesTable().all() : []) {
    if (world.random() >= HELD[Type]!) continue;
    const gym = Object.assign(gymOf(world, GymID)!, { status: GymOccupiedStatus.Neutral });
    // Who is of another camp, or finds no room, is turned away.
    for (const who of turned(world, ableFor(Type))) moveIn(who, gym);
  }
}

/** What a neighbour would do in a gym; nothing where he has no business. */
function deedIn(who: Character, gym: Gym): ((won: boolean) => void) | null {
  const { world } = who, { second } = world, own = colourOfGym(world, gym) === colourOf(who.player.Camp), isPlayers = gym.holders.some(({ id }) => world.character(id)?.isPlayer);
  // They join each other, and leave the places in a player's gym to him.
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

/** Somebody goes to a gym of a land that a player can see, fights there for a while, and leaves it changed. */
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
    // Nobody spoils a player's fight.
    if (isPlayedIn(world, gym)) return tell(world, gym.id);
    const won = isOwn || !gym.defenders.length ? world.random() < LUCKY : fight(playerTeam(who, train(who, gym, gym.defenders.length)), defence(world, gym), world.between(0, SEEDS)).won;
    deed(won);
  });
}

export const begin = (world: World): void => void world.every(BEAT_MS, () => goOut(world));
