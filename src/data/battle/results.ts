/*
 * Applies one battle action to the model and the display at once, and adds up how many
 * milliseconds the shown changes need. Weather changes come first, then each target in the order
 * of the action's list. For a target, the bits of `ChangePropertyValue` decide which fields of the
 * result count. The helpers write log lines through `battle.report` and call the pet to show the
 * change. Nothing here waits or raises the log's event: the caller gets the sum and decides what
 * to do with it.
 */
import { GetResultTable, GetSkillTable, type SkillConfig } from '@/config/index.ts';
import { getDamagePlaceholders, formatEquipmentLine, getHitPlaceholders, formatTip, formatStateLine, formatTraitLine, formatTypeChangeLine, formatWeatherLine } from './report-lines.ts';
import {
  type BattleAction, BattleBuffStatus, type BattleBuffChange, BattlePropertyName, type BattleTargetResult, ChangeFlag, HitStatus, STATE_NAME_BY_ID,
} from './codes.ts';
import type { BattlePet } from './pet.ts';
import { battleHud, battleStage } from './display.ts';
import type { BattleTeams } from './teams.ts';

/** Duration of a change on a pet or in the weather. */
const CHANGE_MS = 500;
/** Time added when a pet is defeated and no other replaces it. */
const DEFEAT_MS = 2000;
/** Time added when a pet is defeated and the next one replaces it. */
const REPLACEMENT_MS = 4000;

/**
 * Each name is both a key of `pet.property` and, with `Float` in front, the name of the flag and
 * of the result's field.
 */
const STAT_FIELDS = ['Atk', 'MAtk', 'Def', 'MDef', 'Speed'] as const;
const STAT_STAGE_NAMES = {
  Atk: BattlePropertyName.战斗力能力,
  MAtk: BattlePropertyName.特攻能力,
  Def: BattlePropertyName.防御力能力,
  MDef: BattlePropertyName.特防能力,
  Speed: BattlePropertyName.速度能力,
  HitRate: BattlePropertyName.命中率,
  AvoidRate: BattlePropertyName.闪避率,
  CriticalHit: BattlePropertyName.会心一击,
} as const;

/** Shows all pets again after a special move. */
export function showAllPets(battle: BattleTeams): void {
  battleStage.ShowDazhaoBg(0);
  battle.foreachPet((pet) => {
    pet.ShowKivaron(true);
    pet.ShowKivaronSkillName(null);
  });
}

/** Applies an action's changes to pets and weather, and returns how many milliseconds they take. */
export function playResults(battle: BattleTeams, action: BattleAction, fast: boolean): number {
  // Durations are summed, not overlapped: new weather (500) and a hit of 800 ms give 1300.
  let delay = 0;
  for (const change of action.SpaceBuff) delay += playWeatherChange(battle, change);
  const skill = action.UseSkill?.SkillId ? (GetSkillTable().Get(action.UseSkill.SkillId) ?? null) : undefined;
  for (const result of action.Owner) {
    // A result without any flag is skipped before the lookup, and one whose pet is in neither team
    // is skipped after it.
    const pet = result.ChangePropertyValue ? battle.getPetById(result.Guid) : null;
    if (pet) delay += playResult(battle, pet, result, action, skill, fast);
  }
  return delay;
}

function playWeatherChange(battle: BattleTeams, { ResultId, BuffStatus }: BattleBuffChange): number {
  if (BuffStatus === BattleBuffStatus.新增) {
    battle.weather = ResultId;
    battleHud.showSkyInfo(ResultId);
  } else if (BuffStatus === BattleBuffStatus.移除) {
    battle.weather = '';
    battleHud.closeSkyInfo();
  }
  const line = formatWeatherLine(ResultId, BuffStatus);
  if (line) battle.report(line, false);
  // The duration depends on the status alone, so it counts even when no log line could be made.
  // Removing weather takes no time.
  return BuffStatus === BattleBuffStatus.新增 || BuffStatus === BattleBuffStatus.触发效果 ? CHANGE_MS : 0;
}

/** Applies the changes to one pet. `skill` is undefined if the action used none, null if the table lacks it. */
function playResult(battle: BattleTeams, pet: BattlePet, result: BattleTargetResult, action: BattleAction, skill: SkillConfig | null | undefined, fast: boolean): number {
  // Flags are single bits in one number: with 1 and 4 set the value is 5, so 5 & 4 is nonzero and
  // 5 & 2 is 0.
  const has = (field: keyof typeof ChangeFlag) => (result.ChangePropertyValue & ChangeFlag[field]) !== 0;
  let delay = 0;
  if (has('FloatHp')) {
    // A flagged health change of 0 means that the hit did nothing, so its status decides whether a
    // miss or immunity is shown. Only this branch adds to the delay.
    delay = result.FloatHp ? playHealthChange(battle, pet, result, action, skill, fast) : playMiss(battle, pet, result);
    pet.OnBattleShowPropertyChange(result, BattlePropertyName.血量, Math.floor(result.FloatHp));
  }
  for (const stat of STAT_FIELDS) if (has(`Float${stat}`)) pet.property[stat] += result[`Float${stat}`];
  for (const stage of Object.keys(STAT_STAGE_NAMES) as (keyof typeof STAT_STAGE_NAMES)[]) if (has(stage)) pet.OnBattleShowHudState(STAT_STAGE_NAMES[stage], Math.floor(result[stage]));
  if (has('ActionPoint')) {
    pet.info.CurActionPoint += result.ActionPoint;
    pet.OnBattleShowPropertyChange(result, BattlePropertyName.行动点, Math.floor(result.ActionPoint));
  }
  if (has('BattleBuffList')) for (const change of result.BattleBuffList) playStateChange(battle, pet, change);
  if (has('Features')) playTraitChange(battle, pet, result.Features);
  if (has('PetTypes')) {
    // The line needs the types the pet has had so far, so it is written before the pet is given
    // the new ones.
    battle.report(pet.getBattleLogName() + formatTypeChangeLine(pet.info.PetData?.PetRaceType ?? [], result.PetType));
    pet.OnBattleRaceTypeChange(result.PetType);
  }
  if (has('Equip')) {
    // An `EquipId` of 0 means the item is taken off. Its name then comes from the pet's own data,
    // which is read before the pet handles the change.
    battle.report(pet.getBattleLogName() + formatEquipmentLine(result.EquipId, pet.info.PetData?.EquipConfigId ?? 0));
    pet.OnBattleEquipmentChange(result.EquipId);
  }
  return delay;
}

function playMiss(battle: BattleTeams, pet: BattlePet, { SkillStatus, EffectStatus }: BattleTargetResult): number {
  if (SkillStatus !== HitStatus.MISS && SkillStatus !== HitStatus.免疫) return 0;
  battle.report(formatTip(SkillStatus === HitStatus.MISS ? '战斗伤害失手' : '战斗伤害免疫', { target: pet.getBattleLogName() }));
  pet.OnBattleSkillSpecialStateShow(SkillStatus, EffectStatus);
  return CHANGE_MS;
}

function playHealthChange(battle: BattleTeams, pet: BattlePet, result: BattleTargetResult, action: BattleAction, skill: SkillConfig | null | undefined, fast: boolean): number {
  const { FloatHp, SkillStatus, EffectStatus } = result;
  // Must be read before `HP` changes, so that a further hit on a pet already defeated doesn't
  // count as a second defeat.
  const wasAlive = !pet.isDead;
  // Rounds down, so a loss of 12.5 becomes -13 and is logged as 13, while `HP` gets the exact
  // value.
  const points = Math.floor(FloatHp);
  pet.HP += FloatHp;
  let delay: number = CHANGE_MS;
  if (FloatHp > 0) {
    battle.report(pet.getBattleLogName() + formatTip('战斗对象提升了属性', { property: formatTip('血量'), value: String(points) }));
    pet.OnBattleSkillSpecialStateShow(HitStatus.加血, EffectStatus);
  } else {
    const words = { ...getHitPlaceholders(SkillStatus, EffectStatus), ...getDamagePlaceholders(points) };
    const line = result.Guid === action.ActionPet ? formatTip('战斗对自己造成伤害', words) : formatTip('战斗对其他人造成伤害', { target: pet.getBattleLogName(), ...words });
    battle.report(line);
    pet.OnBattleSkillSpecialStateShow(SkillStatus, EffectStatus);
    pet.OnBattleShowBeAttack(skill ?? null, fast);
    // `SkillHiteffectTime` is in seconds: 0.8 gives 800 ms. A time of 0 or a skill absent from the
    // table falls back to 500 ms, and damage without a skill adds nothing.
    delay = skill === undefined ? 0 : 1000 * (skill?.SkillHiteffectTime || CHANGE_MS / 1000);
  }
  if (!wasAlive || !pet.isDead) return delay;
  // Moves a waiting pet into the fallen one's position if there is one. With a hit of 800 ms the
  // result is then 4800, otherwise 2800.
  const replaced = battle.onPetDead(pet);
  showAllPets(battle);
  battle.report(pet.getBattleLogName() + formatTip('战斗对象被击败'));
  return delay + (replaced ? REPLACEMENT_MS : DEFEAT_MS);
}

function playStateChange(battle: BattleTeams, pet: BattlePet, { ResultId, BuffStatus, PetId }: BattleBuffChange): void {
  const row = GetResultTable().Get_result_id(ResultId)?.[0];
  if (!row) return console.error('读取不到战斗技能效果:', ResultId);
  // The state may belong to another pet than the result's target. If that pet is in neither team,
  // nothing is logged or shown.
  const affectedPet = PetId === pet.guid ? pet : battle.getPetById(PetId);
  if (!affectedPet) return;
  const begins = BuffStatus === BattleBuffStatus.新增;
  battle.report(formatStateLine(affectedPet.cfg?.Id ?? 0, row.Des, begins));
  const state = STATE_NAME_BY_ID[row.Result_id];
  if (state) pet.OnBattleShowHudState(state, begins ? 1 : 0);
}

function playTraitChange(battle: BattleTeams, pet: BattlePet, trait: number): void {
  // A trait of 0 means it was lost. The line is empty if the table lacks the trait, and then
  // nothing is logged.
  const line = trait > 0 ? formatTraitLine('战斗对象特性改变', trait) : formatTip('战斗对象特性消失');
  if (line) battle.report(pet.getBattleLogName() + line);
}
