/*
 * Sends a player's record, pets, items and variables, and handles small changes to them. `load`
 * makes its two updates before it builds the first message, so that what is sent already includes
 * them. The handlers look up what the request names first, and change nothing when it isn't found.
 */
import { S2C_ItemList, S2C_PetList, S2C_VariableList } from '@proto';
import { ErrorCode } from '@/net/error-code.ts';
import { getBagItems, itemOf, updateBagSizes, pay } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { petOf, pushPet } from '../../character/pets.ts';
import { replaceMissingLevels } from '../../character/progress.ts';
import { pushPlayerRecord, teamEntry } from '../../character/record.ts';
import { readTeam } from '../../character/team.ts';

/** Runs early, because everything else that is sent refers to the player record. */
export const callOrder = -10;

export function load(me: Character): void {
  const { state } = me;
  replaceMissingLevels(me);
  updateBagSizes(me);
  pushPlayerRecord(me);
  me.push(S2C_PetList.create({ PetList: state.pets }));
  me.push(S2C_ItemList.create({ BagItemList: getBagItems(me) }));
  me.push(
    S2C_VariableList.create({
      VariableList: pairsOf(state.numbers),
      VariablesList: Object.entries(state.lists).map(([key, value]) => ({ Key: Number(key), Value: value })),
      VariableMap: Object.entries(state.pairs).map(([key, value]) => ({ Key: Number(key), Value: pairsOf(value) })),
    }),
  );
}

/**
 * `Object.entries` turns numeric keys into strings, so they are converted back: { 5: 3 } becomes
 * [{ Key: 5, Value: 3 }].
 */
const pairsOf = (record: Record<number, number>) => Object.entries(record).map(([key, value]) => ({ Key: Number(key), Value: value }));

export const handlers: Handlers = {
  C2S_ItemNewClear(me, { Guid }) {
    const item = itemOf(me, Guid);
    // An unknown item is no error here: the answer repeats the `Guid` either way.
    if (item) item.IsNew = 0;
    return { Guid };
  },
  C2S_DeleteItem(me, { Id, Count }) {
    // Zero and negative counts fail this comparison, so `pay` gets only positive ones.
    return Count > 0 ? pay(me, [[Id, Count]]) : ErrorCode.Err_Param;
  },
  C2S_ChangePetLock(me, { Guid, Lock }) {
    const pet = petOf(me, Guid);
    if (!pet) return ErrorCode.Err_Param;
    pet.Lock = Lock ? 1 : 0;
    pushPet(me, pet);
    return { Lock: pet.Lock };
  },
  C2S_SetMainBattleTeam(me, { BattleTeam }) {
    const team = readTeam(me, BattleTeam);
    if (!team) return ErrorCode.Err_Param;
    me.player.BattlePetList = team.map(teamEntry);
  },
};

