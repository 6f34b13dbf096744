import { GymInfo, type Init, S2C_NotifyPlayerUpdateGymInfo } from '@proto';
import { GetGymUpdateTable, GetMainMonstersTable } from '@/config/index.ts';
import { getCampColour, GymOccupiedStatus, getGymRow, getGymSetting, getInitialStatus } from '@/config/queries/modes/gyms.ts';
import type { Character } from '../character/character.ts';
import { createMonsterTeam } from '../battle/monsters.ts';
import { simpleInfo } from '../people/people.ts';
import { petOf } from '../character/pets.ts';
import type { World } from '../world.ts';
import { getAccessibleLands } from './season.ts';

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
  /** Server time in seconds when the present holders took the gym. */
  taken: number;
}

/** Gyms that have changed since the season began; all others are as their table rows say. */
const getSavedGyms = (world: World) => world.getSaved<Record<number, Gym>>('gyms', () => ({}));

export function gymOf(world: World, id: number): Gym | null {
  const row = getGymRow(id);
  if (!row) return null;
  const status = getInitialStatus(row);
  return getSavedGyms(world)[id] ?? { id, level: row.Level, prestige: row.Prestige, status, holders: [], defenders: [], killer: '', killed: 0, taken: 0 };
}
export const getChangedGyms = (world: World): Gym[] => Object.values(getSavedGyms(world));
export const gymsOf = (who: Character): Gym[] => getChangedGyms(who.world).filter((gym) => holderOf(gym, who));
export const holderOf = (gym: Gym, who: Character): Holder | undefined => gym.holders.find(({ id }) => id === who.id);

export function clearGyms(world: World): void {
  for (const id of Object.keys(getSavedGyms(world))) delete getSavedGyms(world)[Number(id)];
}

export const getDefenderSlotCount = (gym: Gym): number => GetGymUpdateTable().Get(gym.level)?.KivaronSets ?? 0;
/** The camp that holds the gym, 1 to 3. 0 if nobody does. */
export const getHoldingCamp = (world: World, gym: Gym): number => getCampColour(world.character(gym.holders[0]?.id ?? '')?.player.Camp ?? 0);

export function driveOf(world: World, { drive, since }: Defender, now = world.second): number {
  const lostDrive = Math.floor(Math.max(0, now - since) / getGymSetting('kivaronDriveReduceTime')!) * getGymSetting('kivaronDriveReduceValue')!;
  return Math.max(Math.min(drive, getGymSetting('kivaronAutoDriveMin')!), drive - lostDrive);
}

// --- characters who are fighting in a gym ---------------------------------------------------------------------------

export const VisitKind = { challenge: 0, train: 1 } as const;
interface Visitor {
  gym: number;
  who: Character;
  kind: number;
}
/** Visitors are removed after this time, in case their fight was abandoned. */
const MAX_VISIT_MS = 120_000;
const visitors = new WeakMap<World, Visitor[]>();
const visitorsOf = (world: World) => visitors.get(world) ?? [];
function removeVisitor(world: World, one: Visitor): void {
  if (!visitorsOf(world).includes(one)) return;
  visitors.set(world, visitorsOf(world).filter((other) => other !== one));
  sendGym(world, one.gym);
}

/**
 * Shows a character as a visitor who fights in the gym. Call the returned function when the fight ends: it removes the visitor and returns
 * whether the gym still has the same status and hasn't been taken meanwhile.
 */
export function startVisit(gym: Gym, who: Character, kind: number): () => boolean {
  const { world } = who, { status, taken } = gym, one: Visitor = { gym: gym.id, who, kind };
  for (const other of visitorsOf(world)) if (other.who === who) removeVisitor(world, other);
  visitors.set(world, [...visitorsOf(world), one]);
  saveAndSendGym(world, gym);
  world.after(MAX_VISIT_MS, () => removeVisitor(world, one));
  return () => {
    visitors.set(world, visitorsOf(world).filter((other) => other !== one));
    // When a season ends, all gyms are replaced by new objects.
    const isSame = getSavedGyms(world)[gym.id] === gym && gym.status === status && gym.taken === taken;
    if (!isSame) sendGym(world, gym.id);
    return isSame;
  };
}
export const isVisiting = (who: Character): boolean => visitorsOf(who.world).some((one) => one.who === who);
/** Whether a player, and not only a bot, is fighting in the gym. */
export const hasPlayerVisitor = (world: World, gym: Gym): boolean => visitorsOf(world).some((one) => one.gym === gym.id && one.who.isPlayer);

// --- messages to players --------------------------------------------------------------------------------------------

export function gymInfo(world: World, gym: Gym): GymInfo {
  const here = visitorsOf(world).filter((one) => one.gym === gym.id);
  const seen = (kind: number) => here.filter((one) => one.kind === kind).map(({ who }) => simpleInfo(who));
  const pets = gym.status === GymOccupiedStatus.Npc ? getLeaderPets(world, gym.id) : gym.defenders.flatMap((one): Init<GymInfo>['GymPetList'] & object => {
    const owner = world.character(one.owner), PetData = owner && petOf(owner, one.pet);
    return PetData ? [{ PetData, DriveValue: driveOf(world, one), PlayerId: one.owner }] : [];
  });
  return GymInfo.create({
    GymGuid: gym.id, Level: gym.level, CurPrestige: gym.prestige, OccupiedStatus: gym.status, GymType: getGymRow(gym.id)!.Type,
    Camp: world.character(gym.holders[0]?.id ?? '')?.player.Camp ?? 0, GymPetList: pets, PetMaxCount: Math.max(getDefenderSlotCount(gym), pets.length),
    OccupiedPlayerList: gym.holders.flatMap(({ id }) => world.character(id) ?? []).map(simpleInfo),
    CurChallengePlayerList: seen(VisitKind.challenge), CurTrainPlayerList: seen(VisitKind.train),
    KillPlayerId: gym.killer, KillTime: gym.killed, OccupiedTime: gym.taken,
  });
}

const leaderTeams = new WeakMap<World, Map<number, ReturnType<typeof createMonsterTeam>>>();
/** Returns the team of the gym's leader. It also defends the gym until a challenge succeeds for the first time. */
export function getLeaderTeam(world: World, id: number): ReturnType<typeof createMonsterTeam> {
  const { GymName, LeaderID, MonsterGroupID } = getGymRow(id)!, known = leaderTeams.get(world) ?? new Map();
  leaderTeams.set(world, known);
  if (!known.has(id)) known.set(id, createMonsterTeam(world, String(LeaderID), GymName, GetMainMonstersTable().Get_monsterGroupID(MonsterGroupID) ?? []));
  return known.get(id)!;
}
const getLeaderPets = (world: World, id: number) => getLeaderTeam(world, id).PetList.map(({ PetData }) => ({ PetData, DriveValue: 100 }));

/** Returns the gym's data for a player who hasn't beaten its leader yet. */
export function getUnbeatenGymInfo(world: World, gym: Gym): GymInfo {
  const row = getGymRow(gym.id)!, info = gymInfo(world, { ...gym, status: GymOccupiedStatus.Npc, holders: [], defenders: [], level: row.Level, prestige: row.Prestige });
  return Object.assign(info, { KillPlayerId: '', KillTime: 0, PetMaxCount: info.GymPetList.length });
}

/** Saves a gym's new state and sends it to the players. */
export function saveAndSendGym(world: World, gym: Gym): void {
  getSavedGyms(world)[gym.id] = gym;
  world.store.scheduleSave();
  sendGym(world, gym.id);
}
/** Sends a gym's state to all online players who can visit its land. */
export function sendGym(world: World, id: number): void {
  const land = getGymRow(id)!.MapID, watching = [...world.online.values()].filter((who) => getAccessibleLands(who).includes(land));
  if (!watching.length) return;
  const message = S2C_NotifyPlayerUpdateGymInfo.create({ GymInfo: gymInfo(world, gymOf(world, id)!) });
  for (const who of watching) who.push(message);
}
