/**
 * What the framework asks of the levels above it. Until they fill it in, at the start, every question has a harmless answer.
 * Nothing else may reach upwards.
 */

/** A window class as the framework sees it: something to hand back to the window manager. */
export interface WindowClass {
  readonly key: string;
  new (): object;
}

export const windows = {
  showUI(_window: WindowClass, ..._args: unknown[]): void {},
  closeAllUI(_force?: boolean): void {},
  showLoading(): void {},
  closeLoading(): void {},
  /** False while the loading window isn't open. */
  loadingProgress(_fraction: number): boolean {
    return false;
  },
  /** The wait spinner: one window, not a count. */
  showWait(_on: boolean): void {},
  showDialog(_title: string, _text: string, _twoButtons: boolean, _onConfirm: () => void): void {},
  /** Floating tip that scrolls away. */
  showTip(_text: string): void {},
};

/** Rows by an index column; nothing where no row fits. */
type Look<K, Row> = (key: K) => readonly Row[] | undefined;

export interface ScoreSection {
  Score: readonly number[];
}
/** Tables that paths and tips look into. */
export interface Tables {
  GetClientTipTable(): { Get_key: Look<string, { Text: string }> };
  GetNetCodeTable(): { Get(id: number): { Text: string } | undefined; Get_key: Look<string, { Text: string }> };
  GetGlobalTable(): { Get_key: Look<string, { Param: readonly number[] }> };
  GetPvpScoresectionTable(): { _Datas: ReadonlyMap<string, ScoreSection> };
  GetVipprivilegeTable(): { Get_KEY: Look<string, object> };
  GetGift_pushTable(): { Get(id: number): object | undefined };
  GetCatchMapTable(): { Get(id: number): { Mapid: number } | undefined };
  GetItemTable(): { Get(id: number): { True_item: number; Name: string } | undefined };
  GetAvatarTable(): { Get_avatarid: Look<number, { Kivaronavatar: string }> };
}

const nothing = () => undefined;
export const tables: Tables = {
  GetClientTipTable: () => ({ Get_key: nothing }),
  GetNetCodeTable: () => ({ Get: nothing, Get_key: nothing }),
  GetGlobalTable: () => ({ Get_key: nothing }),
  GetPvpScoresectionTable: () => ({ _Datas: new Map() }),
  GetVipprivilegeTable: () => ({ Get_KEY: nothing }),
  GetGift_pushTable: () => ({ Get: nothing }),
  GetCatchMapTable: () => ({ Get: nothing }),
  GetItemTable: () => ({ Get: nothing }),
  GetAvatarTable: () => ({ Get_avatarid: nothing }),
};

/** The little that tips and helpers need of the player's state. */
export const player = {
  vip: () => 0,
  getVariable: (_id: number) => 0,
};

/** The game link fills the first, the player's state the second. */
export const clockNeeds = {
  /** Asks the server for its time, unless the link is down. The answer is in milliseconds; without one nothing is called, or it is called with 0. */
  askTime(_answer: (ms: number) => void): void {},
  /** The first answer has arrived. */
  started(): void {},
};

/** The road that start-up owns. */
export const road = {
  /** Runs the start-up road again: loading window, server-update answer, manifest, login scene. */
  StartGame(): void {},
  /** Tears the running game down in order and starts again at the login. */
  backToLoginScene(_kicked = false): void {},
  /** The code of everything behind the login; the login scene asks for it early, and waits for it before it enters the game. */
  gameReady: (): Promise<void> => Promise.resolve(),
};

/** What to drop when the player's state is discarded on the way back to login. */
export const onLogout: (() => void)[] = [];
