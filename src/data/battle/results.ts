import { GetResultTable, GetSkillTable, type SkillConfig } from '@/config/index.ts';
import { damageWords, equipmentLine, hitWords, lineOf, stateLine, traitLine, typesLine, weatherLine } from './lines.ts';
import {
  type BattleAction, BattleBuffStatus, type BattleBuffChange, BattlePropertyName, type BattleTargetResult, Change, HitStatus, STATES,
} from './kinds.ts';
import type { BattlePet } from './pet.ts';
import { battleHud, battleStage } from './screens.ts';
import type { BattleTeams } from './teams.ts';

/** Milliseconds. SIGHT: a change on a pet or in the weather; FALL: a defeated pet; FALL_WITH_NEXT: a defeated pet that is replaced. */
const SIGHT = 500;
const FALL = 2000;
const FALL_WITH_NEXT = 4000;

const STATS = ['Atk', 'MAtk', 'Def', 'MDef', 'Speed'] as const;
const STAGES = {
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
export function showAll(battle: BattleTeams): void {
  battleStage.ShowDazhaoBg(0);
  battle.foreachPet((pet) => {
    pet.ShowKivaron(true);
    pet.ShowKivaronSkillName(null);
  });
}

/** Applies an action's changes to pets and weather, and returns how many milliseconds they take. */
export function playResults(battle: BattleTeams, action: BattleAction, fast: boolean): number {
  let delay = 0;
  for (const change of action.SpaceBuff) delay += playWeather(battle, change);
  const skill = action.UseSkill?.SkillId ? (GetSkillTable().Get(action.UseSkill.SkillId) ?? null) : undefined;
  for (const result of action.Owner) {
    const pet = result.ChangePropertyValue ? battle.getPetById(result.Guid) : null;
    if (pet) delay += playResult(battle, pet, result, action, skill, fast);
  }
  return delay;
}

function playWeather(battle: BattleTeams, { ResultId, BuffStatus }: BattleBuffChange): number {
  if (BuffStatus === BattleBuffStatus.新增) {
    battle.weather = ResultId;
    battleHud.showSkyInfo(ResultId);
  } else if (BuffStatus === BattleBuffStatus.移除) {
    battle.weather = '';
    battleHud.closeSkyInfo();
  }
  const line = weatherLine(ResultId, BuffStatus);
  if (line) battle.report(line, false);
  return BuffStatus === BattleBuffStatus.新增 || BuffStatus === BattleBuffStatus.触发效果 ? SIGHT : 0;
}

/** `skill` is undefined where none was used, null where the table lacks it. */
function playResult(battle: BattleTeams, pet: BattlePet, result: BattleTargetResult, action: BattleAction, skill: SkillConfig | null | undefined, fast: boolean): number {
  const has = (field: keyof typeof Change) => (result.ChangePropertyValue & Change[field]) !== 0;
  let delay = 0;
  if (has('FloatHp')) {
    delay = result.FloatHp ? playHealth(battle, pet, result, action, skill, fast) : playMiss(battle, pet, result);
    pet.OnBattleShowPropertyChange(result, BattlePropertyName.血量, Math.floor(result.FloatHp));
  }
  for (const stat of STATS) if (has(`Float${stat}`)) pet.property[stat] += result[`Float${stat}`];
  for (const stage of Object.keys(STAGES) as (keyof typeof STAGES)[]) if (has(stage)) pet.OnBattleShowHudState(STAGES[stage], Math.floor(result[stage]));
  if (has('ActionPoint')) {
    pet.info.CurActionPoint += result.ActionPoint;
    pet.OnBattleShowPropertyChange(result, BattlePropertyName.行动点, Math.floor(result.ActionPoint));
  }
  if (has('BattleBuffList')) for (const change of result.BattleBuffList) playState(battle, pet, change);
  if (has('Features')) playTrait(battle, pet, result.Features);
  if (has('PetTypes')) {
    battle.report(pet.getBattleLogName() + typesLine(pet.info.PetData?.PetRaceType ?? [], result.PetType));
    pet.OnBattleRaceTypeChange(result.PetType);
  }
  if (has('Equip')) {
    battle.report(pet.getBattleLogName() + equipmentLine(result.EquipId, pet.info.PetData?.EquipConfigId ?? 0));
    pet.OnBattleEquipmentChange(result.EquipId);
  }
  return delay;
}

function playMiss(battle: BattleTeams, pet: BattlePet, { SkillStatus, EffectStatus }: BattleTargetResult): number {
  if (SkillStatus !== HitStatus.MISS && SkillStatus !== HitStatus.免疫) return 0;
  battle.report(lineOf(SkillStatus === HitStatus.MISS ? '战斗伤害失手' : '战斗伤害免疫', { target: pet.getBattleLogName() }));
  pet.OnBattleSkillSpecialStateShow(SkillStatus, EffectStatus);
  return SIGHT;
}

function playHealth(battle: BattleTeams, pet: BattlePet, result: BattleTargetResult, action: BattleAction, skill: SkillConfig | null | undefined, fast: boolean): number {
  const { FloatHp, SkillStatus, EffectStatus } = result;
  const stood = !pet.isDead;
  const points = Math.floor(FloatHp);
  pet.HP += FloatHp;
  let delay: number = SIGHT;
  if (FloatHp > 0) {
    battle.report(pet.getBattleLogName() + lineOf('战斗对象提升了属性', { property: lineOf('血量'), value: String(points) }));
    pet.OnBattleSkillSpecialStateShow(HitStatus.加血, EffectStatus);
  } else {
    const words = { ...hitWords(SkillStatus, EffectStatus), ...damageWords(points) };
    const line = result.Guid === action.ActionPet ? lineOf('战斗对自己造成伤害', words) : lineOf('战斗对其他人造成伤害', { target: pet.getBattleLogName(), ...words });
    battle.report(line);
    pet.OnBattleSkillSpecialStateShow(SkillStatus, EffectStatus);
    pet.OnBattleShowBeAttack(skill ?? null, fast);
    delay = skill === undefined ? 0 : 1000 * (skill?.SkillHiteffectTime || SIGHT / 1000);
  }
  if (!stood || !pet.isDead) return delay;
  const replaced = battle.onPetDead(pet);
  showAll(battle);
  battle.report(pet.getBattleLogName() + lineOf('战斗对象被击败'));
  return delay + (replaced ? FALL_WITH_NEXT : FALL);
}

function playState(battle: BattleTeams, pet: BattlePet, { ResultId, BuffStatus, PetId }: BattleBuffChange): void {
  const row = GetResultTable().Get_result_id(ResultId)?.[0];
  if (!row) return console.error('读取不到战斗技能效果:', ResultId);
  const about = PetId === pet.guid ? pet : battle.getPetById(PetId);
  if (!about) return;
  const begins = BuffStatus === BattleBuffStatus.新增;
  battle.report(stateLine(about.cfg?.Id ?? 0, row.Des, begins));
  const state = STATES[row.Result_id];
  if (state) pet.OnBattleShowHudState(state, begins ? 1 : 0);
}

function playTrait(battle: BattleTeams, pet: BattlePet, trait: number): void {
  const line = trait > 0 ? traitLine('战斗对象特性改变', trait) : lineOf('战斗对象特性消失');
  if (line) battle.report(pet.getBattleLogName() + line);
}
