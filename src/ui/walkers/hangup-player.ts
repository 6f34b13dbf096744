import type { Player } from '@proto';
import type { Vector3 } from 'three';
import { getPetGifId, getPetId } from '@/config/queries/pets/pets.ts';
import { data } from '@/data/index.ts';
import { Handler } from '@/platform/handler.ts';
import type { Node3D } from '@/platform/scene3d/index.ts';
import { gameTimer } from '@/platform/timer.ts';
import { Character3D, type CharacterAnimationType, type CharacterBase3D, CharacterDirection, NPC3D } from '../figures/index.ts';
import { HangupPet } from './hangup-pet.ts';
import { Stepper } from './stepper.ts';

export const HangupActorState = { Waiting: 0, GoToPlayer: 1, Fighting: 2, Leaving: 3 } as const;
export type HangupActorState = (typeof HangupActorState)[keyof typeof HangupActorState];

export const MAX_FOLLOWERS = 3;
const FIGURE_SCALE = 0.8;
/**
 * How the pets follow when the character steps off the road (`Down`) or back onto it (`Up`). `delayMs`: time between two
 * pets that set off. `pace`: factor on their walking speed.
 */
const FOLLOW_TIMING = { [CharacterDirection.Down]: { delayMs: 250, pace: 1.2 }, [CharacterDirection.Up]: { delayMs: 500, pace: 1.5 } } as const;

/** A character on the road, followed by pets: the player, another player, a trainer or a boss. */
export class HangupPlayer extends Stepper<CharacterBase3D> {
  readonly SELF_MOVE_SPEED = 2;
  state: HangupActorState = HangupActorState.Waiting;
  followerPets: HangupPet[] = [];
  playerInfo: Player | null = null;
  isBossNpc = false;
  /** Factor on the speed of the land while the character leaves the screen. */
  leaveMoveSpeed = 1;
  /** Whether the character stands beside the road. New followers wait until the character is back on it. */
  private isBesideRoad = false;
  private _needReinstallWhenMoveEnd = false;
  private onReady: (() => void) | null = null;
  /** Called when the figure can't be loaded. */
  onFailed: (() => void) | null = null;
  private world: { scene: Node3D; camera: Node3D } | null = null;

  initWithCharacter(info: Player, camera: Node3D, scene: Node3D, position: Vector3, direction: CharacterDirection, withFollowers = true): this {
    this.playerInfo = info;
    const { HeadImage = 0, BodyImage = 0, FootImage = 0 } = info.MapImage ?? {};
    this.initWithCharacterCustom(HeadImage, BodyImage, FootImage, camera, scene, position, direction);
    if (withFollowers) this.createFollowPetsByPlayerInfo();
    return this;
  }
  initWithCharacterCustom(head: number, body: number, foot: number, camera: Node3D, scene: Node3D, position: Vector3, direction: CharacterDirection): this {
    this.avatar = new Character3D().init(head, body, foot);
    return this.placeAvatar(camera, scene, position, direction);
  }
  initWithNpc(sheet: string, camera: Node3D, scene: Node3D, position: Vector3, direction: CharacterDirection): this {
    const avatar = new NPC3D(sheet);
    this.avatar = avatar;
    this.position.copy(position);
    avatar.startInitAsync(Handler.create(this, () => {
      if (scene.destroyed) return;
      this.placeAvatar(camera, scene, this.position, direction);
      const { onReady: ready } = this;
      this.onReady = null;
      ready?.();
    }), () => this.onFailed?.());
    return this;
  }
  private placeAvatar(camera: Node3D, scene: Node3D, position: Vector3, direction: CharacterDirection): this {
    this.world = { scene, camera };
    this.position.copy(position);
    this.avatar!.addToScene(scene, camera, position).addShadow().setScale(FIGURE_SCALE).setDirection(direction);
    return this;
  }

  /** Calls `onReady` now, or when the figure has loaded. */
  callAfterInstance(onReady: () => void): void {
    if (this.isInit) onReady();
    else this.onReady = onReady;
  }

  setAnimationType(type: CharacterAnimationType): void {
    for (const walker of [this, ...this.followerPets]) if (walker.isInit) walker.avatar!.setAnimationType(type);
  }
  stop(): void {
    this.setAnimationType(0);
    if (this.isInit) this.avatar!.setStop();
  }

  /** Moves the character and its pets along with the land. */
  moveByBattleSceneMovement(distance: number): void {
    this.moveX(distance);
  }
  override moveX(distance: number): void {
    if (!this.isInit) return;
    super.moveX(distance);
    for (const pet of this.followerPets) pet.moveX(distance);
  }
  override moveZ(distance: number): void {
    if (!this.isInit) return;
    super.moveZ(distance);
    for (const pet of this.followerPets) pet.moveZ(distance);
  }

  protected override get canStep(): boolean {
    return this.isInit;
  }
  moveToDirectionByStep(direction: CharacterDirection, length = 1, onArrival?: () => void): void {
    this.stepTo(direction, 1, length, onArrival);
  }
  /** Steps aside, off the road, and then looks in the direction `finalDirection`. */
  moveDown(finalDirection: CharacterDirection, onArrival?: () => void): void {
    this.isBesideRoad = true;
    this.sidestep(CharacterDirection.Down, finalDirection, onArrival);
  }
  /** Steps back onto the road, and then looks in the direction `finalDirection`. */
  moveUp(finalDirection: CharacterDirection, onArrival?: () => void): void {
    this.sidestep(CharacterDirection.Up, finalDirection, () => {
      this.isBesideRoad = false;
      this.checkReInstallFollowPets();
      onArrival?.();
    });
  }
  private sidestep(direction: CharacterDirection.Up | CharacterDirection.Down, finalDirection: CharacterDirection, onArrival?: () => void): void {
    const pets = this.followerPets.slice(), { delayMs, pace } = FOLLOW_TIMING[direction];
    this.moveToDirectionByStep(direction, 1, () => {
      this.avatar?.setDirection(finalDirection);
      if (!pets.length) onArrival?.();
    });
    pets.forEach((pet, i) => {
      const before = pet.avatar?.direction ?? finalDirection;
      const back = () => {
        pet.avatar?.setDirection(before);
        if (i === pets.length - 1) onArrival?.();
      };
      gameTimer.once(delayMs * (i + 1), pet, pet.moveToDirectionByStep, [direction, pace, 1, back]);
    });
  }

  /** Lets the pets of the player's team follow. While the character stands aside, the previous followers stay. */
  createFollowPetsByPlayerInfo(): void {
    if (this.isBesideRoad) this._needReinstallWhenMoveEnd = true;
    else this.reinstallFollowPets();
  }
  /** Replaces the followers if this had to wait until the character was back on the road. */
  checkReInstallFollowPets(): void {
    if (!this._needReinstallWhenMoveEnd) return;
    this._needReinstallWhenMoveEnd = false;
    this.reinstallFollowPets();
  }
  /** Replaces the followers by the pets of the player's team. */
  reinstallFollowPets(): void {
    this.dropFollowers();
    const { playerData, bagData } = data(), isMe = this.playerInfo?.Id === playerData.id;
    // The server may have sent the player's own record again since the character was created.
    const info = isMe ? playerData.info.Player : this.playerInfo;
    info?.BattlePetList.slice(0, MAX_FOLLOWERS).forEach(({ Guid, ConfigId, Shiny }, i) => {
      const own = isMe ? bagData.GetPetByGuid(Guid) : null;
      if (isMe && !own) return console.log(`没有找到玩家自己身上的宠物 ${Guid}`);
      this.follow(own ? getPetGifId(own) : getPetId(ConfigId, Shiny === 1), i);
    });
  }
  createFollowPetsByMonsterCfgs(monsters: readonly { Petid: number }[]): void {
    for (const { Petid } of monsters.slice(0, MAX_FOLLOWERS - this.followerPets.length)) this.follow(Petid, this.followerPets.length);
  }
  private follow(pet: number, place: number): void {
    const { avatar, world } = this;
    if (!avatar?.root || !world) return;
    const [x, y, z] = avatar.directionReverseVector3, at = avatar.root.position.clone();
    at.set(at.x + x * (place + 1), at.y + y, at.z + z * (place + 1));
    this.followerPets.push(new HangupPet(pet, world.camera, world.scene, at, avatar.direction));
  }

  private dropFollowers(): void {
    for (const pet of this.followerPets) pet.disponse();
    this.followerPets = [];
  }
  override disponse(): void {
    this.dropFollowers();
    super.disponse();
    this.onReady = this.onFailed = this.world = null;
  }
}
