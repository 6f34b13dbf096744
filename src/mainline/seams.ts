import type { Node3D } from '@/platform/scene3d/index.ts';
import type { UIComponent } from '@/platform/ui/index.ts';

/**
 * What the idle scene (`walk/`) and the main window over it (`hub/`) ask of each other; each fills its own part in its `init.ts`.
 *
 * A plain fight: a trainer reaches the player, the server grants the fight, `hub.showFightTv()` plays the small picture, at its end the window calls
 * `battleData.OnFinishMainTVFight()`. Every end of a shown fight comes to the scene by `idlePlay.exitBattle`; the scene calls `hub.endFight()`, sends the
 * trainer off and walks on. The boss button: `HangupCancelEnterBattle`, `setWannaBeatNpc(true)`, `HangupLevelChange`; the next to come is the boss.
 */
export const hub = {
  /** The scene has been entered. */
  show(): void {},
  /** Taps reach the window; not while a guide runs. */
  setTouchable(_on: boolean): void {},
  showFightTv(): void {},
  /** A shown fight is over, or broken off: its picture stops, the place of the battle's HUD is free again. */
  endFight(): void {},
  /** A boss comes up. */
  announceBoss(): void {},
  /** The name plate of the player (0) or of somebody by the road (1 to 5), with its text `txt_name`. */
  plate: (_index: number): UIComponent | null => null,
  /** Puts a plate over a figure. */
  setHudPos(_camera: Node3D, _plate: UIComponent, _figure: Node3D, _dx: number): void {},
};

export const walk = {
  /** Species of the first pet that follows the player, and of the one that follows his opponent; 0 for none. */
  rivals: (): readonly [mine: number, other: number] => [0, 0],
  /** The team is under way on a map that is loaded: the automatic pass may press on. */
  isWalking: (): boolean => false,
};
