/*
 * Runs one scripted meeting: a character comes up to the team, halts it, and stays until leaveNpc
 * sends it on. A frame loop waits for the right moment to spawn it, then OnMapMoveUpdate drives
 * the approach and the departure according to the shared state. Both ways out end in finish.
 */
import { GetNpcTable } from '@/config/index.ts';
import { updateTimer } from '@/platform/timer.ts';
import { CharacterDirection } from '@/ui/figures/index.ts';
import { HangupEncounterState, HangupEventBase } from './event-base.ts';

const DOCTOR_NPC_ID = 803005;

/** Encounter with the doctor, for the first guide. */
export class HangupEventDoctor extends HangupEventBase {
  /** Called when the doctor has arrived. */
  enterNpcCallBack: (() => void) | null = null;
  /** Called when the doctor is out of sight. */
  endCallback: (() => void) | null = null;

  override OnExecute(): void {
    super.OnExecute();
    updateTimer.frameLoop(1, this, this.wait);
  }
  private wait(): void {
    const { isMapMoving, hangupScene: scene } = this.battleScene;
    // Spawning leaves Waiting at once, so only one doctor comes. A figure that fails to load
    // restores Waiting, and the next frame tries again.
    if (this.state !== HangupEncounterState.Waiting || !isMapMoving || !scene?.CheckIsInstanced()) return;
    const { camera, view } = scene.land!;
    this.spawnNpc((walker, at) => walker.initWithNpc(GetNpcTable().Get(DOCTOR_NPC_ID)?.Npcmapres ?? '', camera, view, at, HangupEventBase.FACING));
  }

  override OnMapMoveUpdate(seconds: number): void {
    const { npc } = this;
    if (!npc || !this.battleScene.hangupScene?.CheckIsInstanced()) return;
    const step = this.getStepX(seconds);
    if (this.state === HangupEncounterState.Leaving) {
      npc.moveByBattleSceneMovement(step * npc.leaveMoveSpeed);
      // The distance is absolute: from about 1.1 it shrinks as the doctor passes the player, then
      // grows to 9.
      if (this.isGone(npc)) this.finish();
    } else if (this.approach(step)) {
      this.stopForMeeting();
      npc.avatar?.showExclaim(1.2, false);
      const { enterNpcCallBack } = this;
      // Cleared first, so the callback can set a new one.
      this.enterNpcCallBack = null;
      enterNpcCallBack?.();
    }
  }

  /** Lets the doctor walk away. */
  leaveNpc(): void {
    // The encounter was called off before the doctor's figure had loaded.
    if (!this.npc?.isInit) return this.finish();
    this.state = HangupEncounterState.Leaving;
    this.battleScene.isMapMoving = true;
    this.npc.moveDown(CharacterDirection.Left);
  }
  private finish(): void {
    // Disposal returns the state to Waiting, in which a running loop would spawn another doctor.
    updateTimer.clearAll(this);
    this.DisposeHangupNpc();
    // Another encounter may have taken the slot.
    if (this.battleScene.currentHangupEvent === this) this.battleScene.currentHangupEvent = null;
    this.IsDone = true;
    this.endCallback?.();
  }
}
