import { GymRecord, S2C_NewGymRecord } from '@proto';
import { colourOf, gymRow } from '@/config/queries/modes/gyms.ts';
import type { Character } from '../character/character.ts';
import { simpleInfo } from '../people/people.ts';
import type { World } from '../world.ts';
import { openLands } from './season.ts';
import { colourOfGym, type Gym } from './war.ts';

export const RecordType = { took: 1, challenged: 2, trained: 3, lost: 4 } as const;

interface Note {
  type: number;
  gym: number;
  who: string;
  at: number;
  /** Camp and ids of those who held the gym at that time. */
  camp: number;
  players: string[];
}
const MOST = 200;
/** Most records in one response. */
const SHOWN = 50;
const notes = (world: World) => world.part('gymRecords', () => ({ list: [] as Note[] }));

/** Records what somebody has done in a gym, and notifies its holders. */
export function tellRecord(who: Character, gym: Gym, type: number): void {
  const { world } = who, kept = notes(world), players = gym.holders.map(({ id }) => id);
  kept.list = [...kept.list, { type, gym: gym.id, who: who.id, at: world.second, camp: colourOfGym(world, gym), players }].slice(-MOST);
  for (const id of players) if (id !== who.id) world.character(id)?.push(S2C_NewGymRecord.create());
}

/** Returns records of the player's own gyms or of their camp's, the newest first. Those of the camp are only from lands that the player can visit. */
export function recordsOf(me: Character, ofCamp: boolean): GymRecord[] {
  const lands = openLands(me), isCamps = ({ camp, gym }: Note) => camp === colourOf(me.player.Camp) && lands.includes(gymRow(gym)!.MapID);
  const mine = notes(me.world).list.filter((note) => (ofCamp ? isCamps(note) : note.players.includes(me.id)));
  return mine.slice(-SHOWN).reverse().flatMap(({ type, gym, who, at }) => {
    const player = me.world.character(who);
    return player ? GymRecord.create({ RecordType: type, GymGuid: gym, PlayerInfo: simpleInfo(player), RecordTime: at }) : [];
  });
}
export const forgetRecords = (world: World): void => void (notes(world).list = []);
