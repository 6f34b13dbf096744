import { parts, UILabel } from '@/platform/ui/index.ts';
import { GetJsonInfo } from '../GetJsonInfo.ts';
import { skillTypeUrl } from '../presenters/skills.ts';

const NOT_LEARNED = 2;

/** A trait of a pet: 0 learned, 1 in force, 2 not learned yet. */
export class VT_通用_特性 extends UILabel {
  private readonly ui = parts(this, '通用/通用_VT_特性');
  private feature = 0;

  init(feature: number, state: 0 | 1 | 2): void {
    if (feature !== this.feature) this.offAllClicks();
    this.feature = feature;
    const row = GetJsonInfo.getFeatureInfo(feature);
    this.title = row?.Name ?? '';
    this.ui.desc.text = row?.Describe ?? '';
    this.ui.ctrl.skillState.turn(state);
    if (state === NOT_LEARNED) GetJsonInfo.setListBtnStyle(this.ui.active, GetJsonInfo.getFeatureCostInfo(feature), true);
  }
  offAllClicks(): void {
    this.ui.equip.clearClick();
    this.ui.active.clearClick();
  }
}

export class VT_技能_标题 extends UILabel {
  private readonly ui = parts(this, '通用/label_技能');

  init(skillId: number): void {
    const skill = GetJsonInfo.getSKillInfo(skillId);
    const type = skill?.skillTypeId ?? 0;
    GetJsonInfo.typeProvider(this.ui.label_type, type);
    this.icon = type ? skillTypeUrl(type) : '';
    this.title = skill?.skillName ?? '';
  }
}
