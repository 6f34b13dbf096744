import { catchRoom } from '@/data/above.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { goTo } from './roads/road.ts';

/**
 * What lies at the far end of some roads. The feature there fills in its part in its `init.ts`
 * (`Object.assign(ends, { … })`); until then the road is simply shorter.
 */
export const ends = {
  /** Brings everything that the gym world shows, then goes on. */
  gymData(done: () => void): void {
    done();
  },
  /** Through the camp choice for a player without a camp. */
  enterGyms(): void {
    ends.gymData(() => goTo('GymScene'));
  },
  /** The end of a season, while the gyms are closed. */
  showGymSeason(): void {},
  /** Among those who gather for a contest; `done` runs when he is let in. */
  enterWaitingRoom(_map: number, _room: number, _done?: () => void): void {},
  enterCatchRoom(_map: number): void {},
  /** Into the room where a friend is, by `CatchPlayerStatus`: to catch there too, or to watch. */
  enterCatchRoomByFriendId(_status: number, _friend: string): void {},
  /** A scene in which guides run, and pop-ups may come by themselves. A catch room goes by the scene that led there. */
  canGuide: (): boolean => !catchRoom.isOpen() && ([SceneId.battle, SceneId.home] as unknown[]).includes(SceneMgr.getInstance().CurrentScene),
};
