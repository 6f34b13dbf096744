/*
 * Fills two labels from config rows: a trait with its state, and a skill's heading with its type.
 * An id without a row gives an empty title, so a reused label doesn't keep the old one.
 */
import { getFeatureCostInfo } from '@/config/queries/costs.ts';
import { getFeatureInfo } from '@/config/queries/pets/pets.ts';
import { getSKillInfo } from '@/config/queries/pets/skills.ts';
import { parts, UILabel } from '@/platform/ui/index.ts';
import { setListBtnStyle } from '../presenters/costs.ts';
import { typeProvider } from '../presenters/pets.ts';
import { getSkillTypeUrl } from '../presenters/skills.ts';

const NOT_LEARNED_STATE = 2;

/** A trait of a pet. State: 0 learned, 1 active, 2 not learned yet. */
export class VT_通用_特性 extends UILabel {
  private readonly ui = parts(this, '通用/通用_VT_特性');
  private featureId = 0;

  init(featureId: number, state: 0 | 1 | 2): void {
    // Another trait drops the click handlers of the previous one, while a refresh with the same id
    // keeps them. Handlers for a new trait must therefore be set after this call.
    if (featureId !== this.featureId) this.offAllClicks();
    this.featureId = featureId;
    const row = getFeatureInfo(featureId);
    this.title = row?.Name ?? '';
    this.ui.desc.text = row?.Describe ?? '';
    this.ui.ctrl.skillState.setPage(state);
    if (state === NOT_LEARNED_STATE) setListBtnStyle(this.ui.active, getFeatureCostInfo(featureId), true);
  }
  offAllClicks(): void {
    this.ui.equip.clearClick();
    this.ui.active.clearClick();
  }
}

export class VT_技能_标题 extends UILabel {
  private readonly ui = parts(this, '通用/label_技能');

  init(skillId: number): void {
    const skill = getSKillInfo(skillId);
    // Type 0 stands for a skill without a row, and then no icon address is requested.
    const type = skill?.skillTypeId ?? 0;
    typeProvider(this.ui.label_type, type);
    this.icon = type ? getSkillTypeUrl(type) : '';
    this.title = skill?.skillName ?? '';
  }
}
