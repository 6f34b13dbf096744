import type { Node3D } from '@/platform/scene3d/index.ts';
import type { UIComponent } from '@/platform/ui/index.ts';

/**
 * The functions through which the idle scene (`walk/`) and the main window over it (`hub/`) call each other. Each fills in its own part in its `init.ts`.
 *
 * Fight with a trainer: the trainer reaches the player, the server grants the fight, `hub.showFightTv()` plays the small picture. At its end the
 * window calls `battleData.OnFinishMainTVFight()`.
 *
 * End of any shown fight: `idlePlay.exitBattle` notifies the scene, which calls `hub.hideFightTv()`, sends the opponent off and lets the team walk on.
 *
 * Boss button: the window sends the event `HangupCancelEnterBattle` and calls `setWannaBeatNpc(true)`. The next opponent to come up is the boss.
 */
export const hub = {
  /** Called when the scene has been entered: opens the window. */
  show(): void {},
  /** Called to set whether the window takes taps. It takes none while a guide runs. */
  setTouchable(_on: boolean): void {},
  /** Called to show a trainer's fight as a small picture. */
  showFightTv(): void {},
  /** Called when a shown fight is over or was broken off: removes its picture and shows the window's buttons again. */
  hideFightTv(): void {},
  announceBoss(): void {},
  /** Called to get the name plate of the player (0) or of another player beside the road (1 to 5). The plate's text is its child `txt_name`. */
  plate: (_index: number): UIComponent | null => null,
  /** Called to put a plate over a figure. */
  setHudPos(_camera: Node3D, _plate: UIComponent, _figure: Node3D, _dx: number): void {},
};

export const walk = {
  /** Species of the first pet that follows the player, and of the first pet that follows the opponent; 0 for none. */
  rivals: (): readonly [mine: number, other: number] => [0, 0],
  /** Whether the team is walking on a loaded map. Only then does auto-fight press buttons. */
  isWalking: (): boolean => false,
};
