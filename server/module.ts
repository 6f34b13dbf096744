import type { Init, MessageName, MessageOf } from '@proto';
import type { Tovani_rechargeConfig } from '@/config/index.ts';
import type { Character } from './character/character.ts';
import type { Link } from './link.ts';
import type { World } from './world.ts';

/** Requests whose response has another name than usual (`S2C_X` for `C2S_X`). */
export const IRREGULAR_RESPONSES = {
  C2S_LoginAccountReq: 'S2C_LoginAccountResp',
  C2S_LoadPlayer: 'S2C_LoadPlayerDone',
  C2S_EnterCatchRoomByFriendId: 'S2C_EnterCatchRoom',
  C2S_FastIntoExcellenceRoom: 'S2C_EnterCatchRoom',
  C2S_ReconnectCatchRoom: 'S2C_ReconnectCatchRoomInfo',
  C2S_RequestWaresList: 'S2C_ResponseWaresList',
  C2S_RequestBuyWare: 'S2C_ResponseBuyWare',
} as const;

export type RequestName = Extract<MessageName, `C2S_${string}`>;
type ResponseName<N> = N extends keyof typeof IRREGULAR_RESPONSES ? (typeof IRREGULAR_RESPONSES)[N] : N extends `C2S_${infer Word}` ? `S2C_${Word}` : never;

/** The fields of the response, or only an error code. Without a `Code` or a return value the response means success. */
type Reply<N> = Init<MessageOf<ResponseName<N>>> | number | void;
/** Handlers for requests of players whose character is loaded. */
export type Handlers = { [N in RequestName]?: (me: Character, request: MessageOf<N>) => Reply<N> };
/** Handlers for requests that are allowed before a character is loaded. */
export type GateHandlers = { [N in RequestName]?: (link: Link, request: MessageOf<N>) => Reply<N> };
/** Operator commands by name; the arguments come as texts or numbers. */
export type Commands = Record<string, (me: Character, ...args: (string | number)[]) => unknown>;

/** A file of `server/modules/`: everything is optional. */
export interface Module {
  handlers?: Handlers;
  gateHandlers?: GateHandlers;
  commands?: Commands;
  /** Called once, when the server starts. */
  start?(world: World): void;
  /** Called before a new login, when nothing can be pushed yet: ends what the player left unfinished, such as a battle. */
  settle?(me: Character): void;
  /** Pushes what the client must know before it starts to play. */
  load?(me: Character): void;
  /** Called after each successful request to `handlers`, before the response is sent. */
  afterRequest?(me: Character, name: RequestName, request: object): void;
  /** Called after a purchase for real money. */
  paid?(me: Character, ware: Tovani_rechargeConfig): void;
  /** Called after a reconnect, when all missed pushes have been sent again. */
  resume?(me: Character): void;
  /** Called once a day for each character: at midnight if the player is online, otherwise at the next login or reconnect. */
  newDay?(me: Character): void;
  /** Modules with a lower order are called first. Default: 0. */
  callOrder?: number;
}
