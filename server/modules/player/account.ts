import { createHash } from 'node:crypto';
import { ErrorCode } from '@/net/error-code.ts';
import { createCharacter } from '../../character/create.ts';
import type { Link } from '../../link.ts';
import { isOpen } from '../../login.ts';
import type { GateHandlers } from '../../module.ts';
import { validateName } from '../../people/names.ts';
import { type Account, attempt } from '../../world.ts';

export const gateHandlers: GateHandlers = {
  C2S_HeartBeat() {},
  C2S_SyncGameTime: (link) => ({ GameTime: link.world.now }),

  /** Clients send this twice: the first response brings a serial token, and the request that contains it logs in. */
  C2S_LoginAccountReq(link, request) {
    const account = accountOf(link, request.Token);
    if (!account) return ErrorCode.Err_LoginGSResult_Token;
    const serial = createHash('sha1').update(`serial ${request.Token}`).digest('hex');
    if (!request.SerialToken) return { SerialToken: serial };
    if (request.SerialToken !== serial) return ErrorCode.Err_LoginGSResult_Token;
    if (!isOpen(request.ShowSvrId)) return ErrorCode.Err_Server_Maintain;
    link.account = account.name;
    link.server = request.ShowSvrId;
    account.lastServer = request.ShowSvrId;
    link.world.store.scheduleSave();
    return { SerialToken: serial };
  },

  C2S_CreatePlayer(link, request) {
    const account = link.world.state.accounts.find((a) => a.name === link.account);
    if (!account) return ErrorCode.Err_NoLogin;
    if (account.characters[link.server]) return ErrorCode.Err_CreatePlayer_Exist;
    const name = validateName(link.world, request.Player?.Name ?? '');
    if (typeof name === 'number') return name;
    account.characters[link.server] = createCharacter(link.world, account.name, link.server, name, request.Player!.Sex === 0 ? 0 : 1);
    link.world.store.scheduleSave();
  },

  C2S_LoadPlayer(link, request) {
    const { world } = link;
    // After a reconnect the client doesn't log in again: the token identifies the account.
    const again = request.IsAll === 0;
    const account = again ? accountOf(link, request.Token) : world.state.accounts.find((a) => a.name === link.account);
    if (!account) return again ? ErrorCode.Err_LoginGSResult_Token : ErrorCode.Err_NoLogin;
    const id = again ? request.ReConnectPid : account.characters[link.server];
    const me = id && Object.values(account.characters).includes(id) ? world.character(id) : null;
    if (!me) return ErrorCode.Err_NoPlayer;
    const backlog = me.link?.backlog ?? me.missed, frameCount = request.Heard.find(({ Key }) => Key === backlog?.key);
    // The client doesn't know the character's latest connection, so another login or a newer reconnect has taken over: that connection stays.
    if (again && backlog && !frameCount) return ErrorCode.Err_Login_Kick_Dul;
    const missed = again && me.link !== link ? backlog?.after(frameCount!.Frames) : [];
    // If the missed messages are gone (the server has restarted, or there were too many), only a new login brings everything.
    if (!missed) return ErrorCode.Err_LoginGSResult_Token;
    if (link.character && link.character !== me) world.leave(link.character, link);
    if (me.link !== link) me.link?.disconnect(!again);
    if (!again) for (const m of world.modules) attempt('settling a character before the login', () => m.settle?.(me));
    world.enter(me, link);
    link.character = me;
    for (const bytes of missed) link.resend(bytes);
    world.startNewDay(me);
    for (const m of world.modules) attempt(again ? 'resuming a character' : 'loading a character', () => (again ? m.resume : m.load)?.(me));
  },
};

function accountOf(link: Link, token: string): Account | undefined {
  return token ? link.world.state.accounts.find((a) => a.tokens.includes(token)) : undefined;
}
