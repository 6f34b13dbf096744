import type { BattleRoundRecord } from '@proto';
import { TaskMgr } from '@/framework/tasks.ts';
import type { BattleScene } from './battle-scene.ts';
import { HangupEncounterState } from './event-base.ts';
import { HangupEventDoctor } from './event-doctor.ts';
import { HangupEventLevel } from './event-level.ts';
import type { HangupPlayer } from '@/ui/walkers/index.ts';
import { OnSendChatEvent } from './idle-event.ts';

/** The encounters of the idling team. Each visit to the scene creates a new instance. */
export class HangupEventMgr extends TaskMgr {
  /** The latest instance. It is kept when the player leaves the scene. */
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

  /** The next opponent stops before the player instead of fighting, and `onStopped` is called. */
  setBlockLevelNpcFightCallback(onStopped: () => void): void {
    this.level.enterNpcCallBack = onStopped;
  }
  /** Begins the fight that a guide delays. If the opponent hasn't arrived yet, the fight begins as soon as they do. */
  enterBlockLevelNpcFightNow(): void {
    this.level.enterNpcCallBack = null;
    if (this.level.isFightBlocked) this.level.onStartNpcFighting();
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
