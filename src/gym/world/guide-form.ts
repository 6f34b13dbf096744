import { GymInfo } from '@proto';
import { GetGymUpdateTable, type GymCoordinatesConfig } from '@/config/index.ts';
import { GymOccupiedStatus } from '@/config/queries/modes/gyms.ts';
import { data } from '@/data/index.ts';
import { NetHelper } from '@/net/net-helper.ts';
import { gymOfRow, showGymWindow } from './show-gym.ts';

/** What a guide step explains at a gym. */
export const GymGuideKind = { None: -1, Attack: 0, Occupy: 1, OwnCamp: 2, EnemyCamp: 3 } as const;

const GUIDE_DRIVE = 120;
/** How guides show a gym that a camp holds: its level, and how many of the player's pets stand in for missing defenders. */
const HELD: Partial<Record<number, { Level: number; CurPrestige: number; pets: number }>> = {
  [GymGuideKind.OwnCamp]: { Level: 3, CurPrestige: 2000, pets: 3 },
  [GymGuideKind.EnemyCamp]: { Level: 6, CurPrestige: 5000, pets: 6 },
};

/** Opens a gym's window with the state that the guide needs, whatever the real state is. */
export function openWithGuide(kind: number, gym: GymInfo | null, row: GymCoordinatesConfig): void {
  const form = GymInfo.create(gym ?? gymOfRow(row)), held = HELD[kind];
  if (kind === GymGuideKind.Attack) return showGymWindow(Object.assign(form, { OccupiedStatus: GymOccupiedStatus.Npc }), row);
  if (kind === GymGuideKind.Occupy) return showGymWindow(Object.assign(form, { OccupiedStatus: GymOccupiedStatus.Neutral }), row);
  if (!held) {
    console.error(`道馆的isGuide=${kind}`);
    return showGymWindow(gym, row);
  }
  const { Level, CurPrestige, pets } = held, { playerData, bagData, friendData: { friends } } = data(), { Player } = playerData.info;
  const me = NetHelper.IPlayerToSimplePlayerInfo(Player!), friend = (i: number) => (friends[i] ? NetHelper.IFriendBaseInfoToSimplePlayerInfo(friends[i]) : me);
  const own = bagData.petsData.slice(0, pets).map(({ info }) => ({ PetData: info, DriveValue: GUIDE_DRIVE, PlayerId: playerData.id }));
  const or = <T>(list: T[], made: T[]) => (list.length ? list : made);
  const people = {
    PetMaxCount: GetGymUpdateTable().Get(Level)?.KivaronSets ?? pets,
    GymPetList: or(form.GymPetList, own), OccupiedPlayerList: or(form.OccupiedPlayerList, [kind === GymGuideKind.EnemyCamp ? friend(0) : me]),
    CurChallengePlayerList: or(form.CurChallengePlayerList, [friend(0)]), CurTrainPlayerList: or(form.CurTrainPlayerList, [friend(1)]),
  };
  showGymWindow(GymInfo.create({ ...form, ...people, Level, CurPrestige, OccupiedStatus: GymOccupiedStatus.Player }), row, kind);
}
