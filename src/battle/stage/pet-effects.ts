import type { Vector3 } from 'three';
import { BattleSide } from '@/data/index.ts';
import { current } from '@/framework/host/bridge.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { Handler } from '@/platform/handler.ts';
import { loadPrefab, type Node3D } from '@/platform/scene3d/index.ts';
import type { GifPet3D } from './gif-pet-3d.ts';
import { SkillEffect, type SkillSheets } from './skill-effect.ts';
import { TimedEffects } from './timed-effects.ts';

/** The parts of the battle scene that a pet uses. */
export interface BattleField {
  scene: Node3D;
  camera: Node3D;
  sheets: SkillSheets;
}

/** Scale of pets in the front rows. Effects are drawn to match it. */
const FRONT_ROW_SCALE = 0.7;

/**
 * Plays effects over a pet, at its position on the field and over its whole side. Until the pet's figure is in the scene, only `playAtPosition` may
 * be called.
 */
export class PetEffects {
  private readonly timedEffects = new TimedEffects();
  private readonly skillEffect: SkillEffect;
  /** Plays the effect that announces a special move. */
  private readonly skillDaZhaoEffect: SkillEffect;

  constructor(private readonly field: BattleField, private readonly side: BattleSide, private readonly avatar: GifPet3D) {
    this.skillEffect = new SkillEffect(field.sheets);
    this.skillDaZhaoEffect = new SkillEffect(field.sheets).setSecondPerFrame(1 / 60);
  }
  addToScene(at: Vector3): void {
    for (const player of [this.skillEffect, this.skillDaZhaoEffect]) player.addToScene(this.field.scene, this.field.camera, at);
  }

  playAtPosition(name: string, at: Vector3, size: number): void {
    const effect = loadPrefab(UrlConst.getParticleEffect(name));
    if (!effect) return;
    this.field.scene.add(effect).position = at;
    effect.localScale.multiplyScalar(size / FRONT_ROW_SCALE);
    this.timedEffects.add(effect, 1000);
  }

  /** `spec`: name of an effect, or one for each side ("own|other"). Mini games and pages in the messenger's web view play flat sheets instead of particles. */
  playSkill(spec: string, seconds: number, point: string, overSide = false): void {
    if (!spec) return;
    const names = spec.split('|'), name = names[names.length === 2 && this.side === BattleSide.对方 ? 1 : 0]!, { isApp, isTest } = current.bridge;
    if (!isApp && !isTest) return this.playSheet(this.skillEffect, name, point, [2, 1.5], 2);
    const effect = loadPrefab(UrlConst.getSkillEffectUrl(name));
    if (!effect) return console.log('特效为空', name);
    const holder = overSide ? this.field.scene.child(this.side === BattleSide.正方 ? 'FullEffect1' : 'FullEffect2')! : this.avatar.root!;
    holder.add(effect).localPosition.set(0, 0, 0);
    if (!overSide) effect.localScale.multiplyScalar(this.avatar.scale / FRONT_ROW_SCALE);
    this.timedEffects.add(effect, seconds * 1000 || 1000);
  }
  /** Plays the effect that announces a special move. */
  playSpecialMoveIntro(): void {
    this.playSheet(this.skillDaZhaoEffect, 'dazhaoqishou', '', [1.8, 1.5], 1);
  }
  /** `point`: "UP" or "DOWN"; anything else means the middle of the pet. `own` and `other`: scale for pets of the player's and of the other side. */
  private playSheet(player: SkillEffect, name: string, point: string, [own, other]: readonly [number, number], interval: number): void {
    player.avatarY = this.avatar.textureY * (point === 'DOWN' ? 0 : point === 'UP' ? 2 : 1);
    player.startInitAsync(name, Handler.create(this, () => player.setScale(this.side === BattleSide.正方 ? own : other).setSpriteIndex(0).startAutoAnimationPlay(interval)));
  }

  endAll(): void {
    this.timedEffects.endAll();
    this.skillEffect.disponse();
    this.skillDaZhaoEffect.disponse();
  }
}
