import type { BattleInitPet, BattleRoundRecord } from '@proto';
import { QuickPage } from '@/framework/scenes/quick-page.ts';
import type { BattleType } from '../enums.ts';
import { gameData } from '../root.ts';
import type { BattleSide } from './kinds.ts';
import { BattlePet } from './pet.ts';

/**
 * What a battle's playback drives. Nobody is needed: a battle also plays unseen, in the background and in tests. Each feature fills
 * its part in its `init.ts`: `Object.assign(battleStage, { … })`.
 *
 * A battle that is shown goes like this:
 * 1. `battleData.Init(type, teams)` makes the pets with `newPet` and gives the first six of each side their positions.
 * 2. `battleStage.Enter()` pauses playback, loads the scene for `battleData.type`, opens the HUD and brings in every living pet that
 *    has a `posIndex`.
 * 3. The HUD calls `battleData.StartBattle()` when it shows, then, at the end of that frame, sets the game timer's scale to the
 *    battle speed and calls `SetPause(false)`. It draws `battleData.weather`, which is there when a battle is shown again.
 * 4. Playback calls the pets, `ShowDazhaoBg`, `showSkyInfo` and `closeSkyInfo`, and raises `BattlePetOn` (a waiting pet takes a
 *    fallen one's place) and `ChatBattleReportChange` (new lines in `GetReports()`).
 * 5. At the end `battleExit` (`src/battle/play/way-out.ts`) opens `UI_战斗_结算` with type, won, rewards, record and what to do on closing, closes the
 *    HUD, shows again what the battle covered, and calls `battleStage.Dispose(false)`, which ends with `QuickPage.inst.callExitBattleFirstHandler()`:
 *    where the player goes from there, if he has chosen it on the result's page. Then comes what follows fights of that kind, `afterFight`.
 *
 * Fights begin by `startFight` and `showFight` of `src/ui/roads/fight.ts`.
 */

/** The 3D scene. */
export const battleStage = {
  /** Shows the battle that `battleData` was prepared for. */
  Enter(): void {
    const { battleData } = gameData();
    battleData.StartBattle();
    battleData.SetPause(false);
  },
  /** The curtain behind a special move: the side that makes it, 0 for none. */
  ShowDazhaoBg(_side: BattleSide | 0): void {},
  /** Weather over the field, by the name of its effect. */
  ShowSky(_effect: string | null): void {},
  /** The shown battle is over. Safe at any time, while loading too. Pets are disposed through `battleData.DisposeBattlePetInstances()`. */
  Dispose(_clearRes: boolean): void {
    QuickPage.inst.callExitBattleFirstHandler();
  },
  newPet: (info: BattleInitPet, side: BattleSide): BattlePet => new BattlePet(info, side),
};

export const battleHud = {
  /** A `WeatherType`. */
  showSkyInfo(_weather: string): void {},
  closeSkyInfo(): void {},
};

/** The way out. `battleData.type` still names the battle during both calls. */
export const battleExit = {
  /** Played to its end; without a record when it was a plain fight of the main line, which counts as won. */
  OnBattleEndFromRecord(_record: BattleRoundRecord | null): void {},
  /** Broken off without a result. Without `resume` idle play stays where it is: something else begins. */
  OnBattleEndForce(_type: BattleType, _resume: boolean): void {},
};
