/*
 * Turns a pet's skills into list rows: `getSkillRows` puts the owned records before the configured
 * skills that are still to come, and `fillSkillRow` draws one entry and returns the row's parts,
 * so that the caller can connect the buttons. An entry with `owned` counts as known, one without
 * it as locked.
 */
import type { Skill } from '@proto';
import { getAwakeColor } from '@/config/queries/pets/pets.ts';
import { petLockSKill } from '@/config/queries/pets/skills.ts';
import { GetPetAwakeLevelTable, GetSkillTable } from '@/config/tables/index.ts';
import { parts, type UIComponent } from '@/platform/ui/index.ts';
import { showSlotCost } from './skill-slots.ts';

interface SkillRow {
  skill: number;
  owned?: Skill;
  /** Awakening level at which the pet learns the skill. */
  opensAt?: number;
}

/** Returns the skills that the pet knows, then those that it will learn by awakening. */
export function getSkillRows(species: number, owned: readonly Skill[]): SkillRow[] {
  const toCome = (petLockSKill(species) ?? []).filter(({ skillId }) => !owned.some(({ SkillId }) => SkillId === skillId));
  return [...owned.map((record) => ({ skill: record.SkillId, owned: record })), ...toCome.map(({ lv, skillId }) => ({ skill: skillId, opensAt: lv }))];
}

export function fillSkillRow(cell: UIComponent, { skill, owned, opensAt = 0 }: SkillRow) {
  const row = parts(cell, '背包/背包_技能行'), { ctrl } = row, info = GetSkillTable().Get(skill);
  ctrl.lock.setPage(owned ? 0 : 1);
  ctrl.arm.setPage(owned?.IsUse ? 1 : 0);
  row.btn_up.visible = !!owned && info?.IsPropertyLv === 1;
  row.txt_lock.setVars({ txt: `[color=${getAwakeColor(opensAt)}]${GetPetAwakeLevelTable().Get(opensAt)?.Awake ?? ''}[/color]` }).flushVars();
  row.txt_name.text = info?.Name ?? '';
  row.txt_desc.text = info?.Des ?? '';
  // `||` lets a `RealPower` of 0 fall back to the configured power, and then to a dash.
  row.label_power.setVars({ num: owned?.RealPower || info?.Proshow || '-' }).flushVars();
  row.label_acc.setVars({ num: info?.Hitshow ?? '' }).flushVars();
  // With a configured number of uses, 0 uses left is shown as 0, because `??` replaces just a
  // missing value. Without one, 0 becomes 不限.
  row.label_pp.setVars({ num: info?.Powerpoint ? (owned?.PP ?? info.Powerpoint) : owned?.PP || '不限' }).flushVars();
  parts(row.skillType).ctrl.type.setPage(info?.Style ?? 0);
  showSlotCost(row.list_slot, info?.SkillMosaicCost ?? 0, info?.Type);
  return row;
}
