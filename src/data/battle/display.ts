import type { BattleInitPet, BattleRoundRecord } from '@proto';
import { QuickPage } from '@/framework/scenes/quick-page.ts';
import type { BattleType } from '../enums.ts';
import { gameData } from '../root.ts';
import type { BattleSide } from './codes.ts';
import { BattlePet } from './pet.ts';

/**
 * Everything that playback shows: the 3D scene, the HUD and the end of a battle. All are optional, because battles are also played without being
 * shown, in the background and in tests. Each feature fills in its part in its `init.ts`: `Object.assign(battleStage, { … })`.
 *
 * The course of a battle that is shown:
 * 1. `battleData.Init(type, teams)` creates the pets with `newPet` and gives the first six of each side their positions.
 * 2. `battleStage.Enter()` pauses playback, loads the scene for `battleData.type`, opens the HUD and brings in every living pet that
 *    has a `posIndex`.
 * 3. The HUD calls `battleData.StartBattle()` when it opens. At the end of that frame it sets the scale of the game timer to the battle
 *    speed and calls `SetPause(false)`. It also draws `battleData.weather`, which is set when a battle is shown again.
 * 4. Playback calls the methods of the pets, `ShowDazhaoBg`, `showSkyInfo` and `closeSkyInfo`. It raises `BattlePetOn` (a waiting pet
 *    replaces a defeated one) and `ChatBattleReportChange` (new lines in `GetReports()`).
 * 5. At the end `battleExit` (`src/battle/play/leave-battle.ts`) opens `UI_战斗_结算` with type, won, rewards, record and a callback for closing.
 *    That callback closes the HUD, shows again what the battle covered, and calls `battleStage.Dispose(false)`, which ends with
 *    `QuickPage.inst.callExitBattleFirstHandler()`: it takes the player where they chose to go on the result's page.
 *    Last comes the callback in `afterFightHandlers` of the battle's type.
 *
 * To start a fight, call `startFight` or `showFight` of `src/ui/navigation/fight.ts`.
 */

/** The 3D scene. These are the defaults without a scene. */
export const battleStage = {
  /** Called to show the battle that `battleData` holds. Without a scene, playback begins at once. */
  Enter(): void {
    const { battleData } = gameData();
    battleData.StartBattle();
    battleData.SetPause(false);
  },
  /** Called to show the curtain behind a special move. `_side`: the side that performs the move; 0 hides the curtain. */
  ShowDazhaoBg(_side: BattleSide | 0): void {},
  /** Called to show the weather effect with the name `_effect` over the field, or with null to remove it. */
  ShowSky(_effect: string | null): void {},
  /**
   * Called to remove the battle from the screen. Safe at any time, also while the battle is loading. The pets are removed by
   * `battleData.DisposeBattlePetInstances()`.
   */
  Dispose(_clearRes: boolean): void {
    QuickPage.inst.callExitBattleFirstHandler();
  },
  newPet: (info: BattleInitPet, side: BattleSide): BattlePet => new BattlePet(info, side),
};

export const battleHud = {
  /** `_weather` is a `WeatherType`. */
  showSkyInfo(_weather: string): void {},
  closeSkyInfo(): void {},
};

/** The end of a battle. `battleData.type` still holds the battle's type during both calls. */
export const battleExit = {
  /** Called when the battle was played to its end. `_record` is null for a main-line fight with a trainer, which counts as won. */
  OnBattleEndFromRecord(_record: BattleRoundRecord | null): void {},
  /** Called when the battle was broken off without a result. If `_resume` is false, idle play doesn't go on, because something else begins. */
  OnBattleEndForce(_type: BattleType, _resume: boolean): void {},
};
