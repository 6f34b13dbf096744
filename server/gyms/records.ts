import { GymRecord, S2C_NewGymRecord } from '@proto';
import { getCampColour, getGymRow } from '@/config/queries/modes/gyms.ts';
import type { Character } from '../character/character.ts';
import { simpleInfo } from '../people/people.ts';
import type { World } from '../world.ts';
import { getAccessibleLands } from './season.ts';
import { getHoldingCamp, type Gym } from './gym-state.ts';

export const RecordType = { took: 1, challenged: 2, trained: 3, lost: 4 } as const;

interface SavedRecord {
  type: number;
  gym: number;
  who: string;
  at: number;
  /** Camp and ids of those who held the gym at that time. */
  camp: number;
  players: string[];
}
const MAX_RECORDS = 200;
/** Most records in one response. */
const MAX_RECORDS_SENT = 50;
const getSavedRecords = (world: World) => world.getSaved('gymRecords', () => ({ list: [] as SavedRecord[] }));

/** Records what somebody has done in a gym, and notifies its holders. */
export function addRecord(who: Character, gym: Gym, type: number): void {
  const { world } = who, kept = getSavedRecords(world), players = gym.holders.map(({ id }) => id);
  kept.list = [...kept.list, { type, gym: gym.id, who: who.id, at: world.second, camp: getHoldingCamp(world, gym), players }].slice(-MAX_RECORDS);
  for (const id of players) if (id !== who.id) world.character(id)?.push(S2C_NewGymRecord.create());
}

/** Returns records of the player's own gyms or of their camp's, the newest first. Those of the camp are only from lands that the player can visit. */
export function recordsOf(me: Character, ofCamp: boolean): GymRecord[] {
  const lands = getAccessibleLands(me), isOfOwnCamp = ({ camp, gym }: SavedRecord) => camp === getCampColour(me.player.Camp) && lands.includes(getGymRow(gym)!.MapID);
  const mine = getSavedRecords(me.world).list.filter((note) => (ofCamp ? isOfOwnCamp(note) : note.players.includes(me.id)));
  return mine.slice(-MAX_RECORDS_SENT).reverse().flatMap(({ type, gym, who, at }) => {
    const player = me.world.character(who);
    return player ? GymRecord.create({ RecordType: type, GymGuid: gym, PlayerInfo: simpleInfo(player), RecordTime: at }) : [];
  });
}
export const clearRecords = (world: World): void => void (getSavedRecords(world).list = []);
