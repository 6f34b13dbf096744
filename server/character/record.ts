/*
 * Sends the client its player record, with the team list first rebuilt from the pets the character
 * still has.
 */
import { Pet, S2C_Player } from '@proto';
import { getCurrencies } from './bag.ts';
import type { Character } from './character.ts';
import { petOf } from './pets.ts';

/** Returns the fields of a team's pet that the player record contains. */
export const teamEntry = ({ Guid, ConfigId, Shiny, Level, AwakeLevel }: Pet) => Pet.create({ Guid, ConfigId, Shiny, Level, AwakeLevel });

export function pushPlayerRecord(me: Character): void {
  const { player } = me;
  player.BattlePetList = player.BattlePetList.flatMap((p) => petOf(me, p.Guid) ?? []).map(teamEntry);
  // The seconds since `me.since` are added only to the sent copy, so a second push doesn't count
  // them twice.
  me.push(S2C_Player.create({ Player: { ...player, OnlineTime: player.OnlineTime + me.world.second - me.since, CommItem: getCurrencies(me) } }));
}
