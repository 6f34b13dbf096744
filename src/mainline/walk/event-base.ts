import { Vector3 } from 'three';
import type { BattleRoundRecord } from '@proto';
import { TaskBase } from '@/framework/tasks.ts';
import { updateTimer } from '@/platform/timer.ts';
import { CharacterAnimationType, CharacterDirection } from '@/ui/figures/index.ts';
import { HangupActorState, HangupPlayer, LONGEST_FRAME } from '@/ui/walkers/index.ts';
import type { BattleScene } from './battle-scene.ts';

export const HangupEncounterState = HangupActorState;
export type HangupEncounterState = HangupActorState;

/** World units between the two when they have met, and when somebody who leaves is out of sight. */
const MEETING = 1.1;
const GONE = 9;
/** Whoever comes up is faster than the land. */
const COMING = 1.5;

export const frameSeconds = () => Math.min(updateTimer.delta / 1000, LONGEST_FRAME);

/** Somebody comes up to the team on its way. */
export abstract class HangupEventBase extends TaskBase {
  /** So far before the player he appears. */
  instanceLen = 7;
  state: HangupEncounterState = HangupEncounterState.Waiting;
  /** Factor on the land's speed. */
  moveSpeed = 1;
  npc: HangupPlayer | null = null;

  constructor(readonly battleScene: BattleScene) {
    super();
  }
  override get TaskName(): string {
    return '关卡NPC遭遇';
  }

  OnMapMoveUpdate(_seconds: number): void {}
  /** True: he decides what happens after the fight. */
  OnHangupBattleExit(_record: BattleRoundRecord | null): boolean {
    return false;
  }

  /** Builds somebody at the far end; he sets out when his figure is there, and is forgotten when it can't be loaded. */
  protected bring(build: (walker: HangupPlayer, at: Vector3) => unknown, ready?: (walker: HangupPlayer) => void): void {
    const { player } = this.battleScene.hangupScene!;
    const [x, y, z] = player!.avatar!.directionVector3;
    const walker = (this.npc = new HangupPlayer());
    walker.failed = () => this.DisposeHangupNpc();
    this.state = HangupEncounterState.GoToPlayer;
    this.moveSpeed = COMING;
    build(walker, new Vector3(x, y, z).multiplyScalar(this.instanceLen).add(player!.position));
    walker.callAfterInstance(() => {
      walker.setAnimationType(CharacterAnimationType.run);
      walker.avatar!.startAutoAnimationPlay();
      walker.state = HangupActorState.GoToPlayer;
      ready?.(walker);
    });
  }
  protected static readonly FACING = CharacterDirection.Left;

  /** The way of this frame, towards the player. */
  protected stepOf(seconds: number): number {
    return this.battleScene.hangupScene!.land!.velocity.x * seconds * this.moveSpeed;
  }
  protected distanceTo(walker: HangupPlayer): number {
    return Math.abs(walker.position.x - this.battleScene.hangupScene!.player!.position.x);
  }
  /** Moves him on; true when he has arrived. */
  protected comesUp(step: number): boolean {
    const { npc } = this;
    if (this.state !== HangupEncounterState.GoToPlayer || !npc?.isInit || npc.state !== HangupActorState.GoToPlayer) return false;
    npc.moveByBattleSceneMovement(step);
    return this.distanceTo(npc) <= MEETING;
  }
  protected isGone(walker: HangupPlayer): boolean {
    return this.distanceTo(walker) >= GONE;
  }

  /** Both stand still. */
  protected meet(): void {
    this.npc?.stop();
    this.battleScene.isMapMoving = false;
    this.state = HangupEncounterState.Fighting;
  }

  DisposeHangupNpc(): void {
    this.npc?.disponse();
    this.npc = null;
    this.state = HangupEncounterState.Waiting;
  }
  override Reset(): void {
    super.Reset();
    updateTimer.clearAll(this);
    this.DisposeHangupNpc();
  }
}
