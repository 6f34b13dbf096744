import { Vector3 } from 'three';
import { CatchRoomData } from '@/data/catch/catch-room-data.ts';
import { data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { Definition } from '@/framework/constants.ts';
import { UrlConst } from '@/framework/url-const.ts';
import type { C2S_CatchPet } from '@proto';
import type { CatchBall } from './ball.ts';
import type { CatchBox } from '../figures/box.ts';
import { roomEffects } from './effects.ts';
import { CatchRoomMgr } from '../manager.ts';
import type { CatchPet } from '../figures/pet.ts';
import { HIT_GIFT_BOX, isOwnBall } from './throws.ts';

export type Hit = NonNullable<Parameters<typeof C2S_CatchPet.create>[0]>;

const center = new Vector3();
/** Squared distance from the ball to the middle of the pet or box that stands at `place`. */
function getDistanceSquared(ball: CatchBall, place: Vector3): number {
  center.copy(place);
  center.y += Definition.PET_RADIUS;
  center.z += Definition.PET_OFFSET_Z_FOR_COLLIDE;
  return center.distanceToSquared(ball.position);
}

/** Moves the balls of the room and finds out what they hit. */
export class BallPhysics {
  constructor(private readonly reportHit: (hit: Hit) => void) {}

  /** Largest squared distance at which a ball hits a pet. Not a radius, despite the name: 0.75 stands for a distance of 0.87. */
  readonly checkRadius = Definition.PET_RADIUS * 0.1 * ConfigHelper.getGlobalConfigNum('petBallCatchArea');

  /** Moves all balls, and removes those that are dead or too old. */
  updateBall(seconds: number): void {
    const { balls } = data().roomData, oldest = GameTimeMgr.getInstance().secondTime - CatchRoomData.BallLifeTime;
    const isTooOld = (ball: CatchBall) => ball.creatTime < oldest;
    for (const ball of balls) {
      // The page was hidden during the throw. The server refuses reports that come so late, and the player would see the error.
      if (isTooOld(ball)) continue;
      ball.update(seconds);
      if (ball.isFlying()) this.detectHit(ball);
    }
    for (let i = balls.length - 1; i >= 0; i--) if (balls[i]!.dead || isTooOld(balls[i]!)) CatchRoomMgr.getInstance().removeBallByIndex(i);
  }

  /** Checks whether the ball hits a pet or a box. Only the first hit counts. */
  private detectHit(ball: CatchBall): void {
    for (const pet of data().roomData.petMap.values()) {
      if (pet.isInit && getDistanceSquared(ball, pet.position) <= this.checkRadius) return this.ballOnWait(ball, pet);
    }
    for (const box of data().roomData.catchBoxs) {
      if (box.position && getDistanceSquared(ball, box.position) <= Definition.BoxWith ** 2) return this.onHitBox(box, ball);
    }
  }
  /** Called when a ball hits a pet. */
  private ballOnWait(ball: CatchBall, pet: CatchPet): void {
    ball.targetPet = pet;
    const { PetIndex, PetId } = pet.info;
    this.onHit(ball, { PetIndex, PetId });
  }
  private onHitBox(box: CatchBox, ball: CatchBall): void {
    ball.targetbox = box;
    const { TableId: EventTableId, Track } = box.info;
    this.onHit(ball, { PetIndex: HIT_GIFT_BOX, EventTableId, Track });
  }
  /**
   * Reports a hit by the player's own ball to the server, which decides whether the ball catches its target. Other players' balls just fall:
   * if one of them has caught something, the server sends a message.
   */
  private onHit(ball: CatchBall, target: Hit): void {
    ball.isReadyOnWait = true;
    roomEffects.playPrefabEffect('ball_hit', ball.position);
    if (isOwnBall(ball)) AudioMgr.inst.playSound(UrlConst.Audio_球命中);
    ball.doWait(() => {
      if (isOwnBall(ball)) return this.reportHit({ BallId: ball.ballId, BallIndex: ball.ballIndex, ...target });
      ball.isCatch = false;
      ball.doCatchResult();
    });
  }
}
