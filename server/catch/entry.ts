import { GetCatchAuxiliarySkillTable } from '@/config/index.ts';
import type { Character } from '../character/character.ts';
import type { Room } from './room.ts';
import type { Seat } from './seat.ts';

/** When the player last used each skill. Saved with the character, because cooldowns continue in other rooms. Key: skill. */
export const getSkillUseTimes = (me: Character) => me.getSaved('catchSkills', (): Record<number, number> => ({}));

/** Returns what a player's client needs to enter the room. Skills that were never used are ready. */
export function getEntryData(room: Room, seat: Seat) {
  const times = getSkillUseTimes(seat.who);
  return { ...room.state, SkillUseTimeList: GetCatchAuxiliarySkillTable().all().map(({ AuxSkillID: SkillId }) => ({ SkillId, LastUseTime: times[SkillId] ?? 0 })) };
}
