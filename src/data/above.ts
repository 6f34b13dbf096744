import type { BattleRoundRecord, RewardItem, S2C_ReconnectCatchRoom, S2C_ReconnectCatchRoomInfo } from '@proto';
import type { BattleType } from './enums.ts';

/**
 * What the player's state asks of the levels above it. `src/startup/player-wiring.ts` fills `screens`, the features fill
 * their own part in their `init.ts` (`Object.assign(guide, { … })`). Until then every question has a harmless answer.
 */

export const screens = {
  showRewards(_items: readonly RewardItem[]): void {},
  /** Opens a registered window; nothing happens while its feature is missing. */
  open(_window: string, ..._args: unknown[]): void {},
  close(_window: string): void {},
  /** The open window of that name. */
  get(_window: string): object | null {
    return null;
  },
};

export const guide = {
  /** A scripted guide runs, or the pop-up before it. */
  isGuiding: (): boolean => false,
  checkIsMeetLimit: (_types: readonly number[], _values: readonly number[], _showTip?: boolean): boolean => true,
  open引导(_guide: number): void {},
  /** A guide that waits for its first tap on something; it runs once. */
  openClickGuide(_guide: number): void {},
  /** The running guide holds back whoever would come up to the idling team. */
  isNeedStopHangup: (): boolean => false,
  /** The player has reached idle play: guides may begin. */
  init(): void {},
  /** A battle has begun while the guide's mask is open. */
  refreshSkipButton(): void {},
  /** In the scripted catch room: a throw counts now. */
  canThrow: (): boolean => true,
  /** The player has thrown at that creature. */
  thrown(_pet: number): void {},
};

export const catchRoom = {
  /** A room's scene exists, ready or not. */
  isOpen: (): boolean => false,
  isReady: (): boolean => false,
  /** From the open room into the one that `roomData` holds now. */
  change(): void {},
  /** The server holds a place in a room that the link was lost in. */
  offered(_notice: S2C_ReconnectCatchRoom): void {},
  /** The answer to the offer; `enter` is false when the player declined. */
  reconnect(_answer: S2C_ReconnectCatchRoomInfo, _enter: boolean): void {},
  toggleAutoCatch(): void {},
};

/**
 * Idle play, whose scene shows its own fights and those that reach the player there. The scene (`src/mainline/walk`) fills its part, its main window
 * (`src/mainline/hub`) what the automatic pass presses.
 */
export const idlePlay = {
  /** The player is in the idle scene; the expedition, whose scene counts as a battle's too, is another one. */
  isHere: (): boolean => false,
  /** Shows the battle that was made ready; false outside the idle scene. */
  enterBattle: (): boolean => false,
  /** The shown battle is over: back to walking. False outside the idle scene. */
  exitBattle: (_type: BattleType, _record: BattleRoundRecord | null, _resume: boolean): boolean => false,
  /** The map loads the level that the player idles on now. */
  switchMap(): void {},
  /** No new trainer comes up until idle play goes on (`HangupExecuteEvent`). */
  stopEncounters(): void {},
  /** For guides: the next trainer, or the boss, who comes up stands still and runs this. */
  holdNext(_held: () => void): void {},
  /** Whoever is held fights now. */
  fightHeld(): void {},
  /** Somebody stands before the player: a fight begins, or plays. */
  isMet: (): boolean => false,
  /** For the first guide: the doctor comes up, and runs this. */
  meetDoctor(_arrived: () => void): void {},
  /** A guide has ended: whoever it held fights, the doctor goes his way. */
  letGo(): void {},
  /** For the automatic pass: confirms the level-up window; false when none is open. */
  confirmLevelUp: (): boolean => false,
  /** Confirms the result of a boss that was beaten; false when none is shown. */
  confirmVictory: (): boolean => false,
  /** Presses the main window's boss button or its button to the next level, whichever it offers, once the map walks. */
  pressOn(): void {},
};

/** A text that the login scene shows once when it is next entered. */
export const loginNote = { showShowPreError: '' };
