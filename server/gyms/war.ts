import { GymInfo, type Init, S2C_NotifyPlayerUpdateGymInfo } from '@proto';
import { GetGymUpdateTable, GetMainMonstersTable } from '@/config/index.ts';
import { colourOf, GymOccupiedStatus, gymRow, gymSetting, statusAtFirst } from '@/config/queries/modes/gyms.ts';
import type { Character } from '../character/character.ts';
import { monsterTeam } from '../battle/monsters.ts';
import { simpleInfo } from '../people/people.ts';
import { petOf } from '../character/pets.ts';
import type { World } from '../world.ts';
import { openLands } from './season.ts';

/** A pet that defends a gym. */
export interface Defender {
  owner: string;
  pet: string;
  /** The pet's drive (its energy as a defender, in percent) at the time `since`. It falls over time, see `driveOf`. */
  drive: number;
  since: number;
}
export interface Holder {
  id: string;
  since: number;
  /** Server time in seconds of the last claim; 0 before the first. */
  claimed: number;
  /** Unclaimed income up to the time `counted`. */
  earned: number;
  counted: number;
  replaced: number;
}
export interface Gym {
  id: number;
  level: number;
  prestige: number;
  status: number;
  holders: Holder[];
  defenders: Defender[];
  /** Id of the character who last beat the gym, and the server time in seconds when this happened. */
  killer: string;
  killed: number;
  taken: number;
}

/** Gyms that have changed since the season began; all others are as their table rows say. */
const changed = (world: World) => world.part<Record<number, Gym>>('gyms', () => ({}));

export function gymOf(world: World, id: number): Gym | null {
  const row = gymRow(id);
  if (!row) return null;
  const status = statusAtFirst(row);
  return changed(world)[id] ?? { id, level: row.Level, prestige: row.Prestige, status, holders: [], defenders: [], killer: '', killed: 0, taken: 0 };
}
export const changedGyms = (world: World): Gym[] => Object.values(changed(world));
export const gymsOf = (who: Character): Gym[] => changedGyms(who.world).filter((gym) => holderOf(gym, who));
export const holderOf = (gym: Gym, who: Character): Holder | undefined => gym.holders.find(({ id }) => id === who.id);

export function forgetGyms(world: World): void {
  for (const id of Object.keys(changed(world))) delete changed(world)[Number(id)];
}

export const placesOf = (gym: Gym): number => GetGymUpdateTable().Get(gym.level)?.KivaronSets ?? 0;
/** The camp that holds the gym, 1 to 3. 0 if nobody does. */
export const colourOfGym = (world: World, gym: Gym): number => colourOf(world.character(gym.holders[0]?.id ?? '')?.player.Camp ?? 0);

export function driveOf(world: World, { drive, since }: Defender, now = world.second): number {
  const tired = Math.floor(Math.max(0, now - since) / gymSetting('kivaronDriveReduceTime')!) * gymSetting('kivaronDriveReduceValue')!;
  return Math.max(Math.min(drive, gymSetting('kivaronAutoDriveMin')!), drive - tired);
}

// --- characters who are fighting in a gym ---------------------------------------------------------------------------

export const Visit = { challenge: 0, train: 1 } as const;
interface Visitor {
  gym: number;
  who: Character;
  kind: number;
}
/** Visitors are removed after this time, in case their fight was abandoned. */
const VISIT_MS = 120_000;
const visitors = new WeakMap<World, Visitor[]>();
const visitorsOf = (world: World) => visitors.get(world) ?? [];
function goAway(world: World, one: Visitor): void {
  if (!visitorsOf(world).includes(one)) return;
  visitors.set(world, visitorsOf(world).filter((other) => other !== one));
  tell(world, one.gym);
}

/**
 * Shows a character as a visitor who fights in the gym. Call the returned function when the fight ends: it removes the visitor and returns
 * whether the gym still has the same status and hasn't been taken meanwhile.
 */
export function visit(gym: Gym, who: Character, kind: number): () => boolean {
  const { world } = who, { status, taken } = gym, one: Visitor = { gym: gym.id, who, kind };
  for (const other of visitorsOf(world)) if (other.who === who) goAway(world, other);
  visitors.set(world, [...visitorsOf(world), one]);
  announce(world, gym);
  world.after(VISIT_MS, () => goAway(world, one));
  return () => {
    visitors.set(world, visitorsOf(world).filter((other) => other !== one));
    // When a season ends, all gyms are replaced by new objects.
    const isSame = changed(world)[gym.id] === gym && gym.status === status && gym.taken === taken;
    if (!isSame) tell(world, gym.id);
    return isSame;
  };
}
export const isOut = (who: Character): boolean => visitorsOf(who.world).some((one) => one.who === who);
/** Whether a player, and not only a bot, is fighting in the gym. */
export const isPlayedIn = (world: World, gym: Gym): boolean => visitorsOf(world).some((one) => one.gym === gym.id && one.who.isPlayer);

// --- messages to players --------------------------------------------------------------------------------------------

export function gymInfo(world: World, gym: Gym): GymInfo {
  const here = visitorsOf(world).filter((one) => one.gym === gym.id);
  const seen = (kind: number) => here.filter((one) => one.kind === kind).map(({ who }) => simpleInfo(who));
  const pets = gym.status === GymOccupiedStatus.Npc ? natives(world, gym.id) : gym.defenders.flatMap((one): Init<GymInfo>['GymPetList'] & object => {
    const owner = world.character(one.owner), PetData = owner && petOf(owner, one.pet);
    return PetData ? [{ PetData, DriveValue: driveOf(world, one), PlayerId: one.owner }] : [];
  });
  return GymInfo.create({
    GymGuid: gym.id, Level: gym.level, CurPrestige: gym.prestige, OccupiedStatus: gym.status, GymType: gymRow(gym.id)!.Type,
    Camp: world.character(gym.holders[0]?.id ?? '')?.player.Camp ?? 0, GymPetList: pets, PetMaxCount: Math.max(placesOf(gym), pets.length),
    OccupiedPlayerList: gym.holders.flatMap(({ id }) => world.character(id) ?? []).map(simpleInfo),
    CurChallengePlayerList: seen(Visit.challenge), CurTrainPlayerList: seen(Visit.train),
    KillPlayerId: gym.killer, KillTime: gym.killed, OccupiedTime: gym.taken,
  });
}

const leaders = new WeakMap<World, Map<number, ReturnType<typeof monsterTeam>>>();
/** Returns the team of the gym's leader. It also defends the gym until somebody takes it. */
export function nativeTeam(world: World, id: number): ReturnType<typeof monsterTeam> {
  const { GymName, LeaderID, MonsterGroupID } = gymRow(id)!, known = leaders.get(world) ?? new Map();
  leaders.set(world, known);
  if (!known.has(id)) known.set(id, monsterTeam(world, String(LeaderID), GymName, GetMainMonstersTable().Get_monsterGroupID(MonsterGroupID) ?? []));
  return known.get(id)!;
}
const natives = (world: World, id: number) => nativeTeam(world, id).PetList.map(({ PetData }) => ({ PetData, DriveValue: 100 }));

/** Returns the gym's data for a player who hasn't beaten its leader yet. */
export function leaderInfo(world: World, gym: Gym): GymInfo {
  const row = gymRow(gym.id)!, info = gymInfo(world, { ...gym, status: GymOccupiedStatus.Npc, holders: [], defenders: [], level: row.Level, prestige: row.Prestige });
  return Object.assign(info, { KillPlayerId: '', KillTime: 0, PetMaxCount: info.GymPetList.length });
}

/** Saves a gym's new state and sends it to the players. */
export function announce(world: World, gym: Gym): void {
  changed(world)[gym.id] = gym;
  world.store.changed();
  tell(world, gym.id);
}
/** Sends a gym's state to all online players who can visit its land. */
export function tell(world: World, id: number): void {
  const land = gymRow(id)!.MapID, watching = [...world.online.values()].filter((who) => openLands(who).includes(land));
  if (!watching.length) return;
  const message = S2C_NotifyPlayerUpdateGymInfo.create({ GymInfo: gymInfo(world, gymOf(world, id)!) });
  for (const who of watching) who.push(message);
}
