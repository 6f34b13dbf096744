import { Vector3 } from 'three';
import { data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { Definition } from '@/framework/constants.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ItemId } from '@/framework/ids.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { type Node3D, stageToGround } from '@/platform/scene3d/index.ts';
import { uiRoot } from '@/platform/ui/index.ts';
import { C2S_CatchPet, C2S_StartCatchPet, S2C_StartCatchPet, Vertex3 } from '@proto';
import { CatchBall } from './ball.ts';
import { CatchBallPool } from './ball-pool.ts';
import { roomEffects } from './effects.ts';

/** Values of `PetIndex` in the report of a ball that hasn't hit a pet. */
export const HIT_GROUND = -1, HIT_GIFT_BOX = -2;
/** Balls can't be thrown at ground with a larger z, because the players stand there. */
const MAX_TARGET_Z = -2.28;
/** Converts a point for the messages about throws, which carry hundredths of a unit. */
const toVertex = ({ x, y, z }: Vector3) => Vertex3.create({ X: Math.floor(100 * x), Y: Math.floor(100 * y), Z: Math.floor(100 * z) });

/** Turns taps into flying balls, and manages the balls in the room. */
export abstract class BallThrower {
  /** Item id of the ball that is thrown next. */
  selectedBallInfo: number = ItemId.精灵球;

  throwBallByMousePos(): void {
    const point = this.rayToPlane(uiRoot.pointer);
    if (point && point.z < MAX_TARGET_Z) this.throwBallByTarget(point);
  }
  /** The ground under a point of the stage. */
  rayToPlane({ x, y }: { x: number; y: number }): Vector3 | null {
    const { camera } = data().roomData;
    return camera && stageToGround(camera.getCamera(), x, y);
  }
  throwBallByTarget(target: Vector3): void {
    const { myPlayer, scene } = data().roomData;
    if (!myPlayer || !scene) return;
    const start = myPlayer.position.clone().add(new Vector3(Definition.CATCH_PLAYER_THROW_BALL_OFFSET_X, Definition.CATCH_PLAYER_THROW_BALL_OFFSET_Y, -0.01));
    const ball = this.selectedBallInfo;
    const request = C2S_StartCatchPet.create({ BallId: ball, StartPoint: toVertex(start), EndPoint: toVertex(target) });
    console.log('开始发送精灵球的数据', request, '目标点', target);
    // Show the throw at once, without waiting for the server.
    myPlayer.playThrow();
    roomEffects.playPrefabEffect('ball_aim', target);
    const onAnswer = (answer: S2C_StartCatchPet) => this.onS2C_StartCatchPet(start, target, ball, answer);
    ask(scene, request, S2C_StartCatchPet, onAnswer, { spinner: false, fail: (Code) => onAnswer(S2C_StartCatchPet.create({ Code })) });
  }
  onS2C_StartCatchPet(start: Vector3, target: Vector3, ball: number, { Code }: S2C_StartCatchPet): void {
    if (Code !== ErrorCode.Sucess) return console.log('捕捉精灵没有使用精灵球');
    this.createBall(ball, data().roomData.myPlayer, start).fire(target, true);
    AudioMgr.inst.playSound(UrlConst.Audio_丢球音效);
    ListenerMgr.inst.event(GameEventType.CatchRoom_fire, ball);
  }

  createBall(kind: number, owner: CatchBall['owner'], start: Vector3): CatchBall {
    const ball = prepare(CatchBallPool.getInstance().get(kind), kind, start);
    ball.owner = owner;
    ball.hitGroundCallback = (landed) => this.onBallHitGround(landed);
    this.pushBall(ball);
    return ball;
  }
  /** Throws a ball outside of a catch room, with a result that is known beforehand. The caller has to update and destroy the ball. */
  fireSimpleBall(kind: number, start: Vector3, target: Vector3, isCatch: boolean, scene: Node3D): CatchBall {
    const ball = new CatchBall(kind);
    scene.add(ball.root);
    ball.isStandalone = true;
    prepare(ball, kind, start);
    ball.isCatch = isCatch;
    ball.fire(target, true);
    return ball;
  }
  pushBall(ball: CatchBall): void {
    const { balls, maxBallCount } = data().roomData;
    if (balls.length >= maxBallCount) this.removeBallByIndex(0);
    balls.push(ball);
  }
  removeBallByIndex(index: number): void {
    for (const ball of data().roomData.balls.splice(index, 1)) CatchBallPool.getInstance().save(ball);
  }
  onBallHitGround(ball: CatchBall): void {
    ball.onHitGround();
    roomEffects.playPrefabEffect('ball_dust', ball.position);
    if (!isOwnBall(ball)) return;
    AudioMgr.inst.playSound(UrlConst.Audio_球落地);
    sendHit({ BallId: ball.ballId, PetIndex: HIT_GROUND, PetId: -1 });
  }
}

function prepare(ball: CatchBall, kind: number, start: Vector3): CatchBall {
  ball.creatTime = GameTimeMgr.getInstance().secondTime;
  ball.ballId = kind;
  ball.starPoint.copy(start);
  ball.position = start;
  return ball;
}

export const isOwnBall = (ball: CatchBall): boolean => !!ball.owner && ball.owner === data().roomData.myPlayer;
/** Reports to the server what a ball has hit. The scene receives the answer and finds the throw by its `BallIndex`. */
export function sendHit(fields: Parameters<typeof C2S_CatchPet.create>[0]): void {
  if (NetMgr.getInstance().isConnect()) NetMgr.getInstance().Send(C2S_CatchPet.create(fields));
}
