import type { BattleRoundRecord } from '@proto';
import { TaskMgr } from '@/framework/tasks.ts';
import type { BattleScene } from './battle-scene.ts';
import { HangupEncounterState } from './event-base.ts';
import { HangupEventDoctor } from './event-doctor.ts';
import { HangupEventLevel } from './event-level.ts';
import type { HangupPlayer } from '@/ui/walkers/index.ts';
import { OnSendChatEvent } from './idle-event.ts';

/** Who comes up to the idling team, and when. Each visit of the scene has one of its own. */
export class HangupEventMgr extends TaskMgr {
  /** The last one made; it stays when the scene is left. */
  static inst: HangupEventMgr | null = null;
  static Instance(scene: BattleScene): HangupEventMgr {
    return (this.inst = new HangupEventMgr(scene));
  }

  readonly level: HangupEventLevel;
  private doctor: HangupEventDoctor | null = null;
  readonly OnSendChatEvent = OnSendChatEvent;

  private constructor(private readonly scene: BattleScene) {
    super(false, null);
    this.level = new HangupEventLevel(scene);
    this.AddTask(this.level, false);
  }

  updateHangupLevelMapMove(seconds: number): void {
    this.level.OnMapMoveUpdate(seconds);
  }
  exitHangupEventBattle(record: BattleRoundRecord | null): void {
    this.level.OnHangupBattleExit(record);
  }
  checkHangupEventIsGoingToPlayer(): boolean {
    return this.level.state === HangupEncounterState.GoToPlayer;
  }
  getHangupNpcInstance(): HangupPlayer | null {
    return this.level.npc;
  }
  diposeHangupEventLevel(): void {
    this.level.DisposeHangupNpc();
  }
  startLevelNPCInstance(): void {
    this.level.startInstance();
  }

  // --- for guides ---

  /** The next trainer who arrives stands still and runs this. */
  setBlockLevelNpcFightCallback(held: () => void): void {
    this.level.enterNpcCallBack = held;
  }
  enterBlockLevelNpcFightNow(): void {
    this.level.enterNpcCallBack = null;
    if (this.level.isHeld) this.level.onStartNpcFighting();
  }
  initStartDoctorEvent(arrived: () => void): void {
    const doctor = (this.doctor = this.scene.currentHangupEvent = new HangupEventDoctor(this.scene));
    doctor.enterNpcCallBack = arrived;
    this.AddTask(doctor);
  }
  endStartDoctorEvent(): void {
    this.doctor?.leaveNpc();
    this.doctor = null;
  }
}
