/*
 * Plays a scripted catch from start to end. Entering builds the room, the player and one pet for
 * each id of the chosen kind, then opens the guide window for that kind and hands it this scene.
 * `throwAt` records the target and fires a ball, which `update` moves every 25 ms until it comes
 * near the target; if the throw catches, `absorb` then makes the pet vanish. Ball, index and
 * target position always belong to the latest throw, and `OnLeave` stops everything that is
 * pending before it destroys the figures.
 */
import { Vector3 } from 'three';
import { STARTER_SPECIES } from '@/config/queries/pets/pets.ts';
import { data, guide } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { ItemId } from '@/framework/ids.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { getSceneClass } from '@/framework/scenes/scene-registry.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { Handler } from '@/platform/handler.ts';
import { loadScene, type Node3D, type SceneView, worldToStage } from '@/platform/scene3d/index.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import { killTweens, tweenValues } from '@/platform/tween.ts';
import { parts, type UIComponent, UIPackage } from '@/platform/ui/index.ts';
import { Character3D, CharacterDirection, type Effect, Pet3D } from '@/ui/figures/index.ts';
import { showUI } from '@/ui/functions.ts';
import { setPlayerHUD } from '@/ui/presenters/labels.ts';
import { closeWindow, findWindowClass, getWindow } from '@/ui/windows/registry.ts';
import { addSceneFiles, sceneUrl } from '../room/files.ts';
import { HUD_WINDOW } from '../room/hud.ts';
import { UI_通用_默认捕捉房间界面 } from '../room/default-window.ts';
import { CatchRoomMgr } from '../room/manager.ts';
import type { CatchBall } from '../room/throws/ball.ts';
import { UI_引导_辅助捕捉界面 } from './single-pet.ts';
import { UI_引导_辅助捕捉界面三选一 } from './starter-choice.ts';

export const GuideCatchType = { 三初伴: 0, 斐洛蛟: 1 } as const;
/**
 * The order of the ids matters: it gives each pet its place on the floor and the index that
 * `throwAt` expects.
 */
const PET_IDS_BY_TYPE: Record<number, readonly number[]> = { [GuideCatchType.三初伴]: STARTER_SPECIES, [GuideCatchType.斐洛蛟]: [ItemId.斐洛蛟] };

const SCENE_ID = 9001, STEP_MS = 25;
/** `PET_GAP`: distance between two pets, wide enough for a thumb. `LABEL_OFFSET_Y`: pixels from the player's feet up to the name. */
const PET_GAP = 4, LABEL_OFFSET_Y = 90;
/** Largest squared distance at which the ball hits its pet. */
const HIT_DISTANCE_SQUARED = 0.5;

/** Point on the stage where a pet stands. */
export interface StagePoint {
  x: number;
  y: number;
}

/** Catch room for guides, without a server. The pets stand still, and it is decided beforehand which throw catches. */
export class GuideCatchRoom extends BaseScene {
  static override readonly key = 'GuideCatchRoom';
  /**
   * Set from `OnEnter` until `OnLeave`, so code outside the room has to expect null.
   */
  static inst: GuideCatchRoom | null = null;

  /**
   * Only y and z last: `OnEnter` replaces x with that of the camera.
   */
  readonly playerPos = new Vector3(6.35, 0, 1.5);
  /** Position of the pet at which the last ball was thrown. */
  readonly targetPosition = new Vector3(2, 0.45, -10);
  ball: CatchBall | null = null;
  targetIndex = 0;
  private scene: SceneView | null = null;
  private player: Character3D | null = null;
  private pets: Pet3D[] = [];
  private catchType: number = GuideCatchType.三初伴;
  private effect: Effect | null = null;

  /**
   * The kind has to be known before `OnEnter`, which picks the pets and the guide window by it.
   * Without an argument it is the choice of three.
   */
  override OnInit([kind = GuideCatchType.三初伴]: unknown[]): void {
    this.catchType = Number(kind);
    const group = this.needLoadRes;
    group.addTables('pet', 'petrarity', 'born', 'kivaronPool', 'petdirection', 'catchMap', 'mapmonster', 'pettype', 'cost', 'catchRandomEventGroup', 'catchAuxiliarySkill');
    addSceneFiles(group, SCENE_ID);
  }

  override OnEnter(): void {
    GuideCatchRoom.inst = this;
    const scene = (this.scene = loadScene(sceneUrl(SCENE_ID))!.show()), camera = scene.camera()!, room = data().roomData;
    AudioMgr.inst.playBGM(UrlConst.Audio_BGM_野外捕捉);
    // Comes before `addPlayer`, which puts the player's name into the `layer_talk` of this window.
    room.defaultUI = showUI(UI_通用_默认捕捉房间界面);
    room.defaultUI.initByGuide();
    this.playerPos.x = camera.localPosition.x;
    this.addPlayer(scene, camera);
    // Centres the row of pets on the player. Three pets stand at x - 4, x and x + 4; a single one
    // stands straight ahead, as its offset is 0.
    const ids = PET_IDS_BY_TYPE[this.catchType]!, first = this.playerPos.x - (PET_GAP * (ids.length - 1)) / 2;
    const places = ids.map((_, i) => new Vector3(first + PET_GAP * i, this.targetPosition.y, this.targetPosition.z));
    this.targetPosition.copy(places[0]!);
    ids.forEach((id, i) => this.addPet(id, i, places[i]!, scene, camera));
    const stagePoints = places.map((at) => worldToStage(camera, at));
    if (this.catchType === GuideCatchType.斐洛蛟) showUI(UI_引导_辅助捕捉界面, this, stagePoints[0]!);
    else showUI(UI_引导_辅助捕捉界面三选一, this, ids, places, stagePoints);
    // The HUD is looked up by name and left out if no such window is registered.
    const hud = findWindowClass(HUD_WINDOW);
    if (hud) {
      showUI(hud);
      getWindow('UI_捕捉_房间界面')?.initByGuide(SCENE_ID);
    }
    // The loop runs in milliseconds but passes seconds, so `update` gets 0.025 at each step.
    gameTimer.fixedLoop(STEP_MS, this, this.update, [STEP_MS / 1000]);
  }
  private addPlayer(scene: Node3D, camera: Node3D): void {
    const { info } = data().playerData, me = info.Player!, { HeadImage = 0, BodyImage = 0, FootImage = 0 } = me.MapImage ?? {};
    this.player = new Character3D().init(HeadImage, BodyImage, FootImage).addToScene(scene, camera, this.playerPos).addShadow().setDirection(CharacterDirection.Up).setStop();
    const label = UIPackage.createObject('通用', '通用_房间_玩家顶部信息') as UIComponent, { x, y } = worldToStage(camera, this.playerPos);
    data().roomData.defaultUI!.layer_talk.addChild(label);
    setPlayerHUD(me.Name, me.Level, label);
    // The label has its texts by now, so the widths are right. With a level 30 wide and a name 70
    // wide, the name begins at 36, the whole is 106 wide, and the label moves 53 to the left of
    // the player.
    const { label_lv: level, txt_name: name } = parts(label, '通用/通用_房间_玩家顶部信息'), at = label.parent!.stageToLocal(x, y);
    name.x = level.width + 6;
    label.setXY(at.x - (name.x + name.width) / 2, at.y - LABEL_OFFSET_Y - label.height);
  }
  private addPet(id: number, index: number, at: Vector3, scene: Node3D, camera: Node3D): void {
    // Stored before it has loaded, so the index is right in whatever order the pets finish. Until
    // then `isInit` keeps `update` from animating it.
    const pet = (this.pets[index] = new Pet3D(id));
    pet.startInitAsync(Handler.create(this, () => {
      pet.addToScene(scene, camera, at).addShadow(new Vector3(0, 0, -0.5)).setDirection(CharacterDirection.Down).startAutoBumpAnimation();
    }));
  }

  // --- a throw ---

  /** Throws a ball at a pet. `catches`: whether the ball catches it. */
  throwAt(index: number, at: Vector3, kind: number, catches: boolean): void {
    this.targetIndex = index;
    this.targetPosition.copy(at);
    // A new throw ends the previous one, so there is at most one ball to move.
    this.ball?.destroy();
    this.ball = CatchRoomMgr.getInstance().fireSimpleBall(kind, this.playerPos, at, catches, this.scene!);
    AudioMgr.inst.playSound(UrlConst.Audio_丢球音效);
  }
  private update(seconds: number): void {
    // The guide was skipped, or ended while the room still loaded.
    if (!guide.isGuiding()) {
      // Stopped first, or the next step would ask for the change of scene again.
      gameTimer.clear(this, this.update);
      return SceneMgr.getInstance().GoTo(getSceneClass('BattleScene'));
    }
    const { ball, targetPosition } = this;
    this.player?.updateAnimation();
    for (const pet of this.pets) if (pet.isInit) pet.updateAnimation();
    if (!ball) return;
    ball.update(seconds);
    // The distance stays squared, so 0.5 means about 0.71 units. `isReadyOnWait` lets the hit
    // count once, though the ball stays within reach during later steps.
    if (!ball.isReadyOnWait && ball.position.distanceToSquared(targetPosition) <= HIT_DISTANCE_SQUARED) {
      ball.isReadyOnWait = true;
      ball.doWait(() => {
        if (ball.isCatch) this.absorb(ball);
        ball.doCatchResult();
      });
    }
    // The ball is kept until it reports that its result is over. Clearing the field then lets
    // `update` return early until the next throw.
    if (!ball.dead) return;
    ball.destroy();
    this.ball = null;
  }
  private absorb(ball: CatchBall): void {
    // Cloned because the effect starts 250 ms later, and another throw may have overwritten
    // `targetPosition` by then.
    const { scene } = this, pet = this.pets[this.targetIndex], at = this.targetPosition.clone();
    AudioMgr.inst.playSound(UrlConst.Audio_精灵球正在吸收精灵);
    gameTimer.once(250, this, () => {
      this.effect = CatchRoomMgr.getInstance().playerEffectAt(scene!, ball.ballId, at, (effect) => {
        effect.playAni('jinglingqiu_kai');
        gameTimer.once(250, this, () => effect.playAni('jinglingqiu_guan'));
      });
    });
    // Counted from the start of the absorption, not from the effect, which thus has about 2250 ms
    // to open, close and fade from view.
    gameTimer.once(2500, this, () => {
      this.effect?.destroy();
      this.effect = null;
    });
    // A pet that is still loading has no root to move, so only the sound and the effect play.
    if (!pet?.root) return;
    const { localPosition, localScale } = pet.root, { y } = localPosition;
    // The pet rises by 1 and shrinks to 0.3 of its size: at `part` 0.5 it is 0.5 higher, at scale
    // 0.65. The height is reckoned from the `y` read beforehand, so the steps don't add up.
    tweenValues(this, 0, 1, 0.5, ([part]) => {
      localPosition.y = y + part!;
      localScale.setScalar(1 - 0.7 * part!);
    }).ease('quintIn').onEnd(() => pet.disponse());
  }

  override OnLeave(): void {
    // Timers and tweens go first, since their callbacks use the ball, the pets and the scene
    // destroyed below.
    clearTimers(this);
    killTweens(this);
    const { catchSceneData, roomData } = data();
    // The radar's guide wrote this pet into the player's data without a request, with time left on
    // it. Clearing it keeps the radar from offering it after the guide.
    if (this.catchType === GuideCatchType.斐洛蛟) Object.assign(catchSceneData.radarPet, { PetId: 0, PetStartTime: 0 });
    roomData.defaultUI = null;
    for (const window of ['UI_引导_辅助捕捉界面', 'UI_引导_辅助捕捉界面三选一']) closeWindow(window);
    this.effect?.destroy();
    this.ball?.destroy();
    for (const figure of [this.player, ...this.pets]) figure?.disponse();
    this.scene?.destroy();
    this.effect = this.ball = this.player = this.scene = null;
    this.pets = [];
    GuideCatchRoom.inst = null;
  }
}
