import { catchRoom } from '@/data/higher-layers.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { goTo } from './navigation/navigate.ts';
import { isWindowShown } from './windows/registry.ts';

/**
 * Functions that open features which this layer can't import. Each feature overrides its own functions in its `init.ts`
 * (`Object.assign(featureHooks, { … })`); the ones below are the defaults for a build without the feature.
 */
export const featureHooks = {
  /** Loads the data that the gym world shows, then calls `done`. A player without a camp has to choose one first. */
  loadGymWorld(done: () => void): void {
    done();
  },
  enterGyms(): void {
    featureHooks.loadGymWorld(() => goTo('GymScene'));
  },
  /** Called when the player goes to the gyms while they are closed: shows how the last season ended. */
  showGymSeason(): void {},
  /** Called to enter the waiting room of a contest. `_done` runs when the player has been let in. */
  enterWaitingRoom(_map: number, _room: number, _done?: () => void): void {},
  enterCatchRoom(_map: number): void {},
  /** Called to enter the catch room where a friend is. `_status` is a `CatchPlayerStatus`: catch there too, or only watch. */
  enterCatchRoomByFriendId(_status: number, _friend: string): void {},
  /**
   * Whether guides may run and pop-ups may open by themselves: only in the idle scene, and in the city unless a full-screen window covers it.
   * `CurrentScene` stays the same in a catch room and while the next scene loads, so both are checked separately. A pop-up that opened during a
   * change of scene would close unseen.
   */
  canGuide(): boolean {
    const { CurrentScene: scene, enteredSceneKey } = SceneMgr.getInstance();
    return !!enteredSceneKey && !catchRoom.isOpen() && (scene === SceneId.battle || (scene === SceneId.home && isWindowShown('UI_主城_主界面')));
  },
};
