/*
 * Shows the result of an awakening and, if it unlocked a skill slot, holds the window open while
 * that slot is animated. The page of `ctrl.state` controls this: in `OPENING_STATE` calls to
 * `closeWin` are ignored, and `allowClosing` switches to `READY_STATE`. `onShow` stores both
 * versions of the pet, which `onAnimationComplete` later uses to place the effect and to update
 * the skill plate. Newly learned skills are presented only after the window has closed.
 */
import { PetPropertyIndex } from '@/config/enums.ts';
import { CP } from '@/config/queries/formats.ts';
import { getPetGifId } from '@/config/queries/pets/pets.ts';
import { getSkillSlotCount } from '@/config/queries/pets/skills.ts';
import type { BagPet } from '@/data/index.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { gameTimer } from '@/platform/timer.ts';
import { countUp } from '@/ui/celebration.ts';
import { type GifPet, setPetGif2Loader } from '@/ui/figures/index.ts';
import { BaseWin, Win } from '@/ui/index.ts';
import { setPetAwakeName } from '@/ui/presenters/awakening.ts';
import { WindowEffects } from '@/ui/figures/window-effects.ts';
import { showAwakeStats } from './awake-stats.ts';
import { showNewSkills } from '../new-skill.ts';

const OPENING_STATE = 0, READY_STATE = 1;
const CLOSE_TIMEOUT_MS = 4000;
const [OPEN_DELAY_MS, READY_DELAY_MS] = [500, 1500];
const PET_SCALE = 3;

/** Celebrates an awakening: shows the pet before and after it, and the new slot on its skill plate. */
export class UI_背包_觉醒成功 extends Win('背包/背包_觉醒_成功', BaseWin, { loader_title: UrlConst.BigPic_觉醒成功 }) {
  override defaultSize = false;
  private pets: [before: BagPet, after: BagPet];
  private skills: readonly number[] = [];
  private animation: GifPet | null = null;

  override onAwake(): void {
    super.onAwake();
    this.ui.btn_ok.onClick(this, this.closeWin);
  }
  override onShow(before: BagPet, after: BagPet, skills: readonly number[], state: number): void {
    const { ui } = this, stats = (pet: BagPet) => pet.getPropertyArr01(PetPropertyIndex.level);
    this.pets = [before, after];
    this.skills = skills;
    // The caller passes `OPENING_STATE` only if there is a new slot to animate. With `READY_STATE`
    // the window can be closed from the start.
    ui.ctrl.state.setPage(state);
    ui.ctrl.shiny.setPage(after.info.Shiny === 1 ? 1 : 0);
    // Begins with the old skill plate; the effect in `onAnimationComplete` is followed by the
    // switch to the new one.
    ui.panel.refreshByBagPet(before);
    ui.panel1.refreshByBagPet(after);
    ui.loader.setRarityId(after.rarity);
    // Releases the figure of an earlier `onShow` before its reference is overwritten.
    this.animation?.disponse();
    this.animation = setPetGif2Loader(ui.graph_pet, getPetGifId(after), PET_SCALE, undefined, false, false, ui.graph_pet.height);
    setPetAwakeName(ui.text_name, after.id, after.info.AwakeLevel);
    countUp(ui.text_battle, before.getBattle, after.getBattle, (power) => (ui.text_battle.text = CP(power)), 1);
    showAwakeStats(ui.list_prop, stats(before), stats(after));
    ui.party.play({ title: ui.loader_title, cells: ui.list_prop.children, rarity: after.rarity, sound: UrlConst.Audio_精灵升星 });
  }

  /** Animates the new slot on the skill plate. The window can be closed after `CLOSE_TIMEOUT_MS` at the latest, even if the effect fails to load. */
  override onAnimationComplete(): void {
    const { ui } = this;
    if (ui.ctrl.state.selectedIndex !== OPENING_STATE) return;
    // Started before the effect, so that closing doesn't depend on the promise below ever
    // resolving.
    gameTimer.once(CLOSE_TIMEOUT_MS, this, this.allowClosing);
    // The old number of slots serves as the index of the new one: with 2 slots before, these have
    // indexes 0 and 1, and the effect goes to index 2.
    const [before, after] = this.pets, { x, y } = ui.panel.getSlotGlobalPos(getSkillSlotCount(before.rarity, before.info.AwakeLevel));
    // The slot's position is global, but `eff` is placed in the coordinates of this window.
    const at = this.view!.stageToLocal(x, y);
    ui.eff.setXY(at.x, at.y);
    void new WindowEffects(ui.eff).play('UI_jiesuo_tx').then(() => {
      // The window may be gone by the time the effect resolves, and its parts must not be touched
      // then.
      if (!this.view) return;
      // The new plate appears 500 ms after the effect, and the timer below permits closing 1000 ms
      // after that.
      gameTimer.once(OPEN_DELAY_MS, ui.panel, () => ui.panel.refreshByBagPet(after));
      gameTimer.once(READY_DELAY_MS, this, this.allowClosing);
    });
  }
  private allowClosing(): void {
    this.ui.ctrl.state.setPage(READY_STATE);
  }

  override closeWin(): void {
    // Also covers the OK button, which calls this method.
    if (this.ui.ctrl.state.selectedIndex === OPENING_STATE) return;
    super.closeWin();
    if (this.skills.length) showNewSkills(this.skills, true);
  }
}
