import { C2S_GetRandFriend, type Player, S2C_GetRandFriend } from '@proto';
import type { Vector3 } from 'three';
import { data, loginNote } from '@/data/index.ts';
import { startup } from '@/framework/higher-layers.ts';
import { CommScene } from '@/framework/scenes/comm-scene.ts';
import { Definition } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { ListenerMgr } from '@/framework/events.ts';
import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask, silentOptions } from '@/net/ask.ts';
import { Handler } from '@/platform/handler.ts';
import { loadScene, type Node3D, type SceneView } from '@/platform/scene3d/index.ts';
import { clearTimers, gameTimer, updateTimer } from '@/platform/timer.ts';
import { escapeMarkup } from '@/platform/ui/index.ts';
import { CharacterAnimationType, CharacterDirection } from '@/ui/figures/index.ts';
import { UIMgr } from '@/ui/index.ts';
import { Scene3D } from '@/ui/scenes/scene-3d.ts';
import { HangupPlayer } from '@/ui/walkers/index.ts';
import { Land } from './land.ts';
import { mapCache } from './map-cache.ts';
import { hidePlate, placePlate, showPlate } from './name-plates.ts';

export const MapMoveType = { Walk: 0, Run: 1 } as const;
export type MapMoveType = (typeof MapMoveType)[keyof typeof MapMoveType];

const { HANGUP_MAP_MOVE_SPEED_WALK: WALK_SPEED, HANGUP_MAP_MOVE_SPEED_RUN: RUN_SPEED, HANGUP_MAP_WALK_CONTINUE_TIME: WALK_SECONDS } = Definition;
const STRANGER_COUNT = 5;
const OWN_NAME_COLOR = '#FFFF00';

/** The land that the idling team walks over. The team stays in its place and the land moves. */
export class HangupScene extends Scene3D {
  static inst: HangupScene | null = null;

  currentMapName = '';
  /** Called with the loaded part of the map, 0 to 1. */
  onLoadItemCompelete: ((part: number) => void) | null = null;
  /** Called when the map has loaded or can't be loaded. */
  onLoaded: (() => void) | null = null;
  player: HangupPlayer | null = null;
  /** Other players, who stand beside the road. */
  scenePlayerList: HangupPlayer[] = [];
  land: Land | null = null;
  private loadSceneGroup = new LoadGruopInfo();
  private view: SceneView | null = null;
  private _isSceneActive = true;
  private _isMapMoving = false;
  private _mapMoveType: MapMoveType = MapMoveType.Walk;
  /** Seconds until the team runs again. */
  private walkContinueTime = WALK_SECONDS;
  /** Other players to place beside the road. The server may send them before the map has loaded. */
  private strangers: Player[] = [];

  override Load(name: string): void {
    HangupScene.inst = this;
    this.currentMapName = name;
    console.log('加载挂机场景:', name);
    if (!CopyrightMgr.getInstance().isCopyright) this.GetRandomFriend();
    this.loadSceneGroup = CommScene.addLand(new LoadGruopInfo(), name)
      .onItemCompletion(Handler.create(this, (part: number) => this.onLoadItemCompelete?.(part), [], false))
      .onCompletion(Handler.create(this, this.handleLoaded));
    // Starts loading at the end of the frame: opening the scene's windows takes long enough, and nothing is drawn before that anyway.
    updateTimer.callLater(this.loadSceneGroup, this.loadSceneGroup.start);
  }

  private handleLoaded(ok: boolean): void {
    this.view = mapCache.take(this.currentMapName) ?? (ok ? loadScene(UrlConst.getSceneUrl(this.currentMapName)) : null);
    this.onLoaded?.();
    if (!this.view) return this.fail();
    this.view.show(0);
    const me = data().playerData.info.Player!, land = (this.land = new Land(this.view));
    this.player = this.instancePlayer(me, CharacterDirection.Right, land.start);
    showPlate(0, `[color=${OWN_NAME_COLOR}]${escapeMarkup(me.Name)}[/color]`);
    this.mapMoveType = MapMoveType.Walk;
    this.isMapMoving = this._isMapMoving;
    this.SetActive(this._isSceneActive);
    this.placeStrangers();
    updateTimer.frameLoop(1, this, this.placePlates);
  }
  private fail(): void {
    this.loadSceneGroup.clearRes();
    loginNote.showShowPreError = '进入场景失败';
    startup.backToLoginScene(true);
  }

  // --- movement ---

  override Update(seconds: number): void {
    if (!this.land || !this._isSceneActive) return;
    this.land.move(seconds);
    if (this.walkContinueTime >= 0) this.walkContinueTime -= seconds;
    if (this.walkContinueTime <= 0 && this._mapMoveType === MapMoveType.Walk) this.mapMoveType = MapMoveType.Run;
  }
  get isMapMoving(): boolean {
    return this._isMapMoving;
  }
  set isMapMoving(on: boolean) {
    this._isMapMoving = on;
    const { player } = this;
    if (on) player?.avatar?.setPlay();
    else {
      this.mapMoveType = MapMoveType.Walk;
      player?.avatar?.setStop();
    }
  }
  get mapMoveType(): MapMoveType {
    return this._mapMoveType;
  }
  /** After each stop the team walks a little before it runs again. */
  set mapMoveType(type: MapMoveType) {
    const isRun = type === MapMoveType.Run;
    this._mapMoveType = type;
    this.player?.setAnimationType(isRun ? CharacterAnimationType.run : CharacterAnimationType.walk);
    this.mapSpeed = isRun ? RUN_SPEED : WALK_SPEED;
    if (!isRun) this.walkContinueTime = WALK_SECONDS;
  }
  set mapSpeed(unitsPerSecond: number) {
    if (this.land) this.land.speed = unitsPerSecond;
  }

  // --- characters ---

  /** Whether land and player have loaded and are visible. */
  CheckIsInstanced(): boolean {
    return !!this.land && this._isSceneActive && this.isPlayerInit();
  }
  isPlayerInit(): boolean {
    return this.player?.isInit ?? false;
  }
  instancePlayer(info: Player, direction: CharacterDirection, position: Vector3): HangupPlayer {
    const walker = new HangupPlayer().initWithCharacter(info, this.land!.camera, this.view!, position, direction);
    walker.avatar!.startAutoAnimationPlay().setStop();
    return walker;
  }
  instancePlayerFollowPets(): void {
    this.player?.createFollowPetsByPlayerInfo();
  }

  /** Requests some other players and places them beside the road. They needn't be friends. */
  GetRandomFriend(): void {
    ask(this, C2S_GetRandFriend.create({ Count: STRANGER_COUNT }), S2C_GetRandFriend, ({ PlayerList }) => {
      this.strangers = PlayerList;
      this.placeStrangers();
    }, silentOptions);
  }
  private placeStrangers(): void {
    const { land, strangers } = this;
    if (!land || this.scenePlayerList.length) return;
    land.roadsidePlaces.slice(0, strangers.length).forEach(({ marker, segment }, i) => {
      const info = strangers[i]!, at = marker.position.clone().setY(0);
      const walker = this.instancePlayer(info, Math.random() > 0.5 ? CharacterDirection.Left : CharacterDirection.Right, at);
      attachToSegment(walker, segment);
      this.scenePlayerList.push(walker);
      showPlate(i + 1, escapeMarkup(info.Name), () => UIMgr.getInstance().OpenOtherPlayerInfoWindow(info.Id, info.ShowSvrId));
      this.attachPets(walker, segment);
    });
  }
  /** Attaches each pet of a walker to the land as soon as it has loaded. A pet whose picture is missing must not hold up the others. */
  private attachPets(walker: HangupPlayer, segment: Node3D): void {
    const waiting = new Set(walker.followerPets);
    const settle = () => {
      // While the pets were loading, the land has carried on only the walker.
      const drift = walker.avatar!.root!.position.x - walker.position.x;
      for (const pet of waiting) {
        if (!pet.isInit) continue;
        waiting.delete(pet);
        pet.moveX(drift);
        attachToSegment(pet, segment);
      }
      this.checkPlayerInitDone(walker, () => gameTimer.clear(walker, settle));
    };
    gameTimer.loop(100, walker, settle);
  }
  /** Returns whether all pets of the walker have loaded, and if so calls `done`. */
  checkPlayerInitDone(walker: HangupPlayer, done: () => void): boolean {
    const isDone = walker.followerPets.every((pet) => pet.isInit);
    if (isDone) done();
    return isDone;
  }

  private placePlates(): void {
    if (!this.land || !this._isSceneActive) return;
    placePlate(0, this.player, this.land.camera);
    for (let i = 0; i < this.scenePlayerList.length; i++) placePlate(i + 1, this.scenePlayerList[i]!, this.land.camera);
  }

  // --- visibility and end ---

  override SetActive(on: boolean | null): void {
    this._isSceneActive = !!on;
    if (this.view) this.view.active = this._isSceneActive;
  }

  /** Ends the scene. Unless `release` is set, the map is kept for the next visit. */
  override Dispose(release = true): void {
    const { view, currentMapName: name } = this;
    console.log('释放挂机场景:', name, release);
    if (HangupScene.inst === this) HangupScene.inst = null;
    ListenerMgr.inst.offAllCaller(this);
    clearTimers(this);
    for (let i = 0; i <= this.scenePlayerList.length; i++) hidePlate(i);
    for (const walker of [this.player, ...this.scenePlayerList]) walker?.disponse();
    this.scenePlayerList = [];
    this.player = null;
    this.land?.dispose();
    this.land = this.view = this.onLoaded = this.onLoadItemCompelete = null;
    this._isSceneActive = false;
    this.loadSceneGroup.stop();
    if (!release && data().runtimeConfig.cachedHangupScene) {
      if (view) mapCache.keep(name, view);
      return;
    }
    view?.destroy();
    mapCache.free(name);
  }
}

/** Attaches a figure to a piece of land, so that the figure moves with the land. */
function attachToSegment({ avatar }: { avatar: { root: Node3D | null } | null }, segment: Node3D): void {
  const root = avatar?.root;
  if (!root) return;
  const { x, y, z } = root.position;
  segment.add(root);
  root.setPosition(x, y, z);
}
