import type { BattleRoundRecord, RewardItem, S2C_ReconnectCatchRoom, S2C_ReconnectCatchRoomInfo } from '@proto';
import type { BattleType } from './enums.ts';

/**
 * Functions of higher modules that the player's state calls, because it can't import them. `src/startup/player-wiring.ts` fills in
 * `screens`; features fill in the others in their `init.ts` (`Object.assign(guide, { … })`). Until then each function does nothing or
 * returns a harmless default.
 */

/** Functions of the window manager, filled in by `src/startup/player-wiring.ts`. */
export const screens = {
  showRewards(_items: readonly RewardItem[]): void {},
  /** Called to open a registered window. Nothing happens if the window's feature is missing. */
  open(_window: string, ..._args: unknown[]): void {},
  close(_window: string): void {},
  /** Called to get the open window with this name. */
  get(_window: string): object | null {
    return null;
  },
};

/** Filled in by `src/ui/`, which decides when the player is free for something that opens by itself. */
export const interruptions = {
  /** Whether it has to wait. `_retry` is called when the player is free. */
  mustWait: (_what: 'metPlayer', _retry: () => void): boolean => false,
};

/** Functions of the guides, filled in by `src/guide`. */
export const guide = {
  /** Whether a guide is running, or the pop-up that announces a new feature is open. */
  isGuiding: (): boolean => false,
  checkIsMeetLimit: (_types: readonly number[], _values: readonly number[], _showTip?: boolean): boolean => true,
  open引导(_guide: number): void {},
  /** Called when something is tapped that a guide explains at the first tap. Once the guide has been played, nothing happens. */
  openClickGuide(_guide: number): void {},
  /** Whether the running guide keeps new opponents from approaching the idling team. */
  isNeedStopHangup: (): boolean => false,
  /** Called when the player enters the idle scene: from then on guides may start. */
  init(): void {},
  /** Called when a battle begins while a guide's mask may be open. */
  refreshSkipButton(): void {},
  /** Whether the guide allows a throw now, in its scripted catch room. */
  canThrow: (): boolean => true,
  /** Called when the player has thrown a ball at a pet in the scripted catch room. */
  onBallThrown(_pet: number): void {},
};

/** Functions of the catch rooms, filled in by `src/catch/room`. */
export const catchRoom = {
  /** Whether a catch room's scene exists, even if it is still loading. */
  isOpen: (): boolean => false,
  isReady: (): boolean => false,
  /** Called to move the player from the open room to the one that `roomData` now holds. */
  switchRoom(): void {},
  /** Called when the server offers the player a seat that it has kept in a room. */
  onRejoinOffered(_notice: S2C_ReconnectCatchRoom): void {},
  /** Called with the server's answer after the player has accepted (`enter`) or declined to return to that room. */
  onRejoinAnswered(_answer: S2C_ReconnectCatchRoomInfo, _enter: boolean): void {},
  toggleAutoCatch(): void {},
};

/**
 * Idle play, in which the team walks along the road and fights. Its scene also shows any other battle that begins while the player is there.
 * `src/mainline/walk` (the scene) fills in most of these functions, `src/mainline/hub` (its main window) those for auto-fight.
 */
export const idlePlay = {
  /** Whether the player is in the idle scene. `SceneId.battle` doesn't tell, because the expedition's scene has the same id. */
  isHere: (): boolean => false,
  /** Called to show the battle that `battleData` holds. Returns false outside the idle scene. */
  enterBattle: (): boolean => false,
  /** Called at the end of a battle. If `_resume` is set, the team walks on. Returns false outside the idle scene. */
  exitBattle: (_type: BattleType, _record: BattleRoundRecord | null, _resume: boolean): boolean => false,
  /** Called to load the map of the level that the player idles on now. */
  switchMap(): void {},
  /** Called to keep new trainers from approaching the team until `HangupExecuteEvent` is raised. */
  stopEncounters(): void {},
  /** Called by guides: the next trainer or boss then stops before the player instead of fighting, and `onStopped` is called. */
  stopNextOpponent(_onStopped: () => void): void {},
  /** Called to start the fight with the opponent that `stopNextOpponent` has stopped. */
  fightStoppedOpponent(): void {},
  /** Whether an opponent stands before the player: their fight is about to begin or is being played. */
  hasOpponent: (): boolean => false,
  /** Called by the first guide: the doctor walks up to the player, then `onArrived` is called. */
  meetDoctor(_onArrived: () => void): void {},
  /** Called when a guide ends: an opponent that it has stopped fights now, and the doctor walks away. */
  onGuideEnd(): void {},
  /** Called by auto-fight to confirm the level-up window. Returns false if that isn't open. */
  confirmLevelUp: (): boolean => false,
  /** Called by auto-fight to confirm the result of a won boss fight. Returns false if none is shown. */
  confirmVictory: (): boolean => false,
  /** Called by auto-fight to press the main window's boss or next-level button, whichever is shown. Does nothing unless the team is walking. */
  pressLevelButton(): void {},
};

/** A text that the login scene shows once when it is next entered. */
export const loginNote = { showShowPreError: '' };
