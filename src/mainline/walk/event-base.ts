import type { Vector3 } from 'three';
import type { BattleRoundRecord } from '@proto';
import { TaskBase } from '@/framework/tasks.ts';
import { updateTimer } from '@/platform/timer.ts';
import { CharacterAnimationType, CharacterDirection } from '@/ui/figures/index.ts';
import { HangupActorState, HangupPlayer, MAX_FRAME_SECONDS } from '@/ui/walkers/index.ts';
import type { BattleScene } from './battle-scene.ts';

export const HangupEncounterState = HangupActorState;
export type HangupEncounterState = HangupActorState;

/** Distances from the player in world units. `MEETING_DISTANCE`: an opponent has arrived; `GONE_DISTANCE`: a leaving opponent is out of sight. */
const MEETING_DISTANCE = 1.1;
const GONE_DISTANCE = 9;
/** Speed of somebody who comes up to the player, as a factor on the land's speed. */
const APPROACH_SPEED = 1.5;

export const getFrameSeconds = () => Math.min(updateTimer.delta / 1000, MAX_FRAME_SECONDS);

/** Encounter on the road: somebody comes up to the team. */
export abstract class HangupEventBase extends TaskBase {
  /** Distance from the player at which the character appears, in world units. */
  instanceLen = 7;
  state: HangupEncounterState = HangupEncounterState.Waiting;
  /** Speed of the character, as a factor on the land's speed. */
  moveSpeed = 1;
  npc: HangupPlayer | null = null;

  constructor(readonly battleScene: BattleScene) {
    super();
  }
  override get TaskName(): string {
    return '关卡NPC遭遇';
  }

  /** Called in each frame to move the characters of the encounter. */
  OnMapMoveUpdate(_seconds: number): void {}
  /** Override this to return true if the encounter decides what happens after the fight. Otherwise idle play goes on. */
  OnHangupBattleExit(_record: BattleRoundRecord | null): boolean {
    return false;
  }

  /** Creates the character of the encounter at a distance. It sets out when its figure has loaded, and is removed if that fails. */
  protected spawnNpc(build: (walker: HangupPlayer, at: Vector3) => unknown, ready?: (walker: HangupPlayer) => void): void {
    // The player may be standing beside the road, after losing to the boss.
    const { start } = this.battleScene.hangupScene!.land!;
    const walker = (this.npc = new HangupPlayer());
    walker.onFailed = () => this.DisposeHangupNpc();
    this.state = HangupEncounterState.GoToPlayer;
    this.moveSpeed = APPROACH_SPEED;
    build(walker, start.clone().setX(start.x + this.instanceLen));
    walker.callAfterInstance(() => {
      walker.setAnimationType(CharacterAnimationType.run);
      walker.avatar!.startAutoAnimationPlay();
      walker.state = HangupActorState.GoToPlayer;
      ready?.(walker);
    });
  }
  protected static readonly FACING = CharacterDirection.Left;

  /** Change of the character's x in this frame. It is negative, because the player stands to the left. */
  protected getStepX(seconds: number): number {
    return this.battleScene.hangupScene!.land!.velocity.x * seconds * this.moveSpeed;
  }
  protected distanceTo(walker: HangupPlayer): number {
    return Math.abs(walker.position.x - this.battleScene.hangupScene!.player!.position.x);
  }
  /** Moves the character and returns whether it has reached the player. */
  protected approach(step: number): boolean {
    const { npc } = this;
    if (this.state !== HangupEncounterState.GoToPlayer || !npc?.isInit || npc.state !== HangupActorState.GoToPlayer) return false;
    npc.moveByBattleSceneMovement(step);
    return this.distanceTo(npc) <= MEETING_DISTANCE;
  }
  protected isGone(walker: HangupPlayer): boolean {
    return this.distanceTo(walker) >= GONE_DISTANCE;
  }

  /** Stops the character and the team. */
  protected stopForMeeting(): void {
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
