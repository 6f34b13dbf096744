import { GetMainMonstersTable, GetMainNpcTable } from '@/config/index.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { getPetGifId } from '@/config/queries/pets/pets.ts';
import { data, idlePlay } from '@/data/index.ts';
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
    switchMap: () => BattleScene.inst?.SwitchHangupScene(),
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
      const scene = BattleScene.inst, [own] = data().playerData.GetBattlePets(), firstOf = (team?: HangupPlayer | null) => team?.followerPets[0]?.petId;
      // Nobody walks there yet if the player has just entered the scene during a fight.
      return [firstOf(scene?.hangupScene?.player) ?? (own ? getPetGifId(own) : 0), firstOf(scene?.events.getHangupNpcInstance()) ?? getTrainerPet()];
    },
    isWalking: () => !!BattleScene.inst?.isMapMoving && !!BattleScene.inst.hangupScene?.CheckIsInstanced(),
  } satisfies typeof walk);
}

/** Species of a pet of the trainer who is fought now, or comes next. */
function getTrainerPet(): number {
  const { currentWannaHangupLevelId: level, currentWannaHangupNpcIndex: index } = data().hangupData;
  const trainer = GetMainNpcTable().Get_npcId(getMainLevel(level)?.NpcId[index])?.[0];
  return GetMainMonstersTable().Get_monsterGroupID(trainer?.MonsterGroup)?.[0]?.Petid ?? 0;
}
