import { Vector3 } from 'three';
import type { SkillConfig } from '@/config/index.ts';
import { BattlePet, type BattlePropertyName, BattleSide, type BattleTargetResult, EFFECT_HIT_STATUS_效果拔群, HitStatus } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { Handler } from '@/platform/handler.ts';
import { type Node3D, worldToStage } from '@/platform/scene3d/index.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import { killTweens, tweenValues } from '@/platform/tween.ts';
import type { UIComponent } from '@/platform/ui/index.ts';
import { getUI } from '@/ui/index.ts';
import type { Extension_战斗_精灵信息 } from '../hud/pet-panel.ts';
import { UI_战斗_玩法 } from '../hud/window.ts';
import { GifPet3D } from './gif-pet-3d.ts';
import * as moves from './moves.ts';
import { type BattleField, PetEffects } from './pet-effects.ts';
import { type PositionLayout, positionLayouts } from './position-layouts.ts';

const sound = (path: string) => AudioMgr.inst.playSound(path);
/** Key: node of a position on the field. Value: pet that stands there. When a pet is defeated, another one takes over its position. */
const petByNode = new WeakMap<Node3D, StagedPet>();

/** A pet as the battle scene shows it: its figure, its panel and its effects. */
export class StagedPet extends BattlePet {
  /** Whether the pet's figure is in the scene. */
  isInstance = false;
  avatar: GifPet3D | null = null;
  /** Node of the pet's position on the field, with shadow and ring. */
  shadow: Node3D | null = null;
  private field: BattleField | null = null;
  private effects: PetEffects | null = null;
  private layout: PositionLayout | null = null;
  /** Position at which the pet arrived. `posIndex` is reset at its defeat, before its last damage numbers appear. */
  private position = 0;
  private panel: Extension_战斗_精灵信息 | null = null;
  private waitUI: UIComponent | null = null;
  private isDefeatHandled = false;
  /** Steps left until the pet is shown: its figure has to load, and the ring under it has to grow. */
  private stepsLeft = 0;
  private readonly home = new Vector3();

  /** The pet's HUD panel; null as soon as another pet has taken it over. */
  get hud(): Extension_战斗_精灵信息 | null {
    return this.panel?.currentPet === this ? this.panel : null;
  }
  private get groundNode(): Node3D | null {
    return this.shadow && petByNode.get(this.shadow) === this ? this.shadow : null;
  }
  /** Whether the pet is in the scene and not defeated, so that its actions can be shown. */
  get canAct(): boolean {
    return this.isInstance && !this.isDefeatHandled && !!this.avatar?.isInit;
  }

  // --- arrival ---

  /** Brings the pet into the scene. `order` delays it, so that the pets appear one after the other. */
  startInstanceAsync(node: Node3D, order: number, field: BattleField): void {
    if (this.isInstance) return console.log('重复生成这个精灵了!');
    this.field = field;
    this.shadow = node;
    this.position = this.posIndex;
    this.layout = positionLayouts.get(this.position)!;
    petByNode.set(node, this);
    this.CtrlGuangquann(false);
    killTweens(node);
    node.active = true;
    this.stepsLeft = 2;
    const delay = order * 0.1;
    gameTimer.once(delay * 1000, this, this.playArrivalSound);
    tweenValues(node, 0, this.layout.ring, 0.2, ([ring = 1]) => node.localScale.set(ring, 1, ring)).ease('backOut').delay(delay).useClock(gameTimer).onEnd(() => this.onRingGrown());
    this.avatar = new GifPet3D(this.info.PetData!.ConfigId, this.side === BattleSide.正方, this.info.PetData!.Shiny === 1);
    this.effects = new PetEffects(field, this.side, this.avatar);
    this.avatar.startInitAsync(Handler.create(this, this.onAvatarReady));
  }
  private playArrivalSound(): void {
    sound(UrlConst.Audio_精灵战斗上阵);
  }
  private onAvatarReady(): void {
    if (this.isDead && !this.isDefeatHandled) this.LetItDead();
    else this.showWhenReady();
  }

  private onRingGrown(): void {
    const node = this.groundNode, hud = getUI(UI_战斗_玩法);
    if (this.isDead && !this.isDefeatHandled) return this.LetItDead();
    if (!node || node.destroyed) {
      console.log('当动画结束生成角色时候角色的阴影锚点对象不存在了!? 直接释放这个宠物: ', this.name);
      return this.LetItDead();
    }
    this.waitUI = hud?.getPetWaitHUD(this.posIndex) ?? null;
    this.panel = hud?.getPetHUD(this.posIndex) ?? null;
    this.panel?.show(this, 0, 0);
    if (this.waitUI) this.waitUI.visible = true;
    this.updateHudPosition();
    this.showWhenReady();
    this.addDust();
  }
  /** Places the HUD panel and the loading placeholder over the pet's position. Called again when the size of the screen changes. */
  updateHudPosition(): void {
    if (!this.shadow || !this.field) return;
    const { x, y } = worldToStage(this.field.camera, this.shadow.position);
    this.waitUI?.setXY(x, y);
    this.hud?.placeAt(x, y - this.layout!.panel);
  }

  /** Called once when the figure has loaded and once when the ring under it has grown. The second call shows the pet. */
  private showWhenReady(): void {
    const { avatar, shadow, field, layout } = this;
    if (--this.stepsLeft > 0 || !avatar || !field || !shadow || !layout) return;
    this.hidePlaceholder();
    const { scene, camera } = field;
    avatar.addToScene(scene, camera, shadow.position).setScale(layout.size).setSpriteIndex(0).startAutoAnimationPlay();
    this.home.copy(avatar.root!.localPosition);
    this.effects!.addToScene(shadow.position);
    this.isInstance = true;
    // On a slow connection, the pet may have been hit already.
    this.hud?.animateHp(this.getCurrentHP());
    moves.popUp(this, avatar.root!);
  }
  private addDust(): void {
    this.playAtPosition('Normal');
  }
  private playAtPosition(name: string): void {
    if (this.shadow) this.effects?.playAtPosition(name, this.shadow.position, this.layout!.size);
  }
  private hidePlaceholder(): void {
    if (this.waitUI) this.waitUI.visible = false;
    this.waitUI = null;
  }

  // --- what happens to the pet ---

  override OnBattleShowPropertyChange({ SkillStatus, EffectStatus }: BattleTargetResult, key: BattlePropertyName, value: number): void {
    if (this.isDefeatHandled) return;
    const { hud } = this;
    if (key === '行动点') return hud?.drawEnergy();
    if (key !== '血量') return;
    if (hud && this.isInstance) {
      if (hud.animateHp(this.getCurrentHP())) this.showDamageNumber(Math.abs(value), SkillStatus, EffectStatus);
      if (this.isDead) this.faint();
    }
    if (this.isDead) this.LetItDead();
  }
  private showDamageNumber(value: number, status: number, effect: number): void {
    const { hud } = this;
    if (hud) ListenerMgr.inst.event(GameEventType.BattleHurtNum, [hud.damageNumberX, hud.damageNumberY, value, status, this.side, effect, this.position]);
  }

  override OnBattleSkillSpecialStateShow(status: number, effect: number): void {
    if (!this.hud || this.isDefeatHandled) return;
    const isStrong = effect === EFFECT_HIT_STATUS_效果拔群;
    if (status === HitStatus.加血) {
      sound(UrlConst.Audio_HealBattle);
      this.playAtPosition('Heal');
    } else if (status === HitStatus.MISS || status === HitStatus.免疫) this.showDamageNumber(0, status, 0);
    else {
      if (status === HitStatus.暴击) this.showDamageNumber(0, status, 0);
      sound(status === HitStatus.暴击 ? UrlConst.Audio_HitSuper : UrlConst.Audio_Hit);
      if (isStrong) this.showDamageNumber(0, status, effect);
    }
  }

  override OnBattleShowHudState(key: BattlePropertyName, value: number): void {
    super.OnBattleShowHudState(key, value);
    this.hud?.drawStates();
  }
  override OnBattleRaceTypeChange(types: readonly number[]): void {
    super.OnBattleRaceTypeChange(types);
    if (!this.isDefeatHandled) this.hud?.drawTypes();
  }

  override OnBattleShowBeAttack(skill: SkillConfig | null, fast: boolean): void {
    if (!this.canAct || fast || !skill) return;
    this.effects!.playSkill(skill.Skillhiteffect, skill.SkillHiteffectTime, skill.Hitpoint);
    moves.blink(this, this.avatar!.luomoMesh!.currentMaterial!);
  }

  // --- what the pet does ---

  override OnBattleShowUseSkill(skill: SkillConfig, fast: boolean, _target: BattlePet | null): void {
    if (!this.canAct || fast) return;
    AudioMgr.inst.playSkillEffect(skill.SoundEffect);
    if (skill.Skillfull) this.effects!.playSkill(skill.Skillfull, 2, skill.Skillpoint, true);
    else this.effects!.playSkill(skill.Skilleffect, skill.SkilleffectTime, skill.Skillpoint);
    this.CtrlGuangquann(true);
    moves.lunge(this, this.avatar!.root!, this.home, this.layout!.lunge);
  }
  override ShowKivaronSkillName(skill: SkillConfig | null): void {
    this.hud?.showSkillName(skill);
    if (!skill || !this.hud) return;
    sound(UrlConst.Audio_精灵大招起手);
    if (this.isInstance) this.effects!.playSpecialMoveIntro();
  }

  override ShowKivaron(visible: boolean): void {
    const { groundNode, avatar } = this;
    if (!this.isInstance || !groundNode || !avatar?.luomoMesh) return;
    groundNode.active = avatar.luomoMesh.active = visible;
    if (this.hud) this.hud.visible = visible;
    avatar.setPause(!visible);
  }
  override CtrlGuangquann(on: boolean): void {
    const light = this.groundNode?.find('MapBase/light/slice_1');
    if (!light?.material) return;
    light.material.alpha = on ? 0.5 : 0;
    light.active = on;
  }

  // --- defeat ---

  /** Shows the defeat of the pet: it darkens, sinks into a cloud of dust, and leaves the field. */
  private faint(): void {
    const avatar = this.avatar!;
    avatar.setPause(true);
    AudioMgr.inst.playPetCryById(this.cfg?.Id ?? 0, true);
    sound(UrlConst.Audio_精灵死亡掉落);
    if (!avatar.isInit) return this.leaveField();
    gameTimer.once(600, this, this.addDust);
    moves.sink(this, avatar.root!, avatar.luomoMesh!.currentMaterial!).onEnd(() => this.leaveField());
  }
  private leaveField(): void {
    this.hidePlaceholder();
    this.hud?.detachPet();
    this.avatar?.disponse();
    const node = this.groundNode;
    if (!node) return;
    killTweens(node);
    tweenValues(node, node.localScale.x, 0.001, 0.25, ([ring = 1]) => node.localScale.set(ring, 1, ring)).ease('linear').useClock(gameTimer).onEnd(() => (node.active = false));
  }
  /** Called at every sign of the pet's defeat; only the first call has an effect. */
  private LetItDead(): void {
    if (this.isDefeatHandled) return;
    this.isDefeatHandled = true;
    if (!this.isInstance) this.leaveField();
    gameTimer.once(2000, this, this.notifyDefeat);
  }
  private notifyDefeat(): void {
    this.hud?.drawStates(new Map());
    ListenerMgr.inst.event(GameEventType.BattlePetDead, [this]);
  }

  override disponse(): void {
    console.log('battle pet disponse : ', this.cfg?.Id);
    clearTimers(this);
    killTweens(this);
    if (this.groundNode) killTweens(this.groundNode);
    this.effects?.endAll();
    this.avatar?.disponse();
    this.hidePlaceholder();
    this.hud?.detachPet();
    this.isInstance = this.isDefeatHandled = false;
    this.avatar = this.effects = this.panel = this.shadow = this.field = null;
  }
}
