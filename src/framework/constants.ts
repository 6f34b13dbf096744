export const GameConst = {
  /** Folder of the UI package files: package file P is `UIPK_DIR` + P + ".txt" with the picture `UIPK_DIR` + P + "_atlas0.png". */
  UIPK_DIR: 'res/uipk/',
} as const;

/** Switches and fixed numbers that several features share. */
export const Definition = {
  /** The debug console and the operator's commands are on; the server-update answer says so. */
  DEBUG_CONSOLE_ENABLE: false,
  /** Without a server-update answer: log in at the public server (true) or at the developers' one. */
  DefaultServer: true,
  /** The band from the top that a mini-game host's capsule button covers. */
  WXCloseMinY: 28,
  WXCloseMaxY: 90,
  /** Frames a second of walking and running figures. */
  Player_FPS_Walk: 6,
  Player_FPS_Run: 10,
  /** Idle play: world units a second that the land moves, and for how many seconds the team walks before it runs. */
  HANGUP_MAP_MOVE_SPEED_WALK: 1.2,
  HANGUP_MAP_MOVE_SPEED_RUN: 2.5,
  HANGUP_MAP_WALK_CONTINUE_TIME: 2,
  /** Marks the origin of every figure. */
  DEBUG_SHOW_3D_CHARACTER_CENTER_POS: false,
  /** Seconds that a catching player takes for a cell of the strip. */
  Player_WalkSpeed: 0.33,
  Player_RunSpeed: 0.15,
  /** Where a thrown ball starts, beside the thrower. */
  CATCH_PLAYER_THROW_BALL_OFFSET_X: 0.35,
  CATCH_PLAYER_THROW_BALL_OFFSET_Y: 0.5,
  /** A ball meets a pet at this height over its place, and so far behind it. */
  PET_RADIUS: 0.5,
  PET_OFFSET_Z_FOR_COLLIDE: -0.7,
  BALL_RADIUS: 0.2,
  /** Seconds until a throw is ready again, and how many wait at most. */
  BallCd: 1.5,
  BallMax: 3,
  /** Reach of a treasure box, half the side of its picture. */
  BoxWith: 0.7,
  /** Name under which the main city says that its window is ready. */
  HomeActive: 'HomeActive',
};

/** Bag kind of an item. */
export const ItemClassify = { NOTINBAG: 0, PET: 1, PROP: 2, STUDY: 3, EQUIPMENT: 4, PIECES: 5, OTHER: 6, CULTIVATE: 7 } as const;
export type ItemClassify = (typeof ItemClassify)[keyof typeof ItemClassify];

/** Where a pet's animation stands in its frame. */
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
