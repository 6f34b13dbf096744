import type { Init, MessageName, MessageOf } from '@proto';
import type { Tovani_rechargeConfig } from '@/config/index.ts';
import type { Character } from './character/character.ts';
import type { Link } from './link.ts';
import type { World } from './world.ts';

/** Requests whose answer isn't the message of the same word. */
export const OTHER_ANSWERS = {
  C2S_LoginAccountReq: 'S2C_LoginAccountResp',
  C2S_LoadPlayer: 'S2C_LoadPlayerDone',
  C2S_EnterCatchRoomByFriendId: 'S2C_EnterCatchRoom',
  C2S_FastIntoExcellenceRoom: 'S2C_EnterCatchRoom',
  C2S_ReconnectCatchRoom: 'S2C_ReconnectCatchRoomInfo',
  C2S_RequestWaresList: 'S2C_ResponseWaresList',
  C2S_RequestBuyWare: 'S2C_ResponseBuyWare',
} as const;

export type RequestName = Extract<MessageName, `C2S_${string}`>;
type AnswerName<N> = N extends keyof typeof OTHER_ANSWERS ? (typeof OTHER_ANSWERS)[N] : N extends `C2S_${infer Word}` ? `S2C_${Word}` : never;

/** The answer's fields, or a code alone. Without a `Code`, and without a return value, the answer is a success. */
type Reply<N> = Init<MessageOf<AnswerName<N>>> | number | void;
/** What a player who is in the world may ask. */
export type Handlers = { [N in RequestName]?: (me: Character, request: MessageOf<N>) => Reply<N> };
/** What may be asked before a character is loaded. */
export type GateHandlers = { [N in RequestName]?: (link: Link, request: MessageOf<N>) => Reply<N> };
/** Operator commands by name; the arguments come as texts or numbers. */
export type Commands = Record<string, (me: Character, ...args: (string | number)[]) => unknown>;

/** A file of `server/modules/`: everything is optional. */
export interface Module {
  handlers?: Handlers;
  gateHandlers?: GateHandlers;
  commands?: Commands;
  /** Once, when the server starts. */
  start?(world: World): void;
  /** Before a new login, while nothing can be pushed: ends what the player has left behind. */
  settle?(me: Character): void;
  /** Pushes what the client must know before it starts to play. */
  load?(me: Character): void;
  /** After a request of a player who is in the world was granted; before its answer goes out. */
  after?(me: Character, request: RequestName, asked: object): void;
  /** After a purchase for money. */
  paid?(me: Character, ware: Tovani_rechargeConfig): void;
  /** After a reconnect, when everything that was pushed meanwhile has gone out again. */
  resume?(me: Character): void;
  /** The first time that a player is seen on a new day, and at midnight for those who play. */
  newDay?(me: Character): void;
  /** Lower ones push first; 0 without. */
  order?: number;
}
