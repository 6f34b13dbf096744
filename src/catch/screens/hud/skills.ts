import { C2S_UseCatchSkill, S2C_UseCatchSkill, type S2C_SyncUseCatchSkill } from '@proto';
import { CatchRoomMgr } from '@/catch/room/manager.ts';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ask } from '@/net/ask.ts';
import { systemTimer } from '@/platform/timer.ts';
import { type Parts, parts, type UIComponent } from '@/platform/ui/index.ts';
import { closeUI, showUIWithNewInstance } from '@/ui/index.ts';
import { UI_捕捉_全屏技能效果界面 } from '../skill-picture.ts';
import { getCatchSkillRow } from './skill-button.ts';

const NOTICE_MS = 4000;

/** Shows the skills, which help all players in the room, and notices about players who have used a skill. */
export class SkillBar {
  /** Whether a full-screen picture was shown, which has to be freed when the HUD closes. */
  useSkill = false;
  /** The list that the buttons show. After a reconnect there is a new one. */
  private shownSkills: readonly object[] = [];

  /** `layer`: part of the window under the HUD that shows the notices and effects. */
  constructor(private readonly owner: object, private readonly ui: () => Parts<'捕捉/捕捉_房间界面'>, private readonly layer: Parts<'通用/通用_默认捕捉房间界面'>['effectLayer']) {
    const { btn_changeSkill, layer_close_skill, ctrl } = ui();
    btn_changeSkill.onClick(this, () => {
      ctrl.ctrl_ball.setPage(0);
      ctrl.showSkill.setPage(ctrl.showSkill.selectedIndex === 0);
    });
    layer_close_skill.onClick(this, () => ctrl.showSkill.setPage(0));
    this.fillSkills();
  }

  refresh(): void {
    if (data().roomData.Skills !== this.shownSkills) this.fillSkills();
  }
  private fillSkills(): void {
    const { list } = parts(this.ui().com_skillList), skills = (this.shownSkills = data().roomData.Skills);
    list.fill(skills, (button, skill) => {
      button.init(skill);
      button.setClick(() => this.castSkill(skill.SkillId));
    });
    const [first] = list.children;
    if (first) list.width = skills.length * first.width;
    const now = GameTimeMgr.getInstance().ServerTime;
    for (const { SkillId, StarTime } of data().roomData.roomInfo?.SkillList ?? []) {
      const left = StarTime + 1000 * (getCatchSkillRow(SkillId)?.AuxSkillTimes ?? 0) - now;
      if (left > 0) this.showScreenEffect(left, SkillId);
    }
  }
  private castSkill(SkillId: number): void {
    ask(this.owner, C2S_UseCatchSkill.create({ SkillId, PetIndex: -1 }), S2C_UseCatchSkill, () => {
      data().roomData.setSkillLastUseTime(SkillId, GameTimeMgr.getInstance().ServerTime);
      const { list } = parts(this.ui().com_skillList);
      data().roomData.Skills.forEach((skill, i) => skill.SkillId === SkillId && list.children[i]?.init(skill));
      // Close the list: otherwise it would take the next tap, which is meant for a pet.
      this.ui().ctrl.showSkill.setPage(0);
    }, { spinner: false });
  }

  onSkillUsed({ PlayerId, SkillId }: S2C_SyncUseCatchSkill): void {
    const row = getCatchSkillRow(SkillId);
    if (!row) return;
    const { skillInfo } = parts(this.layer), name = CatchRoomMgr.getInstance().getPlayerInfo(PlayerId)?.PlayerName;
    skillInfo.visible = true;
    parts(skillInfo.addItemFromPool()).title.text = name ? `${name}释放${row.AuxSkillName}` : row.AuxSkillName;
    // Each notice has a timer of its own.
    systemTimer.once(NOTICE_MS, this.owner, () => this.dropNotice());
    this.showScreenEffect(1000 * row.AuxSkillTimes, SkillId);
  }
  /** Shows the full-screen picture of a skill, if it has one. */
  private showScreenEffect(ms: number, skill: number): void {
    if (!getCatchSkillRow(skill)?.IsFullScreen) return;
    this.useSkill = true;
    closeUI(UI_捕捉_全屏技能效果界面);
    const { view } = showUIWithNewInstance(UI_捕捉_全屏技能效果界面, ms, skill);
    (this.layer as UIComponent).addChildAt(view!, 0);
  }
  private dropNotice(): void {
    const { skillInfo } = parts(this.layer);
    const [oldest] = skillInfo.children;
    if (oldest) skillInfo.removeChildToPool(oldest);
  }
}
