import type { SkillConfig } from '@/config/index.ts';
import type { BattlePet } from '@/data/index.ts';
import { gameTimer } from '@/platform/timer.ts';
import { killTweens, tween, tweenValues } from '@/platform/tween.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { setType02 } from '@/ui/presenters/pets.ts';
import { getStatePage } from './states.ts';

const STATE_SLOTS = [1, 2, 3, 4, 5, 6] as const;
/** Lowest fill of the red bar that shows the HP just lost. */
const MIN_TRACE_FILL = 0.01;

/** HUD panel at a pet's feet: name, bars, states. Each position on the field has one panel. When a defeated pet is replaced, the new pet gets the same panel. */
export class Extension_战斗_精灵信息 extends UIComponent {
  currentPet: BattlePet | null = null;
  private readonly ui = parts(this, '战斗/战斗_精灵信息');

  /** Assigns the panel to this pet and draws everything anew. */
  show(pet: BattlePet, x: number, y: number): void {
    const { ui } = this, { PetData: data, MaxActionPoint } = pet.info;
    killTweens(ui.bar_hp);
    this.currentPet = pet;
    this.placeAt(x, y);
    this.visible = true;
    ui.bar_hp.max = 100;
    ui.bar_hp.value = pet.getCurrentHP();
    this.hpTrace = pet.getCurrentHP();
    ui.bar_xuli.max = MaxActionPoint;
    this.drawEnergy();
    ui.com_lv.title = String(data?.Level ?? '');
    ui.name.text = pet.name;
    ui.shiny.visible = data?.Shiny === 1;
    ui.ctrl.mega.setPage(!!data?.EquipStone && data.EquipStoneConfigId > 0);
    this.showSkillName(null);
    this.drawTypes();
    this.drawStates();
  }
  /** `x` is the pet's middle, `y` the panel's top. */
  placeAt(x: number, y: number): void {
    this.setXY(x - 80 * this.scaleX, y);
  }
  detachPet(): void {
    killTweens(this.ui.bar_hp);
    this.currentPet = null;
    this.visible = false;
  }

  /** `damageNumberX` and `damageNumberY`: point in the HUD where the pet's damage numbers appear. */
  get damageNumberX(): number {
    return this.x + this.ui.numPos.x;
  }
  get damageNumberY(): number {
    return this.y + this.ui.numPos.y;
  }

  /** Moves the HP bar. Gains fill it gradually; losses show at once and leave a red trace that shrinks. Returns whether HP was lost. */
  animateHp(to: number): boolean {
    const { bar_hp: bar } = this.ui, from = bar.value;
    // A miss changes nothing: the trace of the hit before it has to go on shrinking.
    if (to !== from) killTweens(bar);
    if (to > from) tween(bar, { glide: to }, 0.8).ease('backOut').useClock(gameTimer).onEnd(() => (this.hpTrace = to));
    else if (to < from) {
      bar.value = to;
      tweenValues(bar, from, to, 1, ([value]) => (this.hpTrace = value!)).ease('backOut').delay(0.5).useClock(gameTimer);
    }
    return to < from;
  }
  private set hpTrace(percent: number) {
    parts(this.ui.bar_hp).red.fillAmount = Math.max(MIN_TRACE_FILL, percent * 0.01);
  }

  drawEnergy(): void {
    this.ui.bar_xuli.value = this.currentPet?.info.CurActionPoint ?? 0;
  }
  drawTypes(): void {
    setType02(this.ui.list_types, this.currentPet?.info.PetData?.PetRaceType ?? []);
  }
  drawStates(states: BattlePet['states'] | null = this.currentPet?.states ?? null): void {
    const shown = [...(states ?? [])];
    for (const slot of STATE_SLOTS) {
      const state = shown[slot - 1];
      parts(this.ui[`buff${slot}`]).ctrl.buffCtrl.setPage(state ? getStatePage(...state) : 0);
    }
  }

  showSkillName(skill: SkillConfig | null): void {
    const { ctrl, skillBg } = this.ui;
    ctrl.showSkillName.setPage(skill ? 1 : 0);
    ctrl.skillNamePos.setPage(0);
    if (!skill) return;
    const banner = parts(skillBg);
    banner.txt_skillName.text = skill.Name;
    banner.ctrl.shuxing.setPage(skill.Type);
  }
}
