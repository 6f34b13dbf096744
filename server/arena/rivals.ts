import { Pet } from '@proto';
import { PetPropertyIndex } from '@/config/index.ts';
import { getRefreshPrice } from '@/config/queries/modes/arena.ts';
import { lv2Star, getMaxPetLevel } from '@/config/queries/pets/pet-costs.ts';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { pay } from '../character/bag.ts';
import type { Character } from '../character/character.ts';
import { getBots } from '../people/people.ts';
import { getTeamPower, getMainTeam } from '../character/team.ts';
import { refreshStats, setStatRow } from '../character/pets.ts';
import type { World } from '../world.ts';

/** An opponent in a player's list: another player, or a bot (a character that nobody plays), whose pets are trained until they have `power` in total. */
export interface Rival {
  id: string;
  won: boolean;
  power: number;
  /** Number of pets in a team. */
  size: number;
  /** Points for beating this rival. */
  worth?: number;
}

/** What is saved for a player in a mode in which they pick opponents from a list. */
export interface RivalList {
  rivals: Rival[];
  /** Number of new lists that the player has requested today. */
  refreshes: number;
  /** Server time in seconds when the list is replaced automatically. */
  next: number;
}

/** Power of the weakest and the strongest bot in a list, relative to the player's. */
const MIN_POWER_RATIO = 0.65;
const MAX_POWER_RATIO = 1.25;
/** Number of bots from which the rivals are drawn: those closest to the player's level. */
const CANDIDATE_COUNT = 10;
/** `MAX_PLAYER_RIVALS`: most other players in a list. `MAX_PLAYER_POWER_RATIO`: factor by which their power may differ from the player's. */
const MAX_PLAYER_RIVALS = 2;
const MAX_PLAYER_POWER_RATIO = 1.6;

export const powerOf = (pets: readonly Pet[]): number => pets.reduce((sum, pet) => sum + getIPetFightPower(pet), 0);

/** Finds new rivals that match the player's `pets`, the weakest first. `defends` says which players have a team that can be attacked. */
export function findRivals(me: Character, count: number, defends: (who: Character) => boolean, pets = getMainTeam(me)): Rival[] {
  const { world } = me, power = Math.max(1, powerOf(pets)), size = Math.max(1, pets.length), own = getTeamPower(me);
  const players = world.players.filter((who) => who !== me && defends(who) && getTeamPower(who) < own * MAX_PLAYER_POWER_RATIO && getTeamPower(who) > own / MAX_PLAYER_POWER_RATIO);
  const near = [...getBots(world)].sort((a, b) => Math.abs(a.player.Level - me.player.Level) - Math.abs(b.player.Level - me.player.Level)).slice(0, Math.max(CANDIDATE_COUNT, count));
  // Sorted, so that the strongest bot becomes the strongest rival: the pets of a weak bot couldn't match an advanced player at any level.
  const guests = draw(world, players, MAX_PLAYER_RIVALS), others = draw(world, near, count - guests.length).sort((a, b) => getTeamPower(a) - getTeamPower(b));
  const share = (i: number) => MIN_POWER_RATIO + ((MAX_POWER_RATIO - MIN_POWER_RATIO) * i) / Math.max(1, others.length - 1);
  const rivals = [...guests.map((who) => ({ who, power: getTeamPower(who) })), ...others.map((who, i) => ({ who, power: Math.round(power * share(i)) }))]
    .map(({ who, power }): Rival => ({ id: who.id, won: false, power, size }));
  return rivals.sort((a, b) => a.power - b.power);
}
function draw<T>(world: World, list: readonly T[], count: number): T[] {
  const left = [...list];
  return Array.from({ length: Math.min(count, left.length) }, () => left.splice(world.randomBetween(0, left.length - 1), 1)[0]!);
}

/** Returns a copy of the pet at another level, without equipment and with the stars that this level requires. */
function copyAtLevel(pet: Pet, Level: number, Guid: string): Pet {
  const copy = Pet.create({ ...pet, Guid, Level, Star: Math.max(pet.Star, lv2Star(Level)), Propertys: [...pet.Propertys], EquipGuid: '', ShinyEquipGuid: '' });
  setStatRow(copy, PetPropertyIndex.equipment, () => 0);
  refreshStats(copy);
  return copy;
}

/** Cached power of bots' pets. Index: level. The search for the right level tries many of them. */
const powerCache = new WeakMap<Pet, number[]>();
function powerAt(pet: Pet, level: number): number {
  const known = powerCache.get(pet) ?? [];
  powerCache.set(pet, known);
  return (known[level] ??= getIPetFightPower(copyAtLevel(pet, level, pet.Guid)));
}

/** Cached teams of bots. They are needed whenever somebody looks at a list, and calculating them takes a while. */
const teamCache = new WeakMap<Rival, Pet[][]>();
/** Returns a bot's teams, which are always the same for the same rival. All pets have the same level. */
export function getBotTeams(who: Character, rival: Rival, teams = 1): Pet[][] {
  const cached = teamCache.get(rival) ?? createBotTeams(who, rival, teams);
  teamCache.set(rival, cached);
  return cached;
}
function createBotTeams(who: Character, { power, size }: Rival, teams: number): Pet[][] {
  const species = getMainTeam(who), places = Array.from({ length: size * teams }, (_, i) => species[i % species.length]!);
  let low = 1, high = getMaxPetLevel();
  while (low < high) {
    const middle = (low + high) >> 1;
    if (places.reduce((sum, pet) => sum + powerAt(pet, middle), 0) < power) low = middle + 1;
    else high = middle;
  }
  const all = places.map((pet, i) => copyAtLevel(pet, low, String(Number(pet.Guid) + 1e9 + i * 1e7)));
  return Array.from({ length: teams }, (_, t) => all.slice(t * size, (t + 1) * size));
}

/** Pays for a new list. The price depends on the number of lists requested today; the first ones may be free. Returns success or an error code: `none` when there are no more lists today. */
export function payRefresh(me: Character, own: Pick<RivalList, 'refreshes'>, prices: Parameters<typeof getRefreshPrice>[0], none: number = ErrorCode.Err_Max_Time): number {
  const price = getRefreshPrice(prices, own.refreshes);
  if (!price) return none;
  const paid = pay(me, price.num ? [[price.id, price.num]] : []);
  if (paid === ErrorCode.Sucess) own.refreshes++;
  return paid;
}

/** Renews the lists of online players when they are due. Players who have never opened theirs have no list yet. */
export function startAutoRefresh(world: World, listOf: (me: Character) => RivalList, refresh: (me: Character) => void): void {
  world.every(1000, () => {
    for (const me of world.online.values()) if (listOf(me).rivals.length && world.second >= listOf(me).next) refresh(me);
  });
}

const STAGGER_INTERVAL_MS = 10_000;
/** Calls `run` once per `ms` for each player, online or not. Every ten seconds some of them are due: handling all at once would delay responses. */
export function runStaggered(world: World, ms: number, run: (me: Character) => void): void {
  const turns = ms / STAGGER_INTERVAL_MS, turn = () => Math.floor(world.now / STAGGER_INTERVAL_MS);
  let last = turn();
  world.every(STAGGER_INTERVAL_MS, () => {
    const first = last + 1, due = turn() - last;
    last += due;
    // After a jump of the clock all players may be due, but `run` is still called only once for each.
    for (const me of world.players) if ((Number(me.id) + turns - (first % turns)) % turns < due) run(me);
  });
}
