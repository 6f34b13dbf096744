import { GetSkinTable } from '@/config/index.ts';
import { getRoleMode } from '@/config/queries/modes/modes.ts';
import { UrlConst } from '@/framework/url-const.ts';
import type { Layer } from './frames.ts';

/** The sheet that all player figures share. It is loaded with the common resources and then never freed. */
export const playerSheet = { picture: UrlConst.Character_Texture, meta: UrlConst.Character_Meta };

/** Part id of the bare body that all players have under their clothes. */
const BARE_BODY = '10000';
export const frameNumbers = Array.from({ length: 16 }, (_, i) => String(i + 1).padStart(2, '0'));

/** Ids of the parts that a player wears. */
export interface PlayerLook {
  headId: number;
  bodyId: number;
  feetId: number;
}

export function getDefaultLook(): PlayerLook {
  const suit = getRoleMode(1)?.Rolesuitid ?? 0;
  return { headId: suit, bodyId: suit, feetId: suit };
}

/** Name of a player's frame in the player sheet. */
export function getPlayerFrameName(layer: Layer, ids: PlayerLook, set: 'walk' | 'run', number: string): string {
  if (layer === 'luomo') return `${BARE_BODY}/${set}/${number}.png`;
  return `${ids[`${layer}Id`]}/${set}/${layer === 'body' ? 'clothes' : layer}/${number}.png`;
}

/** Returns the name of a player's sheet in the review edition, which the app stores' reviewers see. There, all players look like one of two NPCs. */
export function getReviewSheetName(headId: number): string {
  return GetSkinTable().Get_type_suitId(2, headId)?.[0]?.Suit_sex === 1 ? '803004_m' : '803018_m';
}
