import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { BattleBaseRecord, type BattleInitTeam, BattleRecordSimpleData, type Init, S2C_GetBattleRecordData, S2C_NotifyAddBattleRecord } from '@proto';
import type { Outcome } from './fight.ts';
import type { Character } from '../character/character.ts';
import { attempt, type World } from '../world.ts';

/** Most battles of each kind in a player's history. The client keeps the same number. */
const MAX_HISTORY_LENGTH = 20;
/** Most saved fights of the whole world. Each has its own file: they are too large for `world.json`, which is written after every change. */
const MAX_SAVED_FIGHTS = 500;

const getSavedFights = (world: World) => world.getSaved('replays', () => ({ ids: [] as string[] }));
const fileOf = (world: World, id: string) => join(world.options.folder, 'replays', id);

/** Saves a fight for replays and returns its id. The attacker's team comes first. */
export function saveFight(world: World, TeamList: BattleInitTeam[], { rounds: RecordList }: Outcome): string {
  const { ids } = getSavedFights(world), id = world.newId(), text = S2C_GetBattleRecordData.encode(S2C_GetBattleRecordData.create({ TeamList, RecordList }));
  ids.push(id);
  // If the disk is full, only the replay is lost. The fight still counts.
  attempt('saving a replay', () => {
    mkdirSync(join(world.options.folder, 'replays'), { recursive: true });
    writeFileSync(fileOf(world, id), text);
  });
  for (const old of ids.splice(0, ids.length - MAX_SAVED_FIGHTS)) rmSync(fileOf(world, old), { force: true });
  return id;
}

/** Returns a saved fight, or null if it doesn't exist or has been deleted. */
export function readFight(world: World, id: string): S2C_GetBattleRecordData | null {
  if (!getSavedFights(world).ids.includes(id)) return null;
  return attempt('reading a replay', () => S2C_GetBattleRecordData.decode(readFileSync(fileOf(world, id)))) ?? null;
}

/** Returns a fight's summary with its teams and the winner, or nothing if the fight has been deleted. */
export function getFightSummary(world: World, id: string): BattleBaseRecord[] {
  const fight = readFight(world, id);
  return fight ? [BattleBaseRecord.create({ RecordId: id, WinId: fight.RecordList.at(-1)?.WinnerPlayerId, TeamList: fight.TeamList })] : [];
}

const getHistories = (me: Character) => me.getSaved('history', (): Record<number, BattleRecordSimpleData[]> => ({}));

/** The player's battles of a kind, the oldest first. */
export const getHistory = (me: Character, type: number): readonly BattleRecordSimpleData[] => getHistories(me)[type] ?? [];

/** Adds a battle to the player's history and notifies the client. `RecordId`: ids of its saved fights; `IsWin`: whether the attacker has won. */
export function addToHistory(me: Character, type: number, battle: Init<BattleRecordSimpleData>): void {
  const Record = BattleRecordSimpleData.create({ BattleEndTime: me.world.second, ...battle });
  getHistories(me)[type] = [...getHistory(me, type), Record].slice(-MAX_HISTORY_LENGTH);
  me.push(S2C_NotifyAddBattleRecord.create({ BattleType: type, Record }));
}
