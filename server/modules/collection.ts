/*
 * Remembers the species a player has held and builds the pet index from them. `load` merges the
 * current pets into the saved list, so a species stays known after its pet is gone.
 */
import { type ItemCollectInfo, S2C_ItemCollectInfo } from '@proto';
import { GetKivadexTable } from '@/config/index.ts';
import type { Character } from '../character.ts';

const PETS = 1;

interface Known {
  /** Species that the player has held at any time. */
  species: number[];
  seen: number[];
}
const known = (me: Character) => me.part('collection', (): Known => ({ species: [], seen: [] }));

/** Share of all species that the player has ever held. */
export function dexPart(me: Character): number {
  const all = GetKivadexTable().all().filter((row) => row.Category === PETS).map((row) => row.Item_id);
  // Pets gained since the last `load` aren't in the saved list yet, so they are added here without
  // saving.
  const held = new Set([...known(me).species, ...me.state.pets.map((pet) => pet.ConfigId)]);
  // Holding 3 of 12 species gives 0.25; an empty table gives 0 instead of dividing by zero.
  return all.length ? all.filter((id) => held.has(id)).length / all.length : 0;
}

/** The pet index, one record for each generation. */
export function load(me: Character): void {
  const my = known(me);
  my.species = [...new Set([...my.species, ...me.state.pets.map((pet) => pet.ConfigId)])];
  const records = new Map<number, ItemCollectInfo>();
  for (const { Category, Sub_type, Item_id } of GetKivadexTable().all()) {
    if (Category !== PETS) continue;
    const record = records.get(Sub_type) ?? { CategoryType: PETS, SubType: Sub_type, CollectItemList: [], CollectRewardGet: [] };
    records.set(Sub_type, record);
    // Species missing from `seen` are marked as new.
    if (my.species.includes(Item_id)) record.CollectItemList.push({ ItemId: Item_id, IsNew: my.seen.includes(Item_id) ? 0 : 1, IsGet: 0 });
  }
  me.push(S2C_ItemCollectInfo.create({ CollectList: [...records.values()] }));
}
