export const GameConst = {
  /** Folder of the UI package files: package file P is `UIPK_DIR` + P + ".txt" with the picture `UIPK_DIR` + P + "_atlas0.png". */
  UIPK_DIR: 'res/uipk/',
} as const;

/** Switches and fixed numbers that several features share. */
export const Definition = {
  /** Whether the debug console and the commands for testers are available. The answer of the server-update endpoint sets it (see `ServerUpdate`). */
  DEBUG_CONSOLE_ENABLE: false,
  /** Login server used while the server-update endpoint hasn't answered: the public one (true) or the developers' (false). */
  DefaultServer: true,
  /** `WXCloseMinY` to `WXCloseMaxY`: the height range, in stage pixels, that a mini-game host covers with its menu button. */
  WXCloseMinY: 28,
  WXCloseMaxY: 90,
  /** Animation frames per second of walking and running figures. */
  Player_FPS_Walk: 6,
  Player_FPS_Run: 10,
  /**
   * Idle play: how fast the team moves through the land while it walks and while it runs (world units per second),
   * and how many seconds it walks before it runs.
   */
  HANGUP_MAP_MOVE_SPEED_WALK: 1.2,
  HANGUP_MAP_MOVE_SPEED_RUN: 2.5,
  HANGUP_MAP_WALK_CONTINUE_TIME: 2,
  /** Whether every figure shows a marker at its origin, for debugging. */
  DEBUG_SHOW_3D_CHARACTER_CENTER_POS: false,
  /** Catch room: seconds that a player takes to walk or run one cell further. */
  Player_WalkSpeed: 0.33,
  Player_RunSpeed: 0.15,
  /** Start of a thrown ball, as an offset from the thrower. */
  CATCH_PLAYER_THROW_BALL_OFFSET_X: 0.35,
  CATCH_PLAYER_THROW_BALL_OFFSET_Y: 0.5,
  /** Point where a ball hits a pet or a treasure box, relative to its position: `PET_RADIUS` up and `PET_OFFSET_Z_FOR_COLLIDE` along z. */
  PET_RADIUS: 0.5,
  PET_OFFSET_Z_FOR_COLLIDE: -0.7,
  BALL_RADIUS: 0.2,
  /** Seconds until another throw is ready, and the most throws that can be ready at once. */
  BallCd: 1.5,
  BallMax: 3,
  /** Distance at which a ball hits a treasure box; also half the width of the box's picture. */
  BoxWith: 0.7,
  /** Data of the event `ShowUICompelect` when the main city's window is ready. */
  HomeActive: 'HomeActive',
};

/** Bag category of an item: `Classify` of its row. */
export const ItemClassify = { NOTINBAG: 0, PET: 1, PROP: 2, STUDY: 3, EQUIPMENT: 4, PIECES: 5, OTHER: 6, CULTIVATE: 7 } as const;
export type ItemClassify = (typeof ItemClassify)[keyof typeof ItemClassify];

/** Vertical alignment of a pet's animation in the component that shows it. */
export const PetGifAlign = { bottom: 0, center: 1 } as const;
export type PetGifAlign = (typeof PetGifAlign)[keyof typeof PetGifAlign];

/** Stage kinds of the treasure dungeon. */
export const AdventureStageType = { None: 0, 金币副本: 1, 糖果副本: 2, 星星副本: 3 } as const;
export type AdventureStageType = (typeof AdventureStageType)[keyof typeof AdventureStageType];

/** The screen layers, bottom to top. */
export const LayerName = {
  Scene3D: 'Scene3D',
  Normal: 'Normal',
  Fixed: 'Fixed',
  PopUp: 'PopUp',
  Loading: 'Loading',
  Guide: 'Guide',
  SceneLoading: 'SceneLoading',
} as const;
export type LayerName = (typeof LayerName)[keyof typeof LayerName];
