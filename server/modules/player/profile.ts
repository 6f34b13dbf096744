/*
 * Handles changes of name, frame and portrait, and the redeeming of gift codes. Portraits are
 * owned as items: `givePortraits` adds the missing ones on load and after requests, so the change
 * of portrait only has to look into the bag. Every handler makes its checks before it changes the
 * player's data.
 */
import { getRenameCost } from '@/config/queries/costs.ts';
import { GetAvatarTable, GetSkinTable } from '@/config/index.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { amount, give, pay, type Stack, toStacks } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { GIFT_CODES } from '../../gift-codes.ts';
import type { Handlers } from '../../module.ts';
import { validateName } from '../../people/names.ts';

const FRAME_TYPE = 1;
/** Value of the column `Type` for portraits of people. All other portraits show pets. */
const PERSON_PORTRAIT_TYPE = 1;
const GiftCodeError = { unknown: 1902, used: 1903 };
const getRedeemedCodes = (me: Character) => me.getSaved('codes', () => ({ used: [] as string[] }));

/** Gives the player all portraits of people, and those of each species that they own. Portraits stay when the pet is gone. */
function givePortraits(me: Character): void {
  // As a set, two pets of one species ask for its portraits only once.
  const species = new Set(me.state.pets.map((pet) => pet.ConfigId)), owned = new Set(me.state.items.map((item) => item.Id));
  const due = [...GetAvatarTable().all().filter((row) => row.Type === PERSON_PORTRAIT_TYPE), ...[...species].flatMap((id) => GetAvatarTable().Get_kivaronid(id) ?? [])].map((row) => row.Avatarid);
  // Rows without a portrait id are dropped, as are portraits already owned. So a further run finds
  // nothing to give.
  const missing = due.filter((id) => id && !owned.has(id));
  if (missing.length) give(me, missing.map((id): Stack => [id, 1]));
}
export const load = givePortraits;
export const afterRequest = givePortraits;

export const handlers: Handlers = {
  C2S_ChangePlayerName(me, { PlayerName }) {
    const name = validateName(me.world, PlayerName), cost = getRenameCost();
    // A number is an error code, a string the accepted name. This comes before the payment, so a
    // refused name costs nothing.
    if (typeof name === 'number') return name;
    const paid = cost ? pay(me, toStacks([cost])) : ErrorCode.Err_Config;
    if (paid !== ErrorCode.Sucess) return paid;
    me.player.Name = name;
  },
  C2S_ChangeExteriorBox(me, { ItemType, ItemId: frame }) {
    const row = ItemType === FRAME_TYPE && GetSkinTable().Get_type(FRAME_TYPE)?.find((one) => one.Itemid === frame);
    // A frame without an `OpenType` is open to everyone; any other must be in the bag.
    if (!row || (row.OpenType && !amount(me, frame))) return ErrorCode.Err_Param;
    me.player.HeadBorderId = frame;
  },
  C2S_ChangePlayerIcon(me, { Icon }) {
    const portrait = GetAvatarTable().Get_avatarid(Number(Icon))?.[0];
    if (!portrait || !amount(me, portrait.Avatarid)) return ErrorCode.Err_Param;
    me.player.Icon = String(portrait.Avatarid);
  },
  C2S_GiftGet(me, { GiftCode: text }) {
    // Codes are compared and stored in this form, so " abc " and "ABC" count as the same one.
    const word = text.trim().toUpperCase(), { used } = getRedeemedCodes(me);
    if (!Object.hasOwn(GIFT_CODES, word)) return GiftCodeError.unknown;
    if (used.includes(word)) return GiftCodeError.used;
    used.push(word);
    return { ItemList: give(me, GIFT_CODES[word]!) };
  },
};
