import { getRenameCost } from '@/config/queries/costs.ts';
import { GetAvatarTable, GetSkinTable } from '@/config/index.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { amount, give, pay, type Stack, stacks } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { GIFT_CODES } from '../../gift-codes.ts';
import type { Handlers } from '../../module.ts';
import { nameFrom } from '../../people/names.ts';

const FRAME = 1;
/** Type of the portraits that show people. All other portraits show pets. */
const PERSON = 1;
const GiftCode = { unknown: 1902, used: 1903 };
const redeemed = (me: Character) => me.part('codes', () => ({ used: [] as string[] }));

/** Gives the player all portraits of people, and those of each species that they own. Portraits stay when the pet is gone. */
function givePortraits(me: Character): void {
  const species = new Set(me.state.pets.map((pet) => pet.ConfigId)), held = new Set(me.state.items.map((item) => item.Id));
  const due = [...GetAvatarTable().all().filter((row) => row.Type === PERSON), ...[...species].flatMap((id) => GetAvatarTable().Get_kivaronid(id) ?? [])].map((row) => row.Avatarid);
  const missing = due.filter((id) => id && !held.has(id));
  if (missing.length) give(me, missing.map((id): Stack => [id, 1]));
}
export const load = givePortraits;
export const after = givePortraits;

export const handlers: Handlers = {
  C2S_ChangePlayerName(me, { PlayerName }) {
    const name = nameFrom(me.world, PlayerName), cost = getRenameCost();
    if (typeof name === 'number') return name;
    const paid = cost ? pay(me, stacks([cost])) : ErrorCode.Err_Config;
    if (paid !== ErrorCode.Sucess) return paid;
    me.player.Name = name;
  },
  C2S_ChangeExteriorBox(me, { ItemType, ItemId: frame }) {
    const row = ItemType === FRAME && GetSkinTable().Get_type(FRAME)?.find((one) => one.Itemid === frame);
    if (!row || (row.OpenType && !amount(me, frame))) return ErrorCode.Err_Param;
    me.player.HeadBorderId = frame;
  },
  C2S_ChangePlayerIcon(me, { Icon }) {
    const portrait = GetAvatarTable().Get_avatarid(Number(Icon))?.[0];
    if (!portrait || !amount(me, portrait.Avatarid)) return ErrorCode.Err_Param;
    me.player.Icon = String(portrait.Avatarid);
  },
  C2S_GiftGet(me, { GiftCode: text }) {
    const word = text.trim().toUpperCase(), { used } = redeemed(me);
    if (!Object.hasOwn(GIFT_CODES, word)) return GiftCode.unknown;
    if (used.includes(word)) return GiftCode.used;
    used.push(word);
    return { ItemList: give(me, GIFT_CODES[word]!) };
  },
};
