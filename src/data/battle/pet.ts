import type { BattleInitPet, BattlePetProperty } from '@proto';
import { GetPetTable, type PetConfig, type SkillConfig } from '@/config/index.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { BATTLE_IDLE_POS_INDEX, type BattlePropertyName, BattleSide, type BattleTargetResult } from './codes.ts';

/** Maximum number of states that fit above a pet. */
const MAX_VISIBLE_STATES = 6;

/**
 * A pet of the battle that is being played: its data from the server and its current values. This class shows nothing. The 3D scene
 * extends it with everything visible and creates its pets in `battleStage.newPet`.
 *
 * Playback calls the `Show…` and `On…` methods in the order of the battle record. `fast` means that playback is only catching up with a battle:
 * no animation, no sound.
 */
export class BattlePet {
  readonly max_hp: number;
  readonly cfg: PetConfig | undefined;
  posIndex: number = BATTLE_IDLE_POS_INDEX;
  /** States and stat stages in the order in which they began. Value: 1 for a state, number of steps (up or down) for a stage. */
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
  /** The pet's current values. Playback changes `BattleBaseProperty` itself. */
  get property(): BattlePetProperty {
    return this.info.BattleBaseProperty!;
  }
  get HP(): number {
    return this.property.Hp;
  }
  /** A defeated pet stays defeated, even if its health rises again. */
  set HP(value: number) {
    this.property.Hp = value;
    if (value <= 0) this._isDead = true;
  }
  get isDead(): boolean {
    return this._isDead || this.HP <= 0;
  }
  /** Remaining health in percent, not rounded. */
  getCurrentHP(): number {
    return this.HP <= 0 ? 0 : Math.min(100, 100 * (this.HP / this.max_hp));
  }
  get name(): string {
    return getItemNameById(this.cfg?.Id ?? 0) ?? '';
  }
  /** The pet's name with the markup of the battle log, in the colour of its side. */
  getBattleLogName(): string {
    const name = ConfigHelper.getClientTip('战斗对象名称').replace('{name=}', () => `{name=${this.name}}`);
    return ConfigHelper.getClientTip(this.side === BattleSide.正方 ? '战斗对象颜色正方' : '战斗对象颜色对方').replace('{0}', () => name);
  }

  /** Called when a state or stage begins, changes or (with value 0) ends. Classes that show icons redraw them after calling this method. */
  OnBattleShowHudState(key: BattlePropertyName, value: number): void {
    if (value === 0) this.states.delete(key);
    else if (this.states.has(key) || this.states.size < MAX_VISIBLE_STATES) this.states.set(key, value);
  }
  OnBattleRaceTypeChange(types: readonly number[]): void {
    if (this.info.PetData) this.info.PetData.PetRaceType = [...types];
  }
  OnBattleEquipmentChange(equipment: number): void {
    if (this.info.PetData) this.info.PetData.EquipConfigId = equipment;
  }

  // --- overridden by `StagedPet`, which shows the battle ---

  /** Called before the health bar moves, to show the kind of a hit and play its sound. `_skillStatus`: `HitStatus`; `_effectStatus`: 1 if super effective. */
  OnBattleSkillSpecialStateShow(_skillStatus: number, _effectStatus: number): void {}
  OnBattleShowUseSkill(_skill: SkillConfig, _fast: boolean, _target: BattlePet | null): void {}
  /** Called when the pet is hit. `_skill` is null if something else causes the damage, such as a state or the weather. */
  OnBattleShowBeAttack(_skill: SkillConfig | null, _fast: boolean): void {}
  /** Called to move a bar: health (`血量`, `_value` is the change) or action points (`行动点`). A defeated pet disappears once its health bar moves. */
  OnBattleShowPropertyChange(_result: BattleTargetResult, _key: BattlePropertyName, _value: number): void {}
  /** Called to show the name of a special move above the pet, or with null to hide the name. */
  ShowKivaronSkillName(_skill: SkillConfig | null): void {}
  /** Called with false to hide the pet while others perform a special move, and with true afterwards. */
  ShowKivaron(_visible: boolean): void {}
  /** Called to show or hide the ring on the ground under the pet. */
  CtrlGuangquann(_on: boolean): void {}
  /** Called to remove everything that is shown of the pet. */
  disponse(): void {}
}
