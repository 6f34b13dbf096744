/*
 * Turns the login server's raw answer into a result whose lists are parsed and checked; a failed
 * check gives null, so the caller has one test to make.
 */
import type { AccountPlayer, GameServer } from '@/data/player/account-data.ts';

/** Answer of the login server. Its lists are JSON texts. */
interface AccountLoginReply {
  Code: number;
  GameSvrListJson: string;
  PlayerListJson: string;
  Token: string;
  LastSvrId?: number;
  Ext?: string;
  OpenId?: string;
  ShowSvrToken?: Record<string, string>;
  UnionId?: string;
  Ip?: string;
}

interface LoginResult extends AccountLoginReply {
  servers: GameServer[];
  players: AccountPlayer[];
}

function parseList(text: string, pick: (value: any) => unknown): any[] | null {
  try {
    const list = pick(JSON.parse(text));
    // typeof null is 'object' too, so null entries need their own test.
    return Array.isArray(list) && list.every((entry) => entry && typeof entry === 'object') ? list : null;
  } catch {
    return null;
  }
}

/** Returns null if the login failed or a list can't be read. */
export function parseLoginReply(answer: unknown): LoginResult | null {
  const reply = answer as AccountLoginReply | null;
  if (reply?.Code !== 1 || typeof reply.Token !== 'string') return null;
  const servers = parseList(reply.GameSvrListJson, (list) => list);
  // A record without List counts as an account with no characters, not as a failure.
  const players = parseList(reply.PlayerListJson, (record) => record?.List ?? []);
  if (!servers?.every((s) => Array.isArray(s.SvrState)) || !players) return null;
  return { ...reply, servers, players };
}
