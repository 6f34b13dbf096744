import type { BattleInitPet, BattlePetProperty } from '@proto';
import { GetPetTable, type PetConfig, type SkillConfig } from '@/config/index.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { BATTLE_IDLE_POS_INDEX, type BattlePropertyName, BattleSide, type BattleTargetResult } from './kinds.ts';

/** More states than these don't fit over a pet. */
const MOST_STATES = 6;

/**
 * A pet of the battle that is being played: its record and its present values. What is seen of it is added by the scene's own
 * class, which extends this one and is made by `battleStage.newPet`; by itself a pet fights unseen.
 *
 * Playback calls the `Show…` and `On…` operations in the order of the record. `fast` means that a battle is only being caught
 * up with: no animation, no sound.
 */
export class BattlePet {
  readonly max_hp: number;
  readonly cfg: PetConfig | undefined;
  posIndex: number = BATTLE_IDLE_POS_INDEX;
  /** States and stages by name, in the order in which they came: 1 for a state, its height for a stage. */
  readonly states = new Map<BattlePropertyName, number>();
  private _isDead = false;

  constructor(readonly info: BattleInitPet, readonly side: BattleSide) {
    this.max_hp = info.BattleBaseProperty?.Hp ?? 0;
    if (info.BattleTempProperty) info.BattleBaseProperty = { ...info.BattleTempProperty };
    this.cfg = GetPetTable().Get(info.PetData?.ConfigId);
  }

  get guid(): string {
    return this.info.PetData?.Guid ?? '';
  }
  /** Its values now. */
  get property(): BattlePetProperty {
    return this.info.BattleBaseProperty!;
  }
  get HP(): number {
    return this.property.Hp;
  }
  /** Who has fallen stays down. */
  set HP(value: number) {
    this.property.Hp = value;
    if (value <= 0) this._isDead = true;
  }
  get isDead(): boolean {
    return this._isDead || this.HP <= 0;
  }
  /** In percent, not rounded. */
  getCurrentHP(): number {
    return this.HP <= 0 ? 0 : Math.min(100, 100 * (this.HP / this.max_hp));
  }
  get name(): string {
    return getItemNameById(this.cfg?.Id ?? 0) ?? '';
  }
  /** As the log's lines write it, in the colour of its side. */
  getBattleLogName(): string {
    const name = ConfigHelper.getClientTip('战斗对象名称').replace('{name=}', () => `{name=${this.name}}`);
    return ConfigHelper.getClientTip(this.side === BattleSide.正方 ? '战斗对象颜色正方' : '战斗对象颜色对方').replace('{0}', () => name);
  }

  /** A state or stage begins, changes or, with 0, ends. Drawing classes redraw their icons after calling this. */
  OnBattleShowHudState(key: BattlePropertyName, value: number): void {
    if (value === 0) this.states.delete(key);
    else if (this.states.has(key) || this.states.size < MOST_STATES) this.states.set(key, value);
  }
  OnBattleRaceTypeChange(types: readonly number[]): void {
    if (this.info.PetData) this.info.PetData.PetRaceType = [...types];
  }
  OnBattleEquipmentChange(equipment: number): void {
    if (this.info.PetData) this.info.PetData.EquipConfigId = equipment;
  }

  /** The blow's marks and its sound, before the bars move: `HitStatus`, and 1 when it was super effective. */
  OnBattleSkillSpecialStateShow(_skillStatus: number, _effectStatus: number): void {}
  OnBattleShowUseSkill(_skill: SkillConfig, _fast: boolean, _target: BattlePet | null): void {}
  /** Without a skill when a state or the weather hurts. */
  OnBattleShowBeAttack(_skill: SkillConfig | null, _fast: boolean): void {}
  /** The bars: `血量` with the points won or lost, `行动点`. A pet that has fallen begins to disappear with the first one. */
  OnBattleShowPropertyChange(_result: BattleTargetResult, _key: BattlePropertyName, _value: number): void {}
  /** The special move's name over the pet; nothing hides it. */
  ShowKivaronSkillName(_skill: SkillConfig | null): void {}
  /** Others step out of sight during a special move. */
  ShowKivaron(_visible: boolean): void {}
  /** The ring on the ground. */
  CtrlGuangquann(_on: boolean): void {}
  /** The battle is over: everything that was shown of it goes. */
  disponse(): void {}
}
