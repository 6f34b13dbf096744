import { getPetId } from '@/config/queries/pets/pets.ts';
import { type BattlePet, data, idlePlay } from '@/data/index.ts';
import { logoutCallbacks } from '@/framework/higher-layers.ts';
import { registerScene } from '@/framework/scenes/scene-registry.ts';
import { systemTimer } from '@/platform/timer.ts';
import type { HangupPlayer } from '@/ui/walkers/hangup-player.ts';
import { walk } from '../hub-and-walk.ts';
import { BattleScene } from './battle-scene.ts';
import { HangupEncounterState } from './event-base.ts';
import { mapCache } from './map-cache.ts';

export function init(): void {
  registerScene(BattleScene);
  // Waits for the end of the frame, because a logout leaves the scene only after these callbacks, and the scene keeps its map then.
  logoutCallbacks.push(() => systemTimer.callLater(mapCache, mapCache.free));
  Object.assign(idlePlay, {
    isHere: () => !!BattleScene.inst,
    enterBattle() {
      // If the scene is still loading or shows the result of another battle, it shows this one itself afterwards.
      if (BattleScene.inst?.isEnter && !BattleScene.inst.isInBattle) BattleScene.inst.EnterBattle();
      return !!BattleScene.inst;
    },
    exitBattle(type, record, resume) {
      BattleScene.inst?.ExitBattleFromUI(type, record, resume);
      return !!BattleScene.inst;
    },
    switchMap: () => BattleScene.inst?.SwitchHangupScene(true),
    stopEncounters: () => BattleScene.inst?.events.Stop(),
    stopNextOpponent: (onStopped) => BattleScene.inst?.events.setBlockLevelNpcFightCallback(onStopped),
    fightStoppedOpponent: () => BattleScene.inst?.events.enterBlockLevelNpcFightNow(),
    hasOpponent: () => BattleScene.inst?.events.level.state === HangupEncounterState.Fighting,
    meetDoctor: (arrived) => BattleScene.inst?.events.initStartDoctorEvent(arrived),
    onGuideEnd() {
      BattleScene.inst?.events.enterBlockLevelNpcFightNow();
      BattleScene.inst?.events.endStartDoctorEvent();
    },
  } satisfies Partial<typeof idlePlay>);
  Object.assign(walk, {
    rivals() {
      const { team1Pets, team2Pets } = data().battleData, scene = BattleScene.inst;
      // Nobody walks there yet if the player has just entered the scene during a fight.
      const firstOf = (team: HangupPlayer | null | undefined, [fighter]: readonly BattlePet[]) => {
        const { ConfigId = 0, Shiny = 0 } = fighter?.info.PetData ?? {};
        return team?.followerPets[0]?.petId ?? getPetId(ConfigId, Shiny === 1);
      };
      return [firstOf(scene?.hangupScene?.player, team1Pets), firstOf(scene?.events.getHangupNpcInstance(), team2Pets)];
    },
    isWalking: () => !!BattleScene.inst?.isMapMoving && !!BattleScene.inst.hangupScene?.CheckIsInstanced(),
  } satisfies typeof walk);
}
