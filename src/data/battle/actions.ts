import { GetSkillTable } from '@/config/index.ts';
import { formatSkillLine, formatTraitLine } from './report-lines.ts';
import { type BattleAction, BattleActionStatus } from './codes.ts';
import type { BattlePet } from './pet.ts';
import { playResults, showAllPets } from './results.ts';
import { battleStage } from './display.ts';
import type { BattleTeams } from './teams.ts';

/** Duration of the start of an action, and of its end. */
const ACTION_PHASE_MS = 500;
/** Added to the duration of a special move. */
const SPECIAL_MOVE_MS = 800;
/** Duration of an ordinary skill whose table row has none. */
const DEFAULT_SKILL_MS = 200;

type ActionHandler = (battle: BattleTeams, action: BattleAction, actor: BattlePet | null, fast: boolean) => number;

/** Functions that show an action itself, before its results, and return how many milliseconds that takes. Key: `PetStatus`. */
const actionHandlers: Partial<Record<number, ActionHandler>> = {
  [BattleActionStatus.开始行动_1](battle) {
    battle.foreachPet((pet) => pet.CtrlGuangquann(false));
    showAllPets(battle);
    return ACTION_PHASE_MS;
  },
  [BattleActionStatus.开始释放技能_2]: playSkill,
  [BattleActionStatus.行动结束_4](battle) {
    showAllPets(battle);
    return ACTION_PHASE_MS;
  },
  [BattleActionStatus.下阵_7](battle) {
    showAllPets(battle);
    return 0;
  },
  [BattleActionStatus.触发特性_10](battle, { Owner }, actor) {
    const trait = Owner[0]?.Features ?? 0;
    const line = trait > 0 ? formatTraitLine('战斗对象触发特性', trait) : '';
    if (line && actor) battle.report(actor.getBattleLogName() + line, false, actor.side);
    return 0;
  },
};

function playSkill(battle: BattleTeams, { UseSkill, Owner }: BattleAction, actor: BattlePet | null, fast: boolean): number {
  if (!UseSkill) return 0;
  const skill = GetSkillTable().Get(UseSkill.SkillId);
  if (!skill) {
    console.error('使用了技能读表不到数据:', UseSkill.SkillId);
    return 0;
  }
  const targets = Owner.map(({ Guid }) => battle.getPetById(Guid));
  const isSpecial = skill.Powerpoint > 0;
  if (isSpecial) {
    if (actor) battleStage.ShowDazhaoBg(actor.side);
    actor?.ShowKivaronSkillName(skill);
    battle.foreachPet((pet) => pet.ShowKivaron(pet === actor || targets.includes(pet)));
  }
  if (actor) battle.report(actor.getBattleLogName() + formatSkillLine(skill.Name), false, actor.side);
  actor?.OnBattleShowUseSkill(skill, fast, targets.length === 1 ? targets[0]! : null);
  return (isSpecial ? SPECIAL_MOVE_MS : 0) + 1000 * skill.SkilleffectTime || DEFAULT_SKILL_MS;
}

/** Plays one action and returns how many milliseconds it takes. */
export function playAction(battle: BattleTeams, action: BattleAction, fast: boolean): number {
  const actor = battle.getPetById(action.ActionPet);
  if (!actor) console.error('为什么找不到行动的宠物:', action.ActionPet);
  const own = actionHandlers[action.PetStatus]?.(battle, action, actor, fast) ?? 0;
  const delay = own + playResults(battle, action, fast);
  battle.sendReportEvent();
  return delay;
}
