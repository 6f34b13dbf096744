/*
 * Builds a staged `GymInfo` for a guide step and hands it to `showGymWindow`. Attack and occupy
 * steps change just the occupation status. The two steps with a held gym also set level and
 * prestige, and fill empty lists with the player's own pets, the player and friends.
 */
import { GymInfo } from '@proto';
import { GetGymUpdateTable, type GymCoordinatesConfig } from '@/config/index.ts';
import { GymOccupiedStatus } from '@/config/queries/modes/gyms.ts';
import { data } from '@/data/index.ts';
import { NetHelper } from '@/net/net-helper.ts';
import { createDefaultGym, GymGuideKind, showGymWindow } from './show-gym.ts';

const GUIDE_DRIVE = 120;
/** How guides show a gym that a camp holds: its level, and how many of the player's pets stand in for missing defenders. */
const HELD_GYM_STATES: Partial<Record<number, { Level: number; CurPrestige: number; pets: number }>> = {
  [GymGuideKind.OwnCamp]: { Level: 3, CurPrestige: 2000, pets: 3 },
  [GymGuideKind.EnemyCamp]: { Level: 6, CurPrestige: 5000, pets: 6 },
};

/** Opens a gym's window with the state that the guide needs, whatever the real state is. */
export function openWithGuide(kind: number, gym: GymInfo | null, row: GymCoordinatesConfig): void {
  const shownGym = GymInfo.create(gym ?? createDefaultGym(row)), held = HELD_GYM_STATES[kind];
  if (kind === GymGuideKind.Attack) return showGymWindow(Object.assign(shownGym, { OccupiedStatus: GymOccupiedStatus.Npc }), row);
  if (kind === GymGuideKind.Occupy) return showGymWindow(Object.assign(shownGym, { OccupiedStatus: GymOccupiedStatus.Neutral }), row);
  // A kind without a staged state is logged, and the window gets the gym as it was passed in,
  // which may be null.
  if (!held) {
    console.error(`道馆的isGuide=${kind}`);
    return showGymWindow(gym, row);
  }
  const { Level, CurPrestige, pets } = held, { playerData, bagData, friendData: { friends } } = data(), { Player } = playerData.info;
  // Falls back to the player when the friend list is too short, so the staged lists still get an
  // entry.
  const me = NetHelper.IPlayerToSimplePlayerInfo(Player!), friend = (i: number) => (friends[i] ? NetHelper.IFriendBaseInfoToSimplePlayerInfo(friends[i]) : me);
  const own = bagData.petsData.slice(0, pets).map(({ info }) => ({ PetData: info, DriveValue: GUIDE_DRIVE, PlayerId: playerData.id }));
  // Fills in just for an empty list: a gym with one real defender keeps that one and isn't topped
  // up to `pets`.
  const orDefault = <T>(list: T[], made: T[]) => (list.length ? list : made);
  const people = {
    PetMaxCount: GetGymUpdateTable().Get(Level)?.KivaronSets ?? pets,
    GymPetList: orDefault(shownGym.GymPetList, own), OccupiedPlayerList: orDefault(shownGym.OccupiedPlayerList, [kind === GymGuideKind.EnemyCamp ? friend(0) : me]),
    CurChallengePlayerList: orDefault(shownGym.CurChallengePlayerList, [friend(0)]), CurTrainPlayerList: orDefault(shownGym.CurTrainPlayerList, [friend(1)]),
  };
  // The order of the spreads matters: the staged values come last and override those of
  // `shownGym`.
  showGymWindow(GymInfo.create({ ...shownGym, ...people, Level, CurPrestige, OccupiedStatus: GymOccupiedStatus.Player }), row, kind);
}
