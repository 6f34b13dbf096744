/**
 * What the framework needs from higher layers. They fill these objects in at start-up; until then every function returns a harmless default.
 * The framework uses nothing else of the layers above it.
 */
import type { RewardItem } from '@proto';

/** A window class. The framework only passes it on to the window manager. */
export interface WindowClass {
  readonly key: string;
  new (): object;
}

/** Functions of the window manager, filled in by `src/startup/wiring.ts`. */
export const windows = {
  showUI(_window: WindowClass, ..._args: unknown[]): void {},
  closeAllUI(_force?: boolean): void {},
  showLoading(): void {},
  closeLoading(): void {},
  /** Returns false while the loading window isn't open. */
  showLoadingProgress(_fraction: number): boolean {
    return false;
  },
  /** Called to show or hide the wait spinner. Calls aren't counted: one `false` hides it. */
  showWait(_on: boolean): void {},
  showDialog(_title: string, _text: string, _twoButtons: boolean, _onConfirm: () => void): void {},
  /** Called to show a floating tip that scrolls away. */
  showTip(_text: string): void {},
  /** Called to show rewards for which no window waits. */
  showRewards(_items: readonly RewardItem[]): void {},
};

/** Finds rows by an index column; undefined when no row matches. */
type RowLookup<K, Row> = (key: K) => readonly Row[] | undefined;

export interface ScoreSection {
  Score: readonly number[];
}
/** Data tables that the framework reads. */
export interface Tables {
  GetClientTipTable(): { Get_key: RowLookup<string, { Text: string }> };
  GetNetCodeTable(): { Get(id: number): { Text: string } | undefined; Get_key: RowLookup<string, { Text: string }> };
  GetGlobalTable(): { Get_key: RowLookup<string, { Param: readonly number[] }> };
  GetPvpScoresectionTable(): { _Datas: ReadonlyMap<string, ScoreSection> };
  GetVipprivilegeTable(): { Get_KEY: RowLookup<string, object> };
  GetGift_pushTable(): { Get(id: number): object | undefined };
  GetCatchMapTable(): { Get(id: number): { Mapid: number } | undefined };
  GetItemTable(): { Get(id: number): { True_item: number; Name: string } | undefined };
  GetAvatarTable(): { Get_avatarid: RowLookup<number, { Kivaronavatar: string }> };
}

const noop = () => undefined;
export const tables: Tables = {
  GetClientTipTable: () => ({ Get_key: noop }),
  GetNetCodeTable: () => ({ Get: noop, Get_key: noop }),
  GetGlobalTable: () => ({ Get_key: noop }),
  GetPvpScoresectionTable: () => ({ _Datas: new Map() }),
  GetVipprivilegeTable: () => ({ Get_KEY: noop }),
  GetGift_pushTable: () => ({ Get: noop }),
  GetCatchMapTable: () => ({ Get: noop }),
  GetItemTable: () => ({ Get: noop }),
  GetAvatarTable: () => ({ Get_avatarid: noop }),
};

/** The part of the player's state that the framework reads. */
export const player = {
  vip: () => 0,
  getVariable: (_id: number) => 0,
};

/** What `GameTimeMgr` needs: `src/net/` fills in `askTime`, `src/data/` fills in `onStarted`. */
export const clockHooks = {
  /**
   * Called to ask the server for its time. Calls back with the time in milliseconds, or with 0 after a timeout; never if the connection is
   * down or breaks meanwhile.
   */
  askTime(_answer: (ms: number) => void): void {},
  /** Called when the first server time has arrived. */
  onStarted(): void {},
};

/** Start-up functions, filled in by `src/startup/`. */
export const startup = {
  /** Called to run the start-up: loading window, server-update request, manifest, login scene. */
  StartGame(): void {},
  /** Called to end the running game step by step and start again at the login. */
  backToLoginScene(_kicked = false): void {},
  /** Called to load the code of everything after the login. The login scene calls this early and awaits it before it enters the game. */
  gameReady: (): Promise<void> => Promise.resolve(),
};

/** Clean-up functions that run when the game returns to the login, so that no player's data reaches the next player. */
export const logoutCallbacks: (() => void)[] = [];
